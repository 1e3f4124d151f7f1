// A coin table under full load, against the stock solver's plain step on a table of its own:
// 240 coins, a moving pusher, a coin dropped every 1/30 s. "table" has them fall all over the
// table, "heap" all at the drop slot, where they pile up higher than any player could bring it.
// "prizes" has the prize objects with the costliest hulls in place of coins, as many as a table holds.

#include "engine/base/random.h"
#include "engine/physics/world.h"
#include "src/prizes/things/things.h"

#include <btBulletDynamicsCommon.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>

namespace {

constexpr int COINS = 240, THINGS = 70;  // `tools/trial prizes` had 69 on a table at once
// THICKNESS is a coin's full height, RADIUS half its width. GRAVITY goes to the stock world alone;
// the other keeps what its own world has.
constexpr double TICK = 1.0 / 60, RADIUS = 0.5, THICKNESS = 0.14, GRAVITY = 30;
constexpr double PUSHER_DEPTH = 6, TRAVEL = 2.0, PERIOD = 2.6;

struct Box {
	Vec3 size, at;
	double friction;
};
const Box STANDING[] = {
	{{7.4f, 1.0f, 14.7f}, {0, -0.5f, -1.85f}, 0.3},       // bed, up to z = 5.5
	{{0.3f, 6.0f, 14.7f}, {-3.65f, 3.0f, -1.85f}, 0.15},  // glass
	{{0.3f, 6.0f, 14.7f}, {3.65f, 3.0f, -1.85f}, 0.15},
	{{7.0f, 5.2f, 1.0f}, {0, 0.83f + 2.6f, -5.1f}, 0.2},  // scraper over the pusher
};
// Its top is at 0.8 and the scraper's lower edge at 3.43 - 2.6 = 0.83, so it slides through
// beneath with 0.03 to spare.
const Box PUSHER = {{6.96f, 0.8f, 6.0f}, {0, 0.4f, -6.0f}, 0.6};
// The centre's z, from -6 at tick 0 to -4 at tick 78, half of the 156 ticks in a period; the front
// edge runs from -3 to -1.
double pusher_z(int tick) { return -3 - PUSHER_DEPTH / 2 + TRAVEL * (0.5 - 0.5 * std::cos(TAU * tick * TICK / PERIOD)); }

// One and the same table for both solvers.
class Table {
public:
	explicit Table(bool heap) : heap_(heap) {}
	virtual ~Table() = default;
	virtual void move_pusher(double z) = 0;
	virtual void drop(const Transform& at) = 0;
	virtual void remove(size_t coin) = 0;
	virtual size_t coins() const = 0;
	virtual size_t most() const { return COINS; }
	virtual Transform coin(size_t index) const = 0;
	virtual void step() = 0;

	// Pusher, new coin and removals come before the clock starts, so last_msec holds the step
	// alone. Both kinds of table draw from the same seed, and what is drawn does not depend on
	// where coins went, so two tables with the same heap_ and most() get the same drops.
	void tick() {
		move_pusher(pusher_z(++ticks_));
		// 480 / 240 gives a drop every 2 ticks, and 480 / 70 one every 6 for the prizes, so either
		// table fills in about the same time.
		if (ticks_ % (2 * COINS / most()) == 0) drop({turned(Vec3(dice_.real(-0.3, 0.3), dice_.real(0, TAU), dice_.real(-0.3, 0.3))), next_place()});
		// Backwards, since remove moves the later coins down by one.
		for (size_t i = coins(); i-- > 0;)
			if (coin(i).origin.y < -0.6) remove(i);
		while (coins() > most()) remove(0);  // the oldest makes room
		auto start = std::chrono::steady_clock::now();
		step();
		last_msec = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
	}
	double pusher() const { return pusher_z(ticks_); }
	double last_msec = 0;

private:
	bool heap_;
	int ticks_ = 0;
	Random dice_{7};

	// Five lanes in turn, so that no coin appears inside the one before it.
	Vec3 next_place() {
		// Lanes are 1.3 apart and the scatter takes at most 0.2 off that, which leaves 1.1 between
		// the centres of neighbours, more than a coin's width of 1. A drop every 6 ticks visits
		// the lanes as 3, 1, 4, 2, 0.
		double x = (ticks_ / 2 % 5 - 2) * 1.3 + dice_.real(-0.1, 0.1);
		return {x, 4.2, heap_ ? -3.85 + dice_.real(-0.12, 0.12) : dice_.real(-3.85, 4.8)};
	}
};

// Bodies belong to the tree and coins_ just points at them, so a coin is freed and struck from
// coins_ together. The tree itself is not stepped; step drives its physics world directly.
class OurTable : public Table {
public:
	explicit OurTable(bool heap) : Table(heap), world_(PhysicsWorld::of(tree_)) {
		for (const Box& box : STANDING) add(std::make_unique<StaticBody>(), box);
		pusher_ = &static_cast<MovedBody&>(add(std::make_unique<MovedBody>(), PUSHER));
	}
	void move_pusher(double z) override { pusher_->move_to_next(Transform::at({0, PUSHER.at.y, z})); }
	void drop(const Transform& at) override {
		auto coin = std::make_unique<RigidBody>();
		shape(*coin);
		coin->set_damping(0.1, 0.4);
		coin->report_contacts(2);
		coin->set_transform(at);
		coins_.push_back(&tree_.root().add(std::move(coin)));
	}
	void remove(size_t coin) override {
		coins_[coin]->free_now();
		coins_.erase(coins_.begin() + coin);
	}
	size_t coins() const override { return coins_.size(); }
	Transform coin(size_t index) const override { return coins_[index]->transform(); }
	void step() override { world_.step(TICK); }

protected:
	virtual void shape(RigidBody& body) {
		body.add_shape(shape_);
		body.set_material(material_);
	}

private:
	Tree tree_;
	PhysicsWorld& world_;
	MovedBody* pusher_;
	std::vector<RigidBody*> coins_;
	ShapeRef shape_ = Shape::cylinder(RADIUS, THICKNESS);
	PhysicsMaterialRef material_ = physics_material(0.24, 0.12);

	Body& add(std::unique_ptr<Body> body, const Box& box) {
		body->add_shape(Shape::box(box.size));
		body->set_material(physics_material(box.friction, 0.05));
		body->set_transform(Transform::at(box.at));
		return tree_.root().add(std::move(body));
	}
};

// The stock library as it comes: its own cylinder contacts and its usual step.
class StockTable : public Table {
public:
	explicit StockTable(bool heap) : Table(heap) {
		world_.setGravity({0, -GRAVITY, 0});
		for (const Box& box : STANDING) add(box);
		pusher_ = add(PUSHER);
		// A kinematic body goes where its motion state says. Bullet stops asking once the body
		// sleeps, hence no deactivation.
		pusher_->setCollisionFlags(pusher_->getCollisionFlags() | btCollisionObject::CF_KINEMATIC_OBJECT);
		pusher_->setActivationState(DISABLE_DEACTIVATION);
		coin_.setMargin(0.01f);
		coin_.calculateLocalInertia(1, inertia_);
	}
	// The world holds plain pointers and is destroyed after the bodies, so they are taken out of
	// it first.
	~StockTable() override {
		while (!coins_.empty()) remove(coins_.size() - 1);
		for (auto& body : standing_) world_.removeRigidBody(body.get());
	}
	void move_pusher(double z) override {
		btTransform to;
		to.setIdentity();
		to.setOrigin({0, PUSHER.at.y, btScalar(z)});
		// Set on the motion state and not on the body, so that Bullet works out the pusher's speed
		// from the way it has moved.
		pusher_->getMotionState()->setWorldTransform(to);
	}
	void drop(const Transform& at) override {
		const Basis& m = at.basis;
		// Basis holds columns and btMatrix3x3 takes rows, so the first row is the x of all three
		// columns; coin() turns it back.
		btMatrix3x3 turn(m[0].x, m[1].x, m[2].x, m[0].y, m[1].y, m[2].y, m[0].z, m[1].z, m[2].z);
		btTransform to(turn, {at.origin.x, at.origin.y, at.origin.z});
		btRigidBody::btRigidBodyConstructionInfo info(1, nullptr, &coin_, inertia_);
		info.m_startWorldTransform = to;
		info.m_friction = 0.24f;
		info.m_restitution = 0.12f;
		info.m_linearDamping = 0.1f;
		info.m_angularDamping = 0.4f;
		coins_.push_back(std::make_unique<btRigidBody>(info));
		world_.addRigidBody(coins_.back().get());
	}
	void remove(size_t coin) override {
		world_.removeRigidBody(coins_[coin].get());
		coins_.erase(coins_.begin() + coin);
	}
	size_t coins() const override { return coins_.size(); }
	Transform coin(size_t index) const override {
		const btTransform& t = coins_[index]->getWorldTransform();
		auto column = [&](int i) { return Vec3(t.getBasis()[0][i], t.getBasis()[1][i], t.getBasis()[2][i]); };
		return {Basis(column(0), column(1), column(2)), {t.getOrigin().x(), t.getOrigin().y(), t.getOrigin().z()}};
	}
	// A fixed step as long as the time passed: each call makes one step, with nothing left over.
	void step() override { world_.stepSimulation(TICK, 1, TICK); }

private:
	btDefaultCollisionConfiguration configuration_;
	btCollisionDispatcher dispatcher_{&configuration_};
	btDbvtBroadphase broadphase_;
	btSequentialImpulseConstraintSolver solver_;
	btDiscreteDynamicsWorld world_{&dispatcher_, &broadphase_, &solver_, &configuration_};
	std::vector<std::unique_ptr<btBoxShape>> shapes_;
	std::vector<std::unique_ptr<btDefaultMotionState>> places_;
	std::vector<std::unique_ptr<btRigidBody>> standing_, coins_;
	btCylinderShape coin_{{RADIUS, THICKNESS / 2, RADIUS}};
	btVector3 inertia_;
	btRigidBody* pusher_;

	btRigidBody* add(const Box& box) {
		btTransform to;
		to.setIdentity();
		to.setOrigin({box.at.x, box.at.y, box.at.z});
		shapes_.push_back(std::make_unique<btBoxShape>(btVector3(box.size.x, box.size.y, box.size.z) / 2));
		places_.push_back(std::make_unique<btDefaultMotionState>(to));
		btRigidBody::btRigidBodyConstructionInfo info(0, places_.back().get(), shapes_.back().get());
		info.m_friction = static_cast<btScalar>(box.friction);
		info.m_restitution = 0.05f;
		standing_.push_back(std::make_unique<btRigidBody>(info));
		world_.addRigidBody(standing_.back().get());
		return standing_.back().get();
	}
};

// How deep two solids are in each other: the shortest way to part them, searched over all
// directions. Slow and simple, and no kin of what the solvers use.
using Wide = glm::dvec3;
struct Coin {
	Wide at, axis;
	explicit Coin(const Transform& t) : at(t.origin), axis(t.basis[1]) {}
	// How far the coin extends along n, which has to be of length 1: 0.07 beyond the centre along
	// the axis, 0.5 across it. max keeps rounding from putting a negative number under the root.
	double reach(const Wide& n) const {
		double up = glm::dot(axis, n);
		return glm::dot(at, n) + THICKNESS / 2 * std::abs(up) + RADIUS * std::sqrt(std::max(0.0, 1 - up * up));
	}
};
struct Block {
	Wide at, half;
	double reach(const Wide& n) const { return glm::dot(at, n) + glm::dot(half, glm::abs(n)); }
};
// The overlap along a direction is how far the two would have to move along it to part; a
// direction without overlap proves them apart and gives 0. The least one found is then refined by
// small turns. Two flat coins with centres 0.1 apart in height give 0.07 + 0.07 - 0.1 = 0.04.
template <class A, class B>
double depth(const A& a, const B& b, std::vector<Wide> tries) {
	for (int x = -1; x <= 1; ++x)
		for (int y = -1; y <= 1; ++y)
			for (int z = -1; z <= 1; ++z)
				if (x || y || z) tries.push_back(Wide(x, y, z));
	auto overlap = [&](const Wide& n) { return a.reach(n) + b.reach(-n); };
	double least = 1e9;
	Wide best;
	for (Wide n : tries) {
		// The caller's level is null for coins exactly above each other, and normalizing that
		// would give NaN.
		if (glm::length(n) < 1e-9) continue;
		n = glm::normalize(n);
		for (const Wide& side : {n, -n}) {
			double by = overlap(side);
			if (by <= 0) return 0;
			if (by < least) {
				least = by;
				best = side;
			}
		}
	}
	// Tries four turns about best, goes on while one helps and halves the stride when none does.
	// The gain of 1e-9 that is asked for keeps rounding from holding the loop forever.
	for (double stride = 0.2; stride > 1e-5; stride /= 2)
		for (bool better = true; better;) {
			better = false;
			Wide u = glm::normalize(glm::cross(best, std::abs(best.x) < 0.5 ? Wide(1, 0, 0) : Wide(0, 1, 0)));
			Wide v = glm::cross(best, u);
			for (const Wide& by : {u, -u, v, -v}) {
				Wide n = glm::normalize(best + by * stride);
				double overlapping = overlap(n);
				if (overlapping <= 0) return 0;
				if (overlapping < least - 1e-9) {
					least = overlapping;
					best = n;
					better = true;
				}
			}
		}
	return least;
}

struct Depths {
	std::vector<double> coins, bed;

	void measure(const Table& table) {
		std::vector<Coin> all;
		for (size_t i = 0; i < table.coins(); ++i) all.emplace_back(table.coin(i));
		Block bed_block{STANDING[0].at, Wide(STANDING[0].size) / 2.0};
		Block pusher{{0, PUSHER.at.y, table.pusher()}, Wide(PUSHER.size) / 2.0};
		for (size_t i = 0; i < all.size(); ++i) {
			for (size_t k = i + 1; k < all.size(); ++k) {
				Wide way = all[k].at - all[i].at;
				Wide level = way - all[i].axis * glm::dot(way, all[i].axis);
				// Coins 1.14 or more apart cannot touch: no point is farther than about 0.505 from
				// its coin's centre.
				if (glm::length(way) < 2 * RADIUS + THICKNESS) note(coins, depth(all[i], all[k], {all[i].axis, all[k].axis, way, level}));
			}
			for (const Block& block : {bed_block, pusher}) note(bed, depth(all[i], block, {all[i].axis}));
		}
	}
	static void note(std::vector<double>& list, double depth) {
		if (depth > 0) list.push_back(depth);
	}
	// Rounds the place down: of 10 values, 0.95 takes index 8 of 0 to 9, and the median of an even
	// count is the lower middle one. An empty list gives 0.
	static double share(std::vector<double> list, double part) {
		if (list.empty()) return 0;
		std::sort(list.begin(), list.end());
		return list[static_cast<size_t>(part * static_cast<double>(list.size() - 1))];
	}
};

// Objects of several parts and many corners, in turn.
class ThingTable : public OurTable {
public:
	ThingTable() : OurTable(false) {
		for (int thing = 0; thing < Things::count(); ++thing) costly_.push_back(thing);
		// Most corners first, equals in their own order; shape goes round the ten that are kept.
		// There have to be ten, or resize fills up with thing 0.
		std::ranges::stable_sort(costly_, std::greater(), corners);
		costly_.resize(10);
	}
	size_t most() const override { return THINGS; }

protected:
	void shape(RigidBody& body) override {
		const int thing = costly_[next_++ % costly_.size()];
		body.set_mass(Things::mass_of(thing));
		body.set_material(Things::physics(thing));
		Things::add_colliders(body, thing);
	}

private:
	std::vector<int> costly_;
	size_t next_ = 0;

	static size_t corners(int thing) {
		size_t corners = 0;
		for (const ThingDef::Part& part : Things::def(thing)->parts()) corners += part.shape->points().size();
		return corners;
	}
};

double median(std::vector<double> v) { return Depths::share(std::move(v), 0.5); }

void measure(const char* name, bool heap) {
	constexpr int FILL = 10 * 60, MEASURED = 20 * 60;
	OurTable ours(heap);
	StockTable stock(heap);
	std::vector<double> our_msec, stock_msec;
	Depths our_depths, stock_depths;
	// Both tables tick by turns, so that a slow spell of the machine strikes both. 600 ticks bring
	// 300 drops before anything counts, and every 30th of the 1200 after that is measured for
	// depth: 40 times.
	for (int i = 0; i < FILL + MEASURED; ++i) {
		ours.tick();
		stock.tick();
		if (i < FILL) continue;
		our_msec.push_back(ours.last_msec);
		stock_msec.push_back(stock.last_msec);
		if (i % 30 == 0) {
			our_depths.measure(ours);
			stock_depths.measure(stock);
		}
	}
	auto print = [&](const char* what, double value) { std::printf("%s.%s: %.4f\n", name, what, value); };
	print("tick_msec", median(our_msec));
	print("stock_tick_msec", median(stock_msec));
	print("tick_ratio", median(our_msec) / median(stock_msec));
	print("coin_depth_p95", Depths::share(our_depths.coins, 0.95));
	print("stock_coin_depth_p95", Depths::share(stock_depths.coins, 0.95));
	print("bed_depth_p95", Depths::share(our_depths.bed, 0.95));
	print("stock_bed_depth_p95", Depths::share(stock_depths.bed, 0.95));
}

void measure_prizes() {
	// Prizes drop every 6 ticks, so filling gets twice the time: 200 drops for 70 places.
	constexpr int FILL = 20 * 60, MEASURED = 20 * 60;
	OurTable coins(false);
	ThingTable things;
	std::vector<double> coin_msec, thing_msec;
	for (int i = 0; i < FILL + MEASURED; ++i) {
		coins.tick();
		things.tick();
		if (i < FILL) continue;
		coin_msec.push_back(coins.last_msec);
		thing_msec.push_back(things.last_msec);
	}
	std::printf("prizes.tick_msec: %.4f\nprizes.tick_to_coins: %.4f\n", median(thing_msec), median(thing_msec) / median(coin_msec));
}

}  // namespace

int main() {
	measure_prizes();
	measure("table", false);
	measure("heap", true);
}
