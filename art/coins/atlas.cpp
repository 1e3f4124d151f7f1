/*
 * Packs coin faces into three pictures laid out in the same grid of tiles, and reads and writes
 * those pictures as files. put() turns a Face's heights into normals and openness and stores its
 * other values beside them, one picture for each kind. proof() decodes the same bytes again and
 * lights them, so any change to the packing in put() must be made there too.
 */
#include "atlas.h"

#include "engine/base/files.h"

#include <algorithm>

namespace {

constexpr int T = Face::SIDE;
constexpr int CAVITY_REACH = 7;
constexpr double CAVITY_DEPTH = 0.16;

// Clamped before rounding, since a value outside 0 to 1 would wrap in a byte.
uint8_t byte(double share) { return static_cast<uint8_t>(std::lround(clamped(share, 0, 1) * 255)); }

using Heights = std::vector<float>;

// Past the border the edge value repeats, so a tile does not depend on its neighbours in the
// atlas.
float height_at(const Heights& heights, int x, int y) { return heights[std::clamp(y, 0, T - 1) * T + std::clamp(x, 0, T - 1)]; }

// The mean of the neighbours along one axis.
Heights evened(const Heights& heights, int step_x, int step_y) {
	Heights even(heights.size());
	for (int y = 0; y < T; ++y)
		for (int x = 0; x < T; ++x) {
			float sum = 0;
			for (int i = -CAVITY_REACH; i <= CAVITY_REACH; ++i) sum += height_at(heights, x + i * step_x, y + i * step_y);
			even[y * T + x] = sum / (2 * CAVITY_REACH + 1);
		}
	return even;
}

}  // namespace

Atlas::Atlas() {
	for (Picture& picture : pictures_) picture = Picture(SIDE, SIDE, 3);
}

std::optional<Atlas> Atlas::load(const std::string& folder) {
	Atlas atlas;
	for (size_t i = 0; i < FILES.size(); ++i) {
		auto bytes = Files::read(folder + "/" + FILES[i]);
		auto found = bytes ? Picture::decode(*bytes) : std::nullopt;
		if (!found || found->width != SIDE || found->height > SIDE || found->height % T != 0) return std::nullopt;
		// Equal width and three channels make the rows line up, so a shorter picture fills the top
		// and the rest stays as the constructor left it.
		std::ranges::copy(found->with_channels(3).pixels, atlas.pictures_[i].pixels.begin());
	}
	return atlas;
}

std::string Atlas::save(const std::string& folder) const {
	Files::make_folder(folder);
	for (size_t i = 0; i < FILES.size(); ++i) {
		std::string file = folder + "/" + FILES[i];
		// New files are written beside the old ones first, so a failed write leaves the old set in
		// place.
		if (Files::write_whole(file + ".new", pictures_[i].png())) continue;
		for (const char* made : FILES) Files::remove(folder + "/" + made + ".new");
		return file;
	}
	for (const char* name : FILES) {
		std::string file = folder + "/" + name;
		if (!Files::rename(file + ".new", file)) return file;
	}
	return "";
}

void Atlas::put(int tile, const Face& face) {
	Heights heights(T * T);
	for (int y = 0; y < T; ++y)
		for (int x = 0; x < T; ++x) heights[y * T + x] = face.at(x, y).height;
	Heights around = evened(evened(heights, 1, 0), 0, 1);

	// Tile 31 goes to column 1, row 5. The tile is not checked here and must lie within the grid.
	int left = tile % COLUMNS * T, top = tile / COLUMNS * T;
	for (int y = 0; y < T; ++y)
		for (int x = 0; x < T; ++x) {
			const Face::Spot& spot = face.at(x, y);
			double dx = height_at(heights, x + 1, y) - height_at(heights, x - 1, y), dy = height_at(heights, x, y + 1) - height_at(heights, x, y - 1);
			// Picture rows run downward while the normal's y points up, hence the sign of dy
			// differs from that of dx.
			Vec3 n = glm::normalize(Vec3(-dx * face.relief, dy * face.relief, 1));
			// A spot as high as its surroundings is fully open; one 0.08 lower gets 0.5, and from
			// 0.16 on it is closed.
			double open = 1 - smoothstep(0, CAVITY_DEPTH, around[y * T + x] - spot.height);
			// The order must match FILES.
			const Vec3 texels[] = {spot.color, {n.x * 0.5 + 0.5, n.y * 0.5 + 0.5, open}, {spot.metal, spot.rough, spot.emit}};
			for (size_t i = 0; i < FILES.size(); ++i)
				for (int c = 0; c < 3; ++c) pictures_[i].at(left + x, top + y)[c] = byte(texels[i][c]);
		}
}

Picture Atlas::proof() const {
	const Vec3 light = glm::normalize(Vec3(-0.45, 0.55, 0.7)), middle = glm::normalize(light + Vec3(0, 0, 1));
	Picture proof(SIDE, SIDE, 3);
	auto texel = [this](int i, int x, int y) {
		const uint8_t* p = pictures_[i].at(x, y);
		return Vec3(p[0], p[1], p[2]) / 255.0;
	};
	for (int y = 0; y < SIDE; ++y)
		for (int x = 0; x < SIDE; ++x) {
			Vec3 color = texel(0, x, y), surface = texel(2, x, y);
			Vec2 lean = Vec2(texel(1, x, y)) * 2.0 - Vec2(1);
			// The third part is not stored but follows from unit length; the max covers leans that
			// rounding made slightly too long.
			Vec3 n(lean, std::sqrt(std::max(1 - glm::dot(lean, lean), 0.0f)));
			double lit = std::max(glm::dot(n, light), 0.0f), shine = std::pow(std::max(glm::dot(n, middle), 0.0f), lerp(90.0, 10.0, surface.y));
			Vec3 metal = color * (0.42 + 0.3 * n.y + 0.35 * lit) + color * shine * 1.1;
			Vec3 glass = color * (0.55 + 0.5 * lit) + Vec3(0.35 * shine);
			Vec3 seen = lerp(glass, metal, surface.x) + color * surface.z * 0.5;
			for (int c = 0; c < 3; ++c) proof.at(x, y)[c] = byte(seen[c]);
		}
	return proof;
}
