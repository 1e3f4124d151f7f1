/*
 * Checks how a guest's code and name are tidied and judged, which words a failed join gets, and
 * then the whole page against a running test service. The static helpers are tested alone first;
 * the page test types into the fields, presses JOIN and waits until the client holds a guest.
 */
#include "src/pages/service/guest_join.h"

#include "engine/ui/label.h"
#include "engine/ui/text_field.h"
#include "engine/ui/touches.h"
#include "src/pages/house_screens.h"
#include "tests/support/phone_of_house.h"

#include <gtest/gtest.h>

TEST(GuestJoin, ReadsCodesAndNamesAsPeopleTypeThem) {
	// Spaces go, letters become capitals, and what comes after the eighth character is dropped.
	EXPECT_EQ(GuestJoin::clean_code("abcd 2345 x"), "ABCD2345");
	EXPECT_EQ(GuestJoin::shown_code("ABCD2345"), "ABCD-2345");
	EXPECT_EQ(GuestJoin::shown_code("ABCD"), "ABCD");
	EXPECT_EQ(GuestJoin::clean_name("  Great   Aunt "), "Great Aunt");
	EXPECT_EQ(GuestJoin::name_problem(GuestJoin::clean_name("  ")), "Pick a name for the board.");
	// Letters are counted, not bytes. With the comma it is 17 letters and too long; without it 16
	// letters in 17 bytes, which passes.
	EXPECT_EQ(GuestJoin::name_problem("Zo\xC3\xAB, sixteen long"), "That name is too long. 16 letters at most.");
	EXPECT_EQ(GuestJoin::name_problem("Zo\xC3\xAB sixteen long"), "");
}

TEST(GuestJoin, SaysWhyItFailed) {
	const struct {
		int status;
		const char *error, *begins;
	} rows[] = {
		{404, "arcade.code_invalid", "That code does not work."},
		{409, "arcade.name_taken", "Someone on the board"},
		{429, "", "Too many tries."},
		{422, "arcade.invalid", "Fenk did not take that name. Plain letters and digits, 16 at most."},
		{0, "", "Fenk did not answer."},
		{503, "", "Fenk did not answer."},
		{404, "", "Fenk turned that down."},
	};
	// The same status can mean different things: 404 blames the code only when the error says so.
	for (const auto& row : rows) EXPECT_TRUE(GuestJoin::said(row.status, row.error).starts_with(row.begins)) << row.status << row.error;
}

TEST(GuestJoin, ThePageLeadsAGuestOntoTheBoard) {
	UserFolder user;
	ServiceStandIn service;
	service.start();
	PhoneOfHouse phone(service, Files::user_path("a"));
	HouseScreens& host = phone.tree.root().make<HouseScreens>();
	host.set_net(&phone.client);
	host.show_guest_join();
	for (int i = 0; i < 40; ++i) phone.frame();
	auto field = [&](const char* name) { return dynamic_cast<TextField*>(host.find(name)); };
	auto write = [&](const char* name, const std::string& text) {
		field(name)->focus();
		Typing::text(text);
	};
	write("Code", "abc-12");
	// The typed dash is dropped and a new one set after the fourth character: "abc-12" becomes
	// ABC12 and is shown as ABC1-2. Those are 5 of 8, so JOIN is answered by the page.
	EXPECT_TRUE(phone.reads("READ AS ABC1-2"));
	EXPECT_EQ(Touches::tap(phone.tree, "JOIN"), "");
	phone.frame();
	EXPECT_TRUE(phone.reads("The code is 8 letters and digits."));

	// Emptied first, since the real code would otherwise be typed in after the wrong one.
	field("Code")->set_text("");
	write("Code", service.look("guest").text());
	write("Name", " Cleo ");
	EXPECT_EQ(Touches::tap(phone.tree, "JOIN"), "");
	ASSERT_TRUE(phone.until([&] { return phone.client.is_guest(); }));
	phone.frame();
	EXPECT_TRUE(phone.reads("WELCOME") && phone.reads("CLEO"));
	EXPECT_EQ(Touches::tap(phone.tree, "CONTINUE"), "");
	EXPECT_FALSE(host.is_open());
}
