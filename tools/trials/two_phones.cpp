// Two phones of one player have a dig and a town each: they buy, dig, are killed in the middle of it and talk to a
// service that loses answers: `two_phones [moves of each] [seed]`. A purchase must stay bought and a trip dug, and what
// gives way to the other phone's game must stand among the saves that were set aside.

#include "engine/base/hash.h"
#include "engine/base/json.h"
#include "src/city/rules/city_save.h"
#include "src/common/games.h"
#include "src/common/safe_json.h"
#include "src/dig/game/dig_game.h"
#include "src/dig/keep/dig_record.h"
#include "src/dig/keep/dig_save.h"
#include "tools/trials/killed_phones.h"

#include <fstream>
#include <map>
#include <set>
#include <sstream>

namespace {

std::string print_of(const Value& world) { return world.map().empty() ? "none" : sha256_hex(Json::print(world)).substr(0, 12); }

// Every state that a dig or a town was ever in, with the one it came of; and each trip by its number.
//	made STATE PARENT, kept STATE, found STATE (on the home screen), trip NUMBER, over NUMBER, gone NUMBER
constexpr const char* JOURNAL = "journal.txt";
void note(const std::string& line) { Files::append(JOURNAL, line + "\n"); }

// What a phone has set aside of a game's file, by its path.
std::vector<std::string> set_aside(const std::string& phone, const std::string& file) {
	std::vector<std::string> kept;
	const std::string aside = phone + "/set_aside/", name = file.substr(0, file.rfind('.'));
	for (const std::string& player : Files::list(aside))
		for (const std::string& there : Files::list(aside + player))
			if (there.starts_with(name)) kept.push_back(aside + player + "/" + there);
	return kept;
}

class Phone : public KilledPhone {
public:
	Phone(const std::string& folder, int number, int turns) : KilledPhone(folder, number, turns) {
		GameRecords::add(dig_record());
		GameRecords::add(city_record());
	}

private:
	void play_game() override {
		if (dice.real() < 0.6) dig();
		else build();
		if (dice.real() < 0.2) leave_for_a_moment();
	}
	void look() override {
		note("found dig " + print_of(SafeJson::read(DigSave::PATH)["game"]));
		note("found city " + print_of(SafeJson::read(CitySave::PATH)["city"]));
	}
	void moved(const std::string& kind, const Value& from, const Value& to, const std::function<void()>& keep) {
		note("made " + kind + " " + print_of(to) + " " + print_of(from));
		keep();
		note("kept " + kind + " " + print_of(to));
		count_turn();
		frames();
	}

	// ---- The dig: what its scene does with its two files

	void dig() {
		open(Games::find("dig")->scene);
		DigSave save;
		save.load_file();
		std::unique_ptr<DigGame> game = trip_back(save);
		bool away = game != nullptr;
		if (!game) game = save.make_game(7);
		for (int64_t moves = dice.whole(1, 6); away || save.game.empty() || moves > 0; --moves) {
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
			if (std::exchange(away, false)) DigSave::spot().clear();
		}
	}
	void set_out(const DigSave& save, DigGame& game) {
		game.leave_topside();
		game.on_trip = true;
		game.stick = Vec2(0, 1);
		for (int i = 0; i < 20; ++i) game.advance(DigGame::DT);
		Map held = save.hold(game);
		held.set("trip_number", ++trip_);
		DigSave::spot().write(held);
		note("trip " + std::to_string(trip_));
	}
	std::unique_ptr<DigGame> trip_back(const DigSave& save) {
		int64_t out = 0;
		std::istringstream lines(Files::read(JOURNAL).value_or(""));
		for (std::string word, number; lines >> word && std::getline(lines, number);) {
			if (word == "trip") trip_ = out = std::stoll(number);
			if (word == "over" || word == "gone") out = 0;
		}
		const Map held = DigSave::spot().read().map();
		std::unique_ptr<DigGame> game = save.take_back(held);
		trip_ = std::max(trip_, held["trip_number"].whole());
		if (game || out == 0) return game;
		const bool found = std::ranges::any_of(set_aside(Files::user_folder(), DigSave::SPOT),
		                                       [&](const std::string& path) { return DigSave::spot(path).read()["trip_number"].whole() >= out; });
		note((found ? "over " : "gone ") + std::to_string(out));
		DigSave::spot().clear();
		return nullptr;
	}
	int64_t trip_ = 0;

	// ---- The town

	void build() {
		open(Games::find("city")->scene);
		CitySave save;
		save.load_file();
		const std::unique_ptr<CityWorld> town = save.make_world(5);
		for (int64_t moves = dice.whole(1, 6); moves > 0; --moves) {
			town->rng.set_state(dice.bits());
			town->money -= dice.whole(1, 50);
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

int trial(KilledPhones& phones) {
	std::map<std::string, States> kinds;
	std::map<std::string, std::vector<std::vector<std::string>>> had;  // by kind, of each phone, in order
	int64_t trips = 0, gone = 0, undone = 0, missing = 0;
	for (int phone : {1, 2}) {
		std::ifstream journal(phones.home(phone) + "/" + JOURNAL);
		std::map<std::string, std::vector<std::string>> here;
		for (std::string line; std::getline(journal, line);) {
			std::istringstream words(line);
			std::string what, kind, state, parent;
			words >> what >> kind >> state >> parent;
			trips += what == "trip";
			gone += what == "gone";
			if (what == "made") kinds[kind].parents.emplace(state, parent);
			if (what == "kept") kinds[kind].kept.insert(state);
			if (what == "kept" || what == "found") here[kind].push_back(state);
		}
		for (auto& [kind, states] : here) had[kind].push_back(states);
	}
	const Value cloud = phones.service.look("save Ada")["save"];
	bool agree = true;
	std::printf("%-6s%10s%10s%10s%10s\n", "", "states", "aside", "undone", "missing");
	for (const auto& [kind, file, world] : {std::array<std::string, 3>{"dig", DigSave::PATH, "game"}, {"city", CitySave::PATH, "city"}}) {
		const States& states = kinds[kind];
		std::vector<std::string> there = {print_of(cloud[kind][world])};
		for (int phone : {1, 2}) agree = print_of(SafeJson::read(phones.home(phone) + "/" + file)[world]) == there[0] && agree;
		for (int phone : {1, 2})
			for (const std::string& path : set_aside(phones.home(phone), file)) there.push_back(print_of(SafeJson::read(path)[world]));
		int64_t back = 0, lost = 0;
		for (const auto& phone : had[kind])
			for (size_t i = 1; i < phone.size(); ++i) back += phone[i] != phone[i - 1] && states.came_of(phone[i - 1], phone[i]);
		for (const std::string& state : states.kept)
			lost += std::ranges::none_of(there, [&](const std::string& kept) { return states.came_of(kept, state); });
		std::printf("%-6s%10zu%10zu%10d%10d\n", kind.c_str(), states.kept.size(), there.size() - 1, int(back), int(lost));
		undone += back, missing += lost;
	}
	std::printf("%d trips, %d of them gone; the phones and the service %s\n", int(trips), int(gone), agree ? "agree" : "DON'T AGREE");
	return phones.end(agree && trips > 0 && gone == 0 && undone == 0 && missing == 0);
}

}  // namespace

int main(int count, char** arguments) { return KilledPhones::run<Phone>(count, arguments, 2000, trial); }
