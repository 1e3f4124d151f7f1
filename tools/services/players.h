#pragma once

#include "engine/base/fields.h"
#include "tools/services/desk.h"

struct HousePlayer {
	int64_t id = 0;
	std::string name;
	bool guest = false;
	bool seen = false;           // has called with a token of theirs
	std::set<std::string> keys;  // one for each phone

	Value card() const { return Map{{"id", id}, {"name", name}, {"guest", guest}}; }
	template <class V>
	void fields(V& v) { v("id", id), v("name", name), v("guest", guest), v("seen", seen), v("keys", keys); }
};

// Who belongs to the house, and by which ways they come in: a code that a phone shows and the
// companion app confirms, or an invite code that a guest types.
class Players {
public:
	void serve(Desk& desk);

	// Carries the call out for the player whose token came with it; anybody else gets a 401.
	Desk::Handler known(std::function<Answer(HousePlayer&, const Call&)> handler);
	HousePlayer* find(int64_t id);
	HousePlayer* named(const std::string& name);
	HousePlayer& named_or_new(const std::string& name);
	const std::vector<HousePlayer>& all() const { return players_; }

	// The companion app's side. Codes may come as the link that opens it; with none it is the newest.
	// False when no phone waits with that code.
	bool confirm(const std::string& player, std::string code);
	std::string invite_guest();

	template <class V>
	void fields(V& v) { v("players", players_), v("invites", invites_); }

private:
	struct Pairing {
		std::string code, poll_token, key;
		int64_t until;
		int64_t player = 0;  // once confirmed
	};
	struct Invite {
		std::string code;
		int64_t until = 0;
		template <class V>
		void fields(V& v) { v("code", code), v("until", until); }
	};
	std::vector<HousePlayer> players_;
	std::vector<Invite> invites_;
	std::vector<Pairing> pairings_;  // gone with the process, as they would be in ten minutes

	HousePlayer& add(const std::string& name, bool guest);
	Answer start_pairing(const Call& call);
	Answer poll_pairing(const Call& call);
	Answer join(const Call& call);
};
