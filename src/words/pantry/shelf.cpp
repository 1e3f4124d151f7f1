/*
 * Builds the scene nodes of one shelf and keeps their look in step with what the game says of its
 * letters. `stand` puts the biscuits on, while `show` sets the tag and the beast's mood from a
 * status and remembers it; neither calls the other, so a change of letters takes both. Text,
 * colour and card of the tag change only through `write`.
 */
#include "src/words/pantry/shelf.h"

#include "engine/base/text.h"
#include "src/looks/surface.h"
#include "src/words/pantry/pantry_plan.h"

using namespace PantryPlan;

static constexpr Color RED(0.7, 0.08, 0.06), BROWN(0.28, 0.17, 0.1), GREY(0.2, 0.2, 0.2);
static constexpr double INK = 64;

static const MaterialRef& paper() {
	static const MaterialRef made = Material::plain({0.95, 0.91, 0.82}, 0.92);
	return made;
}

static const MaterialRef& grey_paper() {
	static const MaterialRef made = Material::plain({0.55, 0.56, 0.54}, 0.92);
	return made;
}

// Made anew for each shelf, unlike the two papers: `glow` changes the energy in the bar's own
// material, and a shared one would change on all shelves at once.
static MaterialRef bar_light() {
	MaterialRef made = Material::plain({1.0, 0.55, 0.25}, 0.4);
	made->set("emission", Color(1.0, 0.45, 0.2));
	return made;
}

PantryShelf::PantryShelf(int row)
	: Spatial("Shelf"), row(row), beast(make<WordsBeast>(row, BeastKind::of(row))), tag_(make<Spatial>("Tag")),
	  card_(tag_.make<MeshNode>("Card", Kit::box_mesh({1.5, 0.5, 0.02}, 0.008), paper())), ink_(tag_.make<Text3D>("Ink", "", INK, 0.0062)),
	  bar_(make<MeshNode>("Bar", Kit::box_mesh({RAIL_END - LEFT, 0.05, 0.02}, 0.008), bar_light())) {
	set_position({0, shelf_top(row), 0});
	tag_.set_position(TAG);
	tag_.make<MeshNode>("Holder", Kit::box_mesh({TAG_SIZE, 0.05}, 0.02), Surface::trim(GROUP, {0.8, 0.62, 0.3}, 0.3));
	card_.set_position({0, 0, 0.03});
	card_.shadow = Drawn::NO_SHADOW;
	ink_.set_position({0, 0, 0.045});
	bar_.set_position({(LEFT + RAIL_END) / 2, -BOARD / 2, TAG.z});
	bar_.shadow = Drawn::NO_SHADOW;
	bar_.set_visible(false);
	// The default status is EMPTY, so a new shelf begins with its tag hidden and its beast asleep.
	show({});
}

void PantryShelf::stand(std::string_view letters) {
	// The list must hold no biscuit that is already gone, as all in it are freed here.
	for (WordsBiscuit* biscuit : biscuits) biscuit->free();
	biscuits.clear();
	for (char letter : letters.substr(0, SLOTS)) {
		biscuits.push_back(&make<WordsBiscuit>(letter));
		biscuits.back()->set_transform(slot(static_cast<int>(biscuits.size()) - 1));
	}
}

// ---- The tag

void PantryShelf::write(const std::string& text, const Color& color, const MaterialRef& card) {
	tag_.set_visible(!text.empty());
	card_.set_material(card);
	ink_.set_text(text);
	ink_.set_style({.font = &Font::display(), .size = INK, .color = color});
}

void PantryShelf::show(const ShelfStatus& status) {
	status_ = status;
	switch (status.kind) {
	case ShelfStatus::EMPTY:
		write("", BROWN, paper());
		beast.mood = WordsBeast::ASLEEP;
		break;
	case ShelfStatus::OPEN:
		write(std::to_string(status.more), BROWN, paper());
		beast.mood = WordsBeast::WATCHING;
		break;
	case ShelfStatus::WORD:
		// A pay of 24 reads "+24 ▲" while longer words are still possible and "+24" when there are
		// none.
		write(Text::filled("+%d%s", status.pay, status.more > 0 ? " ▲" : ""), RED, paper());
		beast.mood = WordsBeast::HUNGRY;
		break;
	case ShelfStatus::DUD:
		write("×", GREY, grey_paper());
		beast.mood = WordsBeast::QUEASY;
		break;
	}
}

// Changes the tag alone: `status_` and the beast's mood stay as the last `show` left them.
void PantryShelf::show_pay(int pay) { write(Text::filled("+%d", pay), RED, paper()); }

void PantryShelf::glow(double strength) {
	bar_.set_visible(strength > 0);
	if (strength > 0) bar_.material()->set("energy", strength);
}
