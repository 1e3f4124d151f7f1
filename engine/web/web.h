#pragma once

#include "engine/tree/flow.h"

#include <atomic>
#include <functional>
#include <string>
#include <utility>
#include <vector>

// Why there is no usable answer. The numbers stay: they are logged ("result 4").
enum class WebResult {
	OK = 0,
	NO_CONNECTION = 1,     // nobody listens there
	UNKNOWN_HOST = 2,      // the name leads nowhere
	TIMED_OUT = 3,
	CUT_OFF = 4,           // the answer broke off, or none came
	NOT_TRUSTED = 5,       // TLS failed: a wrong certificate, or no TLS at all
	TOO_LARGE = 6,         // longer than the request's limit
	MALFORMED = 7,         // what came is no HTTP
	REDIRECTED_AWAY = 8,   // too often, or to a place that may not be followed
	BAD_REQUEST = 9,       // never sent: no http address, a line break in a header, a token without TLS
	OTHER = 10,
	COUNT
};
const char* text_of(WebResult result);

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

struct WebRequest {
	std::string method = "GET";
	std::string url;
	WebHeaders headers;
	std::string body;
	double seconds = 8;            // for everything, redirects included
	int64_t most_bytes = 1 << 24;  // of the answer's body, unpacked
	// How many redirects to follow, to https only (a loopback service may redirect to loopback).
	// With none, the redirect itself is the answer. To another host goes neither "Authorization" nor a
	// body: what can't do without is REDIRECTED_AWAY.
	int redirects = 0;
	// The answer brings a token. Such requests, and those with "Authorization", go out over https only,
	// or to the loopback address.
	bool fetches_token = false;
};

struct WebAnswer {
	int status = 0;  // 0: no usable answer, see `result`
	WebResult result = WebResult::OTHER;
	WebHeaders headers;
	std::string body;

	// Case plays no part; empty when there is none.
	std::string header(std::string_view name) const;
};

// Requests to services. They run on a thread of their own, name lookup and TLS included; the
// main loop only picks up answers. So many at once as the app has file handles to spare, the others
// wait in line, and their time counts from when they are sent.
//
//	WebRequest request{.url = feed, .headers = {{"Accept", "application/json"}}};
//	WebAnswer answer = co_await Web::ask(request);
namespace Web {

struct Exchange;  // a request on its way

class Ask {
public:
	explicit Ask(const WebRequest& request);
	Ask(const Ask&) = delete;
	~Ask();  // whoever waited is gone: the request ends
	bool await_ready() const { return false; }
	template <class P>
	void await_suspend(std::coroutine_handle<P> h) {
		h.promise().run->wait(h, [this](double) { return answered(); });
	}
	WebAnswer await_resume();

private:
	std::shared_ptr<Exchange> exchange_;
	bool answered() const;
};

inline Ask ask(const WebRequest& request) { return Ask(request); }
// Only what has a name: g++ 12 destroys a request twice that is made inside a co_await.
Ask ask(WebRequest&& request) = delete;
// Calls at the end of a frame, unless the owner is gone by then.
void ask(const Object& owner, WebRequest request, std::function<void(const WebAnswer&)> then);
// Blocks: for threads of one's own, never the main loop. Once nobody waits for it any more, it ends within a second.
WebAnswer ask_and_wait(const WebRequest& request, std::function<bool()> unwanted = nullptr);

// For whoever moves the clock by hand, before each step of so many seconds: simulated time doesn't run
// ahead of answers under way. It stands still for them at first, and beside those that take longer than
// a second it goes on no faster than real time.
void keep_pace(double seconds);

// "http://127.0.0.1:" with a port and maybe a path: the only place that a process without a
// display may ask.
bool is_loopback(std::string_view url);

}  // namespace Web
