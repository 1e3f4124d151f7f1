#pragma once

#include "src/dig/game/dig_game.h"
#include "src/dig/game/hazards/dig_creatures.h"
#include "src/dig/game/hazards/dig_elements.h"
#include "src/dig/game/hazards/dig_gas.h"
#include "src/dig/game/hazards/dig_hollows.h"
#include "src/dig/game/hazards/dig_hull.h"
#include "src/dig/game/hazards/dig_quakes.h"
#include "src/dig/game/hazards/dig_rockfall.h"
#include "src/dig/game/hazards/dig_traps.h"
#include "src/dig/game/rig/dig_finds.h"
#include "src/dig/game/rig/dig_rig.h"
#include "src/dig/game/trade/dig_jobs.h"
#include "src/dig/game/trade/dig_rush.h"

// The pieces of the rules, for those of DigGame's files that call them. Each acts on the mine's state and calls only those
// above it that it is made with; who stands below hears by signals. The counter sees the record alone.
struct DigGame::Pieces {
	DigMine& mine;

	DigRush rush{mine};
	DigJobs jobs{mine, rush};

	DigHull hull{mine};
	DigElements elements{mine, hull, jobs};
	DigRockfall rockfall{mine, hull};
	DigGas gas{mine, hull, rockfall};
	DigQuakes quakes{mine, rockfall};
	DigTraps traps{mine, rockfall};
	DigHollows hollows{mine, rockfall};
	DigCreatures creatures{mine, hull, rockfall};

	DigFinds finds{mine, rockfall, gas, hollows, jobs};
	DigRig rig{mine, hull, finds};
	DigPad pad{mine, rig};
	DigKit kit{mine, finds, rockfall, gas, creatures};

	DigPost post{mine, rush, jobs};
	DigCounter counter{mine, mine, mine.state};
};
