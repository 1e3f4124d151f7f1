#include "src/floor/spot.h"

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "src/common/games.h"
#include "src/common/lobby.h"
#include "src/common/phone_bench.h"
#include "src/common/safe_json.h"
#include "src/floor/cabinets.h"
#include "src/game/visit.h"
#include "src/online/arcade.h"
#include "src/online/saves/game_record.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/run_host.h"

static constexpr double OWED_EVERY = 3;  // seconds

void Spot::enter() {
	every(OWED_EVERY, [] { SafeJson::write_owed(); });  // games do so themselves
	tree()->scene_changed.connect(*this, [this] {
		if (PhoneBench::requested()) return;
		if (tree()->scene_id() == Lobby::SCENE) {
			// A cold home screen may still wait for the service before it asks.
			if (!jumping_ && !cold_) clear();
		} else if (!std::exchange(jumping_, false)) {
			if (spot_here()["game"].text() == waiting_) waiting_.clear();
			end_trial();
			remember(SUDDEN);
		}
	});
}

void Spot::notice(Notice notice) {
	if (notice != Notice::PAUSED && notice != Notice::FOCUS_OUT && notice != Notice::CLOSE) return;
	if (on_trial_ && !within_reach()) return;  // who leaves a game that still opens can't tell whether it will
	end_trial();
	remember(Clock::unix_time());
}

// ---- Leaving

Map Spot::spot_here() const {
	const Games::Game* game = Games::of_scene(tree()->scene_id());
	if (!game || tree()->changes_scene()) return {};  // it is being left
	Map spot{{"v", VERSION}, {"game", game->id}};
	if (game->id != "pusher") return spot;
	const RunHost* room = dynamic_cast<const RunHost*>(tree()->scene());
	const Id machine = room ? room->machine_to_keep() : Id();
	if (!Machines::is_ready(machine) || !Arcade::pending_duel_id.empty() || !Arcade::pending_daily.empty()) return {};
	spot.set("machine", machine.text());
	return spot;
}

void Spot::remember(int64_t at) {
	if (cold_ || PhoneBench::requested()) return;
	Map spot = spot_here();
	if (spot.empty()) return clear();
	spot.set("at", at);
	SafeJson::write(path, spot);
}

void Spot::clear() {
	on_trial_ = false;
	for (const std::string& file : {path, trial()}) Files::remove(file);
}

// ---- Coming back

static Map read_spot(const std::string& name) {
	const Value file = Json::parse(Files::read(name).value_or("")).value_or(Value());
	const Games::Game* game = Games::find(file["game"].text());
	if (file["v"].whole() != Spot::VERSION || !game || !Scenes::exists(game->scene)) return {};
	if (game->id == "pusher" && !Machines::is_ready(file["machine"].text())) return {};
	return file.map();
}

Map Spot::read() const { return read_spot(Files::exists(path) ? path : trial()); }

// In reals: what stands in a file may lie at either end of the range.
bool Spot::fresh_enough(const Map& spot, int64_t now) {
	return !spot["at"].is_number() || double(now) - double(spot["at"].whole()) <= MAX_AGE;
}

// Not every game that was open had begun, and some are over by now.
static bool waits(const std::string& game) {
	if (const auto tells = Cabinets::of(game).waits) return tells();
	return std::ranges::none_of(GameRecords::all(), [&](const GameRecord& record) {
		return record.id == game && !record.resume.empty() && !Files::exists(record.resume);
	});
}

// The player may have been at it meanwhile, or on another phone.
std::string Spot::waiting() {
	if (!waiting_.empty() && !waits(waiting_)) waiting_.clear();
	return waiting_;
}

bool Spot::leads_back() const {
	const Map spot = read();
	const bool tried = spot == read_spot(trial());  // and the process ended before it played
	return cold_ && !PhoneBench::requested() && !spot.empty() && !tried && fresh_enough(spot, Clock::unix_time());
}

bool Spot::take_cold_start() {
	const bool back = leads_back();
	if (!std::exchange(cold_, false) || PhoneBench::requested()) return false;
	const Map spot = read();
	if (!back || !begin_trial(spot)) {
		waiting_ = spot["game"].text();
		clear();
		return false;
	}
	jumping_ = true;
	if (spot.has("machine")) Machines::pending = spot["machine"].text();
	Lobby::open_game(*tree(), spot["game"].text());
	return true;
}

// ---- Whether it plays again

// On a full disk there is room for no second file, and the record itself takes that name.
bool Spot::begin_trial(const Map& spot) {
	played_ = 0;
	return on_trial_ = SafeJson::write(trial(), spot, false) || Files::rename(path, trial());
}

void Spot::end_trial() {
	if (std::exchange(on_trial_, false)) Files::rename(trial(), path);
}

void Spot::frame(double) {
	if (!on_trial_) return;
	played_ = plays() ? played_ + 1 : 0;
	if (played_ >= PLAYS_AFTER) end_trial();
}

// The player has seen it, and no loading card lies over it.
bool Spot::within_reach() const { return !tree()->page_is_new() && !OverPage::hidden(*tree()); }

bool Spot::plays() const {
	const Node* scene = tree()->scene();
	if (!scene || !scene->running() || !within_reach()) return false;
	const Visit* visit = scene->child_of_kind<Visit>();
	const RunHost* room = dynamic_cast<const RunHost*>(scene);
	return !(visit && visit->held()) && !(room && room->paused());
}
