#pragma once

#include "engine/base/random.h"
#include "engine/base/workers.h"
#include "src/dig/game/state/dig_mine.h"
#include "src/dig/sound/dig_moods.h"

// The dig's music, made up as it plays: slow chords, a few notes and a pulse that follow the rig down. Each stratum has
// its mood, and where the rig goes into another one, a new deck fades in over the old. Low fuel or a broken hull makes
// the pulse beat faster; later claims sound lower and meaner.
class DigMusic : public Node {
public:
	static constexpr int MAX_DECKS = 3;         // a fourth waits until one has faded
	static constexpr double FADE = 2;           // seconds
	static constexpr double PLUG_SECONDS = 60;  // of a mood of its own, once the plug is out

	DigMusic() : Node("Music") {}

	bool enabled = true;  // off, it never plays a note
	void attach(DigMine& game);

	int mood_now() const;       // the wanted one, of DigMoods
	double stress_now() const;  // 0 to 1
	static int meanness(int claim) { return std::clamp(claim - 1, 0, 3); }

	// The notes of one mood, from its own dice.
	class Deck {
	public:
		struct Note {
			DigMoods::Role role;
			Pitch pitch;
			Db volume;
		};
		Deck(int mood, uint64_t seed, int meaner = 0);
		const int mood;
		// What is due after so many more seconds.
		std::vector<Note> step(double delta, double stress);

	private:
		const DigMoods::Mood& how_;
		const int meaner_;
		Random dice_;
		double pad_in_ = 0, note_in_, pulse_in_;  // seconds
		int hops_left_ = 0;                       // until the chord moves
		int chord_ = 0, note_ = 3;                // steps of the scale

		Pitch pitch(int step) const;
		void move_chord();
		void move_note();
	};

private:
	struct Playing;
	Ref<DigMine> game_;
	std::vector<Ref<Playing>> decks_;  // the wanted one last
	uint64_t entered_ = 0;             // moods so far: no two visits sound the same
	double plug_left_ = 0;             // seconds
	std::shared_ptr<DigMoods::Clips> fresh_;
	Workers::Task making_;
	int made_ = -1;  // the mood that is being made

	void enter() override;
	void frame(double delta) override;
	void leave() override;
	void make_clips();
	void want(int mood);
	void fade(double delta);
};
