// The dig's music from the yard down to the plug, as it is heard: how loud each mood is, how far its
// level swings, how bright it is, and whether anything clicks. Arguments: seconds, and a WAV file to listen to.

#include "engine/base/clock.h"
#include "engine/sound/sound.h"
#include "engine/tree/tree.h"
#include "src/dig/game/dig_game.h"
#include "src/dig/sound/dig_music.h"
#include "tools/given.h"

#include <cstdio>
#include <cstdlib>

// What one ear hears of a stretch of time.
struct Stretch {
	double power = 0, peak = 0, turns = 0, bend = 0;
	int count = 0;
	double level() const { return 10 * std::log10(power / count + 1e-12); }
};

int main(int count, char** arguments) {
	const int seconds = given(count, arguments, 1, 120);
	Clock::take();
	Tree tree;
	DigGame& game = tree.root().make<DigGame>();
	game.set_ticks(false);
	DigMusic& music = tree.root().make<DigMusic>();
	music.attach(game);
	Sound::Capture ear;
	std::vector<int> moods;
	for (int frame = 0; frame < seconds * 60; ++frame) {
		const double part = DigMoods::COUNT * (frame / 60.0 / seconds);  // the yard, twelve strata, the plug
		game.state = part < 1 ? DigGame::TOPSIDE : DigGame::DRIVE;
		game.pos = Vec2(15.5, DigData::FLOOR_ROW * (part - 1) / DigData::LAYERS);
		if (part >= DigData::LAYERS + 1) game.plug_pulled();
		if (frame % 60 == 0) Workers::settle(10);
		moods.push_back(music.mood_now());
		Clock::advance(1.0 / 60);
		tree.step(1.0 / 60);
		Sound::step(1.0 / 60);
	}
	if (count > 2) ear.save(arguments[2]);

	constexpr int PART = 24000, FRAME = 48000 / 60;  // samples of each ear in half a second, and in a frame
	std::map<int, std::vector<Stretch>> heard;
	const std::vector<int16_t>& samples = ear.samples();
	double before = 0, earlier = 0;
	for (size_t i = 0; i < samples.size(); i += 2) {
		const double now = samples[i] / 32767.0;
		std::vector<Stretch>& parts = heard[moods[std::min(i / 2 / FRAME, moods.size() - 1)]];
		if (parts.empty() || parts.back().count == PART) parts.emplace_back();
		Stretch& part = parts.back();
		part.power += now * now;
		part.peak = std::max(part.peak, std::abs(now));
		part.turns += now * before < 0;
		part.bend = std::max(part.bend, std::abs(now - 2 * before + earlier));
		++part.count;
		earlier = std::exchange(before, now);
	}
	std::printf("%-14s %8s %8s %8s %8s %8s %10s\n", "", "quietest", "level", "loudest", "peak", "Hz about", "bend");
	for (auto& [mood, parts] : heard) {
		Stretch all;
		double least = 0, most = -100;
		for (const Stretch& part : parts) {
			all = {all.power + part.power, std::max(all.peak, part.peak), all.turns + part.turns, std::max(all.bend, part.bend), all.count + part.count};
			if (part.count < PART) continue;
			least = std::min(least, part.level());
			most = std::max(most, part.level());
		}
		std::printf("%-14s %8.1f %8.1f %8.1f %8.3f %8.0f %10.5f\n", std::string(DigMoods::all()[mood].name).c_str(), least, all.level(), most, all.peak,
		            all.turns * 24000 / all.count, all.bend);
	}
}
