#include "src/dig/hud/moments.h"

#include "engine/base/text.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "src/dig/art/dig_art.h"
#include "src/ui/safe_area.h"

using namespace UiKit;

namespace DigWidgets {

// ---- Confetti

Burst::Burst() : Control("Burst") {
	fill();
	set_frames(false);
}

void Burst::go(const Vec2& at, const Color& color) {
	from_ = at;
	color_ = color;
	age_ = 0;
	for (size_t i = 0; i < scraps_.size(); ++i) {
		const double angle = TAU * double(i) / double(scraps_.size()) + double(i % 3) * 0.13, speed = 260 + 60.0 * double(i % 5);
		scraps_[i] = {{0, 0}, Vec2(std::cos(angle), std::sin(angle)) * speed};
	}
	set_frames(true);
	redraw();
}

void Burst::frame(double delta) {
	constexpr double DRAG = 1.8, PULL = 380;
	age_ += delta;
	for (Scrap& scrap : scraps_) {
		scrap.at += scrap.speed * delta;
		scrap.speed = scrap.speed * (1 - DRAG * delta) + Vec2(0, PULL * delta);
	}
	set_frames(age_ < LIFE);
	redraw();
}

void Burst::draw(Canvas& canvas) {
	if (age_ >= LIFE) return;
	const double left = 1 - age_ / LIFE, size = 7 * left + 2;
	const Color shine = color_.lightened(0.65).with_alpha(std::min(1.0, 2 * left));
	for (const Scrap& scrap : scraps_) {
		const Vec2 at = from_ + scrap.at;
		canvas.circle(at, size, color_.with_alpha(left));
		canvas.circle(at - Vec2(0.15 * size, 0.2 * size), 0.6 * size, shine);
	}
}

// ---- The strip that names a stratum

static constexpr double BANNER_AT = 0.215, BANNER_H = 250;  // of the page's height; pixels
static constexpr double TOAST_H = 160;
static constexpr Color SHADE{0.02, 0.02, 0.06}, OUTLINE{0.05, 0.03, 0.08, 0.95};

class Moments::Strip : public Control {
public:
	Strip() : Control("Banner") {
		fill_x();
		set_least({0, BANNER_H});
		name_ = &add(label("", 84));
		name_->fill_x(SIDE, SIDE);
		name_->set_position({SIDE, 30});
		name_->set_least({0, 110});
		line_ = &add(prose("", 34, CREAM, 600));
		line_->fill_x(2 * SIDE, 2 * SIDE);
		line_->set_position({2 * SIDE, 150});
		line_->set_least({0, 90});
		TextStyle style = line_->style();
		style.outline = 10;
		style.outline_color = OUTLINE;
		line_->set_style(style);
		set_visible(false);
	}
	void show(int index) {
		const int held = std::clamp(index, 0, DigData::LAYERS - 1);
		const DigData::Stratum& stratum = DigData::STRATA[held];
		const std::string name = Text::upper(stratum.name);
		picture_ = DigArt::layer_banner(index);
		name_->set_text(name);
		name_->set_style({
			.size = fit(display(), name, 84, Page::WIDTH - 4 * SIDE),
			.color = lerp(DigData::stratum_tint(held), CREAM, 0.6),
			.outline = 16,
			.outline_color = OUTLINE,
		});
		lit(*name_, 0.5);
		line_->set_text(std::string(stratum.line));
		redraw();
	}

protected:
	void draw(Canvas& canvas) override {
		const Rect r = own_rect();
		canvas.picture(picture_, r);
		const Canvas::Stop shade[] = {{0, SHADE.with_alpha(0.8)}, {0.25, SHADE.with_alpha(0.5)}, {0.75, SHADE.with_alpha(0.5)}, {1, SHADE.with_alpha(0.8)}};
		canvas.gradient(r, shade);
		for (const double y : {0.0, r.size.y - 4.0}) canvas.rect({0, y, r.size.x, 4}, GOLD.with_alpha(0.7));
	}

private:
	TextureRef picture_;
	Label *name_, *line_;
};

// ---- Moments

static constexpr double CARD_AT = 0.52, RIG_AT = 0.44;  // of the page's height
static constexpr double OVER_RIG = 100, RIG_R = 70;    // from its middle
static constexpr double DRILLS_DOWN = 180;             // so much higher is the rig meanwhile
static constexpr double KEYS = 640;                    // from the foot up to the key over the pad
static constexpr double GAP = 0.12;
static constexpr double TAG = 34, TITLE = 58, BESIDE = 18, MARGIN = 20;
static constexpr Vec2 CARD_PICTURE{180, 180}, ICON{110, 110};

// On a short phone a rig that drills down is too high for anything but a toast above it.
static bool over_drilling_rig(double foot) { return foot <= RIG_AT * Page::size().y - DRILLS_DOWN - RIG_R; }
static double over_keys(double height) { return Page::size().y - SafeArea::insets().bottom - KEYS - height; }

Moments::Moments(double toast_y) : Control("Moments") {
	fill();
	under_toast_ = toast_y + TOAST_H;
	banner_y_ = std::max(BANNER_AT * Page::size().y, under_toast_);
	if (!over_drilling_rig(banner_y_ + BANNER_H)) banner_y_ = over_keys(BANNER_H);
	rig_y_ = RIG_AT * Page::size().y;
	banner_ = &make<Strip>();
	build_card();
	burst_ = &make<Burst>();
	build_toast(toast_y);
	mute(*this);
}

void Moments::build_card() {
	card_ = &make<Panel>(glass(26, MARGIN), "Card");
	card_->fill_x(2 * SIDE, 2 * SIDE);
	Row& row = card_->make<Row>(BESIDE);
	picture_ = &row.make<PictureBox>();
	picture_->set_least(CARD_PICTURE);
	Column& column = row.make<Column>(2);
	column.set_share(1);
	tag_ = &lit(column.add(label("", TAG, GOLD)));
	title_ = &column.add(label("", TITLE));
	body_ = &column.add(prose("", 34));
	card_->set_visible(false);
}

void Moments::build_toast(double y) {
	toast_ = &make<Panel>(glass(22, 18), "Toast");
	toast_->fill_x(SIDE, SIDE);
	toast_->pin_y(0, y);
	Row& row = toast_->make<Row>(18);
	icon_ = &row.make<PictureBox>();
	icon_->set_least(ICON);
	words_ = &row.add(prose("", 36, CREAM, 500, Across::LEFT));
	words_->set_share(1);
	toast_->set_visible(false);
}

// ---- Turns

template <class Message>
bool Moments::Turns<Message>::next() {
	for (up.reset(); !up && !waiting.empty(); waiting.pop_front())
		if (!waiting.front().so || waiting.front().so()) up = std::move(waiting.front());
	age = 0;
	return up.has_value();
}

template <class Message>
bool Moments::Turns<Message>::goes_on(double delta) {
	age += delta;
	left -= delta;
	if (up->read && (left <= 0 || age >= up->least())) std::exchange(up->read, nullptr)();
	return left > 0 && (!up->so || up->so());
}

template <class Message>
void Moments::Turns<Message>::break_off() {
	if (up && age < up->least()) waiting.push_front(std::move(*up));
	up.reset();
}

void Moments::advance(double delta) {
	advance_toast(delta);
	if (middle_covered_) return;
	advance_banner(delta);
	advance_card(delta);
}

void Moments::cover_middle(bool covered) {
	if (std::exchange(middle_covered_, covered) != covered && covered) clear_middle();
}

void Moments::break_off() {
	toasts_.break_off();
	toast_->set_visible(false);
	clear_middle();
}

void Moments::clear_middle() {
	banners_.break_off();
	banner_->set_visible(false);
	cards_.break_off();
	card_->set_visible(false);
}

// ---- Toasts

bool Moments::tells(const std::string& text) const {
	return (toast_up() && toasts_.up->text == text) || std::ranges::count(toasts_.waiting, text, &Toast::text);
}

void Moments::say(Toast toast) {
	if (tells(toast.text)) {
		if (toasts_.waiting.empty()) toasts_.left = std::max(toasts_.left, toast.seconds);  // else it would keep the others waiting
		return;
	}
	toasts_.waiting.push_back(std::move(toast));
	drop_oldest();
	if (!toast_up()) next_toast();
}

void Moments::alarm(Toast toast) {
	toasts_.break_off();
	std::erase_if(toasts_.waiting, [&](const Toast& other) { return other.text == toast.text; });
	drop_oldest();
	const double seconds = toast.seconds;
	toasts_.waiting.push_front(std::move(toast));
	next_toast();
	toasts_.left = seconds;
}

// What passes anyway goes before what is news.
void Moments::drop_oldest() {
	std::deque<Toast>& waiting = toasts_.waiting;
	if (waiting.size() <= TOAST_MAX) return;
	const auto passing = std::ranges::find_if(waiting, [](const Toast& toast) { return bool(toast.so); });
	waiting.erase(passing == waiting.end() ? waiting.begin() : passing);
}

void Moments::next_toast() {
	toast_->set_visible(toasts_.next());
	if (!toast_up()) return;
	const Toast& toast = *toasts_.up;
	words_->set_text(toast.text);
	icon_->set_visible(toast.find > 0);
	if (toast.find > 0) icon_->set_texture(DigArt::find_texture(toast.find));
	toasts_.left = toasts_.waiting.empty() ? toast.seconds : toast.least();
}

void Moments::clear_queue() {
	toasts_ = {};
	toast_->set_visible(false);
}

void Moments::advance_toast(double delta) {
	if (!toast_up()) {
		if (!toasts_.waiting.empty() && (gap_ -= delta) <= 0) next_toast();
	} else if (!toasts_.goes_on(delta)) {
		toasts_.up.reset();
		toast_->set_visible(false);
		gap_ = GAP;
	}
}

// ---- Banners

bool Moments::banner(Banner banner) {
	const bool waits = std::ranges::count(banners_.waiting, banner.stratum, &Banner::stratum);
	if (waits || (banners_.up && banners_.up->stratum == banner.stratum)) return false;
	banners_.waiting.push_back(std::move(banner));
	if (!banners_.up && !middle_covered_) next_banner();
	return true;
}

void Moments::next_banner() {
	banner_->set_visible(banners_.next());
	if (!banners_.up) return;
	banner_->show(banners_.up->stratum);
	banners_.left = banners_.waiting.empty() ? BANNER : banners_.up->least();
	if (cards_.up) card_goal_ = card_y();
	advance_banner(0);
}

// Where others wait it begins in the middle of its time: at once in its place.
void Moments::advance_banner(double delta) {
	if (!banners_.up || !banners_.goes_on(delta)) return next_banner();
	const double age = BANNER - banners_.left;
	banner_->set_alpha(clamped(std::min(banners_.left / 0.5, age / 0.25), 0, 1));
	banner_->set_position({0, banner_y_ - 14 * (1 - clamped(age / 0.4, 0, 1))});
}

// ---- Cards

void Moments::card(Card card) {
	cards_.waiting.push_back(std::move(card));
	if (cards_.up) cards_.left = std::min(cards_.left, cards_.up->least());
	else if (!middle_covered_) next_card();
}

// In one line beside the picture.
static void fit_beside(Label& line, double size) {
	const double room = Page::WIDTH - 4 * Moments::SIDE - CARD_PICTURE.x - BESIDE - 2 * MARGIN;
	line.set_font_size(fit(display(), line.text(), size, room));
}

void Moments::next_card() {
	card_->set_visible(cards_.next());
	if (!cards_.up) return;
	const Card& card = *cards_.up;
	tag_->set_text(card.tag);
	tag_->set_visible(!card.tag.empty());
	picture_->set_texture(card.picture);
	title_->set_text(card.title);
	title_->set_color(card.color);
	fit_beside(*tag_, TAG);
	fit_beside(*title_, TITLE);
	lit(*title_, 0.3);
	body_->set_text(card.body);
	card_->set_pivot(Layout::settle(*card_) / 2.0f);
	card_goal_ = card_y();
	card_->pin_y(0, card_goal_);
	card_there_ = 1;
	cards_.left = CARD;
	advance_card(0);
	if (card.burst) burst_->go(card_->rect().center(), card.color);
}

// Above the rig, where nobody digs, or below where it would be hidden: as it falls, and on a short phone unless it flies up.
// Never where a banner is.
double Moments::card_y() const {
	const double page = Page::size().y, height = card_->size().y, over_rig = RIG_AT * page - OVER_RIG - height, below = over_keys(height);
	const double above = std::min(over_rig, std::max(over_rig - DRILLS_DOWN, under_toast_));
	if (banners_.up) return banner_y_ < above + height ? std::max(std::min(CARD_AT * page, below), banner_y_ + BANNER_H + 16) : above;
	return !card_hides_rig(above) && (over_drilling_rig(above + height) || card_hides_rig(below)) ? above : below;
}

bool Moments::card_hides_rig(double y) const { return std::abs(y + card_->size().y / 2 - rig_y_) < card_->size().y / 2 + RIG_R; }

void Moments::advance_card(double delta) {
	if (!cards_.up || !cards_.goes_on(delta)) return next_card();
	if (card_hides_rig(card_goal_)) card_goal_ = card_y();
	move_card(delta);
	card_->set_scale(lerp(0.82, 1.0, eased(Ease::CUBIC_OUT, clamped(cards_.age / 0.25, 0, 1))));
	card_->set_alpha(clamped(std::min(cards_.age / 0.15, cards_.left / 0.4), 0, 1) * card_there_);
}

// It goes, and comes again at its other place: its way there would lead across the rig.
void Moments::move_card(double delta) {
	constexpr double GOES = 0.12;  // seconds
	card_there_ = move_toward(card_there_, std::abs(card_->position().y - card_goal_) < 1, delta / GOES);
	if (card_there_ == 0) card_->pin_y(0, card_goal_);
}

}  // namespace DigWidgets
