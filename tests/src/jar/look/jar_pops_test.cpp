#include "src/jar/look/jar_pops.h"

#include "engine/tree/tree.h"
#include "src/ui/ui_kit.h"

#include <gtest/gtest.h>

namespace {

struct Pops : JarPops {
	using JarPops::draw;

	// Where each letter of that colour lies; their quads reach a little beyond the ink.
	std::vector<Rect> letters(const Color& color) {
		constexpr double MARGIN = 14;
		constexpr uint32_t QUAD = 6;  // indices
		DrawList list;
		Canvas canvas(list);
		draw(canvas);
		std::vector<Rect> found;
		for (const DrawList::Batch& batch : list.batches)
			for (uint32_t i = batch.first; batch.kind == DrawList::Batch::GLYPHS && i < batch.first + batch.count; i += QUAD) {
				Vec2 low(1e9), high(-1e9);
				for (uint32_t k = i; k < i + QUAD; ++k) {
					low = glm::min(low, list.vertices[list.indices[k]].position);
					high = glm::max(high, list.vertices[list.indices[k]].position);
				}
				const Vec4 tint = list.vertices[list.indices[i]].color;
				if (glm::distance(Vec3(tint), Vec3(color.r, color.g, color.b)) < 0.01 && tint.a > 0.1) found.push_back(Rect(low, high - low).grown(-MARGIN));
			}
		return found;
	}
};

}  // namespace

// Wherever in the jar they merge, and whenever the next two do.
TEST(JarPops, AChainsTextCoversNoPoints) {
	Random random(3);
	int seen = 0;
	for (int round = 0; round < 60; ++round) {
		Tree tree;
		Pops& pops = tree.root().make<Pops>();
		Vec2 at(random.real(80, 840), random.real(560, 1100));
		for (int length = 1; length <= 4; ++length) {
			pops.merge({}, 2 + length, at, 20 * length);
			if (length >= 3) pops.chain(length, at);
			for (double left = random.real(0.05, JarTable::CHAIN_WINDOW); left > 0; left -= 1 / 60.0) {
				tree.step(1 / 60.0);
				if (length < 3) continue;
				const std::vector<Rect> points = pops.letters(UiKit::CREAM);
				for (const Rect& letter : pops.letters(length == 3 ? UiKit::GOLD : Color(1.0, 0.55, 0.2))) {
					++seen;
					ASSERT_TRUE(std::ranges::none_of(points, [&](const Rect& point) { return point.meets(letter); })) << "round " << round << ", chain of " << length;
					ASSERT_GT(letter.position.y, 0) << "round " << round << ": it left the jar";
				}
			}
			at += Vec2(random.real(-150, 150), random.real(-100, 100));
		}
	}
	EXPECT_GT(seen, 500);
}

TEST(JarPops, TwoNewBeastsNamesDoNotRunIntoEachOther) {
	Tree tree;
	Pops& pops = tree.root().make<Pops>();
	const auto letters_after = [&](int tier) {
		pops.first(tier);
		for (int i = 0; i < 30; ++i) tree.step(1 / 60.0);
		return pops.letters(UiKit::CREAM).size();
	};
	const size_t first = letters_after(4), both = letters_after(5);
	pops.clear();
	EXPECT_GT(first, 0u);
	EXPECT_EQ(both, letters_after(5));
}
