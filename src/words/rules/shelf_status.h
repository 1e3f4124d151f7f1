#pragma once

// What the letters on a shelf are good for.
struct ShelfStatus {
	enum Kind {
		EMPTY,
		OPEN,  // the start of words only
		WORD,
		DUD,   // no word starts like that
	};
	Kind kind = EMPTY;
	int more = 0;  // longer words that start like that
	int pay = 0;   // of a word
	bool operator==(const ShelfStatus&) const = default;
};
