#include "src/common/phone_bench.h"

#include "engine/base/switches.h"
#include "engine/phone/phone.h"

bool PhoneBench::requested() {
	if (StartArguments::value("--quorvale-bench")) return true;
	PhoneValue extra = Phone::here().activity().call("getIntent").object().call("getStringExtra", "quorvale_bench");
	return !extra.string().empty();
}
