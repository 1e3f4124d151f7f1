#pragma once

#include "engine/geometry/drawn.h"
#include "engine/geometry/world.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"

// A coin that turns, faster with every tap: shows that text, touch and space work.
class Welcome : public Node {
public:
	Welcome() : Node("Welcome") {
		World& world = make<World>("World");
		world.air.background = Color(0.03, 0.02, 0.06);
		coin_ = &world.make<MeshNode>("Coin", Mesh::cylinder(1, 1, 0.25, 64), Material::plain(Color(1, 0.75, 0.2), 0.3, 0.6));
		Light& sun = world.make<Light>("Sun", Light::SUN);
		sun.set_angles({radians(-50), radians(30), 0});
		Camera& camera = world.make<Camera>("Camera");
		camera.set_position({0, 0, 8});

		Label& title = make<Label>("QUORVALE", TextStyle{.size = 120, .color = Color(1, 0.85, 0.4)}, "Title");
		title.set_align(Across::CENTER);
		title.fill_x();
		title.pin_y(0.12);
		Button& spin = make<Button>("SPIN", TextStyle{.size = 64}, "Spin");
		BoxStyle box{.fill = Color(0.5, 0.1, 0.3), .radius = 40};
		spin.set_ground(Ground(box));
		box.fill = box.fill.lightened(0.3);
		spin.set_ground(Button::PRESSED, box);
		spin.set_least({500, 160});
		spin.pin({0.5, 0.85});
		spin.pressed.connect(*this, [this] { speed_ += 2; });
	}

protected:
	void frame(double delta) override {
		angle_ += speed_ * delta;
		coin_->set_basis(turned({radians(70), 0, 0}) * turned({0, 0, angle_}));
	}

private:
	MeshNode* coin_;
	double angle_ = 0, speed_ = 0.5;
};
