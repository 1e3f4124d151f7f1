#include "src/pusher/rules/upgrades.h"

#include <algorithm>

const std::vector<Upgrades::Card> Upgrades::ALL = {
	{"glass", "Council Glass Extension",
	 "Longer glass along the sides. The gutter is losing a ton of business.", true},
	{"widen", "Loading Dock Permit",
	 "Wider drop zone. Coins may now enter by the side door, like hell they would before.", true},
	{"stroke", "Overlong Piston",
	 "The pusher reaches further. Nobody asked it to. Nobody can stop it.", true},
	{"speed", "Double-Shot Pusher",
	 "The pusher moves faster. It had a double espresso and made a bad decision.", true},
	{"big", "Oversized Coins Act",
	 "More of your drops come out BIG: heavy, smug, and worth 5.", false},
	{"rebate", "Gutter Refund Office",
	 "Lost coins sometimes come back, minus the paperwork and a little dignity.", false},
	{"specials", "Prize Committee",
	 "Special coins sooner and more of them. The committee has no oversight, just snacks.", false},
	{"jolt", "Emergency Nudge",
	 "A button that shoves the whole table. More charges each round, because shit happens.", false},
	{"float", "Petty Cash Drawer",
	 "Start every round with extra coins. Nobody audits it. Nobody dares.", false},
	{"zoning", "Zoning Variance",
	 "Every round's quota gets smaller. A bribe, but a tasteful one.", false},
	{"magnet", "Magnet Drop Ordinance",
	 "Your first few drops each round fall dead straight and stay where you aimed. More each level. Physics has appealed.", false},
	{"loan", "Credit Union Loan",
	 "Coins now, bigger every time. The interest is spiritual, the collectors are not.", false},
	{"rain", "Cloud Seeding Program",
	 "Once a round, press the cloud: twelve small coins rain across the whole width. The farmers have complained.", false},
	{"bumpers", "Rubber Bumper Bylaw",
	 "Springy bumpers where the glass ends bounce coins back to the middle. Sponsored by the tire shop.", true},
	{"combo", "Combo Meter Grant",
	 "A spill that goes over within a second of the last one stacks: 2x, then 3x, up to 5x as the grant renews. Accounting is sweating.", false, 4},
	{"lucky", "Lucky Seven Lottery",
	 "Every seventh drop is a special coin, guaranteed. It is not, legally, a lottery.", false, 5},
	{"rush", "Gold Rush Hour",
	 "First ten seconds of every round: the pusher runs double and wins count double. Then everyone goes home.", true},
	{"catcher", "Storm Drain Commission",
	 "A tray under the gutter catches lost coins and tips them back every ten. The commission meets in the tray.", false},
};

const std::vector<Id>& Upgrades::ids() {
	static const std::vector<Id> all = [] {
		std::vector<Id> ids;
		for (const Card& card : ALL) ids.push_back(card.id);
		return ids;
	}();
	return all;
}

const Upgrades::Card& Upgrades::card(Id id) {
	return *std::find_if(ALL.begin(), ALL.end(), [&](const Card& card) { return id == card.id; });
}

bool Upgrades::live(Id id, int level) {
	const Card& card = Upgrades::card(id);
	if (card.until > 0) return level < card.until;
	return !card.bends || level < BENDS_LIVE_UNTIL;
}
