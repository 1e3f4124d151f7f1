#pragma once

#include <atomic>
#include <cstdint>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Files by short names: what the player owns lies in the user data folder, what came with the
// app under its assets ("assets/ui/bungee.ttf"). Absolute paths pass as they are.
namespace Files {
// Made when it is missing. Before the first call it is the platform's place for app data. What this process knew of
// files is forgotten, as if it had just started.
void set_user_folder(const std::string& path);
const std::string& user_folder();
std::string user_path(std::string_view name);
// One process at a time may own the user folder, until it ends in whatever way or turns to another
// folder. False when somebody else does.
bool claim_user_folder();

// Where the build put the pictures, shaders, typefaces and meshes.
void set_asset_folder(const std::string& path);
std::string asset_path(std::string_view name);
bool has_asset(std::string_view name);
std::optional<std::string> read_asset(std::string_view name);

bool exists(std::string_view name);  // true as well when nobody can tell
int64_t size(std::string_view name);  // -1 when there is none
// A file that is there may fail to open for a moment: no rights, no free handles. Whoever took it for
// missing would soon write a new player's save over it, so from then on `write_whole` refuses that
// name, until the file was read after all or is gone. A pipe or a device in a file's place counts as none.
enum class Reading { MISSING, FAILED, TOO_LARGE, DONE };
Reading read(std::string_view name, std::string& bytes);
bool unreadable(std::string_view name);  // it failed when it was last read
inline constexpr int64_t LARGEST = 8 << 20;  // many times what the app ever writes; more is never read into memory
// Where all that is not done is one.
std::optional<std::string> read(std::string_view name);
// A file that the disk has no room for. Until it is written or removed, this process finds it as if it were there.
void owe(std::string_view name, std::string bytes);
bool owes(std::string_view name);
std::map<std::string, std::string> owed();  // all of them, by path
// Writes beside, brings it to the disk, then takes the old one's place: whoever dies in
// between leaves the old file or the new one, whole. False when any of it fails, when what reached
// the disk has another length than `expected` (-1: that of the bytes), or when an old file can't be read.
bool write_whole(std::string_view name, std::string_view bytes, int64_t expected = -1);
bool append(std::string_view name, std::string_view bytes);
bool remove(std::string_view name);
bool rename(std::string_view from, std::string_view to);  // over an existing one too
bool copy(std::string_view from, std::string_view to);
bool make_folder(std::string_view name);
std::vector<std::string> list(std::string_view folder);  // names, sorted
// This name while nothing has it, else the first free one of "save-2.json", "save-3.json" ...
std::string free_name(std::string_view name);
// Any text, a service's id say, as the name of one file or folder that can't lead elsewhere and isn't too long for
// any disk. Other texts have other names.
std::string safe_name(std::string_view text);

// For tests: files that were written, moved or removed. After so many the disk stays as it is, as if the process had died.
inline std::atomic<int64_t> changes = 0, most_changes = std::numeric_limits<int64_t>::max();
}  // namespace Files
