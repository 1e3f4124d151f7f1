#pragma once

#include "src/online/fenk.h"
#include "src/online/saves/cloud_copy.h"
#include "src/online/saves/worlds.h"

#include <atomic>
#include <functional>
#include <limits>
#include <mutex>
#include <optional>
#include <thread>

// Reads this phone's saves, joins them with the service's copy and sends them, all on a thread of its own: no frame
// waits for it, and it comes to its end even when the app was left and no frame follows. An app that closes gives it a
// second more, and so does one that is unlinked: a save whose answer nobody heard is joined with the rest the next time.
class SaveSender {
public:
	struct Job {
		Fenk::Link link;
		std::string folder, today;
		CloudCopy copy;
		bool leaving = false;
	};
	struct Outcome {
		Fenk::Link link;
		CloudCopy copy;       // as it stands now
		bool asked = false;   // there was something to send
		Fenk::Answer answer;  // to the last of it
		bool conflict = false;
	};

	// `ended` is called on the thread; the outcome then waits to be taken.
	SaveSender(Worlds& worlds, std::function<void()> ended) : worlds_(worlds), ended_(std::move(ended)) {}
	~SaveSender();

	// While a send is on its way, the saves are looked at once more after it.
	void send(Job job);
	bool busy() const;  // until its outcome is taken
	void end_soon();    // what is on its way now has a second more
	void let_go();      // and touches no save any more: they may be another player's
	std::optional<Outcome> take();
	void wait();

private:
	Worlds& worlds_;
	const std::function<void()> ended_;
	std::thread thread_;
	std::atomic<double> until_ = std::numeric_limits<double>::infinity();  // real seconds; then nobody waits for an answer
	std::mutex saves_;      // held while it looks at them or their worlds
	bool let_go_ = false;
	mutable std::mutex lock_;  // guards what follows
	bool running_ = false, again_ = false;
	std::optional<Outcome> outcome_;

	void run(Job job);
	bool offer(const Job& job, Outcome& outcome);
	bool back_up(const Job& job, const Map& body, const CloudCopy& copy);
	bool goes_on(bool good, Outcome& outcome);
};
