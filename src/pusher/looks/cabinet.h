#pragma once

#include "src/pusher/looks/table_look.h"

// A cabinet while it is built: the kit and the screws that its sections fill, and the light show that
// gets their lamps. The sections of the first machine are here, since others are built from them too,
// in their own colours.
class Cabinet {
public:
	// What may differ between machines of the same make.
	struct Shape {
		double bed = Table::BED_HALF_WIDTH;       // half its width
		double back_z = -5.6;                     // of the bodies beside it
		double from_z = Table::SCRAPER_FRONT_Z;   // where counters and glass begin
		double glass_top = Table::WALL_HEIGHT;
		int apron = 1;                            // motif of its print
	};
	// Equal keys, for equal wall ends, replay what was built before.
	Cabinet(Spatial& parent, const Palette& colors, const std::string& key, uint64_t seed, double wall_end, const Shape& shape);

	const Palette& colors;
	const double wall_end;  // of the glass, toward the player
	const Shape shape;
	Spatial& decor;
	Kit kit;
	std::unique_ptr<LightShow> show;

	void screw(const Vec3& at, const Vec3& normal, double size = 1.0);
	void screws(const std::vector<Vec3>& at, const Vec3& normal, double size = 1.0);
	// A glowing bar that lights what is near it.
	LightShow::Strip strip(const Vec3& size, const Vec3& at, const Color& color, double energy);
	// The same on something that moves, or leans.
	LightShow::Strip strip_on(Spatial& rides, const Vec3& size, const Vec3& at, const Color& color, double energy);
	// The sign's own, which chase.
	void bulbs(Spatial& sign, const std::vector<Vec3>& spots, double radius, bool in_sockets = true);
	// A panel in a chrome frame, from corner to corner.
	void framed(const Vec2& a, const Vec2& b, const MaterialRef& panel, const Transform& at);
	MaterialRef lit_board(const Color& face);  // with the sign's lamps behind it
	// Lit letters with a shadow; the first line's light falls on what is near.
	void title(Spatial& sign, const std::string& text, double height, const Vec2& middle, double energy = 1.2);
	void wash(Spatial& sign, const Vec3& at, double energy, double range, double specular);

	void body();
	void trough();
	void glass_frame(const Color& left, const Color& right);  // of the neon on its rails
	void back();
	void marquee();
	void drive();
	static inline const Vec3 PUSHER{2 * Table::BED_HALF_WIDTH - 0.04, Table::PUSHER_HEIGHT, Table::PUSHER_DEPTH};  // the first machine's
	// A pusher's body and front; one `on_rails` is held by those of `drive`.
	void dress_pusher(Spatial& on, const Vec3& size, const Color& light, bool on_rails);

	// Commits all of it. `fixed`: more boxes that darken what is near, after the kit's own.
	void finish(const std::vector<Aabb>& fixed);
	// Those of the first machine's own bodies and its tray.
	static std::vector<Aabb> table_boxes(double wall_end);

	// Places from one to the other, both ends included.
	static std::vector<double> spread(double from, double to, int count);
	// Where a screw's head sits, turned by chance but always the same there.
	static Transform screw_at(const Vec3& at, const Vec3& normal, double size = 1.0);
	static void add_screws(Spatial& parent, const std::vector<Transform>& at, const Color& steel);

private:
	const std::string key_;
	std::vector<Transform> screws_;

	LightShow::Strip add_strip(Node& parent, const Vec3& size, const Vec3& at, const Color& color, double energy);
};
