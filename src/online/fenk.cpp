#include "src/online/fenk.h"

#include "engine/base/json.h"
#include "engine/base/switches.h"
#include "src/online/figures.h"

// Of an answer. A player's saves and the neighbours' towns are large; a longer list of scores would freeze its page.
static constexpr int64_t MOST_OF_WORLDS = 32 << 20, MOST_BYTES = 512 << 10;

static int64_t most_bytes(std::string_view path) {
	const bool worlds = path.starts_with("/api/arcade/save") || path.starts_with("/api/arcade/towns");
	return worlds ? MOST_OF_WORLDS : MOST_BYTES;
}

std::string Fenk::address() {
	const std::string here = StartArguments::value("--fenk").value_or("");
	return Web::is_loopback(here) ? here : BuildSettings::get("app/fenk").text();
}

WebRequest Fenk::request(const Link& link, const std::string& method, const std::string& path, const Value& body, double seconds) {
	// What goes out without a token comes back with one: phones are linked that way.
	WebRequest request{.method = method, .url = link.base_url + path, .seconds = seconds, .most_bytes = most_bytes(path), .fetches_token = true};
	request.headers = {{"Content-Type", "application/json"}, {"Accept", "application/json"}};
	if (!link.token.empty()) request.headers.emplace_back("Authorization", "Bearer " + link.token);
	if (!body.is_nothing()) request.body = Json::print(body);
	return request;
}

Fenk::Answer Fenk::read(const WebAnswer& web) {
	Answer answer{.status = web.status};
	const bool success = web.status >= 200 && web.status < 300;
	const Value told = Json::parse(web.body).value_or(Value());
	if (!told.map().has("ok")) {
		if (success) answer.status = 0;
		return answer;
	}
	answer.ok = success && told["ok"].flag();
	answer.data = told.map().has("data") ? told["data"] : told;
	Figures::believe(answer.data);
	if (told["error"].is(Value::MAP)) answer.error = told["error"]["code"].text("error");
	return answer;
}
