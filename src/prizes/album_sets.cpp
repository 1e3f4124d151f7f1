/*
 * Holds the prize families with their perks, and works out from prize counts how far each family
 * has come. A count gives a prize its finish, the lowest finish among the members gives the family
 * its level, and that level picks the amount from the perk's row in PERKS. The same row turns the
 * amount into words for a blurb or into a short line in capitals. Nothing about progress is stored
 * here: levels are worked out anew from the counts passed in or read from the save, and two sets
 * of counts are compared to find what was gained.
 */
#include "src/prizes/album_sets.h"

#include "engine/base/files.h"
#include "engine/base/text.h"
#include "src/prizes/prizes.h"
#include "src/prizes/save_data.h"

// Each row gives the set's id and name, whether its members are objects, the members, then the
// perk's id, name and blurb. A blurb has one %s, which perk_blurb() fills, and a percent sign
// comes with the amount, not with the blurb. The perk's id has to have a row in PERKS, or its
// amount is 0. Other functions hand out pointers to these rows, which hold because the vector is
// const.
const std::vector<AlbumSets::Set> AlbumSets::FAMILIES = {
	{"night_shift", "The Night Shift", false,
	 {"fox", "owl", "raccoon", "hedgehog", "red_panda", "opossum"},
	 "deposit", "Night Deposit",
	 "Every run starts with %s more coins. Found under the bins. Do not ask."},
	{"wings", "Things With Wings", false,
	 {"cardinal", "honeybee", "luna_moth", "hummingbird", "peacock"},
	 "updraft", "Updraft",
	 "%s every round, from round one. The table can be shoved by birds."},
	{"ocean", "The Deep End", false,
	 {"octopus", "sea_turtle", "narwhal"},
	 "undertow", "Undertow",
	 "%s of lost coins wash back. The gutter has a current now."},
	{"riverbank", "The Riverbank", false,
	 {"otter", "axolotl", "capybara", "koi"},
	 "overflow", "Overflow",
	 "Every cleared round pays %s more coins. The river has no idea where they went."},
	{"ranch", "The Ranch", false,
	 {"bison", "corgi", "tabby", "highland_cow"},
	 "heft", "Heavy Hooves",
	 "%s of your drops come out BIG. Grass-fed, worth 5, smug about it."},
	{"originals", "The Originals", true,
	 {"duck", "die", "star", "gem", "ring", "key"},
	 "grace", "Old Faithful",
	 "With the pocket empty, the machine waits %s longer before it calls the run. Out of loyalty, or pity."},
	{"junk_drawer", "Junk Drawer", true,
	 {"paperclip", "battery", "rubber_band_ball", "bottle_cap", "thimble", "safety_pin", "matchbook", "lone_sock", "mystery_remote", "soy_sauce_packet"},
	 "rainy_day", "Rainy Day Fund",
	 "The first time your pocket hits zero, %s coins turn up in the drawer. Behind the batteries, obviously."},
	{"snack_bar", "Snack Bar", true,
	 {"hot_dog", "pretzel", "donut", "pizza_slice", "popcorn_bucket", "corn_dog", "gummy_bear", "taco", "pickle", "nacho_chip"},
	 "sugar", "Sugar Rush",
	 "Every frenzy runs %s longer. Nobody should be this awake."},
	{"toy_box", "Toy Box", true,
	 {"rubber_chicken", "toy_dinosaur", "yo_yo", "jack", "marble", "spinning_top", "toy_robot", "building_brick", "whoopee_cushion", "windup_teeth"},
	 "windup", "Overwound",
	 "The pusher reaches as if you had %s, free, every run. Somebody wound it too tight."},
	{"lost_found", "Lost and Found", true,
	 {"flip_flop", "mitten", "sunglasses", "umbrella", "dentures", "key_fob", "empty_wallet", "toupee", "glass_eye", "retainer"},
	 "finders", "Finder's Fee",
	 "Every prize you win pays %s more toward the quota. Nobody came back for any of it."},
	{"yard_sale", "Yard Sale", true,
	 {"traffic_cone", "bowling_pin", "garden_gnome", "lawn_flamingo", "trophy", "toaster", "snow_globe", "blob_lamp", "old_boot", "plunger"},
	 "lean_to", "Secondhand Glass",
	 "The side glass starts as if you had %s. Bought on a lawn. Still has the sticker on."},
	{"arcade_floor", "Arcade Floor", true,
	 {"ticket_roll", "joystick_knob", "eight_ball", "foam_finger", "slushie_cup", "token_bucket", "broken_claw", "plush_bear", "air_hockey_puck", "pombel_ball"},
	 "free_play", "Free Play",
	 "Every %s drop is on the house. The house is not thrilled."},
	{"top_shelf", "Top Shelf", true,
	 {"crown", "goblet", "pocket_watch", "anchor", "horseshoe", "bell", "golden_egg", "oyster_pearl", "treasure_chest", "top_hat"},
	 "connections", "Friends in High Places",
	 "Every quota is %s smaller. You know a guy."},
	{"grandmas_handbag", "Grandma's Handbag", true,
	 {"roast_chicken", "house_brick", "butterscotch", "opera_glasses", "porcelain_cat", "harmonica", "ear_trumpet", "coin_purse", "pincushion", "egg_cup"},
	 "fiver", "Emergency Fiver",
	 "Once a run, a round you miss by %s or fewer counts anyway. It was folded behind the lipstick the whole time."},
	{"sofa_cushions", "Down the Back of the Sofa", true,
	 {"croissant", "chess_knight", "corn_cob", "ammonite", "doorknob", "mousetrap", "squeaky_burger", "accordion", "roller_skate", "hose_nozzle"},
	 "cushioned", "Cushioned",
	 "Every tilt fine is %s lighter. You land on something soft. Do not look at what."},
	{"wrong_delivery", "Wrong Delivery", true,
	 {"fire_hydrant", "traffic_light", "tuba", "anvil", "cuckoo_clock", "parking_meter", "barber_pole", "wedding_cake", "wheelbarrow", "disco_ball"},
	 "returns", "Return to Sender",
	 "Lose a prize over the side and it comes back down the chute: %s a run. Not our parcel, not our problem."},
	{"mad_lab", "Mad Scientist's Bin", true,
	 {"rubber_brain", "giant_molar", "bunsen_burner", "school_volcano", "glowing_rock", "clockwork_mouse", "robot_hand", "test_tubes", "hourglass", "brain_jar"},
	 "eureka", "Eureka",
	 "%s of upgrade pages swap a card you have for one you have never taken. It came to us in the bin, like the good ones do."},
	{"haunted_attic", "Haunted Attic", true,
	 {"jack_o_lantern", "tombstone", "tiny_coffin", "cauldron", "spellbook", "music_box", "doll_head", "sheet_ghost", "skull_mug", "candelabra"},
	 "possessed", "Possessed",
	 "A streak earns its special coin %s sooner. Something up there is counting along with you."},
	{"holiday_leftovers", "Holiday Leftovers", true,
	 {"fruitcake", "nutcracker", "gingerbread_man", "snowman", "bauble", "wrapped_present", "tangled_lights", "brussels_sprout", "eggnog_carton", "party_popper"},
	 "stocking", "Stocking Stuffer",
	 "Every run opens with %s on the way down the chute. Regifted, obviously."},
};

namespace {

// Keeps a level within the tables, whose index it becomes: -1 is read as NONE and 7 as
// GOLD_FINISH.
int held_level(int level) { return std::clamp<int>(level, AlbumSets::NONE, AlbumSets::GOLD_FINISH); }

// Rounded and not cut off, because a share such as 0.29 times 100 comes out just under 29 in
// floating point.
std::string percent(double amount) { return Text::filled("%d%%", rounded(amount * 100)); }

// 25 is "25th", 21 "21st", 12 "12th".
std::string ordinal(int n) {
	// The last two digits decide first, so 111 is "111th" although it ends in 1, while 121 is
	// "121st".
	bool teens = n % 100 >= 11 && n % 100 <= 13;
	const char* ending = teens ? "th" : n % 10 == 1 ? "st" : n % 10 == 2 ? "nd" : n % 10 == 3 ? "rd" : "th";
	return std::to_string(n) + ending;
}

// "half an Overlong Piston", "one Council Glass Extension", "a Council Glass Extension and a half".
std::string in_halves(double amount, const std::string& title) {
	// Only capital vowels are looked for, so a title has to begin with a capital to get its "an".
	// The amount is sorted into the nearest of 0.5, 1 and 1.5; anything from 1.25 up reads as one
	// and a half.
	std::string n = std::string("AEIOU").find(title[0]) != std::string::npos ? "n" : "";
	if (amount < 0.75) return "half a" + n + " " + title;
	if (amount < 1.25) return "one " + title;
	return "a" + n + " " + title + " and a half";
}

// A perk's table and the two ways in which its amount is told.
struct Perk {
	Id id;
	// Indexed by finish, with the entry for NONE first.
	std::array<double, AlbumSets::FINISHES> table;
	// words fills the %s in a set's blurb, while brief is a line in capitals that stands by
	// itself.
	std::string (*words)(double);
	std::string (*brief)(double);
};

// Turns tables of int or of double into one type, so that all perks fit the same struct. It reads
// exactly four entries, one for each finish.
template <class T>
constexpr std::array<double, 4> reals(const std::array<T, 4>& table) {
	return {double(table[0]), double(table[1]), double(table[2]), double(table[3])};
}
std::string whole(double n) { return Text::of(to_int(n)); }
std::string seconds(double n) { return Text::counted(to_int(n), "seconds"); }
std::string coins(double n) { return n == 1 ? "one coin" : Text::counted(to_int(n), "coins"); }
// Turns a share back into a count: 0.04 gives 1 / 0.04 and so "25th". The division may land just
// beside the whole number, hence the rounding before the cast. A share of 0 is kept away from the
// division.
std::string free_drop(double share) { return share > 0 ? ordinal(static_cast<int>(rounded(1 / share))) : ordinal(0); }

// The order of rows doesn't matter, as perk_of() searches by id. The lambdas capture nothing,
// which is what lets them be stored as plain function pointers. The row for free_play is written
// out because its table holds every how many drops one is free, while the amount here is a share:
// every 25th becomes 0.04, and no finish becomes 0.
const Perk PERKS[] = {
	{"deposit", reals(AlbumSets::DEPOSIT), whole, [](double n) { return Text::counted(to_int(n), "COINS") + " TO START"; }},
	{"updraft", reals(AlbumSets::UPDRAFT),
	 [](double n) { return n == 1 ? "One nudge charge" : Text::counted(to_int(n), "nudge charges"); },
	 [](double n) { return Text::counted(to_int(n), "NUDGES") + " A ROUND"; }},
	{"undertow", reals(AlbumSets::UNDERTOW), percent, [](double n) { return percent(n) + " WASH BACK"; }},
	{"overflow", reals(AlbumSets::OVERFLOW), whole, [](double n) { return Text::filled("+%d A ROUND", to_int(n)); }},
	{"heft", reals(AlbumSets::HEFT), percent, [](double n) { return percent(n) + " BIG"; }},
	{"grace", reals(AlbumSets::GRACE), seconds, [](double n) { return Text::filled("%dS MORE GRACE", to_int(n)); }},
	{"rainy_day", reals(AlbumSets::RAINY_DAY), whole, [](double n) { return Text::filled("%d IN THE DRAWER", to_int(n)); }},
	{"sugar", reals(AlbumSets::SUGAR), seconds, [](double n) { return Text::filled("+%dS FRENZY", to_int(n)); }},
	{"windup", reals(AlbumSets::WINDUP), [](double n) { return in_halves(n, "Overlong Piston"); },
	 [](double n) { return Text::filled("+%s PISTON", n); }},
	{"lean_to", reals(AlbumSets::LEAN_TO), [](double n) { return in_halves(n, "Council Glass Extension"); },
	 [](double n) { return Text::filled("+%s GLASS", n); }},
	{"finders", reals(AlbumSets::FINDERS), whole, [](double n) { return Text::filled("+%d A PRIZE", to_int(n)); }},
	{"free_play",
	 {0, 1.0 / AlbumSets::FREE_PLAY[1], 1.0 / AlbumSets::FREE_PLAY[2], 1.0 / AlbumSets::FREE_PLAY[3]},
	 free_drop, [](double n) { return Text::filled("EVERY %s DROP FREE", Text::upper(free_drop(n))); }},
	{"connections", reals(AlbumSets::CONNECTIONS), percent, [](double n) { return percent(n) + " OFF QUOTA"; }},
	{"fiver", reals(AlbumSets::FIVER), coins, [](double n) { return Text::filled("%d SHORT STILL CLEARS", to_int(n)); }},
	{"cushioned", reals(AlbumSets::CUSHIONED), coins, [](double n) { return Text::filled("-%d A TILT", to_int(n)); }},
	{"returns", reals(AlbumSets::RETURNS),
	 [](double n) { return n == 1 ? std::string("once") : n == 2 ? std::string("twice") : Text::filled("%d times", to_int(n)); },
	 [](double n) { return Text::counted(to_int(n), "PRIZES") + " SENT BACK"; }},
	{"eureka", reals(AlbumSets::EUREKA), percent, [](double n) { return percent(n) + " NEW CARDS"; }},
	{"possessed", reals(AlbumSets::POSSESSED), coins, [](double n) { return Text::filled("STREAKS %d SOONER", to_int(n)); }},
	{"stocking", reals(AlbumSets::STOCKING),
	 [](double n) { return n == 1 ? "a prize coin" : Text::counted(to_int(n), "prize coins"); },
	 [](double n) { return Text::counted(to_int(n), "PRIZES") + " TO START"; }},
};

// Null for an id without a row, which the callers below turn into 0 or "0".
const Perk* perk_of(Id id) {
	for (const Perk& perk : PERKS)
		if (perk.id == id) return &perk;
	return nullptr;
}

}  // namespace

// A prize that isn't in the map counts as 0. find() leaves the map as it is, which a const map
// requires.
int64_t AlbumSets::count_of(const Counts& counts, Id prize) {
	auto at = counts.find(prize);
	return at == counts.end() ? 0 : at->second;
}

// The thresholds are tried from the top, so a count that passes several gets the best finish, and
// reaching one exactly is enough.
AlbumSets::Finish AlbumSets::finish_for(int64_t count) {
	return count >= GOLD ? GOLD_FINISH : count >= SILVER ? SILVER_FINISH : count >= BRONZE ? BRONZE_FINISH : NONE;
}

std::string AlbumSets::finish_name(int finish) {
	constexpr const char* FINISH_NAMES[] = {"", "BRONZE", "SILVER", "GOLD"};
	// A finish added without a name stops the build here, before the lookup below could run past
	// the array.
	static_assert(std::size(FINISH_NAMES) == FINISHES);
	return FINISH_NAMES[held_level(finish)];
}

// The first threshold above the count is the next one, so they have to stay in rising order. A
// negative count is treated as 0 and needs the whole of BRONZE; from GOLD on the answer is 0.
int AlbumSets::to_next(int64_t count) {
	for (int needed : {BRONZE, SILVER, GOLD})
		if (count < needed) return needed - static_cast<int>(std::max<int64_t>(count, 0));
	return 0;
}

std::string AlbumSets::progress_line(int64_t count) {
	// Gold is dealt with first because there is no finish above it: finish_name() would clamp the
	// next one and the line would read "0 MORE TO GOLD".
	if (count >= GOLD) return "GOLD. DONE";
	return Text::filled("%d MORE TO %s", to_next(count), finish_name(finish_for(count) + 1));
}

// The families without those in HELD, picked out once at the first call and kept. The pointers
// lead into FAMILIES, so nothing is copied and its order is kept. Progress, perks and gains below
// go by this list, so a held family takes no part in them.
const std::vector<const AlbumSets::Set*>& AlbumSets::families() {
	static const std::vector<const Set*> all = [] {
		std::vector<const Set*> sets;
		for (const Set& set : FAMILIES)
			if (!is_held(set.id)) sets.push_back(&set);
		return sets;
	}();
	return all;
}

bool AlbumSets::is_held(Id set) { return std::ranges::count(HELD, set) > 0; }

std::vector<Id> AlbumSets::ids() {
	std::vector<Id> ids;
	for (const Set* set : families()) ids.push_back(set->id);
	return ids;
}

// The members of the families marked as objects, in the order of the families and then of their
// members. Held families are left out here too.
const std::vector<Id>& AlbumSets::object_ids() {
	static const std::vector<Id> all = [] {
		std::vector<Id> ids;
		for (const Set* set : families())
			if (set->objects) ids.insert(ids.end(), set->members.begin(), set->members.end());
		return ids;
	}();
	return all;
}

// This searches all of FAMILIES, and so does family_of(), so a held set can still be looked up by
// its id or by one of its prizes. Both return null when nothing matches.
const AlbumSets::Set* AlbumSets::info(Id set) {
	for (const Set& row : FAMILIES)
		if (row.id == set) return &row;
	return nullptr;
}

const AlbumSets::Set* AlbumSets::family_of(Id prize) {
	for (const Set& set : FAMILIES)
		if (std::ranges::count(set.members, prize) > 0) return &set;
	return nullptr;
}

// The one place that makes the path, so header() and has_header() ask for the same file.
static std::string header_asset(Id set) { return Text::filled("assets/album/%s.webp", set.text()); }

TextureRef AlbumSets::header(Id set) { return Texture::load(header_asset(set)); }

bool AlbumSets::has_header(Id set) { return Texture::load_ahead(header_asset(set)); }

// A family is as good as its weakest member: gold, gold and bronze make BRONZE_FINISH, and one
// prize below BRONZE makes NONE. It starts from the top and goes down, so a set without members
// would count as gold.
int AlbumSets::level_of(const Set& set, const Counts& counts) {
	int level = GOLD_FINISH;
	for (Id prize : set.members) level = std::min<int>(level, finish_for(count_of(counts, prize)));
	return level;
}

// Any count above 0 is a find, whatever the finish, so a family can have all its members found and
// still be at NONE.
int AlbumSets::found_in(const Set& set, const Counts& counts) {
	return static_cast<int>(std::ranges::count_if(set.members, [&](Id prize) { return count_of(counts, prize) > 0; }));
}

// Takes a perk's id, not a set's. The level may be out of range, as it is clamped before it is
// used as an index.
double AlbumSets::amount(Id perk, int level) {
	const Perk* row = perk_of(perk);
	return row ? row->table[held_level(level)] : 0;
}

// The whole number straight from its table, while amount() gives the same perk as a share.
int AlbumSets::free_every(int level) { return FREE_PLAY[held_level(level)]; }

std::string AlbumSets::amount_text(Id perk, int level) {
	const Perk* row = perk_of(perk);
	// Below bronze the text tells what bronze would bring, so a family that has earned nothing
	// still shows a real amount. amount_short() takes the level as it is.
	return row ? row->words(amount(perk, std::max(level, 1))) : "0";
}

std::string AlbumSets::perk_blurb(const Set& set, int level) {
	std::string text = Text::filled(set.perk_blurb, amount_text(set.perk, level));
	// Some blurbs begin with their amount, which may start with a small letter. The cast to
	// unsigned char is needed because toupper() is undefined for negative values other than EOF.
	if (!text.empty()) text[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(text[0])));
	return text;
}

std::string AlbumSets::amount_short(Id perk, int level) {
	const Perk* row = perk_of(perk);
	return row ? row->brief(amount(perk, level)) : "0";
}

std::string AlbumSets::next_step(const Set& set, int level) {
	// Empty for a family at gold, which has no next step, and also for one that hasn't reached
	// bronze.
	if (level <= NONE || level >= GOLD_FINISH) return "";
	// Only bronze and silver get this far, so what is needed is SILVER or else GOLD. For a bronze
	// family of three the line begins "SILVER WHEN ALL 3 HAVE".
	int needed = level == BRONZE_FINISH ? SILVER : GOLD;
	return Text::filled("%s WHEN ALL %d HAVE %d: %s", finish_name(level + 1), set.members.size(), needed, amount_short(set.perk, level + 1));
}

// The keys are perk ids, not set ids, and a perk at NONE is left out, so finding one in the map
// means that it is earned. Without a save the map is empty.
std::map<Id, int> AlbumSets::levels(const SaveData* save) {
	std::map<Id, int> perks;
	if (!save) return perks;
	Counts counts = save->prize_counts();
	for (const Set* set : families())
		if (int level = level_of(*set, counts); level > NONE) perks[set->perk] = level;
	return perks;
}

// Gives perk ids, whereas newly_finished() gives set ids.
std::vector<Id> AlbumSets::earned(const SaveData* save) {
	std::vector<Id> perks;
	if (!save) return perks;
	Counts counts = save->prize_counts();
	for (const Set* set : families())
		if (is_finished(*set, counts)) perks.push_back(set->perk);
	return perks;
}

// Keyed by set id, with the level reached: a family that goes from NONE straight to silver has one
// entry, for silver. Staying level or falling adds nothing.
std::map<Id, int> AlbumSets::levelled_up(const Counts& before, const Counts& after) {
	std::map<Id, int> risen;
	for (const Set* set : families())
		if (int level = level_of(*set, after); level > level_of(*set, before)) risen[set->id] = level;
	return risen;
}

// A set has to be finished after and not before, so one that was already finished isn't told
// again.
std::vector<Id> AlbumSets::newly_finished(const Counts& before, const Counts& after) {
	std::vector<Id> finished;
	for (const Set* set : families())
		if (is_finished(*set, after) && !is_finished(*set, before)) finished.push_back(set->id);
	return finished;
}

std::map<Id, AlbumSets::Finish> AlbumSets::finishes_gained(const Counts& before, const Counts& after) {
	std::map<Id, Finish> gained;
	for (Id prize : Prizes::collection()) {
		Finish was = finish_for(count_of(before, prize)), now = finish_for(count_of(after, prize));
		// Only a prize that already had a finish can gain one here. From bronze to gold is told as
		// gold, but the step from nothing to bronze, or from nothing straight to gold, is left
		// out.
		if (was >= BRONZE_FINISH && now > was) gained[prize] = now;
	}
	return gained;
}
