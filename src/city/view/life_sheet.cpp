/*
 * Moves and draws the cars, boats and ducks of the town. Cars alone are kept from frame to frame:
 * advance has let_drive move them and bring their number toward what the town supports. Boats and
 * ducks are worked out in each draw from time_, the roads and the river's middle. find_roads
 * gathers those roads and that middle, so it must run before the first car is added and again when
 * the map changes.
 */
#include "src/city/view/life_sheet.h"

#include "src/city/view/city_map.h"

using D = CityData;

namespace {

constexpr double SPEED = 0.85;        // of cars, tiles a second
constexpr double KEEPS_RIGHT = 0.15;  // tiles from the middle of the road
constexpr double APPEARS = 0.6;       // seconds
constexpr size_t MOST_CARS = 48;
constexpr int PEOPLE_A_CAR = 30;

constexpr double DUCK = 1.7;
constexpr double BOAT_SPEED = 0.35, BOATS_APART = 23;
constexpr int SWIMMERS_APART = 4;

using glm::fract;

}  // namespace

LifeSheet::LifeSheet(const TownLooks& looks, double time) : CanvasItem("Life"), looks_(looks), time_(time) {
	find_roads();
	for (size_t i = 0; i < MOST_CARS; ++i) let_drive(0.1);  // nobody sees the streets fill
}

void LifeSheet::find_roads() {
	roads_.clear();
	// -1 marks a row without water. Other rows get the mean x of their water tiles: 3, 4 and 5
	// give 4.
	river_.assign(D::H, -1);
	for (int y = 0; y < D::H; ++y) {
		double sum = 0;
		int wide = 0;
		for (int x = 0; x < D::W; ++x) {
			const int kind = looks_.town.kind_at(x, y);
			if (kind == D::ROAD) roads_.emplace_back(x, y);
			if (kind == D::WATER) sum += x, ++wide;
		}
		if (wide) river_[y] = sum / wide;
	}
}

void LifeSheet::advance(double delta, double night, const Color& light) {
	time_ += delta, night_ = night, light_ = light;
	let_drive(delta);
	redraw();
}

void LifeSheet::let_drive(double delta) {
	// While ducks is not zero, cars stand still and do not age; one added meanwhile keeps age 0
	// and so stays unseen.
	if (!looks_.town.ducks) std::erase_if(cars_, [&](Car& car) { return !drive(car, delta); });
	// The number changes by one car a call at most. With 60 road tiles and 900 people, traffic
	// gives min(48, 20, 30) = 20. Even one car takes three road tiles, so pick below never gets an
	// empty list.
	if (cars_.size() > traffic()) cars_.pop_back();
	if (cars_.size() < traffic()) {
		const Vec2i tile = random_.pick(roads_);
		const int from = static_cast<int>(random_.whole(0, 3));
		cars_.push_back({tile, from, way_on(tile, from), "car_" + std::string(1, char('a' + random_.whole(0, 3)))});
	}
}

// ---- Cars

size_t LifeSheet::traffic() const { return std::min({MOST_CARS, roads_.size() / 3, static_cast<size_t>(looks_.town.pop / PEOPLE_A_CAR)}); }

// Where one who came that way drives on: back only where the road ends.
int LifeSheet::way_on(const Vec2i& tile, int from) {
	std::vector<int> ways;
	// Opposite ways must be neighbours in WAYS, 0 with 1 and 2 with 3, for this flip of the lowest
	// bit to turn one round.
	const int back = from ^ 1;
	for (int way = 0; way < 4; ++way) {
		const Vec2i next = tile + CityTown::WAYS[way];
		if (way != back && CityTown::inside(next.x, next.y) && looks_.town.kind_at(next.x, next.y) == D::ROAD) ways.push_back(way);
	}
	return ways.empty() ? back : random_.pick(ways);
}

bool LifeSheet::drive(Car& car, double delta) {
	car.age += delta;
	car.across += SPEED * delta;
	if (car.across >= 1) {
		// The rest is carried over to keep the speed even: 0.99 plus 0.85 * 0.02 is 1.007, so the
		// next tile starts at 0.007.
		car.across -= 1;
		car.tile += CityTown::WAYS[car.to];
		car.from = car.to;
		car.to = way_on(car.tile, car.from);
	}
	return looks_.town.kind_at(car.tile.x, car.tile.y) == D::ROAD && CityTown::inside(car.tile.x, car.tile.y);
}

// A curve from the lane in which it came to that in which it leaves.
Vec2 LifeSheet::Car::at() const {
	const Vec2 in = CityTown::WAYS[from], out = CityTown::WAYS[to];
	auto lane = [](const Vec2& way) { return Vec2(-way.y, way.x) * KEEPS_RIGHT; };
	const Vec2 begin = lane(in) - in * 0.5, end = lane(out) + out * 0.5;
	// The control point of a quadratic curve; in a turn it lies where both lanes cross. In by (1,
	// 0) and out by (0, 1), the car goes from (-0.5, 0.15) toward (-0.15, 0.15) and ends at
	// (-0.15, 0.5). The next tile's curve begins at that same end, so nothing jumps.
	const Vec2 bend = from == to ? lane(in) : from == (to ^ 1) ? in * 0.3 : lane(in) + lane(out);
	return Vec2(tile) + lerp(lerp(begin, bend, across), lerp(bend, end, across), across);
}

void LifeSheet::draw_car(Canvas& canvas, const Car& car, bool lights) const {
	const int heading = car.heading();
	const bool away = heading % 2, mirrored = heading > 1;
	put(canvas, car.look + (away ? "_away" : ""), CityMap::spot(car.at()), mirrored, std::min(1.0, car.age / APPEARS), lights);
}

// ---- The river

Vec2 LifeSheet::on_river(double y) const {
	// Stops short of the last row so that row + 1 still exists. Only this lookup is limited: y
	// itself may run past the map.
	const double at = clamped(y, 0, D::H - 1.001);
	const size_t row = static_cast<size_t>(at);
	return CityMap::spot(lerp(river_[row], river_[row + 1], smoothstep(0, 1, at - row)), y);
}

void LifeSheet::draw_boats(Canvas& canvas, bool lights) const {
	for (int n = 0; n < 2; ++n) {
		// A round is 46 rows, from -1 to 45, and takes about 131 seconds. The boats are half a
		// round apart: at time 0 they are at 8 and 31.
		const double y = floor_mod(BOAT_SPEED * time_ + 9 + n * BOATS_APART, 2 * BOATS_APART) - 1;
		if (y > D::H) continue;
		const double seen = std::min({1.0, 1 + y - 0.3, D::H - 0.8 - y});
		if (seen > 0) put(canvas, n ? "boat_b" : "boat_a", on_river(y) + Vec2(0, std::sin(1.7 * time_ + n)), true, seen, lights);
	}
}

// Ducks that paddle about where they are, with their feet under water.
void LifeSheet::draw_swimmers(Canvas& canvas) const {
	const CitySprites::Sprite *old = looks_.sprites->find("duck_a"), *young = looks_.sprites->find("duck_c");
	if (!old || !young) return;
	for (int row = 2; row < D::H - 1; row += SWIMMERS_APART) {
		const double salt = 2.3 * row, turn = 0.22 * time_ + salt;
		const bool back = std::sin(turn) > 0;
		for (int n = 0; n < 1 + row % 3; ++n) {
			const double late = turn - 0.24 * n;
			const Vec2 at = on_river(row + 0.3 * std::sin(salt)) + Vec2((n ? 34 : 36) * std::cos(late), 9 * std::sin(2 * late) + (row % 2 ? 22 : -18));
			canvas.ellipse(at, Vec2(2, 1) * (n ? 4 : 6) * (1 + 0.15 * std::sin(3 * time_ + n)), light_.with_alpha(0.3));
			(n ? young : old)->draw_afloat(canvas, at + Vec2(0, 0.7 * std::sin(2.6 * time_ + n + salt)), light_, DUCK, back);
		}
	}
}

// ---- The day of the ducks: some stand and quack, some lead their young, all others walk up and down

void LifeSheet::draw_parade(Canvas& canvas, const Vec2i& tile, int n) const {
	const CitySprites::Sprite *walking = looks_.sprites->find("duck_a"), *standing = looks_.sprites->find("duck_b"), *young = looks_.sprites->find("duck_c");
	if (!walking || !standing || !young) return;
	// Tile and n alone decide this, so a duck keeps its part in every frame. Tile (2, 1) with n =
	// 0 gives 13 % 6 = 1, one that leads young.
	const int sort = (5 * tile.x + 3 * tile.y + 7 * n) % 6;
	const bool back = (tile.x + tile.y + n) % 2;
	const double salt = 13 * tile.x + 7 * tile.y + 3.1 * n, way = fract((sort ? 0.25 * time_ : 0) + 0.37 * salt);
	const double along = -0.4 + 0.8 * (back ? 1 - way : way), across = tile.y + 0.25 * std::sin(salt);
	const Vec2 at = CityMap::spot(tile.x + along, across);
	canvas.ellipse(at + Vec2(0, 0.5), {7, 3.5}, BLACK.with_alpha(0.25));
	if (sort == 0) {
		const double quack = 1.5 * std::max(0.0, std::sin(6 * time_ + salt));
		return standing->draw(canvas, standing->day, at - Vec2(0, quack), light_, DUCK * (1 + 0.03 * quack), back);
	}
	walking->draw(canvas, walking->day, at - Vec2(0, 2 * std::abs(std::sin(9 * time_ + salt))), light_, DUCK, back);
	if (sort != 1) return;
	for (int b : {0, 1}) {
		// Ducks going back walk toward smaller x, so their young follow at larger x, 0.16 and 0.32
		// tiles behind.
		const double lag = 0.16 * (b + 1) * (back ? 1 : -1);
		const Vec2 hop(0, 1.4 * std::abs(std::sin(12 * time_ + salt + 1.7 * b)));
		young->draw(canvas, young->day, CityMap::spot(tile.x + along + lag, across) - hop, light_, DUCK, back);
	}
}

// ---- All of it

void LifeSheet::put(Canvas& canvas, std::string_view name, const Vec2& at, bool mirrored, double seen, bool lights) const {
	const CitySprites::Sprite* sprite = looks_.sprites->find(name);
	if (!sprite) return;
	if (!lights) sprite->draw(canvas, sprite->day, at, light_.with_alpha(seen), 1, mirrored);
	else if (sprite->night) sprite->draw(canvas, sprite->night, at, WHITE.with_alpha(seen * night_), 1, mirrored);
}

void LifeSheet::draw(Canvas& canvas) {
	// One dry row is enough to leave out boats and swimmers: its -1 would pull the river's line
	// aside.
	const bool swims = std::ranges::all_of(river_, [](double x) { return x >= 0; });
	if (swims) draw_swimmers(canvas);
	// All day pictures come before all lights, so that no car covers the lights of one drawn
	// earlier.
	for (bool lights : {false, true}) {
		if (lights && night_ <= 0.02) break;
		if (swims) draw_boats(canvas, lights);
		for (const Car& car : cars_) draw_car(canvas, car, lights);
	}
	if (looks_.town.ducks > 0)
		for (const Vec2i& tile : roads_)
			for (int n : {0, 1}) draw_parade(canvas, tile, n);
}
