#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

#include <csignal>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using testing::ElementsAre;
using testing::Not;

TEST(Files, AreReadAsWritten) {
	UserFolder folder;
	std::string bytes("a\0\r\n\xff", 5);
	EXPECT_FALSE(Files::read("save.json"));
	EXPECT_EQ(Files::size("save.json"), -1);
	EXPECT_TRUE(Files::write_whole("save.json", bytes));
	EXPECT_EQ(Files::read("save.json"), bytes);
	EXPECT_EQ(Files::size("save.json"), 5);
	EXPECT_TRUE(Files::append("save.json", "b"));
	EXPECT_EQ(Files::read("save.json"), bytes + "b");
	EXPECT_TRUE(Files::write_whole("save.json", ""));
	EXPECT_EQ(Files::read("save.json"), "");
	EXPECT_EQ(Files::read(Files::user_path("save.json")), "");
}

TEST(Files, MoveCopyAndGo) {
	UserFolder folder;
	ASSERT_TRUE(Files::make_folder("set_aside/player"));
	ASSERT_TRUE(Files::write_whole("b", "1"));
	ASSERT_TRUE(Files::write_whole("a", "2"));
	EXPECT_TRUE(Files::copy("b", "set_aside/player/b"));
	EXPECT_TRUE(Files::rename("a", "b"));
	EXPECT_EQ(Files::read("b"), "2");
	EXPECT_EQ(Files::read("set_aside/player/b"), "1");
	EXPECT_THAT(Files::list(""), ElementsAre("b", "logs", "set_aside"));
	EXPECT_TRUE(Files::remove("b"));
	EXPECT_FALSE(Files::remove("b"));
	EXPECT_FALSE(Files::exists("b"));
	EXPECT_FALSE(Files::rename("b", "c"));
	EXPECT_FALSE(Files::copy("b", "c"));
	EXPECT_FALSE(Files::read("set_aside"));
	EXPECT_THAT(Files::list("nowhere"), ElementsAre());
}

TEST(Files, NamesAreFreeAndStayInTheirFolder) {
	UserFolder folder;
	Files::make_folder("aside.d");
	for (const char* name : {"aside.d/save.json", "aside.d/save-2.json", "aside.d/save-3.json"}) {
		EXPECT_EQ(Files::free_name("aside.d/save.json"), name);
		ASSERT_TRUE(Files::write_whole(name, ""));
	}
	EXPECT_EQ(Files::free_name("aside.d/save"), "aside.d/save");
	ASSERT_EQ(symlink("turning", Files::user_path("turning").c_str()), 0);
	EXPECT_TRUE(Files::exists("turning/save.json")) << "nobody can tell";
	EXPECT_NE(Files::free_name("turning/save.json"), "turning/save.json") << "and counting ends";
	for (auto [text, name] : {std::pair("Jović-7.1", "Jović-7.1"), {"../../save", ".._.._save"}, {"a\\b:\n*", "a_b___"}, {"..", "_"}, {"", "_"}})
		EXPECT_EQ(Files::safe_name(text), name);
}

TEST(Files, EveryFileSystemTakesANameMadeFromAnyText) {
	UserFolder folder;
	std::string player;
	while (player.size() < 5000) player += "ž";
	const std::string name = Files::safe_name(player), other = Files::safe_name(player + "1");
	EXPECT_LT(name.size(), 120) << "some take 143 bytes, and other names are made from this one";
	EXPECT_NE(name, other);
	EXPECT_TRUE(name.starts_with("žž"));
	for (size_t at = 0; at < name.size();) ASSERT_NE(Text::next_character(name, at), U'\uFFFD') << "no character is cut in two";
	EXPECT_FALSE(Files::exists(player));
	EXPECT_TRUE(Files::make_folder("set_aside/" + name));
	EXPECT_EQ(Files::safe_name(name), name);
}

TEST(Files, AFailedWriteLeavesTheOldFileAndNoLitter) {
	UserFolder folder;
	ASSERT_TRUE(Files::write_whole("save.json", "old"));
	EXPECT_FALSE(Files::write_whole("save.json", "new", 4));
	EXPECT_FALSE(Files::write_whole("no folder/save.json", "new"));
	EXPECT_FALSE(Files::write_whole("logs", "a folder stands here"));
	EXPECT_EQ(Files::read("save.json"), "old");
	EXPECT_THAT(Files::list(""), ElementsAre("logs", "save.json"));
}

// Else a new player's save would lie over a whole album.
TEST(Files, WhatCannotBeReadIsNeverWrittenOver) {
	using Files::Reading;
	UserFolder folder;
	std::string bytes = "untouched";
	EXPECT_EQ(Files::read("save.json", bytes), Reading::MISSING);
	ASSERT_TRUE(Files::write_whole("save.json", "album"));

	// No free handles, when it is read; the write comes when there are some again.
	rlimit before;
	getrlimit(RLIMIT_NOFILE, &before);
	rlimit none{0, before.rlim_max};
	setrlimit(RLIMIT_NOFILE, &none);
	EXPECT_EQ(Files::read("save.json", bytes), Reading::FAILED);
	EXPECT_FALSE(Files::write_whole("save.json", "new player"));
	setrlimit(RLIMIT_NOFILE, &before);
	EXPECT_EQ(bytes, "untouched");
	EXPECT_TRUE(Files::exists("save.json"));
	EXPECT_FALSE(Files::write_whole("save.json", "new player"));
	EXPECT_EQ(Files::read("save.json", bytes), Reading::DONE);
	EXPECT_EQ(bytes, "album");
	EXPECT_TRUE(Files::write_whole("save.json", "grown album"));

	// Nobody read it, and it could not be. (A link to itself fails for everybody, root too.)
	ASSERT_EQ(symlink("turning", Files::user_path("turning").c_str()), 0);
	EXPECT_FALSE(Files::write_whole("turning", "new player"));
	EXPECT_EQ(Files::read("turning", bytes), Reading::FAILED);
	EXPECT_TRUE(Files::remove("turning"));
	EXPECT_TRUE(Files::write_whole("turning", "mine"));
}

// A pipe would wait for somebody at its other end, and what a device has to say may never end.
TEST(Files, APipeOrADeviceIsNoFile) {
	UserFolder folder;
	std::string bytes = "untouched";
	ASSERT_EQ(mkfifo(Files::user_path("pipe").c_str(), 0600), 0);
	ASSERT_EQ(symlink("/dev/zero", Files::user_path("device").c_str()), 0);
	for (const char* name : {"pipe", "device"}) {
		EXPECT_EQ(Files::read(name, bytes), Files::Reading::MISSING);
		EXPECT_FALSE(Files::append(name, "more"));
		EXPECT_TRUE(Files::write_whole(name, "save"));
		EXPECT_EQ(Files::read(name), "save");
	}
	EXPECT_EQ(bytes, "untouched");
}

TEST(Files, APipeInPlaceOfTheLogHoldsNothingUp) {
	UserFolder folder;
	ASSERT_EQ(mkfifo(Files::user_path("quorvale.log").c_str(), 0600), 0);
	Log::keep_in(Files::user_path(""));
	Log::line("is heard by nobody there");
}

TEST(Files, WhatNobodyHereWroteIsNotReadIntoMemory) {
	UserFolder folder;
	std::string bytes = "untouched";
	ASSERT_TRUE(Files::write_whole("save.json", "old"));
	for (const int64_t size : {Files::LARGEST + 1, int64_t{1} << 40}) {
		std::filesystem::resize_file(Files::user_path("save.json"), size);
		EXPECT_EQ(Files::read("save.json", bytes), Files::Reading::TOO_LARGE);
		EXPECT_FALSE(Files::copy("save.json", "copy"));
	}
	EXPECT_EQ(bytes, "untouched");
	EXPECT_TRUE(Files::write_whole("save.json", "new"));
	EXPECT_EQ(Files::read("save.json"), "new");
}

TEST(Files, NoWriteFollowsALinkBesideTheFile) {
	UserFolder folder;
	ASSERT_TRUE(Files::write_whole("diary", "mine"));
	for (const char* link : {"save.json.tmp", "log"}) ASSERT_EQ(symlink("diary", Files::user_path(link).c_str()), 0);
	EXPECT_TRUE(Files::write_whole("save.json", "new"));
	EXPECT_FALSE(Files::append("log", "more"));
	EXPECT_EQ(Files::read("save.json"), "new");
	EXPECT_EQ(Files::read("diary"), "mine");
	Files::make_folder("save.json.tmp/mine");
	EXPECT_TRUE(Files::write_whole("save.json", "beside a folder"));

	// The user folder itself may be one.
	const std::string home = Files::user_folder();
	ASSERT_EQ(symlink(home.c_str(), (home + "/elsewhere").c_str()), 0);
	Files::set_user_folder(home + "/elsewhere");
	EXPECT_TRUE(Files::write_whole("save.json", "newer") && Files::append("list", "1"));
	Files::set_user_folder(home);
	EXPECT_EQ(Files::read("save.json"), "newer");
}

// A phone kills apps whenever it likes.
TEST(Files, AWriterKilledAtAnyMomentLeavesOneWholeSave) {
	UserFolder folder;
	auto save = [](int round) { return std::string(static_cast<size_t>(20000 + round * 977 % 300000), static_cast<char>('a' + round % 26)); };
	ASSERT_TRUE(Files::write_whole("save.json", save(0)));
	Random random(9);
	int interrupted = 0;
	for (int killed = 0; killed < 150; ++killed) {
		pid_t writer = fork();
		if (writer == 0) {
			alarm(10);  // should nobody be left to kill it
			for (int round = 1;; ++round) Files::write_whole("save.json", save(round));
		}
		usleep(static_cast<useconds_t>(random.whole(100, 12000)));
		kill(writer, SIGKILL);
		waitpid(writer, nullptr, 0);
		std::string found = Files::read("save.json").value_or("");
		ASSERT_FALSE(found.empty());
		ASSERT_EQ(found.find_first_not_of(found[0]), found.npos);
		bool whole = false;
		for (int round = 0; round < 8000 && !whole; ++round) whole = found[0] == 'a' + round % 26 && found.size() == save(round).size();
		ASSERT_TRUE(whole);
		interrupted += Files::exists("save.json.tmp");
		ASSERT_TRUE(Files::write_whole("save.json", save(0)));
	}
	EXPECT_GT(interrupted, 0) << "no writer was caught in the act";
}

TEST(Assets, LieInTheirOwnFolder) {
	UserFolder folder;
	std::string before = Files::asset_path("");
	Files::make_folder("build/assets/ui");
	Files::write_whole("build/assets/ui/a.txt", "face");
	Files::set_asset_folder(Files::user_path("build"));
	EXPECT_TRUE(Files::has_asset("assets/ui/a.txt"));
	EXPECT_EQ(Files::read_asset("assets/ui/a.txt"), "face");
	EXPECT_FALSE(Files::has_asset("assets/ui/b.txt"));
	EXPECT_FALSE(Files::read_asset("assets/ui/b.txt"));
	Files::set_asset_folder(before);
}

TEST(Log, IsHeardAndKeptWithoutGrowingForEver) {
	UserFolder folder;
	Log::Ear ear;
	Log::line("SAVE_BROKEN save.json");
	Log::warning("no board");
	Log::error("no scene");
	EXPECT_THAT(ear.lines(), ElementsAre("SAVE_BROKEN save.json", "WARNING: no board", "ERROR: no scene"));
	EXPECT_TRUE(ear.heard("no board"));
	EXPECT_FALSE(ear.heard("no bored"));
	EXPECT_EQ(Files::read("logs/quorvale.log"), "SAVE_BROKEN save.json\nWARNING: no board\nERROR: no scene\n");
	testing::internal::CaptureStdout();
	for (int i = 0; i < 100; ++i) Log::line(std::string(20000, 'x'));
	testing::internal::GetCapturedStdout();
	int64_t kept = 0;
	for (const std::string& name : Files::list("logs")) kept += Files::size("logs/" + name);
	EXPECT_GT(kept, 100000);
	EXPECT_LT(kept, 1200000);
	EXPECT_THAT(*Files::read("logs/quorvale.log"), Not(testing::HasSubstr("no board")));
}
