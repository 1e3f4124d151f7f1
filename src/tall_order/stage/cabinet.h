#pragma once

#include "src/looks/surface.h"
#include "src/tall_order/stage/cabinet_plan.h"

// The stacking cabinet without its prize: body, well, sign, deck and all lamps. What moves or shines is handed out, for
// whoever drives it.
class TallOrderCabinet : public Spatial {
public:
	TallOrderCabinet();

	// Bulbs, light strips and lit panels. They read what they do together from shaders/tall_order/show.glsl.
	std::vector<MaterialRef> lamps;
	MaterialRef board;         // behind the well; it mirrors the tower
	MaterialRef button_glow;
	Ref<Spatial> button;       // STACK, 0 at rest and down along its own y

	// The neon lines at the cash-out row and the top row, and their light on what is near.
	void shine(double minor, double top);

private:
	const MaterialRef minor_line_, top_line_;

	MaterialRef lamp(const char* shader, const Surface::Inputs& inputs);
	void build_body();
	void light_well();
	void close_well();
	void print_sides();
	void print_scale();
	void build_sign();
	void add_bulbs(Spatial& sign);
	void add_button();
};
