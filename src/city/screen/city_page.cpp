#include "src/city/screen/city_page.h"

#include "engine/ui/layout.h"
#include "src/city/screen/city_stage.h"

using namespace UiKit;

CityPage::CityPage(CityStage& stage, std::string name, double spacing)
	: Panel(plate(NIGHT, CREAM, 36, 12, MARGIN), std::move(name)), stage_(stage), column_(make<Column>(spacing)), spacing_(spacing) {
	fill_x(SIDE, SIDE);
	set_visible(false);
}

void CityPage::stand(double least_top, double top, double foot) {
	fit_into(foot - least_top);
	pin_y(0, clamped(foot - Layout::settle(*this).y, least_top, top));
}

void CityPage::fit_into(double height) {
	const auto height_with = [this](double spacing) {
		column_.set_spacing(spacing);
		return Layout::settle(*this).y;
	};
	const double wish = height_with(spacing_);
	if (wish <= height) return;
	const double least = height_with(0);
	height_with(spacing_ * clamped((height - least) / (wish - least), 0, 1));
}

std::unique_ptr<TouchButton> CityPage::key(const std::string& text, double height, const Color& color, double font_size) {
	auto key = button(text, height, color, font_size);
	key->set_acts_on_press(true);
	return key;
}

Label& CityPage::add_title(const std::string& text) { return lit(column_.add(label(text, 54, GOLD)), 0.3); }
Label& CityPage::add_note(const std::string& text) { return column_.add(prose(text, 26, CREAM_DIM, 500, Across::LEFT)); }

void CityPage::add_done(const std::string& text, Control& into, double height, double font_size) {
	Button& key = share(into.add(CityPage::key(text, height, RED, font_size)));
	key.pressed.connect(*this, [this] {
		stage_.feel("clunk");
		done();
	});
}

Button& CityPage::share(Button& key) {
	key.set_share(1);
	return key;
}
