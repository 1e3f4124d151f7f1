// What the coin pusher answers when something happens: a handful of coins won, a round cleared, a prize held
// up, special coins at work. Pictures a moment apart, as a film.
#include "engine/base/clock.h"
#include "engine/base/switches.h"
#include "src/prizes/save_data.h"
#include "src/pusher/feel/feel.h"
#include "src/pusher/hud/hud.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/run.h"
#include "tools/sheets/sheet.h"

namespace {

// A run at a table, put together as the scene does it.
class Play {
public:
	explicit Play(Booth& booth) : booth_(booth) {
		set_has_display(true);
		Dresser::hang_in();
		Clock::take();
		World& world = booth.fresh().make<World>("Scene");
		World::set_page({1080, 2400});
		Stage& stage = world.make<Stage>();
		auto made = std::make_unique<Table>();
		made->layout = Machines::make(Machines::DEFAULT);
		made->rng.set_seed(5);
		table = &world.add(std::move(made));
		table->start_fresh();
		run = std::make_unique<Run>(7, &save, table->layout);
		for (Id card : {"bumpers", "combo", "glass"}) run->levels[card] = 1;
		table->coin_collected.connect(*run, [this](Coin& coin) { run->coin_won(coin); });
		table->coin_lost.connect(*run, [this](Coin& coin) { run->coin_lost(&coin); });
		picks = &Picks::attach(*table, *run);
		feel = &world.make<Feel>();
		feel->setup(*table, *run, stage);
		feel->attach_picks(*picks);
		hud = &world.make<Hud>();
		run->bank_changed.connect(*hud, [this](int64_t bank, int64_t gained) { hud->set_bank(bank, gained > 0); });
		run->round_progress.connect(*hud, [this](int64_t collected, int64_t quota) { hud->set_round(run->round_index, collected, quota); });
		run->begin();
	}
	~Play() { Clock::release(); }

	void wait(double seconds) {
		for (double left = seconds; left > 1e-6; left -= 1.0 / 60) {
			Clock::advance(1.0 / 60);
			booth_.wait(1.0 / 60);
		}
	}
	void film(const std::string& name, int frames, double apart) {
		for (int i = 0; i < frames; ++i) {
			booth_.take(name + (i < 10 ? "_0" : "_") + std::to_string(i), {1080, 2400});
			wait(apart);
		}
	}
	// One that is just going over the edge.
	void win(Coin::Kind kind, double x) {
		auto coin = Coin::create(kind);
		coin->set_position({x, 0.3, Table::BED_FRONT_Z + 0.3});
		coin->set_velocity({0, 0, 1.5});
		table->add_coin(std::move(coin));
	}

	SaveData save{""};
	std::unique_ptr<Run> run;
	Table* table;
	Picks* picks;
	Feel* feel;
	Hud* hud;

private:
	Booth& booth_;
};

void take_win(Booth& booth) {
	Play play(booth);
	play.wait(1);
	for (int i = 0; i < 6; ++i) {
		play.win(i == 4 ? Coin::SPARK : Coin::GOLD, 2.4 * std::sin(i * 2.4));
		play.wait(0.05);
	}
	play.film("win", 8, 0.07);
}

void take_round(Booth& booth) {
	Play play(booth);
	play.wait(1);
	play.run->round_cleared(1);
	play.film("round", 12, 0.2);
}

// Won for the first time, and a prize object for the third.
void take_prizes(Booth& booth) {
	Play play(booth);
	play.wait(1);
	play.save.record_prize("fox");
	play.run->prize_found("fox", true);
	play.wait(0.1);
	play.film("prize", 4, 0.3);
	play.wait(1.5);
	for (int i = 0; i < 3; ++i) play.save.record_prize("duck");
	play.run->prize_found("duck", false);
	play.wait(0.1);
	play.film("thing", 4, 0.3);
}

// Each falls, lands and does what it does.
void take_specials(Booth& booth) {
	Play play(booth);
	play.wait(1);
	for (double x = -2; Coin::Kind kind : {Coin::BIG, Coin::LODESTONE, Coin::POPPER, Coin::SPLITTER}) {
		Coin& coin = play.table->drop_coin(x, kind);
		coin.set_position({x, 3, 1 + 0.7 * x});
		play.feel->special_dropped(&coin);
		x += 1.3;
	}
	play.wait(0.1);
	play.film("special", 8, 0.15);
}

// A combo, a nudge and a bumper; then the end.
void take_rest(Booth& booth) {
	Play play(booth);
	play.wait(1);
	play.run->combo_changed(4);
	play.table->jolt(1.0);
	play.picks->bumped(-1, 4.2, 1.0);
	play.wait(0.08);
	play.film("combo", 4, 0.1);
	play.run->run_over(3);
	play.film("over", 4, 0.4);
}

static Sheet sheet("feel", [](Booth& booth) {
	take_win(booth);
	take_round(booth);
	take_prizes(booth);
	take_specials(booth);
	take_rest(booth);
});

}  // namespace
