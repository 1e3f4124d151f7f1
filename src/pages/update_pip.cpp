/*
 * Hangs a tag on the nodes of the HOME button group and shows it while the updater offers an
 * install. watch() reaches buttons already in the tree as well as later ones; a tag then places
 * itself as it enters, follows the updater's signal and sets its own visibility.
 */
#include "src/pages/update_pip.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/geometry/screen.h"
#include "engine/tree/tree.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "src/online/arcade.h"
#include "src/online/updates/auto_updater.h"
#include "src/ui/home_button.h"
#include "src/ui/ui_kit.h"

static constexpr const char* NAME = "UpdatePip";

static BoxStyle tag() {
	BoxStyle box = UiKit::plate(UiKit::GOLD, UiKit::LIP, 14, 4, 6);
	box.margins.left = box.margins.right = 12;
	box.shadow_size = 4;
	box.shadow_offset = {0, 3};
	return box;
}

void UpdatePip::watch(Tree& tree) {
	// Sets the mark and reads its old value in one go, so a second call for the same tree doesn't
	// connect the signal twice.
	if (std::exchange(tree.root().marks().at("update_pips"), true).flag()) return;
	tree.node_added.connect([](Node& node) {
		if (node.in_group(HomeButton::WAY_HOME)) hang(node);
	});
	for (const Ref<Node>& button : tree.group(HomeButton::WAY_HOME)) hang(*button);
}

void UpdatePip::hang(Node& button) {
	button.later([&button] {
		// Tested inside the postponed step: by then the button may have left the tree, or an
		// earlier request may have given it a tag.
		if (button.in_tree() && !button.child(NAME)) button.add(std::unique_ptr<UpdatePip>(new UpdatePip()));
	});
}

UpdatePip::UpdatePip() : Panel(tag(), NAME) {
	add(UiKit::label(TEXT, 22, UiKit::INK));
	UiKit::mute(*this);
	set_visible(false);
}

void UpdatePip::enter() {
	Panel::enter();
	// The width has to be settled before the tag is pinned: one 80 wide gets an offset of 40 + 12
	// = 52.
	const double width = Layout::settle(*this).x;
	pin({1, 0.5}, {width / 2 + 12, 0});
	if (AutoUpdater* updater = Arcade::updater(*tree())) updater->changed.connect(*this, &UpdatePip::update);
	update();
}

void UpdatePip::update() {
	AutoUpdater* updater = Arcade::updater(*tree());
	const bool before = visible();
	set_visible(updater && updater->offers_install());
	if (visible() && !before)
		start([this]() -> Flow<> {
			co_await next_frame();
			const Control* button = dynamic_cast<const Control*>(parent());
			if (visible() && button && button->in_group(HomeButton::WAY_HOME)) tell_place("pip", *button);
		});
}

void UpdatePip::tell_place(const char* what, const Control& button) {
	if (AutoUpdater::stand_in_feed().empty()) return;
	const Vec2 at = button.page_rect().center() * (Screen::pixels.x / Page::WIDTH);
	Log::line(Text::filled("UPDATE_TEST %s %d %d", what, rounded(at.x), rounded(at.y)));
}
