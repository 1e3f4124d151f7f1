#pragma once

#include "src/looks/kit.h"
#include "src/pusher/rules/table.h"

class Canvas;
class MachineLayout;

// The words and colours that a machine's cabinet is made of.
struct Palette {
	std::string title, tagline, small_print;
	std::string rules = "NO TILTING  ·  NO BANGING\nNO HARD FEELINGS";  // on the left counter
	Color body, body_dark;     // lacquer
	Color panel;               // cream panels, and the lines on the bed
	Color bed, bed_print;
	Color steel, trim;
	Color wood{0.93, 0.8, 0.68};       // tints the counter tops
	Color branded{0.15, 0.075, 0.03};  // letters on them
	Color accent_a, accent_b;  // neon on the left and on the right
	Color bulb, title_glow;
};

// A machine as it is seen from afar: the cabinet next door, or a plain card.
struct PlainLook {
	std::string name;
	Color body, dark, light, accent, glow;
};

// How one machine looks; found by the machine's id, since rules know nothing of looks. What stands
// around the table is its child "Decor", what rides on a pusher is that body's child "Decor". They are
// built anew only when the glass walls end elsewhere, which upgrades bring about.
class MachineLook {
public:
	virtual ~MachineLook() = default;
	static MachineLook* of(Id machine);  // null: it has none
	static const std::vector<MachineLook*>& all();
	static MachineLook& played();

	virtual const Palette& palette() const = 0;
	// Of the table's own bodies, by the name that the machine gives them; null for another's.
	virtual MaterialRef material(Id part) = 0;
	virtual PlainLook plain_look() const = 0;
	// What a camera should keep in view.
	virtual std::vector<Vec3> frame_points() const;
	// The machine on top of a neighbouring cabinet's body; see Neighbours for the room there is.
	virtual void build_neighbour(Spatial& root, Kit& kit, Id group) = 0;
	virtual void draw_card(Canvas& canvas, const Rect& rect, bool playable);

	// Once, when the table's parts stand.
	void dress(Table& table);
	// A throw-away copy under an empty node: all that is built or compiled for it is there afterwards.
	void warm(Spatial& parent, const MachineLayout& machine);

protected:
	// Hides or rounds the plain boxes that the cabinet replaces.
	virtual void dress_parts(Table& table) = 0;
	// `pushers`: where to hang what rides on each of them.
	virtual void build(Spatial& parent, const std::vector<Spatial*>& pushers, double wall_end) = 0;
	// Samples of the table's own bodies, and empty nodes where its pushers would be.
	virtual std::vector<Spatial*> warm_parts(Spatial& parent, const MachineLayout& machine) = 0;

	static void hide_boxes(Node& body);
	// Gives a body's plain boxes rounded edges.
	static void round_edges(Node* body);
	static Spatial& add_place(Spatial& parent, const Vec3& at);
	static void add_sample(Spatial& parent, const MeshRef& mesh, const MaterialRef& material, const Vec3& at);

private:
	void rebuild(Table& table);
};
