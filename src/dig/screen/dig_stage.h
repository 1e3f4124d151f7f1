#pragma once

#include "src/common/haptics.h"
#include "src/dig/screen/dig_hud.h"
#include "src/dig/sound/dig_sfx.h"
#include "src/dig/view/dig_view.h"

// What the parts of the dig's screen act on: the rules, and all that shows, sounds and is touched.
struct DigStage {
	DigGame& game;
	DigView& view;
	DigSfx& sfx;
	DigHud& hud;
	const bool autoplay;
	std::function<bool()> blocked;  // something lies between the player and the game

	void buzz(std::string_view effect) const {
		if (!autoplay) Haptics::play(effect);
	}
	// Where a point of the world, in tiles, is on the screen.
	Vec2 on_screen(const Vec2& tiles) const { return tiles * DigView::T - view.corner(); }
	bool by_rig(const Vec2& on_screen) const { return glm::length(on_screen - (view.rig_px() - view.corner())) <= DigView::T; }

	// For what should never sound or look twice the same.
	static double any(double from, double to) {
		static Random dice = Random::unforeseen();
		return dice.real(from, to);
	}
	// 0 to 3, for sounds, sparks and shakes.
	static int hardness(int kind, int layer) {
		return kind == DigData::GRANITE ? 3 : kind == DigData::GRAVEL ? 1 : std::min(layer / 3, 3);
	}
};
