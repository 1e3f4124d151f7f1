#pragma once

#include "engine/web/web.h"

// An answer too long to hold: its body is taken piece by piece while it comes. Poll it from a
// thread of its own or from the main loop; nothing moves between two polls. It follows no
// redirects and unpacks nothing, so that "Range" and sizes mean what they say.
class Download {
public:
	struct Limits {
		double connect = 20;  // seconds to reach the host
		double answer = 20;   // then until the answer's headers are there
		double silence = 30;  // then between two pieces
	};
	enum State { CONNECTING, ASKED, BODY, DONE, FAILED };

	// Asks from this byte on; a server may answer 206, or 200 with the whole.
	Download(const WebRequest& request, int64_t from_byte, Limits limits);
	Download(const WebRequest& request, int64_t from_byte = 0) : Download(request, from_byte, Limits()) {}
	~Download();
	Download(const Download&) = delete;

	// Moves on, waiting at most so long for news.
	State poll(int wait_msec = 10);
	State state() const;
	WebResult result() const;  // why it failed
	// Once the state is BODY or DONE.
	int status() const;
	std::string header(std::string_view name) const;
	// What came since the last call, about 64 KiB at most; nothing more comes until it is taken.
	std::string take();

private:
	struct Work;
	std::unique_ptr<Work> work_;
};
