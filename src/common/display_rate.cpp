#include "src/common/display_rate.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/workers.h"
#include "engine/geometry/screen.h"
#include "engine/geometry/world.h"
#include "engine/tree/tree.h"
#include "src/common/phone_bench.h"

#include <set>

namespace {

constexpr double PIXEL_BUDGET = 2000000;
constexpr double RETRY_SECONDS = 1, CHECK_SECONDS = 5;
constexpr int MOST_ATTEMPTS = 5;
constexpr int WARM_FPS = 60;
constexpr double COOL_HOLD = 60;  // seconds without a warm reading until it goes at full speed again

constexpr double LONGEST_PICTURE = 0.1;    // seconds; longer ones say nothing about the rate
constexpr double STEP_DOWN_BELOW = 0.95;   // of the asked rate,
constexpr double STEP_NEAR_LOWER = 1.15;   // when the next lower one would be nearly as good
constexpr int BAD_WINDOWS = 2;             // in a row
constexpr double CLIMB_AT = 0.98;
constexpr double CLIMB_HOLD_MAX = 480;     // seconds
constexpr double CLIMB_FLICKER = 30;       // a step down so soon means that the climb was a mistake
constexpr int MAX_FAILED_CLIMBS = 2;

Phone& phone() { return Phone::here(); }
PhoneObject service(const char* name) { return phone().activity().call("getSystemService", name).object(); }
PhoneObject display() { return phone().activity().call("getDisplay").object(); }

int64_t api_level() { return phone().find_class("android.os.Build$VERSION").field("SDK_INT").whole(); }

// The view that the game is drawn on lies somewhere below the window's frames.
PhoneObject render_view(const PhoneObject& view, int depth = 0) {
	const std::string name = view.class_name();
	if (name.find("RenderSurface") != std::string::npos) return view;
	const bool holds_views = name.find("Layout") != std::string::npos || name.find("DecorView") != std::string::npos || name.find("Container") != std::string::npos;
	if (!holds_views || depth >= 8) return {};
	for (int i = 0, count = static_cast<int>(view.call("getChildCount").whole()); i < count; ++i)
		if (PhoneObject found = render_view(view.call("getChildAt", i).object(), depth + 1)) return found;
	return {};
}

PhoneObject surface() {
	const PhoneObject decor = phone().activity().call("getWindow").object().call("getDecorView").object();
	const PhoneObject found = render_view(decor).call("getHolder").object().call("getSurface").object();
	return found.call("isValid").flag() ? found : PhoneObject();
}

int fastest_mode() {
	const PhoneList modes = display().call("getSupportedModes").list();
	if (modes.empty()) return 120;
	double fastest = 60;
	for (const PhoneValue& mode : modes) fastest = std::max(fastest, mode.object().call("getRefreshRate").real());
	return static_cast<int>(rounded(fastest));
}

}  // namespace

// ---- What the phone says

double DisplayRate::scale_for(const Vec2i& window) {
	return clamped(std::sqrt(PIXEL_BUDGET / std::max(1.0, double(window.x) * window.y)), 0.6, 1.0);
}

int DisplayRate::thermal_status() {
	return phone().is_android() ? static_cast<int>(service("power").call("getCurrentThermalStatus").whole()) : 0;
}

double DisplayRate::thermal_headroom() { return phone().is_android() ? service("power").call("getThermalHeadroom", 10).real(-1) : -1; }

double DisplayRate::screen_hz() { return phone().is_android() ? display().call("getRefreshRate").real() : 0; }

std::vector<int> DisplayRate::modes_of(const PhoneObject& display) {
	auto size = [](const PhoneObject& mode) { return std::pair(mode.call("getPhysicalWidth").whole(), mode.call("getPhysicalHeight").whole()); };
	const PhoneObject now = display.call("getMode").object();
	std::set<int, std::greater<>> rates;
	for (const PhoneValue& mode : display.call("getSupportedModes").list()) {
		const int hz = static_cast<int>(rounded(mode.object().call("getRefreshRate").real()));
		if (now && hz >= 60 && size(mode.object()) == size(now)) rates.insert(hz);
	}
	return {rates.begin(), rates.end()};
}

// ---- Coming and going

std::map<std::string, DisplayRate::Settled>& DisplayRate::settled() {
	static std::map<std::string, Settled> scenes;
	return scenes;
}

void DisplayRate::forget_scenes() { settled().clear(); }

std::string DisplayRate::scene() const { return tree()->scene_id().empty() ? "none" : tree()->scene_id().text(); }

void DisplayRate::enter() {
	set_frames(false);
	if (!phone().is_android()) return;
	const Vec2i window = Screen::pixels;
	World::scale = base_scale_ = scale_for(window);
	char line[96];
	std::snprintf(line, sizeof line, "DisplayRate: 3D drawn at %.2f of %dx%d", base_scale_, window.x, window.y);
	Log::line(line);

	const int64_t level = api_level();
	if (level < 30) return;
	set_frames(true);
	begin();
	if (level >= 31) start_hint();
}

// The first request waits for the view to be built.
void DisplayRate::begin() {
	timer_ = RETRY_SECONDS;
	attempts_ = 0;
	asked_first_ = false;
	last_frame_ = -1;
	pictures_.forget();
	restart_windows();
}

void DisplayRate::notice(Notice notice) {
	if (notice == Notice::RESUMED && has_frames()) begin();
}

void DisplayRate::leave() {
	stop_hint();
	const bool capped = warm_ && Screen::most_frames == WARM_FPS;
	if (capped) Screen::most_frames = 0;
	warm_ = false;
	if (asked_surface_) surface().call("setFrameRate", 0.0, 0);
	if (capped || asked_surface_) Log::line("DisplayRate: frame cap and screen rate handed back");
	asked_surface_ = false;
}

void DisplayRate::frame(double) {
	const double picture = pictures_.frame(*tree());
	if (!Screen::seen) return;
	// By the real time: games slow theirs down at will.
	const int64_t now = Clock::usec();
	const int64_t before = std::exchange(last_frame_, now);
	if (before < 0) return;
	const double seconds = static_cast<double>(now - before) * 1e-6;

	govern(seconds, picture);
	report_work();
	timer_ -= seconds;
	if (timer_ > 0) return;
	if (!asked_first_) {
		asked_first_ = ask() || ++attempts_ >= MOST_ATTEMPTS;
		timer_ = RETRY_SECONDS;
	} else {
		look_at_heat();
		timer_ = CHECK_SECONDS;
	}
}

// ---- Asking for a rate

double DisplayRate::rate() const {
	if (bench_hz > 0) return bench_hz;
	if (warm_) return WARM_FPS;
	return modes_.empty() ? fastest_mode() : modes_[mode_];
}

bool DisplayRate::ask() {
	if (!phone().is_android()) return true;
	const PhoneObject drawn_on = surface();
	if (!drawn_on) return false;
	if (modes_.empty()) {
		modes_ = modes_of(display());
		if (auto known = settled().find(scene()); modes_.size() > 1 && known != settled().end()) {
			mode_ = std::min(known->second.mode, modes_.size() - 1);
			failed_climbs_ = known->second.failed_climbs;
		}
	}
	asked_ = rate();
	drawn_on.call("setFrameRate", asked_, 0);
	asked_surface_ = true;
	update_target();
	Log::line(Text::filled("DisplayRate: asked for %s Hz", asked_));
	return true;
}

// ---- Heat

void DisplayRate::look_at_heat() {
	const bool hot = thermal_status() >= WARM;
	if (PhoneBench::active && !PhoneBench::governed) return;
	cool_seconds_ = hot ? 0 : cool_seconds_ + CHECK_SECONDS;
	const bool warm = hot || (warm_ && cool_seconds_ < COOL_HOLD);
	if (warm != warm_) ease(warm);
}

void DisplayRate::ease(bool warm) {
	warm_ = warm;
	eased_ = true;
	Screen::most_frames = warm ? WARM_FPS : 0;
	World::scale = clamped(warm ? World::scale * WARM_SCALE : World::scale / WARM_SCALE, 0.5, base_scale_);
	if (!ask()) update_target();
	Log::line(std::string("DisplayRate: phone is ") + (warm ? "warm, easing off" : "cool, full speed"));
}

void DisplayRate::reset_warm() {
	cool_seconds_ = 0;
	if (warm_) ease(false);
}

// ---- The rate that holds

void DisplayRate::restart_windows() {
	short_ = long_ = {};
	bad_windows_ = 0;
}

double DisplayRate::work() const { return tree()->frame_msec() + tree()->tick_msec(); }

void DisplayRate::govern(double seconds, double picture) {
	if (modes_.size() < 2 || bench_hz > 0 || (PhoneBench::active && !PhoneBench::governed)) return;
	clock_ += seconds;
	if (std::exchange(eased_, false) || seconds > 1) return restart_windows();
	if (warm_) return;
	if (grace_ > 0) {
		grace_ -= seconds;
		return;
	}
	// While the display shows another rate than the one asked for, frames say nothing about it.
	const double asked = modes_[mode_];
	if (std::abs(screen_hz() - asked) > asked * 0.05) return restart_windows();
	if (picture <= 0 || picture > LONGEST_PICTURE) return;

	for (Window* window : {&short_, &long_}) {
		++window->pictures;
		window->seconds += picture;
	}
	long_.most_work = std::max(long_.most_work, work());
	if (short_.seconds >= STEP_WINDOW && measure_down()) return;
	if (long_.seconds >= climb_hold_ && mode_ > 0 && failed_climbs_ < MAX_FAILED_CLIMBS) measure_up();
}

// True when it stepped down, or tried to.
bool DisplayRate::measure_down() {
	const double held = std::exchange(short_, {}).rate(), asked = modes_[mode_];
	const bool bad = mode_ + 1 < modes_.size() && held < asked * STEP_DOWN_BELOW && held <= modes_[mode_ + 1] * STEP_NEAR_LOWER;
	bad_windows_ = bad ? bad_windows_ + 1 : 0;
	if (bad_windows_ < BAD_WINDOWS) return false;
	if (step_to(mode_ + 1) && clock_ - climbed_at_ < CLIMB_FLICKER) {
		++failed_climbs_;
		climb_hold_ = std::min(climb_hold_ * 2, CLIMB_HOLD_MAX);
		remember();
	}
	return true;
}

void DisplayRate::measure_up() {
	const Window held = std::exchange(long_, {});
	if (held.rate() < modes_[mode_] * CLIMB_AT || held.most_work >= 1000.0 / modes_[mode_ - 1]) return;
	climbed_at_ = clock_;
	step_to(mode_ - 1);
}

bool DisplayRate::step_to(size_t mode) {
	const size_t before = std::exchange(mode_, mode);
	if (!ask()) {
		mode_ = before;
		return false;
	}
	remember();
	restart_windows();
	Log::line(Text::filled("RATE_STEP %d %d %s", modes_[before], modes_[mode], scene()));
	return true;
}

// ---- How hard the game works

// The phone is told the main thread and one worker, who has to say its own number; nobody waits for it.
void DisplayRate::start_hint() {
	if (hint_wanted_ || !phone().is_android()) return;
	const PhoneObject process = phone().find_class("android.os.Process");
	if (!process || !service("performance_hint")) return;
	hint_wanted_ = true;
	Workers::start("hint tid", [self = Ref<DisplayRate>(this), process] {
		on_main([self, process, worker = process.call("myTid").whole()] {
			if (!self || !self->hint_wanted_ || self->hints_) return;
			std::vector<int64_t> threads{process.call("myTid").whole()};
			if (worker > 0 && worker != threads[0]) threads.push_back(worker);
			self->open_hint(threads);
		});
	}, true);
}

void DisplayRate::open_hint(const std::vector<int64_t>& threads) {
	hints_ = service("performance_hint").call("createHintSession", threads, target_nanos()).object();
	debug_ = phone().find_class("android.os.Debug");
	Log::line("DisplayRate: performance hint " + (hints_ ? "on for threads " + PhoneValue(threads).text() : std::string("refused")));
}

void DisplayRate::stop_hint() {
	hints_.call("close");
	hints_ = {};
	hint_wanted_ = false;
	cpu_nanos_ = -1;
}

int64_t DisplayRate::target_nanos() const {
	return to_int(1e9 / std::max(1.0, Screen::most_frames > 0 ? Screen::most_frames : asked_));
}

void DisplayRate::update_target() { hints_.call("updateTargetWorkDuration", target_nanos()); }

void DisplayRate::report_work() {
	if (!hints_) return;
	const int64_t now = debug_.call("threadCpuTimeNanos").whole(-1);
	if (cpu_nanos_ >= 0 && now > cpu_nanos_) hints_.call("reportActualWorkDuration", now - cpu_nanos_);
	cpu_nanos_ = now;
}
