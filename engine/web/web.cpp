/*
 * Sends web requests through libcurl and brings their answers back. An `Exchange` is shared by the
 * asker and the one `Courier` thread, which takes it from the line, runs its transfer and then
 * finishes or drops it. The asker learns of the end by a callback on the main loop or by looking
 * at `done`. Blocking requests skip that thread and run on the caller's own. Both kinds hold an
 * `Awaited` while they last, and from these `keep_pace` knows how long to hold back simulated
 * time.
 */
#include "engine/web/web.h"

#include "engine/base/clock.h"
#include "engine/base/workers.h"
#include "engine/web/transfer.h"

#include <charconv>
#include <condition_variable>
#include <deque>
#include <list>
#include <mutex>
#include <optional>
#include <thread>

static constexpr size_t MOST_AT_ONCE = 32;
static constexpr long MOST_KEPT_OPEN = 8;  // connections, for the next request
static constexpr double PATIENCE = 1;  // real seconds for which simulated time stands still

namespace {

// When the requests were made that have no answer yet.
struct UnderWay {
	std::mutex lock;
	std::condition_variable fewer;
	std::list<double> since;

	static UnderWay& all() {
		static UnderWay all;
		return all;
	}
};

// One of them, for as long as it lives.
class Awaited {
public:
	Awaited() {
		std::lock_guard hold(all_.lock);
		// The time is read under the lock, so the list stays in order of time and its last entry
		// is the youngest request.
		mine_ = all_.since.insert(all_.since.end(), Clock::real_seconds());
	}
	~Awaited() {
		std::lock_guard hold(all_.lock);
		all_.since.erase(mine_);
		all_.fewer.notify_all();
	}
	Awaited(const Awaited&) = delete;

private:
	UnderWay& all_ = UnderWay::all();
	std::list<double>::iterator mine_;
};

}  // namespace

struct Web::Exchange {
	explicit Exchange(WebRequest request) : request(std::move(request)), awaited(std::in_place) {}
	const WebRequest request;
	std::optional<Awaited> awaited;      // until it is done or dropped
	std::unique_ptr<Transfer> transfer;  // the thread's own
	std::function<void()> then;          // on the main loop; flows look at `done` instead
	WebAnswer answer;                    // once it is done
	// `answer` is written before `done` is set, so whoever sees `done` may read the answer without
	// a lock.
	std::atomic<bool> done = false, unwanted = false;
};

namespace {

// Runs all requests on one thread, those beyond the limit one after another.
class Courier {
public:
	using Going = std::shared_ptr<Web::Exchange>;

	Courier() : all_(curl_multi_init()) {
		curl_multi_setopt(all_, CURLMOPT_MAXCONNECTS, MOST_KEPT_OPEN);
		thread_ = std::thread([this] { run(); });
	}
	~Courier() {
		// The flag comes before the wakeup, or the thread could go back to its poll. Only after
		// the join may `going_` be touched from here, and the handles must leave `all_` before it
		// is cleaned up.
		stopping_ = true;
		curl_multi_wakeup(all_);
		thread_.join();
		for (const Going& exchange : going_) drop(*exchange);
		curl_multi_cleanup(all_);
	}

	void send(Going exchange) {
		{
			std::lock_guard hold(lock_);
			line_.push_back(std::move(exchange));
		}
		// Ends a poll under way; otherwise a new request could wait up to a second for its turn.
		curl_multi_wakeup(all_);
	}
	void look_again() { curl_multi_wakeup(all_); }

private:
	CURLM* all_;
	std::mutex lock_;
	std::deque<Going> line_;
	std::vector<Going> going_;  // the thread's own
	std::atomic<bool> stopping_ = false;
	std::thread thread_;

	void run() {
		while (!stopping_) {
			// Dropping comes first, since it frees places that `begin_next` can fill in the same
			// round. After an ended transfer there is no poll, for the same reason.
			drop_unwanted();
			begin_next();
			int running = 0;
			curl_multi_perform(all_, &running);
			if (!hand_over_ended()) curl_multi_poll(all_, nullptr, 0, 1000, nullptr);
		}
	}

	void begin_next() {
		while (going_.size() < MOST_AT_ONCE) {
			Going next;
			{
				std::lock_guard hold(lock_);
				if (line_.empty()) return;
				next = std::move(line_.front());
				line_.pop_front();
			}
			next->transfer = std::make_unique<Transfer>(next->request);
			if (next->transfer->ready()) {
				curl_multi_add_handle(all_, next->transfer->handle());
				going_.push_back(std::move(next));
			} else {
				// A request that can't be sent never enters `all_` and takes up no place; its
				// answer already holds the reason.
				finish(*next);
			}
		}
	}

	void drop_unwanted() {
		auto dropped = [this](const Going& exchange) {
			bool unwanted = exchange->unwanted;
			if (unwanted) drop(*exchange);
			return unwanted;
		};
		std::erase_if(going_, dropped);
		// Only the line is shared with other threads; `going_` needs no lock.
		std::lock_guard hold(lock_);
		std::erase_if(line_, dropped);
	}

	void drop(Web::Exchange& exchange) {
		if (exchange.transfer) curl_multi_remove_handle(all_, exchange.transfer->handle());
		exchange.transfer.reset();
		// The callback holds a pointer to its own exchange, so both would stay in memory if it
		// weren't cleared.
		exchange.then = nullptr;
		exchange.awaited.reset();
	}

	// Whether there were any: then others may begin.
	bool hand_over_ended() {
		bool any = false;
		int left = 0;
		while (CURLMsg* message = curl_multi_info_read(all_, &left)) {
			any = true;
			// Handle and code are copied out first, because the message doesn't outlive
			// `curl_multi_remove_handle`.
			CURL* handle = message->easy_handle;
			CURLcode code = message->data.result;
			auto ended = std::find_if(going_.begin(), going_.end(), [&](const Going& e) { return e->transfer->handle() == handle; });
			curl_multi_remove_handle(all_, handle);
			if ((*ended)->transfer->ended(code)) {
				// libcurl starts a finished handle again only once it was taken out and added
				// anew.
				curl_multi_add_handle(all_, handle);
			} else {
				finish(**ended);
				going_.erase(ended);
			}
		}
		return any;
	}

	// The order counts: the answer is in place before `done` shows it, and `awaited` goes last, so
	// `keep_pace` counts the request as under way until its callback is queued.
	static void finish(Web::Exchange& exchange) {
		exchange.answer = std::move(exchange.transfer->answer);
		exchange.transfer.reset();
		exchange.done = true;
		if (exchange.then) on_main(std::exchange(exchange.then, nullptr));
		exchange.awaited.reset();
	}
};

Courier& courier() {
	static Courier courier;
	return courier;
}

}  // namespace

const char* text_of(WebResult result) {
	// In the order of the enum's numbers, which serve as the index; the assertion checks only how
	// many there are.
	static const char* TEXTS[] = {"ok", "no connection", "unknown host", "timed out", "cut off", "not trusted",
	                              "too large", "malformed", "redirected away", "bad request", "failed"};
	static_assert(std::size(TEXTS) == size_t(WebResult::COUNT));
	return TEXTS[static_cast<int>(result)];
}

Web::Ask::Ask(const WebRequest& request) : exchange_(std::make_shared<Exchange>(request)) { courier().send(exchange_); }

// Only marks the exchange, which the thread shares and drops in its next round. For a finished one
// this changes nothing.
Web::Ask::~Ask() {
	exchange_->unwanted = true;
	courier().look_again();
}

bool Web::Ask::answered() const { return exchange_->done; }

// Moves the answer out, so it can be had once.
WebAnswer Web::Ask::await_resume() { return std::move(exchange_->answer); }

void Web::ask(const Object& owner, WebRequest request, std::function<void(const WebAnswer&)> then) {
	auto exchange = std::make_shared<Exchange>(std::move(request));
	// `owner.life()` can still be asked when the owner itself is gone.
	exchange->then = [exchange, then = std::move(then), owner = owner.life()] {
		if (owner->alive) then(exchange->answer);
	};
	courier().send(exchange);
}

WebAnswer Web::ask_and_wait(const WebRequest& request, std::function<bool()> unwanted) {
	Awaited awaited;
	Transfer transfer(request);
	if (unwanted) transfer.end_when(std::move(unwanted));
	// Runs again for each redirect; a bad request is not performed at all.
	while (transfer.ready() && transfer.ended(curl_easy_perform(transfer.handle()))) {}
	return std::move(transfer.answer);
}

void Web::keep_pace(double seconds) {
	const double began = Clock::real_seconds();
	UnderWay& all = UnderWay::all();
	std::unique_lock hold(all.lock);
	while (!all.since.empty()) {
		// Waits until the step's own length has passed in real time and the youngest request is a
		// second old. With a step of 0.1 and a request made 0.4 seconds ago that is 0.6 seconds,
		// or less if all are answered before.
		double left = std::max(began + seconds, all.since.back() + PATIENCE) - Clock::real_seconds();
		if (left <= 0) return;
		all.fewer.wait_for(hold, std::chrono::duration<double>(left));
	}
}

bool Web::is_loopback(std::string_view url) {
	static constexpr std::string_view BEGINNING = "http://127.0.0.1:";
	if (!url.starts_with(BEGINNING)) return false;
	url.remove_prefix(BEGINNING.size());
	uint16_t port = 0;
	const auto [end, error] = std::from_chars(url.data(), url.data() + url.size(), port);
	// "8080/feed" stops at the slash and passes. "8080x" is refused for what follows the number,
	// "0" for its value, and "70000" because it doesn't fit 16 bits.
	return error == std::errc() && port > 0 && (end == url.data() + url.size() || *end == '/');
}
