#include "src/words/screen/words_feel.h"

#include "src/common/haptics.h"
#include "src/ui/ui_kit.h"

WordsFeel::WordsFeel(WordsStage& stage, WordsHud& hud, bool buzzes)
	: Node("Feel"), stage_(stage), hud_(hud), sfx_(make<WordsSfx>()), buzzes_(buzzes) {
	stage.landed.connect(*this, [this](int row, int slot) { landed(row, slot); });
	stage.bitten.connect(*this, [this](int, int place, int letters) { bitten(place, letters); });
	stage.swallowed.connect(*this, [this](int row, int letters) { swallowed(row, letters); });
	stage.scraped.connect(*this, [this] { play("scrape", "chop"); });
}

void WordsFeel::play(const std::string& sound, const char* buzz) {
	if (hush_ == SILENT) return;
	sfx_.play(sound);
	if (buzzes_) Haptics::play(buzz);
}

void WordsFeel::landed(int row, int slot) {
	if (hush_ != HEARD) return;
	play("drop" + std::to_string(slot + 1), "land");
	if (landing_[row] == ShelfStatus::WORD) play("ready", "combo_2");
	if (landing_[row] == ShelfStatus::DUD) play("dud", "lose");
}

void WordsFeel::bitten(int place, int letters) {
	if (hush_ == HEARD) play("bite" + std::to_string(place + 1), letters >= 6 ? "coin_hot" : "coin");
}

void WordsFeel::swallowed(int row, int letters) {
	if (hush_ == SILENT) return;
	hud_.float_pay(stage_.row_point(row), pay_[row], letters >= 6);
	if (letters >= 7) {
		play("gulp7", "level_up");
		hud_.banner("MOUTHFUL ×12", UiKit::RED);
	} else if (letters == 6) {
		play("gulp6", "special");
		hud_.banner("BIG BITE ×7", TIN_RED);
	} else {
		play("gulp", "clunk");
	}
}
