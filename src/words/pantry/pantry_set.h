#pragma once

#include "engine/tree/spatial.h"

// The pantry without its tenants: lamps, wall, boards and posts.
class PantrySet : public Spatial {
public:
	static constexpr const char* WALL_ART = "assets/words/stage/pantry.webp";
	PantrySet() : Spatial("Set") {}

protected:
	void enter() override;

private:
	void light();
	void hang_wall();
	void saw_planks();
	void raise_posts();
};
