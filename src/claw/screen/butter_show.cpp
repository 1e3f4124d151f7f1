#include "src/claw/screen/butter_show.h"

#include "engine/base/text.h"
#include "src/claw/rules/butter_words.h"
#include "src/prizes/prizes.h"
#include "src/ui/ui_kit.h"

static constexpr double WAIT = 0.35, CARD_GAP = 1.2, SEEN = 2;  // seconds
static constexpr const char* TOGETHER[] = {"DOWN THE CHUTE", "TWO AT ONCE", "THREE AT ONCE", "FOUR AT ONCE"};

ButterShow::ButterShow(ButterMachine& machine, ButterKeep& keep, ButterLook& look, ButterHud& hud, WinCard& card, ButterFeel& feel)
	: Node("Show"), machine_(machine), look_(look), hud_(hud), card_(card), feel_(feel) {
	machine.ready_to_aim.connect(*this, [this] {
		if (machine_.tries == ButterMachine::TRIES && !hud_.explains()) hud_.call("CHASE: " + Text::upper(Prizes::info(machine_.chase).name), UiKit::GOLD);
	});
	machine.closed.connect(*this, [this](int count) {
		if (!count) ++calls_;
		hud_.call(ButterWords::grip_call(count, calls_), count ? UiKit::CYAN : UiKit::CREAM);
	});
	machine.slipped.connect(*this, [this] { hud_.call(ButterWords::slip_call(++calls_), UiKit::PINK); });
	keep.won.connect(*this, &ButterShow::won);
}

void ButterShow::frame(double delta) {
	left_ = std::max(0.0, left_ - delta);
	if (claw_works()) card_.make_way();
}

bool ButterShow::claw_works() const {
	if (machine_.state == ButterMachine::AIM) return machine_.stick != Vec2(0);
	return machine_.state >= ButterMachine::DROP && machine_.state <= ButterMachine::CARRY;
}

void ButterShow::won(const ButterKeep::Win& win) {
	wins_.push_back(win);
	left_ = std::max(left_, WAIT + CARD_GAP * double(wins_.size() - 1) + SEEN);
	if (wins_.size() == 1) after(WAIT, [this] { show_wins(); });
}

void ButterShow::show_wins() {
	const std::vector<ButterKeep::Win> wins = std::exchange(wins_, {});
	const ButterKeep::Win& best = *std::ranges::max_element(wins, {}, &ButterKeep::Win::rank);
	feel_.win(best);
	look_.celebrate(static_cast<ButterLook::Win>(best.rank()));
	card_.show(wins.front(), TOGETHER[0]);
	const char* heading = TOGETHER[std::min(wins.size(), std::size(TOGETHER)) - 1];
	for (size_t i = 1; i < wins.size(); ++i) after(CARD_GAP * double(i), [this, win = wins[i], heading] { card_.show(win, heading); });
}
