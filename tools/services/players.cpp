/*
 * Keeps the players and decides which of them a call belongs to. A phone gets in by start_pairing,
 * then confirm from the companion app's side, then poll_pairing, which hands out the token; a
 * guest gets in by invite_guest and join. Of a token only what key_of_token makes of it is kept,
 * and known looks for the call's key among these before it runs a handler. Players lie in a
 * vector, so pointers and references to them hold only until the next add.
 */
#include "tools/services/players.h"

#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "tools/services/calendar.h"

#include <algorithm>

static constexpr int64_t PAIRING_SECONDS = 600, INVITE_SECONDS = 7 * 86400;

void Players::serve(Desk& desk) {
	desk.on("POST", "/api/arcade/pair/start", [this](const Call& call) { return start_pairing(call); });
	desk.on("POST", "/api/arcade/pair/poll", [this](const Call& call) { return poll_pairing(call); });
	desk.on("POST", "/api/arcade/guest/join", [this](const Call& call) { return join(call); });
}

Desk::Handler Players::known(std::function<Answer(HousePlayer&, const Call&)> handler) {
	return [this, handler = std::move(handler)](const Call& call) {
		auto player = std::find_if(players_.begin(), players_.end(), [&](const HousePlayer& p) { return p.keys.contains(call.key); });
		if (player == players_.end()) return Answer::refused(401, "arcade.token_invalid");
		player->seen = true;
		return handler(*player, call);
	};
}

HousePlayer* Players::find(int64_t id) {
	auto player = std::find_if(players_.begin(), players_.end(), [&](const HousePlayer& p) { return p.id == id; });
	return player == players_.end() ? nullptr : &*player;
}

HousePlayer* Players::named(const std::string& name) {
	auto same = [&](const HousePlayer& p) { return Text::upper(p.name) == Text::upper(name); };
	auto player = std::find_if(players_.begin(), players_.end(), same);
	return player == players_.end() ? nullptr : &*player;
}

HousePlayer& Players::named_or_new(const std::string& name) {
	HousePlayer* player = named(name);
	return player ? *player : add(name, false);
}

HousePlayer& Players::add(const std::string& name, bool guest) {
	// Players are never removed, so the last one has the highest id and the next is free. Ids
	// start at 1, which leaves 0 for nobody.
	int64_t id = players_.empty() ? 1 : players_.back().id + 1;
	return players_.emplace_back(HousePlayer{.id = id, .name = name, .guest = guest});
}

Answer Players::start_pairing(const Call&) {
	int64_t now = Clock::unix_time();
	// Expired pairings stay for another PAIRING_SECONDS so that a poll can still hear "expired"
	// instead of a 404: one made at 1000 runs out at 1600 and goes with the first start after
	// 2200.
	std::erase_if(pairings_, [&](const Pairing& p) { return p.until < now - PAIRING_SECONDS; });
	Pairing& pairing = pairings_.emplace_back(Pairing{new_code(6), new_token(), "", now + PAIRING_SECONDS});
	return {Map{{"code", pairing.code}, {"expires_at", Calendar::stamp_of(pairing.until)}, {"poll_token", pairing.poll_token}}};
}

// An answer may get lost, so each poll of a confirmed code brings a token, and only the newest counts.
Answer Players::poll_pairing(const Call& call) {
	std::string asked = call.body["poll_token"].text();
	auto pairing = std::find_if(pairings_.begin(), pairings_.end(), [&](const Pairing& p) { return p.poll_token == asked; });
	if (pairing == pairings_.end()) return Answer::refused(404, "arcade.code_invalid");
	if (pairing->until <= Clock::unix_time()) return {Map{{"status", "expired"}}};
	// Until confirm has set it the player is 0, an id that nobody has, so find gives null and the
	// phone goes on waiting.
	HousePlayer* player = find(pairing->player);
	if (!player) return {Map{{"status", "pending"}}};
	std::string token = new_token();
	// Drops the key from the poll before, which keeps it at one key for each phone. On the first
	// poll the key is still empty and nothing is dropped.
	player->keys.erase(pairing->key);
	player->keys.insert(pairing->key = key_of_token(token));
	return {Map{{"status", "paired"}, {"token", token}, {"player", Map{{"id", player->id}, {"name", player->name}}}}};
}

bool Players::confirm(const std::string& name, std::string code) {
	// Without a '=' rfind gives npos, and npos + 1 wraps round to 0, so a bare code is kept whole;
	// of a link the part after the last '=' is left.
	code = Text::upper(code.substr(code.rfind('=') + 1));
	auto waits = [&](const Pairing& p) {
		return !p.player && p.until > Clock::unix_time() && (code.empty() || p.code == code);
	};
	auto pairing = std::find_if(pairings_.rbegin(), pairings_.rend(), waits);
	if (pairing == pairings_.rend()) return false;
	HousePlayer& player = named_or_new(name);
	player.guest = false;  // whoever has the companion app is one of the house
	pairing->player = player.id;
	return true;
}

std::string Players::invite_guest() {
	return invites_.emplace_back(Invite{new_code(8), Clock::unix_time() + INVITE_SECONDS}).code;
}

Answer Players::join(const Call& call) {
	std::string code = call.body["code"].text(), name = call.body["name"].text();
	auto plain = [](unsigned char c) { return c < 128 && (std::isalnum(c) || c == ' '); };
	if (name.empty() || name.size() > 16 || !std::all_of(name.begin(), name.end(), plain)) return Answer::refused(422, "arcade.invalid");
	auto open = [&](const Invite& invite) { return invite.code == code && invite.until > Clock::unix_time(); };
	auto invite = std::find_if(invites_.begin(), invites_.end(), open);
	if (invite == invites_.end()) return Answer::refused(404, "arcade.code_invalid");
	// A guest whose welcome got lost on its way tries again with a new code and the same name.
	HousePlayer* holder = named(name);
	if (holder && (holder->seen || !holder->guest)) return Answer::refused(409, "arcade.name_taken");

	// Spent only after the name has passed, so a refused name leaves the invite open for another
	// try.
	invites_.erase(invite);
	HousePlayer& guest = holder ? *holder : add(name, true);
	std::string token = new_token();
	// Replaces the whole set, so a token from a welcome that got lost no longer counts.
	guest.keys = {key_of_token(token)};
	return {Map{{"token", token}, {"player", guest.card()}}};
}
