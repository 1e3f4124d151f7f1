#include "src/dig/screen/wreck_panel.h"

#include "engine/base/text.h"
#include "src/dig/yard/yard_words.h"
#include "src/pages/boards/board_wiring.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled;
using YardWords::money;

static constexpr std::string_view DRY_LOADED[] = {
	"The tank ran dry %d metres down. The tow truck came. The cargo did not.",
	"Out of fuel %d metres down, holding treasure. The tow driver laughed for a while.",
	"Dry at %d metres with a loaded bay. Fuel first, greed second. Write it on your hand.",
};
static constexpr std::string_view DRY_EMPTY[] = {
	"The tank ran dry. The tow truck came and was very nice about it.",
	"The tank ran dry. A rig does not run on optimism. We checked.",
	"Out of fuel. The tow driver has started waving when he sees you coming.",
};
static constexpr std::string_view WRECK_RICH[] = {
	"The hull folded like a lawn chair. The cargo stays down there now. It has earned it.",
	"The hull folded with a fortune in it. The worms are rich now.",
	"A whole bay of money, crushed into the dark. Bold business strategy.",
};
static constexpr std::string_view WRECK_LOADED[] = {
	"The hull gave up. What you dug stays where it fell.",
	"The hull quit. The cargo is a gift to the ground now.",
	"The rig broke. The finds went back where they came from, looking smug.",
};
static constexpr std::string_view WRECK_EMPTY[] = {
	"The hull gave up. On the bright side, it was empty.",
	"Wrecked with nothing aboard. Efficient, in a way.",
	"The hull gave up. Nothing lost but the rig, the time and some pride.",
};
static constexpr int64_t RICH = 1000;

std::string WreckPanel::verdict(DigTrip::Wreck cause, int metres, int64_t finds, int64_t worth, int pick) {
	const bool loaded = finds > 0;
	const auto& dry = loaded ? DRY_LOADED : DRY_EMPTY;
	const auto& broken = worth >= RICH ? WRECK_RICH : loaded ? WRECK_LOADED : WRECK_EMPTY;
	const auto& pool = cause == DigTrip::Wreck::FUEL ? dry : broken;
	return filled(pool[floor_mod(pick, int(std::size(pool)))], metres);
}

WreckPanel::WreckPanel(Node& scene) {
	set_name("Wreck");
	column().set_spacing(22);
	title_ = &lit(column().add(label("WRECKED", 80, PINK)));
	line_ = &column().add(prose("", 40, GOLD));
	fee_ = &lit(column().add(label("", 50, PINK)));
	verdict_ = &column().add(prose("", 38));
	house_ = &column().add(prose("", 34, GOLD));
	tow_ = &add_key("TOW HOME", 150, GOLD, 58);
	tow_->pressed.connect(*this, [this] { tow(); });
	if (auto board = BoardWiring::key(scene, "dig")) adopt_key(column().add(std::move(board)));
	set_house("");
}

void WreckPanel::tell(const DigMine& game, int pick) {
	const bool dry = game.wreck_cause == DigTrip::Wreck::FUEL;
	title_->set_text(dry ? "OUT OF FUEL" : "WRECKED");
	line_->set_text(game.lost_count == 0 ? filled("%d M DOWN. NOTHING ABOARD, AT LEAST.", game.depth_m())
	                                     : filled("%d M DOWN. LEFT BEHIND: %s, %s", game.depth_m(),
	                                              Text::counted(game.lost_count, "FINDS"), money(game.lost_value)));
	const std::string fee = game.tow_cost() > 0 ? "TOW FEE  " + money(game.tow_cost()) : "THE TOW IS ON THE HOUSE";
	fee_->set_text(fee);
	fee_->set_font_size(fit(display(), fee, 50, inner_width()));
	fee_->set_color(game.tow_cost() > 0 ? PINK : GOLD);
	lit(*fee_);
	verdict_->set_text(verdict(game.wreck_cause, game.depth_m(), game.lost_count, game.lost_value, pick));
	up_ = true;
	appear(1.1);
}

void WreckPanel::set_house(const std::string& line) {
	house_->set_text(line);
	house_->set_visible(!line.empty());
}

void WreckPanel::close() {
	up_ = false;
	vanish();
}
