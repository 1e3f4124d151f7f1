#pragma once

#include "art/paint/diorama.h"

struct Diorama::Prop {
	FormRef form;
	Stuff stuff;
	Finish finish;
	Transform place;
	int lamp = -1;        // whose light it is
	bool hidden = false;  // from the eye

	Prop(FormRef form, const Stuff& stuff, const Transform& place, Finish finish = {});

	Vec3 low, high;  // the box around it in the scene
	float scale;
	Vec3 inside(const Vec3& at) const { return back_ * (at - place.origin) / scale; }
	Vec3 outside(const Vec3& normal) const { return normalized(normal * back_); }
	// Where a ray (its direction 1 long) meets it; negative: not before `far`.
	float meet(const Vec3& origin, const Vec3& way, float far) const;
	// How far off its skin a ray starts, so that it does not meet it again.
	float lift() const { return scale * glm::length(form->high() - form->low()) * 6e-4f; }

private:
	Basis back_;  // turns into the form's own frame
};

// All props of a scene, sorted into boxes within boxes (a bounding volume hierarchy), so that a ray asks few of them.
class Diorama::Props {
public:
	void add(Prop prop);
	// Before the first ray, after the last prop.
	void sort();

	struct Hit {
		const Prop* prop = nullptr;
		float far = 1e9f;
	};
	Hit cast(const Vec3& origin, const Vec3& way, bool from_eye) const;
	// How much light gets through from there, past glass. Lamps throw no shadow.
	float clear(const Vec3& origin, const Vec3& way, float far) const;

private:
	struct Branch {
		Vec3 low, high;
		int first = 0, count = 0;  // of props; without any it has two branches: the next one and `first`
	};
	std::vector<Prop> props_;
	std::vector<Branch> tree_;

	void split(int branch);
	template <class Ask>
	void walk(const Vec3& origin, const Vec3& way, const float& far, Ask ask) const;
};
