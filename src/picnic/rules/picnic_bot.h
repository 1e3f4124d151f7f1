#pragma once

#include "src/picnic/rules/picnic_game.h"

#include <optional>

// Plays a picnic by itself, each of its ways with other towers: for what is worth knowing about the rules.
class PicnicBot {
public:
	struct Way {
		const char* name;
		std::vector<Id> kinds;  // it opens with the first, then its crumbs go to all of them in equal parts
		bool thumb = true;
		bool iron_thumb = false;  // takes that gift whenever it can; the others never do
	};
	// With all towers, with each of them alone, without each of them, and with more or less of the thumb.
	static const std::vector<Way> WAYS;

	explicit PicnicBot(const Way& way) : way_(way) {}

	// What a player would do now. Call it between two updates.
	void step(PicnicGame& game);

private:
	// What it saves up for: a new tower, or a level of one that stands.
	struct Wish {
		Id kind;
		Vec2i cell{0, 0};
		int tower = -1;
		int cost = 0;
	};
	const Way& way_;
	std::optional<Wish> wish_;
	double stomped_ = 0;  // when in this wave

	void take_gift(PicnicGame& game) const;
	void spend(PicnicGame& game);
	std::optional<Wish> choose(const PicnicGame& game) const;
	void stomp(PicnicGame& game);
};
