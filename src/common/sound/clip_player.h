#pragma once

#include "engine/base/workers.h"
#include "src/common/sound/voices.h"

#include <functional>
#include <map>
#include <optional>
#include <set>

// What was asked for while it couldn't be played yet: the latest few, one of each.
class WaitQueue {
public:
	static constexpr size_t MOST = 6;
	static constexpr int64_t FRESH = 2000;  // ms, after which nobody misses it

	struct Ask {
		std::string clip;
		Db volume;
		Pitch pitch;
		int64_t at;  // ms
	};
	void add(Ask ask);
	// Those still worth playing; empties the queue.
	std::vector<Ask> take_fresh(int64_t now);
	void clear() { asks_.clear(); }

private:
	std::vector<Ask> asks_;  // oldest first
};

// The sounds of one game, asked for by name. They are synthesized beside the main loop when the game first
// opens, and kept for all its later openings; meanwhile what is asked for waits a little.
//
//	static ClipPlayer::Set SOUNDS{.label = "jar sounds", .voices = 10, .level = Db(-12), .names = {...}, .render = render_named};
//	JarSfx::JarSfx() : ClipPlayer(SOUNDS) {}
//	...
//	sfx.play("pop3", Db(-4), Pitch(1.2));
class ClipPlayer : public Node {
public:
	// What all nodes of a kind share. A name with a number at its end ("pop3") follows the rules of its
	// series ("pop") where it has none of its own.
	struct Set {
		std::string label;
		int voices = 8;
		Db level;                                           // of every voice; a play adds its own
		std::vector<std::string> names;                     // made when the game opens, in this order
		std::function<ClipRef(const std::string&)> render;  // on any thread; null for what it doesn't know
		double gap = 0.03;                                  // least seconds between two plays of a clip
		std::map<std::string, double> gaps;
		std::set<std::string> moments, ambient;             // all others are NORMAL
		std::string hum;                                    // goes on and on: two more voices are its own, in turn

		std::map<std::string, ClipRef> made;

		double gap_of(const std::string& clip) const;
		Voices::Prio prio_of(const std::string& clip) const;
	};

	explicit ClipPlayer(Set& set, std::string name = "Sfx") : Node(std::move(name)), set_(set) {}

	// 3 in "pop3" when the series is "pop".
	static std::optional<int> number_in(std::string_view clip, std::string_view series);

	bool enabled = true;  // off while the game plays itself
	void play(const std::string& clip, Db volume = Db(0), Pitch pitch = Pitch(1));

	// What was accepted, the waiting ones too.
	Signal<const std::string&, Db, Pitch> played;

protected:
	void enter() override;
	void leave() override;
	void frame(double delta) override;

private:
	using Clips = std::map<std::string, ClipRef>;

	Set& set_;
	Voices voices_, hum_;
	std::map<std::string, int64_t> last_;  // ms, by clip
	WaitQueue waiting_;
	Workers::Task making_;
	std::shared_ptr<Clips> fresh_;  // what the task makes; none: no task

	ClipRef clip(const std::string& name);
	bool start(const std::string& clip, Db volume, Pitch pitch);
	void take_over();
};
