#include "src/online/updates/apk_download.h"

#include "engine/base/files.h"
#include "engine/base/hash.h"
#include "engine/base/text.h"

#include <algorithm>
#include <fstream>

static constexpr int MOST_HOPS = 3;
static constexpr size_t HASHED_AT_ONCE = 1 << 20;

ApkDownload::ApkDownload(std::string url, std::string path, int64_t size, std::string sha256)
	: url_(std::move(url)), path_(std::move(path)), size_(size), sha256_(std::move(sha256)) {}

ApkDownload::~ApkDownload() {
	stop();
	finish();
}

void ApkDownload::start() {
	running_ = true;
	thread_ = std::thread([this] {
		const std::string reason = work();
		result_ = {reason.empty(), reason};
		running_ = false;
	});
}

ApkDownload::Result ApkDownload::finish() {
	if (thread_.joinable()) thread_.join();
	return result_;
}

double ApkDownload::progress() const { return size_ > 0 ? std::clamp(double(received_) / double(size_), 0.0, 1.0) : 0; }

// Each step answers why it failed; nothing when all is well.
std::string ApkDownload::work() {
	if (size_ <= 0 || sha256_.size() != 64) return "bad_size";
	if (Files::size(part_path()) > size_) Files::remove(part_path());
	received_ = std::max<int64_t>(0, Files::size(part_path()));
	const std::string failed = received_ < size_ ? fetch(received_) : "";
	return failed.empty() ? verify() : failed;
}

std::string ApkDownload::drop_part(std::string reason) {
	Files::remove(part_path());
	received_ = 0;
	return reason;
}

// Where the answer's bytes begin; -1 when it doesn't say.
static int64_t first_byte(const Download& answer) {
	const std::string range = answer.header("Content-Range");
	return range.starts_with("bytes ") && range.find('-') != range.npos ? std::atoll(range.c_str() + 6) : -1;
}

std::string ApkDownload::fetch(int64_t from) {
	std::string url = url_;
	for (int hops = 0;; ++hops) {
		const WebRequest request{.url = url, .headers = {{"User-Agent", "Quorvale-Updater"}, {"Accept", "*/*"}}};
		Download answer(request, from, limits);
		while (answer.state() < Download::BODY) {
			if (stopping_) return "stopped";
			answer.poll();
		}
		const int status = answer.status();
		if (status == 0) return "network";

		const std::string unusable = Text::filled("http %d", status);
		if (status == 200) return store(answer, 0);
		if (status == 416) return drop_part(unusable);
		if (status == 206 && first_byte(answer) == from) return store(answer, from);
		if (status == 206) {
			drop_part("");
			from = 0;
		} else {
			const bool moved = status == 301 || status == 302 || status == 303 || status == 307 || status == 308;
			url = moved ? next_address(url, answer.header("Location")) : "";
		}
		if (url.empty() || hops == MOST_HOPS) return unusable;
	}
}

// Empty for a place that may not be followed.
std::string ApkDownload::next_address(const std::string& url, const std::string& location) const {
	const std::string next = location.starts_with("/") ? url.substr(0, url.find_first_of("/?#", url.find("://") + 3)) + location : location;
	return next.starts_with("https://") || (local_ok && Web::is_loopback(next)) ? next : "";
}

std::string ApkDownload::store(Download& body, int64_t from) {
	if (from == 0) drop_part("");
	received_ = from;
	for (std::string piece; !(piece = body.take()).empty() || body.state() == Download::BODY; body.poll()) {
		if (stopping_) return "stopped";
		if (piece.empty()) continue;
		if (received_ + std::ssize(piece) > size_) return drop_part("too_big");
		if (!Files::append(part_path(), piece)) return "disk";
		received_ += std::ssize(piece);
	}
	if (received_ == size_) return "";
	return body.result() == WebResult::TIMED_OUT ? "stalled" : "short";
}

std::string ApkDownload::verify() const {
	const std::string part = part_path();
	std::ifstream in(Files::user_path(part), std::ios::binary);
	if (!in) return "short";
	auto refuse = [&](const char* reason) { return Files::remove(part), reason; };
	if (Files::size(part) != size_) return refuse("bad_size");
	Sha256 hash;
	for (std::vector<char> piece(HASHED_AT_ONCE); in.read(piece.data(), std::ssize(piece)), in.gcount() > 0;) {
		if (stopping_) return "stopped";
		hash.feed(piece.data(), in.gcount());
	}
	if (hash.hex() != sha256_) return refuse("bad_hash");
	return Files::rename(part, path_) ? "" : "disk";
}
