/*
 * Tests a download that can be broken off and taken up again, against a scripted server. Each
 * fetch runs one download to its end and gives the reason it stopped, where an empty text is
 * success. The tests then look at the two files it may leave: p.apk, which appears on success, and
 * p.apk.part, which holds the bytes to go on from. Both outlast a fetch, so one fetch can set the
 * scene for the next.
 */
#include "src/online/updates/apk_download.h"

#include "engine/base/files.h"
#include "engine/base/hash.h"
#include "tests/support/scripted_server.h"
#include "tests/support/small_disk.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

namespace {

const std::string PACKAGE = [] {
	std::string bytes;
	// The bytes are the same on each run yet vary along the package, so a piece put in at the
	// wrong offset fails the hash check.
	for (int i = 0; i < 200000; ++i) bytes += static_cast<char>(hash32(i));
	return bytes;
}();
const std::string HALF = PACKAGE.substr(0, 100000);

class ApkDownloadTest : public testing::Test {
protected:
	UserFolder folder;
	ScriptedServer server;
	std::string sha = sha256_hex(PACKAGE);

	// Answers as a good server does, by range too.
	ApkDownloadTest() {
		server.on_call("GET /p", [](const ScriptedServer::Request& request) {
			const std::string range = request.header("Range");
			if (range.empty()) return ScriptedServer::Reply{.body = PACKAGE};
			// Skips the six characters of "bytes=": from "bytes=100000-" stoul reads 100000 and
			// stops at the dash.
			const size_t from = std::stoul(range.substr(6));
			return ScriptedServer::Reply{.status = 206, .headers = {{"Content-Range", "bytes " + std::to_string(from) + "-199999/200000"}},
			                             .body = PACKAGE.substr(from)};
		});
	}
	std::string fetch(const std::string& path, int64_t size = std::ssize(PACKAGE)) {
		ApkDownload download(server.url(path), "p.apk", size, sha);
		download.local_ok = true;
		// silence is well under the 3 for which the silent row hangs, so that row ends as stalled.
		download.limits = {.connect = 2, .answer = 2, .silence = 0.3};
		download.start();
		return download.finish().reason;
	}
	std::string part() { return Files::read("p.apk.part").value_or("none"); }
};

}  // namespace

TEST_F(ApkDownloadTest, GoesOnWhereItStopped) {
	Files::write_whole("p.apk.part", HALF);
	EXPECT_EQ(fetch("/p"), "");
	EXPECT_EQ(server.requests().back().header("Range"), "bytes=100000-");
	EXPECT_TRUE(Files::read("p.apk") == PACKAGE);
	EXPECT_FALSE(Files::exists("p.apk.part"));

	Files::rename("p.apk", "p.apk.part");
	EXPECT_EQ(fetch("/p"), "");
	// The count covers both fetches, so the second one sent nothing.
	EXPECT_EQ(server.requests().size(), 1u) << "a whole one is only checked";
}

TEST_F(ApkDownloadTest, KeepsWhatIsGoodAndThrowsAwayWhatIsNot) {
	const std::string damaged = std::string(1000, 'x') + PACKAGE.substr(1000);
	const ScriptedServer::Reply whole{.body = PACKAGE};
	struct Row {
		const char* what;
		ScriptedServer::Reply reply;
		const char* reason;
		std::string left;  // of the part
		// none is what part() gives for a missing file; here it means that the download starts
		// without a part.
		std::string before = "none";
	};
	for (const Row& row : {
			 Row{"cut off", {.body = PACKAGE, .send = 100000}, "short", HALF},
			 {"silent", {.body = PACKAGE, .send = 100000, .then_hang = 3}, "stalled", HALF},
			 {"damaged", {.body = damaged}, "bad_hash", "none"},
			 {"too long", {.body = PACKAGE + "more"}, "too_big", "none"},
			 {"range refused", {.status = 416}, "http 416", "none", HALF},
			 {"range ignored", whole, "", "none", HALF},
			 {"gone", {.status = 404}, "http 404", HALF, HALF},
			 {"to an open place", {.status = 302, .headers = {{"Location", "http://cdn.example.org/p"}}}, "http 302", HALF, HALF},
			 {"in circles", {.status = 307, .headers = {{"Location", "/odd"}}}, "http 307", "none"},
			 {"away and here again", {.status = 301, .headers = {{"Location", "/p"}}}, "", "none"},
			 {"another range", {.status = 206, .headers = {{"Content-Range", "bytes 5-199999/200000"}}, .body = PACKAGE}, "http 206", "none", HALF},
			 {"hangs up", {.status = 0}, "network", HALF, HALF},
		 }) {
		Files::remove("p.apk");
		Files::remove("p.apk.part");
		if (row.before != "none") Files::write_whole("p.apk.part", row.before);
		// Replaces the answer of the row before. The row in circles points back to /odd itself,
		// while the one after it leads to /p and succeeds.
		server.on("GET /odd", row.reply);
		EXPECT_EQ(fetch("/odd"), row.reason) << row.what;
		EXPECT_TRUE(part() == row.left) << row.what << ": " << part().size();
		EXPECT_EQ(Files::exists("p.apk"), std::string(row.reason).empty()) << row.what;
	}
	EXPECT_EQ(fetch("/p", 0), "bad_size");
	sha = "short";
	EXPECT_EQ(fetch("/p"), "bad_size");
}

TEST_F(ApkDownloadTest, AFullDiskLosesNothing) {
	{
		// The disk takes exactly half the package and has room again when the block ends, so the
		// second fetch asks from byte 100000.
		SmallDisk full(HALF.size());
		EXPECT_EQ(fetch("/p"), "disk");
	}
	EXPECT_TRUE(part() == HALF);
	EXPECT_EQ(fetch("/p"), "");
	EXPECT_EQ(server.requests().back().header("Range"), "bytes=100000-");
}

TEST_F(ApkDownloadTest, StopsAtOnce) {
	server.on("GET /slow", {.body = PACKAGE, .wait = 5});
	ApkDownload download(server.url("/slow"), "p.apk", std::ssize(PACKAGE), sha);
	download.start();
	download.stop();
	EXPECT_EQ(download.finish().reason, "stopped");
}
