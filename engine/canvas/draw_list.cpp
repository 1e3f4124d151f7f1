#include "engine/canvas/draw_list.h"

void DrawList::clear() {
	vertices.clear();
	indices.clear();
	batches.clear();
}
