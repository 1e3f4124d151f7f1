#pragma once

#include "engine/base/fields.h"
#include "engine/base/random.h"
#include "src/pusher/rules/coin.h"

#include <unordered_map>

// What the coin pusher leaves on the disk so that a run goes on where it stood: one file, written every few
// seconds and when the app is left, and gone once the run is over. The record has a part for everybody who takes part in a run; all of them
// speak of coins by their number on the table.
class PusherSpot {
public:
	static constexpr const char* PATH = "pusher_spot.bin";
	static constexpr int FORMAT = 1;
	static constexpr uint32_t MAGIC = 1414549585;  // "QPPT"
	static constexpr int TRIES = 5;  // to bring a run back

	// "machine", "run", "table", "picks", "surprises", "main", and "tray" where it is seen. False when it could not be kept.
	static bool write(Map record, const std::string& path = PATH);
	// Empty when there is none. One that can't be taken back whole is deleted.
	static Map read(const std::string& path = PATH);
	// For whoever brings the run back now. Who is killed on the way finds it again, but not for ever: a record
	// must not keep the app from starting.
	static Map take(const std::string& path = PATH);
	// A run that was taken up so often in vain. It isn't tried again, but what it came to still counts.
	static Map lost(const std::string& path = PATH);
	static bool waits(const std::string& path = PATH);  // there is one, taken or not
	static void clear(const std::string& path = PATH);
	static int64_t build();

	// A generator's place as [seed, state]; anything else than such a pair leaves it as it is.
	static Value dice(const Random& rng);
	static void set_dice(Random& rng, const Value& stored);
	static bool is_dice(const Value& stored);

	// The scene's own part of a run, "main".
	struct Notes {
		Map daily;                                // "date" and "seed" of a daily machine or a bench
		int quip = 0;                             // counts the lines said
		std::map<std::string, bool> told_acts;    // what is said once a run
		std::map<std::string, bool> surprises_told;
		int squeeze_told = 0;                     // the last round of which it was said that coins run out
		double special_timer = 0, cooldown = 0;   // seconds to the next special, to the player's next drop
		int nudges_due = 0;                       // asked for while the table still shook
		double shaking = 0;                       // seconds until the next of them may come
		int64_t prev_best = 0;                    // rounds, when the run began
		double aim_x = 0;
		double coach_clock = 0;                   // seconds of play without a knock
		double clear_hold = 0;                    // seconds left until the upgrade page

		template <class V>
		void fields(V& visit) {
			visit("daily", daily);
			visit("quip", quip);
			visit("told_acts", told_acts);
			visit("surprises_told", surprises_told);
			visit("squeeze_told", squeeze_told);
			visit("special_timer", special_timer);
			visit("cooldown", cooldown);
			visit("nudges_due", nudges_due);
			visit("shaking", shaking);
			visit("prev_best", prev_best);
			visit("aim_x", aim_x);
			visit("coach_clock", coach_clock);
			visit("clear_hold", clear_hold);
		}
	};

	// The fields of something that lives on the table, each with a tag that tells how to put it back: "v" a plain
	// value, "coin" and "coins" numbers (-1: none), "body" the place of a body of its own, "gone" one that was
	// destroyed since. References to no body, and coins of a list that are gone, are left out.
	using Numbers = std::unordered_map<const Coin*, int>;
	template <class T>
	static Map fields_of(const T& object, const Numbers& numbers) {
		Map saved;
		auto visit = [&](const char* name, const auto& field, const auto&...) {
			if (Map entry = tagged(field, numbers); !entry.empty()) saved.set(name, std::move(entry));
		};
		const_cast<T&>(object).fields(visit);
		return saved;
	}
	// False when something there is of another kind, or out of range; what is missing stays as it is.
	template <class T>
	static bool set_fields(T& object, const Map& saved, const std::vector<Ref<Coin>>& coins) {
		bool good = true;
		auto visit = [&](const char* name, auto& field, const auto&... allowed) {
			if (saved.has(name)) good = put_back(field, saved.get(name).map(), coins, allowed...) && good;
		};
		object.fields(visit);
		return good;
	}

	static Map body_of(const RigidBody& body);
	static bool put_body(RigidBody& body, const Value& stored);

	// Whether a whole number stands there that play can reach; 0 where there is none.
	static bool between(const Map& record, const char* key, int64_t from, int64_t to);
	static constexpr int64_t MOST = 1'000'000'000;  // of whatever is counted in a run
	static bool is_count(const Value& number) { return number.whole() >= 0 && number.whole() <= MOST; }

	// Whether what stands under the keys that both have is of the same kind.
	static bool same_kinds(const Map& record, const Map& sample);

private:
	static Value number_of(const Coin* coin, const Numbers& numbers);
	static bool is_place(const Value& number, const std::vector<Ref<Coin>>& coins);
	static Ref<Coin> coin_at(const Value& number, const std::vector<Ref<Coin>>& coins);

	template <class F>
	static Map tagged(const F& field, const Numbers&) {
		return {{"k", "v"}, {"v", Fields::Codec<F>::give(field)}};
	}
	template <std::derived_from<RigidBody> B>
	static Map tagged(const Ref<B>& field, const Numbers& numbers) {
		if (field.gone()) return {{"k", "gone"}};
		if constexpr (std::derived_from<B, Coin>) return {{"k", "coin"}, {"v", number_of(field.get(), numbers)}};
		else return field ? Map{{"k", "body"}, {"v", body_of(*field)}} : Map();
	}
	static Map tagged(const std::vector<Ref<Coin>>& field, const Numbers& numbers);

	template <class F>
	static bool put_back(F& field, const Map& entry, const std::vector<Ref<Coin>>&, const auto&... allowed) {
		return entry.get("k").text() == "v" && Fields::Codec<F>::take(entry.get("v"), field, Fields::rule<F>(false, allowed...));
	}
	template <std::derived_from<RigidBody> B>
	static bool put_back(Ref<B>& field, const Map& entry, const std::vector<Ref<Coin>>& coins) {
		const std::string how = entry.get("k").text();
		if constexpr (std::derived_from<B, Coin>) {
			field = how == "coin" ? coin_at(entry.get("v"), coins) : nullptr;
			return how == "gone" || (how == "coin" && is_place(entry.get("v"), coins));
		} else {
			if (how == "body") return field && put_body(*field, entry.get("v"));
			if (how != "gone") return false;
			if (field) field->free_now();  // the reference stays one to something gone, for the next save
			return true;
		}
	}
	static bool put_back(std::vector<Ref<Coin>>& field, const Map& entry, const std::vector<Ref<Coin>>& coins);
};
