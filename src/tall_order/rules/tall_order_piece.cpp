/*
 * Gives a broken-off part its solid and works out how much of it is still seen.
 */
#include "src/tall_order/rules/tall_order_game.h"

TallOrderPiece::TallOrderPiece(int row, double w, std::vector<Vec2> segments)
	: RigidBody("Piece"), row(row), w(w), segments(std::move(segments)) {
	static const PhysicsMaterialRef MATERIAL = physics_material(0.55, 0.2);
	set_material(MATERIAL);
	set_mass(std::max(0.2, w));
	set_gravity_scale(0.55);
	add_shape(Shape::box({w, TallOrderGame::ROW_H, TallOrderGame::DEPTH}));
	set_smooth(Smooth::ON);
}

// Full size up to age 2.8, half at 3.0, and never below 0.05.
double TallOrderPiece::shown() const { return clamped((TallOrderGame::PIECE_LIFE - age) / FADE, 0.05, 1); }
