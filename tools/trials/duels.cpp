// Ada and Bob duel each other for evenings on end, every other time with Cyd in the house: `duels [evenings] [seed] [seconds
// of a duel]`. Invites cross each other, are called off and turned down, apps are killed, signals go and answers get lost. A
// duel must have one result, the same on every phone, with the coins that the players' own diaries tell of. Nobody may be led
// into a duel that they called off, nor be left alone at a table when the service could have heard of that in time. Where
// something is wrong, the evening's diaries are told.

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/ui/inspect.h"
#include "engine/ui/touches.h"
#include "src/common/lobby.h"
#include "src/online/arcade.h"
#include "src/online/saves/save_sync.h"
#include "src/pages/duels/duel_inbox.h"
#include "src/pusher/rules/run.h"
#include "src/pusher/scene/pusher_loader.h"
#include "src/pusher/surprises/all_surprises.h"
#include "tools/services/service_stand_in.h"
#include "tools/given.h"
#include "tools/trials/side_by_side.h"

#include <cstdio>
#include <filesystem>

using Text::filled, Text::upper;

namespace {

// Seconds.
constexpr double FRAME = 1 / 30.0, EVENING = 900, THINKS_EVERY = 0.2;
constexpr double KILLED_EVERY = 150, DEAF_EVERY = 150, INVITES_EVERY = 40, CALLS_OFF_EVERY = 25;
constexpr double HEARD_WITHIN = 4;  // once there is a signal, the service knows what was called off, and the last count
constexpr double GRACE = 15;        // so long it waits for that count
constexpr double OVER_WITHIN = 40;  // after its end nobody sits at a duel's table any more, signal or not

double now() { return static_cast<double>(Clock::msec()) / 1000; }

// One player's part in a duel.
struct Seat {
	bool sat = false, stuck = false;
	double starts_at = 0, ends_at = 0;
	int64_t won = 0;
	bool told = false;                  // the service must know of all that
	double off_at = -1, heard_at = -1;  // it was called off here, and the service must know
	std::string result;                 // "ADA 12 BOB 7 ADA WINS"
};

struct Note {
	double at;
	std::string text;
};

// Somebody with a phone, whose app may be dead.
class Player {
public:
	const std::string name;
	std::map<std::string, Seat> seats;  // by duel
	std::vector<Note> diary;
	std::vector<std::string> faults;
	int kills = 0, losses = 0;

	Player(const std::string& name, const std::string& home, ServiceStandIn& service, uint64_t seed)
		: name(name), home_(home + "/" + name), service_(service), dice_(seed) {
		begin();
		ArcadeClient& client = *Arcade::client(app_->tree);
		client.base_url = service_.url();
		client.pairing_code.connect_once(client, [this](const std::string& code) { service_.tell("confirm " + this->name + " " + code); });
		client.begin_pairing();
	}
	bool is_linked() const { return Arcade::client(app_->tree)->is_linked(); }

	void frame(bool plays) {
		take_phone();
		if (plays) meet_trouble();
		if (app_) app_->tree.step(FRAME);
		if (app_ && plays) {
			look_at_table();
			if (now() >= thinks_at_) think();
		}
		pending_duel_ = Arcade::pending_duel_id;
	}

private:
	struct App {
		Tree tree;
		DuelInbox& inbox = tree.root().make<DuelInbox>();
	};
	const std::string home_;
	ServiceStandIn& service_;
	Random dice_;
	std::unique_ptr<App> app_;
	std::string pending_duel_;  // Arcade's, while the others have the process
	double dead_until_ = 0, deaf_until_ = 0, heard_since_ = 0;
	std::string table_, last_;  // the duel that is played here now, and the last one
	std::vector<std::string> texts_;
	const char* page_ = "";
	double page_since_ = 0, answers_at_ = 0, thinks_at_ = 0;
	double asked_at_ = 0;  // for a duel, whichever there is

	void note(const std::string& text) { diary.push_back({now(), name + " " + text}); }
	bool happens(double every, double within) { return dice_.real() < within / every; }

	// ---- The phone

	// All of them are in one process, and take turns.
	void take_phone() const {
		Files::set_user_folder(home_);
		Arcade::pending_duel_id = pending_duel_;
	}
	void begin() {
		take_phone();
		app_ = std::make_unique<App>();
		auto client = std::make_unique<ArcadeClient>();
		client->sync.folder = home_;  // its threads go on while the others have the process
		client->sync.cache_path = home_ + "/quorvale_sync.json";
		client->load_files();
		app_->tree.root().add(std::move(client), 0);
		Lobby::open_lobby(app_->tree);
		page_ = "";
	}
	void meet_trouble() {
		if (app_ && happens(KILLED_EVERY, FRAME)) {
			note("is killed");
			++kills;
			app_ = nullptr;
			Arcade::pending_duel_id.clear();
			table_.clear();
			dead_until_ = now() + dice_.real(0.5, 15);
		} else if (!app_ && now() >= dead_until_) {
			note("starts again");
			begin();
		}
		if (now() >= deaf_until_ && happens(DEAF_EVERY, FRAME)) {
			deaf_until_ = now() + dice_.real(0.5, dice_.real() < 0.5 ? 8 : 60);
			note("has no signal until " + std::to_string(deaf_until_));
			++losses;
		}
		const bool deaf = now() < deaf_until_;
		if (app_) Arcade::client(app_->tree)->base_url = deaf ? "http://127.0.0.1:9" : service_.url();
		if (!app_ || deaf) heard_since_ = now();
		for (auto& [duel, seat] : seats) {
			if (seat.off_at >= 0 && seat.heard_at < 0 && heard_from(seat.off_at)) seat.heard_at = now();
			if (now() < seat.ends_at + GRACE && heard_from(seat.ends_at)) seat.told = true;
		}
	}
	// What the phone has to say since then.
	bool heard_from(double since) const { return now() > std::max(since, heard_since_) + HEARD_WITHIN; }

	// ---- At the table

	PusherLoader* machine() const {
		auto* machine = dynamic_cast<PusherLoader*>(app_->tree.scene());
		return machine && machine->handed_over() ? machine : nullptr;
	}
	void look_at_table() {
		const std::string table = machine() ? machine()->marks()["duel"].text() : "";
		if (table != table_ && !table.empty()) sit_down(table);
		table_ = table;
		if (table.empty()) return;
		Seat& seat = seats[table];
		seat.won = machine()->run->duel_count();
		const bool stuck = now() > seat.ends_at + OVER_WITHIN;
		if (stuck && !std::exchange(seat.stuck, true)) faults.push_back(name + " still sits at " + table);
	}
	void sit_down(const std::string& duel) {
		Seat& seat = seats[last_ = duel];
		const ArcadeClient& client = *Arcade::client(app_->tree);
		const int64_t won = machine()->run->duel_count();
		note(filled("sits down at %s with %d", duel, won));
		if (seat.off_at > asked_at_) faults.push_back(name + " was led into " + duel);
		if (seat.won != won) faults.push_back(filled("%s came back to %s with %d, not %d", name, duel, won, seat.won));
		seat.sat = true;
		seat.starts_at = now() + client.duel_starts_in();
		seat.ends_at = now() + client.duel_ends_in();
	}

	// ---- What the player reads, and does then

	struct Page {
		const char* says;
		void (Player::*answer)();
	};
	static const std::vector<Page> PAGES;

	void think() {
		thinks_at_ = now() + THINKS_EVERY;
		texts_ = Inspect::texts(app_->tree.root());
		texts_.emplace_back();  // for who reads nothing
		const auto page = std::ranges::find_if(PAGES, [this](const Page& page) {
			return std::ranges::any_of(texts_, [&](const std::string& text) { return text.find(page.says) != text.npos; });
		});
		if (std::exchange(page_, page->says) != page->says) {
			page_since_ = now();
			answers_at_ = now() + dice_.real(0.8, 8);
			if (*page_) note(std::string("reads: ") + page_);
		}
		if (now() >= answers_at_ || !*page_) (this->*page->answer)();
	}
	bool tap(const char* key) {
		const bool answered = Touches::tap(app_->tree, key).empty();
		if (answered) note(std::string("taps ") + key);
		return answered;
	}
	std::string newest() const { return ArcadeClient::key_of(Arcade::client(app_->tree)->duel["id"]); }
	void call_off(const char* key) {
		const std::string duel = newest();
		if (tap(key)) seats[duel].off_at = now();
	}

	void play() {
		if (!table_.empty()) {
			for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT}) Touches::deliver(app_->tree, {phase, 0, {540, 1400}});
		} else if (machine()) {
			if (!machine()->is_duel()) Lobby::open_lobby(app_->tree);
		} else if (happens(now() < seats[last_].ends_at ? 2 : INVITES_EVERY, THINKS_EVERY)) {  // or back to the table
			app_->inbox.open();
		}
	}
	void invite() {
		if (tap("SEND THE INVITE")) asked_at_ = now();
	}
	void wait() {
		if (happens(CALLS_OFF_EVERY, THINKS_EVERY)) call_off("CALL IT OFF");
	}
	void answer_invite() {
		if (dice_.real() < 0.8) tap("ACCEPT");
		else call_off("NOT NOW");
	}
	void read_result() {
		if (now() < page_since_ + 3) return;  // the figures roll
		// Whoever waited for an answer without a signal may find that it was played to its end.
		const std::string duel = ArcadeClient::is_over(Arcade::client(app_->tree)->duel) ? newest() : last_;
		Seat& seat = seats[duel];
		seat.result = result();
		note(duel + ": " + seat.result);
		if (dice_.real() < 0.3 && tap("REMATCH")) asked_at_ = now();
		else if (machine()) Lobby::open_lobby(app_->tree);
		else tap("BACK TO THE MACHINE");
		page_ = "";  // the same one may come again
	}
	std::string result() const {
		std::vector<std::string> words(std::ranges::find(texts_, "COINS THIS DUEL") + 1, texts_.end());
		words.resize(4);
		for (std::string& word : words)
			if (word == "YOU") word = upper(name);
		if (words[0] > words[2]) std::swap_ranges(words.begin(), words.begin() + 2, words.begin() + 2);
		std::string all;
		for (const std::string& word : words) all += word + " ";
		for (const std::string& text : texts_)
			if (text == "YOU WIN") all += upper(name) + " WINS";
			else if (text == "DEAD HEAT" || text.ends_with(" WINS")) all += text;
		return all;
	}
	void wait_for_result() {
		if (!heard_from(page_since_)) return;
		if (newest() == last_) faults.push_back(name + " never got the result of " + last_);  // else it made way for an invite
		Lobby::open_lobby(app_->tree);
	}
	void go_on() {
		if (machine()) Lobby::open_lobby(app_->tree);
		else tap("BACK");
	}
	void stay() {}
};

const std::vector<Player::Page> Player::PAGES = {
	{"COINS THIS DUEL", &Player::read_result},
	{"CHALLENGES YOU", &Player::answer_invite},
	{"INVITE SENT", &Player::wait},
	{"SEND THE INVITE", &Player::invite},
	{"Asking Fenk", &Player::stay},
	{"has not settled", &Player::wait_for_result},
	{"Needs a signal", &Player::go_on},
	{"turned the duel down", &Player::go_on},
	{"was called off", &Player::go_on},
	{"invite lapsed", &Player::go_on},
	{"There is no duel", &Player::go_on},
	{"", &Player::play},
};

// ---- An evening

struct Evening {
	int duels = 0, settled = 0, called_off = 0, alone = 0, kills = 0, losses = 0;
	int faults = 1;  // unless it came to its end
};
using Players = std::vector<std::unique_ptr<Player>>;

void compare(const std::string& duel, const Players& players, Evening& evening, std::vector<std::string>& faults) {
	std::set<std::string> results;
	std::vector<const Player*> sat;
	double heard_at = INFINITY;
	bool off = false;
	for (const auto& player : players) {
		const Seat& seat = player->seats[duel];
		if (seat.sat) sat.push_back(player.get());
		if (!seat.result.empty()) results.insert(seat.result);
		off = off || seat.off_at >= 0;
		if (seat.heard_at >= 0) heard_at = std::min(heard_at, seat.heard_at);
	}
	evening.duels += sat.size() == 2;
	evening.settled += results.size() == 1;
	evening.called_off += off;
	if (results.size() > 1) faults.push_back(duel + " has two results");
	for (const Player* player : sat) {
		const Seat& seat = player->seats.at(duel);
		const std::string coins = filled("%s %d ", upper(player->name), seat.won);
		if (seat.told && !results.empty() && results.begin()->find(coins) == std::string::npos)
			faults.push_back(filled("%s won %d in %s", player->name, seat.won, duel));
	}
	if (sat.size() != 1 || !off) return;
	const Seat& alone = sat[0]->seats.at(duel);
	evening.alone += alone.won > 0;
	if (alone.won > 0 && heard_at < alone.starts_at) faults.push_back(sat[0]->name + " was left alone at " + duel);
}

void tell(int number, const std::vector<std::string>& faults, const Players& players) {
	std::vector<Note> notes;
	for (const auto& player : players) notes.insert(notes.end(), player->diary.begin(), player->diary.end());
	std::ranges::stable_sort(notes, {}, &Note::at);
	std::string all = filled("\nEvening %d\n", number);
	for (const std::string& fault : faults) all += fault + "\n";
	for (const Note& note : notes) all += filled("%s %s\n", std::to_string(note.at), note.text);
	std::fputs(all.c_str(), stdout);
	std::fflush(stdout);
}

Evening play(int number, uint64_t seed, double length) {
	Clock::take("2026-03-12");
	Random dice(seed * 1'000'000 + static_cast<uint64_t>(number));
	Seeds::fix(dice.bits());
	std::string folder = std::filesystem::temp_directory_path() / "duels-XXXXXX";
	if (!mkdtemp(folder.data())) return {};
	ServiceStandIn service;
	service.start();
	service.tell(filled("pace 8 %s", Text::of(length)));

	Players players;
	for (const char* name : {"Ada", "Bob", "Cyd"})
		if (players.size() < 2 || number % 2) players.push_back(std::make_unique<Player>(name, folder, service, dice.bits()));
	auto frame = [&](bool plays) {
		Web::keep_pace(FRAME);
		Clock::advance(FRAME);
		for (const auto& player : players) player->frame(plays);
	};
	while (!std::ranges::all_of(players, &Player::is_linked)) frame(false);
	service.tell(filled("fault cut on /duel share 0.02 seed %d", dice.whole(1, 1'000'000)));
	for (const double end = now() + EVENING; now() < end;) frame(true);

	Evening evening;
	std::set<std::string> duels;
	std::vector<std::string> faults;
	for (const auto& player : players) {
		for (const auto& [duel, seat] : player->seats) duels.insert(duel);
		faults.insert(faults.end(), player->faults.begin(), player->faults.end());
		evening.kills += player->kills;
		evening.losses += player->losses;
	}
	for (const std::string& duel : duels) compare(duel, players, evening, faults);
	evening.faults = static_cast<int>(faults.size());
	if (!faults.empty()) tell(number, faults, players);
	players.clear();
	std::filesystem::remove_all(folder);
	return evening;
}

}  // namespace

int main(int count, char** arguments) {
	set_has_display(false);
	Scenes::add(Lobby::SCENE, [] { return std::make_unique<Node>("Lobby"); });
	Scenes::add("main", [] { return std::make_unique<PusherLoader>(); });
	AllSurprises::hand_in();
	const int evenings = given(count, arguments, 1, 16);
	const auto seed = given<uint64_t>(count, arguments, 2, 1);
	const double length = given(count, arguments, 3, 30.0);
	constexpr int Evening::*FIGURES[] = {&Evening::duels, &Evening::settled, &Evening::called_off, &Evening::alone,
	                                     &Evening::kills, &Evening::losses,  &Evening::faults};
	Evening all{.faults = 0};
	for (const Evening& each : side_by_side<Evening>(evenings, [&](int number) { return play(number, seed, length); }))
		for (auto figure : FIGURES) all.*figure += each.*figure;
	std::printf("%d duels of two, %d settled; %d invites called off, %d played alone; %d kills, %d signals lost; %d faults\n",
	            all.duels, all.settled, all.called_off, all.alone, all.kills, all.losses, all.faults);
	return all.faults > 0;
}
