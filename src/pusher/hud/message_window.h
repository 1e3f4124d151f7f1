#pragma once

#include "engine/ui/label.h"
#include "engine/ui/picture_box.h"

#include <deque>

// Shows messages one at a time, the more urgent first, each for as long as it takes to read it. What waits for too long, or
// would be told under a page, is over and goes; but what was won is named in one line as soon as nothing urgent waits.
// Between messages it says the idle line.
class MessageWindow : public Control {
public:
	enum Tier { FLAVOUR, ANNOUNCE, ALARM };
	static constexpr Vec2 SIZE{916, 72};
	static constexpr double HOLD = 2.0;  // seconds that a message stays at most while others wait
	static constexpr double READ = 1.5;  // after which it counts as read
	static constexpr size_t WAITING = 4;
	static constexpr double LEAST_AGAIN = 0.8;  // of one that was read, and then interrupted
	static constexpr double MOMENT = 5;  // of which flavour speaks

	struct Message {
		std::string text;  // headline, and after a line end the detail
		double seconds = 2.6;
		Tier tier = FLAVOUR;
		double fresh_for = tier == FLAVOUR ? MOMENT : INFINITY;  // seconds; who has to wait longer is dropped
		bool at_once = false;  // what is up makes way, and comes back for the rest of its time
		// Of something told only once: there is never more than one at a time, and `on_read` runs once it could be read.
		// Until then, whoever tells it does so again whenever there is reason to.
		std::string topic;
		std::function<void()> on_read;
		std::vector<std::string> won;  // what it tells of, by name
		TextureRef picture;
	};

	MessageWindow();

	void say(Message message);
	void set_covered(bool covered) { covered_ = covered; }  // by a page, while the game goes on
	void set_idle_line(const std::string& text, const Color& color);

	const Message* shown() const { return up_ ? &message_ : nullptr; }
	const std::deque<Message>& waiting() const { return waiting_; }

protected:
	void draw(Canvas& canvas) override;
	void frame(double delta) override;

private:
	class Glow;
	Glow& glow_;  // of the frame, when a message comes
	Label& idle_;
	Control& layer_;
	PictureBox& picture_;
	Label &headline_, &detail_;

	Message message_;  // the one shown
	bool up_ = false;
	double shown_for_ = 0;
	std::deque<Message> waiting_;
	bool covered_ = false;
	std::vector<Message> unseen_;  // of what was won
	std::shared_ptr<Tween> moves_;

	bool tells(const std::string& topic) const;
	void pass_over(Message message);
	void clear();
	void age(double seconds);
	void tell_unseen();
	void show(Message message);
	void next();
	void set_text(const Message& message);
};
