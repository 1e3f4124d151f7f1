/*
 * Gives a LightShow strips with known energies and fifty bulbs, triggers its events and reads back
 * what it wrote to the materials and the bulb colours. An event shows only once the tree has
 * stepped, so even a check at the same moment needs a step of 0. Longer waits let the glow fade or
 * the pattern move on.
 */
#include "src/looks/light_show.h"

#include "engine/tree/tree.h"

#include <gtest/gtest.h>

namespace {

class LightShowTest : public testing::Test {
protected:
	Tree tree;
	LightShow* show;
	Instances& bulbs = tree.root().make<Instances>();

	LightShowTest() {
		auto made = std::make_unique<LightShow>();
		auto strip = [](double energy) { return LightShow::Strip{Material::glowing(WHITE, energy), -1, energy}; };
		made->win_edge = strip(2);
		made->chute = strip(3);
		made->gutters = {strip(1), strip(1)};
		bulbs.set_count(50);
		made->bulbs = bulbs;
		// The tree owns the show from here on; the pointer stays good as long as the tree keeps
		// it.
		show = &tree.root().add(std::move(made));
	}
	static double energy(const LightShow::Strip& strip) { return std::get<double>(*strip.material->get("energy")); }
	std::vector<double> levels() const {
		std::vector<double> all;
		// A bulb's brightness is in the alpha of its colour.
		for (int i = 0; i < bulbs.count(); ++i) all.push_back(bulbs.color(i).a);
		return all;
	}
	void wait(double seconds) {
		// The small margin keeps rounding left over from the subtractions from adding one more
		// step.
		for (double left = seconds; left > 1e-9; left -= 0.01) tree.step(0.01);
	}
};

}  // namespace

TEST_F(LightShowTest, AWinGlowsAtTheEdgeAndASmallerOneDoesNotDimIt) {
	tree.step(0);
	double rest = energy(show->win_edge);
	show->win(0);
	tree.step(0);
	EXPECT_NEAR(energy(show->win_edge), rest + 2 * 3.5 * 0.45, 1e-6);
	show->win(1);
	// The small win comes after the big one and must leave its full 2 * 3.5 = 7 in place instead
	// of falling back to 3.15.
	show->win(0);
	tree.step(0);
	EXPECT_NEAR(energy(show->win_edge), rest + 2 * 3.5, 1e-6);
	wait(0.39);
	EXPECT_LT(energy(show->win_edge), 2.01);
}

TEST_F(LightShowTest, ALossFlashesTheGutterOnItsSide) {
	// The order of the rows matters: no time passes between them, so the left gutter still shows
	// 3.55 from the first when the second lights the right. The third, in the middle, is meant for
	// both.
	for (auto [x, left, right] : {std::tuple(-3.6, 3.55, 0.55), std::tuple(3.6, 3.55, 3.55), std::tuple(0.0, 3.55, 3.55)}) {
		show->lose(x);
		tree.step(0);
		EXPECT_NEAR(energy(show->gutters[0]), left, 1e-6);
		EXPECT_NEAR(energy(show->gutters[1]), right, 1e-6);
	}
	wait(0.46);
	EXPECT_NEAR(energy(show->gutters[0]), 0.55, 1e-6);
}

TEST_F(LightShowTest, EveryThirdBulbIsLitAndACelebrationFlashesThemAll) {
	for (int i = 0; i < 5; ++i) {
		std::vector<double> seen = levels();
		// A third of 50 is 16 or 17 bulbs, depending on where the pattern stands; the tolerance
		// takes both.
		EXPECT_NEAR(std::ranges::count(seen, 1.0), 16.5, 0.6);
		for (double level : seen) EXPECT_TRUE(level == 1.0 || std::abs(level - 0.12) < 1e-6);
		wait(0.31);
	}
	show->celebrate();
	bool all_lit = false, all_low = false;
	for (int i = 0; i < 90; ++i) {
		tree.step(0.01);
		std::vector<double> seen = levels();
		// All lit and all low come at different steps, so each is remembered until the end.
		all_lit |= std::ranges::count(seen, 1.0) == 50;
		all_low |= std::ranges::count_if(seen, [](double level) { return std::abs(level - 0.2) < 1e-6; }) == 50;
	}
	EXPECT_TRUE(all_lit && all_low);
}

TEST_F(LightShowTest, WhenARunIsOverAllButTheGuttersGoDown) {
	tree.step(0);
	double edge = energy(show->win_edge);
	show->set_dim(true);
	tree.step(0);
	EXPECT_NEAR(energy(show->win_edge), edge / 4, 1e-6);
	// The chute goes from 3 to a quarter, 0.75, while the gutter keeps its resting 0.55.
	EXPECT_NEAR(energy(show->chute), 0.75, 1e-6);
	EXPECT_NEAR(energy(show->gutters[0]), 0.55, 1e-6);
	wait(0.1);
	EXPECT_NEAR(std::ranges::max(levels()), 0.15, 1e-6);
}
