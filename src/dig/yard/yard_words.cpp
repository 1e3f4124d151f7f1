#include "src/dig/yard/yard_words.h"

#include "engine/base/text.h"
#include "src/common/store.h"
#include "src/dig/world/dig_survey.h"

using Dig = DigData;
using Line = DigData::Line;
using Text::filled;
using Text::grouped;

static constexpr std::array<const char*, 3> TOW_WORDS = {
	"TOWED HOME for %s. The cargo stayed down there.",
	"TOWED HOME for %s. The driver has thoughts about your choices.",
	"TOWED HOME for %s, cash. The cargo was not invited.",
};
static constexpr std::array<const char*, 3> HANDOUT_WORDS = {
	"ON THE HOUSE. Once. The pump has started keeping notes on you.",
	"AGAIN? A whole planet of money under your wheels and you came back with none of it.",
	"LAST ONE. Come back broke again and the yard keeps the rig. You keep the walk home.",
};
static constexpr std::array<const char*, 4> MAXED_WORDS = {
	"As good as it gets.",
	"Maxed. The catalogue ends here.",
	"Top of the line. There is no next line.",
	"Nothing better exists. The yard checked twice.",
};

std::string YardWords::money(int64_t amount) { return "$" + grouped(amount); }

// ---- The head of the page

std::string YardWords::sold(int64_t count, int64_t value) {
	return filled("SOLD %s FOR %s", Text::counted(count, "FINDS"), money(value));
}

std::string YardWords::towed(int64_t fee) {
	return fee > 0 ? filled(TOW_WORDS[fee % TOW_WORDS.size()], money(fee)) : "TOWED HOME. The cargo stayed down there.";
}

std::string YardWords::handout(int taken) { return HANDOUT_WORDS[std::clamp(taken - 1, 0, 2)]; }

std::string YardWords::shaves_line(int count, int64_t pay) {
	if (count <= 0) return "";
	return filled("%s, %s NERVE MONEY (already in your pocket)", Text::counted(count, "CLOSE SHAVES"), money(pay));
}

std::string YardWords::rush_line(int64_t paid, const std::string& headline) {
	if (paid <= 0) return "";
	return filled("+%s RUSH%s (already in your pocket)", money(paid), headline.empty() ? "" : "  ·  " + headline);
}

std::string YardWords::claim_line(const DigRecord& record) {
	const Dig::Twist& twist = Dig::twist(record.twist);
	if (twist.id.empty()) return record.claim > 1 ? filled("CLAIM %d", record.claim) : "";
	return filled("CLAIM %d  ·  %s  ·  %s", record.claim, Text::upper(twist.name), twist.line);
}

// ---- The counter

std::string YardWords::offer(const DigRecord& record, int64_t cost, std::string_view done, std::string_view verb) {
	if (cost <= 0) return std::string(done);
	if (record.on_house()) return record.handouts_left() == 1 ? "FREE. LAST ONE." : filled("FREE. %d LEFT.", record.handouts_left());
	if (record.money <= 0) return record.plug_out ? "NO CASH. NEW CLAIM." : "NO CASH. GO DIG.";
	return filled("%s $%d", verb, cost);
}

static int64_t metres(double tiles) { return rounded(tiles * Dig::METRES); }

// The first stratum, from the top, of which that is true.
template <class Test>
static std::string_view stratum(Test test) {
	const auto found = std::ranges::find_if(Dig::STRATA, test);
	return found == Dig::STRATA.end() ? "" : found->name;
}

static std::string drill_words(int tier) {
	const int64_t speed = rounded(Dig::DRILL_SPEED[tier] * 100);
	const std::string_view cuts = stratum([tier](const Dig::Stratum& s) { return s.need == tier; });
	return filled("%d.%d%dx speed, cuts %s", speed / 100, speed / 10 % 10, speed % 10, cuts.empty() ? "anything" : cuts);
}

static std::string pressure_words(int tier) {
	const std::string_view crushed = stratum([tier](const Dig::Stratum& s) { return s.pressure > tier; });
	return crushed.empty() ? "crush-safe everywhere" : filled("crush-safe above %s", crushed);
}

static std::string heat_words(int tier) {
	const std::string_view hot = stratum([tier](const Dig::Stratum& s) { return s.heat > tier; });
	return hot.empty() ? "stands every layer's heat" : filled("stands the heat above %s", hot);
}

static std::string radar_words(int tier) {
	if (tier == 0) return "sees nothing";
	const char* more = tier >= Dig::RADAR_FLUIDS ? ", gas, water and lava" : tier >= Dig::RADAR_GAS ? ", and gas" : "";
	return filled("sees %d m%s", metres(Dig::RADAR[tier]), more);
}

std::string YardWords::effect(Line line, int tier) {
	tier = std::clamp(tier, 0, Dig::TOP_TIER);
	switch (line) {
	case Line::DRILL: return drill_words(tier);
	// A speed stays together at the end of a line.
	case Line::ENGINE: return filled("climbs %d\u00A0m/\u2060s, drives %d\u00A0m/\u2060s", metres(Dig::RISE[tier]), metres(Dig::DRIVE[tier]));
	case Line::TANK: return filled("%d litres", rounded(Dig::TANK[tier]));
	case Line::HULL: return filled("%d hull, %s", rounded(Dig::HULL[tier]), pressure_words(tier));
	case Line::CARGO: return filled("holds %d finds", rounded(Dig::CARGO[tier]));
	case Line::RADAR: return radar_words(tier);
	case Line::COOLER: return heat_words(tier);
	case Line::LAMP: return filled("lights %d m", metres(Dig::LAMP[tier]));
	case Line::COUNT: break;
	}
	return "";
}

std::string_view YardWords::maxed(Line line) { return MAXED_WORDS[int(line) % MAXED_WORDS.size()]; }

// Some bring their own article.
std::string YardWords::the_drill(int tier) {
	const std::string_view name = Dig::tier_name(Line::DRILL, tier);
	return (name.starts_with("The ") || name.starts_with("Earth") ? "" : "the ") + std::string(name);
}

// ---- Claims

std::string YardWords::clock_words(double seconds) {
	const int64_t t = std::max<int64_t>(0, rounded(seconds));
	const auto two = [](int64_t n) { return (n < 10 ? "0" : "") + Text::of(n); };
	if (t >= 3600) return filled("%d H %s MIN", t / 3600, two(t / 60 % 60));
	if (t >= 60) return filled("%d MIN %s S", t / 60, two(t % 60));
	return filled("%d S", t);
}

std::string YardWords::ending_lines(const DigRecord::Card& claim) {
	return filled("TIME TAKEN  %s\nDEEPEST  %s M\nEARNED  %s\n", clock_words(claim.time), grouped(claim.deepest), money(claim.earned)) +
		filled("NEW RELICS  %d\nWRECKS  %d\nTRIPS  %d", claim.relics, claim.wrecks, claim.trips);
}

std::string YardWords::trade_words(int64_t deeds, std::string_view between) {
	if (deeds <= 0) return filled("TRADE IT IN%s0 DEEDS YET", between);
	return filled("TRADE IT IN%s%s", between, Text::counted(deeds, "DEEDS"));
}

std::string YardWords::trade_terms(const DigRecord& record) {
	return filled("Every part and all %s go to the yard. Museum, Marks and the look stay.\nClaim %d starts on the stock rig.%s",
		money(record.money), record.claim + 1, record.has_all_marks() ? "\nEvery Mark is fitted: deeds buy nothing more." : "");
}

// ---- The Survey

std::string YardWords::sign_words(int64_t take) {
	return take < 0 ? "THE SURVEY\nTODAY'S LEASE" : filled("SURVEY %s\nPRACTICE", money(take));
}

std::string YardWords::sign_rules(bool taken) {
	const std::string rules = filled(
		"One strip of ground, %sdug with the post's loaner rig and one tank. It rides down to the strip; dig, then fly "
		"up and sell. Plain prices: no rush. A wreck scores what the tow brings up.\n\n", Store::on() ? "" : "the same on both phones, ");
	if (taken) return rules + "Today's take is in. This one is PRACTICE: it scores nothing and costs nothing.";
	return rules + filled("The first trip of the day counts, and it is the take. Your claim is untouched but for a flat %s surveyor's fee, whether "
		"the trip is good or bad. Leave early and the trip is dropped: no take, no fee. A wreck is not leaving: the tow's take stands.",
		money(DigSurvey::FEE));
}
