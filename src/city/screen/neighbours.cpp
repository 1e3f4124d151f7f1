#include "src/city/screen/neighbours.h"

#include "engine/base/text.h"
#include "src/city/screen/city_stage.h"

using namespace UiKit;
using D = CityData;
using Text::filled;
using Text::upper;

std::vector<Neighbour> Neighbour::read(const Value& answer) {
	std::vector<Neighbour> all;
	for (const Value& entry : answer["towns"].list()) {
		const Map& city = entry["town"]["city"].map();
		if (!CityWorld::holds_town(city)) continue;
		CityTown town;
		Fields::read(town, city);
		const std::string name = D::tidy_name(entry["name"].text());
		all.push_back({name.empty() ? "A neighbour" : name, city, D::tidy_name(town.called), town.best_pop, town.rank});
	}
	std::ranges::stable_sort(all, [](const Neighbour& a, const Neighbour& b) { return a.best != b.best ? a.best > b.best : a.name < b.name; });
	if (all.size() > MOST) all.resize(MOST);
	return all;
}

NeighbourList::NeighbourList(CityStage& stage) : CityPage(stage, "Neighbours", 14) {
	add_title("THE NEIGHBOURS");
	note_ = &add_note("");
	rows_ = &column_.make<Column>(10);
	add_done("NOT NOW", column_, 104, 40);
}

void NeighbourList::refresh() {
	show({});
	note_->set_text("Knocking on doors...");
	asking_ = start(ask());
}

void NeighbourList::closing() {
	if (asking_) std::exchange(asking_, nullptr)->stop();
}

Flow<> NeighbourList::ask() {
	const std::string path = std::string("/api/arcade/towns?game=") + Fenk::GAME;
	const Fenk::Answer answer = co_await stage_.client->request("GET", path, {}, true);
	if (!answer.ok || !answer.data.is(Value::MAP)) {
		note_->set_text("Nobody answered. Try again when the phone is online.");
		co_return;
	}
	const std::vector<Neighbour> all = Neighbour::read(answer.data);
	note_->set_text(all.empty() ? "Nobody else has founded a town yet."
	                           : "Walk around someone else's town. Nothing you do there changes it, and an oddity you spot is yours to keep.");
	show(all);
	grown();
}

void NeighbourList::show(const std::vector<Neighbour>& neighbours) {
	while (!rows_->children().empty()) rows_->children().back()->free_now();
	for (const Neighbour& neighbour : neighbours) add_row(neighbour);
}

void NeighbourList::add_row(const Neighbour& neighbour) {
	const std::string whose = upper(neighbour.name) + (neighbour.town.empty() ? "" : "'S " + upper(neighbour.town));
	const std::string text = filled("%s   %s, %s PEOPLE", whose, D::RANKS[neighbour.rank].name, Text::grouped(neighbour.best));
	Button& key = rows_->add(CityPage::key(text, 104, BLUE, fit(display(), text, 32, column_.size().x - 60)));
	key.pressed.connect(*this, [this, neighbour] { chosen(neighbour); });
}
