/*
 * Finds what a ray meets. Props are added first, then sorted into a tree of boxes, and only then
 * may rays be cast; a prop turns each ray into its form's own frame and turns the answer back.
 * Both kinds of question go through the same walk: the nearest hit looks at all that could be
 * nearer, the shadow test stops once it is dark.
 */
#include "art/paint/props.h"

#include <algorithm>

namespace {

// Narrows `from` and `to` to the part of a ray that lies in a box; false when none does.
bool pass(const Vec3& low, const Vec3& high, const Vec3& origin, const Vec3& over_way, float& from, float& to) {
	Vec3 a = (low - origin) * over_way, b = (high - origin) * over_way;
	Vec3 near = glm::min(a, b), far = glm::max(a, b);
	// What came in is only ever narrowed, so a start of 0 keeps out what lies behind the ray. A
	// box from -1 to 1 seen from -3 along x gives 2 to 4.
	from = std::max({from, near.x, near.y, near.z});
	to = std::min({to, far.x, far.y, far.z});
	return from <= to;
}

}  // namespace

// The scale is read from one axis, so a place must scale all axes alike. Dividing by it once
// leaves a pure turn in back_; inside() divides again to undo the size. The body needs
// `this->form`, as the parameter has been moved from.
Diorama::Prop::Prop(FormRef form, const Stuff& stuff, const Transform& place, Finish finish)
	: form(std::move(form)), stuff(stuff), finish(std::move(finish)), place(place), low(1e30f), high(-1e30f),
	  scale(glm::length(place.basis[0])), back_(glm::transpose(place.basis) / scale) {
	for (int corner = 0; corner < 8; ++corner) {
		auto side = [&](int axis) { return (corner >> axis & 1 ? this->form->high() : this->form->low())[axis]; };
		Vec3 at = place * Vec3(side(0), side(1), side(2));
		low = glm::min(low, at), high = glm::max(high, at);
	}
}

float Diorama::Prop::meet(const Vec3& origin, const Vec3& way, float far) const {
	Vec3 start = inside(origin), along = back_ * way;
	// The turned way is still 1 long, so lengths differ by the scale alone: at scale 2, a far of
	// 10 is searched up to 5, and a hit at 3 comes back as 6.
	float from = 0, to = far / scale;
	if (!pass(form->low(), form->high(), start, 1.0f / along, from, to)) return -1;
	return form->meet(start, along, from, to) * scale;
}

void Diorama::Props::add(Prop prop) {
	props_.push_back(std::move(prop));
	// Adding or sorting moves props about, so pointers in earlier hits no longer hold.
	tree_.clear();
}

void Diorama::Props::sort() {
	if (!tree_.empty()) return;
	tree_.push_back({{}, {}, 0, int(props_.size())});
	split(0);
}

void Diorama::Props::split(int branch) {
	const int LEAF = 2;
	int first = tree_[branch].first, count = tree_[branch].count;
	Vec3 low(1e30f), high(-1e30f), low_middle(1e30f), high_middle(-1e30f);
	for (int i = first; i < first + count; ++i) {
		const Prop& prop = props_[i];
		low = glm::min(low, prop.low), high = glm::max(high, prop.high);
		Vec3 middle = (prop.low + prop.high) * 0.5f;
		low_middle = glm::min(low_middle, middle), high_middle = glm::max(high_middle, middle);
	}
	tree_[branch].low = low, tree_[branch].high = high;
	if (count <= LEAF) return;

	Vec3 size = high_middle - low_middle;
	int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
	auto start = props_.begin() + first;
	std::stable_sort(start, start + count, [axis](const Prop& a, const Prop& b) {
		return a.low[axis] + a.high[axis] < b.low[axis] + b.high[axis];
	});
	int half = count / 2;
	// The branch being split is the last in the tree here, so its first half lands right after it,
	// where walk() looks for it. Branches are reached by number throughout, because growing the
	// tree moves them. Halving by count ends even when all middles coincide: 5 props become 2 and
	// 3, then 3 becomes 1 and 2.
	tree_.push_back({{}, {}, first, half});
	split(int(tree_.size()) - 1);
	int other = int(tree_.size());
	tree_.push_back({{}, {}, first + half, count - half});
	split(other);
	tree_[branch].first = other, tree_[branch].count = 0;
}

// Asks the props whose boxes the ray passes, the nearer ones mostly first, until one says true.
template <class Ask>
void Diorama::Props::walk(const Vec3& origin, const Vec3& way, const float& far, Ask ask) const {
	Vec3 over_way = 1.0f / way;
	int stack[64], depth = 0;
	stack[depth++] = 0;
	while (depth) {
		int at = stack[--depth];
		const Branch& branch = tree_[at];
		// `far` is a reference that cast() shortens with each hit, so boxes behind the best hit so
		// far drop out here.
		float from = 0, to = far;
		if (!pass(branch.low, branch.high, origin, over_way, from, to)) continue;
		for (int i = branch.first; i < branch.first + branch.count; ++i)
			if (ask(props_[i])) return;
		if (branch.count) continue;
		int near = at + 1, other = branch.first;
		auto along = [&](int i) { return glm::dot(tree_[i].low + tree_[i].high, way); };
		if (along(other) < along(near)) std::swap(near, other);
		stack[depth++] = other;
		stack[depth++] = near;
	}
}

Diorama::Props::Hit Diorama::Props::cast(const Vec3& origin, const Vec3& way, bool from_eye) const {
	Hit hit;
	walk(origin, way, hit.far, [&](const Prop& prop) {
		if (prop.hidden && from_eye) return false;
		float at = prop.meet(origin, way, hit.far);
		if (at >= 0 && at < hit.far) hit = {&prop, at};
		return false;
	});
	return hit;
}

float Diorama::Props::clear(const Vec3& origin, const Vec3& way, float far) const {
	const float DARK = 0.02f, PANE = 0.9f;
	float through = 1;
	walk(origin, way, far, [&](const Prop& prop) {
		if (prop.lamp >= 0 || prop.meet(origin, way, far) < 0) return false;
		// Two panes of glass 1 let 0.81 through; a prop without glass makes it 0 and ends the
		// walk.
		through *= prop.stuff.glass * PANE;
		return through < DARK;
	});
	return through < DARK ? 0 : through;
}
