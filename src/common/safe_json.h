#pragma once

#include "engine/base/value.h"
#include "engine/tree/signal.h"

#include <optional>

// Writes whole files so that a save is never half there, and reads them without trusting them:
// what doesn't parse is set aside as ".broken" and the game starts from its defaults. Every save,
// resume snapshot, queue and cache goes through here. Usable from any thread. A save that is there but can't be
// opened is never written over: the game plays on without it, and what it would write is lost instead. One that is
// larger than any game's counts as broken, and is never written.
class SafeJson {
public:
	static bool write(const std::string& path, const Value& data, bool tell = true);
	// True when the file now holds exactly these bytes. The empty path stands for "keep nothing".
	static bool write_bytes(const std::string& path, std::string_view bytes, bool tell = true);
	static Value read(const std::string& path, const Value& fallback = {});

	// What the player owns: for want of room it is written later, and until then everybody in this process reads it as
	// if it had been.
	static bool keep(const std::string& path, const Value& data);
	// Once more what there was no room for. True when all of it is on the disk.
	static bool write_owed();
	// An object, or nothing: whatever else stands there is no save, and is set aside.
	static Value read_save(const std::string& path);

	// Nothing when there is no such file, or when it can't be opened; no bytes of one that is too large.
	static std::optional<std::string> read_bytes(const std::string& path);
	// Keeps a file that is of no use as it is as ".broken".
	static void set_aside(const std::string& path);

	// A game in play whose file can't be opened now waits until it can: it isn't removed, and steps aside for another.
	static void remove_held(const std::string& path);
	static void make_way(const std::string& path);

	// The path of every successful write whose caller wants it known. Heard on the main loop.
	static Signal<std::string> wrote;
	// For tests: 0 or more stores only that share of the bytes, as a full disk would.
	static double fault_write_share;
};
