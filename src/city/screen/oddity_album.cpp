#include "src/city/screen/oddity_album.h"

#include "engine/base/text.h"
#include "engine/ui/layout.h"
#include "src/city/screen/city_stage.h"

using namespace UiKit;
using D = CityData;

static constexpr int COLUMNS = 2;

OddityAlbum::OddityAlbum(CityStage& stage) : CityPage(stage, "Oddities", 10), title_(add_title("")) {
	add_note("Now and then a home or a park is not quite right. Tap one with LOOK to keep it here, in every town you build.");
	Grid& grid = column_.make<Grid>(COLUMNS, Vec2(12, 8));
	for (size_t n = 0; n < D::ODDITIES.size(); ++n) {
		Column& card = grid.make<Column>();
		card.set_share(1);
		PictureBox& picture = card.make<PictureBox>();
		Label& name = card.add(label("", 28, GOLD));
		Label& line = card.add(prose("", 24, CREAM_DIM));
		line.set_align(Across::CENTER, Down::TOP);
		line.set_least({0, 84});
		cards_.push_back({&picture, &name, &line});
	}
	add_done("DONE", column_, 104, 40);
}

// What the words leave of it is for the pictures.
void OddityAlbum::fit_into(double height) {
	constexpr double MOST = 190;
	const auto draw_as_high_as = [this](double picture) {
		for (const Card& card : cards_) card.picture->set_least({0, picture});
	};
	draw_as_high_as(0);
	const double rows = std::ceil(double(cards_.size()) / COLUMNS);
	draw_as_high_as(clamped((height - Layout::settle(*this).y) / rows, 0, MOST));
}

void OddityAlbum::refresh() {
	constexpr Color SHADOW{0, 0, 0, 0.55};
	const std::set<std::string>& found = stage_.keeper.save.found;
	title_.set_text(Text::filled("ODDITIES   %d OF %d", found.size(), cards_.size()));
	for (size_t n = 0; n < cards_.size(); ++n) {
		const D::Oddity& oddity = D::ODDITIES[n];
		const bool known = found.contains(std::string(oddity.id));
		cards_[n].picture->set_texture(stage_.view.picture(oddity.id));
		cards_[n].picture->set_tint(known ? WHITE : SHADOW);
		cards_[n].name->set_text(known ? std::string(oddity.name) : "? ? ?");
		cards_[n].name->set_color(known ? GOLD : CREAM_DIM);
		cards_[n].line->set_text(known ? std::string(oddity.line) : "Not found yet.");
	}
}
