/*
 * Checks that each home button, old or new, gets one mark for a waiting update, and that the mark
 * follows the updater's state. Changes to the state reach it only through changed(), so the tests
 * call that after they set a field.
 */
#include "src/pages/update_pip.h"

#include "engine/base/log.h"
#include "engine/tree/tree.h"
#include "engine/ui/button.h"
#include "src/online/updates/auto_updater.h"
#include "src/ui/home_button.h"
#include "tests/support/on_a_phone.h"

#include <gmock/gmock.h>

TEST(UpdatePip, HangsOnEveryHomeButtonWhileAnUpdateCanBeInstalled) {
	Tree tree;
	AutoUpdater& updater = tree.root().make<AutoUpdater>();
	Button& old = tree.root().add(HomeButton::create());
	UpdatePip::watch(tree);
	// Watching twice must not hang a second pip on the button; the count of children below would
	// be 2.
	UpdatePip::watch(tree);
	auto pip = [](Button& home) { return home.child_of_kind<UpdatePip>(); };
	tree.step(1 / 60.0);
	ASSERT_TRUE(pip(old));
	EXPECT_EQ(old.children().size(), 1u);
	EXPECT_FALSE(pip(old)->visible());

	updater.state = AutoUpdater::READY;
	updater.changed();
	EXPECT_FALSE(pip(old)->visible()) << "not with the installer yet";
	// READY alone isn't enough: the update must be staged as well.
	updater.staged = true;
	updater.changed();
	EXPECT_TRUE(pip(old)->visible());
	Button& fresh = tree.root().add(HomeButton::create());
	// The new button has its pip after one step, already visible, though no changed() came since.
	tree.step(1 / 60.0);
	ASSERT_TRUE(pip(fresh));
	EXPECT_TRUE(pip(fresh)->visible());
	EXPECT_EQ(pip(fresh)->rect().center(), Vec2(230 + 12, 48));
	updater.state = AutoUpdater::INSTALLING;
	updater.changed();
	EXPECT_FALSE(pip(old)->visible());
}

TEST(UpdatePip, TellsATestWhereToPress) {
	OnAPhone on;
	Screen::pixels = {540, 1200};
	BuildSettings::set("app/update_feed", "http://127.0.0.1:8080/feed");
	Log::Ear ear;
	Tree tree;
	tree.root().make<AutoUpdater>().state = AutoUpdater::WAITING_TAP;
	UpdatePip::watch(tree);
	tree.root().add(HomeButton::create());
	for (int i = 0; i < 3; ++i) tree.step(1 / 60.0);
	EXPECT_THAT(ear.lines(), testing::Contains("UPDATE_TEST pip 76 1136"));
	BuildSettings::clear();
}
