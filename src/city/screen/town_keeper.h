#pragma once

#include "engine/base/workers.h"
#include "src/city/rules/city_save.h"

// Keeps the town's file while a town is open. It writes beside the main loop, one state after the other: a town is kept
// at each day's close and after every order, and no frame waits for the disk.
class TownKeeper {
public:
	explicit TownKeeper(std::string path) : save(std::move(path)) {}
	~TownKeeper() { wait(); }
	TownKeeper(const TownKeeper&) = delete;

	CitySave save;
	// This town is the one in the file. A visited one isn't, nor one that is over: then only oddities are written.
	bool owns = false;

	void keep(const CityWorld& town);
	void keep_now(const CityWorld& town);  // nobody knows whether there is another frame
	bool find(std::string_view oddity);    // true when it is new
	int64_t bury(CityWorld& town);         // what it leaves the next one
	void wait() { writing_.wait(); }       // until the file says it all

private:
	Workers::Task writing_;
	void write();
};
