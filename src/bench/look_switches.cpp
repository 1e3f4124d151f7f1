/*
 * Changes how a loaded scene is drawn, one named switch at a time. The rows of LOOKS either change
 * single inputs of materials already in use, through set, or hand nodes another material, through
 * swap. Both record how to go back, in undo_ or through undo_on, so a new switch should make its
 * changes through them too. The functions at the top supply the textures and tests that the rows
 * need.
 */
#include "engine/base/hash.h"
#include "src/bench/bench_switches.h"
#include "src/looks/coin_look.h"
#include "src/looks/surface.h"
#include "src/prizes/things/things.h"
#include "src/pusher/looks/table_look.h"

namespace {

// Prize objects as they were before dirt, paint and cut stones.
constexpr const char* OLD_PRIZES = R"(
void surface(Point p, inout Surface s) {
	s.albedo = p.color.rgb;
	s.metallic = p.uv2.x < 1.5 ? p.color.a : 0.0;
	s.roughness = clamp(p.uv.x, 0.04, 1.0);
	s.specular = 0.55;
	s.emission = p.color.rgb * p.uv.y;
}
)";

// From 0 to 1, and the same again after so many cells.
double soft_noise(const Vec2& at, int cells, int seed) {
	const Vec2i cell(glm::floor(at));
	const Vec2 in = at - Vec2(cell), soft = in * in * (Vec2(3) - in * 2.0f);
	const auto corner = [&](int x, int y) {
		// The remainder gives the far edge the same corners as the near one, which lets the
		// pattern tile: with 3 cells, corner 3 hashes as corner 0. Coordinates must not be
		// negative, or % would give a negative remainder.
		const double turn = hash32((int64_t(seed) * cells + (cell.y + y) % cells) * cells + (cell.x + x) % cells) * (TAU / 4294967296.0);
		return glm::dot(Vec2(std::cos(turn), std::sin(turn)), in - Vec2(x, y));
	};
	// With gradients of length 1 the blend stays within about 0.71 of zero, so the factor 0.7
	// keeps the result between roughly 0.005 and 0.995.
	return 0.5 + 0.7 * lerp(lerp(corner(0, 0), corner(1, 0), soft.x), lerp(corner(0, 1), corner(1, 1), soft.x), soft.y);
}

double clouds(const Vec2& at, int cells, int seed, int octaves) {
	double sum = 0, whole = 0, share = 1;
	// Cells double and so stay whole, which keeps every octave repeating over the same square.
	// Four octaves weigh 1, 0.5, 0.25 and 0.125, and dividing by their total of 1.875 restores the
	// range of one. At least one octave is needed, or the total is 0.
	for (int octave = 0; octave < octaves; ++octave, cells *= 2, share /= 2) {
		sum += share * soft_noise(at * float(cells), cells, seed + octave);
		whole += share;
	}
	return clamped(sum / whole, 0, 1);
}

TextureRef repeated(Picture picture) {
	auto texture = std::make_shared<Texture>(std::move(picture));
	texture->wrap = Texture::REPEAT;
	return texture;
}

// Clouds in red and a fine grain in green.
TextureRef old_grime() {
	constexpr int SIZE = 256;
	Picture picture(SIZE, SIZE, 3);
	for (int y = 0; y < SIZE; ++y)
		for (int x = 0; x < SIZE; ++x) {
			const Vec2 at = Vec2(x, y) / float(SIZE);
			picture.set(x, y, Color(clouds(at, 3, 11, 4), clouds(at, 23, 23, 2), 0));
		}
	return repeated(std::move(picture));
}

TextureRef small_grime(int size) { return repeated(Surface::grime()->picture().scaled(size, size)); }

std::optional<double> number(const MaterialRef& material, Id input) {
	const ShaderValue* value = material->get(input);
	const double* real = value ? std::get_if<double>(value) : nullptr;
	return real ? std::optional(*real) : std::nullopt;
}

bool above_zero(double value) { return value > 0; }
bool zero(double value) { return value == 0; }

}  // namespace

const std::vector<BenchSwitches::Row> BenchSwitches::LOOKS = {
	{"look=oldgrime", [](BenchSwitches& s) { s.change_grime(old_grime()); }},
	{"look=grime512", [](BenchSwitches& s) { s.change_grime(small_grime(512)); }},
	{"look=grime256", [](BenchSwitches& s) { s.change_grime(small_grime(256)); }},
	{"look=noscratch", [](BenchSwitches& s) {
		// Written even where a cabinet has no such input yet, which set_where would skip; undo
		// then unsets it again.
		for (const MaterialRef& material : s.materials())
			if (material->shader() == Surface::CABINET) s.set(material, "scratches", 0.0);
	}},
	{"look=nopanels", [](BenchSwitches& s) { s.set_where(Surface::PRINT, "art_aspect", above_zero, 0); }},
	{"look=nocarpet", [](BenchSwitches& s) { s.no_carpet(); }},
	{"look=nolights", [](BenchSwitches& s) { s.each<World>([&](World& world) {
		if (world.air.sky) s.set(world.air.sky, "cabinet", 0.0);
	}); }},
	{"look=pegsfull", [](BenchSwitches& s) {
		for (const char* input : {"marks", "scratches"}) s.set_where(nullptr, input, zero, 1);
	}},
	{"look=oldprizes", [](BenchSwitches& s) { s.old_prizes(); }},
	{"look=oldfelt", [](BenchSwitches& s) { s.old_felt(); }},
	{"look=oldwood", [](BenchSwitches& s) { s.old_wood(); }},
	{"look=notrim", [](BenchSwitches& s) { s.set_where(Surface::CABINET, "sheen", above_zero, 0); }},
};

// Each once.
std::vector<MaterialRef> BenchSwitches::materials() {
	std::vector<MaterialRef> all;
	const auto add = [&](MaterialRef material) {
		// Later passes count as materials of their own. A null material ends the walk at once, so
		// nodes without one add nothing.
		for (; material; material = material->next_pass)
			if (!std::ranges::count(all, material)) all.push_back(material);
	};
	each<MeshNode>([&](MeshNode& node) { add(node.material()); });
	each<Instances>([&](Instances& node) { add(node.material); });
	return all;
}

void BenchSwitches::set(const MaterialRef& material, Id input, ShaderValue to) {
	const ShaderValue* before = material->get(input);
	// The old value is copied here, before the write below replaces it. An input that wasn't set
	// is unset again. Where two switches change the same input, their entries lead back to the
	// start only when run from last to first.
	undo_.push_back([material, input, before = before ? std::optional(*before) : std::nullopt] {
		if (before) material->set(input, *before);
		else material->unset(input);
	});
	material->set(input, std::move(to));
}

void BenchSwitches::set_where(const char* shader, Id input, bool (*wanted)(double), double to) {
	for (const MaterialRef& material : materials()) {
		const auto value = number(material, input);
		if ((!shader || material->shader() == shader) && value && wanted(*value)) set(material, input, to);
	}
}

void BenchSwitches::swap(const std::function<MaterialRef(const MaterialRef&)>& other) {
	each<MeshNode>([&](MeshNode& node) {
		// Only the node's own material is offered, not its later passes, and a null answer leaves
		// the node as it is.
		const MaterialRef before = node.material(), after = before ? other(before) : nullptr;
		if (!after) return;
		node.set_material(after);
		undo_on(node, [before](MeshNode& node) { node.set_material(before); });
	});
	each<Instances>([&](Instances& node) {
		const MaterialRef before = node.material, after = before ? other(before) : nullptr;
		if (!after) return;
		node.material = after;
		undo_on(node, [before](Instances& node) { node.material = before; });
	});
}

void BenchSwitches::change_grime(const TextureRef& to) {
	for (const MaterialRef& material : materials()) {
		const ShaderValue* grime = material->get("grime_tex");
		// Matches only materials that still hold the shared grime. Those with another texture keep
		// it, and a second grime switch finds nothing to change until the first is undone.
		if (grime && *grime == ShaderValue(Surface::grime()) && material->shader() != CoinLook::SHADER) set(material, "grime_tex", to);
	}
}

void BenchSwitches::old_prizes() {
	Material::define("old_prizes", OLD_PRIZES);
	const auto old = std::make_shared<Material>("old_prizes");
	swap([&](const MaterialRef& material) { return material == Things::material() ? old : nullptr; });
}

void BenchSwitches::old_felt() {
	swap([](const MaterialRef& material) {
		if (material->shader() != Surface::FELT) return MaterialRef();
		return Surface::paint(Surface::group_of(material), TableLook::palette().body_dark * 0.3, 0.8, {{"wear", 0.2}, {"grime", 0.8}});
	});
}

void BenchSwitches::old_wood() {
	swap([](const MaterialRef& material) {
		if (material->shader() != Surface::WOOD) return MaterialRef();
		return Surface::paint(Surface::group_of(material), TableLook::palette().panel * 0.93, 0.4, {{"wear", 0.3}, {"grime", 0.6}});
	});
}

// The floor without its picture.
void BenchSwitches::no_carpet() {
	swap([](const MaterialRef& material) {
		if (!material->get("carpet")) return MaterialRef();
		auto bare = std::make_shared<Material>("floor");
		// Both corners are read straight from the old material, so one with a carpet must have
		// them set too.
		for (const char* corner : {"foot_min", "foot_max"}) bare->set(corner, *material->get(corner));
		return bare;
	});
}
