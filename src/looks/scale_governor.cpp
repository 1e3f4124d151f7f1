#include "src/looks/scale_governor.h"

#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "engine/geometry/world.h"
#include "src/common/phone_bench.h"

#include <cstdio>

static constexpr double LEAST_SCALE = 0.6, STEP = 0.1;
static constexpr double SLOW = 0.85;  // share of the best rate

ScaleGovernor::ScaleGovernor() : Node("ScaleGovernor") { set_frames(BuildFeatures::has("mobile")); }

void ScaleGovernor::frame(double delta) {
	if (PhoneBench::active && !PhoneBench::governed) return;
	const double frames = Screen::frames;
	best_frames_ = std::max(best_frames_, frames);
	if (Screen::most_frames > 0) best_frames_ = std::min<double>(best_frames_, Screen::most_frames);
	slow_ = frames < SLOW * best_frames_ ? slow_ + delta : 0;
	settled_ += delta;
	if (slow_ <= 2 || settled_ <= 6) return;
	slow_ = 0;
	settled_ = 3;
	if (World::scale <= LEAST_SCALE + 0.02) return;
	World::scale = std::max(LEAST_SCALE, World::scale - STEP);
	char line[96];
	std::snprintf(line, sizeof line, "Stage: 3D drawn at %.2f (%.0f fps against a best of %.0f)", World::scale, frames, best_frames_);
	Log::line(line);
}
