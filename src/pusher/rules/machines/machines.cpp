#include "src/pusher/rules/machines/machines.h"

#include "src/pusher/rules/machines/pegs.h"
#include "src/pusher/rules/machines/ruvod_evezur.h"
#include "src/pusher/rules/machines/tower.h"

const std::vector<Machines::Listed> Machines::ALL = {
	{"pusher", "Ruvod Evezur", ""},
	{"tower", "Vuvo Zeziz Uvove", "crane"},
	{"pegs", "Rav Iruzu", "roller"},
};
Id Machines::pending;
Id Machines::playing = Machines::DEFAULT;

namespace {

template <class T>
std::shared_ptr<MachineLayout> made() { return std::make_shared<T>(); }

struct Maker {
	Id id;
	std::shared_ptr<MachineLayout> (*make)();
};
const Maker MAKERS[] = {{"pusher", made<RuvodEvezur>}, {"tower", made<TwinShelfTower>}, {"pegs", made<PegWorks>}};

const Maker* maker_of(Id id) {
	for (const Maker& maker : MAKERS)
		if (maker.id == id) return &maker;
	return nullptr;
}

const Machines::Listed* listed(Id id) {
	for (const Machines::Listed& machine : Machines::ALL)
		if (machine.id == id) return &machine;
	return nullptr;
}

}  // namespace

std::vector<Id> Machines::ids() {
	std::vector<Id> ids;
	for (const Listed& machine : ALL) ids.push_back(machine.id);
	return ids;
}

bool Machines::is_known(Id id) { return listed(id) != nullptr; }

bool Machines::is_ready(Id id) { return is_known(id) && maker_of(id); }

std::shared_ptr<MachineLayout> Machines::make(Id id) {
	if (!is_ready(id)) return nullptr;
	std::shared_ptr<MachineLayout> layout = maker_of(id)->make();
	if (layout->id.empty()) layout->id = id;
	if (layout->board_id.empty()) layout->board_id = id.text();
	if (layout->title.empty()) layout->title = coming_name(id);
	return layout;
}

std::string Machines::coming_name(Id id) { return is_known(id) ? listed(id)->name : id.text(); }

std::string Machines::title(Id id) {
	std::shared_ptr<MachineLayout> layout = make(id);
	return layout ? layout->title : coming_name(id);
}

std::vector<Machines::Board> Machines::boards() {
	std::vector<Board> boards;
	for (const Listed& machine : ALL)
		if (auto layout = make(machine.id)) boards.push_back({layout->board_id, machine.id, layout->title});
	return boards;
}

Id Machines::by_board(const std::string& board_id) {
	for (const Board& board : boards())
		if (board.id == board_id) return board.machine;
	return {};
}

Id Machines::resolve(Id last) {
	for (Id id : {pending, last})
		if (is_ready(id)) return id;
	return DEFAULT;
}
