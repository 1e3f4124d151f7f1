/*
 * Lets nodes write what happens to them into one shared `diary` and compares it with the order
 * expected. Some hooks of `Diarist` then run a function set by the test, which frees, makes or
 * asks for things in the middle of an entry or a turn. `read` empties the diary as it returns it,
 * so an expectation covers what came since the last call, and a bare `read` drops lines that don't
 * matter. `step(0)` gives frames and does the work put off, without a tick; `step(FRAME)` adds one
 * tick at the usual rate.
 */
#include "engine/tree/tree.h"

#include "engine/base/log.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Outside the fixture, since nodes still write from their destructors while the fixture's tree is
// taken down.
std::vector<std::string> diary;

// Writes down what happens to it, and does what the test tells it to meanwhile.
struct Diarist : Node {
	using Node::Node;
	std::function<void()> on_enter, on_leave, on_tick, on_frame;
	bool takes_touch = false, takes_early = false, writes_turns = false;

	~Diarist() override { diary.push_back("~" + name()); }
	void enter() override { tell("enters", on_enter); }
	void leave() override { tell("leaves", on_leave); }
	void tick(double) override { turn("ticks", on_tick); }
	void frame(double) override { turn("frames", on_frame); }
	void notice(Notice notice) override { diary.push_back(name() + (notice == Notice::BACK ? " back" : " other")); }
	bool early_touch(const Touch&) override {
		diary.push_back(name() + " early");
		return takes_early;
	}
	bool touch(const Touch&) override {
		diary.push_back(name() + " touched");
		return takes_touch;
	}
	void running_changed() override { diary.push_back(name() + (held() ? " held" : " told")); }

private:
	void tell(const char* what, const std::function<void()>& then) {
		diary.push_back(name() + " " + what);
		if (then) then();
	}
	void turn(const char* what, const std::function<void()>& then) {
		// Set for nodes from `TreeTest::make`. Branches built by hand keep quiet about their
		// turns, though not about entering and leaving.
		if (writes_turns) diary.push_back(name() + " " + what);
		if (then) then();
	}
};

class TreeTest : public testing::Test {
protected:
	Tree tree;
	// The tree of the test before may have written here while it was taken down.
	TreeTest() { diary.clear(); }
	std::vector<std::string> read() { return std::exchange(diary, {}); }
	// The letters of those that wrote since, for rounds of turns.
	std::string who() {
		std::string names;
		for (const std::string& line : read()) names += line[0];
		return names;
	}
	Diarist& make(const char* name, Node* parent = nullptr) {
		Diarist& made = (parent ? parent : &tree.root())->make<Diarist>(name);
		made.writes_turns = true;
		return made;
	}
};

constexpr double FRAME = 1.0 / 60;

}  // namespace

TEST_F(TreeTest, ParentsEnterFirstAndLeaveLast) {
	auto branch = std::make_unique<Diarist>("a");
	branch->make<Diarist>("b").make<Diarist>("c");
	branch->make<Diarist>("d");
	// Made while its parent is entering, `new` enters then and there, before `b`, and not once
	// more with the other children.
	branch->on_enter = [&self = *branch] { self.make<Diarist>("new"); };
	EXPECT_THAT(read(), ElementsAre());
	Diarist& a = tree.root().add(std::move(branch));
	EXPECT_THAT(read(), ElementsAre("a enters", "new enters", "b enters", "c enters", "d enters"));
	EXPECT_EQ(a.find("c")->tree(), &tree);
	Ref<Node> c = a.find("c");
	// The whole branch leaves first, last child before first and children before parents. Then
	// `~a` comes first, because the body of a derived destructor runs before the base class lets
	// go of its children.
	a.free_now();
	EXPECT_THAT(read(), ElementsAre("new leaves", "d leaves", "c leaves", "b leaves", "a leaves", "~a", "~b", "~c", "~d", "~new"));
	EXPECT_TRUE(c.gone());
}

TEST_F(TreeTest, NodesThatEnterMayThrowOutTheirSiblings) {
	auto branch = std::make_unique<Diarist>("a");
	Node& first = branch->make<Diarist>("1");
	// Takes an earlier sibling out of the list that is being walked. The others move up, and `3`
	// must not be skipped for it.
	branch->make<Diarist>("2").on_enter = [&first] { first.free_now(); };
	branch->make<Diarist>("3");
	branch->make<Diarist>("4");
	tree.root().add(std::move(branch));
	EXPECT_THAT(read(), ElementsAre("a enters", "1 enters", "2 enters", "1 leaves", "~1", "3 enters", "4 enters"));
}

// Whoever is entering still has work to do there.
TEST_F(TreeTest, NodesThatEnterMayEndThemselvesAndThoseAbove) {
	Diarist& above = make("above");
	for (bool themselves : {true, false}) {
		auto branch = std::make_unique<Diarist>("a");
		Diarist& a = *branch;
		Diarist& b = branch->make<Diarist>("b");
		// Ending a node that is entering, or one above it, is put off until the step, or it would
		// be destroyed during its own `enter`. So `c` still enters in both rounds.
		b.on_enter = [&] { themselves ? b.free_now() : above.free_now(); };
		a.on_enter = [&] { if (themselves) a.free_now(); };
		branch->make<Diarist>("c");
		read();
		above.add(std::move(branch));
		EXPECT_THAT(read(), ElementsAre("a enters", "b enters", "c enters"));
		// `above` even has its frame before anything is freed. In the first round it survives, and
		// the second needs it.
		tree.step(0);
		if (themselves) EXPECT_THAT(read(), ElementsAre("above frames", "c leaves", "b leaves", "a leaves", "~a", "~b", "~c"));
		else EXPECT_THAT(read(), ElementsAre("above frames", "c leaves", "b leaves", "a leaves", "above leaves", "~above", "~a", "~b", "~c"));
	}
	EXPECT_THAT(tree.root().children(), testing::IsEmpty());
}

TEST_F(TreeTest, FreedNodesStayUntilTheEndOfTheFrame) {
	Diarist& a = make("a");
	Ref<Node> ref = a;
	a.on_frame = [&a] {
		// Asked for twice, done once. The node outlives the call it puts off afterwards, hence
		// "still there" before "a leaves".
		a.free();
		a.free();
		a.later([] { diary.push_back("still there"); });
	};
	// Ending a node that is already leaving changes nothing: it leaves once and is destroyed once.
	a.on_leave = [&a] { a.free_now(); };
	read();
	tree.step(0);
	EXPECT_THAT(read(), ElementsAre("a frames", "still there", "a leaves", "~a"));
	EXPECT_TRUE(ref.gone());
	// Outside of a tree too.
	Node loose;
	Node& child = loose.make<Node>();
	Ref<Node> watched = child;
	// `loose` is in no tree, yet the next step of this one frees its child.
	child.free();
	EXPECT_TRUE(watched);
	tree.step(0);
	EXPECT_TRUE(watched.gone());
}

TEST_F(TreeTest, CallsPutOffEndWithTheirNodeAndRunTheirOwn) {
	Node& a = tree.root().make<Node>();
	a.later([] { diary.push_back("never"); });
	tree.root().later([&] {
		diary.push_back("one");
		// Put off by a call that was itself put off, and still done in the same step.
		tree.later([] { diary.push_back("two"); });
	});
	a.free_now();
	Node loose;
	loose.later([] { diary.push_back("loose"); });
	EXPECT_THAT(read(), ElementsAre());
	tree.step(0);
	EXPECT_THAT(read(), ElementsAre("loose", "one", "two"));
}

TEST_F(TreeTest, SiblingsAreFoundAndPlaced) {
	Node& a = tree.root().make<Node>("a");
	a.make<Node>("deep");
	Node& b = tree.root().make<Node>("b");
	Node& first = tree.root().add(std::make_unique<Node>("first"), 0);
	auto order = [this] {
		std::string names;
		for (const auto& child : tree.root().children()) names += child->name()[0];
		return names;
	};
	EXPECT_EQ(order(), "fab");
	// -1 stands for the last place.
	first.place_among_siblings(-1);
	EXPECT_EQ(order(), "abf");
	first.place_among_siblings(1);
	EXPECT_EQ(order(), "afb");
	EXPECT_EQ(b.place(), 2);
	EXPECT_EQ(tree.root().child("deep"), nullptr);
	EXPECT_EQ(tree.root().find("deep")->parent(), &a);
	b.move_to(a);
	EXPECT_EQ(b.parent(), &a);
	std::unique_ptr<Node> taken = a.take(b);
	EXPECT_FALSE(taken->in_tree());
	EXPECT_EQ(a.take(b), nullptr);
	// `b` was taken out above, so it joins without being listed: a tree's group holds the nodes
	// inside that tree.
	b.join("beasts");
	a.join("beasts");
	EXPECT_THAT(tree.group("beasts"), ElementsAre(Ref<Node>(a)));
	EXPECT_EQ(Diarist("").class_name().substr(0, 23), "(anonymous namespace)::");
}

TEST_F(TreeTest, ParentsHaveTheirTurnsFirstUnlessPrioritiesSayOtherwise) {
	Diarist& a = make("a");
	make("b", &a);
	Diarist& c = make("c");
	read();
	tree.step(FRAME);
	EXPECT_THAT(read(), ElementsAre("a ticks", "b ticks", "c ticks", "a frames", "b frames", "c frames"));
	// A priority holds for the node alone. `b` keeps 0 and so comes before its parent, which has
	// 1.
	c.set_priority(-1);
	a.set_priority(1);
	tree.step(0);
	EXPECT_EQ(who(), "cba");
	a.place_among_siblings(-1);
	a.set_priority(0);
	c.set_priority(0);
	tree.step(0);
	EXPECT_EQ(who(), "cab");
}

TEST_F(TreeTest, NodesMayComeAndGoWhileTurnsAreGiven) {
	Diarist& a = make("a");
	Diarist& b = make("b");
	make("c", &b);
	make("d");
	a.on_frame = [&] {
		if (tree.frame_number() > 1) return;
		// `b` and its child lose the frame they were due. `new` gets its first frame in the next
		// step, although it stands before `d`.
		b.free_now();
		make("new", &a);
	};
	read();
	tree.step(0);
	EXPECT_THAT(read(), ElementsAre("a frames", "c leaves", "b leaves", "~b", "~c", "new enters", "d frames"));
	tree.step(0);
	EXPECT_EQ(who(), "and");
}

TEST_F(TreeTest, TicksKeepTheirOwnTime) {
	struct Row {
		double delta;
		int ticks;
		double share;
	};
	// Time left over is carried on: 1/120 gives no tick and a share of 0.5, and the next 1/120
	// completes it. The 100 seconds give 8 ticks and the rest is dropped, or the last row would
	// have more than its one.
	for (auto [delta, ticks, share] : {Row{1 / 60.0, 1, 0}, {1 / 120.0, 0, 0.5}, {1 / 120.0, 1, 0}, {1 / 30.0, 2, 0}, {2.5 / 60, 2, 0.5},
	                                   {1.5 / 60, 2, 0}, {100, 8, 0}, {1 / 60.0, 1, 0}}) {
		uint64_t before = tree.tick_number();
		tree.step(delta);
		EXPECT_EQ(tree.tick_number() - before, static_cast<uint64_t>(ticks)) << delta;
		EXPECT_NEAR(tree.tick_share(), share, 1e-5) << delta;
	}
	uint64_t before = tree.tick_number();
	// Rounding may not cost or add a single tick in 6000 frames.
	for (int i = 0; i < 6000; ++i) tree.step(FRAME);
	EXPECT_EQ(tree.tick_number() - before, 6000u);
	// At half speed 60 frames give 30 ticks. At 120 ticks a second, below, one frame gives 2.
	tree.time_scale = 0.5;
	for (int i = 0; i < 60; ++i) tree.step(FRAME);
	EXPECT_EQ(tree.tick_number() - before, 6030u);
	tree.time_scale = 1;
	tree.set_ticks_per_second(120);
	tree.step(FRAME);
	EXPECT_EQ(tree.tick_number() - before, 6032u);
}

TEST_F(TreeTest, SimulationsStepAfterTheTicksAndStandInPause) {
	struct World : Simulation {
		void step(double delta) override { diary.push_back("step " + std::to_string(delta).substr(0, 6)); }
	} world;
	make("a");
	read();
	tree.add(world);
	// The simulation gets the length of a tick, 1/60, and has its step between the ticks and the
	// frames.
	tree.step(FRAME);
	EXPECT_THAT(read(), ElementsAre("a ticks", "step 0.0166", "a frames"));
	tree.set_paused(true);
	read();
	tree.step(FRAME);
	EXPECT_THAT(read(), ElementsAre());
	tree.set_paused(false);
	tree.remove(world);
	read();
	tree.step(FRAME);
	EXPECT_EQ(who(), "aa");
}

// No frames or ticks, a held branch and the paused tree are three different things.
TEST_F(TreeTest, NodesStandStillInThreeWays) {
	Diarist& a = make("a");
	Diarist& b = make("b", &a);
	Diarist& menu = make("menu", &a);
	Diarist& still = make("x", &menu);
	menu.set_in_pause(Node::InPause::GOES_ON);
	still.set_in_pause(Node::InPause::STOPS);
	auto turns = [&] {
		read();
		tree.step(FRAME);
		return who();
	};
	EXPECT_EQ(turns(), "abmxabmx");
	// These switches take one kind of turn from one node and nothing from its children: ticks go
	// to a, m and x, then frames to b, m and x.
	a.set_frames(false);
	b.set_ticks(false);
	EXPECT_EQ(turns(), "amxbmx");
	a.set_frames(true);
	b.set_ticks(true);
	// Nodes are told even if nothing changes for them, as with `menu`, so it takes `running` to
	// know. `x` stops although its parent goes on.
	tree.set_paused(true);
	EXPECT_THAT(read(), ElementsAre("a told", "b told", "menu told", "x told"));
	EXPECT_EQ(turns(), "mm");
	EXPECT_TRUE(menu.running());
	EXPECT_FALSE(b.running());
	tree.set_paused(false);
	read();
	// `held` speaks of the node's own switch, so those below write "told" though they stand still
	// too. `GOES_ON` helps against a pause, not against a hold from above.
	a.set_held(true);
	EXPECT_THAT(read(), ElementsAre("a held", "b told", "menu told", "x told"));
	EXPECT_EQ(turns(), "");
	a.set_held(false);
	EXPECT_EQ(turns(), "abmxabmx");
}

TEST_F(TreeTest, TheLastSceneAskedForInAFrameWins) {
	Scenes::add("lobby", [] { return std::make_unique<Diarist>("lobby"); });
	Scenes::add("jar", [this] {
		auto jar = std::make_unique<Diarist>("jar");
		// The new id is in place when the scene enters, and `scene_changed` is emitted after that.
		jar->on_enter = [this] { diary.push_back("scene is " + tree.scene_id().text()); };
		return jar;
	});
	tree.scene_changed.connect([this] { diary.push_back("now " + tree.scene()->name()); });
	tree.change_scene("lobby");
	EXPECT_EQ(tree.scene(), nullptr);
	tree.step(0);
	EXPECT_THAT(read(), ElementsAre("lobby enters", "now lobby"));
	// Calls put off run before the scene is changed in the same step. The second request replaces
	// the first, so `lobby` doesn't enter again.
	tree.later([this] {
		tree.change_scene("lobby");
		tree.change_scene("jar");
	});
	Log::Ear ear;
	// An unknown scene is logged and doesn't get in the way of the change that follows.
	tree.change_scene("nowhere");
	EXPECT_TRUE(ear.heard("nowhere"));
	tree.step(0);
	EXPECT_THAT(read(), ElementsAre("lobby leaves", "~lobby", "jar enters", "scene is jar", "now jar"));
	tree.step(0);
	EXPECT_EQ(tree.scene_id(), Id("jar"));
	tree.scene()->free_now();
	EXPECT_EQ(tree.scene_id(), Id());
}

TEST_F(TreeTest, TouchesGoToChildrenFirstAndToWhatLiesOnTop) {
	Diarist& a = make("a");
	Diarist& b = make("b", &a);
	Diarist& c = make("c");
	read();
	// Asked in the reverse of the order of turns. The first to return true ends the round, so `a`
	// hears nothing once `b` takes the touch.
	EXPECT_FALSE(tree.late_touch({}));
	EXPECT_EQ(who(), "cba");
	b.takes_touch = true;
	EXPECT_TRUE(tree.late_touch({}));
	EXPECT_THAT(read(), ElementsAre("c touched", "b touched"));
	c.takes_early = true;
	EXPECT_TRUE(tree.early_touch({}));
	EXPECT_THAT(read(), ElementsAre("c early"));
	tree.set_paused(true);
	c.set_in_pause(Node::InPause::GOES_ON);
	read();
	EXPECT_FALSE(tree.late_touch({}));
	EXPECT_EQ(who(), "c");
	// Unlike touches, a notice goes from front to back and reaches nodes that stand still in the
	// pause.
	tree.notify(Notice::BACK);
	EXPECT_THAT(read(), ElementsAre("a back", "b back", "c back"));
}

TEST_F(TreeTest, TakenDownItEmptiesItselfFromTheBack) {
	auto other = std::make_unique<Tree>();
	other->root().make<Diarist>("a").make<Diarist>("b");
	Diarist& c = other->root().make<Diarist>("c");
	c.later([] { diary.push_back("never"); });
	read();
	// The root's children end one by one, the last first: `c` is destroyed before `b` leaves. The
	// call that `c` put off is dropped.
	other.reset();
	EXPECT_THAT(read(), ElementsAre("c leaves", "~c", "b leaves", "a leaves", "~a", "~b"));
}

TEST(Tree, ASceneMayAskForLongerThanAPageThatHasJustCome) {
	class Told : public Node {
		void enter() override { tree()->page_turned(0.7); }
	};
	Scenes::add("told", [] { return std::make_unique<Told>(); });
	Tree tree;
	tree.change_scene("told");
	// The first step brings the scene in, so 35 steps, or 0.58 of the 0.7 seconds, have passed
	// since. Twelve more make 0.78.
	for (int frame = 0; frame < 36; ++frame) tree.step(1 / 60.0);
	EXPECT_TRUE(tree.page_is_new());
	for (int frame = 0; frame < 12; ++frame) tree.step(1 / 60.0);
	EXPECT_FALSE(tree.page_is_new());
}
