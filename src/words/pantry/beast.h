#pragma once

#include "engine/base/random.h"
#include "engine/geometry/drawn.h"
#include "src/words/pantry/beast_kinds.h"

// A felt puppet that lives on a shelf: it sleeps, watches, hungers or feels sick, and blinks and breathes by itself. The
// stage writes what its moves need; the pose follows twelve times a second, as puppets in films are moved.
class WordsBeast : public Spatial {
public:
	enum Mood { ASLEEP, WATCHING, HUNGRY, QUEASY };

	WordsBeast(int row, const BeastKind& kind);

	Mood mood = ASLEEP;
	struct Act {
		double jaw = 0;     // 1: wide open
		double squash = 0;  // flat and wide; below 0 stretched
		double hop = 0;     // in its own heights
		double lean = 0;    // below 0: back
		double shake = 0;
		double wince = 0;   // 1: eyes shut
	} act;
	std::optional<Vec3> looks_at;  // in the world

	// At once, not at the next step.
	void pose_now();
	Vec3 mouth() const;  // in the world

protected:
	void frame(double delta) override;

private:
	const BeastKind& kind_;
	const double size_;
	Random random_;
	double clock_, next_blink_, blink_ = 0;
	int64_t step_ = -1;
	Spatial &pose_, &head_;
	MeshNode& shade_;
	std::vector<MeshNode*> skins_, lids_;

	struct Stance;
	Stance stance(double time) const;
	void blink(double time);
	void gaze(double& turn, double& tilt) const;
	void apply(double time);
};
