// Two phones have a dig, a town and a diary each, and three players and their guests are linked there in turn. They buy,
// dig, write, go on unlinked, are killed in the middle of it and talk to a service that loses answers:
// `two_phones [moves of each] [seed]`. A purchase must stay bought and a trip dug, and what gives way to another phone's
// game must stand among the saves that were set aside, and so must all that guests have played. What anybody else has
// played must come back to that player, and to no other.

#include "engine/base/hash.h"
#include "engine/base/json.h"
#include "src/city/rules/city_save.h"
#include "src/common/games.h"
#include "src/common/safe_json.h"
#include "src/dig/game/dig_game.h"
#include "src/dig/keep/dig_record.h"
#include "src/dig/keep/dig_save.h"
#include "src/online/saves/save_merge.h"
#include "tools/trials/killed_phones.h"

#include <fstream>
#include <map>
#include <set>
#include <sstream>

namespace {

const std::vector<std::string> PLAYERS = {"Ada", "Bob", "Cyd"};

// Grows on both phones at once, and has no end.
constexpr const char* DIARY = "diary.json";
GameRecord diary_record() {
	auto merge = [](const Map& mine, const Map& theirs, const std::string&) -> Map { return SaveMerge(mine, theirs).raise_all("pages"); };
	return {.id = "diary", .save = DIARY, .merge = merge};
}

std::string print_of(const Value& world) { return world.map().empty() ? "none" : sha256_hex(Json::print(world)).substr(0, 12); }

// Every state that a dig or a town was ever in, with the one it came of; and each trip by its number.
//	made GAME STATE PARENT, kept GAME STATE, found GAME STATE (on the home screen), trip NUMBER, over NUMBER, gone NUMBER,
//	player NAME (who is linked, or -)
constexpr const char* JOURNAL = "journal.txt";
void note(const std::string& line) { Files::append(JOURNAL, line + "\n"); }

struct Line {
	std::string what, about, state, parent;
	std::string player;  // who plays: the one who is linked, or was so last. A guest leaves the phone to whoever had it before
};
std::vector<Line> read_journal(const std::string& phone) {
	std::vector<Line> all;
	std::string player, host;
	std::istringstream lines(Files::read(phone + "/" + JOURNAL).value_or(""));
	for (std::string text; std::getline(lines, text);) {
		Line line;
		std::istringstream(text) >> line.what >> line.about >> line.state >> line.parent;
		if (line.what == "player") player = line.about == "-" ? host : line.about;
		if (std::ranges::count(PLAYERS, player)) host = player;
		line.player = player;
		all.push_back(line);
	}
	return all;
}

// What a phone has set aside of a game's file, by its path.
std::vector<std::string> set_aside(const std::string& phone, const std::string& file) {
	std::vector<std::string> kept;
	const std::string aside = phone + "/set_aside/", name = file.substr(0, file.rfind('.'));
	for (const std::string& player : Files::list(aside))
		for (const std::string& there : Files::list(aside + player))
			if (there.starts_with(name)) kept.push_back(aside + player + "/" + there);
	return kept;
}

std::set<int64_t> trips_out(const std::vector<Line>& journal, const std::string& player) {
	std::set<int64_t> out;
	for (const Line& line : journal) {
		if (line.what == "trip" && line.player == player) out.insert(std::stoll(line.about));
		if (line.what == "over" || line.what == "gone") out.erase(std::stoll(line.about));
	}
	return out;
}
bool is_aside(int64_t trip, const std::string& phone) {
	return std::ranges::any_of(set_aside(phone, DigSave::SPOT),
	                           [&](const std::string& path) { return DigSave::spot(path).read()["trip_number"].whole() == trip; });
}

class Phone : public KilledPhone {
public:
	Phone(const std::string& folder, int number, int turns) : KilledPhone(folder, number, turns) {
		GameRecords::add(dig_record());
		GameRecords::add(city_record());
		GameRecords::add(diary_record());
	}

private:
	void play_game() override {
		if (dice.real() < 0.15) return change_player();
		const double game = dice.real();
		if (game < 0.5) dig();
		else if (game < 0.8) build();
		else write();
		if (dice.real() < 0.2) leave_for_a_moment();
	}
	void look() override {
		note_player();
		note("found dig " + print_of(SafeJson::read(DigSave::PATH)["game"]));
		note("found city " + print_of(SafeJson::read(CitySave::PATH)["city"]));
	}
	void note_player() { note("player " + (client->is_linked() ? client->player_name() : "-")); }
	bool sit_down(Id scene) {
		open(scene);
		note_player();
		return !put_away();
	}
	void moved(const std::string& kind, const Value& from, const Value& to, const std::function<void()>& keep) {
		note("made " + kind + " " + print_of(to) + " " + print_of(from));
		keep();
		note("kept " + kind + " " + print_of(to));
		count_turn();
		frames();
	}

	// ---- Who plays

	// Whoever unlinks the phone, or is unlinked, goes on all the same.
	void change_player() {
		const double what = dice.real();
		if (what < 0.5) link(dice.pick(PLAYERS));
		else if (what < 0.7) join("Guest" + std::to_string(number) + "x" + std::to_string(dice.whole(0, 1'000'000)));
		else if (what < 0.9) client->unlink();
		else tell("revoke " + client->player_name());
	}
	void join(const std::string& name) {
		client->unlink();
		while (!client->is_linked()) {
			const Value letter = Map{{"code", Json::parse(tell("guest")).value_or(Value())}, {"name", name}};
			const WebRequest request = Fenk::request({Fenk::address()}, "POST", "/api/arcade/guest/join", letter, 10);
			const Fenk::Answer answer = Fenk::read(Web::ask_and_wait(request));
			if (answer.ok) client->adopt(answer.data["token"].text(), answer.data["player"].map());
		}
		while (client->sync.busy()) frame();
	}

	// ---- The diary

	void write() {
		if (!sit_down("diary")) return;
		Map pages = SafeJson::read(DIARY)["pages"].map();
		for (int64_t moves = dice.whole(1, 6); moves > 0 && !put_away(); --moves) {
			const std::string page = std::to_string(number) + "-" + std::to_string(dice.bits());
			pages.set(page, 1);
			note("made diary " + page);
			SafeJson::keep(DIARY, Map{{"pages", pages}});
			note("kept diary " + page);
			count_turn();
			frames();
		}
	}

	// ---- The dig: what its scene does with its two files

	void dig() {
		if (!sit_down(Games::find("dig")->scene)) return;
		DigSave save;
		save.load_file();
		std::unique_ptr<DigGame> game = trip_back(save);
		bool away = game != nullptr;
		if (!game) game = save.make_game(7);
		for (int64_t moves = dice.whole(1, 6); !put_away() && (away || save.game.empty() || moves > 0); --moves) {
			game->rng.set_state(dice.bits());  // no two are the same
			if (away) {
				const int64_t sale = dice.whole(0, 90);
				game->tow_home();
				game->money += sale;
				game->earned += sale;
				note("over " + std::to_string(trip_));
			} else if (!save.game.empty() && dice.real() < 0.4) {
				set_out(save, *game);
				away = true;
				frames();
				continue;
			} else {
				game->money = std::max<int64_t>(0, game->money - dice.whole(1, 20));  // fuel, say
			}
			moved("dig", save.game, game->to_dict(), [&] { save.keep(*game); });
			if (std::exchange(away, false) && !put_away()) DigSave::spot().clear();
		}
	}
	void set_out(const DigSave& save, DigGame& game) {
		game.leave_topside();
		game.on_trip = true;
		game.stick = Vec2(0, 1);
		for (int i = 0; i < 20; ++i) game.advance(DigGame::DT);
		Map held = save.hold(game);
		held.set("trip_number", trip_ = ++last_trip_);
		DigSave::spot().write(held);
		note("trip " + std::to_string(trip_));
	}
	std::unique_ptr<DigGame> trip_back(const DigSave& save) {
		const std::vector<Line> journal = read_journal(Files::user_folder());
		for (const Line& line : journal)
			if (line.what == "trip") last_trip_ = std::max<int64_t>(last_trip_, std::stoll(line.about));
		std::set<int64_t> out = trips_out(journal, journal.back().player);
		const Map held = DigSave::spot().read().map();
		std::unique_ptr<DigGame> game = save.take_back(held);
		trip_ = held["trip_number"].whole();
		last_trip_ = std::max(last_trip_, trip_);
		if (game) out.erase(trip_);
		for (int64_t trip : out) note((is_aside(trip, Files::user_folder()) ? "over " : "gone ") + std::to_string(trip));
		if (!game) DigSave::spot().clear();
		return game;
	}
	int64_t trip_ = 0, last_trip_ = 0;  // this one, and the highest that any player began

	// ---- The town

	void build() {
		if (!sit_down(Games::find("city")->scene)) return;
		CitySave save;
		save.load_file();
		const std::unique_ptr<CityWorld> town = save.make_world(5);
		for (int64_t moves = dice.whole(1, 6); moves > 0 && !put_away(); --moves) {
			town->rng.set_state(dice.bits());
			town->money -= dice.whole(1, 50);
			town->note_order(static_cast<int>(dice.whole(0, 1000)));
			town->day += dice.real() < 0.3;
			const int64_t clock_off = dice.real() < 0.2 ? 5000 : 0;
			moved("city", save.city, town->to_dict(), [&] { save.keep(*town, Clock::unix_time() - clock_off); });
		}
	}
};

// ---- Afterwards

struct States {
	std::map<std::string, std::string> parents;
	std::set<std::string> kept;

	// Whether the one came of the other, or is it.
	bool came_of(std::string state, const std::string& other) const {
		for (int steps = 0; state != "none" && steps < 1'000'000; ++steps) {
			if (state == other) return true;
			const auto at = parents.find(state);
			if (at == parents.end()) return false;
			state = at->second;
		}
		return false;
	}
};

struct Game {
	std::string id, file, world;
};
const Game WORLDS[] = {{"dig", DigSave::PATH, "game"}, {"city", CitySave::PATH, "city"}};

// Each player is linked on both phones once more: what they find there, and what the service has.
std::map<std::string, Value> look_at_all(KilledPhones& phones, bool& agree) {
	std::map<std::string, Value> clouds;
	for (const std::string& player : PLAYERS) {
		phones.settle(player);
		const Value cloud = clouds[player] = phones.service.look("save " + player)["save"];
		for (int phone : {1, 2})
			for (const Game& game : WORLDS)
				agree = print_of(SafeJson::read(phones.home(phone) + "/" + game.file)[game.world]) == print_of(cloud[game.id][game.world]) && agree;
	}
	return clouds;
}

int trial(KilledPhones& phones) {
	bool agree = true;
	const std::map<std::string, Value> clouds = look_at_all(phones, agree);
	std::map<std::string, States> kinds;
	std::map<std::string, std::string> owners;                           // of each state and page
	std::map<std::string, std::vector<std::vector<std::string>>> found;  // by kind, of each player on each phone, in order
	int64_t trips = 0, gone = 0, undone = 0, missing = 0, strange = 0;
	std::set<std::string> guests;
	for (int phone : {1, 2}) {
		std::map<std::pair<std::string, std::string>, std::vector<std::string>> here;
		const std::vector<Line> journal = read_journal(phones.home(phone));
		for (const Line& line : journal) {
			trips += line.what == "trip";
			gone += line.what == "gone";
			if (!std::ranges::count(PLAYERS, line.player)) guests.insert(line.player);
			if (line.what == "made") {
				kinds[line.about].parents.emplace(line.state, line.parent);
				owners.emplace(line.state, line.player);
			}
			if (line.what == "kept") kinds[line.about].kept.insert(line.state);
			if (line.what == "kept" || line.what == "found") here[{line.about, line.player}].push_back(line.state);
		}
		for (auto& [whose, states] : here) found[whose.first].push_back(states);
		for (const std::string& guest : guests)
			for (int64_t trip : trips_out(journal, guest)) gone += !is_aside(trip, phones.home(phone));
	}

	std::printf("%-6s%10s%10s%10s%10s\n", "", "states", "aside", "undone", "missing");
	for (const Game& game : WORLDS) {
		const States& states = kinds[game.id];
		std::vector<std::string> there;
		for (const auto& [player, cloud] : clouds) {
			there.push_back(print_of(cloud[game.id][game.world]));
			strange += there.back() != "none" && owners[there.back()] != player;
		}
		for (int phone : {1, 2})
			for (const std::string& path : set_aside(phones.home(phone), game.file)) there.push_back(print_of(SafeJson::read(path)[game.world]));
		int64_t back = 0, lost = 0;
		for (const auto& phone : found[game.id])
			for (size_t i = 1; i < phone.size(); ++i) back += phone[i] != phone[i - 1] && states.came_of(phone[i - 1], phone[i]);
		for (const std::string& state : states.kept)
			lost += std::ranges::none_of(there, [&](const std::string& kept) { return states.came_of(kept, state); });
		std::printf("%-6s%10zu%10zu%10d%10d\n", game.id.c_str(), states.kept.size(), there.size() - clouds.size(), int(back), int(lost));
		undone += back, missing += lost;
	}
	int64_t pages = 0;
	Map of_guests;
	for (int phone : {1, 2})
		for (const std::string& path : set_aside(phones.home(phone), DIARY)) {
			const Value diary = SafeJson::read(path);
			for (const auto& [page, one] : diary["pages"].map()) of_guests.set(page.text(), one);
		}
	for (const std::string& page : kinds["diary"].kept) {
		const auto cloud = clouds.find(owners[page]);
		pages += !(cloud == clouds.end() ? of_guests : cloud->second["diary"]["pages"].map()).has(page);
	}
	for (const auto& [player, cloud] : clouds)
		for (const auto& [page, one] : cloud["diary"]["pages"].map()) strange += owners[page.text()] != player;
	std::printf("%d trips, %d of them gone; %d guests; %zu pages, %d of them missing; %d states and pages with somebody else; the phones and the service %s\n",
	            int(trips), int(gone), int(guests.size()), kinds["diary"].kept.size(), int(pages), int(strange), agree ? "agree" : "DON'T AGREE");
	return phones.end(agree && trips > 0 && gone + undone + missing + pages + strange == 0);
}

}  // namespace

int main(int count, char** arguments) { return KilledPhones::run<Phone>(count, arguments, 2000, trial); }
