/*
 * Reads and writes files below a user data folder and an asset folder. Known keeps two notes by
 * path: files that couldn't be read, which `write_whole` then refuses to replace, and bytes owed
 * to a file, which count as its contents before those on the disk. A successful write or removal
 * clears both. New contents are finished in a file beside the old one, which then takes over its
 * name. Setting another user folder drops the claim and all notes.
 */
#include "engine/base/files.h"

#include "engine/base/hash.h"
#include "engine/base/log.h"
#include "engine/base/random.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <mutex>
#include <set>
#include <utility>

namespace fs = std::filesystem;

namespace {

// A variable that is set but empty counts as unset. Without HOME the folder lies below the current
// one.
std::string platform_folder() {
	if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/quorvale";
	const char* home = std::getenv("HOME");
	return std::string(home ? home : ".") + "/.local/share/quorvale";
}

// Empty until a folder is set; `user_folder` takes that as the sign to choose the platform's.
std::string& user() {
	static std::string folder;
	return folder;
}

std::string& assets() {
	// Beside the program or in a folder above it: a build has one for all its programs.
	static std::string folder = [] {
		std::error_code failed;
		fs::path beside = fs::read_symlink("/proc/self/exe", failed).parent_path();
		// For a program in /a/build/bin this looks for /a/build/bin/assets, /a/build/assets and
		// /a/assets, and stops short of the root. The answer is the folder that contains "assets",
		// not that one itself.
		for (fs::path at = beside; at.has_relative_path(); at = at.parent_path())
			if (fs::exists(at / "assets", failed)) return at.string();
		return beside.string();
	}();
	return folder;
}

std::string within(const std::string& folder, std::string_view name) {
	// A finished path passes unchanged, so the functions here may hand each other results of
	// `user_path`.
	if (name.starts_with('/')) return std::string(name);
	return name.empty() ? folder : folder + "/" + std::string(name);
}

// Whether this failure says that there is no such file; others leave it open.
bool says_missing(int why) { return why == ENOENT || why == ENOTDIR || why == ENAMETOOLONG; }

// An open file that closes itself; `good` tells whether all went well so far. Opening never waits: a pipe in a file's
// place would, for somebody at its other end.
class File {
public:
	// `why_` is declared after `handle_` and so is set after it: errno is still that of the
	// opening. It means something only when the opening failed.
	File(const std::string& path, int how) : handle_(::open(path.c_str(), how | O_CLOEXEC | O_NONBLOCK | O_NOCTTY, 0644)), why_(errno) {
		if (good() && fstat(handle_, &about_) != 0) good_ = false;
	}
	~File() { close(); }
	File(const File&) = delete;

	bool good() const { return handle_ >= 0 && good_; }
	bool missing() const {
		if (handle_ < 0) return says_missing(why_) || why_ == ENXIO;  // that one is a socket
		// A pipe or device in the file's place counts as no file. A folder doesn't: it is there,
		// but reading it fails.
		return good_ && !S_ISREG(about_.st_mode) && !S_ISDIR(about_.st_mode);
	}
	int64_t size() const { return about_.st_size; }
	bool write(std::string_view bytes) {
		while (good() && !bytes.empty()) {
			// The system may take only a part, so the rest is offered again, also after a signal.
			// Any other failure sticks in `good_`, and later steps fail with it.
			ssize_t done = ::write(handle_, bytes.data(), bytes.size());
			if (done > 0) bytes.remove_prefix(static_cast<size_t>(done));
			else if (done == 0 || errno != EINTR) good_ = false;
		}
		return good();
	}
	std::optional<std::string> read() {
		std::string bytes;
		if (!good() || !S_ISREG(about_.st_mode)) return std::nullopt;
		// Only as much as the file held when it was opened: what is added meanwhile is left out,
		// and a file that shrank gives a shorter text. An empty file gives an empty text, not
		// nothing.
		bytes.resize(static_cast<size_t>(size()));
		size_t have = 0;
		while (have < bytes.size()) {
			ssize_t got = ::read(handle_, bytes.data() + have, bytes.size() - have);
			if (got > 0) have += static_cast<size_t>(got);
			else if (got == 0) break;
			else if (errno != EINTR) return std::nullopt;
		}
		bytes.resize(have);
		return bytes;
	}
	// Locked for as long as it is open, unless another process was first. A disk that knows no locks has
	// nobody who could be.
	bool locked_elsewhere() { return good() && flock(handle_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; }
	bool sync() { return good_ = good() && fsync(handle_) == 0; }
	bool close() {
		// The handle is given up before the answer is known, so the destructor can't close it
		// twice. Some disks report a failed write only here.
		if (handle_ >= 0 && ::close(std::exchange(handle_, -1)) != 0) good_ = false;
		return good_;
	}

private:
	int handle_, why_;  // it is not open
	struct stat about_{};  // when it was opened
	bool good_ = true;
};

// What this process knows of files beside what the disk tells, by path. Any thread reads and writes.
class Known {
public:
	void set_unread(const std::string& path, bool unread) {
		std::lock_guard hold(lock_);
		if (unread) unread_.insert(path);
		else unread_.erase(path);
	}
	bool unread(const std::string& path) {
		std::lock_guard hold(lock_);
		return unread_.contains(path);
	}
	void owe(const std::string& path, std::string bytes) {
		std::lock_guard hold(lock_);
		owed_[path] = std::move(bytes);
	}
	std::optional<std::string> owed(const std::string& path) {
		std::lock_guard hold(lock_);
		const auto at = owed_.find(path);
		return at == owed_.end() ? std::nullopt : std::optional(at->second);
	}
	std::map<std::string, std::string> owed() {
		std::lock_guard hold(lock_);
		return owed_;
	}
	void forget(const std::string& path) {
		std::lock_guard hold(lock_);
		unread_.erase(path);
		owed_.erase(path);
	}
	void forget_all() {
		std::lock_guard hold(lock_);
		unread_.clear();
		owed_.clear();
	}

private:
	std::mutex lock_;
	std::set<std::string> unread_;  // they failed to open when they were last read
	std::map<std::string, std::string> owed_;
};
Known& known() {
	static Known all;
	return all;
}

// Holds the user folder open, since the lock on it lasts only as long as the handle.
std::unique_ptr<File>& claim() {
	static std::unique_ptr<File> folder;
	return folder;
}

// A new name is an entry in its folder, and only syncing the folder brings that entry to the disk.
bool sync_folder_of(const std::string& path) {
	return File(fs::path(path).parent_path().string(), O_RDONLY | O_DIRECTORY).sync();
}

// Asking counts, even when the answer is no: with `most_changes` at 2 and a count from 0, the
// first two calls pass. So ask once for each change, just before it.
bool may_change() { return Files::changes++ < Files::most_changes; }

}  // namespace

void Files::set_user_folder(const std::string& path) {
	std::error_code failed;
	// The claim and the notes belong to the old folder.
	claim().reset();
	known().forget_all();
	// Made absolute, so that a later change of the current folder doesn't move it.
	user() = fs::absolute(path, failed).lexically_normal().string();
	fs::create_directories(user(), failed);
	if (failed) Log::error("no user data folder at " + user() + ": " + failed.message());
	Log::keep_in(user() + "/logs");
}

const std::string& Files::user_folder() {
	if (user().empty()) set_user_folder(platform_folder());
	return user();
}

std::string Files::user_path(std::string_view name) { return within(user_folder(), name); }

bool Files::claim_user_folder() {
	// The old handle must go first: such a lock belongs to the opening, not the process, so a
	// second opening would find our own lock in its way.
	claim().reset();
	claim() = std::make_unique<File>(user_folder(), O_RDONLY | O_DIRECTORY);
	return !claim()->locked_elsewhere();
}

void Files::set_asset_folder(const std::string& path) { assets() = path; }
std::string Files::asset_path(std::string_view name) { return within(assets(), name); }
bool Files::has_asset(std::string_view name) { return exists(asset_path(name)); }
std::optional<std::string> Files::read_asset(std::string_view name) { return File(asset_path(name), O_RDONLY).read(); }

bool Files::exists(std::string_view name) {
	struct stat about;
	const std::string path = user_path(name);
	// In doubt the file is there: where a folder may not be searched, say, the answer is yes, and
	// `free_name` looks further.
	return ::stat(path.c_str(), &about) == 0 || !says_missing(errno) || owes(path);
}

int64_t Files::size(std::string_view name) {
	const std::string path = user_path(name);
	// Owed bytes are newer than the disk's, so their length is the one that counts. -1 stands for
	// a size that can't be told.
	if (const auto owed = known().owed(path)) return std::ssize(*owed);
	std::error_code failed;
	auto bytes = fs::file_size(path, failed);
	return failed ? -1 : static_cast<int64_t>(bytes);
}

// `bytes` changes only when the answer is DONE. Owed bytes are handed out without a look at the
// disk.
Files::Reading Files::read(std::string_view name, std::string& bytes) {
	const std::string path = user_path(name);
	if (auto owed = known().owed(path)) {
		bytes = std::move(*owed);
		return Reading::DONE;
	}
	File file(path, O_RDONLY);
	const bool too_large = file.good() && !file.missing() && file.size() > LARGEST;
	std::optional<std::string> found = too_large ? std::nullopt : file.read();
	// Only a file that is there and failed is marked. One that is missing or too large clears an
	// older mark, as does a reading that succeeds.
	known().set_unread(path, !found && !file.missing() && !too_large);
	if (!found) return file.missing() ? Reading::MISSING : too_large ? Reading::TOO_LARGE : Reading::FAILED;
	bytes = std::move(*found);
	return Reading::DONE;
}

bool Files::unreadable(std::string_view name) { return known().unread(user_path(name)); }

void Files::owe(std::string_view name, std::string bytes) { known().owe(user_path(name), std::move(bytes)); }
bool Files::owes(std::string_view name) { return known().owed(user_path(name)).has_value(); }
std::map<std::string, std::string> Files::owed() { return known().owed(); }

std::optional<std::string> Files::read(std::string_view name) {
	std::string bytes;
	if (read(name, bytes) != Reading::DONE) return std::nullopt;
	return bytes;
}

// After an interruption the name leads to the old contents or to the new ones, never to a part. A
// negative `expected` means the length of `bytes`.
bool Files::write_whole(std::string_view name, std::string_view bytes, int64_t expected) {
	static std::mutex one_at_a_time;  // two writers of one name would share the file beside
	std::lock_guard hold(one_at_a_time);
	std::string path = user_path(name), beside = path + ".tmp";
	// What can't be read may still be good, so it isn't replaced. A file that is simply missing is
	// no hindrance.
	if (File old(path, O_RDONLY); known().unread(path) || (!old.good() && !old.missing())) return false;
	::unlink(beside.c_str());  // left by who was interrupted; or a link, and what it leads to is none of ours
	// If a folder is called save.json.tmp, the file beside becomes save.json-2.tmp.
	beside = free_name(beside);  // a folder stays
	// O_EXCL fails where the name has been taken since, even by a link, instead of writing into
	// what is there.
	File file(beside, O_WRONLY | O_CREAT | O_EXCL);
	// The order matters: the bytes must be on the disk before the name moves, or a power cut could
	// leave the name on an empty file. The rename comes last because it replaces the old file in
	// one step.
	if (file.write(bytes) && file.sync() && file.close() &&
	    Files::size(beside) == (expected < 0 ? std::ssize(bytes) : expected) && may_change() &&
	    std::rename(beside.c_str(), path.c_str()) == 0) {
		known().forget(path);
		// By now the new file stands under its name; false means here that the folder wasn't
		// synced.
		return sync_folder_of(path);
	}
	::unlink(beside.c_str());
	return false;
}

bool Files::append(std::string_view name, std::string_view bytes) {
	// Writes to the file itself, without a file beside and without a sync, so an interruption can
	// leave a part of `bytes` at its end. A link under this name is refused.
	File file(user_path(name), O_WRONLY | O_CREAT | O_APPEND | O_NOFOLLOW);
	return file.write(bytes) && file.close();
}

bool Files::remove(std::string_view name) {
	const std::string path = user_path(name);
	// An owed file may never have reached the disk, so a failure there doesn't count against it.
	if ((!may_change() || std::remove(path.c_str()) != 0) && !owes(path)) return false;
	known().forget(path);
	return true;
}

bool Files::rename(std::string_view from, std::string_view to) {
	const std::string source = user_path(from), target = user_path(to);
	// Fetched before the notes are cleared, since the bytes have to move on to the new name.
	std::optional<std::string> owed = known().owed(source);
	if ((!may_change() || std::rename(source.c_str(), target.c_str()) != 0) && !owed) return false;
	for (const std::string& path : {source, target}) known().forget(path);
	if (owed) known().owe(target, std::move(*owed));
	return sync_folder_of(target);
}

bool Files::copy(std::string_view from, std::string_view to) {
	// Takes owed bytes where there are some, and holds the whole file in memory.
	std::optional<std::string> bytes = read(from);
	return bytes && write_whole(to, *bytes);
}

bool Files::make_folder(std::string_view name) {
	std::error_code failed;
	fs::create_directories(user_path(name), failed);
	return !failed;
}

std::vector<std::string> Files::list(std::string_view folder) {
	std::vector<std::string> names;
	std::error_code failed;
	for (fs::directory_iterator at(user_path(folder), failed), end; !failed && at != end; at.increment(failed))
		names.push_back(at->path().filename().string());
	// The disk gives names in no certain order. A failure on the way ends the list early without a
	// word.
	std::sort(names.begin(), names.end());
	return names;
}

std::string Files::free_name(std::string_view name) {
	constexpr int64_t COUNTED = 1000;
	const fs::path wanted(name);
	// "a/save.json" becomes "a/save-2.json" for 2.
	auto numbered = [&](int64_t n) {
		return (wanted.parent_path() / wanted.stem()).string() + "-" + std::to_string(n) + wanted.extension().string();
	};
	std::string free(name);
	// The name is free only at the moment of asking; whoever creates the file must still be ready
	// to find it taken.
	for (int64_t n = 2; exists(free); ++n) {
		free = numbered(n);
		// Where nobody can tell what there is, counting would never end.
		if (n > COUNTED) return numbered(Random::unforeseen().whole(n, std::numeric_limits<int64_t>::max() / 2));
	}
	return free;
}

// Makes one file name out of any text. Different texts can get the same name: "a/b" and "a:b" both
// become "a_b".
std::string Files::safe_name(std::string_view text) {
	constexpr size_t LONGEST = 100, SUM = 16;  // bytes; some disks take no more than 143, and names get endings
	// Nothing at all, "." and ".." can't name a file, and texts of more dots go the same way.
	if (text.find_first_not_of('.') == text.npos) return "_";
	std::string name(text);
	if (name.size() > LONGEST) {
		// 83 bytes of the text, a dash and 16 digits make 100. The digits come from the whole
		// text, so long texts that begin alike stay apart.
		size_t end = LONGEST - SUM - 1;
		while (end > 0 && (name[end] & 0xC0) == 0x80) --end;  // between two characters
		name = name.substr(0, end) + "-" + sha256_hex(text).substr(0, SUM);
	}
	// One byte replaces one byte, so the length holds. The cast matters: as a signed char, the
	// bytes of letters beyond ASCII would be negative and count as control characters.
	for (char& c : name)
		if (static_cast<unsigned char>(c) < ' ' || c == 0x7F || std::string_view("/\\:*?\"<>|").find(c) != std::string_view::npos) c = '_';
	return name;
}
