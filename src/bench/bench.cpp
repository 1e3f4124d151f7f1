/*
 * Measures how fast a game or the coin pusher runs and writes the results to the log. `enter`
 * checks the request and starts one of two flows, which opens the scene, lets it settle and calls
 * `next_part`. From then on `frame` drives the run: it gathers frame times, closes each second
 * with `flush_second` and calls `next_part` again when a part's time is up, until `end` sums up.
 * `tick` only drops coins into the pusher. All of them go by `state_`, which leads from PREPARING
 * through MEASURING to OVER.
 */
#include "src/bench/bench.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/geometry/screen.h"
#include "engine/tree/redraw.h"
#include "src/bench/boot.h"
#include "src/common/display_rate.h"
#include "src/common/idle_sleep.h"
#include "src/common/phone_bench.h"
#include "src/online/arcade.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/run.h"
#include "src/pusher/scene/opening.h"

namespace {

constexpr const char* PUSHER = "main";
constexpr const char* NO_BOT[] = {"lobby", "jar", "picnic"};
constexpr double FILL_SETTLE = 6, DROP_SECONDS = 0.15;
constexpr double CHUTE = 2.6, SWAY = 1.3;  // how far from the middle coins drop, and how fast that changes
constexpr int AFTER_ALL = 1 << 30;

void say(const std::string& line) { Log::line("QUORVALE_BENCH " + line); }

}  // namespace

Bench::Bench() : Node("Bench") {
	set_in_pause(InPause::GOES_ON);
	set_priority(AFTER_ALL);
}

// ---- What is asked for

void Bench::enter() {
	const std::string asked = PhoneBench::request();
	// Without a request the node removes itself and the app goes on as usual; "cleanup" only
	// forgets what was kept for a boot, and quits.
	if (asked.empty() || asked == "cleanup") {
		BenchBoot::forget();
		if (asked.empty()) return free();
		Log::line("QUORVALE_BENCH_CLEAN");
		return tree()->quit(0);
	}
	request_ = BenchRequest::parse(asked);
	if (const auto status = BenchBoot::ends(request_.boot)) return tree()->quit(*status);
	PhoneBench::active = Screen::timed = true;
	Arcade::enabled = false;
	Arcade::pending_daily = {{"date", Opening::BENCH_DATE}, {"seed", request_.seed}};
	// These checks write their own message and quit the app, so nothing is left to do here. A
	// missing game ends with status 0, an unknown machine or rule with 1.
	if (is_game() ? !game_exists() : !machine_exists()) return;
	// Kept from before any switch is turned, so that filling the table goes by the same rate
	// throughout.
	start_rate_ = tree()->ticks_per_second();
	tell_start();
	start(is_game() ? play_game() : play_pusher());
}

// No error: whoever measures one app after the other may find an older one without that game.
bool Bench::game_exists() const {
	if (Scenes::exists(request_.game)) return true;
	say(Text::filled("no scene for game %s (%s)", request_.game, request_.game));
	Log::line("QUORVALE_BENCH_SKIP game=" + request_.game);
	tree()->quit(0);
	return false;
}

bool Bench::machine_exists() const {
	// Returns false so that a check can report and leave in one statement.
	const auto refuse = [this](const std::string& why, const std::string& what) {
		say(why);
		Log::line("QUORVALE_BENCH_SKIP " + what);
		tree()->quit(1);
		return false;
	};
	const std::string machine = request_.machine.text(), rule = request_.rule.text();
	if (!Machines::is_ready(request_.machine)) {
		std::vector<Id> ready = Machines::ids();
		std::erase_if(ready, [](Id id) { return !Machines::is_ready(id); });
		return refuse(Text::filled("unknown machine %s (ready: %s)", machine, joined(ready)), "machine=" + machine);
	}
	// A machine is made just to read which rules it takes; no rule at all is fine for each of
	// them.
	const std::vector<Id> allowed = Machines::make(request_.machine)->house_rules;
	if (!rule.empty() && !std::ranges::count(allowed, request_.rule))
		return refuse(Text::filled("unknown rule %s for %s (it takes: %s)", rule, machine, joined(allowed)), "rule=" + rule);
	return true;
}

void Bench::tell_start() const {
	const std::string what = is_game() ? "game=" + request_.game
	                                   : Text::filled("machine=%s rule=%s", request_.machine.text(), request_.rule.empty() ? "none" : request_.rule.text());
	say(Text::filled("start %s boot=%s parts=%s seconds=%s seed=%d ticks=%d version=%s settings=%s", what, request_.boot, joined(request_.parts, ","),
	                 fixed(request_.seconds, 0), request_.seed, start_rate_, BuildSettings::get("app/version_code").whole(), BenchBoot::settings()));
	if (Screen::by_processor) say("drawn_by=processor (gpu_ms is its time, too)");
}

// ---- Opening the game

// It isn't the current scene while it enters: the coin pusher then builds itself at once.
void Bench::open_scene(Id id) {
	if (Node* home = tree()->scene()) home->free_now();
	open_frames_.clear();
	opening_ = true;
	// Set before the scene is made, so that the first opening frame includes the time for building
	// it.
	last_frame_ = Clock::usec();
	scene_ = tree()->root().add(Scenes::make(id));
	tree()->set_scene(scene_.get(), id);
}

Flow<> Bench::play_pusher() {
	while (!tree()->scene()) co_await next_frame();
	// Must come before `open_scene`, since the pusher builds itself as soon as it enters.
	Machines::pending = request_.machine;
	open_scene(PUSHER);
	pusher_ = dynamic_cast<PusherScene*>(scene_.get());
	Table& table = *pusher_->table;
	switches_ = std::make_unique<BenchSwitches>(*this, pusher_.get(), game());
	// Without filling, the cap is the number of coins that lie there already: with 120 of at most
	// 300 it is 120, and `tick` drops one only when fewer are left.
	switches_->coin_cap = request_.nofill ? std::min(table.coins_on_table(), table.max_coins()) : table.max_coins();
	pusher_->stop_scoring();
	if (!request_.rule.empty()) {
		pusher_->run->set_house_rule(request_.rule, 1);
		say(Text::filled("rule %s on the table (pusher stroke %s, period %s)", table.house_rule.text(), fixed(table.pusher_travel, 2), fixed(table.pusher_period, 2)));
	}
	say(Text::filled("filling to %d", switches_->coin_cap));
	while (filling()) co_await next_frame();
	if (!request_.nofill) co_await seconds(FILL_SETTLE);
	next_part();
}

Flow<> Bench::play_game() {
	while (!tree()->scene()) co_await next_frame();
	// Set before the scene opens, so that the game finds the flag from its start.
	Flags::set(IdleSleep::AUTOPLAY);
	open_scene(request_.game);
	switches_ = std::make_unique<BenchSwitches>(*this, nullptr, game());
	const bool bot = !std::ranges::count(NO_BOT, request_.game);
	say("playing " + request_.game + (bot ? "" : " (no bot: measured as it opens, nobody playing)"));
	co_await seconds(FILL_SETTLE);
	next_part();
}

void Bench::tick(double) {
	++ticks_;
	// For other games there is no pusher, and ticks are only counted.
	if (!pusher_ || !switches_ || state_ == OVER) return;
	if (state_ == PREPARING) {
		// While the table fills, a coin drops every third tick, without regard to DROP_SECONDS.
		if (ticks_ % 3 == 0 && filling()) drop_coin(start_rate_);
		return;
	}
	const int rate = tree()->ticks_per_second();
	const std::vector<std::string> on = Text::split(part(), '+');
	// Counted in ticks of the current rate, so the coins keep their pace when the rate changes:
	// 0.15 seconds are 9 ticks at 60 a second and 18 at 120. Rates below 4 would round to 0, and
	// the remainder of a division by 0 is undefined, hence the 1.
	if (std::ranges::count(on, "frozen") || ticks_ % std::max<int64_t>(1, std::lround(DROP_SECONDS * rate)) != 0) return;
	if (pusher_->table->can_drop() && pusher_->table->coins_on_table() < switches_->coin_cap) drop_coin(rate);
}

void Bench::drop_coin(double rate) {
	// Ticks divided by the rate are seconds, so the place swings between -2.6 and 2.6 and is back
	// after about 4.8 seconds, whatever the rate.
	const double x = CHUTE * std::sin(double(ticks_) / rate * SWAY);
	pusher_->table->drop_coin(x, request_.rule == HouseRules::BIG ? Coin::BIG : Coin::GOLD, request_.rule == HouseRules::MAGNET);
}

// ---- One part after the other

void Bench::next_part() {
	// The old part is reported before its switches are undone, because its line also tells the
	// conditions it ran under.
	if (part_ >= 0) finish_part();
	switches_->undo();
	// Happens at the first call only, and so before any `finish_part`, which repeats these numbers
	// in its line.
	if (opening_) tell_opening();
	// With two parts, 0 and 1 are measured, and reaching 2 ends the run.
	if (++part_ == std::ssize(request_.parts)) return end();
	begin_part();
}

void Bench::begin_part() {
	// A part is one or more switches joined by "+". An unknown name is reported, but doesn't stop
	// the run.
	for (const std::string& name : Text::split(part(), '+')) {
		if (name.empty()) continue;
		if (!BenchSwitches::known(name)) say(Text::filled("unknown switch %s (known: %s)", name, joined(BenchSwitches::names())));
		switches_->turn(name);
	}
	say(Text::filled("begin part=%s at=%s", part(), Clock::local_time()));
	// Everything starts afresh, the settling time included, so no frame of the part before counts
	// here.
	measured_ = {};
	state_ = MEASURING;
}

void Bench::finish_part() {
	// A part without one full second has nothing to tell, and `wall` would be 0 in the division
	// below.
	if (measured_.sums.frames() == 0 || measured_.wall <= 0) return;
	std::string name = part();
	// Pads short names to 16 characters so that the columns line up; longer ones aren't cut.
	name.resize(std::max<size_t>(name.size(), 16), ' ');
	const double target = target_ms();
	const FrameStats stats = frame_stats(measured_.frames, target);
	std::string line = "QUORVALE_BENCH part=" + name + " fps=" + fixed(measured_.sums.frames() / measured_.wall, 0) + measured_.use.text() + measured_.sums.text(FrameSums::COINS);
	line += Text::filled(" thermal=%d headroom=%s screen_hz=%s", DisplayRate::thermal_status(), fixed(DisplayRate::thermal_headroom(), 2), fixed(DisplayRate::screen_hz(), 0));
	line += conditions() + Text::filled(" worst_ms=%s over2x=%d target_ms=%s", fixed(stats.worst_ms, 1), stats.over2x, fixed(target, 1));
	line += Text::filled(" open_worst_ms=%s open_steady_s=%s", fixed(opened_.open_worst_ms, 1), fixed(opened_.open_steady_s, 2));
	Log::line(line);
	// Kept for the summary in `end`, where the lines of all parts stand together.
	results_.push_back(std::move(line));
}

void Bench::tell_opening() {
	opening_ = false;
	opened_ = open_stats(open_frames_, target_ms());
	say(Text::filled("open game=%s open_worst_ms=%s open_steady_s=%s", game(), fixed(opened_.open_worst_ms, 1), fixed(opened_.open_steady_s, 2)));
}

void Bench::end() {
	// First of all, so that `frame` and `tick` do nothing more if the app stays open.
	state_ = OVER;
	BenchBoot::forget();
	say(Text::filled("summary boot=%s (one line a part)", request_.boot));
	for (const std::string& line : results_) Log::line(line);
	Log::line(end_line(game()));
	Log::line("QUORVALE_BENCH_DONE");
	PhoneBench::active = false;
	finished(results_);
	if (PhoneBench::quit_when_done) return tree()->quit(0);
	Screen::timed = false;
}

// ---- Measuring

// By the real time: games slow theirs down at will.
void Bench::frame(double) {
	// `last_frame_` stays as it is, so the next frame that is seen counts the whole time since the
	// last seen one. The peaks still grow, but their second doesn't advance.
	if (!Screen::seen) return follow_peaks(0);  // what counts is how long pictures take
	const int64_t now = Clock::usec();
	// The clock is read and stored before the state is looked at, so that no frame time spans more
	// than it should.
	const double msec = double(now - std::exchange(last_frame_, now)) / 1000, seconds = msec / 1000;
	if (state_ == OVER) return;
	Redraw::ask();  // so that all frames are drawn and can be compared
	follow_peaks(seconds);
	if (opening_) open_frames_.push_back(msec);
	if (state_ == PREPARING) return;

	// Settling is part of the time asked for: a part lasts `request_.seconds` in all, and less
	// than that is measured.
	measured_.time += seconds;
	if (measured_.time < BenchRequest::SETTLE) return;
	if (measured_.clock < 0) {  // the frame that ends the settling belongs to it
		measured_.cpu = CpuTime::now();
		measured_.clock = now;
		return;
	}
	measured_.second_sums.add(sample(msec));
	measured_.frames.push_back(msec);
	measured_.second += seconds;
	// Comes before the check for the end, so that a second completed by the last frame still
	// counts. One that is incomplete by then goes into neither `sums` nor `wall`, which keeps the
	// frame rate right.
	if (measured_.second >= 1) flush_second();
	if (measured_.time >= request_.seconds) next_part();
}

// Of the frame before this one, which is over.
void Bench::follow_peaks(double seconds) {
	frame_peak_.now = std::max(frame_peak_.now, tree()->frame_msec());
	tick_peak_.now = std::max(tick_peak_.now, tree()->tick_msec());
	peak_time_ += seconds;
	if (peak_time_ < 1) return;
	peak_time_ = 0;
	// Once a second the peak so far becomes the `last` that `sample` reads, and a new one starts
	// from 0. Samples thus show the peak of a whole second.
	for (Peak* peak : {&frame_peak_, &tick_peak_}) *peak = {peak->now, 0};
}

FrameSums::Frame Bench::sample(double msec) const {
	const DrawCounts& drawn = Screen::counts;
	FrameSums::Frame frame{};
	frame[FrameSums::FRAME] = msec;
	frame[FrameSums::PROCESS_PEAK] = frame_peak_.last;
	frame[FrameSums::PHYSICS_PEAK] = tick_peak_.last;
	frame[FrameSums::RENDER_CPU] = drawn.msec;
	frame[FrameSums::GPU] = drawn.gpu_msec;
	frame[FrameSums::CALLS_3D] = drawn.visible;
	frame[FrameSums::CALLS_SHADOW] = drawn.shadow;
	frame[FrameSums::CALLS_2D] = drawn.page + drawn.developing;
	frame[FrameSums::PRIMITIVES] = double(drawn.triangles);
	frame[FrameSums::OBJECTS] = double(drawn.objects);
	// Other games have no coins and report 0.
	frame[FrameSums::COINS] = pusher_ ? pusher_->table->coins_on_table() : 0;
	return frame;
}

int Bench::awake() const {
	int awake = 0;
	if (pusher_) {
		// Places in the list can be empty, and coins no longer on the table don't count.
		for (const Ref<Coin>& coin : pusher_->table->coins) awake += coin && coin->fate == Coin::ON_TABLE && !coin->asleep();
	} else if (scene_) {
		scene_->each_in_branch([&](Node& node) {
			const auto* body = dynamic_cast<RigidBody*>(&node);
			awake += body && !body->asleep();
		});
	}
	return awake;
}

void Bench::flush_second() {
	const int64_t now = Clock::usec();
	// Taking the old time and setting the new one in one step leaves no gap between seconds, so
	// their sum is the true length. The second may run a little over: 61 frames in 1.016 seconds
	// are 60 a second.
	const double wall = double(now - std::exchange(measured_.clock, now)) / 1e6;
	const CpuTime cpu = CpuTime::now();
	CpuUse use;
	use.add(std::exchange(measured_.cpu, cpu), cpu, wall);
	measured_.use.add(use);
	measured_.wall += wall;
	measured_.second = 0;
	// Counted once a second rather than in each frame, as it goes through all coins or the whole
	// scene.
	measured_.second_sums.set_mean(FrameSums::AWAKE, awake());
	std::string line = Text::filled("sec part=%s t=%s fps=%s", part(), fixed(measured_.time, 0), fixed(measured_.second_sums.frames() / std::max(wall, 1e-6), 0));
	line += measured_.second_sums.text(FrameSums::OBJECTS) + use.text();
	line += Text::filled(" thermal=%d headroom=%s", DisplayRate::thermal_status(), fixed(DisplayRate::thermal_headroom(), 2));
	say(line + conditions());
	// Emptied as it is added, so that the next second starts from nothing and none counts twice.
	measured_.sums.add(std::exchange(measured_.second_sums, {}));
}

std::string Bench::conditions() const {
	bool warm = false;
	// Looks through the whole tree, as the node may sit anywhere; without one, `warm` stays 0.
	tree()->root().each_in_branch([&](Node& node) {
		if (const auto* rate = dynamic_cast<DisplayRate*>(&node)) warm = rate->is_warm();
	});
	return Text::filled(" cap=%d warm=%d scale3d=%s", Screen::most_frames, int(warm), fixed(World::scale, 2));
}
