#include "src/dig/keep/dig_record.h"
#include "src/dig/screen/the_dig.h"
#include "src/online/arcade.h"
#include "src/pages/boards/board_wiring.h"

// How trips end, what the yard's page asks for, and the Survey lease.

// ---- The end of a trip

void TheDig::next_trip() {
	hud->moments.break_off();
	messages_->next_trip();
	watches_->next_trip();
	touch_->clear_rings();
}

// The held trip goes last: until the save has it, nothing else does.
void TheDig::trip_over(bool ask) {
	post_depth(ask);
	keep();
	if (save.written()) visit->forget();
}

void TheDig::came_up() {
	sfx_->stop_loops();
	view->snap();
	YardSale sale = YardSale::of(*game);
	game->post.sell();
	sale.jobs = messages_->jobs_sold();
	next_trip();
	if (game->leased) {
		if (sale.count > 0) {
			sfx_->play("sell");
			stage_->buzz("cash");
		}
		return finish_lease();
	}
	trip_over(false);
	open_shop(sale);
}

void TheDig::wrecked() {
	const bool dry = game->wreck_cause == DigGame::Wreck::FUEL;
	sfx_->stop_loops();
	sfx_->play("wreck");
	stage_->buzz("over");
	view->wreck_smoke();
	view->kick(dry ? 0.45 : 1);
	hud->edge.flash(dry ? Color(1, 0.6, 0.2) : Color(1, 0.15, 0.1), 1.1);
	hud->wreck.tell(*game, messages_->quips.next_turn());
	trip_over(true);
}

void TheDig::tow() {
	hud->wreck.close();
	game->tow_home();
	view->snap();
	next_trip();
	if (game->leased) return finish_lease();
	keep();
	open_shop({.towed = true});
}

// ---- The house's board, and the public one

void TheDig::post_depth(bool ask) {
	if (!owned_) return;
	const int64_t metres = int64_t{game->deepest} * DigData::METRES;
	BoardWiring::post_best(*this, "dig", metres, false, ask);
	ArcadeClient* client = visit->client();
	posted_ = client && client->is_linked() && game->deepest > save.posted;
	if (posted_)
		post(DigBoard::make_run(*client, metres), [this] {
			save.posted = game->deepest;
			save.save_file();
		});
	tell_house();
}

// The house gets it once, though the process may die before or after the save is written.
void TheDig::post(const Map& run, const std::function<void()>& write) {
	const RunId result{visit->run().game, Arcade::new_uuid()};
	RunResult{.house = run}.note(result);
	save.over = result.id;
	write();
	RunResult::post(*tree(), result.id);
}

void TheDig::tell_house() {
	const std::string line = posted_ ? DigBoard::house_line(visit->client()) : "";
	hud->wreck.set_house(line);
	shop->set_house(line);
}

// ---- The yard

void TheDig::open_shop(const YardSale& sale) {
	begin_day();
	shop->open(sale);
}

// What the post offers is a day's. True when another one has begun.
bool TheDig::begin_day() {
	const std::string today = Days::today();
	if (!owned_ || game->day == today) return false;
	game->set_day(today);
	if (shop->is_open()) shop->refresh();
	return true;
}

void TheDig::washed_up() {
	if (hud->washed_up.visible()) return;
	if (visit->autoplay()) return start_over();
	sfx_->play("deny");
	stage_->buzz("special");
	hud->washed_up.set_visible(true);
}

void TheDig::dig_again() {
	shop->close();
	hud->moved.begin();
	game->leave_topside();
	keep();
}

// The beacon is used up, but not yet in the save: who never gets to dig there still has it.
void TheDig::ride_down() {
	if (!game->can_ride_to_beacon()) return sfx_->play("deny");
	shop->close();
	next_trip();
	game->ride_to_beacon();
	view->snap();
	hud->ride.go(*view);
	hold(visit->held());
}

void TheDig::new_claim(int twist) {
	if (!game->new_claim(twist)) return;
	keep();
	open_shop();
}

void TheDig::trade_in(int twist) {
	if (!game->trade_in(twist)) return;
	keep();
	open_shop();
	shop->select_tab(DigShop::MARKS);
}

void TheDig::ask_start_over() { hud->start_over.set_visible(true); }

// ---- The Survey lease

void TheDig::start_lease() {
	if (!owned_) return;
	if (begin_day()) return shop->show_survey();  // the player agreed to yesterday's
	keep();
	reopen(game->day);
}

// The first lease of a day counts, and the player's claim pays for it.
void TheDig::finish_lease() {
	SurveyCard::Result result{.day = game->lease_day, .band = game->lease_name, .take = game->lease_take()};
	result.counted = !visit->autoplay() && save.record_survey(result.day, result.take);
	if (result.counted) {
		const ArcadeClient* client = visit->client();
		post(client ? client->make_survey_run(result.day, result.take) : Map(), [&] { result.fee = charge_fee(); });
	}
	result.stands = save.survey_on(result.day);
	shop->close();
	hud->wreck.close();
	hud->survey.tell(result);
}

int64_t TheDig::charge_fee() {
	if (save.game.empty()) {
		save.save_file();
		return 0;
	}
	const std::unique_ptr<DigGame> claim = save.make_game(1);
	const int64_t fee = claim->counter.pay_survey_fee();
	save.keep(*claim);
	return fee;
}
