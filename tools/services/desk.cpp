#include "tools/services/desk.h"

#include "engine/base/files.h"
#include "engine/base/hash.h"
#include "engine/base/json.h"

#include <condition_variable>
#include <fstream>
#include <thread>

#include <httplib.h>

namespace {

constexpr size_t MOST_BYTES = 32 << 20;  // of a call's body
constexpr int CALLS_AT_ONCE = 64;        // late answers hold a thread each

const char* const PORTAL = "<html><body><h1>Welcome to the hotel</h1>Sign in to use the net.</body></html>";

std::string envelope(const Answer& answer, bool of_boards) {
	if (answer.error.empty()) return Json::print(Map{{"ok", true}, {"data", answer.data}});
	if (of_boards) return Json::print(Map{{"ok", false}, {"error", answer.error}, {"message", "The boards turned that down."}});
	return Json::print(Map{{"ok", false}, {"error", Map{{"code", answer.error}}}});
}

using Source = std::function<std::string(size_t from, size_t most)>;

// With `cut` it goes dead in the middle.
void send(httplib::Response& to, size_t size, const std::string& type, Source source, bool cut) {
	size_t end = 0;
	to.set_content_provider(size, type, [=](size_t from, size_t left, httplib::DataSink& sink) mutable {
		if (end == 0) end = cut ? from + left / 2 : from + left;
		std::string piece = source(from, std::min<size_t>(end - from, 65536));
		return !piece.empty() && sink.write(piece.data(), piece.size());
	});
}

void send(httplib::Response& to, const std::string& text, const std::string& type, bool cut = false) {
	send(to, text.size(), type, [text](size_t from, size_t most) { return text.substr(from, most); }, cut);
}

void send_file(const httplib::Request& request, httplib::Response& to, const std::string& file, bool cut) {
	size_t size = Files::size(file);
	if (!request.ranges.empty() && request.ranges[0].first >= static_cast<ssize_t>(size)) {
		to.status = 416;
		return;
	}
	auto from_file = [file](size_t from, size_t most) {
		std::ifstream in(file, std::ios::binary);
		std::string piece(most, 0);
		in.seekg(static_cast<std::streamoff>(from)).read(piece.data(), static_cast<std::streamsize>(most));
		piece.resize(in.gcount());
		return piece;
	};
	send(to, size, "application/vnd.android.package-archive", from_file, cut);
}

Call read(const httplib::Request& request) {
	Call call;
	for (size_t i = 1; i < request.matches.size(); ++i) call.parts.push_back(request.matches[i]);
	call.query = {request.params.begin(), request.params.end()};
	call.body = Json::parse(request.body).value_or(Value());
	std::string bearer = request.get_header_value("Authorization");
	if (bearer.starts_with("Bearer ")) call.key = key_of_token(bearer.substr(7));
	return call;
}

}  // namespace

struct Desk::Work {
	httplib::Server server;
	std::thread thread;
	int port = 0;
	std::mutex lock;
	std::condition_variable closing;
	bool closed = false;

	void hold_back(double seconds) {
		std::unique_lock hold(lock);
		closing.wait_for(hold, std::chrono::duration<double>(seconds), [this] { return closed; });
	}
};

Desk::Desk() : work_(std::make_unique<Work>()) {
	work_->server.new_task_queue = [] { return new httplib::ThreadPool(CALLS_AT_ONCE); };
	work_->server.set_keep_alive_max_count(1);  // nobody's open line holds up the end
	work_->server.set_payload_max_length(MOST_BYTES);
}

Desk::~Desk() { close(); }

void Desk::on(const std::string& method, const std::string& path, Handler handler) {
	auto serve = [this, handler = std::move(handler)](const httplib::Request& request, httplib::Response& response) {
		Faults::Strike strike;
		Answer answer;
		{
			std::lock_guard hold(lock);
			std::string name = request.method + " " + request.path;
			++counts[name];
			strike = faults.strike(request.path);
			if (strike.kind == Faults::REFUSE) answer = Answer::refused(strike.status, strike.text.empty() ? "fault" : strike.text);
			else if (strike.kind != Faults::LOST && strike.kind != Faults::AWAY) {
				answer = handler(read(request));
				if (request.method != "GET" && changed) changed();
			}
			if (answered) answered(name, strike.kind == Faults::NONE || strike.kind == Faults::REFUSE ? answer.status : 0);
		}
		if (strike.late > 0) work_->hold_back(strike.late);

		bool cut = strike.kind == Faults::CUT || strike.kind == Faults::LOST;
		if (strike.kind == Faults::AWAY) return response.set_redirect(strike.text, 307);
		if (strike.kind == Faults::WRONG) return send(response, PORTAL, "text/html");
		if (!answer.file.empty()) return send_file(request, response, answer.file, cut);
		response.status = answer.status;
		if (!answer.page.empty()) return send(response, answer.page, "text/html; charset=utf-8", cut);
		send(response, envelope(answer, request.path.starts_with("/v1/")), "application/json", cut);
	};
	if (method == "GET") work_->server.Get(path, serve);
	if (method == "POST") work_->server.Post(path, serve);
	if (method == "PUT") work_->server.Put(path, serve);
	if (method == "DELETE") work_->server.Delete(path, serve);
}

void Desk::on_control(std::function<std::string(const std::string&)> handler) {
	work_->server.Post("/control", [handler = std::move(handler)](const httplib::Request& request, httplib::Response& response) {
		// Pages in a browser on this computer have no business here.
		std::string told = request.has_header("Origin") ? "error: not for web pages" : handler(request.body);
		response.status = told.starts_with("error: ") ? 400 : 200;
		response.set_content(told + "\n", "text/plain; charset=utf-8");
	});
}

bool Desk::open(int port) {
	// Two services on one port would each hear half of the calls.
	work_->server.set_socket_options([](socket_t socket) {
		const int yes = 1;
		setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
	});
	work_->port = port == 0                                          ? work_->server.bind_to_any_port("127.0.0.1")
	              : work_->server.bind_to_port("127.0.0.1", port) ? port
	                                                              : -1;
	if (work_->port <= 0) return false;
	work_->thread = std::thread([this] { work_->server.listen_after_bind(); });
	while (!work_->server.is_running()) std::this_thread::yield();
	return true;
}

void Desk::close() {
	if (!work_->thread.joinable()) return;
	{
		std::lock_guard hold(work_->lock);
		work_->closed = true;
	}
	work_->closing.notify_all();
	work_->server.stop();
	work_->thread.join();
}

int Desk::port() const { return work_->port; }

std::string new_token() {
	Bytes bytes = random_bytes(32);
	return sha256_hex(std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
}

Random new_dice() {
	uint64_t seed = 0;
	for (uint8_t byte : random_bytes(8)) seed = seed << 8 | byte;
	return Random(seed);
}

std::string key_of_token(const std::string& token) { return sha256_hex(token); }

std::string new_code(int length) {
	static constexpr std::string_view SIGNS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
	std::string code;
	for (uint8_t byte : random_bytes(length)) code += SIGNS[byte % SIGNS.size()];
	return code;
}
