#pragma once

#include <cstdint>
#include <optional>
#include <string>

class ArcadeClient;

// What this phone's player won in a duel so far, on the disk in case the app dies: the service hears of it every two
// seconds at best. It lies there until the player was told the end, or left. Each coin adds a line, as no frame can wait
// until a file is written whole. The last one may be cut off: it counts with the full stop at its end.
class DuelCount {
public:
	explicit DuelCount(const ArcadeClient& client);  // of its present duel
	void keep(int64_t count) const;
	std::optional<int64_t> kept() const;

	static bool any();  // of whatever duel
	static void forget();

private:
	const std::string whose_;
};
