/*
 * Keeps a figure as lists of parts, patches and beads and turns them into props when it is put
 * into a scene. The parts become one form by their joined distance, roughened with hair; its
 * finish then picks the colour at each place from the nearest part and the patches over it. Beads
 * are separate hard props.
 */
#include "art/paint/felt.h"

#include "art/paint/noise.h"

float Felt::Part::distance(const Vec3& p) const {
	if (!limb) return Distance::egg(back * (p - at), radii);
	// Stretching z by 1 / flat makes a pressed limb round again, so the plain rod can measure it.
	// Scaling back by `flat` keeps the result from being too long for values up to 1. `flat` must
	// be above 0.
	Vec3 flat(1, 1, 1 / radii.z);
	return Distance::rod(middle + (p - middle) * flat, at, end, radii.x, radii.y) * radii.z;
}

float Felt::distance(const std::vector<Part>& parts, const Vec3& p) {
	float far = 1e9f;
	for (const Part& part : parts) {
		// Most parts are too far away to matter.
		if (glm::length(p - part.middle) - part.reach > far + part.seam) continue;
		float d = part.distance(p);
		// The first part has nothing to melt into and is taken as it is.
		far = far > 1e8f ? d : Distance::join(far, d, part.seam);
	}
	return far;
}

Felt::Part Felt::egg_part(const Vec3& at, const Vec3& radii, const Color& color, const Vec3& angles, double seam) {
	// The transpose of a turn undoes it, which brings points into the egg's own frame. `end`
	// equals `at`, so that `put` can bound eggs and limbs alike.
	return {false, at, at, radii, glm::transpose(turned(angles)), color, float(seam), at, std::max({radii.x, radii.y, radii.z})};
}

Felt& Felt::egg(const Vec3& at, const Vec3& radii, const Color& color, const Vec3& angles, double seam) {
	parts_.push_back(egg_part(at, radii, color, angles, seam));
	return *this;
}

Felt& Felt::limb(const Vec3& from, const Vec3& to, double radius, double end_radius, const Color& color, double flat, double seam) {
	float reach = glm::length(to - from) * 0.5f + float(std::max(radius, end_radius));
	parts_.push_back({true, from, to, Vec3(radius, end_radius, flat), Basis(1.0f), color, float(seam), (from + to) * 0.5f, reach});
	return *this;
}

Felt& Felt::patch(const Vec3& at, const Vec3& radii, const Color& color, const Vec3& angles) {
	// The count of parts so far is the limit: with three sewn on, the patch colours parts 0 to 2.
	patches_.push_back({egg_part(at, radii, color, angles, 0), parts_.size()});
	return *this;
}

// Where the figure ends, seen from its middle.
Vec3 Felt::skin(const Vec3& toward) const {
	Vec3 way = normalized(toward);
	float far = 4;
	// Walks inwards from 4 away, by less than the free distance each time, and settles on the
	// outermost skin. The figure must end before 4.
	for (int i = 0; i < 60; ++i) far -= distance(parts_, way * far) * 0.8f;
	return way * far;
}

Felt& Felt::eye(const Vec3& toward, double radius, const Color& color) {
	beads_.push_back({skin(toward) - normalized(toward) * (radius * 0.25), Vec3(radius), color, true});
	return *this;
}

Felt& Felt::eyes(const Vec3& toward, double radius, const Color& color) {
	return eye(toward * Vec3(-1, 1, 1), radius, color).eye(toward, radius, color);
}

Felt& Felt::bead(const Vec3& at, const Vec3& radii, const Color& color) {
	beads_.push_back({at, radii, color, false});
	return *this;
}

Felt& Felt::blind() {
	std::erase_if(beads_, [](const Bead& bead) { return bead.lit; });
	return *this;
}

void Felt::put(Diorama& scene, const Transform& place) const {
	// Made at the first call and kept for later ones, so all parts must be sewn on before it.
	if (!form_) {
		Vec3 low(1e9f), high(-1e9f);
		for (const Part& part : parts_) {
			Vec3 round(part.limb ? std::max(part.radii.x, part.radii.y) : part.reach);
			low = glm::min(low, glm::min(part.at, part.end) - round);
			high = glm::max(high, glm::max(part.at, part.end) + round);
		}
		static constexpr float HAIR = 0.013f;
		form_ = Form::make(low - 0.03f, high + 0.03f, [parts = parts_](const Vec3& p) {
			float far = distance(parts, p);
			// Further from the skin, hair would change nothing that is seen, so its noise is
			// spared.
			if (std::abs(far) > HAIR * 3) return far;
			return far + Noise::soft(p * 28.0f) * HAIR + Noise::soft(p * 9.0f) * HAIR * 0.8f;
		}, 0.7f, 40);
	}
	scene.put(form_, Stuff::felt(WHITE), place, [parts = parts_, patches = patches_](Stuff& stuff, const Vec3& at) {
		size_t nearest = 0;
		float least = 1e9f;
		for (size_t i = 0; i < parts.size(); ++i) {
			// Parts after the first get a small lead, so they win over the body where both are
			// about equally near.
			float far = parts[i].distance(at) - (i ? 0.004f : 0);
			if (far < least) least = far, nearest = i;
		}
		stuff.color = parts[nearest].color;
		float frayed = Noise::soft(at * 22.0f) * 0.025f;
		for (const Patch& patch : patches)
			if (nearest < patch.over && patch.area.distance(at) + frayed < 0) stuff.color = patch.area.color;
		float tone = 1 + Noise::clouds(at * 14.0f, 3) * 0.22f;
		stuff.color = (stuff.color * tone).with_alpha(1);
	});
	for (const Bead& bead : beads_) {
		auto form = Form::make(-bead.radii, bead.radii, [radii = bead.radii](const Vec3& p) {
			return Distance::egg(p, radii);
		}, 1, 0);
		Stuff stuff = Stuff::paint(bead.color, 0.08);
		stuff.shine = 1;
		scene.put(form, stuff, place * Transform::at(bead.at));
		if (!bead.lit) continue;
		float radius = bead.radii.x;
		if (bead.color.luminance() > 0.5) {  // a white eye wants a pupil
			Stuff pupil = Stuff::paint({0.03, 0.02, 0.03}, 0.08);
			// The pupil's front is at 0.46 + 0.62 = 1.08 of the radius, so it just breaks through
			// the eye.
			scene.put(Form::ball(radius * 0.62f), pupil, place * Transform::at(bead.at + Vec3(0, -0.04f, 0.46f) * radius));
		}
		scene.put(Form::ball(radius * 0.24f), Stuff::neon({1, 0.97, 0.92}, 1.6),
			place * Transform::at(bead.at + Vec3(-0.34f, 0.42f, 0.78f) * radius));
	}
}
