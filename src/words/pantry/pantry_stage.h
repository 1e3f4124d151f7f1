#pragma once

#include "src/looks/fitted_camera.h"
#include "src/words/pantry/counter.h"
#include "src/words/pantry/crumbs.h"
#include "src/words/pantry/shelf.h"
#include "src/words/pantry/show.h"
#include "src/words/rules/words_game.h"

// The pantry as one plays in it: five shelves, each with its beast, and below them the tin and the biscuits in hand.
// It plays every move as a short show and tells its moments as they are seen; it knows no rules. Shows on different
// shelves run side by side. A new move on a shelf first brings the one running there to its end, inside its own call,
// and that one's moments are told there and then.
class WordsStage : public Spatial {
public:
	static constexpr int ROWS = WordsGame::ROWS, SLOTS = WordsGame::CAP;

	WordsStage() : Spatial("Pantry") {}

	Signal<int> shelf_tapped, beast_tapped;      // row
	Signal<> put_back;                           // the biscuit in hand, which was picked up and taken to no shelf
	Signal<int, int, int> landed;                // row, slot, the letter's value: a biscuit touches the shelf
	Signal<int, int, int, int> bitten;           // row, which letter, of how many, its value
	Signal<int, int> swallowed, scraped;         // row, letters

	// The shares of the page's height that the display takes at its top and foot.
	void fit_camera(double top, double bottom);
	// All of a game at once, at rest.
	void show_state(const WordsGame& game);
	// The biscuits in hand, the next one first; where they moved on by one, one sees them do so.
	void show_hand(std::string_view letters, int left);
	// What stands at the shelf's edge; where a show runs there, once that is over.
	void set_status(int row, const ShelfStatus& status);
	void arm_scrape(bool on);

	void drop(int row);  // the biscuit in hand, onto the shelf's end
	void feed(int row, int pay);
	void scrape(int row);
	void nope(int row);  // that can't be done
	void cheer(int tier);

	bool busy(int row) const { return lanes_.at(row) != nullptr; }
	bool busy() const;
	void finish_now();
	// The middle of the row's beast on the page.
	Vec2 row_point(int row) const;
	// Tells who was tapped there; false when nobody was.
	bool tap_at(const Vec2& at);

protected:
	void enter() override;
	void frame(double delta) override;
	bool touch(const Touch& touch) override;

private:
	static constexpr int CHEER = ROWS;  // its lane
	FittedCamera* camera_ = nullptr;
	std::array<PantryShelf*, ROWS> shelves_{};
	PantryCounter* counter_ = nullptr;
	WordsCrumbs* crumbs_ = nullptr;
	std::array<std::shared_ptr<Show>, ROWS + 1> lanes_;  // at most one runs on each
	double clock_ = 0;
	struct {
		int finger = 0;
		double at = -1;
	} last_press_;
	struct Carrying {
		int finger;
		int over = -1;  // which row
	};
	std::optional<Carrying> carrying_;  // the biscuit in hand, to a shelf
	bool scrape_armed_ = false;

	Show& play(int lane, double length);
	void settle(int lane);
	PantryShelf& begin(int row);
	void hop(int row);
	void puff(int row, const Vec3& at, int value, double size);
	void cheer_beast(PantryShelf& shelf, int tier, double time, double length);

	bool covers(const Vec2& at, const Vec3& head, const Vec3& foot) const;
	// Whose row is there on the page; -1: nobody's.
	int shelf_at(const Vec2& at) const;
	int beast_at(const Vec2& at) const;
	bool pick_up(const Touch& touch);
	bool carry(const Touch& touch);
	Vec3 before_shelves(const Vec2& on_page) const;
};
