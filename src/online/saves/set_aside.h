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

private:
	const std::string folder_, path_;
};
