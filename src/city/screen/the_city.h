#pragma once

#include "src/city/screen/city_stage.h"
#include "src/city/screen/city_touch.h"
#include "src/city/view/city_sprites.h"
#include "src/game/visit.h"

// The town's scene. Its parts show the town, sound it, and turn fingers into orders; decided here is which town is open,
// how time passes for it, and when it is kept. A town is never paused and never lost: it lives on behind every page, is
// kept at each day's close and after every order, and earns a little while the player is away.
class TheCity : public Node, public Playable, public Leavable {
public:
	TheCity() : TheCity(Neighbour()) {}                          // the player's own town
	explicit TheCity(Neighbour host);                            // somebody else's, to look at
	explicit TheCity(std::unique_ptr<CityWorld> prepared);       // played as it is, and never kept

	std::unique_ptr<CityWorld> town;
	TownKeeper keeper{CitySave::PATH};
	CityView* view = nullptr;
	CityHud* hud = nullptr;
	Visit* visit = nullptr;

	// Playable, for the visit
	bool in_play() const override { return false; }  // leaving costs nothing
	void hold(bool) override {}
	bool back_first() override;
	void cut_short() override;
	void records_replaced() override;
	void walk_out() override;
	bool put_down() override;

protected:
	void enter() override;
	void frame(double delta) override;
	void notice(Notice notice) override;

private:
	const Neighbour host_;
	const std::shared_ptr<const CitySprites> sprites_ = CitySprites::load();  // before the floor lets go of them
	CitySfx* sfx_ = nullptr;
	std::optional<CityStage> stage_;
	std::optional<TownBuilder> builder_;
	CityTouch* touch_ = nullptr;
	double refresh_in_ = 0;  // seconds

	double choose_town();  // seconds that it was left alone
	void build();
	void listen();
	void tell_over(int x, int y, const std::string& words, const Color& color);
	void hear_troubles();
	void connect_keys();
	void welcome(double away);
	void reopen(const Neighbour& host = {});

	bool keeps_soon_ = false;
	void keep();
	void keep_soon();
	void note_view();
	void put_away();
	void post_best();
	void pay_for_absence(double away);
	void close_day(int64_t income, int64_t upkeep);
	void go_bust();
	void start_over();
};
