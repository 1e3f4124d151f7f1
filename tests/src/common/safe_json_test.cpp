/*
 * Checks that JSON files are written whole or not at all, and that a file which can't be used is
 * set aside or left alone but not lost. Each test works in a user folder of its own, listens to
 * the log and collects in "told" the paths that SafeJson::wrote reports. Failing disks are played
 * through fault_write_share, which is shared by the process and must go back to -1.
 */
#include "src/common/safe_json.h"

#include "engine/base/log.h"
#include "engine/base/workers.h"
#include "tests/support/user_folder.h"

#include <gtest/gtest.h>

#include <thread>

struct SafeJsonTest : testing::Test {
	UserFolder folder;
	Log::Ear log;
	Object owner;
	std::vector<std::string> told;
	SafeJsonTest() {
		SafeJson::wrote.connect(owner, [this](const std::string& path) { told.push_back(path); });
	}
	~SafeJsonTest() override { SafeJson::fault_write_share = -1; }
};

TEST_F(SafeJsonTest, WritesCompactSortedJsonAndTellsWhoAsked) {
	EXPECT_TRUE(SafeJson::write("a.json", Map{{"z", 1}, {"a", List{true, 0.5}}}));
	EXPECT_EQ(*Files::read("a.json"), R"({"a":[true,0.5],"z":1})");
	// Neither of these two is reported: the first asks for silence with its last argument, the
	// second has an empty path, which counts as success.
	EXPECT_TRUE(SafeJson::write("b.json", 1, false));
	EXPECT_TRUE(SafeJson::write("", 1));
	EXPECT_EQ(told, std::vector<std::string>{"a.json"});
}

TEST_F(SafeJsonTest, AFailedWriteLeavesTheLastGoodFile) {
	SafeJson::write("a.json", "old");
	SafeJson::fault_write_share = 0.5;
	EXPECT_FALSE(SafeJson::write("a.json", "a longer new text"));
	EXPECT_TRUE(log.heard("SAVE_WRITE_FAILED a.json"));
	EXPECT_EQ(SafeJson::read("a.json"), Value("old"));
	EXPECT_FALSE(Files::exists("a.json.tmp"));
	// The one report is from the first write; a failed one tells nobody.
	EXPECT_EQ(told.size(), 1u);
	SafeJson::fault_write_share = -1;
	EXPECT_FALSE(SafeJson::write("no folder/a.json", 1));
}

TEST_F(SafeJsonTest, BrokenFilesAreSetAsideOnce) {
	Files::write_whole("a.json", "{");
	EXPECT_EQ(SafeJson::read("a.json", 7), Value(7));
	EXPECT_TRUE(log.heard("SAVE_BROKEN a.json"));
	EXPECT_EQ(*Files::read("a.json.broken"), "{");
	// The file was moved away by the first read, so this one finds none and gives the default
	// again.
	EXPECT_EQ(SafeJson::read("a.json", 7), Value(7));

	// A newer broken one takes an older one's place, but never that of a copy that is whole.
	Files::write_whole("a.json", "[");
	SafeJson::read("a.json");
	EXPECT_EQ(*Files::read("a.json.broken"), "[");
	Files::write_whole("a.json.broken", "[1]");
	Files::write_whole("a.json", "}");
	// The whole copy wins: the new broken file is dropped, and a.json is gone either way.
	SafeJson::read("a.json");
	EXPECT_EQ(*Files::read("a.json.broken"), "[1]");
	EXPECT_FALSE(Files::exists("a.json"));
}

// Taking one apart would cost the phone sixty times its size.
TEST_F(SafeJsonTest, ASaveThatNoGameWritesIsSetAsideUnread) {
	Files::write_whole("a.json", "1");
	// Growing the file leaves its first byte a valid "1", so it is the size that gets it refused.
	// The copy set aside keeps that full size.
	std::filesystem::resize_file(Files::user_path("a.json"), 100'000'000);
	EXPECT_EQ(SafeJson::read("a.json", 7), Value(7));
	EXPECT_TRUE(log.heard("SAVE_BROKEN a.json"));
	EXPECT_EQ(Files::size("a.json.broken"), 100'000'000);
	EXPECT_TRUE(SafeJson::write("a.json", 8));
	EXPECT_EQ(SafeJson::read("a.json"), Value(8));
}

TEST_F(SafeJsonTest, WhatCouldNotBeReadAgainIsNotWritten) {
	SafeJson::write("a.json", 1);
	// The text alone is as long as a file may be, and the two quotes around it in JSON take it
	// over the limit.
	const std::string large(Files::LARGEST, 'x');
	EXPECT_FALSE(SafeJson::write("a.json", large) || SafeJson::keep("a.json", large));
	EXPECT_EQ(SafeJson::read("a.json"), Value(1));
}

TEST_F(SafeJsonTest, ASaveThatIsNoObjectIsSetAside) {
	Files::write_whole("a.json", "[]");
	// An empty list is sound JSON and read() would return it, but a save has to be an object.
	EXPECT_TRUE(SafeJson::read_save("a.json").is_nothing());
	EXPECT_EQ(Files::read("a.json.broken"), "[]");
}

// Until there is room, this process goes on as if there were.
TEST_F(SafeJsonTest, WhatAFullDiskRefusedIsReadAndWrittenLater) {
	SafeJson::write("a.json", "old");
	SafeJson::fault_write_share = 0;
	// keep() returns false as the disk took nothing, yet holds the value in memory. Reading,
	// asking whether a file exists, renaming and removing all have to reckon with these held
	// values.
	for (const char* name : {"a.json", "b.json", "c.json"}) EXPECT_FALSE(SafeJson::keep(name, "new"));
	EXPECT_EQ(SafeJson::read("a.json"), Value("new"));
	EXPECT_TRUE(Files::exists("b.json"));
	EXPECT_TRUE(Files::rename("b.json", "d.json") && Files::remove("c.json"));
	EXPECT_FALSE(SafeJson::write_owed());
	SafeJson::fault_write_share = -1;
	EXPECT_TRUE(SafeJson::write_owed());
	Files::set_user_folder(Files::user_folder());
	EXPECT_EQ(SafeJson::read("a.json"), Value("new"));
	// The debts were paid under the names as changed meanwhile: b.json arrives as d.json, and the
	// removed c.json doesn't come back.
	EXPECT_EQ(Files::list(""), (std::vector<std::string>{"a.json", "d.json", "logs"}));
}

TEST_F(SafeJsonTest, AnEmptyFileStaysAndAnyKindOfValueIsRead) {
	Files::write_whole("a.json", "");
	EXPECT_EQ(SafeJson::read("a.json", 7), Value(7));
	EXPECT_TRUE(Files::exists("a.json"));
	Files::write_whole("a.json", "[1, 2]");
	EXPECT_EQ(SafeJson::read("a.json").list().size(), 2u);
}

TEST_F(SafeJsonTest, ASaveThatCantBeOpenedIsNeverWrittenOver) {
	// A folder of that name can't be opened as a file, whoever asks.
	Files::make_folder("album.json");
	EXPECT_EQ(SafeJson::read("album.json", "new player"), Value("new player"));
	EXPECT_TRUE(log.heard("SAVE_UNREADABLE album.json: playing on without it, and it stays as it is"));
	EXPECT_FALSE(SafeJson::write("album.json", "new player"));
}

TEST_F(SafeJsonTest, WritesOfWorkersAreHeardOnTheMainLoop) {
	std::thread::id heard_on;
	SafeJson::wrote.connect(owner, [&](const std::string&) { heard_on = std::this_thread::get_id(); });
	std::thread([] { SafeJson::write("a.json", 1); }).join();
	// The default id stands for no thread. The worker has finished its write by now, but the
	// report waits until the main loop runs its calls.
	EXPECT_EQ(heard_on, std::thread::id());
	run_main_calls();
	EXPECT_EQ(heard_on, std::this_thread::get_id());
}
