/*
 * Turns a row number into a colour, that colour into a material, and a list of block spans into
 * one mesh. Materials and meshes are kept in static maps and shared, so a value set on a material
 * shows on every node that has it; what concerns a single row belongs on its node.
 */
#include "src/tall_order/stage/tall_order_blocks.h"

#include "src/looks/kit.h"

#include <map>

using Game = TallOrderGame;

static constexpr double RADIUS = 0.05, NARROWEST = 0.01;
static constexpr size_t MAX_KEPT = 160;  // meshes

Color TallOrderBlocks::color(int row) {
	if (row <= 0) return PLINTH;
	if (row > Game::MINOR) return lerp(MINOR, HIGH, (row - Game::MINOR) / double(Game::TOP - Game::MINOR));
	// Row 1 has share 0 and gets LOW; the cash-out row has share 1, where (1 - 0.66) / 0.34 gives
	// MINOR in full.
	const double share = (row - 1) / (Game::MINOR - 1.0);
	return share < 0.66 ? lerp(LOW, MID, share * 1.5) : lerp(MID, MINOR, (share - 0.66) / 0.34);
}

MaterialRef TallOrderBlocks::material(int row) {
	static std::map<int, MaterialRef> made;
	row = std::clamp(row, 0, Game::TOP);
	MaterialRef& material = made[row];
	if (material) return material;
	material = std::make_shared<Material>("tall_order/block");
	material->set("color", color(row)).set("glow", row ? 0.62 : 0.3);
	return material;
}

static MeshRef built(const Game::Segments& blocks) {
	const double half_height = (Game::ROW_H - Game::SEAM) / 2, half_depth = Game::DEPTH / 2;
	auto row = std::make_shared<Mesh>();
	for (const Vec2& block : blocks) {
		// A block thinner than the seam would turn inside out, so its right side stays at least
		// 0.01 beyond its left.
		const double from = block.x + Game::SEAM / 2, to = std::max(block.y - Game::SEAM / 2, from + NARROWEST);
		Kit kit(7);
		kit.box(Vec3(from, -half_height, -half_depth), Vec3(to, half_height, half_depth), nullptr, RADIUS);
		const MeshRef box = Kit::mesh_from(kit.batch());
		for (const Vec3& p : box->positions)
			box->uv.emplace_back((p.x - (from + to) / 2) / std::max((to - from) / 2, 0.005), p.y / half_height);
		row->append(*box);
	}
	return row;
}

MeshRef TallOrderBlocks::row_mesh(const Game::Segments& blocks) {
	static std::map<std::vector<float>, MeshRef> kept;
	std::vector<float> key;
	for (const Vec2& block : blocks) key.insert(key.end(), {block.x, block.y});
	if (const auto found = kept.find(key); found != kept.end()) return found->second;
	// Emptying the map takes no mesh from a node that still shows it, as the references are
	// shared.
	if (kept.size() >= MAX_KEPT) kept.clear();
	return kept[key] = built(blocks);
}
