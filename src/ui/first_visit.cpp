/*
 * Shows a card of explaining lines, one at a time on a host, and closes it at a press. An open
 * card is a member of the EXPLAINS group, through which clear_away finds it from anywhere in the
 * tree. open_ turns false before the node is freed, so a second close does nothing.
 */
#include "src/ui/first_visit.h"

#include "engine/tree/tree.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/ui/ui_kit.h"

static constexpr double SIDE = 72, MARGIN = 32;

bool FirstVisit::wanted(int played, bool autoplay, bool resumed) { return played == 0 && !autoplay && !resumed; }

FirstVisit::FirstVisit(const std::vector<std::string>& lines) : Panel(UiKit::glass(26, MARGIN), "FirstVisit") {
	const double width = Page::WIDTH - 2 * SIDE;
	set_least({width, 0});
	Column& column = make<Column>(14);
	for (const std::string& line : lines) column.add(UiKit::prose(line, 40)).set_least({width - 2 * MARGIN, 0});
	UiKit::mute(*this);
	join(Touches::EXPLAINS);
}

FirstVisit& FirstVisit::show_on(Node& host, const std::vector<std::string>& lines, double top) {
	for (const auto& child : host.children())
		if (FirstVisit* open = dynamic_cast<FirstVisit*>(child.get())) open->close();
	// The constructor is private, so std::make_unique can't be used here.
	FirstVisit& card = host.add(std::unique_ptr<FirstVisit>(new FirstVisit(lines)));
	card.set_position({SIDE, top});
	card.set_alpha(0);
	card.tween()->to(card, &FirstVisit::alpha, &FirstVisit::set_alpha, 1, 0.25);
	Tree& tree = *host.tree();
	// Starts the time in which presses don't close the card: UNREAD if the page itself is new, the
	// tree's usual span if the card comes later.
	tree.page_turned(tree.page_is_new() ? UNREAD : Tree::NEW_SECONDS);
	return card;
}

std::unique_ptr<TouchButton> FirstVisit::help_button(double height) {
	auto made = UiKit::button("?", height, UiKit::NIGHT, 48);
	UiKit::squeeze(*made, {height, height});
	return made;
}

bool FirstVisit::clear_away(Tree& tree) {
	bool was_read = false;
	for (const Ref<Node>& node : tree.group(Touches::EXPLAINS))
		if (FirstVisit* card = dynamic_cast<FirstVisit*>(node.get()); card && card->is_open()) card->close(), was_read = true;
	return was_read;
}

void FirstVisit::close() {
	// Frees the card once, however often it is called.
	if (std::exchange(open_, false)) free();
}

bool FirstVisit::early_touch(const Touch& touch) {
	// A press too early to be an answer leaves the card open. The false below lets the touch go on
	// in either case.
	if (touch.phase == Touch::PRESS && !tree()->page_is_new()) close();
	return false;
}
