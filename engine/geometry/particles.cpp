/*
 * Throws a burst of bits and moves them frame by frame. `restart` rolls the start and motion of
 * each into `bits_`, `frame` steps them and removes those whose life is over, and both end in
 * `show`, which fills the instances. Once `bits_` is empty, `frame` does nothing.
 */
#include "engine/geometry/particles.h"

#include "engine/geometry/world.h"

Particles::Particles(std::string name, MeshRef mesh, MaterialRef material, Throw how)
	: Instances(std::move(name), std::move(mesh), std::move(material)), how(std::move(how)), random_(object_id()) {
	shadow = NO_SHADOW;
	set_smooth(Smooth::OFF);
	set_shown(0);
}

void Particles::restart() {
	auto between = [&](const Vec2& range) { return random_.real(range.x, range.y); };
	// A frame whose y axis is the direction.
	Vec3 along = normalized(how.direction);
	// The cross product needs an axis that isn't nearly parallel to the direction, hence the
	// second choice.
	Vec3 side = normalized(glm::cross(along, std::abs(along.x) < 0.9f ? Vec3(1, 0, 0) : Vec3(0, 0, 1)));
	Basis aimed(side, along, glm::cross(side, along));
	bits_.clear();
	for (int i = 0; i < how.count; ++i) {
		Bit bit;
		bit.position = how.box * Vec3(random_.real(-1, 1), random_.real(-1, 1), random_.real(-1, 1));
		double off = radians(how.spread) * random_.real(), around = random_.real(0, TAU);
		Vec3 to(std::sin(off) * std::cos(around), std::cos(off), std::sin(off) * std::sin(around));
		bit.velocity = aimed * to * between(how.speed);
		// A negative age is time still to wait. With a life of 0.5, a release of 0.4 and 10 bits,
		// bit 5 starts at -0.1.
		bit.age = -how.life * how.release * i / how.count;
		bit.damping = between(how.damping);
		bit.angle = radians(between(how.angle));
		bit.spin = radians(between(how.spin));
		bit.flips = how.flips == Vec2(0, 0) ? 0 : between(how.flips);
		bit.size = between(how.size);
		bit.color = random_.pick(how.colors);
		bits_.push_back(bit);
	}
	set_count(std::max(count(), how.count));
	show();
}

void Particles::frame(double delta) {
	if (!flying()) return;
	for (Bit& bit : bits_) {
		// At age -0.01, a frame of 0.016 moves the bit for 0.006 only.
		double flown = std::min(delta, bit.age + delta);  // since it was let go
		bit.age += delta;
		if (flown <= 0) continue;
		bit.velocity += how.gravity * flown;
		double speed = glm::length(bit.velocity);
		// Damping stops at zero speed, or it would throw the bit backwards.
		if (speed > 0) bit.velocity = bit.velocity * (std::max(speed - bit.damping * flown, 0.0) / speed);
		bit.position += bit.velocity * flown;
		bit.angle += bit.spin * flown;
	}
	std::erase_if(bits_, [&](const Bit& bit) { return bit.age >= how.life; });
	show();
}

double Particles::size_at(double share) const {
	const auto& curve = how.size_over_life;
	for (size_t i = 0; i < curve.size(); ++i) {
		// The points must rise in x. From (0, 1) to (1, 0), a share of 0.25 gives 0.75.
		if (share > curve[i].x) continue;
		return i == 0 ? curve[0].y : lerp(curve[i - 1].y, curve[i].y, (share - curve[i - 1].x) / (curve[i].x - curve[i - 1].x));
	}
	return curve.empty() ? 1 : curve.back().y;
}

void Particles::show() {
	World* world = World::of(*this);
	const Camera* camera = world ? world->camera() : nullptr;
	Basis facing(1.0f);
	// Transposing inverts an orthonormal basis, so this is the camera's turn as seen from the
	// node.
	if (camera) facing = glm::transpose(orthonormal(global_transform().basis)) * orthonormal(camera->global_transform().basis);
	int slot = 0;
	for (const Bit& bit : bits_) {
		// Waiting bits take no slot, which keeps the shown ones together at the front.
		if (bit.age < 0) continue;
		const double size = bit.size * size_at(bit.age / how.life), flipped = std::cos(TAU * bit.flips * bit.age);
		set_placement(slot, {scaled(facing * turned(Vec3(0, 0, 1), bit.angle), Vec3(size, size * flipped, size)), bit.position});
		set_color(slot++, bit.color);
	}
	set_shown(slot);
}
