// Whose saves lie on this phone, and where they go as its players come and go.

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "src/common/games.h"
#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "src/online/arcade_client.h"
#include "src/online/saves/save_body.h"
#include "src/online/saves/save_sync.h"
#include "src/online/saves/set_aside.h"

// What belongs to the saves here and goes where they go: their worlds, and a note on whose they are.
static constexpr const char *WORLDS = "quorvale_sync_worlds.json", *OWNER = "quorvale_sync_owner.json";
// The note of the player whose saves made way for a guest, until he has left.
static constexpr const char* HOST = "quorvale_sync_host.json";

std::string SaveSync::worlds_path() const { return SaveBody::file_in(folder, WORLDS); }

// ---- Who has them

void SaveSync::load_owner() {
	const Value noted = SafeJson::read(SaveBody::file_in(folder, OWNER));
	owner_ = noted["owner"].text();
	host_ = SafeJson::read(SaveBody::file_in(folder, HOST))["owner"].text();
	if (noted.is_nothing()) note_owner(copy_.owner);  // there was no room for it
	forget_stale_host();
}

// Only a guest has a host. An earlier version of the app, which knew of none, may have seen him off.
void SaveSync::forget_stale_host() {
	const bool no_guest = owner_ == host_ || (active() && !client_.is_guest() && owner_ == client_.player_key());
	if (no_guest && !host_.empty()) {
		Files::remove(SaveBody::file_in(folder, HOST));
		host_.clear();
	}
}

// Who was here before has a note already, which comes back in one step and takes no room on the disk.
void SaveSync::note_owner(const std::string& player) {
	if (player == owner_) return;
	const std::string note = SaveBody::file_in(folder, OWNER);
	if (!host_.empty() && player == host_) {
		Files::rename(SaveBody::file_in(folder, HOST), note);
		host_.clear();
	} else {
		Files::remove(note);
		for (const SetAside& saves : SetAside(folder, player).waiting()) saves.put_back(OWNER);
		if (!Files::exists(note)) SafeJson::keep(note, Map{{"owner", player}});
	}
	owner_ = player;
}

// Nobody's are anybody's, but for those that a guest left.
bool SaveSync::are_anothers(const std::string& player) const { return owner_ != player && !(owner_.empty() && host_.empty()); }
bool SaveSync::guest_left() const { return !host_.empty() && (!active() || are_anothers(client_.player_key())); }

// ---- Players come and go

void SaveSync::guest_leaves() {
	if (host_.empty() && owner_ == client_.player_key()) note_owner("");
}

// Whoever plays on in the middle of another player's game would win for that one, who finds it as it stands.
Flow<> SaveSync::change_hands() {
	const auto scene_stands = [this] { return !in_tree() || !tree()->changes_scene(); };
	co_await until(scene_stands);
	const std::string player = client_.player_key();
	if (game_open() && (guest_left() || (!player.empty() && are_anothers(player)))) {
		Tree::notify(*tree()->scene(), Notice::PAUSED);  // it keeps what is on the table
		Lobby::open_lobby(*tree());
		co_await until(scene_stands);
	}
	settle_owner();
}

bool SaveSync::settle_owner() {
	if (const std::string host = host_; guest_left() && !pass_to(host)) return false;
	return pass_to(active() ? client_.player_key() : owner_);
}

// The saves here are this player's from now on, with those that wait for them. False while somebody else's are still here.
bool SaveSync::pass_to(const std::string& player) {
	const std::vector<SetAside> waiting = SetAside(folder, player).waiting();
	if (player.empty()) return false;
	if (player == owner_ && (waiting.empty() || game_open())) return true;
	const Map before = SaveBody::collect(folder);
	sender_.let_go();
	if (are_anothers(player)) {
		if (game_open() || !move_out()) return false;
	} else if (player != owner_ && Files::remove(worlds_path())) {
		GameRecords::tell_unlinked();  // it was another house that was told of them
	}
	note_owner(player);
	worlds_.load(worlds_path());
	if (game_open()) return true;
	for (const SetAside& saves : waiting) move_in(saves);
	if (const Map now = SaveBody::collect(folder); now != before) replaced(SaveBody::changed(before, now));
	return true;
}

// Another player's saves are never deleted: they wait for their player, or stay aside where a guest left them. The
// settings stay with the phone as well. False while a save is still here.
bool SaveSync::move_out() {
	const SetAside aside(folder, owner_), place = host_.empty() ? aside.until_back() : aside;
	for (const GameRecord& game : GameRecords::all()) {
		place.move(game.resume);
		if (game.id == GameRecords::SETTINGS) aside.copy(game.save);
		else place.move(game.save);
	}
	place.move(WORLDS);
	aside.move(Games::OPEN_GAME_FILE);
	auto is_here = [this](const GameRecord& game) { return game.id != GameRecords::SETTINGS && Files::exists(SaveBody::file_in(folder, game.save)); };
	if (std::ranges::any_of(GameRecords::all(), is_here)) return false;
	Log::line("SAVE_SET_ASIDE " + aside.path());
	if (!host_.empty()) return true;  // the host's note will take the place of this one
	if (client_.is_guest()) {
		Files::rename(SaveBody::file_in(folder, OWNER), SaveBody::file_in(folder, HOST));
		host_ = owner_;
	} else {
		place.move(OWNER);
	}
	return true;
}

// What the player had here before another one came is joined with what is here now, like another phone's. A save is
// gone from there in the very moment in which the joined one stands here: none is joined twice.
void SaveSync::move_in(const SetAside& waiting) {
	if (!Files::exists(worlds_path())) waiting.put_back(WORLDS);
	worlds_.load(worlds_path());
	const Map here = SaveBody::collect(folder), there = SaveBody::collect(waiting.path());
	const Map both = worlds_.join(here, there, "", folder);
	if (!back_up(worlds_.lost_here(here, both, folder))) return;
	for (const GameRecord& game : GameRecords::all()) {
		const std::string save = SaveBody::file_in(waiting.path(), game.save);
		if (Files::unreadable(save) || Files::unreadable(SaveBody::file_in(folder, game.save))) continue;
		const auto differs = [&](const std::string& key) { return there[game.id][key] != both[game.id][key]; };
		const bool ends = there.has(game.id) && std::ranges::any_of(game.world, differs);
		if (ends && !SetAside(folder, owner_).write(game.save, Json::print(there[game.id]))) return;
		if (ends || Worlds::holds_game(game, folder)) waiting.pass_over(game.resume);

		// What the save notes of the last run belongs to the one that is held.
		const std::string notes = Worlds::holds_game(game, waiting.path()) ? waiting.path() : folder;
		const bool joined = here.has(game.id) && there.has(game.id);
		if (joined && !SafeJson::write(save, SaveBody::with_notes(notes, game, both[game.id].map()), false)) return;
		waiting.put_back(game.save);
		waiting.put_back(game.resume);
	}
	for (const char* rest : {WORLDS, OWNER}) Files::remove(SaveBody::file_in(waiting.path(), rest));
	Files::remove(waiting.path());
}
