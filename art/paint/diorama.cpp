/*
 * Collects things and lamps, then photographs them. Each lamp is kept in `lamps_` with its shape,
 * light and area; unless it is soft, a prop of the same shape also goes among the things and
 * points back to it. `shoot` sorts the props, sends rays through every pixel, lets a `Path` follow
 * each one, and smooths what was gathered into a film.
 */
#include "art/paint/diorama.h"

#include "art/paint/parallel.h"
#include "art/paint/path.h"

Diorama::Diorama() : props_(std::make_unique<Props>()) {}
// Stands here because the header only names `Props`, and a `unique_ptr` needs the whole type to
// delete it.
Diorama::~Diorama() = default;

void Diorama::put(const FormRef& form, const Stuff& stuff, const Transform& place, Finish finish) {
	props_->add({form, stuff, place, std::move(finish)});
}

void Diorama::add_lamp(Lamp lamp, const FormRef& form, const Transform& place, const Color& color, double light, Seen seen) {
	lamp.light = linear(color) * light;
	lamp.soft = seen == SOFT;
	lamps_.push_back(lamp);
	if (lamp.soft) return;
	Prop prop(form, Stuff::neon(color, 0), place);
	// An index into `lamps_`, so the lamp has to be pushed first. Lamps are only ever added at the
	// end, which keeps it true.
	prop.lamp = int(lamps_.size()) - 1;
	prop.hidden = seen == HIDDEN;
	props_->add(std::move(prop));
}

void Diorama::lamp_ball(const Vec3& at, double radius, const Color& color, double light, Seen seen) {
	float r = float(radius);
	add_lamp({Lamp::BALL, at, {}, {}, r, {}, float(4 * PI) * r * r}, Form::ball(r), Transform::at(at), color, light, seen);
}

void Diorama::lamp_tube(const Vec3& from, const Vec3& to, double radius, const Color& color, double light, Seen seen) {
	Vec3 half = (to - from) * 0.5f, middle = (from + to) * 0.5f;
	float r = float(radius), length = glm::length(half);
	Vec3 end(0, 0, length);
	// Built along z around the origin, then turned and moved into place. The two ends must differ,
	// since `half / length` would otherwise divide by zero. The area leaves out the round ends.
	auto form = Form::make(-end - r, end + r, [=](const Vec3& p) { return Distance::rod(p, -end, end, r); }, 1, 0);
	add_lamp({Lamp::TUBE, middle, half, {}, r, {}, float(TAU) * r * length * 2}, form, {around(half / length), middle},
		color, light, seen);
}

void Diorama::lamp_panel(const Vec3& at, const Vec3& toward, double width, double height, const Color& color, double light,
	Seen seen) {
	Vec3 out = normalized(toward - at);
	// A panel that looks straight up or down has no sideways from the y axis, so z stands in.
	Vec3 right = normalized(glm::cross(std::abs(out.y) > 0.999f ? Vec3(0, 0, 1) : Vec3(0, 1, 0), out));
	Basis frame(right, glm::cross(out, right), out);
	Vec3 half(width * 0.5, height * 0.5, std::min(width, height) * 0.005);
	add_lamp({Lamp::PANEL, at, frame[0] * half.x, frame[1] * half.y, 0, {}, 4 * half.x * half.y}, Form::box(half),
		{frame, at}, color, light, seen);
}

Film Diorama::shoot(const Viewpoint& from, int width, int height, int samples) {
	props_->sort();
	samples = Quality::samples(samples);

	Vec3 ahead = normalized(from.toward - from.at);
	Vec3 right = normalized(glm::cross(ahead, std::abs(ahead.y) > 0.999f ? Vec3(0, 0, -1) : Vec3(0, 1, 0)));
	Vec3 above = glm::cross(right, ahead);
	float roll = float(radians(from.roll));
	Vec3 side = right * std::cos(roll) + above * std::sin(roll), up = above * std::cos(roll) - right * std::sin(roll);
	// Half the picture's height: at distance 1 for a lens (a field of 40 gives 0.364), in the
	// scene's own measure for a parallel view.
	float half = from.tall > 0 ? float(from.tall * 0.5) : float(std::tan(radians(from.field) * 0.5));
	float focus = from.focus > 0 ? float(from.focus) : glm::length(from.toward - from.at);

	Exposed exposed(width, height);
	in_parallel(height, [&](int y) {
		for (int x = 0; x < width; ++x) {
			Exposed::Point& point = exposed.at(x, y);
			for (int i = 0; i < samples; ++i) {
				Dice dice{uint32_t(x), uint32_t(y), uint32_t(i)};
				// Each ray lands somewhere around its pixel, mostly in the middle (a tent filter).
				auto tent = [](float u) { return u < 0.5f ? std::sqrt(2 * u) - 1 : 1 - std::sqrt(2 - 2 * u); };
				Vec2 off = dice.two();
				// Divided by the height as well, so pixels stay square: 200 by 100 spans -2 to 2
				// across.
				float u = ((float(x) + 0.5f + tent(off.x)) * 2 - float(width)) / float(height) - from.shift.x * 2;
				float v = 1 - (float(y) + 0.5f + tent(off.y)) / float(height) * 2 - from.shift.y * 2;
				Vec3 origin = from.at, way = ahead, spot = side * (u * half) + up * (v * half);
				if (from.tall > 0) {
					origin += spot;
				} else {
					Vec2 lens = from.lens > 0 ? on_disc(dice.two()) * from.lens : Vec2(0.0f);
					Vec3 beside = side * lens.x + up * lens.y;
					origin += beside;
					// Whatever point of the lens a ray starts from, it aims at the same point in
					// the plane of focus; only things off that plane blur.
					way = glm::normalize((ahead + spot) * focus - beside);
				}
				Path(*this, origin, way, dice).follow(point);
			}
			point.settle(samples);
		}
	});
	return exposed.smoothed();
}
