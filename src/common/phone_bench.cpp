#include "src/common/phone_bench.h"

#include "engine/base/switches.h"
#include "engine/phone/phone.h"

std::string PhoneBench::request() {
	if (!request_override.empty()) return request_override;
	if (const auto argument = StartArguments::value("--quorvale-bench")) return *argument;
	// Any app may send this along, so a player's own copy doesn't listen.
	if (!BuildFeatures::has("measuring") || BuildFeatures::has("store")) return "";
	return Phone::here().activity().call("getIntent").object().call("getStringExtra", "quorvale_bench").string();
}
