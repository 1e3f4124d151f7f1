#pragma once

class Run;

// The scene that a table stands in, as far as machines and looks know it.
class RunHost {
public:
	virtual ~RunHost() = default;
	virtual Run* current_run() = 0;  // null before there is one
};
