#include "src/pusher/looks/cards.h"

#include "engine/base/random.h"
#include "engine/canvas/canvas.h"
#include "src/ui/ui_kit.h"

namespace {

using UiKit::GOLD;
constexpr Color COIN_EDGE{0.62, 0.42, 0.1}, COIN_LIGHT{1.0, 0.95, 0.7};

// A card that is drawn in shares of its width and height, from its top left corner.
class Card {
public:
	Canvas& canvas;
	double w, h;

	Card(Canvas& canvas, const Rect& rect, double shape, uint64_t seed = 0)
		: canvas(canvas), w(std::min(rect.size.x - 8.0, rect.size.y * shape)), h(rect.size.y - 6.0), dice_(seed),
		  corner_(rect.position.x + (rect.size.x - w) / 2, rect.position.y + 3) {}

	Vec2 at(double x, double y) const { return corner_ + Vec2(x * w, y * h); }
	Rect area(double x0, double y0, double x1, double y1) const { return {at(x0, y0), Vec2((x1 - x0) * w, (y1 - y0) * h)}; }

	// Bands join without a gap.
	void band(double x0, double y0, double x1, double y1, const Color& color) {
		canvas.set_soft_edges(false);
		canvas.rect(area(x0, y0, x1, y1), color);
		canvas.set_soft_edges(true);
	}
	// Round like a post or a tube: lit along its middle.
	void post(double x0, double y0, double x1, double y1, const Color& color) {
		const Canvas::Stop ROUND[] = {{0, color.darkened(0.28)}, {0.35, color.lightened(0.1)}, {1, color.darkened(0.35)}};
		canvas.gradient(area(x0, y0, x1, y1), ROUND, {0, 0}, {1, 0});
	}
	// Lit from above.
	void slope(double x0, double y0, double x1, double y1, const Color& top, const Color& foot) {
		canvas.gradient(area(x0, y0, x1, y1), top, foot);
	}
	void dot(double x, double y, double radius, const Color& color) { canvas.circle(at(x, y), radius * w, color); }
	// A lit tube; its light falls on what is above and below.
	void neon(double x0, double y0, double x1, double y1, const Color& color) {
		const double reach = 3 * (y1 - y0);
		canvas.gradient(area(x0, y0 - reach, x1, y0), color.with_alpha(0), color.with_alpha(0.4));
		canvas.gradient(area(x0, y1, x1, y1 + reach), color.with_alpha(0.4), color.with_alpha(0));
		band(x0, y0, x1, y1, color.lightened(0.25));
	}
	// What stands behind glass: dark at its back, with two gleams across.
	void behind_glass(double x0, double y0, double x1, double y1) {
		canvas.gradient(area(x0, y0, x1, lerp(y0, y1, 0.4)), BLACK.with_alpha(0.45), CLEAR);
		for (auto [from, width] : {std::pair(0.1, 0.13), {0.28, 0.05}}) {
			const double left = lerp(x0, x1, from), right = left + width, slant = 0.16;
			const Vec2 gleam[] = {at(left + slant, y0), at(right + slant, y0), at(right, y1), at(left, y1)};
			canvas.polygon(gleam, WHITE.with_alpha(0.09));
		}
	}

	void bulb(double x, double y, double radius, bool lit, const Color& color) {
		if (lit) dot(x, y, radius * 1.9, color.with_alpha(0.22));
		dot(x, y, radius, lit ? color.lightened(0.25) : color.darkened(0.35));
	}
	// Every other one is lit.
	void bulbs(double y, int count, double from, double to, double radius, bool odd, const Color& color) {
		for (int i = 0; i < count; ++i) bulb(from + (to - from) * i / (count - 1), y, radius, (i % 2 == 0) != odd, color);
	}

	// Lying flat, seen from above the front.
	void coin(double x, double y, double size, double lift = 0) {
		const Vec2 middle = at(x, y) - Vec2(0, lift), radii(w * size, w * size * 0.42);
		canvas.ellipse(middle + Vec2(0, radii.y * 0.85), radii * 1.05, BLACK.with_alpha(0.3));
		canvas.ellipse(middle + Vec2(0, radii.y / 2), radii, COIN_EDGE);
		canvas.ellipse(middle, radii, GOLD);
		canvas.ellipse(middle, radii * 0.74, lerp(GOLD, COIN_EDGE, 0.35));
		canvas.ellipse(middle + Vec2(0, radii.y * 0.06), radii * 0.66, lerp(GOLD, COIN_LIGHT, 0.3));
	}
	void stack(double x, double y, double size, int high) {
		for (int layer = 0; layer < high; ++layer) coin(x, y, size, w * size * 0.38 * layer);
	}
	// In a row on a shelf or in a tray, dim at the back.
	void flat_coin(double x, double y, double dim = 0) {
		const Vec2 middle = at(x, y), radii(w * 0.06, w * 0.022);
		canvas.ellipse(middle + Vec2(0, w * 0.01), radii, COIN_EDGE.darkened(dim));
		canvas.ellipse(middle, radii, GOLD.darkened(dim));
	}

	// In the middle of a sign, as large as its width and height let it be.
	void title(const std::string& text, double y, double width, double height, const Color& color, const Color& shadow) {
		const double size = std::min(w * width / UiKit::display().width(text, 1), h * height);
		TextStyle style{.size = size, .color = shadow};
		const Vec2 middle = at(0.5, y) + Vec2(0, 0.36 * size);
		canvas.text(text, middle + Vec2(0, size * 0.07), style, Across::CENTER);
		style.color = color;
		canvas.text(text, middle, style, Across::CENTER);
	}

	struct Block {
		double left, top;
	};
	void skyline(std::initializer_list<Block> blocks, double width, double right, double foot, const Color& color) {
		for (const Block& block : blocks) band(block.left, block.top, std::min(block.left + width, right), foot, color);
	}

	bool chance(double share) { return dice_.real() < share; }
	double jitter(double most) { return dice_.real(-most, most); }

	void finish(const Rect& rect, bool playable) {
		if (!playable) canvas.rect(rect, Color(0.035, 0.03, 0.09, 0.45));
	}

private:
	Random dice_;
	Vec2 corner_;
};

// Wedges of light from a point below, as far as the edges of the picture.
void sun_rays(Card& card, const Rect& picture, const Vec2& from, const Color& color) {
	auto edge = [&](double angle) {
		const Vec2 way(std::cos(angle), std::sin(angle));
		const double up = way.y < -1e-6 ? (picture.position.y - from.y) / way.y : 1e9;
		const double aside = way.x > 0 ? picture.end().x - from.x : picture.position.x - from.x;
		return from + way * std::min(up, std::abs(way.x) > 1e-6 ? aside / way.x : 1e9);
	};
	for (int ray = 0; ray < 7; ++ray) {
		const Vec2 first = edge(PI + PI * ray / 7), last = edge(PI + PI * ray / 7 + PI / 14);
		std::vector<Vec2> wedge = {from, first, last};
		// Past a corner of the picture.
		if (first.y > picture.position.y + 0.1 && last.y <= picture.position.y + 0.1) wedge.insert(wedge.begin() + 2, picture.position);
		if (first.y <= picture.position.y + 0.1 && last.y > picture.position.y + 0.1)
			wedge.insert(wedge.begin() + 2, {picture.end().x, picture.position.y});
		card.canvas.polygon(wedge, color);
	}
}

}  // namespace

void Cards::draw(Canvas& canvas, const Rect& rect, Id machine, bool playable) {
	if (MachineLook* look = MachineLook::of(machine)) look->draw_card(canvas, rect, playable);
	else draw_plain(canvas, rect, UNKNOWN, playable);
}

Color Cards::color_of(Id machine) {
	const MachineLook* known = MachineLook::of(machine);
	const PlainLook look = known ? known->plain_look() : UNKNOWN;
	return look.body.luminance() >= 0.18 ? look.body : look.accent;
}

void Cards::draw_plain(Canvas& canvas, const Rect& rect, const PlainLook& look, bool playable) {
	Card card(canvas, rect, 0.62);
	card.band(0, 0, 1, 0.2, look.body);
	const Rect sign = card.area(0, 0, 1, 0.2);
	canvas.rect(sign.grown(-0.07 * card.w), playable ? look.glow : look.dark);
	card.slope(0.04, 0.2, 0.96, 1, look.body.lightened(0.04), look.body.darkened(0.12));

	const Rect glass = card.area(0.14, 0.25, 0.86, 0.67);
	canvas.rect(glass, look.dark);
	canvas.rect({glass.position, Vec2(glass.size.x, glass.size.y * 0.3)}, lerp(look.dark, look.body, 0.4));
	const Color coin = playable ? GOLD : Color(0.5, 0.5, 0.52);
	const double r = glass.size.x * 0.09;
	for (int row = 0; row < 3; ++row)
		for (int i = 0, count = 5 - row; i < count; ++i) {
			const Vec2 middle(glass.center().x + (i - (count - 1) / 2.0) * 2.1 * r, glass.end().y - r - 6 - row * 0.9 * r);
			canvas.circle(middle, r, coin.darkened(0.25));
			canvas.circle(middle - Vec2(0, 0.15 * r), r, coin);
		}
	canvas.outline(glass, look.light, 4);
	card.band(0.2, 0.71, 0.8, 0.78, look.dark);
	card.band(0.04, 0.95, 0.96, 1, look.dark.darkened(0.3));
	card.finish(rect, playable);
}

void Cards::draw_ruvod_evezur(Canvas& canvas, const Rect& rect, const Palette& p, bool playable) {
	Card card(canvas, rect, 0.5, 7);
	card.slope(0, 0, 1, 0.165, p.body_dark, p.body_dark.darkened(0.2));
	card.slope(0.05, 0.022, 0.95, 0.143, p.title_glow.darkened(0.05), p.title_glow.darkened(0.3));
	card.title(p.title, 0.083, 0.78, 0.07, p.panel, p.body_dark);
	for (bool foot : {false, true}) card.bulbs(foot ? 0.154 : 0.011, 9, 0.06, 0.94, 0.022, foot, p.bulb);

	// Back wall: a sunrise over the town.
	card.slope(0.1, 0.2, 0.9, 0.38, p.body.darkened(0.1), p.body.lightened(0.08));
	sun_rays(card, card.area(0.1, 0.2, 0.9, 0.38), card.at(0.5, 0.39), lerp(p.body_dark, p.body, 0.35));
	card.skyline({{0.1, 0.33}, {0.18, 0.3}, {0.27, 0.34}, {0.36, 0.28}, {0.47, 0.31}, {0.56, 0.27}, {0.66, 0.32}, {0.74, 0.29}, {0.83, 0.33}},
	             0.085, 0.9, 0.38, p.body_dark.darkened(0.45));
	card.band(0.2, 0.235, 0.215, 0.3, p.body_dark.darkened(0.45));
	card.bulb(0.2075, 0.232, 0.016, true, p.trim);

	// The shelf: the pusher's top with its coins, and its face.
	card.band(0.1, 0.38, 0.9, 0.395, p.steel.darkened(0.45));
	card.band(0.1, 0.38, 0.9, 0.383, p.steel);
	card.slope(0.1, 0.395, 0.9, 0.425, Color(0.36, 0.37, 0.42), Color(0.22, 0.23, 0.27));
	card.band(0.1, 0.425, 0.9, 0.455, p.body_dark);
	card.neon(0.1, 0.437, 0.9, 0.443, p.accent_a);
	for (int i = 0; i < 9; ++i) {
		const double x = 0.16 + 0.085 * i + card.jitter(0.01);
		card.flat_coin(x, 0.414 + card.jitter(0.006));
	}

	card.slope(0.1, 0.455, 0.9, 0.7, lerp(p.bed, p.accent_a, 0.15), p.bed.darkened(0.15));
	for (int row = 0; row < 8; ++row)
		for (int i = 0, count = 5 + row % 2; i < count; ++i) {
			if (card.chance(0.1)) continue;
			const double x = 0.2 + 0.6 * i / (count - 1) + card.jitter(0.02), y = 0.468 + 0.03 * row + card.jitter(0.005);
			int high = 1;
			if (row > 1 && card.chance(0.6)) ++high;
			if (row > 4 && card.chance(0.4)) ++high;
			card.stack(x, y, 0.06 + 0.006 * row, high);
		}
	card.behind_glass(0.1, 0.455, 0.9, 0.7);
	for (double x : {0.1, 0.9}) card.band(x - 0.012, 0.38, x + 0.012, 0.7, p.panel.with_alpha(0.55));

	for (double x : {0.0, 0.9}) card.post(x, 0.165, x + 0.1, 0.94, p.body);
	card.slope(0, 0.165, 1, 0.191, p.panel, p.panel.darkened(0.12));
	card.neon(0.1, 0.191, 0.9, 0.197, p.accent_a);
	card.slope(0, 0.7, 1, 0.725, p.panel, p.panel.darkened(0.15));
	card.band(0.08, 0.7, 0.92, 0.71, p.trim);
	card.slope(0.1, 0.725, 0.9, 0.8, Color(0.05, 0.035, 0.07), Color(0.14, 0.1, 0.15));
	for (int i = 0; i < 5; ++i) card.flat_coin(0.22 + 0.14 * i, 0.775 + card.jitter(0.01), 0.15);

	card.slope(0, 0.8, 1, 0.94, p.body, p.body.darkened(0.25));
	card.band(0, 0.808, 1, 0.82, p.steel);
	card.band(0.08, 0.84, 0.92, 0.925, p.body_dark);
	for (int i = 0; i < 4; ++i) card.band(0.12 + 0.2 * i, 0.855, 0.2 + 0.2 * i, 0.91, p.trim.darkened(i % 2 == 0 ? 0.2 : 0.3));
	card.slope(-0.01, 0.94, 1.01, 1, p.steel.darkened(0.45), p.steel.darkened(0.7));
	card.finish(rect, playable);
}

void Cards::draw_tower(Canvas& canvas, const Rect& rect, const Palette& p, bool playable) {
	Card card(canvas, rect, 0.5, 11);
	const Color copper = p.trim, cream(p.panel.r * 0.93, p.panel.g * 0.93, p.panel.b * 0.93);

	// The crown: two shoulders and a higher middle with the name.
	for (double x : {0.0, 0.8}) {
		card.slope(x, 0.06, x + 0.2, 0.165, p.body.lightened(0.06), p.body);
		card.band(x, 0.055, x + 0.2, 0.065, copper);
	}
	card.band(0.05, 0.095, 0.15, 0.105, p.accent_b);
	card.band(0.85, 0.088, 0.95, 0.097, p.accent_b);
	card.band(0.85, 0.11, 0.95, 0.119, p.accent_b);
	card.slope(0.17, 0, 0.83, 0.165, p.body.lightened(0.1), p.body);
	card.post(0.165, 0, 0.19, 0.165, copper);
	card.post(0.81, 0, 0.835, 0.165, copper);
	card.band(0.22, 0.022, 0.78, 0.14, p.body_dark.darkened(0.3));
	const Color lit = lerp(p.title_glow, p.bulb, 0.3);
	card.title(p.title, 0.057, 0.48, 0.045, lit, p.body_dark);
	card.title("TOWER", 0.108, 0.3, 0.045, lit, p.body_dark);
	card.bulbs(0.011, 7, 0.24, 0.76, 0.02, false, p.bulb);
	card.bulbs(0.072, 3, 0.03, 0.17, 0.016, false, p.bulb);
	card.bulbs(0.072, 3, 0.83, 0.97, 0.016, true, p.bulb);

	// Back wall: the town at night.
	card.slope(0.14, 0.19, 0.86, 0.29, p.body_dark.darkened(0.2), p.body_dark.lightened(0.1));
	constexpr Card::Block HOUSES[] = {{0.15, 0.25}, {0.24, 0.22}, {0.33, 0.26}, {0.43, 0.21}, {0.53, 0.24}, {0.63, 0.22}, {0.72, 0.25}};
	for (const Card::Block& house : HOUSES) {
		card.band(house.left, house.top, std::min(house.left + 0.09, 0.86), 0.29, p.body_dark.darkened(0.5));
		for (int k = 0; k < 3; ++k)
			if (const double x = house.left + 0.02 + 0.025 * k; card.chance(0.6)) card.band(x, house.top + 0.012, x + 0.012, house.top + 0.02, copper);
	}
	card.band(0.14, 0.29, 0.86, 0.302, p.body_dark);

	auto pusher = [&](double top, double foot, double rail, const Color& stripe) {
		card.slope(0.14, top, 0.86, foot, p.steel.darkened(0.4), p.steel.darkened(0.6));
		card.band(0.14, top, 0.86, top + 0.004, p.steel);
		card.band(0.18, rail, 0.82, rail + 0.0045, stripe);
	};
	pusher(0.302, 0.33, 0.318, p.accent_a);
	for (int i = 0; i < 7; ++i) card.coin(0.2 + 0.1 * i + card.jitter(0.01), 0.299, 0.05);

	// A row of coins over the whole width; some are missing.
	auto row_of = [&](int row, double y, double size, double missing, bool stacks) {
		for (int i = 0, count = 5 + row % 2; i < count; ++i) {
			if (card.chance(missing)) continue;
			const double x = 0.22 + 0.56 * i / (count - 1) + card.jitter(0.02);
			int high = 1;
			if (stacks && row > 1 && card.chance(0.6)) ++high;
			if (stacks && row > 3 && card.chance(0.4)) ++high;
			card.stack(x, y, size, high);
		}
	};
	card.slope(0.14, 0.33, 0.86, 0.43, p.bed.lightened(0.08), p.bed);
	for (int row = 0; row < 3; ++row) row_of(row, 0.35 + 0.03 * row, 0.05 + 0.004 * row, 0.12, false);
	card.neon(0.14, 0.418, 0.86, 0.424, p.accent_b);
	card.band(0.14, 0.424, 0.86, 0.43, p.body_dark);
	card.band(0.14, 0.43, 0.86, 0.442, copper);
	card.band(0.14, 0.442, 0.86, 0.485, p.body_dark);
	card.neon(0.2, 0.453, 0.8, 0.458, p.accent_a);
	pusher(0.485, 0.515, 0.502, p.accent_b);
	for (int i = 0; i < 6; ++i) card.coin(0.22 + 0.11 * i + card.jitter(0.01), 0.478, 0.055);
	card.slope(0.14, 0.515, 0.86, 0.7, lerp(p.bed, p.bed_print, 0.6), p.bed);
	for (int row = 0; row < 6; ++row) row_of(row, 0.53 + 0.03 * row, 0.058 + 0.006 * row, 0.1, true);
	card.behind_glass(0.14, 0.515, 0.86, 0.7);
	for (double x : {0.14, 0.86}) card.band(x - 0.01, 0.19, x + 0.01, 0.7, p.panel.with_alpha(0.5));

	// The two towers with their lamps.
	for (double x : {0.0, 0.86}) {
		card.post(x, 0.165, x + 0.14, 0.52, p.body);
		card.band(x + 0.02, 0.165, x + 0.12, 0.2, p.body_dark);
		card.band(x, 0.235, x + 0.14, 0.243, copper);
		card.slope(x + 0.015, 0.25, x + 0.125, 0.5, cream, cream.darkened(0.15));
		for (auto [y, lamp] : {std::pair(0.27, p.bulb), {0.345, p.accent_b}, {0.42, p.bulb}}) {
			card.band(x + 0.035, y, x + 0.105, y + 0.055, copper.darkened(0.15));
			card.slope(x + 0.047, y + 0.006, x + 0.093, y + 0.049, lamp.lightened(0.3), lamp);
		}
		card.post(x, 0.52, x + 0.14, 0.94, p.body);
		card.band(x, 0.52, x + 0.14, 0.535, cream);
	}
	card.band(0.14, 0.165, 0.86, 0.19, p.panel);
	card.neon(0.2, 0.184, 0.8, 0.19, p.bulb);

	card.band(0, 0.7, 1, 0.725, copper);
	card.band(0.12, 0.7, 0.88, 0.712, p.accent_a);
	card.band(0.1, 0.725, 0.9, 0.8, Color(0.05, 0.05, 0.1));
	for (int i = 0; i < 5; ++i) card.flat_coin(0.22 + 0.14 * i, 0.775 + card.jitter(0.01), 0.15);
	card.slope(0, 0.8, 1, 0.94, p.body, p.body.darkened(0.3));
	card.band(0, 0.808, 1, 0.82, p.steel);
	card.band(0.08, 0.84, 0.92, 0.925, p.body_dark);
	card.skyline({{0.1, 0.89}, {0.18, 0.87}, {0.27, 0.9}, {0.36, 0.86}, {0.47, 0.88}, {0.58, 0.87}, {0.68, 0.89}, {0.78, 0.88}}, 0.09, 0.9, 0.925,
	             p.body_dark.darkened(0.5));
	card.slope(-0.01, 0.94, 1.01, 1, p.steel.darkened(0.45), p.steel.darkened(0.7));
	card.finish(rect, playable);
}

void Cards::draw_pegs(Canvas& canvas, const Rect& rect, const Palette& p, bool playable) {
	Card card(canvas, rect, 0.5, 11);
	const Color brass(0.86, 0.66, 0.32), board(0.03, 0.06, 0.14), lit(1.0, 0.62, 0.12);

	// The board with its pegs; the even rows have three, the odd ones two between brass wedges.
	card.slope(0.1, 0.15, 0.9, 0.42, board.lightened(0.06), board);
	card.neon(0.1, 0.15, 0.9, 0.156, p.bulb);
	for (int row = 0; row < 6; ++row) {
		const double y = 0.18 + 0.044 * row;
		const bool even = row % 2 == 0;
		for (int side : {-1, 1}) {
			const double wall = 0.5 + side * 0.4;
			const Vec2 wedge[] = {card.at(wall, y - 0.022), card.at(wall - side * 0.07, y), card.at(wall, y + 0.022)};
			if (!even) canvas.polygon(wedge, brass.darkened(0.15));
		}
		for (double x : even ? std::vector{0.26, 0.5, 0.74} : std::vector{0.38, 0.62}) {
			const bool glows = (row == 2 && x == 0.26) || (row == 4 && x == 0.5);
			if (glows) card.dot(x, y, 0.04, lit.with_alpha(0.35));
			card.dot(x, y, 0.018, glows ? lit : brass);
			card.dot(x - 0.005, y - 0.0025, 0.007, (glows ? lit : brass).lightened(0.55));
		}
	}
	card.slope(0.555, 0.2, 0.585, 0.262, GOLD.with_alpha(0), GOLD.with_alpha(0.4));
	card.dot(0.57, 0.265, 0.034, COIN_EDGE);
	card.dot(0.57, 0.263, 0.032, GOLD);
	card.dot(0.57, 0.263, 0.02, lerp(GOLD, COIN_LIGHT, 0.4));
	canvas.outline(card.area(0.1, 0.15, 0.9, 0.42), p.panel.darkened(0.2), 3);

	card.slope(0.1, 0.42, 0.9, 0.475, p.steel.darkened(0.35), p.steel.darkened(0.65));
	card.neon(0.1, 0.46, 0.9, 0.466, p.accent_a);
	for (int i = 0; i < 8; ++i) card.flat_coin(0.18 + 0.091 * i + card.jitter(0.01), 0.432 + card.jitter(0.004));
	card.slope(0.1, 0.475, 0.9, 0.7, lerp(p.bed, p.accent_a, 0.18), p.bed);
	for (int row = 0; row < 7; ++row)
		for (int i = 0, count = 5 + row % 2; i < count; ++i) {
			if (card.chance(0.12)) continue;
			const double x = 0.2 + 0.6 * i / (count - 1) + card.jitter(0.02);
			card.stack(x, 0.492 + 0.031 * row, 0.058 + 0.006 * row, row > 2 && card.chance(0.5) ? 2 : 1);
		}
	card.behind_glass(0.1, 0.475, 0.9, 0.7);
	for (double x : {0.1, 0.9}) card.band(x - 0.012, 0.42, x + 0.012, 0.7, p.panel.with_alpha(0.55));

	for (double x : {0.0, 0.9}) card.post(x, 0.15, x + 0.1, 0.94, p.body);
	card.slope(0.02, 0.035, 0.98, 0.15, p.body_dark.lightened(0.06), p.body_dark);
	card.slope(0.06, 0.052, 0.94, 0.132, p.body, p.body.darkened(0.3));
	card.title(p.title, 0.092, 0.78, 0.06, lerp(p.title_glow, p.panel, 0.25), p.body_dark);
	card.bulbs(0.043, 9, 0.07, 0.93, 0.02, false, p.bulb);
	card.bulbs(0.142, 9, 0.07, 0.93, 0.02, true, p.bulb);
	card.band(0, 0.7, 1, 0.722, p.trim);
	card.slope(0, 0.722, 1, 0.94, p.body, p.body.darkened(0.3));
	card.band(0.1, 0.735, 0.9, 0.8, Color(0.06, 0.06, 0.1));
	for (int i = 0; i < 5; ++i) card.flat_coin(0.22 + 0.14 * i, 0.772 + card.jitter(0.01), 0.15);
	card.band(0.08, 0.82, 0.92, 0.925, p.panel);
	for (int i = 0; i < 5; ++i) card.dot(0.2 + 0.15 * i, 0.845, 0.018, p.body);
	for (auto [y, color] : {std::pair(0.873, p.body), {0.9, p.trim}}) {
		std::vector<Vec2> wave;
		for (int i = 0; i <= 40; ++i) wave.push_back(card.at(0.13 + 0.74 * i / 40, y + 0.008 * std::sin(i * TAU / 10)));
		canvas.polyline(wave, color, card.w * 0.014);
	}
	card.slope(-0.01, 0.94, 1.01, 0.99, Color(0.45, 0.46, 0.5), Color(0.25, 0.25, 0.28));
	card.finish(rect, playable);
}
