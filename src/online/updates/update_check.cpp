#include "src/online/updates/update_check.h"

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "src/online/fenk.h"

#include <algorithm>

std::string UpdateCheck::default_feed() {
	const std::string service = Fenk::address();
	return service.empty() ? "" : service + "/app/release/latest?channel=" + CHANNEL;
}

int64_t UpdateCheck::current_version_code() { return BuildSettings::get("app/version_code").whole(); }
std::string UpdateCheck::current_version_name() { return BuildSettings::get("app/version").text(); }

std::string UpdateCheck::version_label() {
	const int64_t code = current_version_code();
	return Text::filled("%s (%s)", current_version_name(), code > 0 ? Text::of(code) : "dev");
}

// "https://host" of an address that may be asked; empty for any other.
static std::string origin(const std::string& url, bool local_ok) {
	const std::string secure = "https://";
	if (!url.starts_with(secure)) return local_ok && Web::is_loopback(url) ? url.substr(0, url.find('/', 7)) : "";
	const std::string host = url.substr(secure.size(), url.find_first_of("/?#", secure.size()) - secure.size());
	return host.empty() || host.find('@') != host.npos ? "" : secure + host;
}

static std::string package_url(const std::string& given, const std::string& feed_url, bool local_ok) {
	if (!given.starts_with("/")) return origin(given, local_ok).empty() ? "" : given;
	const std::string home = origin(feed_url, local_ok);
	return home.empty() || given.starts_with("//") ? "" : home + given;
}

static std::string valid_hash(std::string text) {
	for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
	return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos ? text : "";
}

UpdateCheck::Offer UpdateCheck::evaluate(const Value& feed, int64_t current_code, const std::string& feed_url, bool local_ok) {
	const bool wrapped = feed.map().has("ok");
	if (wrapped && !feed["ok"].flag()) return {};
	const Value& manifest = wrapped ? feed["data"] : feed;
	if (manifest["channel"].text() != CHANNEL || !manifest["version_code"].is_number()) return {};

	Offer offer;
	offer.version_code = manifest["version_code"].whole();
	offer.version_name = manifest["version_name"].text();
	offer.notes = manifest["notes"].text();
	offer.sha256 = valid_hash(manifest["sha256"].text());
	offer.size = std::max<int64_t>(0, manifest["size_bytes"].whole());
	const std::string url = package_url(manifest["apk_url"].text(), feed_url, local_ok);
	offer.available = current_code > 0 && offer.version_code > current_code && !url.empty();
	if (offer.available) offer.url = url;
	return offer;
}

bool UpdateCheck::blocked(const std::string& url) {
	if (url.empty() || has_display() || Web::is_loopback(url)) return false;
	Log::warning("Without a display only a service on 127.0.0.1 may be asked, not " + url + ". Nothing was sent.");
	return true;
}

void UpdateCheck::check(std::string feed_url) {
	if (asking_) return;
	reached = false;
	answer = "not asked";
	if (feed_url.empty() || !in_tree() || blocked(feed_url)) return finish({});
	asking_ = true;
	start([this, feed_url]() -> Flow<> {
		WebRequest request{.url = feed_url, .headers = {{"Accept", "application/json"}}, .seconds = TIMEOUT_SECONDS,
		                   .most_bytes = MAX_BODY_BYTES, .redirects = 2};
		const WebAnswer came = co_await Web::ask(request);
		asking_ = false;
		const bool whole = came.result == WebResult::OK;
		answer = whole ? Text::filled("http %d", came.status) : Text::filled("result %d", int(came.result));
		const Value feed = whole ? Json::parse(came.body).value_or(Value()) : Value();
		const bool nothing_published = came.status == 404 && feed["error"]["code"].text() == "app.no_build";
		reached = nothing_published || (came.status == 200 && feed.is(Value::MAP));
		finish(reached ? evaluate(feed, own_code(), feed_url, local_ok) : Offer());
	});
}

void UpdateCheck::finish(Offer offer) {
	latest = std::move(offer);
	has_answer = true;
	later([this] { checked(latest.available); });
}
