/*
 * Decides which plush the heap lacks and where each comes to rest. A list of ids tops the heap up
 * to PILE, with the plush of the day moved towards its end, as the machine lays from the front.
 * Each id becomes a plush, whose hull is cast down through the physics world at random spots, so
 * the machine must be in a tree by then. The draws share one `rng`: another order of draws gives
 * another heap.
 */
#include "engine/physics/world.h"
#include "src/claw/rules/butter_machine.h"
#include "src/prizes/prizes.h"

// How the heap grows: low places first, away from the walls and the chute.

static constexpr Vec2 LAST_RESORT{0.8, -0.5};  // where one goes for which there is no room
// Nearer to the fence than TO_CHUTE a spot is refused; from there up to BANK it only scores worse.
static constexpr double TO_WALL = 0.03, TO_CHUTE = 0.1, BANK = 1.1;

std::vector<Id> ButterMachine::refill_list() {
	std::map<Id, int> there;
	int missing = PILE;
	for (const ButterPlush* plush : plush_) {
		if (plush->won) continue;
		++there[plush->id];
		--missing;
	}
	std::vector<Id> list;
	if (!chase.empty() && there[chase] == 0 && missing > 0) list.push_back(chase);
	// A round adds one of each kind with no more than `copies`, so the rarest come first and no
	// kind is filled beyond three. With few kinds the list can stay shorter than `missing`.
	for (int copies = 0; copies < 3; ++copies) {
		std::vector<Id> rare;
		std::ranges::copy_if(Prizes::ids(), std::back_inserter(rare), [&](Id id) { return id != chase && there[id] <= copies; });
		rng.shuffle(rare);
		for (Id id : rare) {
			if (static_cast<int>(list.size()) >= missing) return list;
			list.push_back(id);
			++there[id];
		}
	}
	return list;
}

// The plush of the day lies in the upper half.
std::vector<Id> ButterMachine::filling_order() {
	std::vector<Id> order = refill_list();
	if (std::erase(order, chase) == 0) return order;
	const int64_t size = static_cast<int64_t>(order.size());
	// With 37 others it goes in at index 18 or later, so at least 18 are laid before it.
	order.insert(order.begin() + rng.whole(size / 2, size), chase);
	return order;
}

// ---- Where one comes to lie

// From an upright box to the fenced corner.
static double gap_to_chute(const Vec2& at, const Vec2& half) {
	// 0.06 and 0.04 repeat the fence's measures in build_insides() and must follow them. A box at
	// (0, 0) with halves of 0.3 has a gap of 0.46, all of it in x.
	const double x = std::max(0.0, at.x - half.x - (ButterMachine::CHUTE_X.y + 0.06)), z = std::max(0.0, ButterMachine::CHUTE_Z.x - 0.04 - (at.y + half.y));
	return std::hypot(x, z);
}

static Vec2 footprint(const Vec3& radii, const Basis& turn) { return {ButterPlush::reach(turn, radii, 0), ButterPlush::reach(turn, radii, 2)}; }

std::optional<double> ButterMachine::rest_height(const Vec3& radii, const Basis& turn, const Vec2& at) const {
	constexpr double TOP = CEILING - 0.6, WAY = TOP + 0.6;
	// The way ends at -0.6, below the floor, so a share of 1 means that nothing lies under the
	// spot. A share of 0.8 gives 4.8 - 0.8 * 5.4 = 0.48.
	const double share = PhysicsWorld::of(*tree()).cast_shape(*ButterPlush::hull(radii), {turn, {at.x, TOP, at.y}}, {0, -WAY, 0}, STATIC_LAYER | ButterPlush::LAYER);
	return share < 1 ? std::optional(TOP - share * WAY) : std::nullopt;
}

// The lower a spot, the farther from the walls and from the chute, the better.
std::optional<ButterMachine::Spot> ButterMachine::spot_at(const Vec3& radii, const Basis& turn, const Vec2& at) const {
	const Vec2 half = footprint(radii, turn);
	const double to_chute = gap_to_chute(at, half);
	const std::optional<double> y = to_chute < TO_CHUTE ? std::nullopt : rest_height(radii, turn, at);
	if (!y) return {};
	const double edge = std::max(std::abs(at.x) / X_HALF, std::abs(at.y) / Z_HALF);
	// At height 0.3, halfway to a wall and 0.55 from the fence: 0.3 + 0.25 + 0.35 = 0.9.
	return Spot{{at.x, *y, at.y}, *y + MOUND * edge + CHUTE_BANK * std::max(0.0, 1 - to_chute / BANK)};
}

Vec3 ButterMachine::find_spot(const Vec3& radii, const Basis& turn) {
	const Vec2 room = Vec2(X_HALF - TO_WALL, Z_HALF - TO_WALL) - footprint(radii, turn);
	std::optional<Spot> best;
	const auto try_out = [&](const Vec2& at) {
		const std::optional<Spot> spot = spot_at(radii, turn, glm::clamp(at, -room, room));
		// Only a strictly lower score counts, which is also what ends the sliding below.
		const bool better = spot && (!best || spot->score < best->score);
		if (better) best = spot;
		return better;
	};
	for (int i = 0; i < LAY_TRIES || (!best && i < 4 * LAY_TRIES); ++i) {
		const double x = rng.real(-room.x, room.x), z = rng.real(-room.y, room.y);
		try_out({x, z});
	}
	if (!best) return {LAST_RESORT.x, rest_height(radii, turn, LAST_RESORT).value_or(radii.y), LAST_RESORT.y};
	// It doesn't balance where it touched first, but slides on into the hollow.
	for (double step : {0.32, 0.16, 0.08})
		for (const Vec2& way : {Vec2(1, 0), Vec2(0, 1), Vec2(-1, 0), Vec2(0, -1)})
			while (try_out(Vec2(best->at.x, best->at.z) + way * step)) {}
	return best->at;
}

ButterPlush& ButterMachine::lay(Id id) {
	const double size = rng.real(0.8, 1.2), pitch = rng.real(-LEAN, LEAN), yaw = rng.real(0, TAU), roll = rng.real(-LEAN, LEAN);
	auto made = make_plush(id, size);
	const Basis turn = turned(Vec3(pitch, yaw, roll));
	made->set_transform({turn, find_spot(made->radii, turn)});
	made->set_asleep(true);
	ButterPlush& plush = put(std::move(made));
	laid(plush);
	return plush;
}

std::unique_ptr<ButterPlush> ButterMachine::make_plush(Id id, double size) const {
	const auto finish = finishes_.find(id);
	return std::make_unique<ButterPlush>(id, size, finish == finishes_.end() ? AlbumSets::NONE : finish->second);
}

ButterPlush& ButterMachine::put(std::unique_ptr<ButterPlush> made) {
	ButterPlush& plush = add(std::move(made));
	plush_.push_back(&plush);
	// A plush that brings its number keeps it, and `pieces_` follows the highest: after a 41 the
	// next new one is 42.
	if (plush.piece == 0) plush.piece = pieces_ + 1;
	pieces_ = std::max(pieces_, plush.piece);
	plush_added(plush);
	return plush;
}
