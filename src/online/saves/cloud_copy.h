#pragma once

#include "engine/base/value.h"

// What this phone knows of the copy of its player's saves that the service keeps; stands in a file of its own.
// Moments are in seconds since 1970, 0 for never.
struct CloudCopy {
	std::string owner;        // the player whose copy it is, see ArcadeClient::key_of
	int64_t revision = 0;
	int64_t restored = 0;     // the revision that the player brought back last
	Map remote;               // the copy
	std::string sent;         // its print
	std::string refused;      // the print of one that the service never takes
	int64_t restored_at = 0, saved_at = 0, failed_at = 0;
	std::string failed_why;
	bool restore_waiting = false;  // an older copy was brought back, and waits until no game is open

	template <class V>
	void fields(V& v) {
		v("owner", owner), v("revision", revision), v("restored", restored), v("remote", remote), v("sent", sent), v("refused", refused);
		v("restored_at", restored_at), v("saved_at", saved_at), v("failed_at", failed_at), v("failed_why", failed_why);
		v("restore_waiting", restore_waiting);
	}

	void saved(int64_t at) {
		saved_at = at;
		failed_at = 0;
		failed_why.clear();
	}
	void failed(int64_t at, int status) {
		failed_at = at;
		failed_why = status == 0 ? "no signal" : status >= 500 ? "Fenk had a problem"
		           : status == 400 || status == 413 || status == 422 ? "Fenk would not take it" : "Fenk said no";
	}
};
