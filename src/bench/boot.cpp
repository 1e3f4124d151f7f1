/*
 * Sees to it that the app runs with the start settings a bench asks for. ends() compares the text
 * asked for with the one in effect; if they differ it writes the file for the next start and
 * answers with an exit status. The file carries that text as bench/boot beside the settings, and
 * this is how the next start recognises that they were taken. A file that already holds the text
 * while another is in effect means that a restart did not help, so ends() gives up instead of
 * asking for restarts without end.
 */
#include "src/bench/boot.h"

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "src/bench/figures.h"

namespace {

constexpr const char* FILE_NAME = "bench_boot.cfg";
constexpr const char* IN_EFFECT = "bench/boot";

// A setting by its whole name. Our engine heeds the pacing of frames; it has one way to wait for the display and one
// thread for rules, physics and drawing, so that the others can be asked for and change nothing.
struct Preset {
	std::string name, setting;
	Value value;
	bool heeded = false;
};
const std::vector<Preset> PRESETS = {
	{"default", "", {}, true},
	{"pace0", "display/pacing_mode", 0},
	{"pace1", "display/pacing_mode", 1},
	{"nopace", "display/frame_pacing", false, true},
	{"physthread", "threads/physics_thread", true},
	{"renderthread", "threads/render_thread", 2},
};

// The line break at the end belongs to the comparison: without it a file for "pace0+nopace" would
// pass as one for "pace0".
bool is_written(const std::string& boot) { return Files::read(FILE_NAME).value_or("").starts_with("[bench]\nboot=" + boot + "\n"); }

int refuse(const std::string& boot, const std::string& why) {
	Log::line("QUORVALE_BENCH " + why);
	Log::line("QUORVALE_BENCH_SKIP boot=" + boot);
	return 1;
}

void write(const std::string& boot, const std::vector<const Preset*>& presets) {
	std::string text = "[bench]\nboot=" + boot + "\n";
	std::vector<std::string> set;
	for (const Preset* preset : presets) {
		// "pace0+pace1" names display/pacing_mode twice and writes it once, as pacing_mode=0 below
		// [display].
		if (preset->setting.empty() || std::ranges::count(set, preset->setting)) continue;  // the first one counts
		set.push_back(preset->setting);
		const size_t slash = preset->setting.find('/');
		text += "[" + preset->setting.substr(0, slash) + "]\n" + preset->setting.substr(slash + 1) + "=" + Json::print(preset->value) + "\n";
	}
	Files::write_whole(FILE_NAME, text);
}

void tell_unheeded(const std::string& boot) {
	for (const std::string& name : Text::split(boot, '+'))
		for (const Preset& preset : PRESETS)
			if (preset.name == name && !preset.heeded) Log::line(Text::filled("QUORVALE_BENCH boot=%s changes nothing in this engine", name));
}

}  // namespace

std::optional<int> BenchBoot::ends(const std::string& boot) {
	const std::string running = BuildSettings::get(IN_EFFECT).text("default");
	// Compared as whole text, so "pace0+nopace" and "nopace+pace0" count as different and cost a
	// restart.
	if (running == boot) {
		tell_unheeded(boot);
		return std::nullopt;
	}
	std::vector<const Preset*> presets;
	for (const std::string& name : Text::split(boot, '+')) {
		if (name.empty()) continue;
		const auto preset = std::ranges::find(PRESETS, name, &Preset::name);
		if (preset == PRESETS.end()) {
			std::vector<std::string> known;
			for (const Preset& one : PRESETS) known.push_back(one.name);
			return refuse(boot, Text::filled("unknown boot %s (known: %s)", name, joined(known)));
		}
		// The pointer stays good because PRESETS is never changed.
		presets.push_back(&*preset);
	}
	if (is_written(boot)) {
		// Removed before refusing, so that the next start is free of it and a later request can
		// try anew.
		forget();
		return refuse(boot, Text::filled("boot=%s was written but the engine did not take it (running %s)", boot, running));
	}
	// The default needs no file, only that none is left.
	if (boot == "default") forget();
	else write(boot, presets);
	Log::line(Text::filled("QUORVALE_BENCH_RELAUNCH boot=%s (running %s)", boot, running));
	return 0;
}

void BenchBoot::forget() {
	if (Files::exists(FILE_NAME)) Files::remove(FILE_NAME);
}

std::string BenchBoot::settings() {
	std::vector<std::string> told;
	for (const Preset& preset : PRESETS) {
		if (preset.setting.empty()) continue;
		const Value& value = BuildSettings::get(preset.setting);
		const std::string text = preset.setting.substr(preset.setting.rfind('/') + 1) + ":" + (value.is_nothing() ? "none" : Json::print(value));
		// pace0 and pace1 share one setting, which is told once.
		if (!std::ranges::count(told, text)) told.push_back(text);
	}
	return joined(told, ",");
}
