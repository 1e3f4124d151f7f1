#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/scroll.h"

// What stands on a page of the arcade floor: a lit sign with the title, and a list that rolls where the page is short.
// Keys glow beyond their edges, and both leave them room for it. Backdrop, shade and HOME are the page's own.
class SignPage : public Column {
public:
	// The title's width and the space between the list's pieces.
	SignPage(const std::string& title, double title_width, double gap);
	// In place of the one before. A key of that one may ask for this, so it stays until the frame is over.
	static SignPage& renew(Node& page, const Ref<SignPage>& before, const std::string& title, double title_width = 760, double gap = 26);

	Scroll& scroll() const { return *scroll_; }
	Column& list() const { return *list_; }
	// Under the list, always in sight.
	MarginBox& add_foot();

private:
	Scroll* scroll_;
	Column* list_;
};
