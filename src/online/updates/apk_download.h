#pragma once

#include "engine/web/download.h"

#include <thread>

// Fetches one update package on a thread of its own, while the app plays on. It grows beside its place
// (".part") and goes on there after an interruption; it takes its place only when size and SHA-256 are those
// that the feed promised. Main loop: start, poll `done`, `finish`.
class ApkDownload {
public:
	ApkDownload(std::string url, std::string path, int64_t size, std::string sha256);
	~ApkDownload();  // stops it
	ApkDownload(const ApkDownload&) = delete;

	// Set before the start.
	bool local_ok = false;  // redirects may lead to this computer
	Download::Limits limits;

	// Why it failed: "bad_size", "bad_hash" or "too_big" (all thrown away), "short", "stalled", "network",
	// "disk" or "stopped" (goes on from there next time), "http 404".
	struct Result {
		bool ok = false;
		std::string reason;
	};

	void start();
	bool done() const { return thread_.joinable() && !running_; }
	Result finish();  // waits for the thread
	void stop() { stopping_ = true; }
	double progress() const;  // 0 to 1
	std::string part_path() const { return path_ + ".part"; }

private:
	const std::string url_, path_;
	const int64_t size_;
	const std::string sha256_;
	std::thread thread_;
	Result result_;
	std::atomic<int64_t> received_ = 0;
	std::atomic<bool> running_ = false, stopping_ = false;

	std::string work();
	std::string fetch(int64_t from);
	std::string store(Download& body, int64_t from);
	std::string verify() const;
	std::string drop_part(std::string reason);
	std::string next_address(const std::string& url, const std::string& location) const;
};
