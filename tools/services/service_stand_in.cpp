/*
 * Puts the parts of the service together behind one Desk and lets them be steered by text
 * commands. The constructor registers each part's calls; start loads the file and then opens the
 * port. Commands come to tell, which takes the desk's lock, has Work::obey carry them out and
 * saves after an "ok"; the desk's changed hook saves as well. What is saved is the whole of
 * Work::fields, written as one JSON file.
 */
#include "tools/services/service_stand_in.h"

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "tools/services/boards.h"
#include "tools/services/calendar.h"
#include "tools/services/duels.h"
#include "tools/services/house.h"
#include "tools/services/releases.h"
#include "tools/services/saves.h"

#include <iomanip>
#include <sstream>

const char* const ServiceStandIn::HELP = R"(Names with blanks go in quotes. A player who isn't there yet is made.

  confirm NAME [CODE]         the companion app links the phone that shows CODE (or its link; else the
                              newest one) to the player NAME
  guest                       an invite code, for JOIN WITH A CODE
  revoke NAME                 no phone of theirs is linked any more
  run NAME MACHINE ROUNDS COINS [DAYS_AGO]    they played, on another phone
  duel NAME [OPPONENT]        NAME sends an invite
  accept NAME, decline NAME   NAME answers the invite, or calls their own off
  rival NAME COINS            NAME accepts every invite and wins so many coins a minute; 0 ends it
  pace COUNTDOWN SECONDS      how long duels take from now on (8 180)
  restore NAME [REVISION]     NAME brings an older cloud save back
  publish FILE CODE [NAME]    a newer build on the feed; "size N", "sha256 HEX", "url URL", "notes TEXT" after it
                              promise something else than the truth
  withdraw                    nothing is published
  forget NAME                 the public boards no longer know that player
  fault ..., mend             see below

  players, house NAME, sums [NAME], save NAME, reports, calls    look at what it knows

)";

struct ServiceStandIn::Work {
	std::string file;
	// Stands before house and saves, which keep a reference to it; members are built in the order
	// in which they are declared.
	Players players;
	House house{players};
	Saves saves{players};
	Duels duels{players};
	Boards boards;
	Releases releases;
	Desk desk;  // last: it is closed before what it serves goes

	// Duels and the desk are not in here, so duels, call counts and faults are gone after a
	// restart.
	template <class V>
	void fields(V& v) { v("players", players), v("house", house), v("saves", saves), v("boards", boards), v("releases", releases); }

	bool load();
	void keep();
	std::string obey(const std::string& line);
	std::string answer_duel(const HousePlayer& player, bool yes);
	std::string run(std::istream& words, const HousePlayer& player);
};

ServiceStandIn::ServiceStandIn(std::string file) : work_(std::make_unique<Work>()) {
	work_->file = std::move(file);
	work_->players.serve(work_->desk);
	work_->house.serve(work_->desk);
	work_->saves.serve(work_->desk);
	work_->duels.serve(work_->desk);
	work_->boards.serve(work_->desk);
	work_->releases.serve(work_->desk);
	work_->desk.on_control([this](const std::string& command) { return tell(command); });
	work_->desk.changed = [this] { work_->keep(); };
}

ServiceStandIn::~ServiceStandIn() = default;

// When load fails the port is not opened, so no call is served that could write over a file that
// was not understood.
bool ServiceStandIn::start(int port) { return work_->load() && work_->desk.open(port); }
int ServiceStandIn::port() const { return work_->desk.port(); }
std::string ServiceStandIn::url() const { return "http://127.0.0.1:" + std::to_string(port()); }

void ServiceStandIn::watch(std::function<void(const std::string&, int)> heard) { work_->desk.answered = std::move(heard); }

int ServiceStandIn::calls(const std::string& call) const {
	std::lock_guard hold(work_->desk.lock);
	auto count = work_->desk.counts.find(call);
	return count == work_->desk.counts.end() ? 0 : count->second;
}

std::string ServiceStandIn::tell(const std::string& command) {
	std::lock_guard hold(work_->desk.lock);
	std::string answer = work_->obey(command);
	// Only the plain "ok" leads to a write here; errors and answers that print something do not.
	if (answer == "ok") work_->keep();
	return answer;
}

// Fit for commands that answer in JSON; an error text does not parse and comes back as an empty
// Value.
Value ServiceStandIn::look(const std::string& command) { return Json::parse(tell(command)).value_or(Value()); }

bool ServiceStandIn::Work::load() {
	// No file name, or no file yet, is a good start with nothing known; only content that can't be
	// parsed or restored makes it fail.
	if (file.empty() || !Files::exists(file)) return true;
	std::optional<Value> kept = Json::parse(Files::read(file).value_or(""));
	if (!kept || !Fields::restore(*this, kept->map())) return false;
	// The file holds the runs but not the boards, album or news made from them, so these are
	// counted up before anybody asks.
	house.recount();
	return true;
}

void ServiceStandIn::Work::keep() {
	if (!file.empty()) Files::write_whole(file, Json::print(Fields::save(*this)));
}

// What a command does to a player begins with their name.
std::string ServiceStandIn::Work::obey(const std::string& line) {
	std::istringstream words(line);
	std::string command, name;
	words >> command;
	auto told = [](const std::string& wrong) { return wrong.empty() ? "ok" : "error: " + wrong; };
	auto outcome = [&](const Answer& answer) { return told(answer.error); };

	using Command = std::function<std::string()>;
	// Built anew for each line, as the entries refer to words and name of this very call. These
	// commands are looked up before a name is read, so that fault and publish find the rest of the
	// line untouched.
	const std::map<std::string, Command> PLAIN = {
		{"help", [&] { return std::string(HELP) + Faults::HELP; }},
		{"guest", [&] { return Json::print(players.invite_guest()); }},
		{"fault", [&] { return told(desk.faults.add(words)); }},
		{"mend", [&] { desk.faults.mend(); return told(""); }},
		{"pace", [&] { return told(words >> duels.countdown >> duels.length ? "" : "pace COUNTDOWN SECONDS"); }},
		{"publish", [&] { return told(releases.publish(words)); }},
		{"withdraw", [&] { releases.withdraw(); return told(""); }},
		{"forget", [&] { words >> std::quoted(name); return told(boards.forget(name) ? "" : "the boards know no " + name); }},
		{"reports", [&] { return Json::print(List(house.reports())); }},
		{"calls", [&] {
			Map counts;
			for (const auto& [call, count] : desk.counts) counts.set(call, count);
			return Json::print(counts);
		}},
		{"players", [&] {
			List list;
			for (const HousePlayer& player : players.all()) {
				Map card = player.card().map();
				card.set("phones", player.keys.size());
				list.push_back(card);
			}
			return Json::print(list);
		}},
	};
	if (auto plain = PLAIN.find(command); plain != PLAIN.end()) return plain->second();

	words >> std::quoted(name);
	if (command == "sums" && name.empty()) return Json::print(house.sums(0));
	// Kept out of the table below, which would make the player first. Players::confirm makes one
	// only when a phone is waiting, so a wrong code leaves no stray player behind.
	if (command == "confirm" && !name.empty()) {
		std::string code;
		words >> code;
		return told(players.confirm(name, code) ? "" : "no phone waits with that code");
	}
	// Wraps an action so that the player is looked up, or made, only when the command runs; an
	// unknown command or a missing name makes nobody.
	auto of = [&](auto act) { return [&, act] { return act(players.named_or_new(name)); }; };
	const std::map<std::string, Command> OF_PLAYER = {
		{"revoke", of([&](HousePlayer& p) { p.keys.clear(); return told(""); })},
		{"run", of([&](HousePlayer& p) { return run(words, p); })},
		{"duel", of([&](HousePlayer& p) {
			std::string other;
			words >> std::quoted(other);
			// Making the opponent may move the vector of players and leave p dangling, so the id
			// is taken first and the player is found again by it. Opponent 0 means that none was
			// named.
			int64_t me = p.id, opponent = other.empty() ? 0 : players.named_or_new(other).id;
			return outcome(duels.invite(*players.find(me), opponent, "municipal"));
		})},
		{"accept", of([&](HousePlayer& p) { return answer_duel(p, true); })},
		{"decline", of([&](HousePlayer& p) { return answer_duel(p, false); })},
		{"rival", of([&](HousePlayer& p) {
			int64_t coins = 0;
			if (!(words >> coins)) return told("rival NAME COINS");
			duels.play_by_itself(p.id, coins);
			return told("");
		})},
		{"restore", of([&](HousePlayer& p) {
			int64_t revision = 0;
			// When no number follows, revision stays 0 and restore takes the newest of the older
			// copies.
			words >> revision;
			return told(saves.restore(p.id, revision) ? "" : "there is no such copy");
		})},
		{"house", of([&](HousePlayer& p) { return Json::print(house.state_for(p)); })},
		{"sums", of([&](HousePlayer& p) { return Json::print(house.sums(p.id)); })},
		{"save", of([&](HousePlayer& p) { return Json::print(saves.save_of(p.id)); })},
	};
	auto known = OF_PLAYER.find(command);
	if (known == OF_PLAYER.end()) return told("no command \"" + command + "\"; help lists them");
	return name.empty() ? told(command + " whom?") : known->second();
}

std::string ServiceStandIn::Work::answer_duel(const HousePlayer& player, bool yes) {
	// The id comes from the player's current duel, so the command needs none. Whatever error comes
	// back is told in the same words.
	Value duel = duels.current(player).data["duel"];
	Answer answer = yes ? duels.accept(player, duel["id"].text()) : duels.cancel(player, duel["id"].text());
	return answer.error.empty() ? "ok" : "error: there is no duel to answer";
}

std::string ServiceStandIn::Work::run(std::istream& words, const HousePlayer& player) {
	std::string machine;
	int64_t rounds = 0, coins = 0, days_ago = 0;
	if (!(words >> machine >> rounds >> coins)) return "error: run NAME MACHINE ROUNDS COINS [DAYS_AGO]";
	words >> days_ago;
	// Shaped like what a phone sends, so it passes the same checks in take_run. The new id makes a
	// repeated command a run of its own, and DAYS_AGO 2 puts finished_at back by 172800 seconds.
	Map run = {{"client_run_id", new_token()}, {"game", "quorvale"}, {"machine", machine}, {"rounds_cleared", rounds},
	           {"coins_won", coins}, {"finished_at", Calendar::stamp_of(Clock::unix_time() - days_ago * 86400)}};
	return house.take_run(player, run) ? "ok" : "error: there is no such machine";
}
