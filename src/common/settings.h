#pragma once

#include <string>

// The player's three switches, kept in a file of their own, and the audio buses that every sound
// of the app plays on: "Sfx" and "Music" into "Master". A switch is off only when the file says
// so plainly.
namespace Settings {
inline constexpr const char* PATH = "quorvale_settings.json";

bool sound();
bool music();
bool vibration();
void set_sound(bool on);
void set_music(bool on);
void set_vibration(bool on);
// Brings the buses in line with the switches.
void apply();
// Makes the buses and the room's echo where they are missing; sounds call it before they play.
void set_up_master_bus();
// Another file, read at the next question; the empty text never reads or writes one.
void use_file(const std::string& file);
void forget();  // read again at the next question
}  // namespace Settings
