#include "engine/base/switches.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/looks/tray.h"
#include "tests/support/pusher_app.h"

namespace {

class KeptHeapTest : public PusherTest {
protected:
	KeptHeapTest() {
		set_has_display(true);
		Dresser::hang_in();
	}
	~KeptHeapTest() override {
		TableDresser::current = nullptr;
		set_has_display(false);
	}
};

}  // namespace

TEST_F(KeptHeapTest, TheHeapInTheTrayComesBackWithTheRun) {
	for (const bool again : {false, true}) {
		GameApp app([] { return std::make_unique<Node>("Home"); });
		PusherScene& scene = app.tree.root().make<PusherLoader>();  // without its loading screen
		if (!again) {
			auto coin = Coin::create();
			coin->set_position({0, -1, 6});
			scene.table->add_coin(std::move(coin));
			app.run(1);
		}
		EXPECT_EQ(scene.table->child_of_kind<Tray>()->coins_in_tray(), Tray::START_COINS + 1);
		app.tree.notify(Notice::PAUSED);
	}
}
