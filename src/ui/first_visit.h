#pragma once

#include "engine/ui/boxes.h"
#include "src/ui/touch_button.h"

// The card that tells how a game is played and won, on its first visit. The next press anywhere
// closes it, and still reaches the game; one that comes before the card can have been seen does neither
// (see Tree::page_turned). The game's own count of plays says whether it comes again.
class FirstVisit : public Panel {
public:
	static constexpr double UNREAD = 0.7;  // seconds, when it comes together with the game
	static bool wanted(int played, bool autoplay, bool resumed);
	// In the page's middle, `top` pixels down, in place of one that is open there.
	static FirstVisit& show_on(Node& host, const std::vector<std::string>& lines, double top);
	static bool is_up(const Ref<FirstVisit>& card) { return card && card->is_open(); }
	// For what comes by itself and is to be seen now. True when somebody was reading.
	static bool clear_away(Tree& tree);
	// "?", as wide as high: games show the card again with it.
	static std::unique_ptr<TouchButton> help_button(double height);

	bool is_open() const { return open_; }
	void close();

protected:
	bool early_touch(const Touch& touch) override;

private:
	bool open_ = true;

	explicit FirstVisit(const std::vector<std::string>& lines);
};
