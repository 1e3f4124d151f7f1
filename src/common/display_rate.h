#pragma once

#include "engine/phone/phone.h"
#include "src/common/picture_timer.h"

#include <map>

// Keeps a game quick and the phone cool: a node that every 3D scene adds to itself. It asks the
// display for the fastest rate that the game really holds, draws fewer 3D pixels on large screens,
// eases off while the phone is warm, and tells the phone how hard the game's threads work. When the
// scene goes it hands everything back. Off Android it rests.
//
// What a scene settled on is remembered for as long as the app runs.
class DisplayRate : public Node {
public:
	DisplayRate() : Node("DisplayRate") {}

	static constexpr int WARM = 1;  // thermal status from which a phone counts as warm
	static constexpr double WARM_SCALE = 0.85;

	// Share of the window's size at which 3D is drawn, for about two million pixels.
	static double scale_for(const Vec2i& window);
	static int thermal_status();       // 0 none to 6 shutting down; 0 when it can't be read
	static double thermal_headroom();  // in ten seconds from now; -1 when it can't be read
	static double screen_hz();         // of the display now; 0 when it can't be read
	// Rates it offers at its present resolution, the fastest first; nothing below 60.
	static std::vector<int> modes_of(const PhoneObject& display);

	// For benches: a rate to ask for instead; 0 is off.
	inline static double bench_hz = 0;
	bool ask();  // now; false when there is nothing to ask yet
	bool is_warm() const { return warm_; }
	void reset_warm();
	void start_hint();
	void stop_hint();

	static void forget_scenes();

protected:
	void enter() override;
	void leave() override;
	void frame(double delta) override;
	void notice(Notice notice) override;
	// Milliseconds that the last frame took to work out.
	virtual double work() const;

private:
	// Asking for a rate.
	double timer_ = 0;
	int attempts_ = 0;
	bool asked_first_ = false, asked_surface_ = false;
	double asked_ = 120;
	std::vector<int> modes_;
	size_t mode_ = 0;  // in the list

	// Easing off.
	bool warm_ = false;
	double cool_seconds_ = 0, base_scale_ = 1;

	// Finding the rate that holds: pictures at the asked rate, counted in a short window for steps down
	// and in a long one for climbs.
	struct Window {
		int pictures = 0;
		double seconds = 0, most_work = 0;  // ms
		double rate() const { return seconds > 0 ? pictures / seconds : 0; }
	};
	static constexpr double STEP_WINDOW = 5, CLIMB_HOLD = 60;  // seconds
	Window short_, long_;
	double clock_ = 0, climbed_at_ = -1e9, climb_hold_ = CLIMB_HOLD, grace_ = STEP_WINDOW;
	int bad_windows_ = 0, failed_climbs_ = 0;
	bool eased_ = false;  // since the last frame
	int64_t last_frame_ = -1;
	PictureTimer pictures_;

	bool hint_wanted_ = false;
	PhoneObject hints_, debug_;  // the session, and the class that counts a thread's work
	int64_t cpu_nanos_ = -1;

	struct Settled {
		size_t mode = 0;
		int failed_climbs = 0;
	};
	static std::map<std::string, Settled>& settled();

	std::string scene() const;
	double rate() const;
	void begin();
	void ease(bool warm);
	void look_at_heat();
	void report_work();
	void open_hint(const std::vector<int64_t>& threads);
	int64_t target_nanos() const;
	void update_target();
	void govern(double seconds, double picture);
	bool measure_down();
	void measure_up();
	bool step_to(size_t mode);
	void restart_windows();
	void remember() { settled()[scene()] = {mode_, failed_climbs_}; }
};
