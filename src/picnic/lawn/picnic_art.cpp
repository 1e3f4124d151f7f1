/*
 * Draws bugs, towers, cake and cloth from painted pictures, and falls back on `PicnicShapes` or
 * plain ovals where a picture is missing. `art` finds and remembers single pictures; `poses`
 * gathers them into the numbered sets from which `bug` and `tower` choose a frame. Apart from
 * these caches nothing is kept between calls: all movement is worked out anew from the clock,
 * `kick` and `flash` passed in. Calls that push a transform pop it before they return, so the
 * canvas comes back as it was.
 */
#include "src/picnic/lawn/picnic_art.h"

#include "engine/geometry/sprites.h"
#include "src/picnic/lawn/picnic_shapes.h"

#include <array>
#include <map>

// ---- Pictures

TextureRef PicnicArt::art(const std::string& name) {
	static std::map<std::string, TextureRef> known;
	// An empty entry goes in before the search, so a name without a picture is remembered too and
	// the files are not searched for it again. The atlases come first, then a file of its own.
	auto [at, fresh] = known.try_emplace(name);
	if (!fresh) return at->second;
	for (const char* atlas : {"bugs", "towers", "things"})
		if (!at->second) at->second = Sprites::load("assets/picnic/" + std::string(atlas) + ".webp").find(name);
	if (!at->second) at->second = Texture::load("assets/picnic/" + name + ".webp");
	return at->second;
}

// All pictures of one kind of thing, the one at rest first: bug_ant, bug_ant_1 ...
static const std::vector<TextureRef>& poses(const char* group, Id kind) {
	// The key is the kind without its group, so a bug and a tower must not share an id: the second
	// to ask would get the pictures of the first.
	static std::map<Id, std::vector<TextureRef>> known;
	auto [at, fresh] = known.try_emplace(kind);
	if (fresh) {
		std::string name = group + kind.text();
		// Once the first picture is in, the size of the list is the next number to try. The
		// numbers must have no gap: with _1 and _3 but no _2, the search ends after _1.
		for (TextureRef pose = PicnicArt::art(name); pose; pose = PicnicArt::art(name + "_" + std::to_string(at->second.size())))
			at->second.push_back(pose);
	}
	return at->second;
}

// ---- Bugs

namespace {

const Id QUEEN("queen"), BALL("ball"), CANDLE("candle"), PEPPER("pepper");

struct BugLook {
	Id kind;
	double width = 0.8;      // cells
	// The default, about 2.07, fits the `13 * t` by which `bug` rocks.
	double rounds = 13 / TAU;  // of steps or wing beats a second: a walker rocks once in each
	bool flies = false;
};

const BugLook& look_of(Id kind) {
	static const std::vector<BugLook> LOOKS = {
		{"ant", 0.74}, {"fly", 0.64, 14, true}, {"beetle", 0.92}, {"pillbug", 0.74}, {"ball", 0.6},
		{"snail", 0.96, 0.9}, {"wasp", 0.82, 14, true}, {"queen", 1.45, 1.5},
	};
	// A kind that the table lacks walks, 0.8 cells wide.
	static const BugLook OTHER;
	auto at = std::ranges::find(LOOKS, kind, &BugLook::kind);
	return at == LOOKS.end() ? OTHER : *at;
}

}  // namespace

double PicnicArt::bug_width(Id kind) { return look_of(kind).width; }

void PicnicArt::bug(Canvas& canvas, Id kind, const Vec2& at, double s, const Vec2& toward, double t, bool stuck, double flash) {
	const BugLook& look = look_of(kind);
	const std::vector<TextureRef>& steps = poses("bug_", kind);
	if (steps.empty()) {
		if (look.flies) oval(canvas, at + Vec2(0.07, 0.16) * s, Vec2(0.13, 0.08) * s, SHADOW);
		double size = kind == QUEEN ? 1.9 : look.flies ? 1.4 : 1;
		// A shape is turned fully toward where it looks, while a picture below is only mirrored
		// left or right.
		canvas.push(Transform2D::of(at, std::atan2(toward.y, toward.x), Vec2(s * size)));
		PicnicShapes::bug(canvas, kind, t, stuck);
		canvas.pop();
		return;
	}
	const double w = look.width * s, side = toward.x < 0 ? -1 : 1, grown = 1 + 0.2 * flash;
	const Vec2 ground = at + Vec2(0, 0.3 * w + (look.flies ? 0.1 * s : 0));
	haze(canvas, ground, Vec2(look.flies ? 0.32 : 0.42, 0.15) * w, BLACK.with_alpha(0.5), "bug_haze");
	if (stuck) {
		static const TextureRef PUDDLE = art("puddle");
		// The puddle never grows beyond one cell: an ant's is 0.89 cells wide, a beetle's would be
		// 1.1 and is cut to 1.
		const double wide = std::min(1.2 * w, s);
		if (PUDDLE) canvas.picture(PUDDLE, {ground - Vec2(wide / 2), Vec2(wide)});
		else oval(canvas, ground, Vec2(0.44, 0.16) * w, MUSTARD.with_alpha(0.7));
	}

	double lift = look.flies ? 0.2 + 0.04 * std::sin(9 * t) : std::abs(std::sin(13 * t)) * 0.03;
	double turn = std::sin(13 * t) * (look.flies ? 0.04 : 0.08);
	if (kind == BALL) turn = t * 3.9 * side;  // as far as it comes
	// The fraction of the current round picks the picture: a snail at 1 second is 0.9 of a round
	// in, which with three pictures gives 2.7 and so the last. The final remainder keeps the index
	// in range should the product round up to the count.
	size_t step = static_cast<size_t>(floor_mod(t * look.rounds, 1.0) * double(steps.size())) % steps.size();
	canvas.push(Transform2D::of(at - Vec2(0, lift * s), turn, Vec2(side, 1) * (grown * w)));
	// A hit takes away green and blue, so the picture reddens, and `grown` swells it by up to a
	// fifth.
	canvas.picture(steps[step], {-0.5, -0.5, 1, 1}, {1, 1 - 0.45 * flash, 1 - 0.45 * flash});
	canvas.pop();
}

// ---- Towers

// A mill goes round once for each peppercorn, a candle flickers on, others have a picture for what they do.
static size_t pose_of(Id kind, size_t count, double kick, double t) {
	if (kind == CANDLE) return static_cast<size_t>(floor_mod(t * 1.7, 1.0) * double(count)) % count;
	if (kind == PEPPER) return kick > 0 ? static_cast<size_t>((1 - std::min(kick, 1.0)) * double(count)) % count : 0;
	size_t pose = kick < -0.15 ? 1 : kick > 0.3 ? count - 1 : 0;
	return std::min(pose, count - 1);
}

void PicnicArt::tower(Canvas& canvas, Id kind, const Vec2& at, double s, int level, double aim, double kick, double t) {
	const std::vector<TextureRef>& pictures = poses("tower_", kind);
	if (pictures.empty()) {
		oval(canvas, at + Vec2(0.03, 0.05) * s, Vec2(0.36, 0.34) * s, SHADOW);
		canvas.push(Transform2D::of(at, 0, Vec2(s)));
		PicnicShapes::tower(canvas, kind, aim, kick, t);
		canvas.pop();
	} else {
		shadow(canvas, at + Vec2(0.05, 0.32) * s, Vec2(0.46, 0.2) * s, 0.6);
		// A kick of 1 makes the tower about 16% wider and as much shorter, and a negative one
		// stretches it. Adding `at.x` gives the columns different phases of breath.
		double breath = 0.02 * std::sin(2.4 * t + at.x), squat = 0.16 * kick - breath;
		canvas.push(Transform2D::of(at + Vec2(0, 0.42 * s), 0, Vec2(1 + squat, 1 - squat) * (1.1 * s)));
		// The picture stands on the origin instead of lying around it, so its foot stays in place
		// while it squats.
		canvas.picture(pictures[pose_of(kind, pictures.size(), kick, t)], {-0.5, -1, 1, 1});
		canvas.pop();
	}
	level_pips(canvas, at, s, level);
}

void PicnicArt::level_pips(Canvas& canvas, const Vec2& at, double s, int level) {
	TextureRef stud = art("pip");
	for (int i = 0; i < level; ++i) {
		// Centres the row: three studs lie at -0.17, 0 and 0.17 cells.
		Vec2 middle = at + Vec2((i - (level - 1) / 2.0) * 0.17, 0.43) * s;
		if (stud) {
			canvas.picture(stud, {middle - Vec2(0.1 * s), Vec2(0.2 * s)});
		} else {
			canvas.circle(middle, 0.07 * s, INK);
			canvas.circle(middle, 0.05 * s, GOLD);
		}
	}
}

// ---- Cake and cloth

void PicnicArt::cake(Canvas& canvas, const Vec2& at, double s, int slices, int of, const Vec2& shake) {
	if (TextureRef picture = art("cake_" + std::to_string(slices))) {
		double w = 1.75 * s;
		canvas.picture(picture, {at + shake - Vec2(0.5, 0.62) * w, Vec2(w)});
		return;
	}
	canvas.push(Transform2D::of(at + shake, 0, Vec2(s)));
	PicnicShapes::cake(canvas, slices, of);
	canvas.pop();
}

void PicnicArt::cloth(Canvas& canvas, const Rect& area, double check) {
	canvas.rect(area.grown(4), BLACK.with_alpha(0.18));
	canvas.rect(area, PAPER);
	// Hard edges keep seams from showing where squares meet. They are switched back on below for
	// whatever is drawn next.
	canvas.set_soft_edges(false);
	// `check` must be above 0, or the loops would not end.
	for (int row = 0; row * check < area.size.y; ++row)
		for (int column = 0; column * check < area.size.x; ++column) {
			if (row % 2 == 0 && column % 2 == 0) continue;
			Rect square{area.position + Vec2(column, row) * check, Vec2(check)};
			// Odd row and odd column give the dark squares, one odd the pale ones; both even were
			// skipped and stay paper.
			canvas.rect(square.clipped(area), GINGHAM.with_alpha(row % 2 && column % 2 ? 0.85 : 0.4));
		}
	canvas.set_soft_edges(true);
}

void PicnicArt::oval(Canvas& canvas, const Vec2& at, const Vec2& radii, const Color& color, double turn) {
	canvas.push(Transform2D::of(at, turn));
	canvas.ellipse({0, 0}, radii, color);
	canvas.pop();
}

void PicnicArt::haze(Canvas& canvas, const Vec2& at, const Vec2& radii, const Color& color, const char* picture) {
	if (TextureRef soft = art(picture)) canvas.picture(soft, {at - radii, radii * 2.0f}, color);
	else oval(canvas, at, radii * 0.8f, color.with_alpha(color.a * 0.5));
}
