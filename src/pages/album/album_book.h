#pragma once

#include "src/prizes/album_sets.h"
#include "src/ui/screens.h"

#include <optional>

class ArcadeClient;
class Label;
class SaveData;
class Scroll;

// The prize album, as a page of a host: chips that lead to the sets, the sets with their prizes, and a panel
// that tells of the prize tapped last. It shows what this phone has won and, in a house, who found what first.
class AlbumBook : public Node {
public:
	using Counts = AlbumSets::Counts;
	using Before = std::optional<Counts>;
	// Without a way back the page has no BACK button: then HOME leads out. Given the prizes as they were before a
	// run, it begins with the sets that the run made better. The house is asked once for what is new, and the page
	// is made anew when that changes it.
	static void show_on(Screens& host, const SaveData* save, ArcadeClient* client, Screens::Action back = {}, const Before& before = {});

private:
	// What the house knows of a prize.
	struct Finders {
		std::string first, on;
		std::vector<std::string> all;
	};
	Counts found_;
	std::map<Id, Finders> house_;
	Scroll *chips_ = nullptr, *list_ = nullptr;
	const Control* chip_ = nullptr;  // of the set that the list shows
	Column* shelves_ = nullptr;
	Panel* detail_ = nullptr;
	Label *headline_ = nullptr, *blurb_ = nullptr;

	static void build(Screens& host, const Counts& found, ArcadeClient* client, const Screens::Action& back, const Before& before);
	AlbumBook(const Counts& found, const ArcadeClient* client);
	const Finders* finders(Id prize) const;
	int64_t count(Id prize) const { return AlbumSets::count_of(found_, prize); }

	Control& add_chips(Column& page);
	Control& add_shelves(Column& page, const Before& before);
	void add_cells(const AlbumSets::Set& set);
	void wake_near();
	void follow_list();
	Control& add_detail(Column& page);
	void tell(const std::string& headline, const std::string& blurb);
	void tell_of(Id prize);
	std::string welcome() const;
};
