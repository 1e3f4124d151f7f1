/*
 * Reads and writes whole files and sorts out what goes wrong on the way. Reading tries a locked
 * file again, and moves aside text that doesn't parse. Writing reports failure to its caller, and
 * keep also hands the bytes to Files as owed, which write_owed tries again later.
 */
#include "src/common/safe_json.h"

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/workers.h"

#include <mutex>
#include <thread>

Signal<std::string> SafeJson::wrote;
double SafeJson::fault_write_share = -1.0;

static const std::thread::id main_thread = std::this_thread::get_id();
static constexpr int TRIES = 4;
static constexpr auto BETWEEN_TRIES = std::chrono::milliseconds(5);

// A save may be locked away for a moment: another program looks at it, or there are no file handles left.
std::optional<std::string> SafeJson::read_bytes(const std::string& path) {
	std::string bytes;
	for (int tries = 0; tries < TRIES; ++tries) {
		if (tries) std::this_thread::sleep_for(BETWEEN_TRIES);
		const Files::Reading reading = Files::read(path, bytes);
		if (reading == Files::Reading::DONE) return bytes;
		if (reading == Files::Reading::MISSING) return {};
		// Empty instead of nothing: read then finds the file's size above the limit and sets it
		// aside as broken.
		if (reading == Files::Reading::TOO_LARGE) return "";
	}
	Log::line("SAVE_UNREADABLE " + path + ": playing on without it, and it stays as it is");
	return {};
}

bool SafeJson::write(const std::string& path, const Value& data, bool tell) {
	return write_bytes(path, Json::print(data), tell);
}

bool SafeJson::write_bytes(const std::string& path, std::string_view bytes, bool tell) {
	if (path.empty()) return true;
	if (std::ssize(bytes) > Files::LARGEST) {
		Log::line("SAVE_TOO_LARGE " + path);
		return false;
	}
	std::string_view stored = fault_write_share < 0 ? bytes : bytes.substr(0, to_int(bytes.size() * fault_write_share));
	if (!Files::write_whole(path, stored, bytes.size())) {
		Log::line("SAVE_WRITE_FAILED " + path);
		return false;
	}
	if (!tell) return true;
	if (std::this_thread::get_id() == main_thread) wrote.emit(path);
	else on_main([path] { wrote.emit(path); });
	return true;
}

// A save that is written again must not take a newer one's place.
static std::recursive_mutex one_keeper;

bool SafeJson::keep(const std::string& path, const Value& data) {
	// Recursive, because on the main thread write_bytes tells its listeners while this is held,
	// and one of them may save again.
	std::lock_guard hold(one_keeper);
	std::string bytes = Json::print(data);
	if (write_bytes(path, bytes)) return true;
	// Owed only where waiting can help: a file that can't be opened must not be written over, and
	// data above the limit would fail again.
	if (!Files::unreadable(path) && std::ssize(bytes) <= Files::LARGEST) Files::owe(path, std::move(bytes));
	return false;
}

bool SafeJson::write_owed() {
	if (Files::owed().empty()) return true;
	std::lock_guard hold(one_keeper);
	bool all = true;
	// The write stands before `all`, so that one failure doesn't keep the others from being tried.
	for (const auto& [path, bytes] : Files::owed()) all = write_bytes(path, bytes) && all;
	return all;
}

Value SafeJson::read_save(const std::string& path) {
	Value save = read(path);
	if (save.is_nothing() || save.is(Value::MAP)) return save;
	set_aside(path);
	return {};
}

Value SafeJson::read(const std::string& path, const Value& fallback) {
	if (path.empty()) return fallback;
	const std::string text = read_bytes(path).value_or("");
	// Missing, unreadable and empty files end here and stay untouched.
	if (text.empty() && Files::size(path) <= Files::LARGEST) return fallback;
	if (std::optional<Value> parsed = Json::parse(text)) return *parsed;
	set_aside(path);
	return fallback;
}

// One copy is kept for each file; an older one that is whole is worth more than a new broken one.
void SafeJson::set_aside(const std::string& path) {
	const std::string aside = path + ".broken";
	std::optional<std::string> older = Files::read(aside);
	// With a whole older copy the new broken file is deleted; otherwise it becomes the copy.
	if (older && Json::parse(*older)) Files::remove(path);
	else Files::rename(path, aside);
	Log::line("SAVE_BROKEN " + path);
}

void SafeJson::remove_held(const std::string& path) {
	if (!Files::unreadable(path)) Files::remove(path);
}

void SafeJson::make_way(const std::string& path) {
	if (!Files::unreadable(path)) return;
	const std::string aside = Files::free_name(path);
	if (Files::rename(path, aside)) Log::line("SAVE_SET_ASIDE " + aside);
}
