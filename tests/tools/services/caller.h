#pragma once

#include "engine/base/json.h"
#include "engine/web/web.h"
#include "tools/services/service_stand_in.h"

// A phone, as far as the services can tell.
class Caller {
public:
	explicit Caller(ServiceStandIn& service) : service_(service) {}

	WebAnswer ask(const std::string& method, const std::string& path, const Value& body = {}, WebHeaders headers = {}) {
		WebRequest request{.method = method, .url = service_.url() + path, .headers = std::move(headers)};
		if (!body.is_nothing()) request.body = Json::print(body);
		if (!token.empty()) request.headers.emplace_back("Authorization", "Bearer " + token);
		return Web::ask_and_wait(request);
	}
	// "data" of the envelope, or the error code as a text.
	Value call(const std::string& method, const std::string& path, const Value& body = {}) {
		WebAnswer answer = ask(method, path, body);
		status = answer.status;
		Value told = Json::parse(answer.body).value_or(Value());
		if (told["ok"].flag()) return told["data"];
		return told["error"].is_text() ? told["error"] : told["error"]["code"];
	}
	Value get(const std::string& path) { return call("GET", path); }
	Value post(const std::string& path, const Value& body = Map()) { return call("POST", path, body); }

	// Linked by way of the companion app.
	Caller& as(const std::string& name) {
		Value code = post("/api/arcade/pair/start", Map{{"game", "quorvale"}, {"device_name", "Quorvale phone"}});
		service_.tell("confirm " + name + " " + code["code"].text());
		token = post("/api/arcade/pair/poll", Map{{"poll_token", code["poll_token"]}})["token"].text();
		return *this;
	}

	std::string token;
	int status = 0;  // of the last call

private:
	ServiceStandIn& service_;
};
