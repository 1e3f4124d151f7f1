/*
 * Runs the physics of a coin pusher, from building the machine to saving and restoring a table in
 * mid-play. Entering the tree copies the machine's measures and lets it build; after that each
 * tick moves the pushers, runs the machine and the surprises, handles coins that have touched
 * something, and judges last who fell where. New coins and restored ones alike pass through
 * add_coin, which lists them, wires their contacts and hands them to the holder. Chance comes from
 * one shared rng, so the number and order of draws decide how a resumed table goes on. A record
 * must pass readable before restore_spot takes it.
 */
#include "src/pusher/rules/table.h"

#include "engine/base/fields.h"
#include "engine/base/switches.h"
#include "engine/physics/world.h"
#include "engine/tree/tree.h"
#include "src/prizes/album_sets.h"
#include "src/prizes/things/things.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/pusher_spot.h"
#include "src/pusher/rules/surprises/surprise_clock.h"

#include <limits>

TableDresser* TableDresser::current = nullptr;

namespace {

constexpr double PART_BOUNCE = 0.05;
constexpr double HIT_SPEED = 1.5;
constexpr double MOVING_SPEED = 0.25;
constexpr double FASTEST_COIN = 40;  // units a second; none that falls or is shoved gets there
constexpr float RAISED = 0.2f;  // at a time, for things that find their place taken
constexpr const char* UNSAVED_MARK = "coin_field";

// Null without a dresser or without a look, so the rules run the same with no display.
MaterialRef look_of(Id look) { return TableDresser::current && !look.empty() ? TableDresser::current->material(look) : nullptr; }

// The z size of a wall and its place along z follow where it ends.
void stretch_box(Body& body, MeshNode* mesh, double back_z, double end_z) {
	// Walls keep their back end and move only the front one: from -9.2 to 3.2 the depth is 12.4
	// and the centre lands at -9.2 + 6.2 = -3. The shape, the mesh and the position must change
	// together, or coins would hit a wall that isn't where it is drawn.
	double depth = end_z - back_z;
	const ShapeRef& box = body.shapes().front().shape;
	Vec3 size = box->size();
	size.z = depth;
	box->set_size(size);
	if (mesh) mesh->set_mesh(Mesh::box(size));
	Vec3 at = body.position();
	at.z = back_z + depth / 2;
	body.set_position(at);
}

}  // namespace

// ---- building

Table::Table(std::string name) : Spatial(std::move(name)) {}
// Defined here because the header only forward-declares SurpriseClock, and a unique_ptr can't
// destroy an incomplete type.
Table::~Table() = default;

// Overwrites the public measures with the machine's own, so a set_layout call counts only after
// this. The clock and the coin holder stand before the machine builds, and the dresser comes last
// because it needs finished parts.
void Table::enter() {
	Spatial::enter();
	if (!layout) layout = Machines::make(Machines::DEFAULT);
	wall_end_z = layout->wall_end_z;
	drop_half_width = layout->drop_half_width;
	pusher_travel = layout->pusher_travel;
	pusher_period = layout->pusher_period;
	bed_half_width_ = layout->bed_half_width;
	front_z_ = layout->front_z;
	fall_y_ = layout->fall_y;
	play_from_z_ = layout->play_from_z;
	drop_height_ = layout->drop_height;
	drop_z_ = layout->drop_z;
	wants_contacts_ = layout->wants_contacts;
	// A machine may ask for fewer coins than MAX_COINS, but not for more.
	max_coins_ = std::min(layout->max_coins, MAX_COINS);
	surprises = std::make_unique<SurpriseClock>(*this);
	PhysicsWorld::of(*tree()).set_top_speed(FASTEST_COIN);
	Spatial& holder = make<Spatial>("Coins");
	holder.set_smooth(Smooth::OFF);
	holder_ = holder;
	layout->build(*this);
	if (TableDresser::current) TableDresser::current->dress(*this);
}

// The top speed belongs to the physics world and not to this table, so it is lifted again while
// the tree can still be reached.
void Table::leave() {
	PhysicsWorld::of(*tree()).set_top_speed(std::numeric_limits<double>::infinity());
	surprises->stop();
	Spatial::leave();
}

StaticBody& Table::add_box(const std::string& name, const Vec3& size, const Vec3& at, Id look, double friction) {
	MeshRef mesh = look.empty() ? nullptr : Mesh::box(size);
	return static_cast<StaticBody&>(add_body(name, std::make_unique<StaticBody>(), Shape::box(size), mesh, at, look, friction));
}

// Gives a body its place, material and shape before it enters the tree. The table owns it from
// then on, and the returned reference is to that same body, which is why add_box and add_pusher
// can cast it back to the type they made.
Body& Table::add_body(const std::string& name, std::unique_ptr<Body> body, const ShapeRef& shape, const MeshRef& mesh, const Vec3& at,
                      Id look, double friction) {
	body->set_name(name);
	body->set_position(at);
	body->set_material(physics_material(friction, PART_BOUNCE));
	body->add_shape(shape);
	if (mesh && has_display()) body->make<MeshNode>("Mesh", mesh, look_of(look));
	return add(std::move(body));
}

MovedBody& Table::add_pusher(const std::string& name, const Vec3& size, const Vec3& at, double travel, double period, Id look,
                             double friction, double lag) {
	Drive drive;
	drive.depth = size.z;
	drive.front_min_z = at.z + size.z / 2;
	// The shares tie this pusher to the machine's main measures, so that set_layout can scale
	// several at once. With a machine travel of 2, a pusher that travels 1 has a share of 0.5, and
	// a new travel of 3 gives it 1.5. The lag comes in as a part of the period and is kept in
	// seconds.
	drive.travel = drive.stroke = travel;
	drive.period = period;
	drive.travel_share = layout->pusher_travel > 0 ? travel / layout->pusher_travel : 1;
	drive.period_share = period / layout->pusher_period;
	drive.lag = lag * period;

	// Pushers are matched to the saved drives by the order in which they are built. Starting at
	// the saved place keeps a resumed pusher from first standing at its back position; the rest of
	// its drive is filled in by restore_spot.
	Vec3 from = at;
	if (pushers.size() < spot_drives.size())
		if (const double* sent = spot_drives[pushers.size()]["sent_z"].as<double>()) from.z = static_cast<float>(*sent);
	drive.sent_z = from.z;

	MeshRef mesh = look.empty() ? nullptr : Mesh::box(size);
	auto& body = static_cast<MovedBody&>(add_body(name, std::make_unique<MovedBody>(), Shape::box(size), mesh, from, look, friction));
	body.set_smooth(Smooth::ON);
	drive.body = body;
	pushers.push_back(drive);
	return body;
}

StaticBody& Table::add_glass(const std::string& name, const Vec2& size, double x, double y, double back_z, double end_z, Id look,
                             double friction) {
	StaticBody& wall = add_box(name, Vec3(size.x, size.y, end_z - back_z), Vec3(x, y, (back_z + end_z) / 2), look, friction);
	// The back end is kept because set_layout moves only the front one. The mesh is null for a
	// pane without a look or display, and stretch_box allows for that.
	glass_.push_back({wall, wall.child_of_kind<MeshNode>(), back_z});
	return wall;
}

void Table::set_layout(double wall_end, double half_width, double travel, double period) {
	wall_end_z = wall_end;
	drop_half_width = half_width;
	pusher_travel = travel;
	pusher_period = period;
	for (Drive& drive : pushers) {
		drive.travel = travel * drive.travel_share;
		drive.period = period * drive.period_share;
		// A new stroke takes hold at once only while the pusher waits or stands at the back, where
		// its place doesn't depend on the stroke. Otherwise move_pusher takes it over when the
		// phase wraps; changing it halfway out would make the pusher jump and fling the coins.
		if (drive.lag > 0 || std::abs(drive.phase) < 1e-9) drive.stroke = drive.travel;
	}
	for (const Glass& glass : glass_) stretch_box(*glass.body, glass.mesh.get(), glass.back_z, wall_end);
	layout_changed();
}

// ---- coins

void Table::start_fresh() { layout->lay_fresh(*this); }

Coin& Table::add_coin(std::unique_ptr<Coin> made) {
	Coin& coin = *made;
	coins.push_back(coin);
	// Only prizes without a number get the next one. A restored prize brings its own, which is how
	// take_out can still find it.
	if (coin.kind == Coin::PRIZE && coin.piece == 0) coin.piece = ++pieces_;
	// Coins that arrive while the table leans need the same force as those that set_lean found
	// there.
	if (lean_ != Vec3(0, 0, 0)) coin.set_constant_force(lean_ * coin.mass());
	coin.touched.connect(*this, [this, &coin](Body& other) { touched(coin, other); });
	holder_->add(std::move(made));
	if (TableDresser::current) TableDresser::current->coin_added(*this, coin);
	return coin;
}

// It falls no more, and goes as those do that fell.
void Table::take_out(int piece) {
	for (const Ref<Coin>& coin : coins) {
		if (coin->piece != piece || coin->fate != Coin::ON_TABLE) continue;
		// Setting the fate here keeps judge from emitting coin_collected a second time. The new
		// place lies below KILL_Y, so the next judge only removes and frees the coin.
		coin->fate = Coin::WON;
		coin->set_position(Vec3(0, KILL_Y - 1, 0));
	}
}

// Only a coin's first touch counts as its landing. It is queued and not handled on the spot, since
// landing can add and free coins; handle_landings does that during the tick.
void Table::touched(Coin& coin, Body& other) {
	if (coin.landed_tick < 0) {
		coin.landed_tick = tick_;
		landed_.push_back(coin);
	}
	// The speed that judge noted in the last tick is used, because the contact may already have
	// slowed the coin.
	if (coin.prev_speed > HIT_SPEED) coin_hit(coin, coin.prev_speed);
	if (wants_contacts_) layout->contact(*this, coin, other);
}

Coin& Table::drop_coin(double x, Coin::Kind kind, bool magnet) {
	int thing = Things::NONE;
	if (kind == Coin::PRIZE && !Things::drawable().empty()) {
		// Both draws are always made, so that the ones after them stay the same.
		double roll = rng.real();
		int drawn = Things::drawable()[rng.bits() % Things::drawable().size()];
		if (roll < THING_CHANCE && things_on_table() < MAX_THINGS) thing = drawn;
	}
	double size = thing == Things::NONE ? 0 : Things::size_on(thing, layout->max_prize_size);
	return drop(Coin::create(kind, thing, size), x, magnet);
}

Coin& Table::drop_thing(double x, int thing) {
	return drop(Coin::create(Coin::PRIZE, thing, Things::size_on(thing, layout->max_prize_size)), x, false);
}

// Its top where a coin's would be, and clear of the walls and the scraper.
Vec3 Table::beside_walls(const Coin& thing, const Basis& turn, Vec3 at) const {
	auto reach = [&](const Vec3& axis) { return Things::reach(thing.thing, turn, thing.thing_size, axis); };
	// The farthest the centre may go toward one side. With a bed half width of 3.5 and a reach of
	// 1 that is 3.5 - 0.02 - 1 = 2.48. The two sides are measured apart because a turned thing
	// need not reach equally far both ways.
	auto aside = [&](int side) { return bed_half_width_ - 0.02 - reach(Vec3(side, 0, 0)); };
	at.x = static_cast<float>(clamped(layout->prize_drop_x(at.x), -aside(-1), aside(1)));
	// Lowers a tall thing by what it reaches above half a coin's thickness, so that its top
	// doesn't start higher than a coin's. Flatter ones aren't raised.
	at.y -= static_cast<float>(std::max(0.0, reach(Vec3(0, 1, 0)) - Coin::THICKNESS / 2));
	at.z = static_cast<float>(std::max<double>(at.z, play_from_z_ + reach(Vec3(0, 0, -1)) + 0.02));
	return at;
}

// What begins inside something else hooks into it or flies off. So where a heap or a part of the machine stands where
// things begin, they begin above it, if there is room, and a long one turned so that it fits.
Transform Table::room_for(const Coin& thing, const Basis& turn, const Vec3& at) const {
	PhysicsWorld& physics = PhysicsWorld::of(*tree());
	// Tries turns of 0, 45, 90 and 135 degrees about the vertical, each from the usual height up
	// to the ceiling in steps of RAISED. The margins to the walls are worked out anew for each
	// turn, since the reach changes with it.
	for (double yaw : {0.0, 0.25, 0.5, 0.75}) {
		Transform place{turned(Vec3(0, yaw * PI, 0)) * turn, at};
		place.origin = beside_walls(thing, place.basis, at);
		for (; place.origin.y < layout->ceiling; place.origin.y += RAISED) {
			auto is_free = [&](const Body::Part& part) { return physics.bodies_at(*part.shape, place * part.at).empty(); };
			if (std::ranges::all_of(thing.shapes(), is_free)) return place;
		}
	}
	// Nothing was free, so it begins at the usual place even though something is there: a drop
	// always yields a thing.
	return {turn, beside_walls(thing, turn, at)};
}

// Seven draws, whatever falls.
Coin& Table::drop(std::unique_ptr<Coin> coin, double x, bool magnet) {
	// All draws are made before the magnet branch, though a magnet coin uses only turn_y, so that
	// the choice of coin doesn't shift later chance. Each has its own variable because C++ leaves
	// the order in which function arguments are evaluated open.
	double aim = clamped(x, -drop_half_width, drop_half_width);
	double jitter_x = rng.real(-0.04, 0.04), jitter_z = rng.real(-0.12, 0.12);
	double turn_x = rng.real(-0.3, 0.3), turn_y = rng.real(0, TAU), turn_z = rng.real(-0.3, 0.3);
	double spin_x = rng.real(-4, 4), spin_z = rng.real(-4, 4);

	if (magnet) {
		coin->magnet = true;
		coin->set_transform({turned(Vec3(0, turn_y, 0)), Vec3(aim, drop_height_, drop_z_)});
		// With turning, x and z locked it can only come straight down at the aimed place. The lock
		// also tells land that this is a magnet coin still in the air.
		coin->lock(Coin::TURN | Coin::X | Coin::Z);
		coin->set_material(Coin::magnet_physics());
		return add_coin(std::move(coin));
	}

	const Basis turn = turned(Vec3(turn_x, turn_y, turn_z));
	const Vec3 at(aim + jitter_x, drop_height_, drop_z_ + jitter_z);
	coin->set_transform(coin->thing == Things::NONE ? Transform(turn, at) : room_for(*coin, turn, at));
	coin->set_spin(Vec3(spin_x, 0, spin_z));
	return add_coin(std::move(coin));
}

// Measures how full the table is, not how many coins it has: a big coin counts 1.36 * 1.36, about
// 1.85. Coins that fell count too until judge frees them.
double Table::pile() const {
	double pile = 0;
	for (const Ref<Coin>& coin : coins) pile += coin->kind == Coin::BIG ? BIG_PILE : 1;
	return pile;
}

int Table::coins_on_table() const {
	return static_cast<int>(std::ranges::count_if(coins, [](const Ref<Coin>& coin) { return coin->fate == Coin::ON_TABLE; }));
}

int Table::things_on_table() const {
	return static_cast<int>(std::ranges::count_if(
		coins, [](const Ref<Coin>& coin) { return coin->fate == Coin::ON_TABLE && coin->thing != Things::NONE; }));
}

void Table::jolt(double strength) {
	for (const Ref<Coin>& coin : coins) {
		if (coin->fate != Coin::ON_TABLE) continue;
		double aside = rng.real(-0.5, 0.5);
		coin->wake();
		// Scaling by mass gives heavy and light coins the same change of speed. At strength 1.5
		// that is 1.65 up and 3.9 toward the player, with up to 0.75 to either side.
		coin->apply_impulse(Vec3(aside, 1.1, 2.6) * (strength * coin->mass()));
	}
	jolted(strength);
}

void Table::shock() {
	constexpr double JOLT = 1.5, GAP = 1;  // seconds, least between two of these
	if (tick_ < calm_until_) return;
	// Counted in ticks, so it follows game time: at 60 ticks a second, a shock at tick 100 mutes
	// others through tick 159, and tick 160 may jolt again.
	calm_until_ = tick_ + to_int(GAP * tree()->ticks_per_second());
	jolt(JOLT);
}

// ---- the tick

double Table::pusher_front_z(double time, double travel, double period, double front_min) {
	// A cosine ease that stands still at both ends. With a travel of 2 and a back position of -3,
	// the front is at -3 at the start, -2 after a quarter period and -1 after half, then comes
	// back the same way.
	return front_min + travel * (0.5 - 0.5 * std::cos(TAU * time / period));
}

// The order matters. The count goes up first, so coins touched since the last tick carry tick_ -
// 1, which is what land looks for. Landings come before act so that a new lodestone pulls in the
// same tick, and judge comes last to note the speeds that touched will need.
void Table::tick(double delta) {
	++tick_;
	for (Drive& drive : pushers) move_pusher(drive, delta);
	layout->tick(*this);
	surprises->tick(delta);
	handle_landings();
	act();
	judge();
}

void Table::move_pusher(Drive& drive, double delta) {
	if (drive.lag > 0) {
		drive.lag -= delta;
		drive.stroke = drive.travel;
	} else {
		double before = drive.phase;
		drive.phase = std::fmod(drive.phase + delta / drive.period, 1.0);
		// A smaller phase means that it wrapped and the pusher is at the back, where a waiting
		// stroke can be taken over without a jump.
		if (drive.phase < before) drive.stroke = drive.travel;
	}
	// The formula gives the front face, but a body is placed by its centre, hence the half depth.
	drive.sent_z = pusher_front_z(drive.phase * drive.period, drive.stroke, drive.period, drive.front_min_z) - drive.depth / 2;
	Transform next = drive.body->transform();
	next.origin.z = static_cast<float>(drive.sent_z);
	drive.body->move_to_next(global_transform() * next);
}

// Gives every coin that left the table its fate, once, and frees those that fell far enough.
void Table::judge() {
	moving_ = false;
	// Goes backward so that erasing one coin doesn't skip another, and coins added by a listener
	// aren't visited in this pass.
	for (size_t i = coins.size(); i-- > 0;) {
		Ref<Coin> coin = coins[i];
		Vec3 at = coin->position();
		double speed = glm::length(coin->velocity());
		if (coin->fate == Coin::ON_TABLE && at.y < fall_y_) {
			// Only a fall beside the bed and behind its front edge is a loss. With a half width of
			// 3.5 and a front at 5.5, a coin at x 3.8 is lost at z 2 but won at z 6.
			bool off_the_side = std::abs(at.x) > bed_half_width_ && at.z < front_z_;
			coin->fate = off_the_side ? Coin::LOST : Coin::WON;
			(off_the_side ? coin_lost : coin_collected).emit(*coin);
		} else if (coin->fate == Coin::ON_TABLE) {
			coin->prev_speed = speed;
			if (coin->prev_speed > MOVING_SPEED && at.z > play_from_z_ && !coin->asleep()) moving_ = true;
		} else if (at.y < KILL_Y) {
			coins.erase(coins.begin() + static_cast<long>(i));
			coin->free_now();
		}
	}
}

// ---- the resumed table

Table::SpotIndex Table::spot_index() const {
	// Numbers the coins on the table 0, 1, 2 in list order. spot_state writes its records in that
	// same order, so take the index and the state with no change to the coins in between, or the
	// numbers point at the wrong records.
	SpotIndex index;
	for (const Ref<Coin>& coin : coins)
		if (coin->fate == Coin::ON_TABLE) index.emplace(coin.get(), static_cast<int>(index.size()));
	return index;
}

namespace {

// Also serves coin_readable as the pattern of which kind of value belongs to each key, so a new
// key here is checked there too. Marks that hold anything but a flag, number or text are dropped.
Map coin_record(const Coin& coin) {
	Map marks;
	for (const auto& [name, value] : coin.marks()) {
		bool simple = value.is(Value::FLAG) || value.is_number() || value.is_text();
		if (simple && name.text() != UNSAVED_MARK) marks.set(name, value);
	}
	return {{"kind", int(coin.kind)},
	        {"thing", coin.thing},
	        {"piece", coin.piece},
	        {"size", coin.thing_size},
	        {"magnet", coin.magnet},
	        {"value", coin.value},
	        {"xf", coin.transform()},
	        {"lv", coin.velocity()},
	        {"av", coin.spin()},
	        {"sleep", coin.asleep()},
	        {"landed", coin.landed_tick},
	        {"group", coin.split_group},
	        {"prev", coin.prev_speed},
	        {"lock", List{coin.locked(Coin::TURN), coin.locked(Coin::X), coin.locked(Coin::Z)}},
	        {"grip", coin.material() == Coin::magnet_physics()},
	        {"adamp", coin.angular_damping()},
	        {"ldamp", coin.linear_damping()},
	        {"grav", coin.gravity_scale()},
	        {"mask", int64_t(coin.mask())},
	        {"layer", int64_t(coin.layer())},
	        {"meta", marks}};
}

// Within reach of a table, so that the physics can go on from there.
bool within(const Vec3& v, float most) { return std::abs(v.x) < most && std::abs(v.y) < most && std::abs(v.z) < most; }

// Accepts only a rotation: axes of length 1 and a determinant near 1, which rules out skewed and
// mirrored ones. The comparisons are written so that a NaN fails them.
bool is_turn(const Basis& basis) {
	for (int i = 0; i < 3; ++i)
		if (!(std::abs(glm::length(basis[i]) - 1) < 0.01f)) return false;
	return glm::determinant(basis) > 0.99f;
}

bool coin_readable(const Map& record) {
	static const Map SAMPLE = coin_record(*Coin::create());
	constexpr float FARTHEST = 10000, FASTEST = 1000;  // older records know no top speed
	constexpr int64_t DEAREST = 1000;
	if (!PusherSpot::same_kinds(record, SAMPLE)) return false;
	auto between = [&](const char* key, int64_t from, int64_t to) { return PusherSpot::between(record, key, from, to); };
	if (!record.has("kind") || !between("kind", Coin::GOLD, Coin::SHARD) || !between("value", 0, DEAREST)) return false;
	// By their names alone: the catalogue takes a while, and a loading card may wait for this.
	const int64_t things = std::ssize(AlbumSets::object_ids());
	if (!between("thing", Things::NONE, things - 1) || !between("landed", -1, PusherSpot::MOST)) return false;
	if (!between("piece", 0, PusherSpot::MOST)) return false;
	const Transform* at = record.get("xf").as<Transform>();
	const Vec3 *speed = record.get("lv").as<Vec3>(), *spin = record.get("av").as<Vec3>();
	if (!at || !speed || !spin || !is_turn(at->basis)) return false;
	if (!within(at->origin, FARTHEST) || !within(*speed, FASTEST) || !within(*spin, FASTEST)) return false;
	for (const char* key : {"size", "prev", "adamp", "ldamp", "grav"})
		if (double number = record.get(key).real(); !(number >= 0 && number < FASTEST)) return false;
	return true;
}

// Relies on coin_readable having accepted the record, since the transform is dereferenced
// unchecked. Speed, spin and sleep are left to restore_spot, which sets them once the coin is on
// the table.
std::unique_ptr<Coin> coin_from(const Map& record) {
	auto coin = Coin::create(static_cast<Coin::Kind>(record.get("kind").whole()), static_cast<int>(record.get("thing").whole(Things::NONE)),
	                         record.get("size").real());
	coin->piece = static_cast<int>(record.get("piece").whole());
	coin->magnet = record.get("magnet").flag();
	coin->value = static_cast<int>(record.get("value").whole(coin->value));
	coin->set_transform(*record.get("xf").as<Transform>());
	coin->landed_tick = record.get("landed").whole(-1);
	coin->split_group = static_cast<int>(record.get("group").whole());
	coin->prev_speed = record.get("prev").real();
	const List& locks = record.get("lock").list();
	constexpr Coin::Lock AXES[] = {Coin::TURN, Coin::X, Coin::Z};
	for (size_t i = 0; i < std::min(locks.size(), std::size(AXES)); ++i) coin->lock(AXES[i], locks[i].flag());
	if (record.get("grip").flag()) coin->set_material(Coin::magnet_physics());
	coin->set_damping(record.get("ldamp").real(), record.get("adamp").real(Coin::own_damping()));
	coin->set_gravity_scale(record.get("grav").real(1));
	coin->set_mask(static_cast<uint32_t>(record.get("mask").whole(coin->mask())));
	coin->set_layer(static_cast<uint32_t>(record.get("layer").whole(coin->layer())));
	coin->marks() = record.get("meta").map();
	return coin;
}

List indices_of(const std::vector<Ref<Coin>>& coins, const Table::SpotIndex& index) {
	List places;
	for (const Ref<Coin>& coin : coins)
		if (auto at = index.find(coin.get()); at != index.end()) places.push_back(at->second);
	return places;
}

// Turns saved places back into coins; a place that isn't a number or lies outside the list is
// skipped.
std::vector<Ref<Coin>> coins_at(const Value& indices, const std::vector<Ref<Coin>>& coins) {
	std::vector<Ref<Coin>> found;
	for (const Value& place : indices.list())
		if (int64_t i = place.whole(-1); i >= 0 && i < static_cast<int64_t>(coins.size())) found.push_back(coins[i]);
	return found;
}

}  // namespace

Map Table::spot_state(const SpotIndex& index) const {
	List coin_records, drives;
	for (const Ref<Coin>& coin : coins)
		if (index.contains(coin.get())) coin_records.push_back(coin_record(*coin));
	for (const Drive& drive : pushers) drives.push_back(Fields::save(drive));
	return {{"coins", std::move(coin_records)},
	        {"drives", std::move(drives)},
	        {"tick", tick_},
	        {"splits", splits_},
	        {"pieces", pieces_},
	        {"moving", moving_},
	        {"landed", indices_of(landed_, index)},
	        {"acting", indices_of(acting_, index)},
	        {"gripping", indices_of(gripping_, index)},
	        {"dice", PusherSpot::dice(rng)},
	        {"layout", layout->spot_state(*this, index)}};
}

bool Table::readable(const Map& record, const MachineLayout& layout) {
	constexpr size_t MOST = 1000;  // coins: several times what any machine holds
	const List& coins = record.get("coins").list();
	if (coins.size() > MOST || !PusherSpot::is_dice(record.get("dice"))) return false;
	if (!PusherSpot::is_count(record.get("tick")) || !PusherSpot::is_count(record.get("splits"))) return false;
	if (!PusherSpot::is_count(record.get("pieces"))) return false;
	for (const Value& coin : coins)
		if (!coin_readable(coin.map())) return false;
	for (const Value& saved : record.get("drives").list()) {
		Drive drive;
		// The period must be above zero because move_pusher divides by it.
		if (!Fields::restore(drive, saved.map()) || !(drive.phase >= 0 && drive.phase <= 1 && drive.period > 0)) return false;
		for (double number : {drive.stroke, drive.travel, drive.period, drive.lag, drive.sent_z})
			if (!(std::abs(number) < 100)) return false;
	}
	return layout.readable(record.get("layout").map(), record.get("coins").list().size());
}

std::vector<Ref<Coin>> Table::restore_spot(const Map& record) {
	std::vector<Ref<Coin>> restored;
	// Set before the coins are added, so that a prize without a number gets one after those
	// already given out.
	pieces_ = static_cast<int>(record.get("pieces").whole());
	for (const Value& entry : record.get("coins").list()) {
		const Map& saved = entry.map();
		Coin& coin = add_coin(coin_from(saved));
		coin.set_velocity(*saved.get("lv").as<Vec3>());
		coin.set_spin(*saved.get("av").as<Vec3>());
		coin.set_asleep(saved.get("sleep").flag());
		restored.push_back(coin);
	}
	const List& drives = record.get("drives").list();
	for (size_t i = 0; i < std::min(drives.size(), pushers.size()); ++i) {
		Fields::restore(pushers[i], drives[i].map());
		Vec3 at = pushers[i].body->position();
		at.z = static_cast<float>(pushers[i].sent_z);
		pushers[i].body->set_position(at);
	}
	// The tick count comes back with the coins' landed_tick, so ages, and with them the pull of a
	// lodestone or the delay of a popper, go on where they stopped.
	tick_ = record.get("tick").whole();
	splits_ = static_cast<int>(record.get("splits").whole());
	moving_ = record.get("moving").flag();
	landed_ = coins_at(record.get("landed"), restored);
	acting_ = coins_at(record.get("acting"), restored);
	gripping_ = coins_at(record.get("gripping"), restored);
	// Set after the coins are in, so that draws made while adding them leave no trace.
	PusherSpot::set_dice(rng, record.get("dice"));
	layout->restore_spot(*this, record.get("layout").map(), restored);
	return restored;
}
