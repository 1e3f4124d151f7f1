/*
 * Draws what moves on the lawn. life() gathers the canvas, game, effects, cell size and clock into
 * one Moment and passes it to a painter for each layer, from the towers up to the dust; what is
 * painted later covers what came before. Poses are worked out afresh from the times left in the
 * game and its effects, so nothing is remembered between pictures. Places stay in cells until they
 * are multiplied by now.s.
 */
#include "src/picnic/lawn/lawn_drawing.h"
#include "src/picnic/lawn/picnic_art.h"

using namespace PicnicArt;

// What stands, walks, flies and strikes.
namespace {

constexpr double WINDUP = 0.4;  // seconds before its next slap in which a swatter draws back
const Vec2 NOZZLE(0, 0.5);       // how far above a tower's middle its shots begin
constexpr float CAKE_TOP = PicnicGame::CAKE.y + 0.05f;  // who comes that far stands on it
const Id SWATTER("swatter"), CANDLE("candle"), PEPPER("pepper"), PILLBUG("pillbug"), BALL("ball"), QUEEN("queen");

// What a picture of one moment asks for again and again.
struct Moment {
	Canvas& canvas;
	const PicnicGame& game;
	const LawnEffects& effects;
	double s, clock;
};

// A ring that is gone in a moment needs few corners.
void hoop(const Moment& now, const Vec2& at, double radius, int corners, const Color& color, double width) {
	std::vector<Vec2> points;
	for (int i = 0; i < corners; ++i) points.push_back((at + Vec2(std::cos(TAU * i / corners), std::sin(TAU * i / corners)) * radius) * now.s);
	now.canvas.polyline(points, color, width * now.s, true);
}

// ---- Towers

bool winds_up(const PicnicGame::Tower& tower) { return tower.kind == SWATTER && tower.wait > 0 && tower.wait < WINDUP; }

double kick_of(const Moment& now, const PicnicGame::Tower& tower) {
	double since = now.effects.since_kick(tower.cell);
	if (tower.kind != SWATTER) return std::max(0.0, 1 - since / 0.18);
	if (since < LawnEffects::KICK_LIFE) {
		double left = 1 - since / LawnEffects::KICK_LIFE;
		return 2 * left * left;
	}
	return winds_up(tower) && now.game.target_of(tower) ? -1.4 * (1 - tower.wait / WINDUP) : 0;
}

void towers(const Moment& now) {
	std::vector<const PicnicGame::Tower*> standing;
	for (const PicnicGame::Tower& tower : now.game.towers) standing.push_back(&tower);
	// Sorted from the top row down, so that a tower in front covers the one behind. A stable sort
	// keeps towers of one row in the game's order, so they don't swap places between pictures.
	std::ranges::stable_sort(standing, {}, [](const PicnicGame::Tower* tower) { return tower->cell.y; });
	// Three separate passes: smoke lies under every tower and the level pips lie over them. In a
	// single loop a neighbour could cover either.
	for (const PicnicGame::Tower* tower : standing)
		if (tower->kind == CANDLE) {
			// The smoke swells and shrinks by 4 percent. The column shifts the beat, so candles
			// side by side don't pulse as one.
			double reach = now.game.reach_of(*tower) * (1 + 0.04 * std::sin(3 * now.clock + tower->cell.x));
			haze(now.canvas, PicnicGame::centre(tower->cell) * now.s, Vec2(reach * now.s), SMOKE.with_alpha(2 * SMOKE.a));
		}
	for (const PicnicGame::Tower* tower : standing)
		PicnicArt::tower(now.canvas, tower->kind, PicnicGame::centre(tower->cell) * now.s, now.s, 0, tower->aim, kick_of(now, *tower), now.clock);
	for (const PicnicGame::Tower* tower : standing)
		level_pips(now.canvas, PicnicGame::centre(tower->cell) * now.s, now.s, tower->level);
}

void streams(const Moment& now) {
	for (const LawnEffects::Stream& stream : now.effects.streams) {
		now.canvas.line((stream.from - NOZZLE) * now.s, stream.to * now.s, MUSTARD, 0.08 * now.s);
		now.canvas.circle(stream.to * now.s, 0.12 * now.s, MUSTARD);
	}
}

// ---- Bugs

// On its way down the lawn it looks to the side on which it will go next.
Vec2 facing(double d) {
	Vec2 way = PicnicGame::trail_dir(d);
	// Looks ahead in half cells, up to 7.5, until the trail turns sideways. If it doesn't, the
	// last direction looked at is used.
	for (double ahead = 0.5; std::abs(way.x) < 0.1 && ahead < 8; ahead += 0.5) way = PicnicGame::trail_dir(d + ahead);
	return way;
}

Vec2 place_of(const Moment& now, const PicnicGame::Bug& bug, bool flies) {
	Vec2 way = PicnicGame::trail_dir(bug.d);
	// Sways across the trail. The id shifts the phase, so bugs that walk close together don't move
	// in step.
	double sway = std::sin(3 * now.clock + 1.7 * double(bug.id)) * (flies ? 0.16 : 0.09);
	Vec2 at = PicnicGame::trail_pos(bug.d) + Vec2(-way.y, way.x) * sway;
	// y grows downwards, so this cap stops a bug on top of the cake.
	return {at.x, std::min(at.y, CAKE_TOP)};
}

void health_bar(const Moment& now, const PicnicGame::Bug& bug, const Vec2& at) {
	// A rolled-up one turns its eyes up to where it would be.
	const double width = bug.kind == QUEEN ? 0.7 : 0.44, above = bug.kind == QUEEN || PicnicGame::rolls(bug) ? 0.42 : 0.3;
	Vec2 corner = (at - Vec2(width / 2, above)) * now.s;
	now.canvas.rect({corner, Vec2(width, 0.07) * now.s}, BLACK.with_alpha(0.55));
	// Clamped, so health outside its range can't draw a bar backwards or past its frame. At half
	// health, a bar of 0.44 is filled to 0.22.
	now.canvas.rect({corner, Vec2(width * clamped(bug.hp / bug.hp_max, 0, 1), 0.07) * now.s}, Color::hex(0x7be04a));
}

void bugs(const Moment& now, bool fliers) {
	// Runs `what` for the walking or the flying bugs only. Once the game is over, they come from
	// the effects' list of late ones.
	auto each = [&](auto what) {
		for (const PicnicGame::Bug& bug : now.game.state == PicnicGame::OVER ? now.effects.late : now.game.bugs)
			if (PicnicGame::bug_kind(bug.kind)->flies == fliers) what(bug, place_of(now, bug, fliers));
	};
	each([&](const PicnicGame::Bug& bug, const Vec2& at) {
		bool rolling = PicnicGame::rolls(bug);
		// The id gives each bug its own moment in the animation, and rolling runs it 2.2 times as
		// fast.
		double t = (now.clock + double(bug.id)) * (rolling ? 2.2 : 1);
		PicnicArt::bug(now.canvas, rolling && bug.kind == PILLBUG ? BALL : bug.kind, at * now.s, now.s, facing(bug.d), t, bug.stuck > 0,
			now.effects.flash(bug.id));
	});
	// A second pass, so that no bug covers the health bar of another one in its group.
	each([&](const PicnicGame::Bug& bug, const Vec2& at) {
		if (bug.hp < bug.hp_max) health_bar(now, bug, at);
	});
}

// ---- Shots and blows

void shots(const Moment& now) {
	for (const PicnicGame::Shot& shot : now.game.shots) {
		const Vec2 at = shot.at * now.s;
		// Pepper flies flat as a plain dot; what follows is the high arc of the other shots.
		if (shot.kind == PEPPER) {
			now.canvas.circle(at, 0.05 * now.s, INK);
			continue;
		}
		double u = clamped(1 - shot.left / shot.flight, 0, 1), lift = std::sin(PI * u);
		// The arc is added to the nozzle's height, which wears off on the way: 0.5 cells up at the
		// start, 0.75 halfway, 0 on landing. `at` itself stays on the ground and carries the
		// shadow.
		Vec2 up = at - (Vec2(0, 0.5 * lift) + NOZZLE * (1 - u)) * now.s;
		now.canvas.circle(at + Vec2(0.05, 0.08) * ((1 + lift) * now.s), 0.1 * now.s, SHADOW);
		if (TextureRef can = art("shot_soda")) {
			now.canvas.push(Transform2D::of(up, 11 * u, Vec2((0.28 + 0.2 * lift) * now.s)));
			now.canvas.picture(can, {-0.5, -0.5, 1, 1});
			now.canvas.pop();
		} else {
			now.canvas.circle(up, (0.1 + 0.07 * lift) * now.s, Color::hex(0xd7263d));
			now.canvas.circle(up, (0.06 + 0.04 * lift) * now.s, Color::hex(0xd9dde2));
		}
	}
}

// As drawn when its picture is missing.
void plain_swatter(Canvas& canvas, double fade) {
	const Color MESH = Color::hex(0x9c1f33, fade);
	const Rect HEAD(-0.5, -0.62, 1, 1);
	canvas.line({0, 0.3}, {0, 1.6}, Color::hex(0x8a5631, fade), 0.12);
	canvas.rect(HEAD.grown(0.04), BLACK.with_alpha(0.25 * fade));
	canvas.rect(HEAD, Color::hex(0xe84a5f, fade));
	// Lines at each fifth, both ways, part the head into 25 holes.
	for (int i = 1; i <= 4; ++i) {
		double at = i / 5.0;
		canvas.line({at - 0.5, -0.62}, {at - 0.5, 0.38}, MESH, 0.03);
		canvas.line({-0.5, at - 0.62}, {0.5, at - 0.62}, MESH, 0.03);
	}
	canvas.outline(HEAD, MESH, 0.06);
}

struct Paddle {
	Vec2 at;
	double turn, scale, squash = 1, fade = 1;
	double shade = 0;  // how dark its shadow is
};

void paddle(const Moment& now, const Paddle& it) {
	// The shadow has a transform of its own, without the squash. A swatter that only hangs there
	// leaves `shade` at 0 and casts none.
	if (it.shade > 0) {
		now.canvas.push(Transform2D::of((it.at + Vec2(0.06, 0.1)) * now.s, it.turn, Vec2(now.s * it.scale)));
		haze(now.canvas, {0, 0}, {0.75, 0.9}, BLACK.with_alpha(0.5 * it.fade * it.shade));
		now.canvas.pop();
	}
	now.canvas.push(Transform2D::of(it.at * now.s, it.turn, Vec2(it.squash, 1) * (now.s * it.scale)));
	if (TextureRef picture = art("slap")) now.canvas.picture(picture, {-0.56, -0.745, 1.12, 2}, WHITE.with_alpha(it.fade));
	else plain_swatter(now.canvas, it.fade);
	now.canvas.pop();
}

// Before the blow the swatter hangs over its target, and a ring closes in. Whom many aim at has one of them. In a crowd
// only those that strike first are seen hanging, side by side: else they would hide the bugs.
void windups(const Moment& now) {
	constexpr size_t MOST = 2;
	constexpr double APART = 2.5;  // cells
	std::vector<const PicnicGame::Tower*> raised;
	for (const PicnicGame::Tower& tower : now.game.towers)
		if (winds_up(tower)) raised.push_back(&tower);
	// The shortest wait comes first, so the few places for hanging swatters go to those that
	// strike next.
	std::ranges::stable_sort(raised, {}, &PicnicGame::Tower::wait);

	std::vector<const PicnicGame::Bug*> marked;
	std::vector<Vec2> hanging;
	for (const PicnicGame::Tower* tower : raised) {
		const PicnicGame::Bug* target = now.game.target_of(*tower);
		// Compares pointers into the game's own bugs, which holds because nothing changes that
		// list while it is drawn.
		if (!target || std::ranges::count(marked, target)) continue;
		marked.push_back(target);
		const double u = 1 - tower->wait / WINDUP;
		const Vec2 at = PicnicGame::trail_pos(target->d);
		// Closes from 1.275 cells to 0.765 as u goes from 0 to 1. It is drawn before the crowd
		// test below, so each marked bug gets its ring even where no swatter is shown.
		hoop(now, at, 0.85 * (1.5 - 0.6 * u), 36, {1, 0.85, 0.85, 0.25 + 0.5 * u}, 0.05);
		if (hanging.size() == MOST || std::ranges::any_of(hanging, [&](const Vec2& other) { return glm::distance(other, at) < APART; })) continue;
		hanging.push_back(at);
		// Ends at a scale of 2.2, close to the 2.1 at which slaps() takes over, so the blow seems
		// to carry on from here.
		paddle(now, {.at = at + Vec2(-0.1, -0.35) * (1 - u), .turn = 0.12 - 0.12 * u, .scale = lerp(3.0, 2.2, u), .fade = 0.12 + 0.35 * u});
	}
}

void slaps(const Moment& now) {
	for (const LawnEffects::Slap& slap : now.effects.slaps) {
		// The blow takes the first fifth of the life, 0.11 seconds. The fading waits until half of
		// it is over.
		double u = 1 - slap.life / LawnEffects::SLAP_LIFE, down = std::min(1.0, u / 0.2);
		double scale = lerp(2.1, 1.0, 1 - std::pow(1 - down, 3)), fade = 1 - clamped((u - 0.5) / 0.5, 0, 1);
		// Narrows by a tenth around u = 0.22, just after the landing at 0.2, and is back to full
		// width by 0.32.
		double squash = 1 - 0.1 * clamped(1 - std::abs(u - 0.22) / 0.1, 0, 1);
		paddle(now, {slap.at, slap.turn, scale, squash, fade, down});
	}
}

// ---- The thumb

constexpr double LANDED = 1.6;  // cells: it covers about what it hits

void thumb(const Moment& now, const Vec2& at, double turn, double size, double alpha, double plain_alpha) {
	now.canvas.push(Transform2D::of(at * now.s, turn, Vec2(size * now.s)));
	if (TextureRef picture = art("thumb")) now.canvas.picture(picture, {-0.5, -0.36, 1, 1}, WHITE.with_alpha(alpha));
	else now.canvas.circle({0, 0}, 0.3, {1, 0.75, 0.7, plain_alpha});
	now.canvas.pop();
}

void stamps(const Moment& now) {
	for (const LawnEffects::Stamp& stamp : now.effects.stamps) {
		// The thumb rests for 0.16 seconds before it lifts; of a stamp's 0.75 seconds, 0.59 are
		// left for growing and fading.
		double gone = stamp.whole - stamp.life, lift = clamped((gone - 0.16) / (stamp.whole - 0.16), 0, 1);
		// The impact swells it by 16 percent, from 1.6 to about 1.86 cells, which is gone after
		// 0.06 seconds.
		double size = (LANDED + 0.55 * lift) * (1 + 0.16 * clamped(1 - gone / 0.06, 0, 1)), fade = 1 - lift * lift;
		thumb(now, stamp.at, -0.12, size, fade, 0.8 * fade);
	}
}

// It is held up to the left, then drops.
void swing(const Moment& now, const PicnicField::Swing& swing) {
	constexpr double REACH = PicnicGame::STOMP_REACH;
	double u = clamped(swing.t / PicnicField::WIND, 0, 1), rest = 1 - std::min(1.0, u / 0.7);
	// Up to u = 0.7 it rises, quickly at first and then slower; in the last 0.3 it drops, faster
	// and faster.
	double rise = 1 - rest * rest, fall = std::pow(clamped((u - 0.7) / 0.3, 0, 1), 2);
	hoop(now, swing.at, REACH * (1.7 - 0.7 * u), 40, {1, 0.9, 0.7, 0.35 + 0.5 * u}, 0.05);
	now.canvas.circle(swing.at * now.s, REACH * (0.55 + 0.45 * u) * now.s, {0.05, 0.04, 0.02, 0.1 + 0.32 * u});
	// Grows from 1.8 to 2.7 as it rises and shrinks to LANDED as it falls, the size from which
	// stamps() goes on. The offset and the tilt reach 0 at the same moment, so it comes down
	// exactly on swing.at.
	double size = lerp(lerp(1.8, 2.7, rise), LANDED, fall);
	thumb(now, swing.at + Vec2(-0.35, -0.75) * (1 - fall), -0.3 * (1 - fall), size, 0.55 + 0.45 * u, 0.55 + 0.4 * u);
}

void dust(const Moment& now) {
	for (const LawnEffects::Ring& ring : now.effects.rings) {
		// Spreads from 0.4 of its radius to the whole while its colour thins out to nothing.
		double u = 1 - ring.life / ring.whole;
		hoop(now, ring.at, ring.r * (0.4 + 0.6 * u), 28, ring.color.with_alpha(ring.color.a * (1 - u)), 0.06);
	}
	now.canvas.set_soft_edges(false);
	// Opaque until a third of a second is left, then fading.
	for (const LawnEffects::Particle& particle : now.effects.particles)
		now.canvas.circle(particle.at * now.s, 0.045 * now.s, particle.color.with_alpha(std::min(1.0, 3 * particle.life)));
	now.canvas.set_soft_edges(true);
}

}  // namespace

void LawnDrawing::life(Canvas& canvas, const PicnicField& field) {
	// Holds references only, so it must not be kept beyond this call.
	const Moment now{canvas, *field.game(), field.effects(), field.cell, field.clock()};
	towers(now);
	streams(now);
	bugs(now, false);
	bugs(now, true);
	shots(now);
	windups(now);
	slaps(now);
	stamps(now);
	// There is a swing only while a stomp is on its way, so it is tested before it is read.
	if (field.swing()) swing(now, *field.swing());
	dust(now);
}
