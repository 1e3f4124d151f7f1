#pragma once

#include "engine/geometry/mesh.h"

// Sews a plush animal: a pillow of the given radii first, then whatever is put onto it. Ways (`toward`) count from the
// pillow's middle in its own radii, so that a recipe suits a slim kind as well as a stout one; places, lengths and
// sizes are in units. It looks along +z. Colours are as seen.
//
//	PlushBuild sewn({0.5, 0.38, 0.44});
//	sewn.body(ORANGE);
//	sewn.patch({0, -0.25, 1}, {0.62, 0.5}, WHITE);
//	sewn.eyes(0.36, 0.3);
//	MeshRef fox = sewn.mesh();
//
// The shader "plush" reads from each corner: its colour, with what it is made of in alpha; in uv where threads run,
// or whether a bead is metal; in uv2.x how open the place is.
class PlushBuild {
public:
	// As alpha tells them.
	enum Stuff { FABRIC, BODY, APPLIQUE, BEAD, BADGE, STUFFS };

	explicit PlushBuild(const Vec3& radii) : r(radii) {}
	const Vec3 r;
	double taper = 0;  // how much narrower the pillow is at its top; set it first

	Vec3 on(const Vec3& toward) const;  // the pillow's skin that way
	Vec3 normal(const Vec3& at) const;  // and where the skin looks at such a place

	void body(const Color& color);
	void egg(const Vec3& at, const Vec3& radii, const Color& color, const Basis& turn = Basis(1), Stuff stuff = FABRIC);
	// Swollen, pointed at its end and open at its foot.
	void cone(const Vec3& foot, const Vec3& tip, double radius, const Color& color, Stuff stuff = FABRIC);
	void disc(const Vec3& at, const Vec3& facing, double radius, const Color& color, Stuff stuff = FABRIC);  // a bead's is metal
	// A thin one with a blunt end: quills, whiskers.
	void quill(const Vec3& foot, const Vec3& tip, double radius, const Color& color, Stuff stuff = FABRIC);
	// Through these points; a horn is one that ends thinner.
	void thread(const std::vector<Vec3>& points, double radius, const Color& color, double end = 1);
	// Felt that lies close on the body; its size counts in the body's radii. A spot is dyed, not sewn on.
	void patch(const Vec3& toward, const Vec2& size, const Color& color, double turn = 0);
	void spot(const Vec3& toward, const Vec2& size, const Color& color, double turn = 0);
	// Around the body, from here to there along z (-1 to 1).
	void band(double from, double to, const Color& color);

	// Faces. Left and right at once; a light eye gets a pupil.
	void eyes(double spread, double height, double size = 0.094, const Color& iris = DARK);
	void eye(const Vec3& at, const Vec3& facing, double size, const Color& iris = DARK);
	void lids(double spread, double height, double size, const Color& color);  // over eyes that are there: a sleepy one
	void cheeks(double spread, double height, const Color& color = ROSE);
	void smile(double height, double size, const Color& color = DARK);
	void snout(const Color& color, double size, double height, const Color& nose);
	void whiskers(const Color& color, double spread, double height);
	void pointed_ears(const Color& color, const Color& inside, double spread, double height, double size);
	void round_ears(const Color& color, const Color& inside, double spread, double height, double size);
	void feet(const Color& color);
	void paws(const Color& color);  // that hold the badge
	void tail(const Color& color, const Vec3& size, const Color& tip = CLEAR);
	void ringed_tail(const Color& color, const Color& ring);

	// The animal's own coin in a gilt rim, on its belly.
	void badge(int prize_index);

	MeshRef mesh();

	static constexpr Color DARK{0.035, 0.03, 0.04}, ROSE{1.0, 0.5, 0.52};

protected:
	// What keeps light away from the parts beside it.
	struct Solid {
		Vec3 at, radii;
		Basis back;
	};
	std::vector<Solid> solids_;
	MeshRef mesh_ = std::make_shared<Mesh>();
	bool closed_ = false;  // nobody looks into the pillow

	uint32_t corner(const Vec3& at, const Vec3& normal, const Color& color, Stuff stuff, const Vec2& uv = {0, 0});
	void grid(uint32_t first, int across, int up);  // between corners that were made row by row
	static Vec3 on_globe(double up, double around);  // by its angles
	Vec3 stuffed(const Vec3& globe) const;          // a globe's point on the pillow, in its radii

private:
	std::vector<uint32_t> from_afar_;  // fewer triangles over the same corners

	void triangle(std::vector<uint32_t>& into, uint32_t a, uint32_t b, uint32_t c, const Vec3& outward) const;
	void fan(uint32_t middle, int around, const Vec3& outward);
	void sew_on(const Vec3& at, const Vec2& half_size, const Color& color, double turn = 0, Stuff stuff = APPLIQUE);
	double openness(const Vec3& at, const Vec3& normal) const;
	void drop_hidden();
};
