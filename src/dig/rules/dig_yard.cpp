#include "src/dig/rules/dig_data.h"

// The tables of the yard: what the rig can become, what is sold there, and which claims wait.

const std::array<std::string_view, DigData::LINES> DigData::LINE_NAMES = {
	"DRILL", "THRUSTERS", "FUEL TANK", "HULL", "CARGO BAY", "RADAR", "COOLER", "LAMP",
};

const std::array<DigData::Tiers<std::string_view>, DigData::LINES> DigData::TIER_NAMES = {{
	{"Stock Auger", "Hardened Auger", "Tungsten Bit", "Rock Biter", "Diamond Tip", "The Persuader", "Grudge Bit", "Bedrock Botherer",
	 "The Argument", "Earth's Problem"},
	{"Lawnmower", "Twin Burners", "Afterburner", "Big Lifters", "Jet Assist", "Rocket Rack", "Hot Rod", "Lift Stack", "Moon Shot",
	 "Escape Velocity"},
	{"Thermos", "Jerrycan", "Oil Drum", "Saddle Tanks", "Bladder", "Bulk Tank", "Tanker", "Reservoir", "Lake", "Small Ocean"},
	{"Tin Can", "Riveted Steel", "Boilerplate", "Armoured", "Hardplate", "Bunker", "Deep Shell", "Pressure Hull", "Abyss Plate",
	 "Unreasonable"},
	{"Lunchbox", "Toolbox", "Crate", "Skip", "Hopper", "Vault", "Freight Car", "Warehouse", "Silo", "Bottomless-ish"},
	{"Squinting", "Dowsing Rod", "Metal Detector", "Echo Sounder", "Ground Radar", "Deep Scan", "Sonar Bell", "Seam Finder", "X-Ray Specs",
	 "Clairvoyance"},
	{"Open Window", "Desk Fan", "Radiator", "Ice Box", "Water Jacket", "Heat Sink", "Frost Coil", "Cold Heart", "Polar Pack",
	 "Absolute Zero-ish"},
	{"Pocket Torch", "Head Lamp", "Hurricane Lamp", "Floodlight", "Arc Lamp", "Searchlight", "Sun Lamp", "Lighthouse", "High Noon",
	 "Second Sun"},
}};

const std::array<DigData::Tiers<int>, DigData::LINES> DigData::PRICES = {{
	{0, 100, 320, 900, 2200, 3900, 8200, 16400, 43750, 90000},
	{0, 60, 190, 540, 1300, 2350, 5000, 10150, 24400, 100500},
	{0, 40, 160, 460, 1150, 2100, 4500, 9200, 22450, 91700},
	{0, 60, 180, 500, 1250, 2250, 4850, 9850, 23900, 98300},
	{0, 70, 210, 600, 1450, 2650, 5600, 11300, 27300, 113500},
	{0, 90, 260, 700, 1700, 3050, 6400, 12850, 30250, 124500},
	{0, 80, 240, 650, 1600, 2800, 5950, 12000, 28750, 117900},
	{0, 40, 150, 420, 1050, 1950, 4200, 8600, 20950, 87400},
}};

const std::array<DigData::Gadget, 3> DigData::GADGETS = {{
	{"dock", "BEACON DOCK", 2400, 4, "A winch at the yard. Drop a lift beacon down there and it lowers you back to it, once."},
	{"magnet", "ORE MAGNET", 26000, 7, "Pulls the finds out of the tiles either side of the one you cut. Rude, effective."},
	{"refiner", "REFINER", 18000, 6, "Crushes the cheap stuff on board: coal to iron take no room at all."},
}};

const std::array<DigData::Item, 6> DigData::ITEMS = {{
	{"dynamite", "DYNAMITE", 120, 9, "Clears everything round the rig. Granite included. Finds included, politely."},
	{"balloon", "SKYHOOK", 1200, 3, "A balloon on a very long rope. Hauls you and your cargo straight up."},
	{"charge", "BIG CHARGE", 700, 3, "Dynamite's older sibling. Five across, five down. Stand in the middle."},
	{"patch", "PATCH KIT", 180, 5, "Puts back a third of the hull. Mostly tape. The tape is load-bearing."},
	{"fuel", "FUEL CAN", 140, 5, "A third of a tank, poured in wherever you are. Mind the drips."},
	{"beacon", "LIFT BEACON", 900, 2, "Leave it deep. With a beacon dock, the yard lowers you back down to it, once."},
}};

const std::array<DigData::Job, 6> DigData::JOBS = {{
	{"haul", "Bring up %d %s in one trip", 0.35},
	{"reach", "Get down into %s", 1.0},
	{"geode", "Bring up a geode", 1.0},
	{"relic", "Find a relic you haven't got", 1.0},
	{"take", "Sell a $%s load", 0.15},
	{"flawless", "Bring up a flawless gem", 1.0},
}};

const std::array<DigData::Claim, 5> DigData::CLAIMS = {{
	{1.0, 1.0, 1.0, 1.0, 1.0},
	{1.12, 2.0, 1.3, 1.5, 1.3},
	{1.22, 2.2, 1.6, 1.9, 1.6},
	{1.3, 3.2, 1.9, 2.2, 1.8},
	{1.36, 4.5, 2.2, 2.5, 2.0},
}};

const DigData::Claim DigData::CLAIM_STEP = {0.03, 1.2, 0.2, 0.2, 0.1};
const DigData::Claim DigData::CLAIM_CAP = {2.0, 1000000000.0, 4.0, 4.0, 4.0};

const std::array<DigData::Twist, 5> DigData::TWISTS = {{
	{.id = "drowned", .name = "Drowned",
	 .line = "Sump water in every cave down to the Glimmer. Gems sell at double.",
	 .water_to = 7, .water_p = 0.7, .gem_value = 2.0},
	{.id = "furnace", .name = "Furnace",
	 .line = "Lava from Basalt down. Ruby and Fire Opal turn up 200 rows higher.",
	 .lava_from = 5, .lava_p = 0.04, .lift = 200, .lifted = {"ruby", "fireopal"}},
	{.id = "narrow", .name = "Narrow",
	 .line = "Only twenty columns wide, with ore at 1.6 times as thick.",
	 .cols = {5, 25}, .ore = 1.6},
	{.id = "old_works", .name = "Old Works",
	 .line = "Galleries from Slate down, three times the caches, and every gallery rigged.",
	 .gallery_from = 3, .cache = 3.0, .rigged = 1.0},
	{.id = "quiet", .name = "Quiet",
	 .line = "No quakes. The Hush's dark from 600 m, and Dimmers in every layer below.",
	 .quakes = false, .dark_row = 300, .dark = 0.45},
}};

const std::array<DigData::Mark, 8> DigData::MARKS = {{
	{"packer", "PACKER", 3, "Three more bay slots, whatever the bay."},
	{"old_hand", "OLD HAND", 4, "The yard tows you for free from above 300 m."},
	{"light_sleeper", "LIGHT SLEEPER", 5, "Quakes warn you twice as early."},
	{"prospector", "PROSPECTOR", 7, "The radar reads one tier better. A stock rig sees from the first trip."},
	{"geologist", "GEOLOGIST", 8, "No geode cracks open grey."},
	{"cold_blood", "COLD BLOOD", 10, "The cooler stands one layer's heat more."},
	{"winchman", "WINCHMAN", 13, "A trade comes with the beacon dock fitted and a lift beacon aboard."},
	{"head_start", "HEAD START", 16, "A trade starts the drill on the Tungsten Bit."},
}};

const std::array<DigData::Paint, 6> DigData::PAINTS = {{
	{"stock", "Yard Yellow", 0},
	{"rust", "Red Clay Rust", 1},
	{"pearl", "Glimmer Pearl", 7},
	{"flames", "Furnace Flames", 9},
	{"matte", "Hush Matte", 10},
	{"bone", "Basement Bone", 11},
}};

const std::array<DigData::Ornament, 8> DigData::ORNAMENTS = {{
	{"duck", "Rubber Duck", 0},
	{"ammonite", "Ammonite", 1},
	{"dice", "Lucky Dice", 2},
	{"robot", "Tin Robot", 3},
	{"tooth", "Big Tooth", 4},
	{"crystal", "Singing Crystal", 5},
	{"lamp", "Miner's Lamp", 6},
	{"rose", "Iron Rose", 7},
}};

const std::array<DigData::Horn, 4> DigData::HORNS = {{
	{"beep", "Beep", 0},
	{"duck_call", "Duck Call", 2000},
	{"two_tone", "Two-Tone", 15000},
	{"foghorn", "Foghorn", 60000},
}};
