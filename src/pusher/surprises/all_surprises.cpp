#include "src/pusher/surprises/all_surprises.h"

#include "src/online/rules/rules_print.h"
#include "src/pusher/rules/surprises/surprises.h"
#include "src/pusher/surprises/balloon.h"
#include "src/pusher/surprises/bowling_ball.h"
#include "src/pusher/surprises/bubble_gum.h"
#include "src/pusher/surprises/cabinet_bump.h"
#include "src/pusher/surprises/cat_paw.h"
#include "src/pusher/surprises/ceiling_tile.h"
#include "src/pusher/surprises/chute_jam.h"
#include "src/pusher/surprises/confetti_misfire.h"
#include "src/pusher/surprises/disco_ball.h"
#include "src/pusher/surprises/duck_parade.h"
#include "src/pusher/surprises/fly_on_glass.h"
#include "src/pusher/surprises/fortune_ticket.h"
#include "src/pusher/surprises/ghost_coin.h"
#include "src/pusher/surprises/giant_finger.h"
#include "src/pusher/surprises/golden_hour.h"
#include "src/pusher/surprises/ice_cube.h"
#include "src/pusher/surprises/janitor_mop.h"
#include "src/pusher/surprises/leaf_blower.h"
#include "src/pusher/surprises/long_push.h"
#include "src/pusher/surprises/lucky_cat.h"
#include "src/pusher/surprises/pigeon.h"
#include "src/pusher/surprises/piggy_bank.h"
#include "src/pusher/surprises/popcorn_overflow.h"
#include "src/pusher/surprises/power_flicker.h"
#include "src/pusher/surprises/snail.h"
#include "src/pusher/surprises/spilled_drink.h"
#include "src/pusher/surprises/sticky_handprints.h"
#include "src/pusher/surprises/table_lean.h"
#include "src/pusher/surprises/tiny_ufo.h"
#include "src/pusher/surprises/windup_mouse.h"

template <class Kind>
static std::unique_ptr<Surprise> make() { return std::make_unique<Kind>(); }

// The order is that of the weighted pick: moving a row changes what equal seeds bring.
void AllSurprises::hand_in() {
	Surprises::ALL = {
		make<SpilledDrink>,
		make<LeafBlower>,
		make<CabinetBump>,
		make<CeilingTile>,
		make<PiggyBank>,
		make<LongPush>,
		make<BowlingBall>,
		make<ChuteJam>,
		make<IceCube>,
		make<TableLean>,
		make<GiantFinger>,
		make<PopcornOverflow>,
		make<GoldenHour>,
		make<LuckyCat>,
		make<TinyUfo>,
		make<Pigeon>,
		make<WindupMouse>,
		make<CatPaw>,
		make<FlyOnGlass>,
		make<StickyHandprints>,
		make<PowerFlicker>,
		make<DiscoBall>,
		make<JanitorMop>,
		make<DuckParade>,
		make<Balloon>,
		make<ConfettiMisfire>,
		make<GhostCoin>,
		make<FortuneTicket>,
		make<BubbleGum>,
		make<Snail>,
	};
}

void AllSurprises::warm(Spatial& under) {
	under.make<SurpriseSpill>(BLACK, WHITE);
	under.make<SurpriseKit::Shade>();
	under.make<SurpriseKit::Glint>(WHITE);
	under.make<MeshNode>("Ball", Mesh::plane({1, 1}), BowlingBall::skin());
}

Value AllSurprises::record() {
	List kinds;
	for (const auto& kind : Surprises::make_all())
		kinds.push_back(Map{{"id", RulesPrint::canon(kind->id)},
		                    {"weight", RulesPrint::canon(kind->weight)},
		                    {"duration", RulesPrint::canon(kind->duration)},
		                    {"touches_physics", RulesPrint::canon(kind->touches_physics)}});
	return kinds;
}
