#include "src/city/screen/oddity_album.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "src/city/screen/city_stage.h"

using namespace UiKit;
using D = CityData;

OddityAlbum::OddityAlbum(CityStage& stage) : CityPage(stage, "Oddities", 10), title_(add_title("")) {
	constexpr double OTHERS = 1190, LEAST = 110, MOST = 190;  // everything but the pictures; the height of one
	add_note("Now and then a home or a park is not quite right. Tap one with LOOK to keep it here, in every town you build.");
	Grid& grid = column_.make<Grid>(2, Vec2(12, 8));
	const double rows = std::ceil(D::ODDITIES.size() / 2.0);
	for (size_t n = 0; n < D::ODDITIES.size(); ++n) {
		Column& card = grid.make<Column>();
		card.set_share(1);
		PictureBox& picture = card.make<PictureBox>();
		picture.set_least({0, clamped((Page::size().y - OTHERS) / rows, LEAST, MOST)});
		Label& name = card.add(label("", 28, GOLD));
		Label& line = card.add(prose("", 24, CREAM_DIM));
		line.set_align(Across::CENTER, Down::TOP);
		line.set_least({0, 84});
		cards_.push_back({&picture, &name, &line});
	}
	add_done("DONE", column_, 104, 40);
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
