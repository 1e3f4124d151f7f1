/*
 * Lifts one coin off the pile and sets it down at most 2.2 farther forward, by steering the real
 * body. start() picks the coin and both ends of the trip, carry_point() maps time to a place, and
 * tick() drives the coin toward that place between grab() and let_go(). The view flies the saucer
 * along the same carry_point(), so both agree. Whatever ends the ride must pass through let_go(),
 * which gives the coin its own gravity and damping back.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A saucer the size of a plate abducts one coin, thinks better of it, and puts it down nearer to the edge.
class TinyUfo : public SurpriseOf<TinyUfo> {
public:
	static constexpr double ARRIVE = 0.8, LIFT = 1.6, CARRY = 2.8, LOWER = 3.4, LEAVE = 4.2;  // seconds
	static constexpr double RIDE = 1.4;      // how high the coin is carried
	static constexpr double FORWARD = 2.2;   // how far
	static constexpr double EDGE_GAP = 1.1;
	static constexpr double STEER = 9.0;
	static constexpr double MAX_SPEED = 4.0;

	TinyUfo() : SurpriseOf("tiny_ufo", "TINY UFO", "They come in peace. They leave with exact change.", LEAVE + 0.8) {
		touches_physics = true;
		weight = 0.9;
	}

	Ref<Coin> target;
	Vec3 from{0, 0, 0}, to{0, 0, 0};
	// grabbed stays true after the release, so a coin is taken up once at most; carrying is true
	// only while its gravity and damping are borrowed.
	bool carrying = false, grabbed = false;
	double gravity = 1, damping = 0;  // the coin's own

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("target", target);
		visit("from", from);
		visit("to", to);
		visit("carrying", carrying);
		visit("_grabbed", grabbed);
		visit("_gravity", gravity, 0.0, 100.0);
		visit("_damp", damping, 0.0, 100.0);
	}

	std::map<std::string, std::string> art() const override {
		return {{"ufo", "A tin-toy flying saucer with a glass dome, a small green pilot and a ring of lamps."}};
	}

	void start() override {
		std::vector<Ref<Coin>> pool = SurpriseKit::bed_coins(*table, SurpriseKit::SIDE_GAP + 0.4);
		const Vec3 middle = SurpriseKit::bed_middle(*table);
		// Prefers coins behind the middle, which have more room to go forward; without this test a
		// pool with none there would be emptied.
		if (std::ranges::any_of(pool, [&](const Ref<Coin>& coin) { return coin->position().z < middle.z; }))
			std::erase_if(pool, [&](const Ref<Coin>& coin) { return coin->position().z >= middle.z; });
		target = SurpriseKit::picked(pool, rng);
		// With no coin to take, both ends are the middle of the bed and the saucer makes its visit
		// empty.
		from = to = target ? target->position() : middle;
		// A coin at 8 with the front at 10 would reach 10.2, so it is put down at 8.9.
		if (target) to.z = static_cast<float>(std::min(from.z + FORWARD, table->layout->front_z - EDGE_GAP));
	}

	// Where the coin hangs at a time: up, along, down.
	Vec3 carry_point(double time) const {
		const double top = std::max(from.y, to.y) + RIDE;
		if (time < LIFT) return {from.x, lerp(from.y, top, SurpriseKit::ramp(time, ARRIVE, LIFT)), from.z};
		// Stops 0.3 above the old height: from y 1 the coin rises to 2.4 and is lowered to 1.3.
		if (time >= CARRY) return {to.x, lerp(top, to.y + 0.3, SurpriseKit::ramp(time, CARRY, LOWER)), to.z};
		const Vec3 at = lerp(from, to, smoothstep(LIFT, CARRY, time));
		return {at.x, top, at.z};
	}
	bool holds() const { return target && target->fate == Coin::ON_TABLE; }

	void tick(double delta) override {
		Surprise::tick(delta);
		if (age >= ARRIVE && age < LOWER && !grabbed && holds()) grab();
		if (!carrying) return;
		if (!holds() || age >= LOWER) return let_go();
		Vec3 speed = (carry_point(age) - target->position()) * STEER;
		// Off by 0.2 gives a speed of 1.8; from about 0.44 on the cap of 4 holds, so a coin left
		// behind is not flung.
		if (const double fast = glm::length(speed); fast > MAX_SPEED) speed = speed * (MAX_SPEED / fast);
		target->set_velocity(speed);
		target->set_spin(target->spin() * 0.9);
	}

	void end() override { let_go(); }

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<UfoView>(*this); }

private:
	void grab() {
		grabbed = carrying = true;
		// Must be read before they are overwritten below, as let_go() hands back these values.
		gravity = target->gravity_scale();
		damping = target->linear_damping();
		target->set_gravity_scale(0);
		target->set_damping(2, target->angular_damping());
		target->wake();
	}
	void let_go() {
		// end() calls this even after tick() has released the coin; carrying keeps the second call
		// from touching it.
		if (carrying && target) {
			target->set_gravity_scale(gravity);
			target->set_damping(damping, target->angular_damping());
			if (holds()) target->set_velocity({0, 0, 0});
			target->wake();
		}
		carrying = false;
	}

	struct UfoView : SurpriseKit::ViewOf<TinyUfo> {
		using ViewOf::ViewOf;
		static constexpr double HOVER = 1.2;
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		MeshNode& beam = make<MeshNode>("Beam", Mesh::cylinder(0.12, 0.55, 1, 24, 1, false, false), beam_look());
		Light& glow = make<Light>("Glow");
		Spatial& saucer = add(SurpriseKit::piece_or_box(s, "ufo", 2.8, {0.6, 0.62, 0.68}, {1, 0.3, 1}));

		void show(double) override {
			Vec3 at = s.carry_point(clamped(s.age, ARRIVE, LOWER)) + Vec3(0, HOVER + 0.06 * std::sin(7 * s.age), 0);
			const double coming = std::pow(1 - SurpriseKit::ramp(s.age, 0, ARRIVE), 2.5), going = SurpriseKit::ramp(s.age, LOWER + 0.3, LOWER + 0.9);
			at += Vec3(-9, 6, -1) * coming + Vec3(9, 8, -1) * (going * going);
			const double seen = SurpriseKit::ramp(s.duration - s.age, 0, 0.3);
			SurpriseKit::place(saucer, at, 1, 0.35 * coming - 0.4 * going + 0.05 * std::sin(5 * s.age));
			SurpriseKit::fade(saucer, seen);
			shade.fall(table, at, 1.4, seen);
			shine(at);
		}

		void shine(const Vec3& from) {
			const double on = SurpriseKit::ramp(s.age, ARRIVE - 0.1, ARRIVE + 0.1) * SurpriseKit::ramp(LOWER + 0.2 - s.age, 0, 0.2);
			const Vec3 to = s.holds() ? s.target->position() : s.carry_point(s.age);
			// At least 0.3, or a coin level with the saucer would squash the beam to nothing, and
			// a higher one would turn it over.
			const double length = std::max(0.3, double(from.y - to.y));
			beam.set_transform({scaled(Basis(1.0f), Vec3(1, length, 1)), from - Vec3(0, length / 2, 0)});
			beam.set_opacity(on);
			glow.color = {0.55, 1.0, 0.6};
			glow.range = 3.5;
			glow.set_position(to + Vec3(0, 0.6, 0));
			glow.set_energy(2.4 * on);
		}

		static MaterialRef beam_look() {
			MaterialRef look = Material::unlit({0.55, 1.0, 0.6, 0.35}, Material::ADD);
			look->depth_test = false;
			look->two_sided = true;
			look->priority = SurpriseKit::PIECE_PRIORITY - 1;
			return look;
		}
	};
};
