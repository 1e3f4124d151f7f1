#include "src/pusher/hud/message_window.h"

#include "engine/base/text.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr double TWO_LINES = 28;  // font size
static constexpr double EDGE = 16, PICTURE = 64, PICTURE_X = 10, BESIDE_PICTURE = 86;

// Lights the frame up, and goes out by itself, whatever comes over the message. Fading it costs no drawing.
class MessageWindow::Glow : public Control {
public:
	Glow() : Control("Glow") {
		fill();
		set_alpha(0);
	}
	void light(bool alarm) {
		if (std::exchange(alarm_, alarm) != alarm) redraw();
		set_alpha(1);
		fade(0.7);
	}
	void fade(double seconds) {
		if (fades_) fades_->stop();
		fades_ = tween();
		fades_->to(*this, &Control::alpha, &Control::set_alpha, 0, seconds);
	}

protected:
	void draw(Canvas& canvas) override {
		const Color color = alarm_ ? RED.lightened(0.2) : GOLD;
		canvas.box({.fill = color.with_alpha(0.22), .border = 4, .border_color = color, .radius = 14}, own_rect());
	}

private:
	bool alarm_ = false;
	std::shared_ptr<Tween> fades_;
};

MessageWindow::MessageWindow()
	: Control("Messages"), glow_(make<Glow>()), idle_(add(label("", 30, CREAM_DIM))), layer_(make<Control>()),
	  picture_(layer_.make<PictureBox>()), headline_(layer_.add(label("", 34, GOLD))),
	  detail_(layer_.add(label("", 26, CREAM, body()))) {
	set_size(SIZE);
	set_clips(true);
	idle_.set_name("Idle");
	idle_.fill();
	layer_.place({{0, 0}, SIZE});
	layer_.set_alpha(0);
	picture_.place({PICTURE_X, (SIZE.y - PICTURE) / 2, PICTURE, PICTURE});
	headline_.set_line_spacing(-4);
}

void MessageWindow::draw(Canvas& canvas) {
	BoxStyle window = plate(BLACK.with_alpha(0.55), WHITE.with_alpha(0.14), 14, 3, 0);
	window.shadow_size = 0;
	window.gloss = 0;
	canvas.box(window, own_rect());
}

void MessageWindow::set_idle_line(const std::string& text, const Color& color) {
	idle_.set_text(text);
	idle_.set_color(color);
}

// ---- Whose turn it is

bool MessageWindow::tells(const std::string& topic) const {
	return (up_ && message_.topic == topic) || std::ranges::find(waiting_, topic, &Message::topic) != waiting_.end();
}

void MessageWindow::say(Message message) {
	if (!message.topic.empty() && tells(message.topic)) return;
	if (!up_) return show(std::move(message));
	if (message.at_once) {
		message_.seconds = std::max(message_.seconds - shown_for_, shown_for_ < READ ? READ : LEAST_AGAIN);
		waiting_.push_front(std::exchange(message_, {}));
		show(std::move(message));
	} else {
		// Of two that are as urgent, the one that is soon over comes first.
		auto urgency = [](const Message& of) { return std::pair(of.tier, -of.fresh_for); };
		auto place = std::ranges::find_if(waiting_, [&](const Message& other) { return urgency(other) < urgency(message); });
		waiting_.insert(place, std::move(message));
	}
	if (waiting_.size() <= WAITING) return;
	pass_over(std::move(waiting_.back()));
	waiting_.pop_back();
}

void MessageWindow::pass_over(Message message) {
	if (!message.won.empty()) unseen_.push_back(std::move(message));
}

void MessageWindow::frame(double delta) {
	if (covered_) return clear();
	age(delta);
	if (!unseen_.empty() && (waiting_.empty() || waiting_.front().tier == FLAVOUR)) tell_unseen();
	if (!up_) return;
	shown_for_ += delta;
	if (shown_for_ >= READ) {
		message_.won.clear();
		if (message_.on_read) std::exchange(message_.on_read, nullptr)();
	}
	if (shown_for_ >= (waiting_.empty() ? message_.seconds : std::min(message_.seconds, HOLD))) next();
}

void MessageWindow::clear() {
	if (!up_) return;
	pass_over(std::move(message_));
	for (Message& message : std::exchange(waiting_, {})) pass_over(std::move(message));
	next();
}

void MessageWindow::age(double seconds) {
	std::erase_if(waiting_, [&](Message& message) {
		message.fresh_for -= seconds;
		if (message.fresh_for >= 0) return false;
		pass_over(std::move(message));
		return true;
	});
}

static std::string listed(const std::vector<std::string>& names) {
	constexpr size_t MOST = 4;
	std::string list = names.front();
	for (size_t i = 1; i < std::min(names.size(), MOST); ++i) list += ", " + names[i];
	return names.size() > MOST ? list + Text::filled(" +%d", names.size() - MOST) : list;
}

void MessageWindow::tell_unseen() {
	std::ranges::stable_sort(unseen_, std::greater(), &Message::tier);  // what is new to the album first
	std::vector<std::string> names;
	for (const Message& message : unseen_)
		for (const std::string& name : message.won)
			if (std::ranges::count(names, name) == 0) names.push_back(name);
	Message left = std::move(unseen_.front());
	unseen_.clear();
	if (names.size() > 1) left = {.text = "ALSO WON\n" + listed(names), .seconds = 3.4, .won = names};
	left.tier = ANNOUNCE;
	left.fresh_for = INFINITY;
	say(std::move(left));
}

void MessageWindow::next() {
	if (!waiting_.empty()) {
		Message message = std::move(waiting_.front());
		waiting_.pop_front();
		return show(std::move(message));
	}
	up_ = false;
	glow_.fade(0.3);
	if (moves_) moves_->stop();
	moves_ = tween();
	moves_->to(layer_, &Control::alpha, &Control::set_alpha, 0, 0.3);
	moves_->together().to(layer_, &Control::position, &Control::set_position, {0, -0.4 * SIZE.y}, 0.3);
	moves_->together().delayed(0.15).to(idle_, &Control::alpha, &Control::set_alpha, 1, 0.3);
}

// ---- What it looks like

void MessageWindow::show(Message message) {
	message_ = std::move(message);
	up_ = true;
	shown_for_ = 0;
	set_text(message_);
	if (moves_) moves_->stop();
	layer_.set_position({0, running() ? 0.6 * SIZE.y : 0});
	if (!running()) {
		layer_.set_alpha(1);
		idle_.set_alpha(0);
		return;
	}
	glow_.light(message_.tier == ALARM);
	moves_ = tween();
	moves_->to(layer_, &Control::position, &Control::set_position, {0, 0}, 0.28, Ease::BACK_OUT);
	moves_->together().to(layer_, &Control::alpha, &Control::set_alpha, 1, 0.14);
	moves_->together().to(idle_, &Control::alpha, &Control::set_alpha, 0, 0.1);
}

// The least at which a text takes two lines.
static double even_width(const std::string& text, double size) {
	double width = display().width(text, size) / 2;
	while (TextLayout(text, display(), size, {.width = width, .wrap = true}).lines().size() > 2) width += 10;
	return width;
}

void MessageWindow::set_text(const Message& message) {
	const size_t end = message.text.find('\n');
	const std::string headline = Text::upper(message.text.substr(0, end));
	const std::string detail = end == std::string::npos ? "" : message.text.substr(end + 1);
	const double x = message.picture ? BESIDE_PICTURE : EDGE, width = SIZE.x - x - EDGE;
	picture_.set_visible(message.picture != nullptr);
	picture_.set_texture(message.picture);

	const double size = fit(display(), headline, detail.empty() ? 34 : 30, width);
	// A long line alone is easier to read as two of about the same length.
	const bool in_two = detail.empty() && size < TWO_LINES;
	double room = width;
	if (in_two) room = std::min(width, even_width(headline, TWO_LINES));
	headline_.set_wrap(in_two, 2);
	headline_.set_text(headline);
	headline_.set_font_size(in_two ? TWO_LINES : size);
	headline_.place({x + (width - room) / 2, 0, room, detail.empty() ? SIZE.y : 38});
	detail_.set_visible(!detail.empty());
	detail_.set_text(detail);
	detail_.set_font_size(fit(body(), detail, 26, width));
	detail_.place({x, 36, width, 34});
}
