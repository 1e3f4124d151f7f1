#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A bowling ball comes out from behind the pusher and ploughs through the pile toward the player.
class BowlingBall : public SurpriseOf<BowlingBall> {
public:
	static constexpr double RADIUS = 0.5;
	static constexpr double MASS = 5.0;
	static constexpr double SPEED = 3.6;
	static constexpr double MOST = 7.0;  // seconds

	BowlingBall() : SurpriseOf("bowling_ball", "BOWLING BALL", "Lane four would like it back.", MOST) {
		touches_physics = true;
		weight = 0.8;
	}

	Ref<RigidBody> ball;
	bool gone = false;
	double bottom = 0;
	double stuck = 0;  // seconds that the pile has held it up

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("ball", ball);
		visit("gone", gone);
		visit("_bottom", bottom);
		visit("stuck", stuck, 0.0, MOST);
	}

	std::map<std::string, std::string> art() const override {
		return {{"ball", "The skin of a purple marbled bowling ball, unrolled: three finger holes in its middle."}};
	}

	void start() override {
		const double room = std::max(0.0, table->layout->bed_half_width - SurpriseKit::SIDE_GAP - 0.9), floor = SurpriseKit::bed_y(*table);
		bottom = floor - 1;
		auto made = std::make_unique<RigidBody>("BowlingBall");
		made->set_mass(MASS);
		made->set_material(physics_material(0.4, 0.05));
		made->add_shape(Shape::ball(RADIUS));
		made->lock(RigidBody::X);
		made->set_position({rng.real(-room, room), floor + RADIUS + 0.7, SurpriseKit::reach_z(*table) + RADIUS + 0.1});
		made->set_velocity({0, 0, SPEED});
		ball = table->add(std::move(made));
	}

	void tick(double delta) override {
		Surprise::tick(delta);
		if (gone) return;
		if (!ball || ball->position().y < bottom || ball->position().z > table->layout->front_z + 2) {
			remove();
			duration = std::min(duration, age + 0.6);
		} else if (age > 0.6 && ball->velocity().z < 1.2) {
			constexpr double PUSH = 14, GROWS = 3;  // by its mass, and a second later by so much more
			// A thick pile holds it up; it won't have that for long.
			ball->wake();
			ball->apply_force({0, 0, PUSH * MASS * (1 + GROWS * stuck)});
			stuck += delta;
		}
	}

	void end() override { remove(); }

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<BallView>(*this); }
	static MaterialRef skin() { return std::make_shared<Material>("surprises/ball"); }

private:
	void remove() {
		gone = true;
		if (ball) ball->free_now();
	}

	// A real ball: it rolls, and coins hide what is behind them.
	struct BallView : SurpriseKit::ViewOf<BowlingBall> {
		using ViewOf::ViewOf;
		static constexpr double SEEN = 0.66;  // a little larger than it is
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		MeshNode& globe = make<MeshNode>("Ball", Mesh::sphere(SEEN, 40, 24), look(s));
		SurpriseKit::Falling falling;

		void show(double delta) override {
			const double seen = falling.follow(s.ball.get(), RADIUS, delta) * SurpriseKit::ramp(MOST - s.age, 0, 0.5);
			const Vec3& at = falling.at().origin;
			globe.set_transform({falling.at().basis, at + Vec3(0, SEEN - RADIUS, 0)});
			globe.set_opacity(seen);
			shade.fall(table, at - Vec3(0, RADIUS, 0), 1.8, seen);
		}

		static MaterialRef look(const BowlingBall& s) {
			MaterialRef look = skin();
			if (TextureRef picture = s.piece("ball")) look->set("picture", picture);
			return look;
		}
	};
};
