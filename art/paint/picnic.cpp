/*
 * Shapes the things of a picnic as distance functions and puts them, painted, into a scene. The
 * cake goes up from its plate in fixed heights, and one wedge cuts its sponge, jam and icing
 * alike, while toppings outside that wedge are left out whole. The ant is handed back instead of
 * being placed, with the gait it was given moving its feet.
 */
#include "art/paint/picnic.h"

#include "art/paint/noise.h"

static const Color CREAM(1, 0.95, 0.86), SPONGE(0.95, 0.7, 0.36), BERRY(0.9, 0.06, 0.14), JAM(0.8, 0.1, 0.2);

void Picnic::gingham(Stuff& stuff, const Vec3& at) {
	const float CHECK = 0.42f;
	// Odd or even stripes pick the colour: x 0.5 lies in stripe 101 and z 0.1 in stripe 100, so
	// just one is odd and the check is the half-red one.
	bool across = int(std::floor(at.x / CHECK + 100)) & 1, along = int(std::floor(at.z / CHECK + 100)) & 1;
	const Color PAPER(0.99, 0.96, 0.9), RED(0.86, 0.1, 0.18);
	stuff.color = across && along ? RED : across || along ? lerp(PAPER, RED, 0.45) : PAPER;
	float thread = std::sin(at.x * 150) * 0.5f + std::sin(at.z * 150) * 0.5f;
	stuff.color = stuff.color * (1 + thread * 0.05);
}

void Picnic::cake(Diorama& scene, const Vec3& at, double left) {
	auto place = [&](double y) { return Transform::at(at + Vec3(0, y, 0)); };
	const double half = left / 2;
	// Keeps the wedge that reaches half the angle to either side of -z. With PI left the cosine is
	// 0 and the sine 1, so what has z above 0 goes, give or take the bites. A whole cake must skip
	// this, as the bites would still gnaw a crack along x = 0.
	auto kept = [=](const FormRef& whole) {
		if (left >= TAU) return whole;
		return Form::make(whole->low(), whole->high(), [=](const Vec3& p) {
			float bites = 0.05f * Noise::soft(p * Vec3(5, 3, 5));
			return std::max(whole->distance(p), std::abs(p.x) * float(std::cos(half)) + p.z * float(std::sin(half)) + bites);
		}, 0.7f);
	};
	scene.put(Form::can(1.55, 0.05, 0.04), Stuff::paint({0.98, 0.98, 1}, 0.08), place(0.05));
	auto crumbly = [](Stuff& stuff, const Vec3& p) { stuff.color = stuff.color * (0.9 + Noise::clouds(p * 12.0f, 3) * 0.5); };
	for (int i = 0; i < 2; ++i)
		scene.put(kept(Form::can(1.16, 0.25, 0.05)), Stuff::paint(SPONGE, 0.85), place(0.36 + i * 0.62), crumbly);
	scene.put(kept(Form::can(1.2, 0.07, 0.06)), Stuff::paint(JAM, 0.12), place(0.66));
	// Icing that runs down over the rim.
	auto icing = Form::make({-1.3, -0.6, -1.3}, {1.3, 0.2, 1.3}, [](const Vec3& p) {
		float angle = std::atan2(p.z, p.x), run = 0.2f + 0.13f * std::sin(angle * 9) + 0.09f * std::sin(angle * 4 + 1);
		float lid = Distance::can(p, 1.25f, 0.12f, 0.11f);
		// The skirt's middle sinks by its own half height, so a run of 0.2 hangs to 0.4 below the
		// lid's middle. The run can fall to -0.02, hence the least height.
		float skirt = Distance::can(p + Vec3(0, run, 0), 1.22f, std::max(run, 0.06f), 0.05f);
		skirt = Distance::cut(skirt, Distance::can(p + Vec3(0, 0.5f, 0), 1.13f, 0.4f));  // there is cake
		return Distance::join(lid, skirt, 0.06f);
	}, 0.7f);
	scene.put(kept(icing), Stuff::paint({1, 0.62, 0.74}, 0.25), place(1.34));
	for (int i = 0; i < 7; ++i) {
		double angle = PI * (0.78 + 1.44 * i / 6);  // a gap in front, where somebody has been already
		// The wedge's middle is at 1.5 PI. With PI left the limit is 1.37, so toppings 0 and 0.75
		// away from it stay, and those 1.51 away would hang over the cut.
		if (std::abs(angle - 1.5 * PI) > half - 0.2) continue;
		Vec3 spot(0.88 * std::cos(angle), 1.52, 0.88 * std::sin(angle));
		auto swirl = Form::make({-0.24, -0.1, -0.24}, {0.24, 0.3, 0.24}, [](const Vec3& p) {
			float wide = 0.21f * (1 - p.y * 2.6f), turn = std::sin(std::atan2(p.z, p.x) * 5 + p.y * 22) * 0.02f;
			return (std::sqrt(p.x * p.x + p.z * p.z) - std::max(wide, 0.0f) - turn) * 0.7f + std::max(p.y - 0.3f, 0.0f);
		}, 0.7f);
		scene.put(swirl, Stuff::paint(CREAM, 0.35), Transform::at(at + spot));
		Stuff cherry = Stuff::paint(BERRY, 0.05);
		cherry.shine = 1;
		scene.put(Form::ball(0.15), cherry, Transform::at(at + spot + Vec3(0, 0.26, 0)));
		scene.put(Form::tube({{0, 0.12, 0}, {0.03, 0.28, 0}, {0.1, 0.4, 0.02}}, 0.014),
			Stuff::paint({0.3, 0.45, 0.12}, 0.5), Transform::at(at + spot + Vec3(0, 0.26, 0)));
	}
}

void Picnic::mill(Diorama& scene, const Transform& at, double stout) {
	float girth = float(stout), out = 0.5f * girth;
	auto wood = Form::make({-out, 0, -out}, {out, 2.1, out}, [=](const Vec3& p) {
		// The cosine turns the outline: 0.45 wide at the foot, 0.23 at the waist 0.71 up, and 0.38
		// again at 1.43.
		float y = p.y, wide = (0.36f + 0.09f * std::cos(y * 4.4f) - y * 0.05f) * girth;
		float body = std::max((std::sqrt(p.x * p.x + p.z * p.z) - wide) * 0.8f, std::abs(y - 0.85f) - 0.85f);
		return Distance::join(body, Distance::ball(p - Vec3(0, 1.82f, 0), 0.22f), 0.05f);
	}, 0.85f);
	scene.put(wood, Stuff::paint({0.55, 0.26, 0.12}, 0.18), at);
}

void Picnic::mustard(Diorama& scene, const Transform& at, double stout) {
	scene.put(Form::can(0.5 * stout, 0.72, 0.16), Stuff::paint({1, 0.74, 0.06}, 0.2), at * Transform::at({0, 0.72, 0}));
	auto nozzle = Form::make({-0.3, 0, -0.3}, {0.3, 0.75, 0.3}, [](const Vec3& p) {
		return Distance::rod(p, Vec3(0, 0.1f, 0), Vec3(0, 0.68f, 0), 0.24f, 0.05f);
	});
	scene.put(nozzle, Stuff::paint({0.85, 0.1, 0.1}, 0.2), at * Transform::at({0, 1.4, 0}));
}

Picnic::Gait Picnic::walks(double round, double reach) {
	return [=](int pair, double side) {
		// Front left, middle right and back left are half a round behind the other three. A
		// negative sine counts as 0, so at round 0.25 those other three are lifted by the full
		// reach and these stand.
		double at = TAU * (round + (pair % 2 == (side > 0) ? 0.5 : 0));
		return Vec3(0, std::max(0.0, std::sin(at)) * reach, std::cos(at) * reach);
	};
}

Felt Picnic::ant(const Color& color, const Gait& gait) {
	Felt bug;
	bug.egg({0, 0, 0}, {0.6, 0.55, 0.58}, color);
	bug.egg({0, -0.12, -0.75}, {0.36, 0.32, 0.4}, color, {0, 0, 0}, 0.1);
	bug.egg({0, 0.02, -1.6}, {0.62, 0.56, 0.78}, color.darkened(0.2), {-0.2, 0, 0}, 0.1);
	for (double side : {-1.0, 1.0}) {
		for (int i = 0; i < 3; ++i) {
			Vec3 knee(0.85 * side, 0.12, -0.45 - 0.38 * i), foot = Vec3(1.15 * side, -0.72, -0.3 - 0.55 * i) + gait(i, side);
			bug.limb({0.2 * side, -0.15, -0.55 - 0.2 * i}, knee, 0.075, 0.065, color.darkened(0.3))
				.limb(knee, foot, 0.065, 0.05, color.darkened(0.3));
		}
		bug.limb({0.2 * side, 0.45, 0.2}, {0.42 * side, 0.95, 0.45}, 0.05, 0.04, color.darkened(0.3))
			.egg({0.44 * side, 1.0, 0.5}, Vec3(0.09), color.darkened(0.3));
	}
	return bug.eyes({0.42, 0.16, 0.8}, 0.23, {0.97, 0.95, 0.9});
}
