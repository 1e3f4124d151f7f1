/*
 * Shows the town as a stack of sheets and keeps them in step with it. `setup` builds the looks and
 * the sheets, then connects the town's signals, which end in redraws, rings and rising buildings.
 * `frame` works out the light from the time of day and the weather and hands it to the sheets. Pan
 * and zoom change only through `look_at`, which also ends a flight, and `place` turns them into
 * the item's position and scale.
 */
#include "src/city/view/city_view.h"

#include "engine/geometry/screen.h"
#include "src/city/view/effects_sheet.h"
#include "src/city/view/land_sheet.h"
#include "src/city/view/life_sheet.h"
#include "src/city/view/tops_sheet.h"

using D = CityData;

namespace {
constexpr double DUSK = 0.6, DARK = 0.68, DAWN = 0.92;  // shares of the day
constexpr double NIGHTFALL = 15;  // seconds before it, its pictures are fetched
constexpr double SLICE = 2;       // ms of a frame that sending them to the GPU takes
constexpr Color NIGHT(0.36, 0.42, 0.68), CLOUDED(0.74, 0.79, 0.9), LOW_SUN(1.2, 0.95, 0.82), LIGHTNING(1.35, 1.4, 1.5);
}  // namespace

CityView::CityView(std::string name) : CanvasItem(std::move(name)) {}
CityView::~CityView() = default;

void CityView::setup(CityWorld& town) {
	town_ = &town;
	// Comes before the sheets, which take a reference to it; `hear` comes after them, as its
	// handlers use them.
	looks_ = std::make_unique<TownLooks>(town);
	make<BackdropSheet>();
	land_ = &make<LandSheet>(*looks_);
	lamps_ = &make<LampSheet>(*looks_);
	life_ = &make<LifeSheet>(*looks_, clock);
	tops_ = &make<TopsSheet>(*looks_);
	effects_ = &make<EffectsSheet>(*this, *looks_);
	hear();
	look_at_town();
	// Without any time passing, this sets light and lamps before the view is first seen.
	frame(0);
	start(await_night());
}

// Its pictures are large: all at once they would hold up the frame in which the first light goes on.
Flow<> CityView::await_night() {
	while (night_of(clock + time_ + NIGHTFALL) == 0) co_await next_frame();
	while (!Screen::send(*looks_->sprites->nights(), SLICE)) co_await next_frame();
}

void CityView::hear() {
	// The outer call fixes `up`, the inner function is the handler that gets the tile.
	auto ring = [this](bool up) {
		return [this, up](int x, int y) {
			refresh();
			effects_->pop(x, y, up);
			if (up) tops_->rise(x, y);
		};
	};
	town_->laid.connect(*this, [this](int x, int y) { refresh(), tops_->rise(x, y); });
	town_->bought.connect(*this, &CityView::refresh);
	town_->grew.connect(*this, ring(true));
	town_->shrank.connect(*this, ring(false));
	town_->burned.connect(*this, ring(false));
	town_->fire_started.connect(*tops_, &TopsSheet::redraw);
	town_->fire_out.connect(*tops_, &TopsSheet::redraw);
	town_->struck.connect(*this, [this](Id what) {
		if (what == Id("flood")) effects_->flood();
		if (what == Id("storm")) effects_->weather.strike();
	});
}

// Shadows lie on the land, so it changes with what stands there.
void CityView::refresh() {
	// First, so that the sheets do not draw from looks worked out for the town as it was.
	looks_->forget();
	life_->find_roads();
	land_->redraw();
	lamps_->redraw();
	tops_->redraw();
}

void CityView::frame(double delta) {
	if (!town_) return;
	time_ += delta;
	// Compares a count, so several surveys between two frames are taken over once.
	if (surveys_ != town_->surveys) {
		surveys_ = town_->surveys;
		effects_->surveyed();
		tops_->surveyed();
	}
	if (bound_for_) fly(delta);
	effects_->advance(delta);
	tops_->advance(delta);
	const double dark = night();
	const Color day = lerp(WHITE, CLOUDED, effects_->weather.gloom());
	// The sine is 0 by full day and full night and 1 halfway, so the warm light comes only at dusk
	// and dawn.
	const Color evening = lerp(WHITE, LOW_SUN, std::sin(PI * dark));
	const Color light = lerp(lerp(day, NIGHT, dark) * evening, LIGHTNING, 0.7 * effects_->weather.flash());
	land_->set_tint(light);
	lamps_->set_visible(dark > 0.02);
	lamps_->set_alpha(dark);
	life_->advance(delta, dark, light);
	tops_->shine(dark, light);
	effects_->shine(light);
}

// ---- Moving about

void CityView::place() {
	// Keeps the middle of the view within the box around the map's diamond. The position then puts
	// `pan_` exactly on `centre`.
	pan_ = glm::clamp(pan_, Vec2(-D::W * CityMap::HW, 0), Vec2(D::W * CityMap::HW, 2 * D::H * CityMap::HH));
	set_scale(zoom_);
	set_position(centre - pan_ * zoom_);
}

void CityView::drag(const Vec2& by) { look_at(pan_ - by / zoom_, zoom_); }

void CityView::zoom_about(const Vec2& about, double factor) {
	const double to = clamped(zoom_ * factor, ZOOM_MIN, ZOOM_MAX);
	if (to == zoom_) return;
	// The map point under the fingers. The new pan is chosen so that it stays under them, unless
	// `place` has to clamp it. At a zoom limit nothing moves at all.
	const Vec2 held = (about - position()) / zoom_;
	look_at(held - (about - centre) / to, to);
}

void CityView::fly_to(const Vec2& map_point) { bound_for_ = map_point; }

void CityView::fly(double delta) {
	constexpr double NEAR = 1.4, HASTE = 7, THERE = 1;  // a second; pixels
	const Vec2 to = *bound_for_;
	// The share of the way left that this frame covers, whatever the frame rate: about 0.11 at
	// 1/60 s, 0.5 at 0.1 s.
	const double part = 1 - std::exp(-HASTE * delta);
	look_at(lerp(pan_, to, part), lerp(zoom_, std::max(zoom_, NEAR), part));
	// `look_at` has just ended the flight, so it is taken up again until point and zoom are close
	// enough. They only ever come nearer, hence the margins.
	if (glm::distance(pan_, to) > THERE || zoom_ < NEAR - 0.01) bound_for_ = to;
}

void CityView::look_at(const Vec2& map_point, double zoom) {
	bound_for_.reset();
	pan_ = map_point;
	zoom_ = clamped(zoom, ZOOM_MIN, ZOOM_MAX);
	place();
}

void CityView::look_at_town() {
	constexpr double FAR = 0.95, NEAR = 1.35, OPEN_LAND = 0.8;
	const auto built = [&](int i) { return town_->kind[i] != D::GRASS && town_->kind[i] != D::WATER && town_->kind[i] != D::TREES; };
	Vec2 sum(0);
	float left = 1e6, right = -1e6;
	int count = 0;
	for (int i = 0; i < CityTown::TILES; ++i) {
		const Vec2i at = CityTown::tile(i);
		if (!built(i)) continue;
		const Vec2 spot = CityMap::spot(at);
		sum += spot, ++count;
		left = std::min(left, spot.x), right = std::max(right, spot.x);
	}
	if (count == 0) return look_at(CityMap::spot(13, 16), OPEN_LAND);
	// Looks at the mean of all built tiles. Twice `centre.x` is taken as the screen's width: 1080
	// over a town 1000 wide gives a zoom of 1.08.
	look_at(sum / float(count), clamped(2 * centre.x / (right - left + 2 * CityMap::HW), FAR, NEAR));
}

// ---- What is where

Vec2i CityView::tile_at(const Vec2& screen) const { return CityMap::tile_at((screen - position()) / zoom_); }

Vec2i CityView::pick(const Vec2& screen) const {
	const Vec2 point = (screen - position()) / zoom_;
	Vec2i found = tile_at(screen);
	CityMap::back_to_front([&](int x, int y) {
		const CitySprites::Sprite* sprite = looks_->sprite(x, y);
		// Each hit replaces the one before, so the foremost building wins, and see-through pixels
		// let the one behind be picked.
		if (sprite && sprite->solid(point - CityMap::spot(x, y))) found = {x, y};
	});
	return found;
}

std::string CityView::drawn_as(int x, int y) const { return looks_->drawn_as(x, y); }
std::string CityView::painting(int x, int y) const { return looks_->painting(x, y); }
std::string CityView::hood(int x, int y) const { return looks_->hood(x, y); }

TextureRef CityView::picture(std::string_view name) const {
	const CitySprites::Sprite* sprite = looks_->sprites->find(name);
	return sprite ? sprite->day : nullptr;
}

void CityView::show_reach(int x, int y, const Reach& reach) { effects_->show_reach(x, y, reach); }

// ---- Night

double CityView::night_of(double seconds) {
	const double share = floor_mod(seconds, DAY_LEN) / DAY_LEN;
	// Counted from noon: 0 until 180 s, 0.5 at 192, 1 from 204 to 276, and back to 0 at 300.
	return share < DAWN ? smoothstep(DUSK, DARK, share) : 1 - smoothstep(DAWN, 1, share);
}

double CityView::night() const { return night_fixed >= 0 ? std::min(1.0, night_fixed) : night_of(clock + time_); }
int CityView::lights() const { return tops_->lights(); }
