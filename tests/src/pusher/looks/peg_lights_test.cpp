#include "src/pusher/looks/peg_lights.h"

#include "engine/base/clock.h"
#include "engine/canvas/text3d.h"
#include "tests/support/played_table.h"

#include <gmock/gmock.h>

namespace {

class PegLightsTest : public testing::Test {
protected:
	static constexpr int PEG = 7, OTHER = 11, WEDGE = 3;

	PegLightsTest() {
		Clock::take();
		machine->lit = {PEG};
		machine->on_lit_changed();
		wait(1);
	}
	~PegLightsTest() override { Clock::release(); }

	PlayedTable played{"pegs"};
	std::shared_ptr<PegWorks> machine = std::dynamic_pointer_cast<PegWorks>(played.table.layout);
	PegLights& lights = played.tree.root().make<PegLights>(machine);
	Coin& coin = played.lay(Coin::GOLD, {0, 1, 4});

	void wait(double seconds) {
		for (double left = seconds; left > 1e-9; left -= 0.01) {
			Clock::advance(0.01);
			lights.tree()->step(0.01);
		}
	}
	template <class T>
	std::vector<T*> parts() {
		std::vector<T*> found;
		for (const auto& child : lights.children())
			if (auto* part = dynamic_cast<T*>(child.get())) found.push_back(part);
		return found;
	}
	// Seconds of the clips that were begun by this.
	std::vector<double> heard(const std::function<void()>& what) {
		for (Player* player : parts<Player>()) player->stop();
		what();
		std::vector<double> clips;
		for (Player* player : parts<Player>())
			if (player->playing()) clips.push_back(player->clip()->seconds());
		return clips;
	}
};

constexpr double TINK = 0.11, BUMP = 0.09, DING = 0.59;

}  // namespace

TEST_F(PegLightsTest, ShowsTheLitPegs) {
	for (int spot = 0; spot < static_cast<int>(PegWorks::spots().size()); ++spot) {
		EXPECT_EQ(lights.has_halo(spot), spot == PEG) << spot;
		EXPECT_EQ(lights.glow(spot), spot == PEG ? 4 : 0) << spot;
	}
	machine->lit = {OTHER};
	machine->on_lit_changed();
	EXPECT_FALSE(lights.has_halo(PEG));
	EXPECT_TRUE(lights.has_halo(OTHER));
}

TEST_F(PegLightsTest, AHitFlashesAndRingsByItsSpeed) {
	const struct {
		int spot;
		double speed, glow;
		std::vector<double> clips;
	} HITS[] = {
		{OTHER, 0.5, 0.45, {}}, {OTHER, 4.5, 1.5, {TINK}}, {OTHER, 20, 3, {TINK}}, {WEDGE, 20, 0, {BUMP}}, {PEG, 20, 7, {TINK}}};
	for (const auto& hit : HITS) {
		EXPECT_EQ(heard([&] { machine->on_hit(hit.spot, coin, hit.speed); }), hit.clips) << hit.spot << " at " << hit.speed;
		EXPECT_NEAR(lights.glow(hit.spot), hit.glow, 1e-6) << hit.spot << " at " << hit.speed;
		wait(0.26);
		EXPECT_EQ(lights.glow(hit.spot), hit.spot == PEG ? 4 : 0);
	}
}

// A coin that trembles on a peg, or a shower of coins, doesn't rattle.
TEST_F(PegLightsTest, PegsRingOneAfterTheOther) {
	Coin& next = played.lay(Coin::GOLD, {1, 1, 4});
	auto rings = [&](int peg, Coin& by) { return !heard([&] { machine->on_hit(peg, by, 5); }).empty(); };
	EXPECT_TRUE(rings(OTHER, coin));
	wait(0.03);
	EXPECT_FALSE(rings(PEG, next));
	wait(0.03);
	EXPECT_TRUE(rings(PEG, coin));
	wait(0.06);
	EXPECT_FALSE(rings(PEG, coin));
	wait(0.17);
	EXPECT_TRUE(rings(PEG, coin));
}

TEST_F(PegLightsTest, APaidPegSaysSoAndGoesDark) {
	machine->lit.clear();
	EXPECT_THAT(heard([&] { machine->on_paid(PEG, &coin); }), testing::ElementsAre(DING));
	EXPECT_FALSE(lights.has_halo(PEG));
	EXPECT_EQ(lights.glow(PEG), 6);
	ASSERT_EQ(parts<Text3D>().size(), 1u);
	EXPECT_EQ(parts<Text3D>()[0]->text(), "+1");
	wait(0.51);
	EXPECT_EQ(lights.glow(PEG), 0);
	wait(0.6);
	EXPECT_TRUE(parts<Text3D>().empty());
}

TEST_F(PegLightsTest, ForWarmingUpAllAreLit) {
	const PegLights& idle = played.tree.root().make<PegLights>(nullptr);
	for (int spot = 0; spot < static_cast<int>(PegWorks::spots().size()); ++spot)
		EXPECT_EQ(idle.has_halo(spot), !PegWorks::spots()[spot].bumper);
}
