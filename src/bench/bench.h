#pragma once

#include "src/bench/bench_request.h"
#include "src/bench/bench_switches.h"
#include "src/bench/figures.h"

// Tells from a log alone why a phone is slow. Lives as long as the app; where nobody asked for a bench (see
// PhoneBench) it is gone at once. Else it replaces the home screen by the game to be measured, which plays itself,
// and measures one part after the other, each with other features off (see BenchSwitches). What it found are lines
// that begin with QUORVALE_BENCH; after the last one the app ends.
//
//	quorvale --quorvale-bench="game=the_dig, seconds=6, base, noglow"
//
// Of a game with a bot this is its play; on the coin pusher the bench itself keeps the table full.
class Bench : public Node {
public:
	Bench();

	Signal<const std::vector<std::string>&> finished;  // the lines of all parts
	static std::string end_line(const std::string& game) { return "BENCH_END " + game; }

protected:
	void enter() override;
	void tick(double delta) override;
	void frame(double delta) override;

private:
	BenchRequest request_;
	enum { PREPARING, MEASURING, OVER } state_ = PREPARING;
	Ref<Node> scene_;
	Ref<PusherScene> pusher_;  // none in a game run
	std::unique_ptr<BenchSwitches> switches_;
	int64_t ticks_ = 0, last_frame_ = 0;
	int start_rate_ = 60;  // ticks a second

	// How the scene opened.
	bool opening_ = false;
	std::vector<double> open_frames_;
	OpenStats opened_;

	int part_ = -1;
	struct {
		double time = 0, second = 0;  // seconds since it began, and since the last one was told
		int64_t clock = -1;           // when that was; -1: not measured yet
		FrameSums second_sums, sums;
		CpuTime cpu;
		CpuUse use;
		double wall = 0;
		std::vector<double> frames;
	} measured_;
	std::vector<std::string> results_;

	// The longest of the last whole second, and of the present one.
	struct Peak {
		double last = 0, now = 0;
	} frame_peak_, tick_peak_;
	double peak_time_ = 0;

	bool is_game() const { return !request_.game.empty(); }
	std::string game() const { return is_game() ? request_.game : "pusher"; }
	const std::string& part() const { return request_.parts[part_]; }

	bool game_exists() const;
	bool machine_exists() const;
	void tell_start() const;
	void open_scene(Id id);
	Flow<> play_pusher();
	Flow<> play_game();
	bool filling() const { return pusher_ && !request_.nofill && pusher_->table->can_drop(); }
	void drop_coin(double rate);

	void next_part();
	void begin_part();
	void finish_part();
	void tell_opening();
	void follow_peaks(double seconds);
	FrameSums::Frame sample(double msec) const;
	int awake() const;
	void flush_second();
	std::string conditions() const;
	void end();
};
