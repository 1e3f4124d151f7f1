#pragma once

#include "engine/sound/player.h"
#include "src/pusher/rules/machines/pegs.h"

#include <array>

class Instances;

// What a field of pegs shows and tells: a jewel on every peg, which glows while the peg is lit and
// flashes when a coin hits it, "+1" where a lit one pays, and the pegs' bells.
class PegLights : public Spatial {
public:
	static constexpr int SOUND_GAP = 45, SAME_PEG_GAP = 160, BUZZ_GAP = 90;  // ms
	static constexpr int VOICES = 4;

	// Without a machine all pegs are lit and nothing happens.
	explicit PegLights(std::shared_ptr<PegWorks> machine);

	// How bright a spot's jewel is; 0 for the wedges, which have none.
	double glow(int spot) const;
	bool has_halo(int spot) const;

protected:
	void enter() override;
	void frame(double delta) override;

private:
	static constexpr int NEVER = -10000;  // ms
	static constexpr size_t MOST_HEARD = 256;
	static constexpr double FADE = 4;     // flashes fall by this much a second

	std::shared_ptr<PegWorks> machine_;
	std::vector<double> flash_;           // by spot
	Ref<Instances> jewels_, halos_;       // one a spot; a wedge's are as small as nothing
	std::array<Ref<Player>, VOICES> players_;
	size_t next_player_ = 0;
	int64_t last_sound_ = NEVER, last_buzz_ = NEVER;
	std::map<std::pair<uint64_t, int>, int64_t> heard_;  // when a coin last rang a spot
	Random rng_{41};

	bool is_lit(int spot) const;
	void paint(int spot);
	void paint_all();
	void hit(int spot, Coin& coin, double speed);
	void paid(int spot);
	void ring(int spot, double speed);
	void pop(int spot);
	void play(std::string_view clip, Db volume, Pitch pitch);
};
