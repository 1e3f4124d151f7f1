#pragma once

#include "engine/sound/buses.h"
#include "engine/sound/clip.h"
#include "engine/tree/node.h"

struct Voice;

// One voice: plays one clip at a time, the same for both ears. It sounds only inside the tree,
// and stands still while its node does (held, or the tree paused: `set_in_pause` for players that
// go on). Whether it plays is worked out from the time that passed, so it answers alike with a
// sound card and without.
class Player : public Node {
public:
	// The bus is looked up at every start: "Master" when there is none of that name.
	explicit Player(std::string name = "", std::string bus = "Sfx");
	~Player() override { stop(); }

	// Another clip ends what plays.
	void set_clip(ClipRef clip);
	const ClipRef& clip() const { return clip_; }
	const std::string& bus() const { return bus_; }
	// Both may change every frame, also while it plays.
	void set_volume(Db volume);
	Db volume() const { return volume_; }
	void set_pitch(Pitch pitch);  // held to 0.05 .. 16
	Pitch pitch() const { return pitch_; }

	// From the beginning; cuts what it played.
	void play();
	void play(ClipRef clip, Db volume = Db(0), Pitch pitch = Pitch(1));
	void stop();
	bool playing() const { return voice_ != nullptr; }
	double seconds() const;  // how far into the clip
	// The clip ran out; not when it was stopped.
	Signal<> finished;

protected:
	void leave() override { stop(); }
	void frame(double delta) override;
	void running_changed() override;

private:
	ClipRef clip_;
	std::string bus_;
	Db volume_;
	Pitch pitch_;
	std::shared_ptr<Voice> voice_;  // while it plays
	bool fresh_ = false;            // no frame passed since it began
};
