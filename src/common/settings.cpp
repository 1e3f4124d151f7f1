/*
 * Keeps three on/off switches in one copy for the whole process, filled from the file at the first
 * question and again after `forget`. Each setter loads first, so that changing one switch doesn't
 * write defaults over the other two, and then saves all three. The sound and music setters also
 * pass the change on to the buses.
 */
#include "src/common/settings.h"

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/sound/buses.h"
#include "src/common/safe_json.h"

namespace {

struct Switches {
	bool loaded = false;
	bool sound = true, music = true, vibration = true;
};
Switches switches;
std::string path = Settings::PATH;

// Only a real false counts: a number such as 0 leaves the switch on.
bool off(const Map& file, const char* key) { return file.get(key).is(Value::FLAG) && !file.get(key).flag(); }

// Read without `SafeJson`: a broken settings file stays where it is until the next change.
const Switches& loaded() {
	if (switches.loaded) return switches;
	// Marked as loaded before the file is read, so a broken file gives the defaults once instead
	// of being read again at each question.
	switches = {.loaded = true};
	std::optional<std::string> text = path.empty() ? std::nullopt : SafeJson::read_bytes(path);
	std::optional<Value> parsed = text ? Json::parse(*text) : std::nullopt;
	if (!parsed || !parsed->is(Value::MAP)) return switches;
	switches.sound = !off(parsed->map(), "sound");
	switches.music = !off(parsed->map(), "music");
	switches.vibration = !off(parsed->map(), "vibration");
	return switches;
}

void save() {
	SafeJson::keep(path, Map{{"sound", switches.sound}, {"vibration", switches.vibration}, {"music", switches.music}});
}

void change(bool Switches::*which, bool on) {
	loaded();
	switches.*which = on;
}

}  // namespace

bool Settings::sound() { return loaded().sound; }
bool Settings::music() { return loaded().music; }
bool Settings::vibration() { return loaded().vibration; }

void Settings::set_sound(bool on) {
	change(&Switches::sound, on);
	apply();
	save();
}

void Settings::set_music(bool on) {
	change(&Switches::music, on);
	apply();
	save();
}

void Settings::set_vibration(bool on) {
	change(&Switches::vibration, on);
	save();
}

void Settings::apply() {
	Buses::master().set_muted(!sound());
	// Makes "Music" where it is missing; the next line uses the bus without a null check.
	set_up_master_bus();
	Buses::find("Music")->set_muted(!music());
}

void Settings::set_up_master_bus() {
	for (const char* name : {"Sfx", "Music"})
		if (!Buses::find(name)) Buses::append(name).send_to("Master");
	// One effect on the master bus counts as done, so repeated calls don't stack a second echo.
	if (MasterEffects::count() > 0) return;
	MasterEffects::add(Reverb{.room = 0.3, .damping = 0.6, .spread = 0.8, .dry = 1.0, .wet = 0.09});
	MasterEffects::add(HardLimiter{});
}

void Settings::use_file(const std::string& file) {
	path = file;
	forget();
}

void Settings::forget() { switches.loaded = false; }
