/*
 * Plays a run through the same calls a player has, so that different choices of towers can be
 * compared. Each `step` takes a gift, spends crumbs, and then either sends the next wave or
 * stomps. Spending works through one wish that is kept from step to step until it can be paid. The
 * bot holds only a reference to its way, which must outlive it.
 */
#include "src/picnic/rules/picnic_bot.h"


static constexpr int64_t OPENING = 100;       // crumbs
// This counts once the thumb's own rest is shorter: after eight thumb gifts that rest is 4 *
// 0.75^8 = 0.4 seconds.
static constexpr double STOMP_TAKES = 0.5;  // seconds for a thumb to aim and come down

// The order matters: the first kind of a way is its opening. This must also stand above `WAYS`,
// which copies it at startup.
static const std::vector<Id> ALL = {"pepper", "candle", "soda", "swatter", "mustard"};

static std::vector<Id> all_but(Id one) {
	std::vector<Id> kinds = ALL;
	std::erase(kinds, one);
	return kinds;
}

const std::vector<PicnicBot::Way> PicnicBot::WAYS = {
	{"all", ALL},
	{"all_no_thumb", ALL, false},
	{"all_iron_thumb", ALL, true, true},
	{"thumb_only", {}},
	{"only_pepper", {"pepper"}},
	{"only_mustard", {"mustard"}},
	{"only_soda", {"soda"}},
	{"only_candle", {"candle"}},
	{"only_swatter", {"swatter"}},
	{"no_pepper", all_but("pepper")},
	{"no_mustard", all_but("mustard")},
	{"no_soda", all_but("soda")},
	{"no_candle", all_but("candle")},
	{"no_swatter", all_but("swatter")},
};

// How much of the trail lies in reach, in cells.
static double covered(const Vec2i& cell, double reach) {
	// The trail is 34 cells long, so this looks at 136 points.
	constexpr double STEP = 0.25;
	double length = 0;
	for (double d = 0; d < PicnicGame::trail_length(); d += STEP)
		if (glm::distance(PicnicGame::trail_pos(d), PicnicGame::centre(cell)) <= reach) length += STEP;
	return length;
}

// What a tower does to all that passes. Only towers of one kind are compared.
static double worth(const PicnicGame& game, const PicnicGame::Tower& tower) {
	using Kind = PicnicGame::TowerKind;
	const double slow = PicnicGame::stat(tower, &Kind::slow), splash = PicnicGame::stat(tower, &Kind::splash);
	// A tower that slows is rated by how much longer bugs stay in reach: leaving 0.5 of their
	// speed counts as 2. Others are rated by damage a second, raised by their splash.
	const double power = slow > 0 ? 1 / slow : PicnicGame::stat(tower, &Kind::hit) / PicnicGame::stat(tower, &Kind::every) * (1 + splash);
	return power * covered(tower.cell, game.reach_of(tower));
}

void PicnicBot::step(PicnicGame& game) {
	if (!game.playing()) return;
	// The gift comes first because no wave can be sent while one is on offer.
	take_gift(game);
	spend(game);
	if (game.state == PicnicGame::BUILD) {
		game.send_wave();
		// `wave_t` starts again at 0 with the wave. An old value of 40 would hold the thumb back
		// until 40.5.
		stomped_ = 0;
	} else if (way_.thumb && game.stomp_wait <= 0 && game.wave_t - stomped_ >= STOMP_TAKES) {
		stomp(game);
	}
}

void PicnicBot::take_gift(PicnicGame& game) const {
	// An iron thumb looks for the thumb gift, the others for the first gift that is something
	// else. If none fits, the first on offer is taken.
	const auto liked = std::ranges::find_if(game.gift, [&](Id gift) { return (gift == Id("thumb")) == way_.iron_thumb; });
	game.take_gift(liked == game.gift.end() ? 0 : static_cast<int>(liked - game.gift.begin()));
}

void PicnicBot::spend(PicnicGame& game) {
	while (true) {
		if (!wish_) wish_ = choose(game);
		// A wish that is too dear stays, and nothing cheaper is bought meanwhile. Its tower index
		// holds because the bot never sells.
		if (!wish_ || game.crumbs < wish_->cost) return;
		if (wish_->tower < 0) game.build(wish_->kind, wish_->cell);
		else game.upgrade(wish_->tower);
		wish_.reset();
	}
}

// For the kind that has had the least so far: what brings the most for its crumbs.
std::optional<PicnicBot::Wish> PicnicBot::choose(const PicnicGame& game) const {
	std::optional<Wish> best;
	double most = 0;
	const auto weigh = [&](const Wish& wish, double gain) {
		// Gain for each crumb decides: 12 for 30 crumbs beats 15 for 50. Equals keep the earlier
		// one, and a gain of 0 is never chosen.
		if (gain / wish.cost <= most) return;
		most = gain / wish.cost;
		best = wish;
	};
	const auto spent = [&](Id kind) {
		int64_t sum = 0;
		for (const PicnicGame::Tower& tower : game.towers) sum += tower.kind == kind ? tower.spent : 0;
		return sum;
	};
	std::vector<Id> kinds = way_.kinds;
	// Equals keep the way's order, so after 100 crumbs of pepper the candle is next.
	if (!kinds.empty() && spent(kinds[0]) >= OPENING) std::ranges::stable_sort(kinds, {}, spent);
	for (const Id kind : kinds) {
		for (Vec2i cell(0, 0); cell.y < PicnicGame::ROWS; ++cell.y)
			for (cell.x = 0; cell.x < PicnicGame::COLS; ++cell.x)
				if (game.can_build(cell)) weigh({kind, cell, -1, PicnicGame::build_cost(kind)}, worth(game, {.kind = kind, .cell = cell}));
		for (int i = 0; i < static_cast<int>(game.towers.size()); ++i) {
			// A copy, so raising its level leaves the game alone. The cost still comes from the
			// real tower, and the check for 0 keeps the raised level within the tables.
			PicnicGame::Tower tower = game.towers[i];
			if (tower.kind != kind || game.upgrade_cost(i) == 0) continue;
			const double now = worth(game, tower);
			++tower.level;
			weigh({kind, tower.cell, i, game.upgrade_cost(i)}, worth(game, tower) - now);
		}
		if (best) break;
	}
	return best;
}

// Where most bugs are together; of equals the ones nearest to the cake.
void PicnicBot::stomp(PicnicGame& game) {
	const PicnicGame::Bug* best = nullptr;
	int64_t most = 0;
	for (const PicnicGame::Bug& bug : game.bugs) {
		const auto near = std::ranges::count_if(game.bugs, [&](const auto& other) { return glm::distance(other.at, bug.at) <= PicnicGame::STOMP_REACH; });
		// Every bug counts itself, so the first one always becomes `best` before a tie can look at
		// it.
		if (near < most || (near == most && bug.d <= best->d)) continue;
		best = &bug;
		most = near;
	}
	if (best && game.stomp(best->at)) stomped_ = game.wave_t;
}
