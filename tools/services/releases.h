#pragma once

#include "engine/base/fields.h"
#include "tools/services/desk.h"

// The release feed with one package on it. What it promises of the package may be made wrong.
class Releases {
public:
	void serve(Desk& desk);

	// "FILE CODE [NAME]", then any of "sha256 HEX", "size N", "url URL", "notes TEXT" in place of the
	// right ones. Answers what is wrong with it, or nothing.
	std::string publish(std::istream& words);
	void withdraw() { release_ = {}; }

	template <class V>
	void fields(V& v) { v("file", file_), v("release", release_); }

private:
	std::string file_;
	Value release_;  // the manifest; nothing while nothing is published
};
