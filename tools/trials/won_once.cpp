// The coin pusher, the claw and Tall Order are killed again and again within three seconds of a win, as a run is left,
// and as it ends: `won_once [kills of each game] [seed]`. Whoever comes back must find album, run, save and the house's
// board in agreement: each piece won once or still to be won, each run booked and posted once or still open.

#include "engine/base/files.h"
#include "engine/base/random.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/base/workers.h"
#include "engine/ui/touches.h"
#include "src/claw/screen/vuzaredadarod.h"
#include "src/common/games.h"
#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "src/prizes/things/things.h"
#include "src/pusher/rules/run.h"
#include "src/pusher/scene/pusher_loader.h"
#include "src/tall_order/screen/tall_order.h"
#include "tools/given.h"

#include <chrono>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <sstream>
#include <thread>

#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

// Started plainly, the program gives each game a thread that starts this same program over and
// over on that game's own folder; started with a game's name, a folder and a seed, it is one such
// life and ends by killing itself. A life opens its game, holds what it finds against the notes of
// the life before, brings a run to the brink of a win, writes new notes and then wins, leaves or
// ends. Only files pass from one life to the next: saves, queue, notes and faults. The parent
// counts the fault lines once the kills are done.
extern char** environ;

namespace {

// The album lies in the pusher's save, whichever game is played. It is loaded anew at each call,
// so this counts what is on disk and not what a game holds in memory.
int64_t in_album() {
	SaveData album(Games::find("pusher")->save);
	album.load_file();
	int64_t all = 0;
	for (const auto& [id, count] : album.prize_counts()) all += count;
	return all;
}

// ---- The games, played by hand where chance would take too long

class Player {
public:
	Tree tree;
	virtual ~Player() = default;

	virtual bool came_back() const = 0;  // a run that was open
	virtual void carry_on() = 0;
	virtual void begin() = 0;            // until the run counts as one
	// Comes after begin() or carry_on() and before pieces() is noted, so a piece added here is
	// part of the count that the next life must find.
	virtual void make_ready() {}         // for a win
	virtual void win() = 0;
	virtual void end() = 0;
	virtual void leave() = 0;

	virtual int64_t booked() const = 0;  // runs, ever
	virtual int64_t prizes() const = 0;  // this run's, as the album counts them
	virtual int64_t pieces() const = 0;  // that can be won, and that were
	bool save_knows = false;             // and tells the prizes of all runs instead
	// If false, look() expects no new post after a run was left, though it still expects that run
	// to be booked or open.
	bool posts_what_is_left = true;

	// Steps whole sixtieths without waiting for the clock: 3.1 seconds are 186 frames, done as
	// fast as the machine can.
	void run(double seconds) {
		for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) {
			attend();
			tree.step(1 / 60.0);
		}
	}

protected:
	template <class Maker>
	void open(Maker make) {
		// Leaving a run leads to the lobby, so a bare node stands in for it.
		Scenes::add(Lobby::SCENE, [] { return std::make_unique<Node>("Lobby"); });
		tree.change_scene("game", make);
		tree.step(1 / 60.0);
	}
	virtual void attend() {}  // nothing but what this trial does may win or end anything
};

class Pusher : public Player {
public:
	Pusher() {
		posts_what_is_left = false;
		open([] { return std::make_unique<PusherLoader>(); });
		while (!scene().handed_over()) tree.step(1 / 60.0);
		run(0.5);
	}
	bool came_back() const override { return scene().paused(); }
	void carry_on() override { tap(); }
	void begin() override {
		tap();
		run(0.5);
	}
	void make_ready() override {
		// The remainder keeps the number below Things::count() and changes the thing as pieces()
		// grows.
		auto coin = Coin::create(Coin::PRIZE, static_cast<int>(pieces() % Things::count()));
		coin->set_position(Vec3(0, 2.5, 0));
		next_ = scene().table->add_coin(std::move(coin));
	}
	// Needs the coin from make_ready(). It is only moved here; the win itself is left to the
	// frames that live() runs afterwards.
	void win() override { next_->set_transform(Transform::at(Vec3(0, -1, 6))); }
	void end() override {
		game().bank = 0;
		game().tick(100, false);
	}
	void leave() override { scene().walk_out(); }
	int64_t booked() const override {
		SaveData save(Games::find("pusher")->save);
		save.load_file();
		return save.lifetime("runs");
	}
	int64_t prizes() const override { return std::ssize(game().found_prizes); }
	// A prize goes from the table to the found ones, so the sum stays the same whether the kill
	// came before or after the win.
	int64_t pieces() const override {
		return prizes() + std::ranges::count_if(scene().table->coins, [](const Ref<Coin>& coin) {
			return coin->kind == Coin::PRIZE && coin->fate == Coin::ON_TABLE;
		});
	}

protected:
	void attend() override {
		// After walk_out() the tree may hold another scene, and scene() would throw on it.
		if (!scene_there() || !scene().run) return;
		game().pending.clear();
		game().round_collected = 0;
	}

private:
	Ref<Coin> next_;
	bool scene_there() const { return dynamic_cast<PusherLoader*>(tree.scene()); }
	PusherLoader& scene() const { return dynamic_cast<PusherLoader&>(*tree.scene()); }
	Run& game() const { return *scene().run; }
	void tap() {
		for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT}) Touches::deliver(tree, {.phase = phase, .position = {540, 1400}});
	}
};

class Claw : public Player {
public:
	Claw() {
		open([] { return std::make_unique<Vuzaredadarod>(); });
	}
	bool came_back() const override { return scene().visit->asking(); }
	void carry_on() override { scene().visit->play_on(); }
	void begin() override {
		while (machine().state != ButterMachine::AIM) run(0.1);
	}
	void win() override {
		for (ButterPlush* plush : machine().plush()) {
			// Won plushes stay in the list, and moving one of them would win nothing new.
			if (plush->won) continue;
			plush->set_transform(Transform::at({-1.61, -0.3, 0.91}));
			return plush->wake();
		}
	}
	void end() override {
		machine().tries = 0;
		machine().state = ButterMachine::SETTLE;
		machine().timer = ButterMachine::SETTLE_TIME;
	}
	void leave() override { scene().visit->walk_out(); }
	int64_t booked() const override {
		ButterSave save;
		save.load_file();
		return save.runs;
	}
	int64_t prizes() const override {
		const std::vector<Id>& won = scene().keep->prizes();
		// The chase counts twice in the album: three prizes with the chase among them make 4.
		// pieces() counts it once.
		return std::ssize(won) + std::ranges::count(won, machine().chase);
	}
	int64_t pieces() const override {
		return std::ssize(scene().keep->prizes()) + std::ranges::count_if(machine().plush(), [](const ButterPlush* plush) { return !plush->won; });
	}

protected:
	void attend() override {
		// Aiming time is filled up before each frame, so it can't run out while the trial waits.
		if (dynamic_cast<Vuzaredadarod*>(tree.scene()) && machine().state == ButterMachine::AIM) machine().aim_left = ButterMachine::AIM_TIME;
	}

private:
	Vuzaredadarod& scene() const { return dynamic_cast<Vuzaredadarod&>(*tree.scene()); }
	ButterMachine& machine() const { return *scene().machine; }
};

// Its one plush is won by the end itself, and who leaves it is booked nowhere.
class Tower : public Player {
public:
	Tower() {
		save_knows = true;
		open([] { return std::make_unique<TallOrder>(); });
	}
	bool came_back() const override { return scene().visit->asking(); }
	void carry_on() override { scene().visit->play_on(); }
	void begin() override {
		// Stops one piece below the top, so that the next drop decides the run: win() lands it,
		// end() misses.
		while (game().height < game().TOP - 1) {
			if (game().sliding()) land(0);
			if (game().state == game().CHOICE) game().keep_going();
			run(0.1);
		}
		while (!game().sliding()) run(0.1);
	}
	void win() override { land(0); }
	void end() override { land(3); }
	void leave() override { end(); }
	int64_t booked() const override { return save().games; }
	// The tops of all runs, not of this one, which is why save_knows is set.
	int64_t prizes() const override { return save().tops; }
	int64_t pieces() const override { return 1; }

private:
	TallOrder& scene() const { return dynamic_cast<TallOrder&>(*tree.scene()); }
	TallOrderGame& game() const { return *scene().game; }
	static TallOrderSave save() {
		TallOrderSave save;
		save.load_file();
		return save;
	}
	void land(double offset) {
		while (!game().sliding()) run(0.1);
		// Sets the sliding piece relative to the one below, so offset 0 is a perfect landing.
		game().x = game().below().x + offset;
		game().drop();
	}
};

// ---- A process that will be killed

struct Kind {
	const char* name;
	std::unique_ptr<Player> (*open)();
};
const Kind KINDS[] = {
	{"pusher", [] { return std::unique_ptr<Player>(new Pusher); }},
	{"claw", [] { return std::unique_ptr<Player>(new Claw); }},
	{"tall_order", [] { return std::unique_ptr<Player>(new Tower); }},
};

// What must be found again, written before anything happens.
constexpr const char *NOTES = "notes.json", *FAULTS = "faults.txt";

// A linked phone without a signal: all that it posts stays in its queue.
constexpr const char *LINK = "quorvale_link.json", *QUEUE = "quorvale_queue.json";
void link_phone() {
	// Written only by the first life in a folder; later ones find the link in place.
	if (!Files::exists(LINK)) SafeJson::write(LINK, Map{{"token", "t"}, {"player", Map{{"id", 1}, {"name", "Ada"}}}});
}
int64_t posted() { return std::ssize(SafeJson::read(QUEUE).list()); }

class Life {
public:
	Life(const Kind& kind, uint64_t seed) : dice_(seed), notes_(SafeJson::read(NOTES).map()), player_(kind.open()) {}

	void live() {
		look();
		if (player_->came_back()) player_->carry_on();
		else begin();
		player_->make_ready();
		wait_until_kept();
		notes_.set("prizes", player_->prizes());
		notes_.set("pieces", player_->pieces());
		// A run without a prize isn't booked everywhere when it is left.
		const std::string act = player_->prizes() == 0 || dice_.real() < 0.6 ? "won" : dice_.real() < 0.5 ? "left" : "ended";
		// With a prize in hand the odds are 60% won, 20% left and 20% ended; without one it is
		// always a win.
		notes_.set("act", act);
		// Must be on disk before kill_soon(), or the next life would compare with the wrong act.
		SafeJson::write(NOTES, notes_, false);
		// Half of the lives die during the act or shortly after it, the others after up to three
		// seconds of play.
		const bool in_the_act = dice_.real() < 0.5;
		if (in_the_act) kill_soon();
		if (act == "left") player_->leave();
		else if (act == "ended") player_->end();
		else player_->win();
		player_->run(in_the_act ? 30 : dice_.real(0, 3));
		raise(SIGKILL);
	}

private:
	Random dice_;
	Map notes_;
	std::unique_ptr<Player> player_;

	void fault(const char* what, int64_t found, int64_t due) {
		// notes_ still holds the act of the life before, which is the one that led to this fault.
		// The line goes to the file at once, as this process will be killed too.
		Files::append(FAULTS, Text::filled("%s: %s: %d instead of %d\n", notes_["act"].text(), what, found, due));
	}
	// The last piece may have been won or not, and the run knows.
	void look() {
		const bool open = player_->came_back(), known = open || player_->save_knows;
		// A run is either booked or open, so with 4 booked before it, 4 and an open one or 5 and
		// none both make 5. Once a pusher or claw run is over, its prizes are known only from the
		// notes.
		const int64_t album = in_album(), runs = player_->booked() + open, prizes = known ? player_->prizes() : notes_["prizes"].whole();
		// The first life has nothing to compare with; begin() then sets the first runs and album.
		if (notes_.empty()) return;
		if (runs != notes_["runs"].whole()) fault("runs booked or open", runs, notes_["runs"].whole());
		else if (album != notes_["album"].whole() + prizes) fault("prizes in the album", album, notes_["album"].whole() + prizes);
		if (open && player_->pieces() != notes_["pieces"].whole()) fault("pieces won or to be won", player_->pieces(), notes_["pieces"].whole());
		// A run that is over must have added one post: 7 in the notes call for 8 now, but still 7
		// if it is open.
		const bool ended = !open && (notes_["act"].text() != "left" || player_->posts_what_is_left);
		if (posted() != notes_["posts"].whole() + ended) fault("runs posted", posted(), notes_["posts"].whole() + ended);
		// The notes take what was found and not what was due, so one fault isn't told again by
		// every later life.
		notes_.set("posts", posted());
		notes_.set("runs", runs);
		notes_.set("album", album - (known ? prizes : 0));
	}
	void begin() {
		player_->begin();
		notes_.set("runs", player_->booked() + 1);
		// The album without what prizes() tells, so that look() can add the prizes again. For the
		// tower, 4 in the album less 4 tops is 0, and after a fifth top 0 + 5 is due.
		notes_.set("album", in_album() - player_->prizes());
	}
	void wait_until_kept() {
		constexpr double KEPT_EVERY = 3.1, PATIENCE = 20;  // seconds
		// Work under way is finished first, then the game plays on long enough to save again, and
		// that save is waited for as well. Otherwise a kill could lose what the notes already
		// promise.
		Workers::settle(PATIENCE);
		player_->run(KEPT_EVERY);
		Workers::settle(PATIENCE);
	}
	// At any moment, also between two files.
	void kill_soon() {
		// The exponent is drawn evenly, so short waits are as common as long ones: 1 gives 10
		// microseconds, 4.5 about 32 milliseconds.
		const double wait = std::pow(10, dice_.real(1, 4.5));  // microseconds
		std::thread([wait] {
			std::this_thread::sleep_for(std::chrono::microseconds(static_cast<int>(wait)));
			// SIGKILL ends the whole process, not just this thread, wherever the main thread is at
			// that moment.
			raise(SIGKILL);
		}).detach();
	}
};

// ---- All of them

// What went wrong, and how often.
std::map<std::string, int> play(const Kind& kind, int kills, uint64_t seed, const std::string& folder) {
	Random dice(seed);
	for (int i = 0; i < kills; ++i) {
		// Four words, which is how main() knows a life from the parent. They must outlive the
		// spawn, since arguments points into them.
		const std::string words[] = {"won_once", kind.name, folder, std::to_string(dice.bits())};
		std::vector<char*> arguments;
		for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
		arguments.push_back(nullptr);
		pid_t life = 0;
		int how = 0;
		posix_spawn(&life, "/proc/self/exe", nullptr, nullptr, arguments.data(), environ);
		waitpid(life, &how, 0);
		// A life has to die by SIGKILL. Any other end stops this game's trial, and i is the number
		// of kills that went before.
		if (!WIFSIGNALED(how) || WTERMSIG(how) != SIGKILL) return {{"a process ended by itself", i}};
	}
	std::map<std::string, int> faults;
	std::istringstream lines(Files::read(folder + "/" + FAULTS).value_or(""));
	// Cuts the numbers after the last colon, so "won: runs posted: 3 instead of 4" and "won: runs
	// posted: 5 instead of 6" count as one fault, twice.
	for (std::string line; std::getline(lines, line);) ++faults[line.substr(0, line.rfind(':'))];
	return faults;
}

}  // namespace

int main(int count, char** arguments) {
	set_has_display(false);
	const Kind* const life = count == 4 ? std::ranges::find(KINDS, std::string_view(arguments[1]), &Kind::name) : std::end(KINDS);
	if (life != std::end(KINDS)) {
		Files::set_user_folder(arguments[2]);
		link_phone();
		// Doesn't return, so all that follows is the parent's.
		Life(*life, given<uint64_t>(count, arguments, 3, 0)).live();
	}
	const int kills = given(count, arguments, 1, 400);
	const auto seed = given<uint64_t>(count, arguments, 2, 1);
	std::string folder = std::filesystem::temp_directory_path() / "won-once-XXXXXX";
	// Replaces the six X in place, so folder holds the real name from here on.
	if (!mkdtemp(folder.data())) return 1;
	Files::set_user_folder(folder);
	std::map<std::string, int> faults[std::size(KINDS)];
	std::vector<std::thread> games;
	for (size_t i = 0; i < std::size(KINDS); ++i)
		games.emplace_back([&, i] { faults[i] = play(KINDS[i], kills, seed + i, folder + "/" + KINDS[i].name); });
	for (std::thread& game : games) game.join();
	bool good = true;
	for (size_t i = 0; i < std::size(KINDS); ++i) {
		const int64_t posts = std::ssize(SafeJson::read(folder + "/" + KINDS[i].name + "/" + QUEUE).list());
		std::printf("%-12s %5d kills, %4d runs posted  %s\n", KINDS[i].name, kills, static_cast<int>(posts), faults[i].empty() ? "all agrees" : "");
		for (const auto& [what, times] : faults[i]) std::printf("    %5d times  %s\n", times, what.c_str());
		good = good && faults[i].empty();
	}
	// The folder stays if anything disagreed, so that its saves and faults can be looked at.
	if (good) std::filesystem::remove_all(folder);
	else std::printf("see %s\n", folder.c_str());
	return good ? 0 : 1;
}
