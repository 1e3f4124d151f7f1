#pragma once

#include "engine/tree/spatial.h"

// A short comic event on a table; a new one is made for every occurrence.
class Surprise : public Object {
public:
	Id id;
	std::string title, toast;  // headline, and one wry sentence

	// What is seen of it, in the table's space; null: nothing.
	virtual std::unique_ptr<Spatial> build_view() { return nullptr; }
};
