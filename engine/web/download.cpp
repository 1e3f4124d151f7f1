#include "engine/web/download.h"

#include "engine/base/clock.h"
#include "engine/web/transfer.h"

static constexpr size_t PIECE = 64 * 1024;

struct Download::Work : Transfer {
	Work(WebRequest request, Limits limits) : Transfer(endless(std::move(request))), limits(limits) {
		if (!ready()) {
			state = FAILED;
			return;
		}
		curl_easy_setopt(handle(), CURLOPT_ACCEPT_ENCODING, nullptr);
		curl_easy_setopt(handle(), CURLOPT_BUFFERSIZE, static_cast<long>(PIECE));
		// The host is reached, TLS included; the request goes out next.
		curl_easy_setopt(handle(), CURLOPT_PREREQDATA, this);
		curl_easy_setopt(handle(), CURLOPT_PREREQFUNCTION, +[](void* self, char*, char*, int, int) {
			static_cast<Work*>(self)->enter(ASKED);
			return CURL_PREREQFUNC_OK;
		});
		multi = curl_multi_init();
		curl_multi_add_handle(multi, handle());
	}
	~Work() override {
		if (multi) curl_multi_remove_handle(multi, handle());
		curl_multi_cleanup(multi);
	}

	const Limits limits;
	CURLM* multi = nullptr;
	State state = CONNECTING;
	double since = Clock::real_seconds();  // the state began, or the last piece came
	std::string piece;
	bool held = false;  // the rest waits until the piece is taken

	static WebRequest endless(WebRequest request) {
		request.redirects = 0;
		request.seconds = 1e6;
		return request;
	}
	void enter(State next) {
		state = next;
		since = Clock::real_seconds();
	}
	double limit() const { return state == CONNECTING ? limits.connect : state == ASKED ? limits.answer : limits.silence; }
	void fail(WebResult why) {
		answer.result = why;
		state = FAILED;
	}

	void headers_done() override { enter(BODY); }
	size_t take(const char* bytes, size_t size) override {
		held = !piece.empty() && piece.size() + size > PIECE;
		if (held) return CURL_WRITEFUNC_PAUSE;
		piece.append(bytes, size);
		since = Clock::real_seconds();
		return size;
	}
};

Download::Download(const WebRequest& request, int64_t from_byte, Limits limits) {
	WebRequest asked = request;
	if (from_byte > 0) asked.headers.emplace_back("Range", "bytes=" + std::to_string(from_byte) + "-");
	work_ = std::make_unique<Work>(std::move(asked), limits);
}

Download::~Download() = default;

Download::State Download::poll(int wait_msec) {
	Work& work = *work_;
	if (work.state == DONE || work.state == FAILED || !work.piece.empty()) return work.state;
	if (std::exchange(work.held, false)) curl_easy_pause(work.handle(), CURLPAUSE_CONT);

	int running = 0, left = 0;
	curl_multi_perform(work.multi, &running);
	if (running && work.piece.empty()) {
		curl_multi_poll(work.multi, nullptr, 0, wait_msec, nullptr);
		curl_multi_perform(work.multi, &running);
	}
	if (CURLMsg* message = curl_multi_info_read(work.multi, &left)) {
		work.ended(message->data.result);
		work.state = work.answer.result == WebResult::OK ? DONE : FAILED;
	} else if (Clock::real_seconds() - work.since > work.limit()) {
		work.fail(WebResult::TIMED_OUT);
	}
	return work.state;
}

Download::State Download::state() const { return work_->state; }
WebResult Download::result() const { return work_->answer.result; }
int Download::status() const { return work_->answer.status; }
std::string Download::header(std::string_view name) const { return work_->answer.header(name); }
std::string Download::take() { return std::exchange(work_->piece, {}); }
