/*
 * Gives surfaces their look from the place of each point alone, without images. Each skin gets a
 * point with its stuff and changes the colour, some also the normal or the gloss. Regular patterns
 * come from Course, which tells rows and joints apart, and irregular ones from Noise. The ground
 * covers, planks and water set a colour of their own, whereas bricks, boards, logs, stone and tin
 * shade the one that the stuff brings along.
 */
#include "plot.h"

#include "art/paint/noise.h"

namespace {

float fine(const Vec3& at, float size) { return Noise::soft(at * size); }
// Which board or course a place lies in, and how near its joint is, 0 to 0.5.
struct Course {
	int index;
	float joint;
	// Floor, unlike a cast, goes on evenly below zero: -0.3 lies in course -1, 0.7 of the way
	// through, and its joint is 0.5 - 0.2 = 0.3 away.
	Course(float at) : index(int(std::floor(at))), joint(0.5f - std::abs(at - std::floor(at) - 0.5f)) {}
};

}  // namespace

void Skin::lawn(Stuff& stuff, const Vec3& at) {
	const float tufts = Noise::clouds(Vec3(at.x, 0, at.z) * 16.0f, 3), wide = fine({at.x, 3, at.z}, 2.6f);
	stuff.color = lerp(Color(0.36, 0.57, 0.23), Color(0.56, 0.73, 0.33), clamped(0.5 + tufts * 0.9 + wide * 0.3, 0, 1));
	// The shifted second sample lets the normal lean along z independently of x.
	stuff.normal += Vec3(fine(at, 40), 0, fine(at + 9.0f, 40)) * 0.25f;
}
void Skin::moss(Stuff& stuff, const Vec3& at) {
	const float tufts = Noise::clouds(Vec3(at.x, 0, at.z) * 14.0f, 3);
	stuff.color = lerp(Color(0.24, 0.42, 0.16), Color(0.42, 0.6, 0.24), clamped(0.5 + tufts, 0, 1));
}
void Skin::paving(Stuff& stuff, const Vec3& at) {
	// Every other row moves by half a stone, so that joints don't run through. `row` has to be
	// made first, as `stone` reads its index.
	const Course row(at.z * 9), stone(at.x * 9 + (row.index & 1 ? 0.5f : 0));
	stuff.color = Color(0.86, 0.8, 0.7) * (0.92 + 0.14 * Noise::dot(row.index, stone.index));
	if (std::min(row.joint, stone.joint) < 0.05f) stuff.color = {0.66, 0.6, 0.52};
}
void Skin::gravel(Stuff& stuff, const Vec3& at) {
	stuff.color = Color(0.84, 0.74, 0.58) * (1 + 0.3 * fine(at, 42) + 0.12 * fine(at, 9));
}
void Skin::earth(Stuff& stuff, const Vec3& at) {
	stuff.color = Color(0.66, 0.5, 0.34) * (1 + 0.4 * Noise::clouds(at * 9.0f, 3) + 0.15 * fine(at, 45));
}
void Skin::tarmac(Stuff& stuff, const Vec3& at) {
	stuff.color = Color(0.42, 0.41, 0.44) * (1 + 0.12 * fine(at, 50) + 0.14 * fine(at, 5));
}
void Skin::planks(Stuff& stuff, const Vec3& at) {
	const Course board(at.z * 14);
	// Noise runs fast across the board and slowly along it, which draws the grain out along x.
	stuff.color = Color(0.78, 0.58, 0.38) * (0.86 + 0.2 * Noise::dot(board.index, 5) + 0.2 * fine({at.x * 3, 0, at.z * 20}, 2));
	if (board.joint < 0.08f) stuff.color = {0.42, 0.28, 0.18};
}
void Skin::water(Stuff& stuff, const Vec3& at) {
	stuff.color = {0.2, 0.56, 0.72};
	stuff.rough = 0.06f, stuff.shine = 0.9f;
	stuff.normal += Vec3(fine(at, 12), 0, fine(at + 7.0f, 12)) * 0.08f;
}
void Skin::bricks(Stuff& stuff, const Vec3& at) {
	// On a wall that faces x, x hardly changes, so bricks are counted along z there.
	const float along = std::abs(stuff.normal.x) > 0.5f ? at.z : at.x;
	const Course row(at.y * 30), brick(along * 15 + (row.index & 1 ? 0.5f : 0));
	stuff.color = stuff.color * (0.84 + 0.3 * Noise::dot(row.index, brick.index, 2));
	if (row.joint < 0.12f || brick.joint < 0.05f) stuff.color = lerp(stuff.color, Color(0.86, 0.76, 0.64), 0.45);
}
void Skin::boards(Stuff& stuff, const Vec3& at) {
	const Course board(at.y * 26);
	// The lean grows from nothing at a board's lower edge to 0.25 at its upper one, then starts
	// again.
	stuff.normal.y -= 0.25f * (at.y * 26 - float(board.index));
	if (board.joint < 0.12f) stuff.color = stuff.color * 0.78;
}
void Skin::logs(Stuff& stuff, const Vec3& at) {
	const Course log(at.y * 17);
	const float up = at.y * 17 - float(log.index) - 0.5f;
	// `up` goes from -0.5 to 0.5, so the normal tips down below a log's middle and up above it: a
	// flat wall looks round.
	stuff.normal.y += up * 1.8f;
	stuff.color = stuff.color * (0.85 + 0.3 * Noise::dot(log.index, 3) + 0.2 * fine(Vec3(at.x, at.y * 9, at.z), 5));
	if (log.joint < 0.12f) stuff.color = stuff.color * 0.5;
}
void Skin::stone(Stuff& stuff, const Vec3& at) {
	const float along = std::abs(stuff.normal.x) > 0.5f ? at.z : at.x;
	const Course row(at.y * 14), block(along * 9 + (row.index & 1 ? 0.5f : 0));
	stuff.color = stuff.color * (0.93 + 0.1 * Noise::dot(row.index, block.index, 7));
	if (row.joint < 0.06f || block.joint < 0.04f) stuff.color = stuff.color * 0.82;
}
void Skin::tin(Stuff& stuff, const Vec3& at) {
	const float along = std::abs(stuff.normal.x) > 0.5f ? at.z : at.x;
	const float wave = std::sin(along * 190);
	stuff.color = stuff.color * (0.94 + 0.1 * wave + 0.12 * fine(at, 6));
}
Finish Skin::stripes(const Color& other, double apart, int axis) {
	// The finish outlives this call, so it copies `other`. The stripe around 0 keeps its own
	// colour: with 0.05 apart, that is from -0.025 to 0.025.
	return [=](Stuff& stuff, const Vec3& at) {
		if (int(std::floor(at[axis] / apart + 0.5)) & 1) stuff.color = other;
	};
}
