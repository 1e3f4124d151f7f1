#pragma once

#include "art/paint/diorama.h"

// What comes over the coin pushers, piece by piece. Each is painted by a function of its name in a file of its name:
// surprises/ceiling_tile/tile.webp by `tile` in tile.cpp.
namespace Pieces {
// As the player sees things on the table: from above, by the light of the arcade. Put it around the origin; `tall` is
// how much of the scene the picture shows from top to bottom, `above` from how many degrees one looks down on it.
struct Look {
	int width, height;
	double tall = 2.6;
	double above = 36;
	int samples = 96;
};
Picture photo(Diorama& scene, const Look& how);

Picture cup();
Picture blower();
Picture leaf();
Picture bag();
Picture tile();
Picture pig();
Picture shards();
Picture espresso();
Picture drowsy();
Picture awake();
Picture ball();
Picture puff();
Picture mouth();
Picture cube();
Picture level();
Picture elbow();
Picture finger();
Picture bucket();
Picture kernel();
Picture sparkle();
Picture ufo();
Picture cat();
Picture pigeon();
Picture feather();
Picture mouse();
Picture paw();
Picture fly();
Picture hands();
Picture face();
Picture bulb();
Picture mirror_ball();
Picture mop();
Picture duck();
Picture balloon();
Picture scraps();
Picture popper();
Picture confetti();
Picture ghost();
Picture ticket();
Picture bubble();
Picture splat();
Picture snail();
Picture flag();

// One of several popped kernels, about 1.2 wide, and what butter does to it.
FormRef popcorn(int which);
void butter(Stuff& stuff, const Vec3& at);
}  // namespace Pieces
