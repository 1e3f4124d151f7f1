#include "src/dig/yard/yard_card.h"

#include "src/dig/rules/dig_data.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

// ---- Pips

TierPips::TierPips() : Control("Pips") {
	set_least({0, 30});
	set_frames(false);
}

void TierPips::set_tier(int tier) {
	if (std::exchange(tier_, tier) != tier) redraw();
}

void TierPips::pop() {
	pop_ = 1;
	set_frames(true);
}

void TierPips::frame(double delta) {
	pop_ = std::max(0.0, pop_ - 3 * delta);
	set_frames(pop_ > 0);
	redraw();
}

void TierPips::draw(Canvas& canvas) {
	constexpr double RADIUS = 9, GROWS = 6;
	const double gap = std::min(size().x / DigData::TOP_TIER, 44.0f);
	for (int i = 0; i < DigData::TOP_TIER; ++i) {
		const Vec2 at(gap * (i + 0.5), size().y / 2);
		if (i >= tier_) {
			canvas.circle(at, RADIUS, WHITE.with_alpha(0.14));
			continue;
		}
		const double radius = RADIUS + (i == tier_ - 1 ? GROWS * pop_ : 0);
		canvas.circle(at, radius * 1.7, GOLD.with_alpha(0.16));
		canvas.circle(at, radius, GOLD);
		canvas.circle(at, radius * 0.45, BULB);
	}
}

// ---- The card

static constexpr Color WELL{0.02, 0.02, 0.05};

YardCard::YardCard(const std::string& title, const std::string& name) : Panel(glass(22, 16), name) {
	set_least({0, HEIGHT});
	Row& row = make<Row>(18);
	well_ = &row.make<Panel>(BoxStyle{.fill = WELL, .border = 2, .border_color = CREAM.with_alpha(0.16), .radius = 16, .margins = 2});
	well_->set_fit(Fit::FILL, Fit::CENTER);
	picture_ = &well_->make<PictureBox>(nullptr, PictureBox::COVERS);
	picture_->set_least({PIC, PIC});

	Column& lines = row.make<Column>(4);
	lines.set_share(1);
	lines.set_pack(Fit::CENTER);
	this->title = &lines.add(label(title, 34, GOLD, display(), Across::LEFT));
	now = &lines.add(prose("", 27, CREAM, 500, Across::LEFT));
	next = &lines.add(prose("", 25, CREAM_DIM, 500, Across::LEFT));
	pips = &lines.make<TierPips>();
	pips->set_visible(false);

	buy = &row.add(button("", KEY.y, GOLD, 30));
	buy->set_fit(Fit::FILL, Fit::CENTER);
	buy->set_name(name + "Key");
	set_key("", false);
}

void YardCard::set_key(const std::string& text, bool enabled) {
	buy->set_enabled(enabled);
	if (text == buy->text()) return;
	buy->set_text(text);
	buy->set_font_size(fit(display(), text, 30, KEY.x - 44));
	squeeze(*buy, KEY);
}

void YardCard::set_badge(const std::string& text) {
	set_key(text, false);
	buy->set_ground(Button::DISABLED, BoxStyle{.fill = GOLD.with_alpha(0.12), .border = 3, .border_color = GOLD.with_alpha(0.7), .radius = 20});
	buy->set_text_color(Button::DISABLED, GOLD);
}

void YardCard::flash() {
	if (flash_) flash_->stop();
	set_tint({1.7, 1.5, 1});
	flash_ = tween();
	flash_->to(*this, &Control::tint, &Control::set_tint, WHITE, 0.35);
}
