#pragma once

#include "engine/tree/node.h"

// Asks the release feed for the newest build, once for each call of `check`, and tells what build this is.
class UpdateCheck : public Node {
public:
	explicit UpdateCheck(std::string name = "UpdateCheck") : Node(std::move(name)) {}

	static constexpr const char* CHANNEL = "quorvale";
	static constexpr double TIMEOUT_SECONDS = 8;
	static constexpr int64_t MAX_BODY_BYTES = 65536;
	// Where the feed lies; empty in a build that knows of none.
	static std::string default_feed();

	static int64_t current_version_code();  // 0: a build that counts no releases
	static std::string current_version_name();
	static std::string version_label();  // "1.0.0 (214)", "1.0.0 (dev)"

	// What the feed has for a build; without an address there is nothing to fetch.
	struct Offer {
		bool available = false;
		std::string url;
		int64_t version_code = 0;
		std::string version_name, notes;
		std::string sha256;  // of the package; empty when the feed didn't say
		int64_t size = 0;    // likewise 0
	};
	static Offer evaluate(const Value& feed, int64_t current_code, const std::string& feed_url, bool local_ok);

	// A process without a display may only ask services on this computer. Says so when it refuses.
	static bool blocked(const std::string& url);

	virtual void check(std::string feed_url = default_feed());
	Signal<bool> checked;  // whether there is something newer

	Offer latest;
	bool has_answer = false;
	bool reached = false;              // the feed gave a usable answer
	std::string answer = "not asked";  // "http 200", "result 4"
	int64_t code_override = -1;        // in place of the build's own
	bool local_ok = false;             // packages may lie on this computer

protected:
	bool asking() const { return asking_; }
	int64_t own_code() const { return code_override >= 0 ? code_override : current_version_code(); }
	void finish(Offer offer);

private:
	bool asking_ = false;
};
