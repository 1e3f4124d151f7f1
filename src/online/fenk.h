#pragma once

#include "engine/base/value.h"
#include "engine/web/web.h"

// How the companion service is spoken to: JSON both ways, each answer in an envelope of the service's own. A page that
// comes without it is somebody else's (a hotel's, a proxy's): it counts as no answer, unless its status tells of a failure.
namespace Fenk {

inline constexpr const char* GAME = "quorvale";  // our name there; every call carries it

// "--fenk=http://127.0.0.1:PORT" plays against a service on this computer; else it is what the build says.
std::string address();

struct Link {
	std::string base_url;
	std::string token;  // empty for calls that need none
	bool operator==(const Link&) const = default;
};

// The service said no, and would again. What matters only now, like a code or an invite, is given up then.
constexpr bool is_final(int status) { return status >= 400 && status < 500 && status != 408 && status != 429; }

struct Answer {
	bool ok = false;
	int status = 0;     // 0: no usable answer
	Value data;
	std::string error;  // the service's code for it, or why nothing was sent
	bool unlinked = false;  // the phone is not linked, or not as it was when this was asked: nothing else is told
	// Sent again, it would be refused again.
	bool refused() const { return status == 400 || status == 413 || status == 422; }
	bool token_invalid() const { return status == 401 && error == "arcade.token_invalid"; }
};

WebRequest request(const Link& link, const std::string& method, const std::string& path, const Value& body, double seconds);
Answer read(const WebAnswer& answer);

}  // namespace Fenk
