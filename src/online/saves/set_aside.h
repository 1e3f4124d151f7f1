#pragma once

#include "engine/base/value.h"

// Where a player's saves stay whose place something else took: "set_aside/ID" beside them. Nothing there is ever
// written over.
class SetAside {
public:
	SetAside(const std::string& folder, const std::string& player);

	// False when the disk is full, say; true as well when there was no such file.
	bool move(const std::string& name) const;
	bool copy(const std::string& name) const;  // it stays where it is, too
	// The same save is kept once.
	bool write(const std::string& name, const std::string& bytes) const;

	const std::string& path() const { return path_; }

	// Saves that made way for another player's wait for their own, each time in a folder of their own there.
	SetAside until_back() const;
	std::vector<SetAside> waiting() const;  // the latest first
	// Of those: a file goes back to where it was, over what is there; or it stays aside for good.
	void put_back(const std::string& name) const;
	void pass_over(const std::string& name) const;

private:
	std::string folder_, path_;
};
