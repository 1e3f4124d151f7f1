#include "src/looks/fitted_camera.h"

#include <limits>

static constexpr double NEAREST = 4, FARTHEST = 300;
static constexpr int HALVINGS = 28;

namespace {

// Where along one of its axes a camera may stand.
struct Range {
	double low = -std::numeric_limits<double>::infinity(), high = std::numeric_limits<double>::infinity();

	void hold(double from, double to) {
		low = std::max(low, from);
		high = std::min(high, to);
	}
	bool fits() const { return low <= high; }
	double middle() const { return (low + high) / 2; }
};

// Sideways and up, at this distance.
struct Places {
	Range aside, lift;

	Places(const FittedCamera::View& view, const std::vector<Vec3>& seen, double distance, double tan_v, double aspect) {
		const double top = 1 - 2 * view.top, bottom = -1 + 2 * view.bottom, side = 1 - 2 * view.side;
		for (const Vec3& p : seen) {
			const double depth = distance - p.z, wide = side * depth * tan_v * aspect;
			if (depth < 1) {
				lift = {1, 0};
				return;
			}
			aside.hold(p.x - wide, p.x + wide);
			lift.hold(p.y - top * depth * tan_v, p.y - bottom * depth * tan_v);
		}
	}
	bool fit() const { return aside.fits() && lift.fits(); }
};

}  // namespace

Transform FittedCamera::fitted(const View& view, double aspect) {
	const Basis& looking = view.looking;
	std::vector<Vec3> seen;
	for (const Vec3& p : view.points) seen.push_back(glm::transpose(looking) * p);
	const double tan_v = std::tan(radians(view.angle) / 2);
	double near = NEAREST, far = FARTHEST, aside = 0, lift = 0;
	for (int i = 0; i < HALVINGS; ++i) {
		const double middle = (near + far) / 2;
		const Places places(view, seen, middle, tan_v, aspect);
		if (!places.fit()) {
			near = middle;
			continue;
		}
		far = middle;
		aside = places.aside.middle();
		lift = places.lift.middle();
	}
	return {looking, looking[0] * aside + looking[1] * lift + looking[2] * far};
}

FittedCamera::FittedCamera(View view) : Camera("Camera"), view_(std::move(view)) {
	angle = view_.angle;
	near = 0.5;
	far = 160;
}

void FittedCamera::enter() {
	Camera::enter();
	make_current();
	fit();
}

void FittedCamera::set_view(View view) {
	view_ = std::move(view);
	angle = view_.angle;
	fit();
}

void FittedCamera::fit() {
	fitted_to_ = page;
	rest_ = fitted(view_, page.x / std::max(page.y, 1.0f));
	set_transform(rest_);
}

void FittedCamera::kick(double strength) { kick_ = std::min(std::max(kick_, strength), shake.strongest); }

void FittedCamera::lean_in(const Vec3& at) {
	lean_ = 1;
	leans_to_ = at;
}

Transform FittedCamera::leaning() const {
	if (lean_ <= 0) return rest_;
	constexpr double NEAREST_LEAN = 14, MOST = 0.18;
	const Vec3 near = leans_to_ + glm::normalize(rest_.origin - leans_to_) * NEAREST_LEAN;
	return {rest_.basis, lerp(rest_.origin, near, MOST * std::sin(PI * lean_))};
}

void FittedCamera::frame(double delta) {
	if (page != fitted_to_) fit();
	lean_ = std::max(0.0, lean_ - 0.6 * delta);
	const Transform from = leaning();
	if (kick_ <= 0.001) {
		if (!(transform() == from)) set_transform(from);
		return;
	}
	kick_ = std::max(0.0, kick_ - delta * (2.5 + 4 * kick_));
	const double force = kick_ * kick_;
	const double aside = random_.real(-1, 1), up = random_.real(-1, 1), roll = random_.real(-1, 1);
	set_transform(from * Transform(turned(Vec3(0, 0, 1), roll * shake.roll * force),
	                                Vec3(aside * shake.aside, up * shake.aside, -shake.closer) * force));
}

void FittedCamera::aim(const Vec2& on_page, Vec3& from, Vec3& direction) const {
	Camera still;
	still.angle = angle;
	still.page = page;
	still.set_transform(rest_);
	still.ray(on_page, from, direction);
}
