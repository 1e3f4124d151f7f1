#pragma once

#include "src/picnic/lawn/picnic_field.h"

// The lawn's picture, in sheets from the bottom up. They read the field, its game and its effects, and change nothing.
// The canvas counts pixels from the lawn's corner.
namespace LawnDrawing {

void ground(Canvas& canvas, const PicnicField& field);  // grass and trail
void stains(Canvas& canvas, const PicnicField& field);
void cloth(Canvas& canvas, const PicnicField& field);
int slices_shown(const PicnicField& field);
void cake(Canvas& canvas, const PicnicField& field);
void choice(Canvas& canvas, const PicnicField& field);  // the selected cell, and how far it reaches
void ghost(Canvas& canvas, const PicnicField& field);   // who would stand there
void price(Canvas& canvas, const PicnicField& field);   // whether there are crumbs enough for him
void life(Canvas& canvas, const PicnicField& field);    // towers, bugs, blows
void signs(Canvas& canvas, const PicnicField& field);   // figures, the next wave, the thumb's gauge, "PAUSED"

}  // namespace LawnDrawing
