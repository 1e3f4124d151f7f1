// The whole screen of the dig in a busy cave, drawn by this machine's graphics driver in real time: two strata, a line
// each. Run it by hand to see what a layer or a shader costs:
//
//	build/benches/dig_scene seconds=5 ablate=dark,fx earthsh=dig/earth

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/gpu/gpu.h"
#include "engine/ui/page.h"
#include "src/common/idle_sleep.h"
#include "src/dig/screen/the_dig.h"
#include "src/dig/view/darkness.h"
#include "src/dig/view/earth.h"
#include "src/dig/view/life/creature_look.h"
#include "src/dig/view/life/trap_look.h"
#include "src/dig/view/life/works_look.h"
#include "src/dig/view/rig/rig_look.h"
#include "src/online/arcade.h"
#include "src/online/updates/update_check.h"

#include <cstdio>
#include <numeric>

namespace {

// The rebuilds of both parts count together; the fourth ends the bench.
constexpr int SEED = 7, MOST_REBUILDS = 3;
constexpr double WARMUP = 3, QUAKE_EVERY = 6;  // seconds
// Each must be the name of a stratum in DigData::STRATA, because the search for it takes a match
// for granted.
constexpr const char* PARTS[] = {"The Furnace", "The Hush"};
const Vec2 PAGE(1080, 2400);

struct Samples : std::vector<double> {
	double mean() const { return empty() ? 0 : std::accumulate(begin(), end(), 0.0) / double(size()); }
	// Takes the nearest rank from a sorted copy: for 0.95 of 50 samples 47.5 is rounded up to 48,
	// which is index 47. A share of 1 gives the largest sample.
	double percentile(double share) const {
		if (empty()) return 0;
		std::vector<double> sorted = *this;
		std::ranges::sort(sorted);
		return sorted[std::clamp<int64_t>(to_int(std::ceil(share * double(size()))) - 1, 0, int64_t(size()) - 1)];
	}
};

// A gallery between water and lava, with a shaft above it.
void carve(DigWorld& world, int row) {
	// All four bounds are inclusive, and the right one is held to the last column of the world.
	// Later fills overwrite earlier ones, so their order matters.
	const auto fill = [&](int left, int right, int top, int bottom, int kind) {
		for (int r = top; r <= bottom; ++r)
			for (int c = left; c <= std::min(right, DigWorld::C - 1); ++c)
				if (kind == DigData::EMPTY) world.clear(c, r);
				else world.set_kind(c, r, kind);
	};
	constexpr int MIDDLE = DigData::HOME_COL;
	fill(MIDDLE, MIDDLE, 0, row, DigData::EMPTY);
	fill(7, 25, row - 1, row, DigData::EMPTY);
	world.set_kind(MIDDLE, row + 1, DigData::ROCK);
	fill(26, 31, row - 3, row - 2, DigData::ROCK);
	fill(26, 31, row - 1, row, DigData::LAVA);
	fill(1, 6, row - 8, row - 1, DigData::WATER);
	// Opens column 7 above the gallery, right beside the water.
	fill(7, 7, row - 3, row - 2, DigData::EMPTY);
	fill(10, 22, row + 1, row + 1, DigData::ROCK);
}

class DigBench {
public:
	explicit DigBench(Gpu& gpu) : gpu_(gpu) { tree_.most_ticks = 8; }

	// False when the rig can't be kept in its run.
	bool measure(const std::string& part) {
		open(part);
		// Runs on real time, not on a number of frames. When a frame fails, the part is opened
		// anew with its time and samples at zero, so the figures come from one unbroken run.
		while (time_ < WARMUP + seconds_) {
			if (frame()) continue;
			if (++rebuilds_ > MOST_REBUILDS) {
				std::printf("DIG_BENCH_FAILED part=%s state=%d: the rig keeps leaving the run\n", part.c_str(), int(dig_->game->state));
				return false;
			}
			open(part);
		}
		tell(part);
		return true;
	}

private:
	// Read while the bench is being made, so the start arguments must be set before that.
	const double seconds_ = std::atof(StartArguments::value("seconds").value_or("20").c_str());
	Gpu& gpu_;
	Tree tree_;
	Ref<TheDig> dig_;
	// owed_ is time the rules haven't ticked yet, and last_ is when the latest frame began.
	// Opening a part resets all of these but sway_, which runs on.
	double time_ = 0, owed_ = 0, last_ = 0, quake_ = 0, sway_ = 0;
	int rebuilds_ = 0;
	Samples frames_, scripts_, ticks_, calls_, objects_;

	void open(const std::string& part) {
		if (dig_) dig_->free_now();
		const int row = std::ranges::find(DigData::STRATA, part, &DigData::Stratum::name)->top + 14;
		// The cave is carved before the screen is made from the game. The reference stays good
		// after the move, because moving a unique_ptr hands the object over without relocating it.
		auto prepared = std::make_unique<DigGame>(SEED);
		DigGame& game = *prepared;
		game.tiers = {7, 7, 7, 7, 7, 7, 7, 5};
		game.fuel = game.tank();
		game.hull = game.max_hull();
		carve(*game.world, row);
		dig_ = tree_.root().make<TheDig>("", std::move(prepared));
		// frame() advances the game itself and times it; ticking in the tree as well would run the
		// rules twice.
		game.set_ticks(false);
		game.state = DigGame::DRIVE;
		game.on_trip = game.grounded = true;
		// Rows grow downwards, so this puts the rig's lower edge 0.0005 above the rock under the
		// gallery.
		game.pos = game.prev_pos = Vec2(DigData::HOME_COL + 0.5, row + 1 - DigGame::RIG_H / 2 - 0.0005);
		game.deepest = row;
		game.advance(DigGame::DT);
		dig_->view->snap();
		for (int c : {13, 15, 17, 19}) game.release_gas(c, row - 1);
		for (int kind = 0; kind < DigData::CREATURE_KINDS; ++kind)
			for (int n = 0; n < 3; ++n) game.spawn_creature(kind, game.pos + Vec2(-6 + 4 * n + kind, -3 - n));
		hide();
		tree_.step(0);
		gpu_.draw(tree_, PAGE, Vec2i(PAGE));  // builds shaders and pictures
		for (Samples* samples : {&frames_, &scripts_, &ticks_, &calls_, &objects_}) samples->clear();
		time_ = owed_ = quake_ = 0;
		// Taken last, so that the time spent on building and on the first picture doesn't count as
		// part of the first frame.
		last_ = Clock::real_seconds();
	}

	void hide() {
		DigView& view = *dig_->view;
		if (const auto shader = StartArguments::value("earthsh")) view.earth.material->set_shader(*shader);
		const std::map<std::string, std::vector<CanvasItem*>> layers = {{"earth", {&view.earth}}, {"life", {&view.creatures, &view.traps, &view.works}},
		                                                                {"fx", {&view.fx}},       {"rig", {&view.rig}}};
		// With ablate=dark,fx the map hides the effects and the line for "dark" the darkness. A
		// name that nothing matches changes nothing.
		for (const std::string& name : Text::split(StartArguments::value("ablate").value_or(""), ',')) {
			if (const auto items = layers.find(name); items != layers.end())
				for (CanvasItem* item : items->second) item->set_visible(false);
			if (name == "dark") view.dark_layer.set_visible(false);
			if (name == "glow") view.glow_layer.set_visible(false);
			if (name == "hud") dig_->hud->set_visible(false);
		}
	}

	// False when the rig left its run.
	bool frame() {
		// From the start of one frame to the start of the next, so it holds the previous frame's
		// drawing too.
		const double now = Clock::real_seconds(), delta = now - last_;
		last_ = now;
		time_ += delta;
		drive(delta);
		const double began = Clock::real_seconds();
		// At 2.5 ticks of owed time two are run and half a tick is carried over. More than four
		// are cut off, so that a slow frame can't cause ever longer ones by the ticks it has to
		// catch up on.
		for (owed_ = std::min(owed_ + delta, 4 * DigGame::DT); owed_ >= DigGame::DT; owed_ -= DigGame::DT) dig_->game->advance(DigGame::DT);
		const double ticked = Clock::real_seconds() - began;
		if (dig_->game->state != DigGame::DRIVE) return false;
		tree_.step(delta);
		gpu_.draw(tree_, PAGE, Vec2i(PAGE));
		// During the warm-up everything is ticked and drawn as usual but not recorded.
		if (time_ < WARMUP) return true;
		frames_.push_back(delta * 1000);
		ticks_.push_back(ticked * 1000);
		// The rules tick outside the tree's step, so their time is added to the tree's own.
		scripts_.push_back(tree_.frame_msec() + ticked * 1000);
		calls_.push_back(gpu_.counts().all());
		objects_.push_back(double(gpu_.counts().objects));
		return true;
	}

	// To and fro in the gallery, with a quake now and then.
	void drive(double delta) {
		DigGame& game = *dig_->game;
		sway_ += delta;
		game.stick = {std::sin(0.7 * sway_), 0};
		game.fuel = game.tank();
		// Damage still shows, but the hull is lifted back to half on each frame, so that it
		// doesn't wear down over the run.
		game.hull = std::max(game.hull, game.max_hull() / 2);
		quake_ += delta;
		// Time goes on counting while a quake is under way, but the next one waits until it is
		// over.
		if (quake_ <= QUAKE_EVERY || game.quake_in > 0) return;
		quake_ = 0;
		game.quake_warned(game.quake_in = DigData::QUAKE_WARN);
	}

	void tell(std::string part) const {
		// Makes the name a single word, "The_Furnace", so that the line can be split at its
		// spaces.
		std::ranges::replace(part, ' ', '_');
		// The lower limit of 0.001 ms keeps the frame rate from dividing by zero when there are no
		// samples.
		std::printf("DIG_BENCH part=%s frames=%zu frame_mean=%.2f frame_p95=%.2f frame_p99=%.2f frame_worst=%.2f fps=%.0f", part.c_str(),
		            frames_.size(), frames_.mean(), frames_.percentile(0.95), frames_.percentile(0.99), frames_.percentile(1),
		            1000 / std::max(0.001, frames_.mean()));
		std::printf(" script_ms=%.2f script_p99=%.2f tick_ms=%.2f tick_p99=%.2f draw_calls=%.0f draw_calls_max=%.0f objects=%.0f", scripts_.mean(),
		            scripts_.percentile(0.99), ticks_.mean(), ticks_.percentile(0.99), calls_.mean(), calls_.percentile(1), objects_.mean());
		std::printf(" creatures=%d gas=%d seed=%d version=%s\n", dig_->game->beasts_live, dig_->game->clouds_live, SEED,
		            UpdateCheck::version_label().c_str());
		std::fflush(stdout);
	}
};

}  // namespace

int main(int count, char** arguments) {
	StartArguments::set({arguments + 1, arguments + count});
	BuildSettings::load(Files::read_asset("assets/build.ini").value_or(""));
	Arcade::enabled = false;
	Flags::remove(IdleSleep::AUTOPLAY);
	set_has_display(true);
	Page::set_height(PAGE.y);
	std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	if (!gpu) return 1;
	DigBench bench(*gpu);
	for (const char* part : PARTS)
		if (!bench.measure(part)) return 1;
	// Printed only when both parts were measured, which tells a complete run from one that broke
	// off.
	std::printf("DIG_BENCH_DONE\n");
	return 0;
}
