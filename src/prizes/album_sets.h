#pragma once

#include "engine/base/id.h"
#include "engine/geometry/texture.h"

#include <array>
#include <map>
#include <vector>

class SaveData;

// The album's sets. A prize won again and again gets better finishes; a set whose every member
// was won gives a perk to all later runs, as strong as its poorest member.
class AlbumSets {
public:
	enum Finish { NONE, BRONZE_FINISH, SILVER_FINISH, GOLD_FINISH, FINISHES };

	struct Set {
		Id id;
		std::string name;
		bool objects;
		std::vector<Id> members;
		Id perk;
		std::string perk_name, perk_blurb;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("members", members);
			visit("perk", perk);
			if (objects) visit("objects", objects);
		}
	};
	static const std::vector<Set> FAMILIES;
	static inline const std::vector<Id> HELD = {};  // sets kept back from this build

	// Times won for each finish.
	static constexpr int BRONZE = 1, SILVER = 3, GOLD = 8;

	// What a perk gives, by the set's level.
	static constexpr std::array DEPOSIT = {0, 5, 8, 12};
	static constexpr std::array UPDRAFT = {0, 1, 2, 3};
	static constexpr std::array UNDERTOW = {0.0, 0.08, 0.12, 0.16};
	static constexpr std::array OVERFLOW = {0, 3, 5, 8};
	static constexpr std::array HEFT = {0.0, 0.05, 0.08, 0.12};
	static constexpr std::array GRACE = {0.0, 3.0, 5.0, 8.0};
	static constexpr std::array RAINY_DAY = {0, 5, 8, 12};
	static constexpr std::array SUGAR = {0.0, 2.0, 3.0, 5.0};
	static constexpr std::array WINDUP = {0.0, 0.5, 1.0, 1.5};
	static constexpr std::array LEAN_TO = {0.0, 0.5, 1.0, 1.5};
	static constexpr std::array FINDERS = {0, 2, 3, 5};
	static constexpr std::array FREE_PLAY = {0, 25, 18, 12};
	static_assert(FREE_PLAY.size() == FINISHES);
	static constexpr std::array CONNECTIONS = {0.0, 0.02, 0.04, 0.06};
	static constexpr std::array FIVER = {0, 3, 5, 8};
	static constexpr std::array CUSHIONED = {0, 1, 2, 3};
	static constexpr std::array RETURNS = {0, 1, 2, 3};
	static constexpr std::array EUREKA = {0.0, 0.2, 0.35, 0.5};
	static constexpr std::array POSSESSED = {0, 1, 2, 3};
	static constexpr std::array STOCKING = {0, 1, 2, 3};
	// Unused, but without them a new season would begin on the boards.
	static constexpr int DEPOSIT_COINS = DEPOSIT[1];
	static constexpr int OVERFLOW_COINS = OVERFLOW[1];
	static constexpr double UNDERTOW_CHANCE = UNDERTOW[1];
	static constexpr double HEFT_CHANCE = HEFT[1];

	using Counts = std::map<Id, int64_t>;  // prizes to times won

	static int64_t count_of(const Counts& counts, Id prize);
	static Finish finish_for(int64_t count);
	static std::string finish_name(int finish);
	static int to_next(int64_t count);
	static std::string progress_line(int64_t count);

	static const std::vector<const Set*>& families();  // all but the held ones
	static bool is_held(Id set);
	static std::vector<Id> ids();
	static const std::vector<Id>& object_ids();
	static const Set* info(Id set);          // null when unknown
	static const Set* family_of(Id prize);
	static TextureRef header(Id set);        // null without a picture
	static bool has_header(Id set);          // begins to read it beside the main loop

	static int level_of(const Set& set, const Counts& counts);
	static int found_in(const Set& set, const Counts& counts);
	static bool is_finished(const Set& set, const Counts& counts) { return found_in(set, counts) == static_cast<int>(set.members.size()); }

	static double amount(Id perk, int level);
	static int free_every(int level);
	static std::string amount_text(Id perk, int level);
	static std::string perk_blurb(const Set& set, int level);
	static std::string amount_short(Id perk, int level);
	// What the next level takes and gives; empty when there is none to work toward.
	static std::string next_step(const Set& set, int level);

	// The perks that a player's album has earned, and how strong they are.
	static std::map<Id, int> levels(const SaveData* save);
	static std::vector<Id> earned(const SaveData* save);

	// What changed between two states of the album.
	static std::map<Id, int> levelled_up(const Counts& before, const Counts& after);
	static std::vector<Id> newly_finished(const Counts& before, const Counts& after);
	static std::map<Id, Finish> finishes_gained(const Counts& before, const Counts& after);
};
