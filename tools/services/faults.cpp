#include "tools/services/faults.h"

#include <map>
#include <sstream>

const char* const Faults::HELP = R"(Faults, each one until "mend", or with "times N" for N calls only; "on runs" strikes only paths
with that in them; "share 0.1 seed 7" strikes one call in ten, at random:

  fault late SECONDS          carried out, but the answer is held back
  fault cut                   carried out, but the answer breaks off
  fault lost                  not carried out; the line goes dead
  fault wrong                 carried out, but another service's page comes back
  fault refuse STATUS [CODE]  not carried out; answered so, with that error code
  fault away URL              redirected there (307)
)";

Faults::Strike Faults::strike(const std::string& path) {
	Strike all;
	for (Fault& fault : faults_) {
		if (fault.left == 0 || path.find(fault.on) == std::string::npos) continue;
		if (fault.share < 1 && fault.dice.real() >= fault.share) continue;
		if (fault.strike.kind != NONE && all.kind != NONE) continue;
		if (fault.left > 0) --fault.left;
		double late = all.late + fault.strike.late;
		if (fault.strike.kind != NONE) all = fault.strike;
		all.late = late;
	}
	return all;
}

std::string Faults::add(std::istream& words) {
	static const std::map<std::string, Kind> KINDS = {{"late", NONE}, {"cut", CUT}, {"lost", LOST},
	                                                  {"wrong", WRONG}, {"refuse", REFUSE}, {"away", AWAY}};
	std::string word;
	words >> word;
	auto kind = KINDS.find(word);
	if (kind == KINDS.end()) return "late, cut, lost, wrong, refuse or away";
	Fault fault;
	fault.strike.kind = kind->second;
	if (word == "late" && !(words >> fault.strike.late)) return "late SECONDS";
	if (word == "refuse" && !(words >> fault.strike.status)) return "refuse STATUS [CODE]";
	if (word == "away" && !(words >> fault.strike.text)) return "away URL";

	uint64_t seed = 1;
	while (words >> word) {
		bool good = true;
		if (word == "on") good = bool(words >> fault.on);
		else if (word == "times") good = bool(words >> fault.left);
		else if (word == "share") good = bool(words >> fault.share);
		else if (word == "seed") good = bool(words >> seed);
		else if (kind->second == REFUSE && fault.strike.text.empty()) fault.strike.text = word;
		else return "what is \"" + word + "\"?";
		if (!good) return "\"" + word + "\" wants a value";
	}
	fault.dice.set_seed(seed);
	faults_.push_back(fault);
	return "";
}
