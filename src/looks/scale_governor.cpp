#include "src/looks/scale_governor.h"

#include "engine/base/fields.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/geometry/screen.h"
#include "engine/geometry/world.h"
#include "src/common/phone_bench.h"
#include "src/common/safe_json.h"

#include <map>

static constexpr double STEP = 0.1;

class ScaleGovernor::Rule {
public:
	virtual ~Rule() = default;
	// `picture`: the seconds that the last one took; 0 where nobody can tell.
	virtual void frame(double delta, double picture) = 0;

protected:
	static void draw_at(double scale, double frames, double wanted) {
		World::scale = scale;
		char line[96];
		std::snprintf(line, sizeof line, "Stage: 3D drawn at %.2f (%.0f fps against a best of %.0f)", scale, frames, wanted);
		Log::line(line);
	}
};

class ScaleGovernor::OfPhone : public Rule {
public:
	void frame(double delta, double) override {
		const double frames = Screen::frames;
		if (frames <= 0) return;  // none were counted yet
		best_frames_ = std::max(best_frames_, frames);
		if (Screen::most_frames > 0) best_frames_ = std::min<double>(best_frames_, Screen::most_frames);
		slow_ = frames < SLOW * best_frames_ ? slow_ + delta : 0;
		settled_ += delta;
		if (slow_ <= 2 || settled_ <= 6) return;
		slow_ = 0;
		settled_ = 3;
		if (World::scale > LEAST + 0.02) draw_at(std::max(LEAST, World::scale - STEP), frames, best_frames_);
	}

private:
	static constexpr double LEAST = 0.6;
	static constexpr double SLOW = 0.85;  // share of the best rate
	double slow_ = 0, settled_ = 0;  // seconds
	double best_frames_ = 50;        // a second
};

// What a picture takes is said to grow with its pixels. Where something else is slow, that is too hopeful on the way down
// and too timid on the way up, and the next measurement mends it.
class ScaleGovernor::OfComputer : public Rule {
public:
	explicit OfComputer(const std::string& scene) : here_(PhoneBench::active ? passing_ : memory().scenes[scene]) { World::scale = std::min(finest_, here_.scale); }
	~OfComputer() override { World::scale = finest_; }

	static void forget() { memory() = Memory(); }

	void frame(double, double picture) override {
		if (picture <= 0 || picture > 5) return;  // longer ones slept
		++pictures_;
		seconds_ += picture;
		if (seconds_ < WINDOW) return;
		const double rate = std::exchange(pictures_, 0) / seconds_;
		held_ += std::exchange(seconds_, 0);
		if (std::exchange(opening_, false)) return;
		if (rate < AIM) ease(rate);
		else if (held_ >= here_.patience) climb(rate);
	}

private:
	static constexpr double AIM = 30;     // pictures a second
	static constexpr double LEAST = 0.7;  // coarser than this is ugly on a large screen
	static constexpr double WINDOW = 2, LEAST_PATIENCE = 10, MOST_PATIENCE = 320;  // seconds

	struct Learned {
		double scale = 1;
		double patience = LEAST_PATIENCE;  // at a scale until a finer one is tried

		template <class V>
		void fields(V& visit) {
			visit("scale", scale, LEAST, 1);
			visit("patience", patience, LEAST_PATIENCE, MOST_PATIENCE);
		}
	};
	// Kept beside the settings, and no other phone's or computer's business.
	struct Memory {
		std::map<std::string, Learned> scenes;

		Memory() { Fields::read(*this, SafeJson::read(PATH).map()); }
		void keep() const { SafeJson::write(PATH, Fields::save(*this), false); }
		template <class V>
		void fields(V& visit) {
			visit("scenes", scenes);
		}
	};
	static Memory& memory() {
		static Memory all;
		return all;
	}
	Learned passing_;  // a bench's
	Learned& here_;
	const double finest_ = World::scale;
	bool opening_ = true;  // what is built then is built once
	bool climbed_ = false;
	int pictures_ = 0;
	double seconds_ = 0, held_ = 0;

	void ease(double rate) {
		held_ = 0;
		if (World::scale < LEAST + STEP / 2) return;
		if (std::exchange(climbed_, false)) here_.patience = std::min(here_.patience * 2, MOST_PATIENCE);
		const double holds = std::floor(World::scale * std::sqrt(rate / AIM) / STEP) * STEP;
		go_to(clamped(holds, LEAST, std::max(LEAST, World::scale - STEP)), rate);
	}
	void climb(double rate) {
		const double finer = std::min(std::round(World::scale / STEP + 1) * STEP, finest_);
		climbed_ = finer > World::scale && rate * std::pow(World::scale / finer, 2) >= AIM;
		if (climbed_) go_to(finer, rate);
	}
	void go_to(double scale, double rate) {
		held_ = 0;
		draw_at(here_.scale = scale, rate, AIM);
		if (&here_ != &passing_) memory().keep();
	}
};

ScaleGovernor::ScaleGovernor() : Node("ScaleGovernor") {}
ScaleGovernor::~ScaleGovernor() = default;

void ScaleGovernor::forget_scenes() { OfComputer::forget(); }

void ScaleGovernor::enter() {
	if (BuildFeatures::has("mobile")) rule_ = std::make_unique<OfPhone>();
	else rule_ = std::make_unique<OfComputer>(tree()->scene_id().text());
}

void ScaleGovernor::leave() { rule_ = nullptr; }

void ScaleGovernor::frame(double delta) {
	if (!PhoneBench::active || PhoneBench::governed) rule_->frame(delta, pictures_.frame(*tree()));
}

void ScaleGovernor::notice(Notice notice) {
	if (notice == Notice::RESUMED) pictures_.forget();
}
