#pragma once

#include "engine/base/value.h"

#include <functional>
#include <string>

// Where a game keeps what was on its table while the player is away. A file that is missing, damaged or of another
// kind reads as nothing. So does one that can't be opened now, but that one waits: see SafeJson::remove_held. Without a
// path nothing is kept.
class ResumeFile {
public:
	ResumeFile() = default;
	// Plain JSON.
	explicit ResumeFile(std::string path) : path_(std::move(path)) {}
	// Four letters that tell whose it is, the MD5 of the rest, and the rest: every number comes back to the last bit.
	ResumeFile(std::string path, std::string letters) : path_(std::move(path)), letters_(std::move(letters)) {}

	// A game that has a file of its own making.
	struct Own {
		std::function<Value()> read;
		std::function<bool(const Value& game)> write;
		std::function<void()> clear;
	};
	ResumeFile(std::string path, Own own) : path_(std::move(path)), own_(std::make_shared<Own>(std::move(own))) {}

	const std::string& path() const { return path_; }
	Value read() const;
	// Nothing, and an empty record, are not written. False when there is no room.
	bool write(const Value& game) const;
	void clear() const;
	// Gives its room on a full disk to what `write` has to put there. Where that isn't enough, the game is back.
	bool give_room(const std::function<bool()>& write) const;

private:
	std::string path_, letters_;
	std::shared_ptr<const Own> own_;
};
