#pragma once

#include "engine/web/web.h"

#include <curl/curl.h>

// One request on one handle of the transfer library, through all its redirects. Who owns it
// lets the handle run, then asks `ended` what became of it.
class Transfer {
public:
	explicit Transfer(const WebRequest& request);
	virtual ~Transfer();
	Transfer(const Transfer&) = delete;

	CURL* handle() const { return handle_; }
	// False for a request that can't be sent; the answer says why.
	bool ready() const { return answer.result != WebResult::BAD_REQUEST; }
	void end_when(std::function<bool()> unwanted);
	// The handle is done: true when it must run again, for a redirect. Else the answer is whole.
	bool ended(CURLcode code);

	WebRequest request;
	WebAnswer answer;

protected:
	// Takes a piece of the body, or answers another number than its size to stop.
	virtual size_t take(const char* bytes, size_t size);
	virtual void headers_done() {}

private:
	CURL* handle_ = nullptr;
	curl_slist* header_list_ = nullptr;
	double until_;
	int redirects_left_;
	size_t header_bytes_ = 0;
	bool too_large_ = false;
	std::function<bool()> unwanted_;

	void address();
	bool follow();
	static size_t take_header(const char* bytes, size_t one, size_t size, void* self);
	static size_t take_body(const char* bytes, size_t one, size_t size, void* self);
};
