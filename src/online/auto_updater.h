#pragma once

#include "engine/tree/node.h"

// How far the app is with bringing itself up to date, and the words for it: a child of the tree's
// root, found by Arcade::updater. Whoever changes a field tells `changed`.
class AutoUpdater : public Node {
public:
	AutoUpdater() : Node("AutoUpdater") {}

	// SOURCE and STORE never update by themselves.
	enum State { SOURCE, STORE, CHECKING, UP_TO_DATE, DOWNLOADING, READY, WAITING_TAP, INSTALLING, FAILED };
	State state = CHECKING;
	std::string target_name;    // of the build that it fetches
	int64_t target_code = 0;    // 0: none
	int download_percent = -1;  // -1: no figure yet
	bool staged = false;        // the package is with the phone's installer,
	bool silent = false;        // which needs no tap for it
	std::string failure, news;
	Signal<> changed;

	bool offers_install() const { return (state == READY && staged) || state == WAITING_TAP; }
	std::string target_label() const;
	std::string short_status() const;
	std::string status_text() const;
	// A line for the player, once.
	std::string take_news() { return std::exchange(news, ""); }

	// False when there is nothing to install.
	virtual bool install_now() { return false; }

	// The feed of a test on this machine; mostly empty.
	static std::string stand_in_feed();
};
