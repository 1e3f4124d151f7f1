#pragma once

#include "engine/base/value.h"
#include "tools/services/faults.h"

#include <functional>
#include <map>
#include <memory>
#include <mutex>

// One call as the services see it. Tokens stay at the desk: behind it they are known by their
// SHA-256 alone, so that no file, list or line can give one away.
struct Call {
	std::vector<std::string> parts;  // what the brackets of the path's pattern caught
	std::map<std::string, std::string> query;
	Value body;
	std::string key;  // of the bearer token; empty when there was none
};

struct Answer {
	Value data;
	int status = 200;
	std::string error;  // its code, when the call is turned down
	std::string page;   // a web page, in place of data
	std::string file;   // a package to download, in place of data

	static Answer refused(int status, std::string error) { return {.status = status, .error = std::move(error)}; }
};

// Where phones knock: it reads calls, lets faults strike, has one call at a time carried out, and
// wraps up answers. Nobody but this computer can reach it, and nobody else knows the HTTP library.
class Desk {
public:
	using Handler = std::function<Answer(const Call&)>;

	Desk();
	~Desk();
	Desk(const Desk&) = delete;

	// The path is a regular expression. All before `open`.
	void on(const std::string& method, const std::string& path, Handler handler);
	// Plain text to plain text, at POST /control; no fault strikes it.
	void on_control(std::function<std::string(const std::string&)> handler);
	// False when the port is taken; 0 is any free one.
	bool open(int port);
	void close();
	int port() const;

	std::mutex lock;  // held while a call is carried out; guards all that the services know
	Faults faults;
	std::map<std::string, int> counts;  // "POST /api/arcade/runs": how often it was called
	// Under the lock: after a call that may have changed something, and for each call answered.
	std::function<void()> changed;
	std::function<void(const std::string& call, int status)> answered;

private:
	struct Work;
	std::unique_ptr<Work> work_;
};

// A new token, and the key by which it is known from then on.
std::string new_token();
std::string key_of_token(const std::string& token);
// Chance for the services alone: the app's own seeds may be fixed by a test in the same process.
Random new_dice();
// For people to read out: no letters or digits that look alike.
std::string new_code(int length);
