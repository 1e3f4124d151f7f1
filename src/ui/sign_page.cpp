#include "src/ui/sign_page.h"

#include "src/ui/home_art.h"
#include "src/ui/home_button.h"
#include "src/ui/safe_area.h"

static constexpr double SIDE = 48, TITLE_PX = 78;
static constexpr double GLOW = 24;  // room that the keys' light takes beside them
static const Sides ROOM(GLOW, GLOW / 2, GLOW, GLOW / 2);

SignPage::SignPage(const std::string& title, double title_width, double gap) : Column(26 - GLOW / 2, "Content") {
	const SafeArea::Insets margins = SafeArea::page_insets(90, 60);
	fill({SIDE - GLOW, margins.top, SIDE - GLOW, std::max(margins.bottom, HomeButton::reserve())});
	make<MarginBox>(Sides(GLOW, 0, GLOW, 0)).add(HomeArt::sign_title(title, TITLE_PX, title_width));
	scroll_ = &make<Scroll>(Scroll::DOWN, "List");
	scroll_->set_share(1);
	list_ = &scroll_->make<MarginBox>(ROOM).make<Column>(gap, "Column");
}

SignPage& SignPage::renew(Node& page, const Ref<SignPage>& before, const std::string& title, double title_width, double gap) {
	if (before) {
		before->set_visible(false);
		before->free();
	}
	return page.make<SignPage>(title, title_width, gap);
}

MarginBox& SignPage::add_foot() { return make<MarginBox>(ROOM); }
