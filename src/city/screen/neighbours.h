#pragma once

#include "engine/base/value.h"
#include "src/city/screen/city_page.h"

// Another player of the house, and the town they have now.
struct Neighbour {
	std::string name;
	Map city;          // CityWorld's record
	std::string town;  // its name; may be empty
	int64_t best = 0;  // people
	int rank = 0;

	static constexpr size_t MOST = 6;
	// From what the service answers: the largest towns first, and nothing that is no town.
	static std::vector<Neighbour> read(const Value& answer);
};

// Whose town to walk around in. It asks the service as it opens, and what comes after it closed is dropped.
class NeighbourList : public CityPage {
public:
	explicit NeighbourList(CityStage& stage);
	void refresh() override;
	void closing() override;
	Signal<const Neighbour&> chosen;
	Signal<> grown;  // the answer is there, and takes more room

private:
	Label* note_;
	Column* rows_;
	std::shared_ptr<FlowRun> asking_;

	Flow<> ask();
	void show(const std::vector<Neighbour>& neighbours);
	void add_row(const Neighbour& neighbour);
};
