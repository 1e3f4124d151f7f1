/*
 * Turns the line a bench is asked for with into a BenchRequest. The line is cut at commas or
 * semicolons, and each piece either fills a field by its key or is noted as a part, in the order
 * given. Names of parts are not looked up here, so a misspelt key ends up as a part too. Of a key
 * given twice the last value stays.
 */
#include "src/bench/bench_request.h"

#include "engine/base/text.h"
#include "src/pusher/rules/machines/machines.h"

// The coins of the last part are gone for good, so nothing comes after it.
const std::vector<std::string> BenchRequest::PLAN = {
	"base", "no2d", "nocoins", "unlitcoins", "noglass", "nobed", "nocabinet", "noroom", "nosky", "noshadow", "noglow", "half3d", "full3d", "no3d",
	"frozen", "frozen+no3d", "frozen+no3d+no2d", "frozen+nodraw", "nodraw", "ticks30", "fps60", "base", "coins180",
};

static std::string trimmed(const std::string& text) {
	const size_t from = text.find_first_not_of(" \t\r\n");
	return from == text.npos ? "" : text.substr(from, text.find_last_not_of(" \t\r\n") - from + 1);
}

BenchRequest BenchRequest::parse(std::string_view text) {
	BenchRequest request;
	request.machine = Machines::DEFAULT;
	std::string line(text);
	std::ranges::replace(line, ';', ',');
	for (const std::string& untrimmed : Text::split(line, ',')) {
		const std::string piece = trimmed(untrimmed);
		std::string value;
		const auto is = [&](std::string_view key) {
			if (!piece.starts_with(key)) return false;
			value = piece.substr(key.size());
			return true;
		};
		if (piece.empty()) continue;
		// atof() gives 0 for what is no number. So seconds=1 and seconds=x both become 3, which
		// leaves one second to measure after SETTLE.
		if (is("seconds=")) request.seconds = std::max(SETTLE + 1, std::atof(value.c_str()));
		else if (is("seed=")) request.seed = std::atoll(value.c_str());
		else if (is("machine=")) request.machine = value;
		else if (is("game=")) request.game = value;
		else if (is("rule=")) request.rule = value;
		else if (is("boot=")) request.boot = value;
		else if (piece == "nofill") request.nofill = true;
		else if (piece == "all") request.parts.insert(request.parts.end(), PLAN.begin(), PLAN.end());
		else request.parts.push_back(piece);
	}
	// Keys alone, such as seconds=20, leave the list empty.
	if (request.parts.empty()) request.parts = PLAN;
	return request;
}
