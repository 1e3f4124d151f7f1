/*
 * Builds the catalogue of prize objects once and answers questions about it by index or id. A
 * definition's place in the list is its index, and the map from id to index is filled in step with
 * it. Colliders and the lowest point come from parts scaled to a size and kept per index and size,
 * while reach and the centre of mass scale the box measured at the definition's own size. Meshes
 * are read from baked files or modelled, then held in a list ordered by last use.
 */
#include "src/prizes/things/things.h"

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "src/looks/surface.h"
#include "src/prizes/album_sets.h"
#include "src/prizes/things/packs/packs.h"

#include <map>

namespace {

using Part = ThingDef::Part;

// Balls and boxes stay what they are, so they need no points; any other kind is rebuilt as a hull
// from its scaled points.
ShapeRef sized(const Shape& shape, double by) {
	if (shape.kind() == Shape::BALL) return Shape::ball(shape.radius() * by);
	if (shape.kind() == Shape::BOX) return Shape::box(shape.size() * by);
	std::vector<Vec3> points = shape.points();
	for (Vec3& point : points) point = point * by;
	return Shape::hull(std::move(points));
}

// A shape that several parts share stays one shape.
std::vector<Part> sized(const std::vector<Part>& parts, double by) {
	std::map<const Shape*, ShapeRef> made;
	std::vector<Part> out;
	for (const Part& part : parts) {
		// A shape met for the first time gets an empty entry here, which the next line fills;
		// later parts find it made.
		ShapeRef& shape = made[part.shape.get()];
		if (!shape) shape = sized(*part.shape, by);
		// Only the offset is scaled, as the shape already is; scaling the basis as well would
		// apply the factor twice.
		out.push_back({shape, {part.at.basis, part.at.origin * by}});
	}
	return out;
}

std::vector<Vec3> corners_of(const Vec3& corner, const Vec3& size) {
	std::vector<Vec3> corners;
	// The bits of i choose the far side on x, y and z: i = 5 is the corner far on x and z but near
	// on y.
	for (int i = 0; i < 8; ++i) corners.push_back(corner + size * Vec3(i & 1, i >> 1 & 1, i >> 2 & 1));
	return corners;
}

// The points that bound a part, in its own frame; a ball's are the corners of the cube around it.
std::vector<Vec3> outer_points(const Shape& shape) {
	if (shape.kind() == Shape::HULL) return shape.points();
	return corners_of(shape.size() * -0.5, shape.size());
}

ThingDef::Box box_of(const std::vector<Part>& parts) {
	Vec3 low(std::numeric_limits<float>::max()), high(-std::numeric_limits<float>::max());
	for (const Part& part : parts) {
		// A ball's turn is dropped, as the corners of a turned cube would reach beyond the ball.
		Transform at = part.shape->kind() == Shape::BALL ? Transform::at(part.at.origin) : part.at;
		for (const Vec3& point : outer_points(*part.shape)) {
			low = glm::min(low, at * point);
			high = glm::max(high, at * point);
		}
	}
	return {low, high - low};
}

// Keyed by the exact size, and entries are not removed, so the reference stays valid and each new
// size adds a set for good.
const std::vector<Part>& sized_parts(int index, double size) {
	static std::map<std::pair<int, double>, std::vector<Part>> made;
	auto [at, fresh] = made.try_emplace({index, size});
	if (fresh) at->second = sized(Things::def(index)->parts(), size);
	return at->second;
}

struct Catalogue {
	std::vector<std::unique_ptr<ThingDef>> defs;
	std::map<Id, int> places;

	Catalogue() {
		for (auto make : THING_SETS)
			for (auto& def : make()) take(std::move(def));
	}
	void take(std::unique_ptr<ThingDef> def) {
		// The index is recorded before the definition is added, so it equals the place the
		// definition is about to take. A repeated id is logged and dropped, and the first one
		// stays.
		if (!places.emplace(def->id, static_cast<int>(defs.size())).second)
			return Log::error(Text::filled("Things: %s is in the catalogue twice", def->id.text()));
		// A box that came with the definition is kept; otherwise it is measured at the
		// definition's size, which is why scale_on divides by that size.
		if (!def->box.has_volume()) def->box = box_of(sized(def->parts(), def->size));
		defs.push_back(std::move(def));
	}
};

// A local static is built by whichever thread comes first, while others wait, so the worker of
// prepare and the main loop share one catalogue.
const Catalogue& catalogue() {
	static const Catalogue all;
	return all;
}

}  // namespace

Workers::Task Things::prepare() {
	return Workers::start("things", [] { catalogue(); });
}

const std::vector<std::unique_ptr<ThingDef>>& Things::all() { return catalogue().defs; }

const std::vector<int>& Things::drawable() {
	// Worked out on the first call and kept, so a later change in what is held does not show here.
	static const std::vector<int> indices = [] {
		std::vector<int> free;
		for (int i = 0; i < count(); ++i)
			if (!is_held(i)) free.push_back(i);
		return free;
	}();
	return indices;
}

bool Things::is_held(int index) { return def(index) && AlbumSets::is_held(def(index)->set_id); }

const ThingDef* Things::def(int index) { return index >= 0 && index < count() ? all()[index].get() : nullptr; }

int Things::index_of(Id id) {
	auto at = catalogue().places.find(id);
	return at == catalogue().places.end() ? NONE : at->second;
}

Id Things::id_of(int index) { return def(index) ? def(index)->id : Id(); }

std::string Things::title(int index) { return def(index) ? Text::upper(def(index)->name) : "PRIZE"; }

PhysicsMaterialRef Things::physics(int index) {
	static std::map<int, PhysicsMaterialRef> made;
	PhysicsMaterialRef& material = made[index];
	// Bodies of the same prize share one material.
	if (!material) material = physics_material(def(index)->friction, def(index)->bounce);
	return material;
}

void Things::add_colliders(Body& body, int index, double size) {
	const ThingDef& thing = *def(index);
	// Zero or less stands for the definition's own size.
	if (size <= 0) size = thing.size;
	for (const Part& part : sized_parts(index, size)) body.add_shape(part.shape, part.at);
	auto* rigid = dynamic_cast<RigidBody*>(&body);
	if (!rigid || thing.low <= 0) return;
	double scale = scale_on(index, size);
	// `low` is a share of the box's height, measured from its bottom: a box from -0.5 with height
	// 1 and a `low` of 0.3 puts the centre at -0.2, before scaling.
	rigid->set_center_of_mass(Vec3(0, (thing.box.corner.y + thing.box.size.y * thing.low) * scale, 0));
}

// Measures the corners of the box, not the shapes themselves, so a turned prize may count as
// longer than it is. The axis should have length 1 for the result to be a distance.
double Things::reach(int index, const Basis& turn, double size, const Vec3& axis) {
	const ThingDef::Box& box = def(index)->box;
	double scale = scale_on(index, size), most = -std::numeric_limits<double>::max();
	for (const Vec3& corner : corners_of(box.corner * scale, box.size * scale)) most = std::max<double>(most, glm::dot(turn * corner, axis));
	return most;
}

double Things::bottom(int index, const Basis& turn, double size) {
	double lowest = std::numeric_limits<double>::max();
	for (const Part& part : sized_parts(index, size)) {
		Transform at = Transform(turn, Vec3(0, 0, 0)) * part.at;
		// The leading colons are needed, since inside this class Shape means the enum of the first
		// six prizes.
		if (part.shape->kind() == ::Shape::BALL) {
			lowest = std::min(lowest, at.origin.y - part.shape->radius());
		} else {
			for (const Vec3& point : outer_points(*part.shape)) lowest = std::min<double>(lowest, (at * point).y);
		}
	}
	return lowest;
}

MaterialRef Things::material() {
	static const MaterialRef material = [] {
		auto made = std::make_shared<Material>("thing");
		if (TextureRef paint = Texture::load("assets/things/paint.png")) made->set("paint_tex", paint);
		return Surface::adopt(Surface::MACHINE, made);
	}();
	return material;
}

// Baked by the build with the same code; whatever was not baked is modelled here.
static MeshRef load_mesh(int index) {
	MeshRef mesh;
	// A file that is there but yields no mesh also falls back to modelling.
	if (auto baked = Files::read_asset("assets/things/" + Things::id_of(index).text() + ".mesh")) mesh = Mesh::read(*baked);
	return mesh ? mesh : Things::build_mesh(*Things::def(index));
}

MeshRef Things::mesh(int index) {
	using Made = std::pair<int, MeshRef>;
	static std::vector<Made> made;  // the last asked for is the first
	auto at = std::ranges::find(made, index, &Made::first);
	if (at == made.end()) at = made.insert(at, {index, load_mesh(index)});
	// Moves the mesh asked for to the front and shifts those before it back by one, which keeps
	// the list in order of last use.
	std::rotate(made.begin(), at, at + 1);
	int spare = SPARE_MESHES;
	// A use count of 1 means that nobody but this list holds the mesh. Going from newest to
	// oldest, the first 24 such meshes stay and the rest go; meshes in use don't take up a spare
	// place. The front one is therefore never dropped here.
	std::erase_if(made, [&](const Made& one) { return one.second.use_count() == 1 && spare-- <= 0; });
	return made.front().second;
}

TextureRef Things::portrait(Id id) { return Texture::load("assets/things/art/" + id.text() + ".webp"); }
