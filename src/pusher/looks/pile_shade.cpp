/*
 * Draws a height map of the table anew in every frame: pushers and coins are entered into a grid
 * of cells, which is then blurred and written to a texture as bytes. A cell keeps the greatest
 * height it is given, so the order of the entries does not matter. Both buffers hold rows of
 * ACROSS cells, one row for each step along z.
 */
#include "src/pusher/looks/pile_shade.h"

#include "src/looks/pile_picture.h"

using namespace PilePicture;

void PileShade::frame(double) {
	heights_.assign(size_t(ACROSS) * ALONG, 0.0f);
	for (const Table::Drive& drive : table_->pushers) {
		// Takes the first shape's size as a box around the body's position; a turn of the body is
		// not considered.
		Vec3 half = drive.body->shapes().front().shape->size() * 0.5;
		cover(drive.body->position() - half, drive.body->position() + half);
	}
	for (const Ref<Coin>& coin : table_->coins)
		if (coin && coin->fate == Coin::ON_TABLE) cover(*coin);
	blur();
}

void PileShade::cover(const Vec3& low, const Vec3& high) {
	// Clamped to the grid, so a box outside it gives an empty range. The upper cell is left out:
	// from 2.5 to 4.5 cells covers cells 2 and 3.
	auto cell = [](float at, float corner, int count) { return std::clamp(static_cast<int>((at - corner) / CELL), 0, count); };
	for (int z = cell(low.z, CORNER.y, ALONG); z < cell(high.z, CORNER.y, ALONG); ++z)
		for (int x = cell(low.x, CORNER.x, ACROSS); x < cell(high.x, CORNER.x, ACROSS); ++x)
			heights_[size_t(z) * ACROSS + x] = std::max(heights_[size_t(z) * ACROSS + x], high.y);
}

// Flat ones as a disc that may lean, others as a low heap.
void PileShade::cover(const Coin& coin) {
	const Vec3& middle = coin.position();
	if (middle.y > HIGHEST) return;  // still falling
	const float radius = static_cast<float>(coin.radius());
	Vec3 axis = coin.transform().basis[1];
	// Up to about 53 degrees of lean. This also keeps the division below away from zero.
	bool flat = std::abs(axis.y) > 0.6f;
	// Rise of the coin's plane per unit of x and z. An axis of (0.6, 0.8, 0) gives -0.75 in x, so
	// 0.2 to the right lies 0.15 lower. A coin on its other face has the opposite axis and gets
	// the same slope.
	Vec2 slope = flat ? Vec2(axis.x, axis.z) / -axis.y : Vec2(0);
	int from_x = std::max(0, static_cast<int>((middle.x - radius - CORNER.x) / CELL));
	int from_z = std::max(0, static_cast<int>((middle.z - radius - CORNER.y) / CELL));
	for (int z = from_z; z < ALONG; ++z) {
		float dz = CORNER.y + static_cast<float>((z + 0.5) * CELL) - middle.z;
		if (dz > radius) break;
		for (int x = from_x; x < ACROSS; ++x) {
			float dx = CORNER.x + static_cast<float>((x + 0.5) * CELL) - middle.x;
			if (dx > radius) break;
			if (dx * dx + dz * dz > radius * radius) continue;
			float& height = heights_[size_t(z) * ACROSS + x];
			height = std::max(height, middle.y + 0.07f + slope.x * dx + slope.y * dz);
		}
	}
}

// The mean of the surroundings, first along, then across.
void PileShade::blur() {
	// A sliding sum: each step adds the cell that enters the window of 7 and takes away the one
	// that leaves. Cells beyond the border count as 0 but the divisor stays 7, so at the first
	// cell four heights of 1 give 4/7.
	constexpr float SHARE = 1.0f / (2 * REACH + 1);
	rows_.assign(heights_.size(), 0.0f);
	auto run = [](const float* from, float* to, int count, int step) {
		float sum = 0;
		for (int i = 0; i < REACH; ++i) sum += from[i * step];
		for (int i = 0; i < count; ++i) {
			if (i + REACH < count) sum += from[(i + REACH) * step];
			if (i > REACH) sum -= from[(i - REACH - 1) * step];
			to[i * step] = sum * SHARE;
		}
	};
	// The passes need two buffers, because run still subtracts cells behind the one it writes.
	for (int x = 0; x < ACROSS; ++x) run(&heights_[x], &rows_[x], ALONG, ACROSS);
	for (int z = 0; z < ALONG; ++z) run(&rows_[size_t(z) * ACROSS], &heights_[size_t(z) * ACROSS], ACROSS, 1);
	Picture& picture = texture()->edit();
	for (size_t i = 0; i < heights_.size(); ++i)
		picture.pixels[i] = static_cast<uint8_t>(std::clamp(heights_[i] * static_cast<float>(255 / HIGHEST) + 0.5f, 0.0f, 255.0f));
	texture()->changed();
}
