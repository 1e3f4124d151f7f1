/*
 * Connects functions to signals and checks who hears an emission, in which order and until when.
 * Listeners are free lambdas, lambdas tied to an `Object`, or methods of one; the tie ends the
 * connection when the object dies, as `cut` does by hand. `Ref`, which can tell that its object
 * has died, is tested last.
 */
#include "engine/tree/signal.h"

#include <gmock/gmock.h>

#include <string>

using testing::ElementsAre;

namespace {

struct Listener : Object {
	int sum = 0;
	void add(int n) { sum += n; }
	void count() { ++sum; }
};
struct Louder : Listener {};

}  // namespace

TEST(Signal, ListenersHearInTheOrderInWhichTheyConnected) {
	Signal<int> signal;
	std::vector<std::string> heard;
	for (const char* name : {"a", "b", "c"}) signal.connect([&heard, name](int n) { heard.push_back(name + std::to_string(n)); });
	signal.emit(7);
	signal(8);
	EXPECT_THAT(heard, ElementsAre("a7", "b7", "c7", "a8", "b8", "c8"));
}

TEST(Signal, ListenersMayTakeFewerArguments) {
	Signal<int, const std::string&, Object&> signal;
	Louder all;
	std::string heard;
	signal.connect([&](int n, const std::string& text, Object& who) { heard += std::to_string(n) + text + (&who == &all ? "!" : "?"); });
	signal.connect([&](int n, const std::string& text) { heard += text + std::to_string(n); });
	signal.connect([&](int n) { heard += std::to_string(n); });
	signal.connect([&] { heard += "."; });
	// `add` is inherited, so `&Louder::add` is a pointer to a member of `Listener`, which
	// `connect` has to accept together with a `Louder`. The sum of 4 is 3 from `add` and 1 from
	// `count`.
	signal.connect(all, &Louder::add);
	signal.connect(all, &Louder::count);
	signal.emit(3, "x", all);
	EXPECT_EQ(heard, "3x!x33.");
	EXPECT_EQ(all.sum, 4);
}

TEST(Signal, ConnectionsEndWhenCutWithTheirOwnerOrAfterOneCall) {
	Signal<int> signal;
	auto owner = std::make_unique<Listener>();
	Listener other;
	Connection first = signal.connect(*owner, &Listener::add), second = signal.connect(other, &Listener::add);
	int once = 0;
	signal.connect_once(other, [&once] { ++once; });
	EXPECT_EQ(signal.listeners(), 3u);
	signal.emit(1);
	EXPECT_EQ(owner->sum, 1);
	owner.reset();
	EXPECT_FALSE(first.connected());
	signal.emit(1);
	EXPECT_EQ(other.sum, 2);
	EXPECT_EQ(once, 1);
	second.cut();
	signal.emit(1);
	EXPECT_EQ(other.sum, 2);
	// The owner's death, the single call and the cut have taken one listener each.
	EXPECT_EQ(signal.listeners(), 0u);
	EXPECT_FALSE(Connection().connected());
}

TEST(Signal, CutAndDeadListenersAreLetGoOfWithoutAnEmission) {
	Signal<> signal;
	auto held = std::make_shared<int>(1);
	signal.connect([held] {}).cut();
	// The closure with its copy of `held` may be let go of in `cut` or as late as here, but must
	// not wait for an `emit`.
	signal.connect([] {});
	EXPECT_EQ(held.use_count(), 1);
}

// Rules change who listens while they are told.
TEST(Signal, SurvivesWhateverListenersDo) {
	auto signal = std::make_unique<Signal<int>>();
	std::vector<std::string> heard;
	auto victim = std::make_unique<Listener>();
	Connection late, doomed;
	signal->connect([&](int n) {
		heard.push_back("first" + std::to_string(n));
		if (n == 1) {
			doomed.cut();
			victim.reset();
			late = signal->connect([&](int m) { heard.push_back("late" + std::to_string(m)); });
			// An emission inside an emission. It already reaches `late`, while the outer one keeps
			// to those connected when it began: "late2" comes, "late1" doesn't. Both pass over the
			// listeners that were cut or died.
			signal->emit(2);
		}
		// The signal dies during its own emission, which still reaches the rest: "last3" and
		// "late3" follow.
		if (n == 3) signal.reset();
	});
	doomed = signal->connect([&] { heard.push_back("cut"); });
	signal->connect(*victim, [&] { heard.push_back("dead"); });
	signal->connect([&](int n) { heard.push_back("last" + std::to_string(n)); });
	signal->emit(1);
	EXPECT_THAT(heard, ElementsAre("first1", "first2", "last2", "late2", "last1"));
	heard.clear();
	signal->emit(3);
	EXPECT_THAT(heard, ElementsAre("first3", "last3", "late3"));
	EXPECT_EQ(signal, nullptr);
}

TEST(Ref, TellsGoneFromNone) {
	auto object = std::make_unique<Louder>();
	Ref<Louder> ref = object.get();
	Ref<Listener> wider = ref;
	EXPECT_TRUE(wider == object.get());
	EXPECT_EQ(ref->object_id(), object->object_id());
	EXPECT_NE(Louder().object_id(), Louder().object_id());
	object.reset();
	EXPECT_FALSE(ref);
	EXPECT_TRUE(ref.gone());
	EXPECT_TRUE(wider.gone());
	// Converting a `Ref` after the death keeps the difference between gone and never set, though a
	// gone one equals null.
	EXPECT_TRUE(Ref<Listener>(ref).gone());
	EXPECT_FALSE(Ref<Louder>().gone());
	EXPECT_TRUE(ref == nullptr);
}
