#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// A service on the loopback address that answers as a test tells it, well or badly. It takes
// any number of requests at once, on threads of its own.
//
//	ScriptedServer server;
//	server.on("GET /api/arcade/state", {.body = R"({"ok":true})"});
//	client.base_url = server.url();
//	...
//	EXPECT_EQ(server.requests().back().header("authorization"), "Bearer abc");
class ScriptedServer {
public:
	struct Request {
		std::string method, path;  // with its query
		std::vector<std::pair<std::string, std::string>> headers;
		std::string body;

		std::string header(std::string_view name) const;  // whatever its case; empty when there is none
	};
	struct Reply {
		int status = 200;       // 0: hangs up without a word
		std::vector<std::pair<std::string, std::string>> headers;
		std::string body;
		double wait = 0;        // seconds of silence before the first byte
		int send = -1;          // only so many bytes of the body, though all are announced
		double then_hang = 0;   // seconds of silence after them, before it hangs up
		std::string raw;        // sent as it is instead of all the above
	};
	using Handler = std::function<Reply(const Request&)>;

	// With TLS it shows a certificate that nobody vouches for.
	explicit ScriptedServer(bool tls = false);
	~ScriptedServer();
	ScriptedServer(const ScriptedServer&) = delete;

	std::string url(std::string_view path = "") const;  // "http://127.0.0.1:40123" and the path
	// By method and path without query; anything else is answered 404. Later ones replace earlier ones.
	void on(const std::string& call, Reply reply);
	void on_call(const std::string& call, Handler handler);
	std::vector<Request> requests() const;
	int requests_for(std::string_view call) const;

private:
	struct Work;
	std::unique_ptr<Work> work_;
};
