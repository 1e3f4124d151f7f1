#pragma once

#include "engine/canvas/text3d.h"
#include "src/looks/light_show.h"
#include "src/looks/parts.h"
#include "src/pusher/looks/machine_look.h"

// What all pusher cabinets share: their measures, the surfaces made from a machine's colours, letters
// and the plate with the house's rules. Space as in Table.
class TableLook {
public:
	static constexpr double OUTER = 4.9;          // half the cabinet's width
	static constexpr double GUTTER = 4.6;         // half of that between the gutters' outer walls, and of the tray
	static constexpr double FLOOR_Y = -7.0;       // of the room
	static constexpr double TRAY_FRONT_Z = 7.7;
	static constexpr double TRAY_FLOOR_Y = -2.4;
	static constexpr double FACE_Z = TRAY_FRONT_Z + 0.25;  // of the apron below the tray
	static constexpr double SHOULDER_Y = 0.3;     // top of the side bodies
	static constexpr double COUNTER_Y = SHOULDER_Y + 0.09;  // of the counters on them
	static constexpr double HOOD_Y = 4.8;         // underside of the hood over the chute
	static constexpr double MARQUEE_Y = 5.3;
	static constexpr double MARQUEE_HEIGHT = 3.0;
	static constexpr double MARQUEE_TILT = -0.38;  // around x; its top leans back
	static constexpr double MARQUEE_DEPTH = 1.3;
	static constexpr double MARQUEE_Z = -4.3;
	static constexpr double DRIVE_X = 4.46, DRIVE_Y = 0.53, DRIVE_FROM_Z = -4.45, DRIVE_TO_Z = 0.42;  // the pusher's rails
	static constexpr double RULES_FROM_Z = DRIVE_TO_Z + 0.2;  // the house rule's plate lies in front of it
	static constexpr double DRIVE_BACK = 1.15;    // of the blocks on them, behind the pusher's face
	static constexpr double SIGN_RIM = 0.015;
	static inline const Id GROUP = Surface::MACHINE;     // of every surface of the first and the third machine

	static inline Id theme = "arcade";
	static const Palette& palette();              // the first machine's
	// What a camera should keep in view.
	static std::vector<Vec3> frame_points();

	static MaterialRef bed(const Palette& colors, Id group, double half_width, double front_z, double wall_end);
	static MaterialRef pusher();
	static MaterialRef lacquer(const Palette& colors);  // the body's
	static MaterialRef cream(const Palette& colors);
	static MaterialRef chrome(const Palette& colors);
	static MaterialRef counter(const Palette& colors);
	static MaterialRef worn_steel(const Palette& colors);
	static MaterialRef gold(const Palette& colors);  // the palette's trim, polished
	static MaterialRef brass();
	static MaterialRef black();
	static MaterialRef ink(const Palette& colors);

	// Null, or nothing done, where a table has no such thing.
	static LightShow* light_show(const Table& table);
	// A plate with the house's standing rules, lying on a counter; whatever it says, it stays in front of
	// `clear_from_z`.
	static void add_house_rules(Node& decor, const std::string& text, const Color& color, const Vec3& at, double clear_from_z = -1e9);
	// Lights the plate up while a house rule holds.
	static void light_house_rule(Table& table);
};
