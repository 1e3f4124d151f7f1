/*
 * Runs at most one sending thread at a time: `send` starts it, `run` repeats `offer` while
 * `goes_on` says so, and the outcome then waits for `take`. `lock_` guards the state shared with
 * the callers, `saves_` the work on saves and worlds. The two are never held together.
 */
#include "src/online/saves/save_sender.h"

#include "engine/base/clock.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "src/online/saves/save_body.h"
#include "src/online/saves/set_aside.h"

static constexpr double MOST_SECONDS = 10, WHEN_CLOSING = 1;

SaveSender::~SaveSender() {
	// Shortens the wait for an answer first, since the join below lasts until the thread is done.
	end_soon();
	wait();
}

void SaveSender::end_soon() { until_ = Clock::real_seconds() + WHEN_CLOSING; }

void SaveSender::let_go() {
	// Waits until the thread is through with the saves it is looking at; after this returns it
	// touches none.
	std::lock_guard hold(saves_);
	let_go_ = true;
}

void SaveSender::send(Job job) {
	{
		std::lock_guard hold(lock_);
		// The new job itself is dropped when a send is running: the thread goes round again with
		// the job it has, and reads the saves afresh.
		again_ = running_;
		if (running_) return;
		running_ = true;
		outcome_.reset();
	}
	// The former thread may still be finishing after its outcome was stored. It must be joined
	// before `thread_` is assigned, and before the two fields below are reset without a lock.
	wait();
	until_ = std::numeric_limits<double>::infinity();
	let_go_ = false;
	try {
		thread_ = std::thread([this, job = std::move(job)]() mutable { run(std::move(job)); });
	} catch (const std::system_error&) {  // the phone has none to spare; the next save tries again
		std::lock_guard hold(lock_);
		running_ = false;
	}
}

bool SaveSender::busy() const {
	std::lock_guard hold(lock_);
	return running_ || outcome_;
}

std::optional<SaveSender::Outcome> SaveSender::take() {
	std::lock_guard hold(lock_);
	return std::exchange(outcome_, std::nullopt);
}

void SaveSender::wait() {
	if (thread_.joinable()) thread_.join();
}

void SaveSender::run(Job job) {
	Outcome outcome{.link = job.link, .copy = std::move(job.copy)};
	while (goes_on(offer(job, outcome), outcome)) {}
	// Called without `lock_`, so `take` works from inside it. `send` and `wait` don't belong
	// there: they would join the thread they run on.
	ended_();
}

// Whether somebody asked once more. After a failure nobody is heard: the next save, or the next half minute, tries again.
bool SaveSender::goes_on(bool good, Outcome& outcome) {
	std::lock_guard hold(lock_);
	// Asked under the same lock that clears `running_`: a `send` is either noticed here or finds
	// nothing running and starts a thread.
	if (std::exchange(again_, false) && good) return true;
	running_ = false;
	outcome_ = std::move(outcome);
	return false;
}

// What the service loses by this stands among the saves that were set aside, before anything is sent.
bool SaveSender::back_up(const Job& job, const Map& body, const CloudCopy& copy) {
	const SetAside aside(job.folder, copy.owner);
	// One copy that can't be written stops the whole send.
	for (const auto& [file, save] : worlds_.lost_there(copy.remote, body))
		if (!aside.write(file.text(), Json::print(save))) return false;
	return worlds_.going_out(body, copy.remote);
}

bool SaveSender::offer(const Job& job, Outcome& outcome) {
	CloudCopy& copy = outcome.copy;
	std::unique_lock hold(saves_);
	if (let_go_) return false;
	const Map here = SaveBody::collect(job.folder);
	Map body = worlds_.join(here, copy.remote, job.today, job.folder);
	std::string print = SaveBody::print_of(body);
	// Nothing new, or the very body that was refused: this counts as good, and `asked` stays as it
	// was.
	if (print == copy.sent || print == copy.refused) return true;
	if (!back_up(job, body, copy)) return false;
	// Let go while the network is awaited, or `let_go` would block its caller for as long.
	hold.unlock();

	const Value letter = Map{{"game", Fenk::GAME}, {"save", body}, {"revision", copy.revision}};
	const WebRequest request = Fenk::request(job.link, "PUT", "/api/arcade/save", letter, MOST_SECONDS);
	const Fenk::Answer& answer = outcome.answer = Fenk::read(Web::ask_and_wait(request, [this] { return Clock::real_seconds() > until_; }));
	outcome.asked = true;
	if (answer.ok && answer.data.is(Value::MAP)) {
		// The known revision never falls: at 7, an answer without one gives 8, and an answer of 5
		// leaves 7.
		copy.revision = std::max(copy.revision, answer.data["revision"].whole(copy.revision + 1));
		hold.lock();
		// The saves may have been let go during the request; the copy is still brought up to date,
		// the worlds are not.
		if (!let_go_) worlds_.agree(here, body);
		copy.remote = std::move(body);
		copy.sent = std::move(print);
		copy.saved(Clock::unix_time());
		if (job.leaving) Log::line(Text::filled("SAVE_SENT_ON_LEAVING revision %d", copy.revision));
		return true;
	}
	// A conflict is reported in the outcome and not noted as a failure.
	outcome.conflict = answer.status == 409 || answer.error == "arcade.save_conflict";
	if (!outcome.conflict) copy.failed(Clock::unix_time(), answer.status);
	// Remembered by its print, so the same body isn't sent again until something in it changes.
	if (answer.refused()) copy.refused = std::move(print);
	return false;
}
