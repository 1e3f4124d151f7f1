#include "src/common/phone_bench.h"

#include "engine/base/switches.h"
#include "engine/phone/scripted_phone.h"

#include <gtest/gtest.h>

// Code first, then the argument, even an empty one; other apps are heard only where a build is made for measuring.
TEST(PhoneBench, IsAskedForInThisOrder) {
	auto phone = std::make_shared<ScriptedPhone>();
	Phone::set(phone);
	EXPECT_FALSE(PhoneBench::requested());
	phone->intent["quorvale_bench"] = "by phone";
	EXPECT_EQ(PhoneBench::request(), "");
	BuildFeatures::set("measuring", true);
	EXPECT_EQ(PhoneBench::request(), "by phone");
	BuildFeatures::set("store", true);
	EXPECT_EQ(PhoneBench::request(), "");
	BuildFeatures::set("store", false);
	StartArguments::set({"--quorvale-bench=", "--quorvale-bench=second"});
	EXPECT_FALSE(PhoneBench::requested());
	StartArguments::set({"--quorvale-bench=by argument"});
	EXPECT_EQ(PhoneBench::request(), "by argument");
	PhoneBench::request_override = "by code";
	EXPECT_EQ(PhoneBench::request(), "by code");
	PhoneBench::request_override.clear();
	StartArguments::set({});
	BuildFeatures::set("measuring", false);
	Phone::set(nullptr);
}
