#pragma once

#include "src/pages/house_screens.h"
#include "src/prizes/save_data.h"

// The coin pusher's page host: between rounds the choice of an upgrade, at the end what the run came to, and
// the question whether to leave. `upgrade_chosen` and `new_run` tell what the player wants.
class RunPages : public HouseScreens {
public:
	RunPages() {
		album = [this](Action back) { show_album(std::move(back)); };
	}

	// The progress, and those of its prizes that the run has won. Both change under it.
	void set_save(SaveData* save, const std::vector<Id>& won);
	SaveData* save() const { return save_; }
	Signal<Id> upgrade_chosen;

	using Levels = std::map<Id, int>;  // of the upgrades owned
	// After a round, with what it paid and what the pocket holds.
	void show_upgrades(int round, const std::vector<Id>& offered, const Levels& levels, int64_t payout = 0, int64_t pocket = 0);

	struct Cause {  // how the coins ran out
		int round = 1;
		int64_t short_by = 0, quota = 1;
	};
	struct Result {
		int64_t rounds_cleared = 0, won = 0, best = 0;
		bool record = false;
		int64_t found = 0;  // different prizes, ever
		std::optional<Cause> cause;
		Levels levels;
	};
	void show_over(const Result& result);
	void show_walk_away(Action keep_playing, Action leave_now, bool daily = false);
	// The prize album, which leads back to the run's end.
	void show_collection();

	std::string board_id;  // of the public board that a run's end offers

	struct News {
		std::string headline, line;
		bool operator==(const News&) const = default;
	};
	// What the album gained between two states of it.
	static std::vector<News> finish_lines(const AlbumSets::Counts& before, const AlbumSets::Counts& after);
	static std::string cause_line(const Cause& cause);
	// Each once, those new to the album first.
	std::vector<Id> prizes_this_run() const;

private:
	SaveData* save_ = nullptr;
	const std::vector<Id>* won_ = nullptr;
	Result last_;
	std::vector<Ref<Button>> cards_;  // named by their upgrades
	Ref<Button> chosen_;

	AlbumSets::Counts prizes_before() const;  // the run
	void show_album(Action back);
	void refuse(Button& key);
	void tint_cards();
	void choose(Button& card);
	void take_chosen();
	Panel& add_haul(Column& page, const Result& result);
};
