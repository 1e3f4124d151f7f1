#pragma once

#include "engine/canvas/item.h"

// Stands in what hides a part of the page wholly: the 3D picture is left out there. Only worth it for large panels.
class PageCover : public CanvasItem {
public:
	explicit PageCover(const Rect& hidden);  // in its parent's pixels
	~PageCover() override;
	// On the page: those that hide something now.
	static std::vector<Rect> all(const Tree* tree);

private:
	const Rect hidden_;

	bool hides() const;
};
