#include "src/pusher/looks/stage.h"

#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/geometry/drawn.h"
#include "engine/geometry/screen.h"
#include "src/common/phone_bench.h"
#include "src/pusher/looks/neighbours.h"
#include "src/pusher/rules/machines/machines.h"

#include <cstdio>
#include <limits>
#include <map>

namespace {

constexpr double FARTHEST = 300;
constexpr double DIMMED = 0.45;  // exposure
constexpr double ACCENT = 1.3;
constexpr double LEAST_SCALE = 0.6;

// How far up, along its own axis, a camera may stand at this distance. Empty (the lower end above the
// upper one) when it is too near.
struct Lift {
	double low = -std::numeric_limits<double>::infinity(), high = std::numeric_limits<double>::infinity();

	Lift(const std::vector<Vec3>& seen, double distance, double tan_v, double aspect) {
		const double top = 1 - 2 * Stage::SAFE_TOP, bottom = -1 + 2 * Stage::SAFE_BOTTOM, side = 1 - 2 * Stage::SAFE_SIDE;
		for (const Vec3& p : seen) {
			double depth = distance - p.z;
			if (depth < 1 || std::abs(p.x) > side * depth * tan_v * aspect) {
				low = 1, high = 0;
				return;
			}
			low = std::max(low, p.y - top * depth * tan_v);
			high = std::min(high, p.y - bottom * depth * tan_v);
		}
	}
	bool fits() const { return low <= high; }
};

}  // namespace

void Stage::enter() {
	Spatial::enter();
	build_air();
	build_lights();
	build_room();
	Camera& eye = make<Camera>("Camera");
	eye.angle = CAMERA_FOV;
	eye.near = 0.5;
	eye.far = 160;
	eye.make_current();
	camera = eye;
	fit_camera();
}

MaterialRef Stage::room_sky() {
	static std::map<Id, MaterialRef> skies;
	MaterialRef& sky = skies[Machines::playing];
	if (sky) return sky;
	const Palette& p = MachineLook::played().palette();
	sky = std::make_shared<Material>("sky/room");
	sky->set("neon_left", p.accent_a).set("neon_right", p.accent_b).set("cabinet", 1.0).set("gloom", 0.55);
	sky->set("bulb", p.bulb).set("sign_face", p.panel).set("body", p.body_dark);
	return sky;
}

void Stage::build_air() {
	World* world = World::of(*this);
	if (!world) return;
	Air& air = world->air;
	air = Air();
	air.background = Color(0.012, 0.01, 0.025);
	air.sky = room_sky();
	air.sky_middle = Vec3(0, 1, 0);
	air.sky_distance = 9;
	air.ambient_energy = 0.45;
	air.reflection_energy = 1.5;
	air.saturation = 1.1;
	air.contrast = 1.04;
}

void Stage::build_lights() {
	const Palette& p = MachineLook::played().palette();
	Light& key = make<Light>("Key", Light::SUN);
	key.set_angles({radians(-60), radians(26), 0});
	key.color = Color(1.0, 0.95, 0.86);
	key.casts_shadow = true;
	key.shadow_blur = 1.6;
	Light& rim = make<Light>("Rim", Light::SUN);
	rim.set_angles({radians(-42), PI, 0});
	rim.color = Color(1.0, 0.97, 0.92);
	rim.set_energy(0.4);
	rim.specular = 0.12;
	for (int i : {0, 1}) {
		Light& accent = make<Light>("Accent");
		accent.set_position({i ? 3.0 : -3.0, 2.4, -3.2});
		accent.color = i ? p.accent_b : p.accent_a;
		accent.range = 8;
		accent.specular = 0.03;
		accent.set_energy(ACCENT);
		accents_[i] = accent;
	}
	Light& flash = make<Light>("Flash");
	flash.set_position({0, 1.6, Table::BED_FRONT_Z + 0.6});
	flash.range = 9;
	flash.set_energy(0);
	flash_light_ = flash;
}

void Stage::build_room() {
	const double reach = Neighbours::SPACING + TableLook::OUTER;
	auto carpet = std::make_shared<Material>("floor");
	carpet->set("carpet", Surface::tiled(CARPET));
	carpet->set("foot_min", Vec2(-reach, -5.7)).set("foot_max", Vec2(reach, TableLook::TRAY_FRONT_Z + 0.3));
	MeshNode& floor = make<MeshNode>("Floor", Mesh::plane({120, 120}), carpet);
	floor.set_position({0, TableLook::FLOOR_Y, 0});
	floor.shadow = Drawn::NO_SHADOW;
	Neighbours::build(*this);
	MeshNode& wall = make<MeshNode>("Wall", Mesh::quad({120, 40}), std::make_shared<Material>("wall"));
	wall.set_position({0, TableLook::FLOOR_Y + 20, -14});
	wall.shadow = Drawn::NO_SHADOW;
}

// ---- the camera

Transform Stage::fitted(const std::vector<Vec3>& points, const Basis& looking, double fov, double aspect) {
	std::vector<Vec3> seen;
	for (const Vec3& p : points) seen.push_back(glm::transpose(looking) * p);
	const double tan_v = std::tan(radians(fov) / 2);
	double near = 4, far = FARTHEST, lift = 0;
	for (int i = 0; i < 28; ++i) {
		double middle = (near + far) / 2;
		Lift range(seen, middle, tan_v, aspect);
		if (range.fits()) {
			far = middle;
			lift = (range.low + range.high) / 2;
		} else near = middle;
	}
	return {looking, looking[1] * lift + looking[2] * far};
}

void Stage::fit_camera() {
	fitted_to_ = camera->page;
	rest_ = fitted(MachineLook::played().frame_points(), turned(Vec3(radians(-CAMERA_PITCH), 0, 0)), CAMERA_FOV,
	               fitted_to_.x / std::max(fitted_to_.y, 1.0f));
	camera->set_transform(rest_);
}

void Stage::kick(double strength) { kick_ = std::min(std::max(kick_, strength), 1.5); }

void Stage::shake_camera(double delta) {
	if (kick_ <= 0.001) {
		if (!(camera->transform() == rest_)) camera->set_transform(rest_);
		return;
	}
	kick_ = std::max(0.0, kick_ - delta * (2.5 + 4 * kick_));
	double shake = kick_ * kick_;
	double aside = random_.real(-1, 1), up = random_.real(-1, 1), roll = random_.real(-1, 1);
	camera->set_transform(rest_ * Transform(turned(Vec3(0, 0, 1), roll * 0.012 * shake), Vec3(aside * 0.22, up * 0.22, -0.5) * shake));
}

// ---- light

void Stage::flash(const Color& color, double strength) {
	flash_light_->color = color;
	flash_ = std::min(std::max(flash_, strength), 1.6);
}

void Stage::frame(double delta) {
	time_ += delta;
	govern(delta);
	if (camera->page != fitted_to_) fit_camera();
	if (flash_ > 0 || flash_light_->energy() > 0) {
		flash_ = std::max(0.0, flash_ - 3.2 * delta);
		flash_light_->set_energy(5 * flash_);
	}
	if (dim_ != dim_target_) {
		dim_ = move_toward(dim_, dim_target_, 1.5 * delta);
		if (World* world = World::of(*this)) world->air.exposure = lerp(1.0, DIMMED, dim_);
	}
	double hot = frenzy_ ? 2.2 + 0.8 * std::sin(9 * time_) : 1;
	accents_[0]->set_energy(ACCENT * hot);
	accents_[1]->set_energy(ACCENT * (frenzy_ ? 5.2 - hot : 1));
	shake_camera(delta);
}

// A phone that can't keep up draws the scene coarser, a step at a time, and never finer again.
void Stage::govern(double delta) {
	if (!BuildFeatures::has("mobile") || (PhoneBench::active && !PhoneBench::governed)) return;
	double frames = Screen::frames;
	best_frames_ = std::max(best_frames_, frames);
	if (Screen::most_frames > 0) best_frames_ = std::min<double>(best_frames_, Screen::most_frames);
	slow_ = frames < 0.85 * best_frames_ ? slow_ + delta : 0;
	settled_ += delta;
	if (slow_ <= 2 || settled_ <= 6) return;
	slow_ = 0;
	settled_ = 3;
	if (World::scale <= LEAST_SCALE + 0.02) return;
	World::scale = std::max(LEAST_SCALE, World::scale - 0.1);
	char line[96];
	std::snprintf(line, sizeof line, "Stage: 3D drawn at %.2f (%.0f fps against a best of %.0f)", World::scale, frames, best_frames_);
	Log::line(line);
}
