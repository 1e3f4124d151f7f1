#include "src/floor/pages/chooser.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "engine/ui/scroll.h"
#include "src/common/lobby.h"
#include "src/floor/home/marquee.h"
#include "src/pusher/looks/cards.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/ui/home_button.h"
#include "src/ui/safe_area.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr double SIDE = 40, GAP = 22;
static constexpr Color BACKDROP{0.035, 0.03, 0.09}, BODY{0.07, 0.07, 0.16}, COMING{0.3, 0.3, 0.36};
static constexpr double MARQUEE_H = 92, FOOT_H = 112, PLATE_W = 300;
static constexpr double STRIP_H = 372, THUMB_MIN_W = 280, THUMB_GAP = 18;
static constexpr double PLAY_H = 124;
static constexpr double SWIPE = 90;  // pixels that tell a swipe from a tap

static std::string rounds_text(int64_t best, const std::string& number) {
	return best > 0 ? Text::filled("%s %s", number, Text::word_for(best, "ROUNDS")) : "NO RUNS YET";
}

std::string Chooser::Entry::name() const { return Text::upper(layout ? layout->title : Machines::coming_name(id)); }

// A machine's painted picture where there is one, else its card.
class Chooser::Picture : public Control {
public:
	explicit Picture(const Vec2& focus) : focus_(focus) {
		set_clips(true);
		set_share(1);
	}
	void show(const Entry& entry, const Color& frame = CLEAR) {
		entry_ = &entry;
		frame_ = frame;
		redraw();
	}

protected:
	void draw(Canvas& canvas) override {
		const Rect all = own_rect();
		canvas.rect(all, GLASS);
		if (!entry_) return;
		if (entry_->art) HomeArt::draw_cover(canvas, entry_->art, all, focus_);
		else draw_card(canvas);
		if (frame_.a > 0) canvas.outline(all, frame_, 4);
	}

private:
	const Entry* entry_ = nullptr;
	Color frame_ = CLEAR;
	Vec2 focus_;

	// The cabinet stands in its own light, which the floor throws back.
	void draw_card(Canvas& canvas) {
		const Rect all = own_rect();
		auto haze = [&](double alpha) { return entry_->color.with_alpha(alpha); };
		const Canvas::Stop HAZE[] = {{0, haze(0.05)}, {0.55, haze(0.3)}, {0.94, haze(0.1)}, {0.94, haze(0.22)}, {1, haze(0.06)}};
		canvas.gradient(all, HAZE);
		if (entry_->layout) Cards::draw(canvas, all.grown(-12), entry_->id, true);
		else Cards::draw_plain(canvas, all.grown(-12), Cards::UNKNOWN, false);
	}
};

// ---- The large card

class Chooser::Hero : public Panel {
public:
	explicit Hero(Chooser& page) : Panel({}, "Hero"), page_(page) {
		set_share(1);
		Column& column = make<Column>(14);
		strip_ = &column.make<Panel>();
		strip_->set_least({0, MARQUEE_H});
		name_ = &strip_->add(label("", 60));
		TextStyle style = name_->style();
		style.shadow_color = BLACK.with_alpha(0.4);
		style.shadow_offset = {0, 4};
		name_->set_style(style);
		name_->set_cut(Label::ELLIPSIS);
		name_->resized.connect([this] { fit_name(); });

		picture_ = &column.make<Picture>(Vec2(0.5, 0.15));
		picture_->set_least({0, 420});
		BoxStyle gold{.fill = GOLD, .border = 3, .border_color = CREAM, .radius = 12, .shadow_color = BLACK.with_alpha(0.45),
		              .shadow_size = 8, .shadow_offset = {0, 3}, .soft_edge = 1.5, .margins = {16, 6, 16, 4}};
		tag_ = &picture_->make<Panel>(gold, "PlayedLast");
		tag_->place({18, 18, 0, 0});
		tag_->add(label("PLAYED LAST", 26, INK));

		Row& foot = column.make<Row>(18);
		foot.set_least({0, FOOT_H});
		blurb_ = &foot.add(prose("", 31, CREAM, 500, Across::LEFT));
		blurb_->set_share(1);
		blurb_->set_wrap(true, 3);
		Panel& plate = foot.make<Panel>(glass(18, 10));
		plate.set_least({PLATE_W, 0});
		Column& best = plate.make<Column>(-4);
		best.set_pack(Fit::CENTER);
		caption_ = &best.add(label("", 24, CREAM_DIM, body(700)));
		value_ = &best.add(label("", 42));
		mute(column);
	}

	void show(const Entry& entry, bool played_last) {
		const bool ready = entry.layout != nullptr, changed = shown_ && shown_ != &entry;
		shown_ = &entry;
		edge_ = ready ? entry.color.lightened(0.25) : COMING.lightened(0.2);
		set_held(false);
		strip_->set_ground(BoxStyle{.fill = entry.color, .gloss = 0.12, .border = 3, .border_color = entry.color.lightened(0.45),
		                            .radius = 16, .shadow_color = entry.color.lightened(0.3).with_alpha(ready ? 0.3 : 0),
		                            .shadow_size = 10, .soft_edge = 1.5});
		name_->set_text(entry.name());
		name_->set_color(ready ? CREAM : CREAM_DIM);
		fit_name();
		picture_->show(entry, edge_);
		tag_->set_visible(played_last);
		blurb_->set_text(ready ? entry.layout->blurb : "Still being bolted together. Mind the wet paint.");
		blurb_->set_color(ready ? CREAM : CREAM_DIM);

		caption_->set_text(ready ? "BEST RUN" : "OPENS");
		const std::string value = ready ? rounds_text(entry.best, Text::of(entry.best)) : "SOON";
		const bool has_best = ready && entry.best > 0;
		value_->set_text(value);
		value_->set_style({.size = fit(display(), value, 42, 264), .color = has_best ? CYAN : CREAM_DIM,
		                   .shadow_color = has_best ? CYAN.with_alpha(0.4) : CLEAR, .shadow_size = 8});
		if (!changed) return;
		if (fading_) fading_->stop();
		picture_->set_alpha(0.35);
		fading_ = picture_->tween();
		fading_->to(*picture_, &Control::alpha, &Control::set_alpha, 1, 0.14);
	}

protected:
	void finger(const Finger& finger) override {
		if (finger.phase == Touch::PRESS && finger_ < 0) {
			finger_ = finger.index;
			pressed_at_ = finger.at;
			set_held(shown_->layout != nullptr);
		}
		if (finger.index != finger_) return;
		if (finger.phase == Touch::MOVE && !finger.inside) set_held(false);
		if (finger.phase != Touch::LIFT && finger.phase != Touch::CANCEL) return;
		finger_ = -1;
		set_held(false);
		const Vec2 way = finger.at - pressed_at_;
		if (finger.phase == Touch::CANCEL) return;
		if (std::abs(way.x) > SWIPE && std::abs(way.x) > std::abs(way.y)) page_.step(way.x > 0 ? -1 : 1);
		else if (glm::length(way) < SWIPE && finger.inside) page_.play(page_.selected());
	}

private:
	Chooser& page_;
	const Entry* shown_ = nullptr;
	Color edge_;
	Panel *strip_, *tag_;
	Label *name_, *blurb_, *caption_, *value_;
	Picture* picture_;
	std::shared_ptr<Tween> fading_;
	int finger_ = -1;
	Vec2 pressed_at_{0, 0};

	void fit_name() {
		const double width = name_->size().x > 0 ? name_->size().x - 24 : Page::WIDTH - 2 * SIDE - 60 - 24;
		name_->set_font_size(fit(display(), name_->text(), 60, width));
	}
	void set_held(bool held) {
		BoxStyle card = plate(held ? BODY.darkened(0.3) : BODY, edge_, 30, 16, 18);
		card.border = {6, 6, 6, 16};
		card.margins.bottom = 28;
		if (held) card.shadow_size = 3;
		set_ground(card);
		picture_->set_tint(held ? Color(0.82, 0.82, 0.82) : WHITE);  // hardly any of the card itself is seen
	}
};

// ---- The small cards

class Chooser::Thumb : public Button {
public:
	explicit Thumb(const Entry& entry) : Button("", {}, "Thumb_" + entry.id.text()), entry_(entry) {
		set_share(1);
		set_least({THUMB_MIN_W, STRIP_H});
		const bool ready = entry.layout != nullptr;
		Column& column = make<Column>(6);
		column.fill({12, 12, 12, 22});
		picture_ = &column.make<Picture>(Vec2(0.5, 0.12));
		picture_->show(entry);
		Label& name = column.add(label(entry.name(), 24, ready ? CREAM : CREAM_DIM));
		name.set_wrap(true, 2);
		name.set_least({0, 80});
		const std::string best = ready ? rounds_text(entry.best, Text::grouped(entry.best)) : "COMING SOON";
		best_ = &column.add(label(best, 22, entry.best > 0 ? CYAN : ready ? CREAM_DIM : GOLD));
		resized.connect([this] { best_->set_font_size(fit(display(), best_->text(), 22, size().x - 24)); });
		mute(column);
		mark(false);
	}
	Id machine() const { return entry_.id; }

	void mark(bool picked) {
		const Color color = picked ? GOLD : entry_.color.lightened(0.1);
		auto card = [&](const Color& fill, double lip) {
			BoxStyle made = plate(fill, color, 24, lip, 0);
			made.border = {picked ? 6.0 : 3.0, picked ? 6.0 : 3.0, picked ? 6.0 : 3.0, lip};
			return made;
		};
		set_ground(card(BODY, 12));
		BoxStyle held = card(BODY.darkened(0.3), 5);
		held.shadow_size = 3;
		set_ground(PRESSED, held);
		picture_->set_tint(picked ? WHITE : Color(0.62, 0.62, 0.7));
	}

private:
	const Entry& entry_;
	Picture* picture_;
	Label* best_;
};

// ---- The page

Chooser::Chooser(const std::string& save_path) : Control("Chooser"), save_(save_path) {
	save_.load_file();
	for (Id id : Machines::ids()) {
		std::shared_ptr<MachineLayout> layout = Machines::make(id);
		TextureRef art = layout ? Texture::load("assets/chooser/" + id.text() + ".webp") : nullptr;
		entries_.push_back({id, layout, art, layout ? Cards::color_of(id) : COMING, save_.best_rounds_of(id)});
	}
}

void Chooser::enter() {
	Control::enter();
	fill();
	make<ColorBox>(BACKDROP).fill();
	const double top = SafeArea::page_insets(48, 40, 16).top, foot = SafeArea::insets().bottom + HomeButton::GAP;
	Column& column = make<Column>(GAP, "Column");
	column.fill({SIDE, top, SIDE, foot});

	column.make<Marquee>("COIN PUSHER", headline(entries_.size()) + " Each keeps its own best.").pose(0);
	hero_ = &column.make<Hero>(*this);
	add_thumbs(column);
	// The row clears the HOME button, which stands free at its left.
	Row& buttons = column.make<Row>(THUMB_GAP);
	buttons.make<Spacer>(Vec2(HomeButton::SIDE + HomeButton::SIZE.x - SIDE, 0));
	play_ = &buttons.add(button("PLAY", PLAY_H, RED, 60));
	play_->set_name("Play");
	play_->set_share(1);
	play_->pressed.connect(*this, [this] { play(selected_); });
	add(HomeButton::create()).pressed.connect(*this, [this] { closed(); });
	select(order(Machines::resolve(save_.last_machine()))[0]);
}

void Chooser::add_thumbs(Column& column) {
	const double width = Page::WIDTH - 2 * SIDE, count = static_cast<double>(entries_.size());
	Node* above = &column;
	if (std::floor((width - THUMB_GAP * (count - 1)) / count) < THUMB_MIN_W) {
		above = &column.make<Scroll>(Scroll::ACROSS);
		static_cast<Scroll*>(above)->set_least({0, STRIP_H});
	}
	Row& row = above->make<Row>(THUMB_GAP, "Thumbs");
	for (const Entry& entry : entries_) {
		Thumb& thumb = row.make<Thumb>(entry);
		thumbs_.push_back(&thumb);
		thumb.pressed.connect(*this, [this, id = entry.id] {
			if (id == selected_) play(id);
			else select(id);
		});
	}
}

const Chooser::Entry& Chooser::entry(Id machine) const {
	return *std::ranges::find(entries_, machine, &Entry::id);
}

bool Chooser::played(Id machine) {
	save_.machine = machine;
	return save_.best_rounds_of(machine) > 0 || save_.lifetime("runs") > 0;
}

void Chooser::select(Id machine) {
	if (!Machines::is_known(machine)) return;
	selected_ = machine;
	const Entry& picked = entry(machine);
	const bool ready = picked.layout != nullptr;
	hero_->show(picked, ready && machine == save_.last_machine() && played(machine));
	play_->set_enabled(ready);
	play_->set_text(ready ? "PLAY" : "COMING SOON");
	for (Thumb* thumb : thumbs_) thumb->mark(thumb->machine() == machine);
}

void Chooser::step(int by) {
	const std::vector<Id> ids = Machines::ids();
	const int64_t at = std::ranges::find(ids, selected_) - ids.begin();
	select(ids[floor_mod(at + by, int64_t(ids.size()))]);
}

void Chooser::play(Id machine) {
	if (!Machines::is_ready(machine)) return;
	Machines::pending = machine;
	Lobby::open_game(*tree(), "pusher");
}

std::vector<Id> Chooser::order(Id last) {
	std::vector<Id> ids = Machines::ids();
	if (Machines::is_ready(last)) std::ranges::stable_partition(ids, [last](Id id) { return id == last; });
	return ids;
}

std::string Chooser::headline(int machines) {
	static constexpr const char* WORDS[] = {"No", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Ten"};
	const std::string count = machines <= 10 ? WORDS[machines] : Text::of(machines);
	return Text::filled(machines == 1 ? "%s machine, one arcade." : "%s machines, one arcade.", count);
}
