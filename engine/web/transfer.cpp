#include "engine/web/transfer.h"

#include "engine/base/clock.h"
#include "engine/base/files.h"

#include <algorithm>

static constexpr size_t MOST_HEADER_BYTES = 256 * 1024;

static bool same_text(std::string_view a, std::string_view b) {
	return a.size() == b.size() && curl_strnequal(a.data(), b.data(), a.size());
}

std::string WebAnswer::header(std::string_view name) const {
	for (const auto& [key, value] : headers)
		if (same_text(key, name)) return value;
	return "";
}

// "https://host:port", for comparing.
static std::string_view origin(std::string_view url) {
	size_t host = url.find("://");
	return host == std::string_view::npos ? url : url.substr(0, url.find_first_of("/?#", host + 3));
}

static bool sendable(const WebRequest& request) {
	if (!request.url.starts_with("https://") && !request.url.starts_with("http://")) return false;
	std::string all = request.url + request.method;
	bool secret = request.fetches_token;
	for (const auto& [name, value] : request.headers) {
		all += name + value;
		secret |= same_text(name, "Authorization");
	}
	if (secret && !request.url.starts_with("https://") && !Web::is_loopback(request.url)) return false;
	return all.find_first_of(std::string_view("\r\n\0", 3)) == std::string::npos;
}

// Android keeps the authorities that it trusts one to a file, under names which the TLS library
// doesn't look for. Elsewhere this is empty, and the library finds the system's by itself. It is never
// taken down: requests under way at the very end still look there.
static const std::string& authorities() {
	static const std::string& ALL = *new std::string([] {
		std::string all;
		for (const char* folder : {"/apex/com.android.conscrypt/cacerts", "/system/etc/security/cacerts"}) {
			for (const std::string& name : Files::list(folder))
				all += Files::read(std::string(folder) + "/" + name).value_or("") + "\n";
			if (!all.empty()) break;
		}
		return all;
	}());
	return ALL;
}

Transfer::Transfer(const WebRequest& asked)
	: request(asked), until_(Clock::real_seconds() + asked.seconds), redirects_left_(asked.redirects) {
	static const CURLcode STARTED = curl_global_init(CURL_GLOBAL_DEFAULT);
	handle_ = STARTED == CURLE_OK && sendable(request) ? curl_easy_init() : nullptr;
	if (!handle_) {
		answer.result = WebResult::BAD_REQUEST;
		return;
	}
	auto set = [this](CURLoption option, auto value) { curl_easy_setopt(handle_, option, value); };
	set(CURLOPT_NOSIGNAL, 1L);
	// A name lookup that hangs is left behind instead of waited for.
	set(CURLOPT_QUICK_EXIT, 1L);
	set(CURLOPT_PROTOCOLS_STR, "http,https");
	set(CURLOPT_ACCEPT_ENCODING, "");
	set(CURLOPT_USERAGENT, "Quorvale");
	set(CURLOPT_HEADERFUNCTION, &Transfer::take_header);
	set(CURLOPT_HEADERDATA, this);
	set(CURLOPT_WRITEFUNCTION, &Transfer::take_body);
	set(CURLOPT_WRITEDATA, this);
	if (const std::string& pem = authorities(); !pem.empty()) {
		curl_blob blob{const_cast<char*>(pem.data()), pem.size(), CURL_BLOB_NOCOPY};
		set(CURLOPT_CAINFO_BLOB, &blob);
	}
	address();
}

Transfer::~Transfer() {
	curl_easy_cleanup(handle_);
	curl_slist_free_all(header_list_);
}

// The library asks at least once a second.
void Transfer::end_when(std::function<bool()> unwanted) {
	unwanted_ = std::move(unwanted);
	constexpr curl_xferinfo_callback ASK = [](void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t) -> int {
		return static_cast<Transfer*>(self)->unwanted_();
	};
	curl_easy_setopt(handle_, CURLOPT_XFERINFOFUNCTION, ASK);
	curl_easy_setopt(handle_, CURLOPT_XFERINFODATA, this);
	curl_easy_setopt(handle_, CURLOPT_NOPROGRESS, 0L);
}

// What changes from one redirect to the next.
void Transfer::address() {
	auto set = [this](CURLoption option, auto value) { curl_easy_setopt(handle_, option, value); };
	set(CURLOPT_URL, request.url.c_str());
	set(CURLOPT_TIMEOUT_MS, std::max(1L, static_cast<long>((until_ - Clock::real_seconds()) * 1000)));
	if (Web::is_loopback(request.url)) set(CURLOPT_PROXY, "");

	bool has_body = !request.body.empty() || request.method == "POST" || request.method == "PUT";
	if (has_body) {
		set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
		set(CURLOPT_POSTFIELDS, request.body.data());
	} else {
		set(CURLOPT_HTTPGET, 1L);
	}
	set(CURLOPT_CUSTOMREQUEST, request.method.c_str());

	curl_slist_free_all(std::exchange(header_list_, nullptr));
	// No waiting for leave to send, and no type for the body but the caller's.
	header_list_ = curl_slist_append(header_list_, "Expect:");
	bool typed = false;
	for (const auto& [name, value] : request.headers) {
		typed = typed || same_text(name, "Content-Type");
		header_list_ = curl_slist_append(header_list_, (value.empty() ? name + ";" : name + ": " + value).c_str());
	}
	if (!typed) header_list_ = curl_slist_append(header_list_, "Content-Type:");
	set(CURLOPT_HTTPHEADER, header_list_);
}

size_t Transfer::take_header(const char* bytes, size_t, size_t size, void* self) {
	Transfer& me = *static_cast<Transfer*>(self);
	me.header_bytes_ += size;
	if (me.header_bytes_ > MOST_HEADER_BYTES) {
		me.too_large_ = true;
		return 0;
	}
	std::string_view line(bytes, size);
	while (!line.empty() && (line.back() == '\r' || line.back() == '\n')) line.remove_suffix(1);
	if (line.starts_with("HTTP/")) {
		me.answer.headers.clear();
	} else if (size_t colon = line.find(':'); colon != std::string_view::npos) {
		std::string_view value = line.substr(colon + 1);
		value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
		me.answer.headers.emplace_back(line.substr(0, colon), value);
	} else if (line.empty()) {
		long status = 0;
		curl_easy_getinfo(me.handle_, CURLINFO_RESPONSE_CODE, &status);
		me.answer.status = static_cast<int>(status);
		if (status >= 200) me.headers_done();
	}
	return size;
}

size_t Transfer::take_body(const char* bytes, size_t, size_t size, void* self) {
	return static_cast<Transfer*>(self)->take(bytes, size);
}

size_t Transfer::take(const char* bytes, size_t size) {
	too_large_ = static_cast<int64_t>(answer.body.size() + size) > request.most_bytes;
	if (too_large_) return 0;
	answer.body.append(bytes, size);
	return size;
}

static WebResult result_of(CURLcode code) {
	switch (code) {
	case CURLE_OK: return WebResult::OK;
	case CURLE_COULDNT_CONNECT: return WebResult::NO_CONNECTION;
	case CURLE_COULDNT_RESOLVE_HOST:
	case CURLE_COULDNT_RESOLVE_PROXY: return WebResult::UNKNOWN_HOST;
	case CURLE_OPERATION_TIMEDOUT: return WebResult::TIMED_OUT;
	case CURLE_GOT_NOTHING:
	case CURLE_PARTIAL_FILE:
	case CURLE_SEND_ERROR:
	case CURLE_RECV_ERROR: return WebResult::CUT_OFF;
	case CURLE_SSL_CONNECT_ERROR:
	case CURLE_PEER_FAILED_VERIFICATION:
	case CURLE_SSL_CACERT_BADFILE:
	case CURLE_SSL_ISSUER_ERROR: return WebResult::NOT_TRUSTED;
	case CURLE_UNSUPPORTED_PROTOCOL:
	case CURLE_WEIRD_SERVER_REPLY:
	case CURLE_HTTP2:
	case CURLE_HTTP2_STREAM:
	case CURLE_BAD_CONTENT_ENCODING: return WebResult::MALFORMED;
	case CURLE_URL_MALFORMAT: return WebResult::BAD_REQUEST;
	default: return WebResult::OTHER;
	}
}

static bool redirects(int status) { return (status >= 301 && status <= 303) || status == 307 || status == 308; }

bool Transfer::ended(CURLcode code) {
	answer.result = too_large_ ? WebResult::TOO_LARGE : result_of(code);
	if (answer.result == WebResult::OK && redirects(answer.status) && request.redirects > 0) {
		if (follow()) return true;
		answer.result = WebResult::REDIRECTED_AWAY;
	}
	if (answer.result != WebResult::OK) answer = {.result = answer.result};
	return false;
}

// The service may send us on to secure places only; a loopback service, as tests have them, to
// loopback too.
bool Transfer::follow() {
	const char* location = nullptr;
	curl_easy_getinfo(handle_, CURLINFO_REDIRECT_URL, &location);
	std::string target = location ? location : "";
	bool allowed = target.starts_with("https://") || (Web::is_loopback(request.url) && Web::is_loopback(target));
	if (redirects_left_-- == 0 || !allowed) return false;

	if (answer.status == 303 || (answer.status < 303 && request.method == "POST")) {
		request.method = "GET";
		request.body.clear();
		std::erase_if(request.headers, [](const auto& h) { return same_text(h.first, "Content-Type"); });
	}
	if (origin(target) != origin(request.url)) {
		if (request.method != "GET" && request.method != "HEAD") return false;
		std::erase_if(request.headers, [](const auto& h) { return same_text(h.first, "Authorization"); });
	}
	request.url = target;
	answer = {};
	header_bytes_ = 0;
	address();
	return true;
}
