/*
 * Plays the dig without a player: on every tick step() sets the stick, and shop() spends the
 * earnings between trips. step() lets react() answer dangers and handle flight above ground first;
 * without a path left, choose() picks the plug, a find or the way home, and follow() drives there
 * tile by tile. The choices rest on plan(), which prices a band of rows and searches it from the
 * rig. Its results stay in cost_, distance_ and from_, where the goal finders and route() read
 * them, so they hold until the next plan.
 */
#include "src/dig/game/dig_bot.h"

using Dig = DigData;
using Line = DigData::Line;

namespace {

constexpr int C = Dig::COLS, LAST = Dig::FLOOR_ROW - 1;
constexpr int NODES = C * (Dig::FLOOR_ROW + 3);
constexpr double FAR = 1e20;
// The sign tells passable tiles from rock, whose price is the cost of digging it. extra() turns
// OPEN into 0, HOT into 4 and FIRE into 12.
constexpr double OPEN = -1, HOT = -5, FIRE = -13;  // instead of a price: air, air beside lava, and lava to wade through
constexpr double BURN = 0.75, MARGIN = 1.35;       // litres for a unit of distance
constexpr int REACH = 22, ABOVE = 10, CLIMB = 80, PLUG_REACH = 300;
constexpr int GREEDY_ONE_IN = 3, LEASE_WAITS = 40;
constexpr double WADING_HULL = 0.8;  // of a full one
constexpr double HOLLOW_WORTH = 4, HOLLOW_OUT = 3.5, HOLLOW_FLEE = 2.2;
constexpr int HOLLOW_ROOM = 3;

// Row -1, the yard, comes first, so tile (c, -1) is node c. NODES leaves space for rows -1 to
// FLOOR_ROW + 1, which lets the search look one row below LAST.
int node(int c, int r) { return (r + 1) * C + c; }
Vec2i tile(int node) { return {node % C, node / C - 1}; }
double extra(double open) { return OPEN - open; }  // what it costs besides the way
double steer(double to, double x, double speed, double most) { return clamped((to - x) * 3 - speed * 0.35, -most, most); }

// Nothing holds the roof up between it and that tile.
bool under_roof(const DigGame& game, int hollow, int c, int r) {
	// The walk starts at the hollow's top row and has no lower limit, so an open shaft beneath the
	// hollow counts as well. A solid tile on the way, or the tile itself being solid, makes it
	// false.
	const DigGround::Hollow& h = game.world->hollows[hollow];
	if (c < h.x || c >= h.x + h.w || r < h.y) return false;
	for (int y = h.y; y <= r; ++y)
		if (game.world->solid(c, y)) return false;
	return true;
}

// The ring of tiles beside and above a hollow. The corners and the tiles under its floor don't
// belong to it.
bool breach_wall(const DigGround::Hollow& h, int c, int r) {
	const bool side = r >= h.y && r < h.y + h.h && (c == h.x - 1 || c == h.x + h.w);
	return side || (r == h.y - 1 && c >= h.x && c < h.x + h.w);
}

}  // namespace

// Fills expected_ with what an unseen tile of each row is worth on average: the share of ore
// there, which runs evenly from ORE_TOP towards ORE_BOTTOM, times the mean value of the minerals
// by weight. Rows without minerals get 0 instead of a division by zero.
DigBot::DigBot(uint64_t seed) : rng_(seed), distance_(NODES, FAR), cost_(NODES, FAR), from_(NODES, -1), seen_(DigWorld::R) {
	for (int r = 0; r <= Dig::FLOOR_ROW; ++r) {
		double weight = 0, value = 0;
		for (int m = 0; m < int(Dig::MINERALS.size()); ++m) {
			weight += DigWorld::weight(m, r);
			value += DigWorld::weight(m, r) * Dig::MINERALS[m].value;
		}
		const double share = Dig::ORE_TOP + (Dig::ORE_BOTTOM - Dig::ORE_TOP) * r / (Dig::FLOOR_ROW + 1);
		expected_.push_back(weight > 0 ? share * value / weight : 0);
	}
}

void DigBot::look(const DigGame& game) {
	if (game.world.get() != seen_world_) {
		seen_world_ = game.world.get();
		std::ranges::fill(seen_, 0);
		// No tile of the world, so the comparison below can't take the rig's place in a new world
		// for one already looked at.
		looked_ = {-99, -99};
	}
	const Vec2i here(game.col(), game.row());
	if (here == looked_) return;
	looked_ = here;
	const double reach = std::max(game.lamp(), game.radar());
	for (int dr = -int(reach); dr <= int(reach); ++dr) {
		if (here.y + dr < 0 || here.y + dr >= DigWorld::R) continue;
		// Half the width of the circle in this row: with a reach of 5, three rows off, it is 4.
		// Each row of seen_ is a set of bits, one for a column, so C must not exceed 32.
		const int span = static_cast<int>(std::sqrt(std::max(0.0, reach * reach - dr * dr)));
		for (int c = std::max(0, here.x - span); c <= std::min(C - 1, here.x + span); ++c) seen_[here.y + dr] |= 1u << c;
	}
}

// ---- Planning: the shortest ways to all that is near

double DigBot::up_cost(const DigGame& game) { return 1 / (Dig::RISE[game.tier(Line::ENGINE)] * 0.75) + 0.1; }

double DigBot::dig_cost(const DigGame& game, int c, int r) {
	const int kind = game.world->kind_at(c, r);
	// Gas is avoided only with a radar good enough to show it; otherwise the bot digs into it as a
	// player would.
	if (!game.can_dig(c, r) || (kind == Dig::GAS && game.radar_tier() >= Dig::RADAR_GAS)) return FAR;
	return game.world->hardness(c, r) / game.drill_speed() + 0.3;
}

// Sets the band of rows, gathers the dangers as discs, then prices and searches. Rows beyond the
// band keep what an earlier plan left in distance_, so readers must stay between low_ and high_.
void DigBot::plan(const DigGame& game, int low, int high, Nerve nerve) {
	++plans;
	low_ = std::max(-1, low);
	high_ = std::min(LAST, high);
	discs_.clear();
	for (const DigTrip::Cloud& cloud : game.clouds)
		if (cloud.live) discs_.push_back({cloud.at, cloud.radius()});
	for (const DigTrip::Beast& beast : game.beasts)
		if (beast.live && beast.mood == Dig::HUNTING && beast.kind != Dig::DIMMER) discs_.push_back({beast.at, 0.8});
	for (const DigTrip::Trap& trap : game.traps)
		if (trap.live) discs_.push_back({Vec2(trap.tile) + Vec2(0.5, 2), 1.6});
	price(game, nerve);
	search(game);
}

void DigBot::price(const DigGame& game, Nerve nerve) {
	const DigWorld& world = *game.world;
	// A rig that is already in lava may cross more of it, or lava all around would leave it no way
	// out.
	const double fire = nerve == WADING || game.in_lava() ? FIRE : FAR;
	auto beside_lava = [&](int c, int r) {
		auto lava = [&](int x, int y) { return world.kind_at(x, y) == Dig::LAVA; };
		return lava(c - 1, r) || lava(c + 1, r) || lava(c, r - 1) || lava(c, r + 1);
	};
	const Vec2 rig(game.col() + 0.5, game.row() + 0.5);
	for (int r = low_; r <= high_ + 1; ++r)
		for (int c = 0; c < C; ++c) {
			const int at = node(c, r), kind = world.kind_at(c, r);
			distance_[at] = FAR;
			from_[at] = -1;
			if (r < 0) cost_[at] = OPEN;
			else if (r > LAST) cost_[at] = FAR;
			else if (kind == Dig::LAVA) cost_[at] = fire;
			else if (world.solid(c, r)) cost_[at] = dig_cost(game, c, r);
			else cost_[at] = !greedy && beside_lava(c, r) ? HOT : OPEN;
			// Where the rig is in one itself, it may go outward.
			auto covers = [&](const Disc& disc) {
				// With the rig 1 from the middle of a cloud of radius 2, tiles nearer than 1 are
				// closed and one at 1.5 is free. The strict comparison keeps the rig's own tile
				// open.
				return glm::distance(Vec2(c + 0.5, r + 0.5), disc.at) < std::min(disc.radius + 0.8, double(glm::distance(rig, disc.at)));
			};
			if (r >= 0 && std::ranges::any_of(discs_, covers)) cost_[at] = FAR;
		}
	for (int i = 0; nerve != FLEEING && i < int(game.roofs.size()); ++i) {
		const DigTrip::Roof& roof = game.roofs[i];
		// A hollow whose roof has 4.5 or less left is closed, along with open tiles up to a few
		// rows beneath it. Not so when the rig is under it, since that would shut it in, nor when
		// fleeing.
		if (roof.state != DigGame::HOLLOW_OPEN || roof.left > HOLLOW_OUT + 1 || under_roof(game, i, game.col(), game.row())) continue;
		const DigGround::Hollow& h = world.hollows[i];
		for (int r = std::max(low_, h.y); r <= std::min(high_, h.y + h.h + 3); ++r)
			for (int c = h.x; c < h.x + h.w; ++c)
				if (under_roof(game, i, c, r)) cost_[node(c, r)] = FAR;
	}
}

void DigBot::relax(int from, int to, double distance) {
	// An equal way doesn't replace the first one found. A shorter one leaves the old entry in the
	// heap, and search() drops that when it comes up with a distance that is out of date.
	if (distance >= distance_[to]) return;
	distance_[to] = distance;
	from_[to] = from;
	size_t at = heap_.size();
	heap_.emplace_back(distance, to);
	for (; at > 0 && heap_[(at - 1) / 2].first > heap_[at].first; at = (at - 1) / 2) std::swap(heap_[(at - 1) / 2], heap_[at]);
}

// Among equally near ones the order of the heap decides, and with it the bot's way: the library's may be any.
std::pair<double, int> DigBot::pop_nearest() {
	// The heap must not be empty. The last entry takes the place of the first and sinks until
	// neither child is nearer.
	const std::pair<double, int> nearest = std::exchange(heap_.front(), heap_.back());
	heap_.pop_back();
	for (size_t at = 0, child = 1; child < heap_.size(); child = 2 * at + 1) {
		if (child + 1 < heap_.size() && heap_[child + 1].first < heap_[child].first) ++child;
		if (heap_[child].first >= heap_[at].first) break;
		std::swap(heap_[child], heap_[at]);
		at = child;
	}
	return nearest;
}

// Dijkstra's search from the rig's tile, with edges that follow what the rig can do: it digs
// downward, digs sideways only where it stands on something, and goes up only through open tiles.
void DigBot::search(const DigGame& game) {
	const double up = up_cost(game);
	heap_.clear();
	relax(-1, node(std::clamp(game.col(), 0, C - 1), std::clamp(game.row(), -1, LAST)), 0);
	while (!heap_.empty()) {
		const auto [d, at] = pop_nearest();
		if (d > distance_[at]) continue;
		const auto [c, r] = std::pair(tile(at).x, tile(at).y);
		const double below = cost_[at + C];
		const bool stands = r < 0 || game.world->solid(c, r + 1);
		// Falling through plain air costs 0.25, beside lava 4 and through lava 12; rock costs what
		// dig_cost() says.
		if (r < high_ && below < FAR) relax(at, at + C, d + (below < 0 ? std::max(0.25, extra(below)) : below));
		if (r - 1 >= low_ && cost_[at - C] < 0) relax(at, at - C, d + up + extra(cost_[at - C]));
		for (int side : {-1, 1}) {
			if (c + side < 0 || c + side >= C) continue;
			const double cost = cost_[at + side];
			if (cost < 0) relax(at, at + side, d + (stands ? 0.25 : 0.45) + extra(cost));
			else if (cost < FAR && stands) relax(at, at + side, d + cost);
		}
	}
}

// The path begins with the rig's own tile, whose from_ is -1, which is why next_ starts at 1 and a
// path of one tile leads nowhere. The goal must have been reached by the last plan.
void DigBot::route(int goal) {
	path.clear();
	for (int at = goal; at >= 0; at = from_[at]) path.push_back(tile(at));
	std::ranges::reverse(path);
}

// ---- Choosing where to go

double DigBot::home_fuel(const DigGame& game, int r) const {
	// A straight climb from row r to the yard, with a quarter more time and 2 litres on top.
	return (r + 1) / Dig::RISE[game.tier(Line::ENGINE)] * 1.25 * (DigGame::BURN_THRUST + DigGame::BURN_IDLE) + 2;
}

bool DigBot::hull_low(const DigGame& game) const {
	const int s = game.world->layer_at(game.col(), game.row() + 1);
	// With hits of 20 and 15 and a full hull of 100, the limit is 42, the larger of 42 and 30; on
	// a greedy trip it is 17.5.
	return game.hull < std::max((Dig::GAS_HIT[s] + Dig::ROCK_HIT[s]) * (greedy ? 0.5 : 1.2), game.max_hull() * (greedy ? 0.12 : 0.3));
}

void DigBot::choose(DigGame& game) {
	next_ = 1;
	stuck_ = 0;
	path.clear();
	// The first that succeeds wins. choose_find() may also succeed without a path, when it decides
	// to wait.
	if (!choose_plug(game) && !choose_find(game)) choose_home(game);
}

bool DigBot::choose_plug(DigGame& game) {
	const Vec2i plug = DigWorld::plug_tile();
	if (game.plug_out || going_home || game.row() <= Dig::FLOOR_ROW - PLUG_REACH || hull_low(game)) return false;
	if (!game.can_dig(plug.x, plug.y) || game.world->kind_at(plug.x, plug.y) != Dig::PLUG) return false;
	plan(game, game.row() - ABOVE, LAST);
	const int goal = node(plug.x, plug.y);
	// The fuel must cover the way there and the climb from the bottom: a distance of 100 takes
	// 101.25 litres, margin included, besides home_fuel().
	if (distance_[goal] >= FAR || distance_[goal] * BURN * MARGIN + home_fuel(game, LAST) >= game.fuel) return false;
	route(goal);
	return true;
}

bool DigBot::choose_find(DigGame& game) {
	if (going_home || game.cargo_count >= game.capacity() || hull_low(game)) return false;
	const int r0 = std::clamp(game.row(), -1, LAST);
	// Out of a dead end it may be a long way, or one that hurts.
	for (auto [above, nerve] : {std::pair{ABOVE, CAREFUL}, {CLIMB, CAREFUL}, {CLIMB, WADING}}) {
		// Wading comes last in the list, so a break skips nothing else.
		if (nerve == WADING && game.hull < WADING_HULL * game.max_hull()) break;
		plan(game, r0 - above, r0 + REACH, nerve);
		if (const int goal = best_goal(game); goal >= 0) {
			route(goal);
			waits_ = 0;
			return true;
		}
	}
	// A lease is one trip: something in the way may pass.
	waiting_ = game.leased && waits_ < LEASE_WAITS && game.fuel > 1.5 * home_fuel(game, r0);
	waits_ += waiting_;
	// While waiting the path stays empty, so step() pauses for half a second and chooses again
	// without giving up. After LEASE_WAITS waits without a goal between them this fails, and
	// choose_home() takes over.
	return waiting_;
}

// The find that is worth its way, or else the way down; -1 where there is neither.
int DigBot::best_goal(const DigGame& game) const {
	const double burn = greedy ? BURN : BURN * MARGIN;
	int goal = -1, deep = -1;
	double best = 0, deepest = -FAR;
	for (int r = std::max(0, low_); r <= high_; ++r) {
		const double spare = game.fuel - home_fuel(game, r) * (greedy ? 0.7 : 1.2);
		for (int c = 0; spare > 0 && c < C; ++c) {
			const int at = node(c, r);
			const double d = distance_[at];
			if (d >= FAR || d * burn > spare || cost_[at] == FIRE) continue;
			// Value for the effort: 100 at a distance of 2 scores 20 and beats 300 at 17, which
			// scores 15. The 3 keeps very near tiles from winning with next to nothing.
			if (const double score = worth(game, c, r, d) / (d + 3); score > best) {
				best = score;
				goal = at;
			}
			// The fallback weighs depth against the way: 10 rows down at a distance of 5 gains 7,
			// 12 rows at 20 gains nothing.
			if (r > game.row() + 2 && r - 0.6 * d > deepest) {
				deepest = r - 0.6 * d;
				deep = at;
			}
		}
	}
	return goal >= 0 ? goal : deep;
}

double DigBot::worth(const DigGame& game, int c, int r, double distance) const {
	// What the bot hasn't seen it doesn't look up: unseen rock counts for 80% of the row's
	// average, unseen air for nothing.
	if (!seen(c, r)) return cost_[node(c, r)] >= 0 ? expected_[r] * 0.8 : 0;
	if (const int i = game.world->hollow_at(c, r); i >= 0) {
		const DigTrip::Roof& roof = game.roofs[i];
		if (roof.state == DigGame::HOLLOW_SEALED) {
			const bool room = game.capacity() - game.cargo_count >= HOLLOW_ROOM;
			return room && breach_wall(game.world->hollows[i], c, r) ? HOLLOW_WORTH * DigWorld::mean_find(r) : 0;
		}
		// A find under an open roof must leave time to get out again: at a distance of 10 the roof
		// needs 13.5.
		if (roof.state == DigGame::HOLLOW_OPEN && roof.left < distance + HOLLOW_OUT) return 0;
	}
	const int find = game.world->find_at(c, r);
	return Dig::is_geode(find) ? 600 : Dig::find_value(find);
}

void DigBot::choose_home(DigGame& game) {
	const int r0 = std::clamp(game.row(), -1, LAST);
	going_home = true;
	const bool returns = game.has_gadget(DigGame::DOCK) && game.beacon.x < 0 && game.cargo_count > 0;  // to where there was something
	if (returns && r0 > 120 && r0 < Dig::FLOOR_ROW - 30) game.kit.use(DigGame::BEACON);
	for (auto [from, to] : {std::pair(r0 - CLIMB, r0 + 2), {-1, LAST}}) {  // from a dead end the way up leads down first
		plan(game, from, to);
		// Takes the topmost row that can be reached, and in it the nearest tile. If that is no
		// higher than the rig, the second round plans over the whole depth. When that fails too,
		// the path stays empty and step() gives up.
		for (int r = low_; r <= r0; ++r) {
			const auto row = distance_.begin() + node(0, r), nearest = std::min_element(row, row + C);
			if (*nearest >= FAR) continue;
			if (r == r0 && r0 >= 0) break;  // no higher than here
			return route(static_cast<int>(nearest - distance_.begin()));
		}
	}
}

// ---- A tick

void DigBot::step(DigGame& game) {
	game.stick = Vec2(0);
	if (game.state != DigGame::DRIVE) return;
	look(game);
	if (react(game)) return;
	if (next_ >= path.size()) {
		// The pause after a choice without a path; it keeps the bot from planning anew on every
		// tick.
		if (cool_ > 0) {
			cool_ -= DigGame::DT;
			return;
		}
		waiting_ = false;
		choose(game);
		if (path.size() <= 1) {
			cool_ = 0.5;
			if (!waiting_) give_up(game);
			return;
		}
	}
	follow(game);
}

// True when this tick is dealt with and the path must wait. Changes that only spoil the path, such
// as lava or low fuel, clear it and return false, so step() chooses again in the same tick.
bool DigBot::react(DigGame& game) {
	const Vec2i here(game.col(), game.row());
	const bool below = game.underground();
	if (fleeing_ >= int(game.roofs.size()) || (fleeing_ >= 0 && game.roofs[fleeing_].state != DigGame::HOLLOW_OPEN)) fleeing_ = -1;
	for (int i = 0; below && fleeing_ < 0 && i < int(game.roofs.size()); ++i)
		if (game.roofs[i].state == DigGame::HOLLOW_OPEN && game.roofs[i].left < HOLLOW_FLEE && under_roof(game, i, here.x, here.y)) {
			// Must be set before flee(), which looks for a tile that isn't under this roof.
			fleeing_ = i;
			flee(game);
		}
	if (going_home && !below) {
		// Remembers where the rig came up; shop() hands it on as back_x_, so the next trip starts
		// down the same shaft.
		if (shaft_x_ < 0 && game.on_trip) shaft_x_ = game.pos.x;
		if (game.at_store()) game.bank();
		else fly_to(game, Dig::SHOP_COL);
		return true;
	}
	if (back_x_ >= 0) {
		back_t_ += DigGame::DT;
		if (below || back_t_ > 20) {
			back_x_ = -1;
		} else {
			// Lets itself down only when it is over the shaft and nearly still. After 20 seconds
			// above ground it drops the idea.
			if (std::abs(game.pos.x - back_x_) < 0.07 && std::abs(game.vel.x) < 0.8) game.stick = Vec2(0, 1);
			else fly_to(game, back_x_);
			return true;
		}
	}
	// A changed number of live traps makes the path out of date, since plan() closes the tiles
	// below them.
	if (std::exchange(traps_seen_, game.traps_live) != game.traps_live && game.traps_live > 0) choose(game);
	auto hunts = [&](const DigTrip::Beast& beast) {
		return beast.live && beast.kind == Dig::DRIFTER && beast.mood == Dig::HUNTING && glm::distance(beast.at, game.pos) < 3;
	};
	if (scare_ > 0) {
		--scare_;
		game.stick = Vec2(0, -1);
		return true;
	}
	if (game.fuel > home_fuel(game, here.y) && std::ranges::any_of(game.beasts, hunts)) {
		scare_ = 4;
		game.stick = Vec2(0, -1);
		return true;
	}
	if (game.hull < 0.3 * game.max_hull()) game.kit.use(DigGame::PATCH);
	if (game.fuel < 0.2 * game.tank()) game.kit.use(DigGame::FUEL_CAN);
	const bool lava = game.world->kind_at(here.x, here.y) == Dig::LAVA || game.world->kind_at(here.x, here.y - 1) == Dig::LAVA;
	if (below && here != lava_at_ && lava) {
		// Remembering the tile clears the path once for it; otherwise the bot would plan on every
		// tick spent there.
		lava_at_ = here;
		path.clear();
	}
	// best_goal() holds back 1.2 times the climb on a careful trip, so this lower limit leaves
	// some slack for a way that burned more than planned.
	if (!going_home && below && game.fuel < home_fuel(game, here.y) * (greedy ? 0.7 : 1.15)) {
		going_home = true;
		path.clear();
	}
	return false;
}

void DigBot::follow(DigGame& game) {
	const Vec2i here(game.col(), game.row());
	const bool level = path[next_].y == path[next_ - 1].y;
	// A step up or down counts only within 0.3 of the column's middle, while a level one counts as
	// soon as the tile is entered.
	if (here == path[next_] && (level || std::abs(game.pos.x - (here.x + 0.5)) < 0.3)) {
		fails_ = 0;
		if (++next_ == path.size()) return path.clear();
	}
	// Off the path, for instance after falling past a tile, the rest of it no longer starts where
	// the rig is.
	if (here != path[next_ - 1] && here != path[next_]) return choose(game);
	drive_to(game, path[next_]);
	watch(game);
}

void DigBot::drive_to(DigGame& game, const Vec2i& next) {
	const Vec2i here(game.col(), game.row());
	const DigWorld& world = *game.world;
	const bool solid = world.solid(next.x, next.y);
	// `high` is how far the rig's middle lies below its resting height in the next tile; rows grow
	// downward, so a negative stick thrusts up.
	const double cx = next.x + 0.5, high = game.pos.y - (next.y + 1 - DigGame::RIG_H / 2), x = game.pos.x;
	const Vec2 vel = game.vel;
	if (next.y > here.y) {
		const bool brake = vel.y > 0.7 * DigGame::SAFE_LAND;
		if (solid) game.stick = Vec2(steer(cx, x, vel.x, 0.3), 1);
		else game.stick = Vec2(steer(cx, x, vel.x, 0.45), brake ? -1 : game.underground() ? 0 : 1);
	} else if (next.y < here.y) {
		game.stick = Vec2(steer(cx, x, vel.x, 0.45), high > 0.5 || vel.y > -1.5 ? -1 : -0.5);
	} else if (solid) {
		// Digging sideways needs ground under the rig, so it waits for the landing before it
		// pushes.
		game.stick = Vec2(!game.grounded ? 0 : next.x > here.x ? 1 : -1, 0);
	} else {
		const bool floor = here.y >= 0 && world.solid(here.x, here.y + 1) && world.solid(next.x, next.y + 1);
		// Without a floor under both tiles it hovers: 0.1 too low and sinking at 0.2 gives -0.62 -
		// 0.09 - 0.06 = -0.77.
		const double hover = floor ? 0 : clamped(-0.62 - high * 0.9 - vel.y * 0.3, -1, 0);
		double aside = steer(cx, x, vel.x, 1);
		// Not so hard that it would dig.
		if (hover != 0 && std::abs(aside) > std::max(std::abs(hover), DigGame::DIG_AT)) aside = (aside > 0 ? 0.95 : -0.95) * DigGame::DIG_AT;
		game.stick = Vec2(aside, hover);
	}
}

void DigBot::fly_to(DigGame& game, double x) {
	// Sideways only with its underside clear of the ground by 0.05; until then it just rises.
	const bool clear = game.pos.y < -DigGame::RIG_H / 2 - 0.05;
	const double way = x - game.pos.x;
	double aside = clamped(way * 2 - game.vel.x * 0.35, -1, 1);
	// Close to the target the push would fall within the stick's dead zone and the rig would stop
	// short, so it gets just more than that.
	if (std::abs(way) > 0.03 && std::abs(aside) <= DigGame::DEAD && std::abs(game.vel.x) < 0.2) aside = (way > 0 ? 1 : -1) * (DigGame::DEAD + 0.04);
	game.stick = Vec2(clear ? aside : 0, clamped(-0.62 - (game.pos.y + 1) * 0.9 - game.vel.y * 0.3, -1, 0));
}

void DigBot::watch(DigGame& game) {
	// Counts time in which the rig hardly moves; one tick of real movement starts it over. The
	// first four stalls choose a new way and the fifth gives up. Reaching a tile of the path sets
	// fails_ back.
	stuck_ = glm::distance(game.pos, last_) < 0.006 ? stuck_ + DigGame::DT : 0;
	last_ = game.pos;
	if (stuck_ <= 1.4) return;
	if (++fails_ > 4) give_up(game);
	else choose(game);
}

void DigBot::give_up(DigGame& game) {
	fails_ = 0;
	// Dynamite is tried only when the balloon couldn't be used. Without either, the bot turns
	// home, and if it was on its way home with no path left underground, it is towed.
	if (game.kit.use(DigGame::BALLOON) || game.kit.use(DigGame::DYNAMITE)) return;
	if (going_home && path.empty() && game.underground()) {
		++tows;
		game.tow_home();
	} else if (going_home && !game.underground() && !game.on_trip) {
		game.park_home();
	} else {
		going_home = true;
	}
}

void DigBot::flee(DigGame& game) {
	next_ = 1;
	stuck_ = 0;
	path.clear();
	plan(game, game.row() - ABOVE, game.row() + REACH, FLEEING);
	int goal = -1;
	for (int r = std::max(0, low_); r <= high_; ++r)
		for (int c = 0; c < C; ++c) {
			const int at = node(c, r);
			// The nearest open tile that this roof doesn't threaten. If there is none the path
			// stays empty, and step() chooses in the usual way.
			if (cost_[at] < 0 && distance_[at] < (goal < 0 ? FAR : distance_[goal]) && !under_roof(game, fleeing_, c, r)) goal = at;
		}
	if (goal >= 0) route(goal);
}

// ---- The yard

void DigBot::shop(DigGame& game) {
	traps_seen_ = scare_ = 0;
	fleeing_ = -1;
	game.post.sell();
	while (game.post.open_geode()) {}
	game.counter.take_handout();
	if (game.can_new_claim()) {
		const int wanted = twist == ANY ? game.claim_offers()[0] : twist;
		++claims;
		if (trades && game.trade_in(wanted)) {
			++trade_ins;
			// Buys marks in their order, passing those it has, and stops at the first it can't
			// get.
			for (int mark = 0; mark < int(game.marks.size()) && (game.has_mark(mark) || game.counter.buy_mark(mark)); ++mark) {}
		} else {
			game.new_claim(wanted);
		}
	}
	game.counter.repair();
	game.counter.refuel();

	const double fuel_share = game.trips <= 2 ? 0 : game.trips <= 6 ? 0.3 : 0.6, hull_share = game.trips <= 6 ? 0 : 0.3;
	// Money that upgrades may not touch: nothing up to trip 2, then 30% of a full tank's price,
	// and after trip 6 60% of it and 30% of a full repair.
	const int64_t reserve = to_int(game.tank() * Dig::FUEL_PRICE * fuel_share + game.max_hull() * Dig::REPAIR_PRICE * hull_share);
	for (int line = next_line(game); line >= 0; line = next_line(game)) {
		// Stops at the best line it can't afford instead of trying the next, so the money is saved
		// for it.
		if (game.money - game.next_price(Line(line)) < reserve || !game.counter.buy(Line(line))) break;
		++buys;
	}
	for (auto gadget : {DigGame::MAGNET, DigGame::REFINER, DigGame::DOCK})
		if (game.money - Dig::GADGETS[gadget].price > 2 * reserve) game.counter.buy_gadget(gadget);
	for (auto item : {DigGame::BALLOON, DigGame::PATCH, DigGame::FUEL_CAN, DigGame::BEACON}) {
		const bool useful = item != DigGame::BEACON || game.has_gadget(DigGame::DOCK);
		if (useful && !game.items[item] && game.money > reserve + 4 * Dig::ITEMS[item].price) game.counter.buy_item(item);
	}
	game.counter.refuel();

	path.clear();
	going_home = false;
	greedy = game.trips > 2 && rng_.whole(1, GREEDY_ONE_IN) == 1;
	fails_ = 0;
	back_x_ = std::exchange(shaft_x_, -1);
	back_t_ = 0;
	// A ride to the beacon replaces the flight back to the old shaft.
	if (game.cargo_count == 0 && game.beacon.y < Dig::FLOOR_ROW - 30 && game.ride_to_beacon()) back_x_ = -1;
	else game.leave_topside();
}

int DigBot::next_line(const DigGame& game) const {
	int best = -1;
	double least = FAR;
	for (int line = 0; line < Dig::LINES; ++line) {
		if (game.tiers[line] >= Dig::TOP_TIER || game.locked(Line(line))) continue;
		// The lowest weighed price wins: a cooler at 1000 counts as 700 while it is needed and
		// beats a drill at 800, but counts as 4000 once it is good enough.
		const double weighed = game.next_price(Line(line)) * want(game, Line(line));
		if (weighed >= least) continue;
		least = weighed;
		best = line;
	}
	return best;
}

double DigBot::want(const DigGame& game, Line line) const {
	int heat = 0, pressure = 0;
	// The worst heat and pressure among the strata that the next drill tier could enter, so cooler
	// and hull are ready before the drill is.
	for (const Dig::Stratum& stratum : Dig::STRATA)
		if (stratum.need <= game.tier(Line::DRILL) + 1) {
			heat = std::max(heat, stratum.heat);
			pressure = std::max(pressure, stratum.pressure);
		}
	switch (line) {
	case Line::DRILL: return game.tier(Line::DRILL) + 1 == Dig::TOP_TIER ? 3 : 1;
	case Line::COOLER: return game.cooler() < heat ? 0.7 : 4;
	case Line::HULL: return game.tier(Line::HULL) < pressure ? 0.7 : 1;
	case Line::RADAR: case Line::LAMP: return 3;
	default: return 1;
	}
}
