#include "engine/physics2d/world2d.h"

#include "engine/base/switches.h"

#include <box2d/box2d.h>

namespace {

// The solver wants sizes of about a metre.
constexpr float PIXELS = 100;
constexpr int SPEED_ROUNDS = 12, PLACE_ROUNDS = 8;

b2Vec2 metres(const Vec2& pixels) { return {pixels.x / PIXELS, pixels.y / PIXELS}; }
Vec2 pixels(const b2Vec2& metres) { return {metres.x * PIXELS, metres.y * PIXELS}; }

}  // namespace

struct Body2D::Core {
	Ref<World2D> world;
	b2Body* body = nullptr;
	float friction = 0.5f, bounce = 0;
	double mass = 1;
	b2Vec2 before{0, 0};  // the last step

	static Body2D& of(b2Body* body) { return *reinterpret_cast<Body2D*>(body->GetUserData().pointer); }

	// The library works the mass out from the shapes; only their proportions are wanted.
	void weigh() const {
		if (body->GetType() != b2_dynamicBody) return;
		body->ResetMassData();
		b2MassData data;
		body->GetMassData(&data);
		data.I *= static_cast<float>(mass) / data.mass;
		data.mass = static_cast<float>(mass);
		body->SetMassData(&data);
	}
	void add(const b2Shape& shape) const {
		body->CreateFixture(&shape, 1);
		weigh();
	}
};

struct World2D::Solver : b2ContactListener {
	b2World world{{0, 0}};
	std::vector<std::pair<Ref<Body2D>, Ref<Body2D>>> met;

	Solver() { world.SetContactListener(this); }

	static std::pair<Body2D&, Body2D&> bodies(b2Contact* contact) {
		return {Body2D::Core::of(contact->GetFixtureA()->GetBody()), Body2D::Core::of(contact->GetFixtureB()->GetBody())};
	}
	void BeginContact(b2Contact* contact) override {
		auto [a, b] = bodies(contact);
		met.emplace_back(a, b);
	}
	void PreSolve(b2Contact* contact, const b2Manifold*) override {
		auto [a, b] = bodies(contact);
		contact->SetFriction(std::min(a.core_->friction, b.core_->friction));
		contact->SetRestitution(std::min(a.core_->bounce + b.core_->bounce, 1.0f));
	}
};

World2D::World2D(std::string name) : Node(std::move(name)), solver_(std::make_unique<Solver>()) {}
World2D::~World2D() { expire(); }

double World2D::gravity() { return BuildSettings::get("physics2d/gravity").real(980.0); }

Map World2D::settings() {
	return {
		{"physics2d/solver", List{b2_version.major, b2_version.minor, b2_version.revision}},
		{"physics2d/gravity", gravity()},
		{"physics2d/pixels_per_metre", double(PIXELS)},
		{"physics2d/speed_rounds", SPEED_ROUNDS},
		{"physics2d/place_rounds", PLACE_ROUNDS},
		{"physics2d/threads", 1},
	};
}

void World2D::enter() { tree()->add(*this); }
void World2D::leave() { tree()->remove(*this); }

void World2D::step(double delta) {
	if (!running()) return;
	stepped_ = tree()->tick_number();
	for (b2Body* body = solver_->world.GetBodyList(); body; body = body->GetNext()) Body2D::Core::of(body).core_->before = body->GetPosition();
	solver_->world.SetGravity(metres({0, gravity()}));
	solver_->world.Step(static_cast<float>(delta), SPEED_ROUNDS, PLACE_ROUNDS);
	for (auto& [a, b] : std::exchange(solver_->met, {})) {
		if (a && b) a->touched.emit(*b);
		if (a && b) b->touched.emit(*a);
	}
}

Body2D::Body2D(World2D& world, Kind kind, const Vec2& position, double angle) : core_(std::make_unique<Core>()) {
	b2BodyDef def;
	def.type = kind == FREE ? b2_dynamicBody : b2_staticBody;
	def.position = metres(position);
	def.angle = static_cast<float>(angle);
	def.userData.pointer = reinterpret_cast<uintptr_t>(this);
	core_->before = def.position;
	core_->world = world;
	core_->body = world.solver_->world.CreateBody(&def);
}

Body2D::~Body2D() {
	expire();
	if (core_->world) core_->world->solver_->world.DestroyBody(core_->body);
}

void Body2D::add_circle(double radius, const Vec2& at) {
	b2CircleShape circle;
	circle.m_radius = static_cast<float>(radius) / PIXELS;
	circle.m_p = metres(at);
	core_->add(circle);
}

void Body2D::add_box(const Vec2& size, const Vec2& at) {
	b2PolygonShape box;
	box.SetAsBox(size.x / 2 / PIXELS, size.y / 2 / PIXELS, metres(at), 0);
	core_->add(box);
}

void Body2D::set_surface(double friction, double bounce) {
	core_->friction = static_cast<float>(friction);
	core_->bounce = static_cast<float>(bounce);
}

void Body2D::set_place(const Vec2& position, double angle) {
	core_->body->SetTransform(metres(position), static_cast<float>(angle));
	core_->body->SetAwake(true);
	core_->before = core_->body->GetPosition();
}
Vec2 Body2D::position() const { return pixels(core_->body->GetPosition()); }
Vec2 Body2D::shown_position() const {
	const Tree* tree = core_->world->tree();
	return tree && core_->world->stepped_ == tree->tick_number() ? lerp(pixels(core_->before), position(), tree->tick_share()) : position();
}
double Body2D::angle() const { return core_->body->GetAngle(); }
void Body2D::set_velocity(const Vec2& velocity) { core_->body->SetLinearVelocity(metres(velocity)); }
void Body2D::set_spin(double spin) { core_->body->SetAngularVelocity(static_cast<float>(spin)); }
Vec2 Body2D::velocity() const { return pixels(core_->body->GetLinearVelocity()); }
double Body2D::spin() const { return core_->body->GetAngularVelocity(); }

void Body2D::set_mass(double mass) {
	core_->mass = mass;
	core_->weigh();
}
double Body2D::mass() const { return core_->mass; }
void Body2D::set_damping(double linear, double angular) {
	core_->body->SetLinearDamping(static_cast<float>(linear));
	core_->body->SetAngularDamping(static_cast<float>(angular));
}
void Body2D::set_gravity_scale(double scale) { core_->body->SetGravityScale(static_cast<float>(scale)); }
void Body2D::set_asleep(bool asleep) { core_->body->SetAwake(!asleep); }
bool Body2D::asleep() const { return !core_->body->IsAwake(); }

void Body2D::set_frozen(bool frozen) {
	core_->body->SetType(frozen ? b2_staticBody : b2_dynamicBody);
	core_->weigh();
}
bool Body2D::frozen() const { return core_->body->GetType() == b2_staticBody; }

std::vector<Ref<Body2D>> Body2D::touching() const {
	std::vector<Ref<Body2D>> found;
	for (const b2ContactEdge* edge = core_->body->GetContactList(); edge; edge = edge->next)
		if (edge->contact->IsTouching()) found.push_back(Core::of(edge->other));
	return found;
}
