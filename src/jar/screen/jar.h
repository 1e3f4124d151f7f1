#pragma once

#include "src/common/shake.h"
#include "src/game/top_bar.h"
#include "src/jar/look/jar_stage.h"
#include "src/jar/rules/jar_keep.h"
#include "src/jar/rules/jar_spot.h"
#include "src/jar/screen/jar_beast_book.h"
#include "src/jar/screen/jar_card.h"
#include "src/jar/sound/jar_feel.h"
#include "src/ui/first_visit.h"

// The jar's scene: a finger aims and lets go, a knock on the phone rattles the jar.
class Jar : public Control, public Playable {
public:
	static constexpr double INPUT_LAG = 0.033;   // seconds by which a beast falls where the finger was before it lifted
	static constexpr double AIM_HISTORY = 0.25;  // seconds

	Jar() : Control("Jar") {}

	JarTable* table = nullptr;
	JarKeep keep;
	Visit* visit = nullptr;

	bool in_play() const override { return table->drops > 0 && !table->is_finished(); }
	void hold(bool still) override;
	Value held_game() const override;
	bool take_back(const Value& held) override;
	bool back_first() override;
	void cut_short() override;
	void walk_away() override;
	void records_replaced() override { keep.save.load_file(); }

protected:
	void enter() override;
	void frame(double delta) override;

private:
	JarRoom* room_ = nullptr;
	JarStage* stage_ = nullptr;
	JarHud* hud_ = nullptr;
	JarCard* card_ = nullptr;
	JarFeel* feel_ = nullptr;
	Shake* knocks_ = nullptr;
	Button* rattle_ = nullptr;
	Ref<FirstVisit> help_;
	Ref<JarBeastBook> book_;
	bool rattle_told_ = false;

	double aim_ = JarTable::W / 2;
	int finger_ = -1;  // that aims; none: -1
	// Where the aim stood, the oldest first.
	struct Sample {
		double time, x;
	};
	std::vector<Sample> aims_;

	void build();
	void stand();
	void build_bar();
	void listen();
	void start_game();
	void refresh();
	FirstVisit& show_help();
	void open_book();
	void close_book();

	void follow(const Finger& finger);
	void aim_at(double x);
	void let_go();
	double seen_at(double time) const;
	void note_aim();
	void follow_day();
	void stop_aiming();
	void rattle();
	void beckon();
	void end_game();
	void finish(const RunResult& result = {});
};
