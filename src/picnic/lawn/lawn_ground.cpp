/*
 * Paints the flat sheets of the lawn: grass and trail, dents and splats, the cloth and the cake.
 * Measures are in cells and become pixels through field.cell, either by multiplying or by a pushed
 * transform. The trail is a single line of cell centres, which band() and soil() follow in ever
 * narrower layers. Where art() has no picture, most sheets fall back on plain shapes.
 */
#include "src/picnic/lawn/lawn_drawing.h"
#include "src/picnic/lawn/picnic_art.h"

#include <array>

using namespace PicnicArt;

// What lies on the lawn and under everybody's feet.
namespace {

std::vector<Vec2> trail_line(double s) {
	std::vector<Vec2> line;
	for (const Vec2i& corner : PicnicGame::TRAIL) line.push_back(PicnicGame::centre(corner) * s);
	return line;
}

// Round at its corners; widths are in cells.
void band(Canvas& canvas, double s, double width, const Color& color) {
	const std::vector<Vec2> line = trail_line(s);
	for (size_t i = 0; i < line.size(); ++i) {
		// The circles fill the gaps that straight pieces leave at a bend, and round off both ends.
		canvas.circle(line[i], width / 2 * s, color);
		if (i) canvas.line(line[i - 1], line[i], color, width * s);
	}
}

void checker(Canvas& canvas, double s, const Color& color) {
	// The canvas keeps this setting, so it is switched back on for whatever is drawn next.
	canvas.set_soft_edges(false);
	// Even rows start at column 1 and odd rows at 0; steps of two then give the chequered pattern.
	for (int row = 0; row < PicnicGame::ROWS; ++row)
		for (int column = 1 - row % 2; column < PicnicGame::COLS; column += 2) canvas.rect({column * s, row * s, s, s}, color);
	canvas.set_soft_edges(true);
}

void tufts(Canvas& canvas, double s, Random& random) {
	for (int i = 0; i < 90; ++i) {
		double x = random.real() * PicnicGame::COLS, y = random.real() * PicnicGame::ROWS;
		// Tufts that fall on the trail are dropped, not moved, so 90 is the upper limit.
		if (PicnicGame::on_trail({int(x), int(y)})) continue;
		double h = (0.07 + 0.06 * random.real()) * s;
		Vec2 foot = Vec2(x, y) * s;
		for (const Vec2& tip : {Vec2(-0.04 * s, -h), Vec2(0, -1.2 * h), Vec2(0.04 * s, -h)}) canvas.line(foot, foot + tip, GRASS_DARK, 3);
	}
}

void specks(Canvas& canvas, double s, Random& random) {
	for (int i = 0; i < 60; ++i) {
		double d = random.real(0, PicnicGame::trail_length());
		Vec2 way = PicnicGame::trail_dir(d), aside(-way.y, way.x);
		// At most 0.3 aside plus the radius of 0.022 stays inside the dirt, which reaches 0.37
		// from the middle.
		canvas.circle((PicnicGame::trail_pos(d) + aside * random.real(-0.3, 0.3)) * s, 0.022 * s, DIRT_SPECK);
	}
}

// The picture is laid over and over, three cells at a time, mirrored at its edges.
void soil(Canvas& canvas, double s, const TextureRef& dirt) {
	constexpr double HALF = 0.37;
	// The coordinates below run past 1, so the texture has to repeat.
	dirt->wrap = Texture::MIRROR;
	auto patch = [&](std::span<const Vec2> points) {
		std::vector<Vec2> uv(points.begin(), points.end());
		// Taken from the place on the lawn, not from the patch: a point 6 cells across gets 2.
		// Discs and straight pieces thus continue one picture without a seam where they overlap.
		for (Vec2& at : uv) at = at / (3 * s);
		canvas.polygon(points, uv, dirt);
	};
	const std::vector<Vec2> line = trail_line(s);
	for (size_t i = 0; i < line.size(); ++i) {
		std::array<Vec2, 18> disc;
		for (int k = 0; k < 18; ++k) disc[k] = line[i] + Vec2(std::cos(TAU * k / 18), std::sin(TAU * k / 18)) * (HALF * s);
		patch(disc);
		if (!i) continue;
		Vec2 way = normalized(line[i] - line[i - 1]), aside = Vec2(-way.y, way.x) * (HALF * s);
		patch(std::array{line[i - 1] + aside, line[i] + aside, line[i] - aside, line[i - 1] - aside});
	}
}

}  // namespace

void LawnDrawing::ground(Canvas& canvas, const PicnicField& field) {
	const double s = field.cell;
	const Rect all{{0, 0}, field.lawn_size()};
	const TextureRef lawn = art("lawn"), dirt = art("dirt");
	// The fixed seed, begun anew at each call, keeps tufts and specks in place from one picture to
	// the next. Both draw from this one sequence, so changing the tufts also moves the specks.
	Random random(1204);
	if (lawn) {
		canvas.picture(lawn, all);
		checker(canvas, s, {0.02, 0.12, 0.02, 0.1});
	} else {
		canvas.rect(all, GRASS);
		checker(canvas, s, GRASS_ALT);
		tufts(canvas, s, random);
	}
	// From widest to narrowest: 0.9 under 0.82 leaves a rim of 0.04 cells on either side, and so
	// does 0.82 under the dirt's 0.74.
	band(canvas, s, 0.9, dirt ? Color(0.1, 0.16, 0.04, 0.35) : DIRT_EDGE);
	band(canvas, s, 0.82, DIRT_EDGE);
	if (dirt) {
		soil(canvas, s, dirt);
	} else {
		band(canvas, s, 0.74, DIRT);
		specks(canvas, s, random);
	}
	if (TextureRef verge = art("verge")) canvas.picture(verge, all);
}

static void splat(Canvas& canvas, const LawnEffects::Splat& splat, double s) {
	// A splat that starts with 5 seconds stays at full strength for 3 and fades over the last 2.
	const double r = splat.r, fade = std::min(1.0, splat.life / 2);
	const Color color(0.45, 0.62, 0.16, 0.55 * fade);
	// From here to pop(), one unit is one cell and the origin is the middle of the splat.
	canvas.push(Transform2D::of(splat.at * s, splat.turn, Vec2(s)));
	if (TextureRef goo = art("splat")) {
		canvas.picture(goo, {Vec2(-1.8 * r), Vec2(3.6 * r)}, WHITE.with_alpha(0.9 * fade));
	} else {
		canvas.circle({0, 0}, r, color);
		canvas.circle({0.9 * r, 0.05}, 0.45 * r, color);
		canvas.circle({-0.06, 0.8 * r}, 0.35 * r, color);
	}
	canvas.pop();
}

static void dent(Canvas& canvas, const LawnEffects::Mark& mark, double s) {
	// Full until about 71 percent of its life is left, then fading evenly to nothing.
	const double a = std::min(1.0, 1.4 * mark.life / mark.whole), r = mark.r;
	canvas.push(Transform2D::of(mark.at * s, mark.turn, Vec2(s)));
	haze(canvas, {0, 0}, Vec2(1.35 * r), {0.16, 0.1, 0.04, 0.6 * a});
	haze(canvas, {0, 0}, Vec2(0.9 * r), {0.28, 0.18, 0.08, 0.6 * a});
	for (int k = 0; k < 7; ++k) {
		// Lengths go 1.5, 2.3, 1.9 and round again. They follow from k alone, so a crack keeps its
		// shape from frame to frame; only the mark's own turn tells one dent from another.
		double angle = TAU * k / 7 + 0.3 * (k % 2), far = 1.5 + 0.4 * (5 * k % 3);
		Vec2 out = Vec2(std::cos(angle), std::sin(angle)) * r, aside = Vec2(-out.y, out.x) * 0.07;
		Vec2 bend = out * ((0.7 + far) / 2) + aside * (k % 2 ? 2 : -2);
		canvas.polygon(std::array{out * 0.6 - aside, bend - aside * 0.5, out * far, bend + aside * 0.5, out * 0.6 + aside}, {0.14, 0.08, 0.03, 0.55 * a});
	}
	canvas.pop();
}

void LawnDrawing::stains(Canvas& canvas, const PicnicField& field) {
	for (const auto& each : field.effects().marks) dent(canvas, each, field.cell);
	for (const auto& each : field.effects().splats) splat(canvas, each, field.cell);
}

void LawnDrawing::cloth(Canvas& canvas, const PicnicField& field) {
	const double s = field.cell;
	// Three cells wide from one cell left of the cake's, which puts the cake in the middle.
	const Rect area{Vec2(PicnicGame::CAKE.x - 1, PicnicGame::CAKE.y - 0.1) * s, Vec2(3, 1.1) * s};
	if (TextureRef painted = art("cloth")) canvas.picture(painted, area);
	else PicnicArt::cloth(canvas, area, s / 4);
}

int LawnDrawing::slices_shown(const PicnicField& field) {
	// The menu shows a whole cake, whatever the game's own count says.
	return field.game()->state == PicnicGame::MENU ? PicnicGame::SLICES : field.game()->slices;
}

void LawnDrawing::cake(Canvas& canvas, const PicnicField& field) {
	Vec2 at = PicnicGame::centre(PicnicGame::CAKE) * field.cell;
	shadow(canvas, at + Vec2(0.06, 0.08) * field.cell, Vec2(0.95, 0.62) * field.cell);
	PicnicArt::cake(canvas, at, field.cell, slices_shown(field), PicnicGame::SLICES);
}
