#include "src/dig/screen/on_the_floor.h"

#include "engine/base/text.h"
#include "src/dig/screen/the_dig.h"
#include "src/dig/view/ahead.h"

using Text::filled;
using Text::grouped;
using Text::upper;

static std::unique_ptr<Node> open() { return std::make_unique<TheDig>(); }

static DigSave save() {
	DigSave save;
	save.load_file();
	return save;
}

static int64_t deepest_metres() { return save().game["deepest"].whole() * DigData::METRES; }

// The yard pays for the ore of the present claim. Records from before there were others don't tell it apart.
static int64_t claim_deepest(const Map& record) {
	const bool first = record["claim"].whole() <= 1;
	return record["claim_deepest"].whole(first ? record["deepest"].whole() : 0);
}

std::string dig_line(const DigSave& save, const std::string& day, const std::vector<ArcadeClient::Take>& others) {
	const std::string ore = DigDaily::ore_name(claim_deepest(save.game));
	if (save.survey_on(day) < 0) return "TODAY AT THE POST: " + DigDaily::tag_for(day, ore);
	std::string line = "TODAY'S SURVEY: $" + grouped(save.survey_on(day));
	for (const ArcadeClient::Take& other : others) line += filled(" · %s $%s", upper(other.who), grouped(other.take));
	return line;
}

static std::string line(const ArcadeClient* client) {
	const std::string today = Days::today();
	const bool linked = client && client->is_linked();
	DigSave now = save();
	now.game = now.latest(DigSave::spot().read().map());
	return dig_line(now, today, linked ? client->survey_others(today) : std::vector<ArcadeClient::Take>());
}

OnTheFloor dig_on_the_floor() { return {"dig", open, deepest_metres, line, true, nullptr, Ahead::opening}; }
