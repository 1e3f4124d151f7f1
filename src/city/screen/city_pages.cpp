#include "src/city/screen/city_pages.h"

#include "engine/tree/tree.h"
#include "engine/ui/touches.h"
#include "src/city/screen/city_stage.h"
#include "src/ui/home_button.h"

using namespace UiKit;

CityPages::CityPages(CityStage& stage, Node& scene, const Room& room)
	: Control("Pages"),
	  shade(make<ColorBox>(GLASS.with_alpha(0.7), "Shade")),
	  hall(make<TownHall>(stage, scene)),
	  landmarks(add(PlanList::landmarks(stage))),
	  civics(add(PlanList::civics(stage))),
	  oddities(make<OddityAlbum>(stage)),
	  neighbours(make<NeighbourList>(stage)),
	  home(add(CityPage::key("HOME", 100, NIGHT, 40))),
	  card(make<CityCard>(stage)),
	  room_(room) {
	fill();
	shade.fill();
	shade.set_visible(false);
	home.set_name("Home");
	home.join(HomeButton::WAY_HOME);
	home.join(Touches::ALWAYS_LIVE);
	for (CityPage* page : std::initializer_list<CityPage*>{&hall, &landmarks, &civics, &oddities, &neighbours})
		page->done.connect(*this, [this] { go_back(); });
	card.done.connect(*this, [this] {
		card.set_visible(false);
		turned();
	});
	hall.oddities.connect(*this, [this, &stage] { stage.feel("tap"), open(oddities); });
	hall.neighbours.connect(*this, [this, &stage] { stage.feel("tap"), open(neighbours); });
	neighbours.grown.connect(*this, [this] { neighbours.stand(room_.least_top, room_.top, room_.foot); });
}

void CityPages::open(CityPage& page) {
	const bool leads_on = open_ == &hall && (&page == &oddities || &page == &neighbours);
	if (card.visible() || (open_ && !leads_on)) return;
	if (open_) close();
	open_ = &page;
	page.refresh();
	page.stand(room_.least_top, room_.top, room_.foot);
	bring(page);
}

void CityPages::close() {
	if (!open_) return;
	CityPage& page = *std::exchange(open_, nullptr);
	page.closing();
	page.set_visible(false);
	turned();
	closed();
}

void CityPages::go_back() {
	const bool from_hall = open_ == &oddities || open_ == &neighbours;
	close();
	if (from_hall) open(hall);
}

void CityPages::tell(const CityCard::Words& words, std::function<void()> then) {
	hall.settle_name();
	card.tell(words, std::move(then));
	bring(card);
}

void CityPages::refresh() {
	if (open_ == &hall) hall.refresh();
}

void CityPages::bring(CityPage& page) {
	page.set_visible(true);
	turned();
	page.tween()->run(ENTERS, [&page](double share) {
		page.set_alpha(std::min(1.0, 2 * share));
		page.set_pivot(page.size() / 2.0f);
		page.set_scale(lerp(0.94, 1.0, share));
	}, Ease::BACK_OUT);
}

void CityPages::turned() {
	shade.set_visible(up());
	if (tree()) tree()->page_turned();
}
