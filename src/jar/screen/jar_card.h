/*
 * The end card is built once and refilled through tell(); set_note() changes the note alone and
 * doesn't place the card anew.
 */
#pragma once

#include "src/game/end_card.h"
#include "src/jar/screen/jar_hud.h"

// What a game of the jar came to.
class JarCard : public EndCard {
public:
	explicit JarCard(Visit& visit);
	void tell(const JarTable& table, const JarKeep::EndLines& end);
	void set_note(const std::string& note) { note_->set_text(note); }
	Signal<> again;

private:
	RollingNumber* score_;
	Label *title_, *best_, *biggest_, *note_;
	JarTokenView* beast_;

	void stand();
};
