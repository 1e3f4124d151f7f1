#pragma once

#include "src/look/table_look.h"

// A cabinet while it is built: the kit and the screws that its sections fill, and the light show that
// gets their lamps. The sections of the first machine are here, since others are built from them too,
// in their own colours.
class Cabinet {
public:
	// Equal keys, for equal wall ends, replay what was built before.
	Cabinet(Spatial& parent, const Palette& colors, Id group, const std::string& key, uint64_t seed, double wall_end);

	const Palette& colors;
	const double wall_end;  // of the glass, toward the player
	Spatial& decor;
	Kit kit;
	std::unique_ptr<LightShow> show;

	void screw(const Vec3& at, const Vec3& normal, double size = 1.0);
	void screws(const std::vector<Vec3>& at, const Vec3& normal, double size = 1.0);
	// A glowing bar that lights what is near it.
	LightShow::Strip strip(const Vec3& size, const Vec3& at, const Color& color, double energy);
	// The same on something that moves, or leans.
	LightShow::Strip strip_on(Spatial& rides, const Vec3& size, const Vec3& at, const Color& color, double energy);
	// Bulbs in chrome sockets on a sign's face, and the light of its lamps in front of it. Where they sit: x, y on the face.
	void bulbs(Spatial& sign, const std::vector<Vec2>& spots, double radius, double before_face);
	void wash(Spatial& sign, const Vec3& at, double energy, double range, double specular);

	void body();
	void trough();
	void glass_frame();
	void back();
	void marquee();
	void drive();
	// What rides on a pusher of the first machine's size.
	void dress_pusher(Spatial& on);

	// Commits all of it. `fixed`: more boxes that darken what is near, after the kit's own.
	void finish(const std::vector<Aabb>& fixed);
	// Those of the first machine's own bodies and its tray.
	static std::vector<Aabb> table_boxes(double wall_end);

	// Where a screw's head sits, turned by chance but always the same there.
	static Transform screw_at(const Vec3& at, const Vec3& normal, double size = 1.0);
	static void add_screws(Spatial& parent, const std::vector<Transform>& at, const Color& steel);

private:
	Id group_;
	std::vector<Transform> screws_;

	LightShow::Strip add_strip(Node& parent, const Vec3& size, const Vec3& at, const Color& color, double energy);
};
