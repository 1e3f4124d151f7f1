#include "src/bench/figures.h"

#include "src/bench/bench_request.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using std::vector;

TEST(BenchRequest, IsReadPieceByPiece) {
	const auto read = [](const char* text) { return BenchRequest::parse(text); };
	EXPECT_THAT(read("base, ;nosky+noglass ,,").parts, ElementsAre("base", "nosky+noglass"));
	EXPECT_EQ(read("all,all").parts.size(), 2 * BenchRequest::PLAN.size());
	EXPECT_EQ(read("").parts, BenchRequest::PLAN);
	for (const char* text : {"seconds=1", "seconds=abc", "seconds="}) EXPECT_EQ(read(text).seconds, 3) << text;

	const BenchRequest keys = read("seconds=20,seed=4,seed=5,machine=tower,rule=big,game=the_dig,boot=pace0+nopace,nofill");
	EXPECT_EQ(keys.parts, BenchRequest::PLAN);
	EXPECT_EQ(std::tuple(keys.seconds, keys.seed, keys.machine, keys.rule, keys.game, keys.boot, keys.nofill),
	          std::tuple(20.0, 5, Id("tower"), Id("big"), "the_dig", "pace0+nopace", true));
}

TEST(BenchFigures, LongFramesAreCountedAndTheOpeningIsJudged) {
	const FrameStats stats = frame_stats({16, 33, 34, 20}, 16.7);
	EXPECT_EQ(std::tuple(stats.worst_ms, stats.over2x), std::tuple(34.0, 1));
	EXPECT_EQ(frame_stats({}, 16.7).worst_ms, 0);

	const vector<double> second(63, 16);
	vector<double> late = {900, 16, 16, 300};
	late.insert(late.end(), second.begin(), second.end());
	vector<double> long_after(400, 16);
	long_after.push_back(1000);
	for (const auto& [frames, worst, steady] : {std::tuple(vector<double>(), 0.0, -1.0), {vector<double>(20, 16), 16.0, -1.0}, {vector<double>(187, 16), 16.0, 0.0},
	                                            {late, 900.0, 1.232}, {long_after, 16.0, 0.0}}) {
		const OpenStats opened = open_stats(frames, 16.7);
		EXPECT_EQ(opened.open_worst_ms, worst);
		EXPECT_DOUBLE_EQ(opened.open_steady_s, steady);
	}
}

TEST(BenchFigures, TheProcessorsTimeIsReadBehindTheName) {
	EXPECT_DOUBLE_EQ(CpuTime::of_stat("7 (a (b) c) R 1 1 1 0 -1 4 5 0 0 0 150 25 0 0 20"), 1.75);
	for (const char* broken : {"", "7 name R 1", "7 (short) R 1 2", "7 (x)"}) EXPECT_EQ(CpuTime::of_stat(broken), -1) << broken;
	EXPECT_GE(CpuTime::now().main, 0);

	CpuUse part, second;
	EXPECT_EQ(part.text(), " proc_cpu=? main_cpu=? rest_cpu=?");
	second.add({1, 1}, {2.5, 1.5}, 1);
	part.add(second);
	EXPECT_EQ(part.text(), " proc_cpu=150% main_cpu=50% rest_cpu=100%");
	part.add({1, -1}, {1.5, -1}, 1);
	EXPECT_EQ(part.text(), " proc_cpu=100% main_cpu=? rest_cpu=?");
}
