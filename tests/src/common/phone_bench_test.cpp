#include "src/common/phone_bench.h"

#include "engine/base/switches.h"
#include "engine/phone/scripted_phone.h"

#include <gtest/gtest.h>

TEST(PhoneBench, IsAskedForByAnArgumentOrThePhonesLauncher) {
	EXPECT_FALSE(PhoneBench::requested());
	StartArguments::set({"--quorvale-bench=main"});
	EXPECT_TRUE(PhoneBench::requested());
	StartArguments::set({});
	auto phone = std::make_shared<ScriptedPhone>();
	Phone::set(phone);
	EXPECT_FALSE(PhoneBench::requested());
	phone->intent["quorvale_bench"] = "main";
	EXPECT_TRUE(PhoneBench::requested());
	Phone::set(nullptr);
}
