/*
 * Keeps a list of the living covers, from which the rectangles that hide something on one tree's
 * page are worked out anew at each call.
 */
#include "engine/canvas/page_cover.h"

#include "engine/tree/tree.h"

namespace {
std::vector<const PageCover*> covers;
}

PageCover::PageCover(const Rect& hidden) : CanvasItem("PageCover"), hidden_(hidden) { covers.push_back(this); }

PageCover::~PageCover() { std::erase(covers, this); }

bool PageCover::hides() const {
	// One see-through ancestor is enough to let the picture behind show.
	for (const Node* above = this; above; above = above->parent())
		if (const auto* item = dynamic_cast<const CanvasItem*>(above); item && item->alpha() < 1) return false;
	return visible_in_tree();
}

std::vector<Rect> PageCover::all(const Tree* tree) {
	std::vector<Rect> hidden;
	for (const PageCover* cover : covers) {
		if (cover->tree() != tree || !cover->hides()) continue;
		const Transform2D at = cover->page_placement();
		// A turned or slanted cover is left out, as no upright rectangle describes it.
		if (at.x.y == 0 && at.y.x == 0) hidden.emplace_back(at * cover->hidden_.position, Vec2(at.x.x, at.y.y) * cover->hidden_.size);
	}
	return hidden;
}
