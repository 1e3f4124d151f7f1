#include "engine/app/app.h"

#include "engine/app/drive.h"
#include "engine/app/window.h"
#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/switches.h"
#include "engine/base/workers.h"
#include "engine/geometry/screen.h"
#include "engine/geometry/world.h"
#include "engine/gpu/gpu.h"
#include "engine/sound/sound.h"
#include "engine/tree/inspect.h"
#include "engine/tree/redraw.h"
#include "engine/ui/page.h"
#include "engine/ui/page_shape.h"
#include "engine/ui/text_field.h"
#include "engine/web/web.h"

#include <SDL2/SDL.h>
#include <malloc.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <iomanip>
#include <iostream>
#include <thread>

// What the page's height is to its width at least: pages have no room on a lower one, so that in a wide window it
// stands in the middle.
static constexpr double LEAST_SHAPE = 5.0 / 3;

// Of the time since the last picture, for frames that nobody sees.
static constexpr double MOST_WORK = 0.25;

// What the process may be started with, beside the games' own words.
static const std::vector<StartWord> WORDS = {
	{"--user", "FOLDER", "where saves and settings lie; the window is named after it"},
	{"--size", "1080x2400", "of the window, or of the picture where there is none"},
	{"--side", "left|right", "half of the display that the window stands in, for two at once"},
	{"--date", "YYYY-MM-DD", "the day it is said to be"},
	{"--seed", "N", "deals the same again"},
	{"--help", "", "tells all this"},
	{"--drive", "", "obeys commands from the standard input instead of opening a window"},
	{"--draw", "", "draws all the same, for pictures"},
};

namespace {

struct Options {
	std::string user, date, side;
	Vec2i size{0, 0};
	std::optional<uint64_t> seed;
	bool drive = false, draw = false;

	// Takes what the engine knows. The games find theirs among the StartArguments, which all have the form "--fenk=URL" now.
	Options(const std::vector<std::string>& given, std::vector<StartWord> words) {
		words.insert(words.begin(), WORDS.begin(), WORDS.end());
		std::vector<std::string> all;
		for (size_t i = 0; i < given.size(); ++i) {
			const size_t equals = given[i].find('=');
			const std::string name = given[i].substr(0, equals);
			const auto word = std::ranges::find(words, name, &StartWord::name);
			if (word == words.end() || (word->value.empty() && equals != name.npos)) refuse("there is no " + given[i]);
			if (name == "--help") help(words);
			std::string value;
			if (equals != name.npos) value = given[i].substr(equals + 1);
			else if (!word->value.empty() && i + 1 < given.size() && !given[i + 1].starts_with("--")) value = given[++i];
			if (value.empty() && !word->value.empty()) refuse(name + " needs a value, like " + name + "=" + word->value);
			if (word->fits && !word->fits(value)) refuse(name + " is like " + word->value);
			take(name, value);
			all.push_back(value.empty() ? name : name + "=" + value);
		}
		StartArguments::set(all);
	}

	void take(const std::string& name, const std::string& value) {
		if (name == "--user") user = value;
		else if (name == "--date") date = value;
		else if (name == "--side") side = value;
		else if (name == "--seed") seed = std::strtoull(value.c_str(), nullptr, 10);
		else if (name == "--drive") drive = true;
		else if (name == "--draw") draw = true;
		else if (name == "--size") size = size_in(value);
		if (!side.empty() && side != "left" && side != "right") refuse("--side is left or right");
	}

	static Vec2i size_in(const std::string& text) {
		constexpr int MOST = 8192;  // what any driver can draw into
		Vec2i size;
		const bool read = std::sscanf(text.c_str(), "%dx%d", &size.x, &size.y) == 2;
		if (!read || std::min(size.x, size.y) < 1 || std::max(size.x, size.y) > MOST)
			refuse("--size is like 1080x2400, and " + std::to_string(MOST) + " at most");
		return size;
	}

	[[noreturn]] static void help(const std::vector<StartWord>& words) {
		std::cout << "quorvale [--WORD VALUE | --WORD=VALUE]...\n\n";
		for (const StartWord& word : words)
			std::cout << "\t" << std::left << std::setw(34) << word.name + " " + word.value << word.help << "\n";
		std::cout << "\nThe commands of --drive:\n\n" << Drive::HELP;
		std::exit(0);
	}

	WindowWish window() const {
		WindowWish wish{.icon = Picture::decode(Files::read_asset(BuildSettings::get("display/icon").text()).value_or("")), .size = size};
		if (!user.empty()) wish.title = std::filesystem::path(user + "/").parent_path().filename().string() + " - " + wish.title;
		if (!side.empty()) wish.across = side == "left" ? 0.25 : 0.75;
		return wish;
	}

	[[noreturn]] static void refuse(const std::string& why) {
		std::cerr << "quorvale: " << why << "; --help tells more\n";
		std::exit(2);
	}
};

// Counts the frames of each second.
class FrameCount {
public:
	void frame(double at) {
		++frames_;
		if (at < since_ + 1) return;
		Screen::frames = frames_ / (at - since_);
		since_ = at;
		frames_ = 0;
	}

private:
	double since_ = Clock::real_seconds();
	int frames_ = 0;
};

// Where nobody can look at a display, the newest picture lies in a file.
class PictureFile {
public:
	void keep(App& app) {
		if (Redraw::asked() == shown_ || Clock::real_seconds() < due_ || !writing_.done()) return;
		shown_ = Redraw::asked();
		std::optional<Picture> picture = app.picture();
		if (!picture) return;
		std::string path = Files::user_path("screen.png");
		if (due_ == 0) Log::line("There is no display here. The newest picture is kept in " + path);
		writing_ = Workers::start("screen.png", [path, picture = std::move(*picture)] { Files::write_whole(path, picture.png()); });
		due_ = Clock::real_seconds() + 1;
	}

private:
	uint64_t shown_ = 0;
	double due_ = 0;
	Workers::Task writing_;
};

// Whoever closes the app and opens it again at once finds the old one still at its last call.
bool claim_user_folder() {
	constexpr double LAST_CALL = 2.5;  // seconds
	const double until = Clock::real_seconds() + LAST_CALL;
	while (!Files::claim_user_folder()) {
		if (Clock::real_seconds() > until) return false;
		std::this_thread::sleep_for(std::chrono::milliseconds(50));
	}
	return true;
}

// Of main memory in use, without what the C library keeps in reserve.
size_t held_bytes() {
	const struct mallinfo2 all = mallinfo2();
	return all.uordblks + all.hblkhd;
}

}  // namespace

App::App(int count, char** arguments, const std::vector<StartWord>& words) {
	std::signal(SIGPIPE, SIG_IGN);  // whoever read what we print is gone, that's all
	Options options({arguments + 1, arguments + count}, words);
	driven_ = options.drive;
	// Pictures that are let go leave the process at once, instead of lying in pieces between what is kept.
	mallopt(M_MMAP_THRESHOLD, 1 << 20);
	Inspect::name(tree_.root(), "memory", [this] { return Value(Map{{"held", held_bytes()}, {"gpu", gpu_ ? gpu_->counts().memory : 0}}); });
	// The same commands give the same game.
	if (options.date.empty() && driven_) Clock::take();
	if (!options.date.empty() && !Clock::take(options.date)) Options::refuse("--date is like 2026-03-12");
	if (options.seed || driven_) Seeds::fix(options.seed.value_or(1));

	if (driven_ && options.user.empty()) {
		passing_folder_ = (std::filesystem::temp_directory_path() / "quorvale-XXXXXX").string();
		options.user = mkdtemp(passing_folder_.data());
	}
	if (!options.user.empty()) Files::set_user_folder(options.user);
	if (!claim_user_folder()) {
		std::cerr << "Quorvale is open already\n";
		std::exit(ALREADY_OPEN);
	}
	BuildSettings::load(Files::read_asset("assets/build.ini").value_or(""));
	// Left by a bench for the next start.
	BuildSettings::load(Files::read("bench_boot.cfg").value_or(""));

	Phone::set(computer_);
	Screen::take_picture = [this] { return picture(); };
	Screen::warm_up = [this](Node& branch, double most_msec) { return !gpu_ || gpu_->warm(branch, most_msec); };
	Screen::send_up = [this](const Texture& picture, double most_msec) { return !gpu_ || gpu_->send(picture, most_msec); };
	Page::resized.connect(tree_.root(), [] { World::set_page(Page::size()); });
	if (!driven_) open_window(options.window());
	if (window_) return;
	Vec2i size = options.size.x > 0 ? options.size : Vec2i(1080, 2400);
	fit(size, size);
	if (!driven_ || options.draw) gpu_ = Gpu::off_screen();
	set_has_display(gpu_ != nullptr);
	if (!driven_) SDL_InitSubSystem(SDL_INIT_EVENTS);  // Ctrl+C closes the app, it doesn't kill it
}

App::~App() {
	Screen::take_picture = nullptr;
	Screen::warm_up = nullptr;
	Screen::send_up = nullptr;
	Typing::screen_keyboard = nullptr;
	Phone::set(nullptr);
	if (!passing_folder_.empty()) std::filesystem::remove_all(passing_folder_);
}

void App::open_window(const WindowWish& wish) {
	window_ = Window::open(wish);
	if (!window_) return;
	gpu_ = std::make_unique<Gpu>();
	set_has_display(true);
	Typing::screen_keyboard = [this](bool show, const Rect& field) {
		const Vec2i window = window_->size();
		const double unit = std::min(window.x / Page::WIDTH, double(window.y) / Page::size().y);
		const Vec2 at = (Vec2(window) - Page::size() * unit) * 0.5f + field.position * unit, size = field.size * unit;
		SDL_Rect on_window{int(at.x), int(at.y), int(size.x), int(size.y)};
		SDL_SetTextInputRect(&on_window);
		computer_->show_keyboard(show);
	};
	fit(window_->size(), window_->pixels());
}

void App::fit(const Vec2& window, const Vec2i& pixels) {
	if (pixels.x < 1 || pixels.y < 1) return;  // minimized
	if (!PageShape::kept) Page::follow({window.x, std::max(double(window.y), LEAST_SHAPE * window.x)});
	const double here = double(window.y) / window.x, shape = Page::size().y / Page::WIDTH;
	const Vec2 share(std::min(1.0, here / shape), std::min(1.0, shape / here));  // of the window
	input_.set_window(window, share);
	beside_ = Vec2i(Vec2(pixels) * (1.0f - share) * 0.5f);
	Screen::pixels = pixels - 2 * beside_;
}

int App::run(Id start) {
	if (driven_) return Drive(*this, start).run(std::cin, std::cout);
	tree_.change_scene(start);
	if (window_) Sound::open();
	play();
	Sound::close();
	return tree_.exit_code();
}

void App::step(double delta) {
	if (Clock::taken()) {
		if (!workers_hang_) workers_hang_ = !Workers::settle(10);
		if (driven_) Web::keep_pace(delta);
		Clock::advance(delta);
	}
	if (input_.paused()) return;
	tree_.step(delta);
	Sound::step(delta);
}

void App::catch_up(double passed, const std::vector<SDL_Event>& events) {
	// A display's frames are never quite even: a little more than a sixtieth is still one.
	int frames = std::max(1, static_cast<int>(std::ceil(passed * 60 - 0.25)));
	// Where the processor is what is slow, more frames would only make it slower.
	if (!Clock::taken()) frames = std::clamp(static_cast<int>(passed * 1000 * MOST_WORK / (tree_.frame_msec() + 0.01)), 1, frames);
	size_t taken = 0;
	for (int done = 0; done < frames;) {
		// Nobody saw a page that has just come; until then there is nothing to be quick at.
		const int next = tree_.page_is_new() ? frames : done + 1;
		Clock::stand(passed * (frames - next) / frames);
		// The window system doesn't say when it was: at the display's own pace it need not.
		for (; taken < events.size() * next / frames; ++taken) input_.take(events[taken]);
		Screen::seen = next == frames;
		step(passed * (next - done) / frames);
		done = next;
	}
}

std::optional<Picture> App::picture() {
	if (!gpu_) return std::nullopt;
	return gpu_->picture(tree_, Page::size(), Screen::pixels);
}

void App::show_unseen() {
	if (std::exchange(unseen_, false)) window_->show();
}

// In real time, until the app is left.
void App::play() {
	// A closed terminal ends the app like anybody who asks it to: all save what they have.
	if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
	FrameCount count;
	PictureFile file;
	const bool paced = BuildSettings::get("display/frame_pacing").flag(true);
	double last = Clock::real_seconds();
	while (!tree_.quitting()) {
		if (window_ && window_->lost()) {
			input_.close();
			break;
		}
		std::vector<SDL_Event> events;
		for (SDL_Event event; SDL_PollEvent(&event);) {
			// The new context may have the old one's name.
			if (event.type == SDL_RENDER_DEVICE_RESET && gpu_) gpu_->context_lost();
			events.push_back(event);
		}
		if (window_) fit(window_->size(), window_->pixels());
		double began = Clock::real_seconds();
		catch_up(std::min(began - std::exchange(last, began), 0.25), events);
		if (input_.paused()) {
			show_unseen();
			SDL_WaitEventTimeout(nullptr, 200);
			last = Clock::real_seconds();
			continue;
		}
		count.frame(began);

		double length = 1.0 / 60;
		if (window_) length = window_->frame_length();
		if (!Screen::drawing) {
			Screen::counts = {};
			length = 0;  // nothing waits for the display; the cap below holds
		} else if (gpu_ && (window_ || Screen::timed)) {
			const bool drawn = gpu_->draw(tree_, Page::size(), Screen::pixels, beside_, [this] { show_unseen(); });
			if (drawn && window_) {
				unseen_ = true;
				const bool late = Clock::real_seconds() > began + length, next_is_soon = tree_.frame_msec() < 5 && !tree_.page_is_new();
				if (!Screen::by_processor || !late || !next_is_soon) show_unseen();
				length *= 0.9;  // showing waits for the display; only where it doesn't do we
			}
			Screen::counts = gpu_->counts();
			if (!drawn) show_unseen();
		} else {
			file.keep(*this);
		}
		if (!paced) length = 0;
		if (Screen::most_frames > 0) length = std::max(length, 1.0 / Screen::most_frames);
		std::this_thread::sleep_for(std::chrono::duration<double>(began + length - Clock::real_seconds()));
	}
}
