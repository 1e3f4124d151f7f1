/*
 * Runs a small HTTP server on threads: a porter accepts callers and gives each a servant thread,
 * which reads one request, records it, looks up its handler and sends the reply. Every connection
 * carries a single request and is closed afterwards. The test's thread shares the handlers and the
 * recorded requests with the servants under one lock. Closing wakes all who wait and joins the
 * threads before anything they use is released.
 */
#include "tests/support/scripted_server.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>

#include <arpa/inet.h>
#include <netinet/in.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <strings.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

// One caller, with or without TLS.
class Line {
public:
	Line(int socket, SSL_CTX* tls) : socket_(socket), tls_(tls ? SSL_new(tls) : nullptr) {
		if (tls_) SSL_set_fd(tls_, socket_);
		// The handshake runs on the servant's thread. If it fails, for instance because the client
		// rejects the certificate, the line counts as closed and reading ends at once.
		open_ = !tls_ || SSL_accept(tls_) == 1;
	}
	~Line() {
		SSL_free(tls_);
		close(socket_);
	}
	// Appends whatever has arrived, up to 16384 bytes; false means the caller hung up, timed out
	// or failed.
	bool more(std::string& text) {
		char bytes[16384];
		ssize_t count = !open_ ? 0 : tls_ ? SSL_read(tls_, bytes, sizeof bytes) : recv(socket_, bytes, sizeof bytes, 0);
		if (count > 0) text.append(bytes, count);
		return count > 0;
	}
	void say(std::string_view text) {
		while (!text.empty()) {
			// One call may take only part of the text, so the loop sends the rest. MSG_NOSIGNAL
			// turns a caller that has gone into an error instead of a signal that ends the
			// process.
			ssize_t count = tls_ ? SSL_write(tls_, text.data(), text.size()) : send(socket_, text.data(), text.size(), MSG_NOSIGNAL);
			if (count <= 0) return;
			text.remove_prefix(count);
		}
	}

private:
	int socket_;
	SSL* tls_;
	bool open_;
};

SSL_CTX* self_made_tls() {
	EVP_PKEY* key = EVP_EC_gen("P-256");
	X509* paper = X509_new();
	ASN1_INTEGER_set(X509_get_serialNumber(paper), 1);
	X509_gmtime_adj(X509_getm_notBefore(paper), -3600);
	X509_gmtime_adj(X509_getm_notAfter(paper), 3600);
	X509_set_pubkey(paper, key);
	X509_NAME* name = X509_get_subject_name(paper);
	X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("127.0.0.1"), -1, -1, 0);
	// Issuer and subject are the same, which makes the certificate self-signed.
	X509_set_issuer_name(paper, name);
	X509_sign(paper, key, EVP_sha256());
	SSL_CTX* tls = SSL_CTX_new(TLS_server_method());
	SSL_CTX_use_certificate(tls, paper);
	SSL_CTX_use_PrivateKey(tls, key);
	// The context keeps references of its own to certificate and key, so these can go.
	X509_free(paper);
	EVP_PKEY_free(key);
	return tls;
}

bool read_request(Line& line, ScriptedServer::Request& request) {
	std::string text;
	size_t head = std::string::npos;
	while ((head = text.find("\r\n\r\n")) == std::string::npos)
		if (!line.more(text)) return false;
	size_t at = text.find("\r\n");
	size_t space = text.find(' ');
	request.method = text.substr(0, space);
	// For "GET /a?b=1 HTTP/1.1" the first space is at 3 and the last at 10, which leaves the 6
	// characters from 4 on: "/a?b=1".
	request.path = text.substr(space + 1, text.rfind(' ', at) - space - 1);
	// Here "at" stands on the line break before a header; the last header ends where the blank
	// line begins, which stops the loop.
	while (at < head) {
		size_t end = text.find("\r\n", at + 2), colon = text.find(':', at);
		size_t value = text.find_first_not_of(' ', colon + 1);
		request.headers.emplace_back(text.substr(at + 2, colon - at - 2), text.substr(value, end - value));
		at = end;
	}
	// The reads that found the head may already have brought some of the body. Without a
	// content-length the length is 0 and nothing more is awaited.
	request.body = text.substr(head + 4);
	size_t length = std::atoll(request.header("content-length").c_str());
	while (request.body.size() < length)
		if (!line.more(request.body)) return false;
	return true;
}

std::string head_of(const ScriptedServer::Reply& reply) {
	std::string head = "HTTP/1.1 " + std::to_string(reply.status) + " So\r\nConnection: close\r\nContent-Length: " +
	                   std::to_string(reply.body.size()) + "\r\n";
	for (const auto& [name, value] : reply.headers) head += name + ": " + value + "\r\n";
	return head + "\r\n";
}

std::string without_query(const ScriptedServer::Request& request) {
	return request.method + " " + request.path.substr(0, request.path.find('?'));
}

}  // namespace

// The lock guards closed, handlers and requests. The servants list needs none: only the porter
// adds to it, and it is walked after the porter has been joined.
struct ScriptedServer::Work {
	int door = -1, port = 0;
	SSL_CTX* tls = nullptr;
	std::thread porter;
	std::vector<std::thread> servants;
	std::mutex lock;
	std::condition_variable closing;
	bool closed = false;
	std::map<std::string, Handler> handlers;
	std::vector<Request> requests;

	void open() {
		door = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
		sockaddr_in address{};
		address.sin_family = AF_INET;
		address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
		socklen_t size = sizeof address;
		// The port was left at 0, so the system picks a free one, and getsockname then tells
		// which.
		if (bind(door, reinterpret_cast<sockaddr*>(&address), size) || listen(door, 64)) std::abort();
		getsockname(door, reinterpret_cast<sockaddr*>(&address), &size);
		port = ntohs(address.sin_port);
		porter = std::thread([this] {
			for (int caller; (caller = accept4(door, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;)
				servants.emplace_back([this, caller] { serve(caller); });
		});
	}

	// The order matters: the flag frees hanging servants, the shutdown makes accept fail and so
	// ends the porter, and only then is the list of servants final. The socket and the TLS context
	// go last, when no thread uses them.
	void close_all() {
		{
			std::lock_guard hold(lock);
			closed = true;
		}
		closing.notify_all();
		shutdown(door, SHUT_RDWR);
		porter.join();
		for (std::thread& servant : servants) servant.join();
		close(door);
		SSL_CTX_free(tls);
	}

	// Silence, unless the server closes meanwhile.
	void hang(double seconds) {
		std::unique_lock hold(lock);
		closing.wait_for(hold, std::chrono::duration<double>(seconds), [this] { return closed; });
	}

	void serve(int caller) {
		timeval limit{5, 0};  // nobody holds up the end of a test
		setsockopt(caller, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
		setsockopt(caller, SOL_SOCKET, SO_SNDTIMEO, &limit, sizeof limit);
		Line line(caller, tls);
		Request request;
		if (!read_request(line, request)) return;
		Handler handler;
		{
			std::lock_guard hold(lock);
			// Recorded before the answer, so a test that has its reply also finds the request
			// here, even one answered 404.
			requests.push_back(request);
			auto found = handlers.find(without_query(request));
			if (found != handlers.end()) handler = found->second;
		}
		// The handler is a copy and runs outside the lock, so a slow one holds up nobody and it
		// may itself ask the server for its requests.
		Reply reply = handler ? handler(request) : Reply{.status = 404};
		if (reply.wait > 0) hang(reply.wait);
		if (reply.status == 0) return;
		// A send of -1 becomes the largest size and passes the whole body; 3 of "hello" sends
		// "hel" while the head still announces 5.
		line.say(reply.raw.empty() ? head_of(reply) + reply.body.substr(0, reply.send) : reply.raw);
		if (reply.then_hang > 0) hang(reply.then_hang);
	}
};

std::string ScriptedServer::Request::header(std::string_view name) const {
	// Sizes are compared first, since strncasecmp alone would accept a longer key with the same
	// beginning. The first match wins.
	for (const auto& [key, value] : headers)
		if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
	return "";
}

ScriptedServer::ScriptedServer(bool tls) : work_(std::make_unique<Work>()) {
	// Must come before opening, because servants read the context as soon as callers arrive.
	if (tls) work_->tls = self_made_tls();
	work_->open();
}

ScriptedServer::~ScriptedServer() { work_->close_all(); }

std::string ScriptedServer::url(std::string_view path) const {
	return (work_->tls ? "https://127.0.0.1:" : "http://127.0.0.1:") + std::to_string(work_->port) + std::string(path);
}

void ScriptedServer::on(const std::string& call, Reply reply) {
	on_call(call, [reply = std::move(reply)](const Request&) { return reply; });
}

void ScriptedServer::on_call(const std::string& call, Handler handler) {
	std::lock_guard hold(work_->lock);
	work_->handlers[call] = std::move(handler);
}

std::vector<ScriptedServer::Request> ScriptedServer::requests() const {
	std::lock_guard hold(work_->lock);
	return work_->requests;
}

int ScriptedServer::requests_for(std::string_view call) const {
	std::lock_guard hold(work_->lock);
	auto same = [&](const Request& request) { return without_query(request) == call; };
	return static_cast<int>(std::count_if(work_->requests.begin(), work_->requests.end(), same));
}
