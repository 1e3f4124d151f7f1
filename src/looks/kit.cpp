#include "src/looks/kit.h"

#include <map>
#include <sstream>

namespace {

struct Build {
	std::vector<std::pair<MaterialRef, MeshRef>> parts;
	std::vector<Aabb> occluders;
	MeshRef shape;  // of all parts together, for their shadow
};

std::map<std::string, Build>& builds() {
	static std::map<std::string, Build> all;
	return all;
}

std::map<std::string, MeshRef>& shared_meshes() {
	static std::map<std::string, MeshRef> all;
	return all;
}

// Where the grid lines of a box's face lie along one axis: through the rounded edges in equal
// angles, with one flat stretch between.
std::vector<double> grid_lines(double half, double inner, double radius, int steps) {
	if (steps == 0) return {-half, half};
	std::vector<double> lines;
	for (int j = steps; j >= 0; --j) lines.push_back(-inner - radius * std::tan(PI / 4 * j / steps));
	for (int j = 0; j <= steps; ++j) lines.push_back(inner + radius * std::tan(PI / 4 * j / steps));
	return lines;
}

bool same_point(const Vec2& a, const Vec2& b) {
	auto near = [](double x, double y) { return std::abs(x - y) <= 1e-5 * std::max({1.0, std::abs(x), std::abs(y)}); };
	return near(a.x, b.x) && near(a.y, b.y);
}

// How sharply the profile turns at a point, 0 to 1.
double turn_at(const Kit::Profile& profile, size_t k) {
	if (k == 0 || k + 1 == profile.size()) return 0;
	Vec2 in = profile[k] - profile[k - 1], out = profile[k + 1] - profile[k];
	if (glm::dot(in, in) < 1e-10 || glm::dot(out, out) < 1e-10) return 0;
	double angle = std::atan2(double(in.x) * out.y - double(in.y) * out.x, glm::dot(in, out));
	return clamped(std::abs(angle) / 0.8, 0, 1);
}

}  // namespace

Kit Kit::cached(const std::string& key, uint64_t seed) {
	Kit kit(seed);
	kit.key_ = key;
	kit.replay_ = builds().contains(key);
	return kit;
}

Kit::Forms& Kit::forms_of(const MaterialRef& material) {
	for (auto& [of, forms] : batches_)
		if (of == material) return forms;
	return batches_.emplace_back(material, Forms()).second;
}

const Kit::Batch& Kit::batch(const MaterialRef& material) { return forms_of(material).whole; }

namespace {

// How far what stands in for a mesh seen from afar may lie beside it; about a third of a phone's pixel in the games' rooms.
constexpr double STRAYS = 0.0035;

// A box around the origin, placed; r: of its edges.
void append_box(Kit::Batch& batch, const Vec3& half, const Transform& at, double r, int steps, float piece) {
	const Vec3 inner = half - Vec3(r);
	for (int axis = 0; axis < 3; ++axis) {
		int u = (axis + 1) % 3, v = (axis + 2) % 3;
		std::vector<double> along_u = grid_lines(half[u], inner[u], r, steps), along_v = grid_lines(half[v], inner[v], r, steps);
		for (int facing : {-1, 1}) {
			auto first = static_cast<uint32_t>(batch.verts.size()), across = static_cast<uint32_t>(along_v.size());
			Vec3 face(0, 0, 0);
			face[axis] = static_cast<float>(facing);
			for (double at_u : along_u) {
				for (double at_v : along_v) {
					Vec3 p;
					p[axis] = facing * half[axis];
					p[u] = static_cast<float>(at_u);
					p[v] = static_cast<float>(at_v);
					Vec3 core = glm::clamp(p, -inner, inner);
					Vec3 normal = glm::length(p - core) < 1e-5f ? face : glm::normalize(p - core);
					double edge = clamped((1 - glm::dot(normal, face)) / 0.293, 0, 1);
					batch.verts.push_back(at * (steps > 0 ? core + normal * r : p));
					batch.normals.push_back(normalized(at.basis * normal));
					batch.colors.emplace_back(edge, piece, 0, 1);
				}
			}
			for (uint32_t i = 0; i + 1 < along_u.size(); ++i) {
				for (uint32_t j = 0; j + 1 < across; ++j) {
					uint32_t q = first + i * across + j;
					if (facing > 0) batch.indices.insert(batch.indices.end(), {q, q + across + 1, q + across, q, q + 1, q + across + 1});
					else batch.indices.insert(batch.indices.end(), {q, q + across, q + across + 1, q, q + across + 1, q + 1});
				}
			}
		}
	}
}

}  // namespace

void Kit::box(const Vec3& a, const Vec3& b, const MaterialRef& material, double radius, const Transform& at, bool occlude, int steps) {
	if (replay_) return;
	Vec3 half = glm::abs(b - a) * 0.5, center = (a + b) * 0.5;
	double r = std::min<double>(radius, 0.98 * std::min({half.x, half.y, half.z}));
	float piece = static_cast<float>(rng_.real());
	if (occlude) {
		Vec3 reach = glm::abs(at.basis[0]) * half.x + glm::abs(at.basis[1]) * half.y + glm::abs(at.basis[2]) * half.z;
		occluders.push_back({at * center + offset - reach, reach * 2});
	}
	if (r < 0.002) steps = 0;
	const Transform place = at * Transform::at(center);
	Forms& forms = forms_of(material);
	append_box(forms.whole, half, place, r, steps, piece);
	const bool small_edge = r * (1 - std::cos(PI / 8)) < STRAYS;
	append_box(forms.simple, half, place, r, small_edge ? std::min(steps, 1) : steps, piece);
}

void Kit::append_lathe(Batch& batch, const Profile& profile, int sides, const Transform& at, double piece) {
	auto first = static_cast<uint32_t>(batch.verts.size()), ring = static_cast<uint32_t>(sides + 1);
	for (size_t k = 0; k < profile.size(); ++k) {
		Vec2 slope = profile[std::min(k + 1, profile.size() - 1)] - profile[k > 0 ? k - 1 : 0];
		if (glm::dot(slope, slope) < 1e-10f) slope = {0, 1};
		Vec2 normal = glm::normalize(Vec2(slope.y, -slope.x));
		double turn = turn_at(profile, k);
		for (int i = 0; i <= sides; ++i) {
			double angle = TAU * i / sides;
			Vec3 out(std::cos(angle), 0, std::sin(angle));
			batch.verts.push_back(at * (out * profile[k].x + Vec3(0, profile[k].y, 0)));
			batch.normals.push_back(normalized(at.basis * (out * normal.x + Vec3(0, normal.y, 0))));
			batch.colors.emplace_back(turn, piece, 0, 1);
		}
	}
	for (size_t k = 0; k + 1 < profile.size(); ++k) {
		if (same_point(profile[k], profile[k + 1])) continue;
		for (int i = 0; i < sides; ++i) {
			uint32_t q = first + static_cast<uint32_t>(k) * ring + i, up = q + ring;
			batch.indices.insert(batch.indices.end(), {q, up + 1, up, q, q + 1, up + 1});
		}
	}
}

void Kit::lathe(const Profile& profile, int sides, const MaterialRef& material, const Transform& at) {
	if (replay_) return;
	Forms& forms = forms_of(material);
	const double piece = rng_.real();
	append_lathe(forms.whole, profile, sides, at, piece);
	append_lathe(forms.simple, profile, sides, at, piece);
}

void Kit::rod(const Vec3& from, const Vec3& to, double radius, const MaterialRef& material, int sides) {
	double length = glm::length(to - from);
	if (length < 0.001) return;
	Vec3 y = (to - from) / length;
	Vec3 x = glm::normalize(glm::cross(y, std::abs(y.x) < 0.9f ? Vec3(1, 0, 0) : Vec3(0, 0, -1)));
	double lip = std::min(0.35 * radius, 0.25 * length);
	lathe({{0, 0}, {radius - lip, 0}, {radius, lip}, {radius, length - lip}, {radius - lip, length}, {0, length}}, sides, material,
	      {Basis(x, y, glm::cross(x, y)), from});
}

void Kit::commit(Node& parent, bool cast_shadows) {
	Build build;
	if (replay_) {
		build = builds()[key_];
		occluders = build.occluders;
	} else {
		for (const auto& [material, forms] : batches_)
			if (!forms.whole.verts.empty()) build.parts.emplace_back(material, mesh_from(forms));
		build.occluders = occluders;
		build.shape = std::make_shared<Mesh>();
		for (const auto& [material, forms] : batches_) {
			auto first = static_cast<uint32_t>(build.shape->positions.size());
			build.shape->positions.insert(build.shape->positions.end(), forms.simple.verts.begin(), forms.simple.verts.end());
			for (uint32_t index : forms.simple.indices) build.shape->indices.push_back(first + index);
		}
		if (!key_.empty()) builds()[key_] = build;
	}
	for (const auto& [material, mesh] : build.parts) parent.make<MeshNode>("", mesh, material).shadow = Drawn::NO_SHADOW;
	if (cast_shadows && !build.parts.empty())
		parent.make<MeshNode>("Shadow", build.shape, build.parts.front().first).shadow = Drawn::ONLY_SHADOW;
	batches_.clear();
}

MeshRef Kit::mesh_from(const Forms& forms) {
	MeshRef mesh = mesh_from(forms.whole);
	if (forms.simple.indices.size() < forms.whole.indices.size()) mesh->simpler.push_back({STRAYS, mesh_from(forms.simple)});
	return mesh;
}

MeshRef Kit::mesh_from(const Batch& batch) {
	auto mesh = std::make_shared<Mesh>();
	mesh->positions = batch.verts;
	mesh->normals = batch.normals;
	mesh->colors = batch.colors;
	mesh->indices = batch.indices;
	return mesh;
}

MeshRef Kit::box_mesh(const Vec3& size, double radius) {
	std::ostringstream key;
	key << "box " << size.x << ' ' << size.y << ' ' << size.z << ' ' << radius;
	MeshRef& mesh = shared_meshes()[key.str()];
	if (!mesh) {
		Kit kit;
		kit.box(size * -0.5, size * 0.5, nullptr, radius);
		mesh = mesh_from(kit.forms_of(nullptr));
	}
	return mesh;
}

// With two thirds of the sides, whose corners lie as far outside the true round as the sides' middles inside.
static void add_simpler(Mesh& mesh, Kit::Profile profile, int sides) {
	sides = sides * 2 / 3;
	if (sides < 8) return;
	double radius = 0;
	const double inside = (1 - std::cos(PI / sides)) / 2;
	for (Vec2& point : profile) {
		radius = std::max<double>(radius, point.x);
		point.x *= 1 + inside;
	}
	Kit::Batch batch;
	Kit::append_lathe(batch, profile, sides, {}, 0.5);
	mesh.simpler.push_back({radius * inside, Kit::mesh_from(batch)});
}

MeshRef Kit::lathe_mesh(const Profile& profile, int sides, const Profile& from_afar) {
	std::ostringstream key;
	key << "lathe " << sides;
	for (const Vec2& point : profile) key << ' ' << point.x << ' ' << point.y;
	MeshRef& mesh = shared_meshes()[key.str()];
	if (!mesh) {
		Batch batch;
		append_lathe(batch, profile, sides, {}, 0.5);
		mesh = mesh_from(batch);
		add_simpler(*mesh, profile, sides);
		if (!from_afar.empty()) {
			constexpr double DETAILS = 0.14;  // of its radius
			mesh->simpler.push_back({DETAILS * from_afar[0].x, lathe_mesh(from_afar, sides / 2)});
		}
	}
	return mesh;
}
