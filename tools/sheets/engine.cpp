// What the engine draws by itself: shapes in every kind of surface, coins, letters, the canvas.
#include "engine/base/random.h"
#include "engine/canvas/item.h"
#include "engine/canvas/text3d.h"
#include "engine/geometry/drawn.h"
#include "engine/geometry/particles.h"
#include "tools/sheets/sheet.h"

namespace {

// A corner of an arcade: dark carpet and wall, a warm light from above, two coloured ones.
World& room(Node& root, const Vec3& eye, const Vec3& target, double angle) {
	// The same surroundings for all three pictures, so that only the camera differs. The root owns
	// the world, and callers add their things to the one returned.
	World& world = root.make<World>("Room");
	world.air.background = Color(0.012, 0.01, 0.025);
	world.air.sky = std::make_shared<Material>("sky/gradient");
	world.air.sky->set("top", Color(0.2, 0.15, 0.28))
		.set("horizon", Color(0.34, 0.18, 0.34))
		.set("ground", Color(0.1, 0.05, 0.13))
		.set("lamps", 4.5);
	world.air.ambient_energy = 0.45;
	world.air.saturation = 1.1;
	world.air.contrast = 1.04;

	Camera& camera = world.make<Camera>("Camera");
	camera.angle = angle;
	camera.near = 0.5;
	camera.far = 160;
	camera.set_position(eye);
	camera.look_at(target);

	Light& key = world.make<Light>("Key", Light::SUN);
	key.color = Color(1, 0.93, 0.82);
	key.set_energy(1.8);
	key.casts_shadow = true;
	key.shadow_blur = 1.6;
	// Angles are in radians: -0.95 tips the light by about 54 degrees.
	key.set_angles({-0.95, 0.5, 0});
	Light& pink = world.make<Light>("Pink");
	pink.color = Color(1, 0.25, 0.55);
	pink.range = 14;
	pink.set_energy(2.5);
	// The two coloured lights mirror each other left and right, so that a curved surface shows
	// pink on one flank and blue on the other.
	pink.set_position({-6, 4, 1});
	Light& blue = world.make<Light>("Blue");
	blue.color = Color(0.2, 0.55, 1);
	blue.range = 14;
	blue.set_energy(2.5);
	blue.set_position({6, 4, 1});

	MeshNode& floor = world.make<MeshNode>("Floor", Mesh::plane({40, 40}), Material::plain(Color(0.2, 0.12, 0.3), 0.95));
	floor.material()->set("specular", 0.15);
	floor.shadow = Drawn::NO_SHADOW;
	MeshNode& wall = world.make<MeshNode>("Wall", Mesh::quad({40, 20}), Material::plain(Color(0.2, 0.12, 0.3), 0.95));
	wall.shadow = Drawn::NO_SHADOW;
	// Half of its 20 height up, so that the wall's lower edge meets the floor.
	wall.set_position({0, 10, -6});
	return world;
}

void shapes(Booth& booth) {
	World& world = room(booth.fresh(), {0, 11, 15}, {0, 1.1, 0.3}, 34);
	// The loop below knows the torus and the disc by their places 5 and 6, for height and tilt, so
	// a new shape moves those numbers.
	const std::pair<const char*, MeshRef> SHAPES[] = {{"box", Mesh::box({1.1, 1.1, 1.1})},
	                                                 {"sphere", Mesh::sphere(0.62, 48, 24)},
	                                                 {"cylinder", Mesh::cylinder(0.55, 0.55, 1.1, 48)},
	                                                 {"cone", Mesh::cylinder(0, 0.62, 1.2, 48)},
	                                                 {"capsule", Mesh::capsule(0.38, 1.3)},
	                                                 {"torus", Mesh::torus(0.3, 0.66)},
	                                                 {"disc", Mesh::disc(0.6)}};
	MaterialRef glass = Material::plain(Color(0.6, 0.85, 1, 0.12), 0.06);
	glass->set("glass", 1.0);
	const MaterialRef SURFACES[] = {Material::plain(Color(1, 0.78, 0.34), 0.28, 1),
									Material::plain(Color(0.86, 0.12, 0.2), 0.35), glass,
									Material::glowing(Color(0.25, 1, 0.75), 3.5)};
	// The array holds shared references, so this still reaches the material, and with it all seven
	// shapes of the second row.
	SURFACES[1]->set("coat", 1.0);
	for (int row = 0; row < 4; ++row)
		for (int i = 0; i < 7; ++i) {
			const auto& [name, mesh] = SHAPES[i];
			MeshNode& node = world.make<MeshNode>(name, mesh, SURFACES[row]);
			// Column 3 and the gap between rows 1 and 2 lie in the middle, so the grid runs from
			// -4.95 to 4.95 across and -3.15 to 3.15 deep. At 0.66 a sphere of radius 0.62 hangs
			// just clear of the floor.
			node.set_position({(i - 3) * 1.65, i == 6 ? 0.7 : i == 5 ? 0.5 : 0.66, (row - 1.5) * 2.1});
			if (i == 0) node.set_angles({0, 0.5, 0});
			if (i == 5) node.set_angles({0.5, 0, 0});
			if (i == 6) node.set_angles({0.6, 0, 0});
		}
	booth.take("shapes", {1600, 1200}, 1600);
}

// A coin of two discs, a rim and rounded edges.
MeshRef coin_mesh() {
	auto mesh = std::make_shared<Mesh>();
	// The body with its two faces, at 0.07 above and below the middle.
	mesh->append(*Mesh::cylinder(0.48, 0.48, 0.14, 40));
	// The rim is wider but lower and has no caps; it reaches only 0.05 up and down, which leaves
	// room for the bevels.
	mesh->append(*Mesh::cylinder(0.5, 0.5, 0.1, 40, 1, false, false));
	for (double side : {1.0, -1.0}) {
		// Fills the gap from 0.05 to 0.07 on each side, narrowing from the rim's 0.5 to the face's
		// 0.48. The radii swap for the lower side, so that the narrow end always points outward.
		MeshRef bevel = Mesh::cylinder(side > 0 ? 0.48 : 0.5, side > 0 ? 0.5 : 0.48, 0.02, 40, 1, false, false);
		mesh->append(*bevel, Transform::at(Vec3(0, side * 0.06, 0)));
	}
	return mesh;
}

// A full table: 240 coins in nine kinds, heaped up.
void coins(Booth& booth) {
	World& world = room(booth.fresh(), {0, 9.5, 10.5}, {0, 0.2, 0.2}, 36);
	MeshRef mesh = coin_mesh();
	// A fixed seed, so that the heap lies the same in every run.
	Random random(7);
	const Color KINDS[] = {{1, 0.78, 0.34},   {0.92, 0.93, 0.95}, {0.95, 0.55, 0.36}, {0.35, 0.8, 1}, {1, 0.4, 0.5},
						   {0.5, 0.95, 0.55}, {0.75, 0.5, 1},     {0.25, 0.25, 0.3},  {1, 0.95, 0.7}};
	int number = 0;
	for (int kind = 0; kind < 9; ++kind) {
		Instances& batch = world.make<Instances>("Coins", mesh, Material::plain(KINDS[kind], 0.24 + 0.03 * kind, 1));
		// 160 and eight times 10 make the 240 places that the sum below counts on.
		batch.set_count(kind == 0 ? 160 : 10);
		for (int i = 0; i < batch.count(); ++i, ++number) {
			// 77 and 240 share no divisor, so each number gets a place of its own while the kinds
			// are scattered through the heap. Number 5 gets place 145: layer 2, column 5, row 2.
			// Another factor must share no divisor with 240 either, or coins would land inside
			// each other.
			int place = (number * 77) % 240, layer = place / 60, column = place % 10, row = place / 10 % 6;
			double shift = layer % 2 * 0.45;
			// A coin is 0.14 thick, so the lowest lie on the floor at 0.07 and layers 0.15 apart
			// just don't touch. Every other layer is shifted, so that coins rest across the gaps
			// below.
			Vec3 at((column - 4.5) * 1.03 - shift + 0.2, 0.07 + layer * 0.15, (row - 2.5) * 1.03 + shift - 0.2);
			if (layer == 3 && random.real() < 0.5) at.y = 0.07, at.z += 3.9;  // fell off the heap
			// At most about one degree, enough to make the highlights differ from coin to coin.
			Basis lean = turned(Vec3(1, 0, 0), random.real(-0.02, 0.02));
			batch.set_placement(i, {turned(Vec3(0, 1, 0), random.real(0, TAU)) * lean,
									at + Vec3(random.real(-0.02, 0.02), 0, random.real(-0.02, 0.02))});
		}
	}
	// Meant to be the key light, which room() makes before the two coloured ones.
	Light* key = world.child_of_kind<Light>();
	key->shadow_blur = 1;
	MeshNode& title =
		world.make<MeshNode>("Title", solid_text("QUORVALE", 1.25, 0.3), Material::plain(Color(0.95, 0.2, 0.3), 0.3));
	title.material()->set("coat", 1.0);
	title.set_position({0, 0.7, -3.6});
	title.set_angles({-0.25, 0, 0});
	MeshNode& small =
		world.make<MeshNode>("Small", solid_text("& 8960 BR", 0.7, 0.2), Material::glowing(Color(1, 0.75, 0.3), 4));
	small.set_position({0, 1.9, -4.4});
	booth.take("coins", {1600, 1300}, 1600);
}

// What is flat, thrown or fading in space, and a world inside a picture.
void effects(Booth& booth) {
	World& world = room(booth.fresh(), {0, 3.6, 13}, {0, 2.2, 0}, 34);
	Picture face(64, 64);
	for (int y = 0; y < 64; ++y)
		for (int x = 0; x < 64; ++x) {
			double from_middle = glm::length(Vec2(x - 31.5, y - 31.5)) / 31.5;
			bool eye = glm::length(Vec2(std::abs(x - 31.5) - 11, y - 24)) < 4.5;
			// Opaque inside, then fading to nothing over the last sixteenth of the radius, about
			// two pixels, which gives a smooth edge. The absolute value above draws both eyes at
			// once, 11 to each side of the middle.
			face.set(x, y, (eye ? BLACK : Color(1, 0.85, 0.3)).with_alpha(clamped((1 - from_middle) * 16, 0, 1)));
		}
	auto smile = std::make_shared<Texture>(std::move(face));
	for (int i = 0; i < 4; ++i) {
		Sprite& sprite = world.make<Sprite>("Sprite", smile, 1.2);
		sprite.set_position({-4.7 + i * 1.0, 0.8 + i * 0.1, 1.6 - i * 0.6});
		sprite.set_angles({0, 0, i * 0.5});
		// The second is tinted and the fourth half faded, each against untouched neighbours.
		sprite.tint = i == 1 ? Color(0.5, 0.9, 1) : WHITE;
		sprite.set_opacity(i == 3 ? 0.5 : 1);
	}
	Text3D& text = world.make<Text3D>("Text", "+250", 90, 0.014);
	// Two of the colour's parts are above 1, so the letters are brighter than plain white.
	text.set_style({.font = &Font::display(),
					.size = 90,
					.color = Color(0.45, 2.1, 2.4),
					.outline = 10,
					.outline_color = Color(0.02, 0.1, 0.3)});
	text.set_position({-3.6, 3.4, 0});
	Text3D& plain = world.make<Text3D>("Leaning", "flat letters\nin space", 48, 0.012);
	plain.set_position({-3.5, 2.2, -1});
	plain.set_angles({-0.2, 0.7, 0});

	// Whole things fade, whatever they are made of.
	MeshRef ring = Mesh::torus(0.4, 0.8);
	for (int i = 0; i < 4; ++i) {
		MeshNode& fading = world.make<MeshNode>("Fading", ring, Material::plain(Color(1, 0.78, 0.34), 0.3, 1));
		fading.set_position({-0.6 + i * 0.9, 0.9, 1.5 - i * 0.8});
		fading.set_angles({PI / 2 - 0.2, 0.6, 0});
		// From 1 down to 0.16 in equal steps, each ring further back than the last.
		fading.set_opacity(1 - i * 0.28);
	}
	MaterialRef beam = Material::unlit(Color(0.4, 0.8, 1, 0.22), Material::ADD);
	// The cone has no caps, so one looks into it and its inner side must be drawn too.
	beam->two_sided = true;
	MeshNode& cone = world.make<MeshNode>("Beam", Mesh::cylinder(0.3, 1.1, 4.4, 48, 1, false, false), beam);
	// Half its height of 4.4 up, so that the wide end stands on the floor.
	cone.set_position({4.4, 2.2, 0});
	MaterialRef felt = Material::plain(Color(0.2, 0.6, 0.35), 0.95);
	felt->set("rim", 2.5);
	// The sphere is drawn a second time with this one, which adds a thin pink over the felt.
	felt->next_pass = Material::unlit(Color(1, 0.4, 0.7, 0.16), Material::ADD);
	world.make<MeshNode>("Twice", Mesh::sphere(0.7, 48, 24), felt).set_position({4.4, 0.7, 0});

	MaterialRef spark = Material::unlit(WHITE, Material::ADD);
	Particles::Throw how{.count = 90, .life = 1.2, .spread = 60, .speed = {2, 5.5}, .gravity = {0, -6, 0}, .size = {0.03, 0.1}};
	// The colours have to be set before the particles are made, since they are handed the whole
	// description there.
	how.colors = {Color(2.6, 1.6, 0.5), Color(2.2, 0.5, 1.1), Color(0.5, 1.6, 2.4)};
	Particles& sparks = world.make<Particles>("Sparks", Mesh::quad({1, 1}), spark, how);
	sparks.set_position({1, 2.6, -1});
	sparks.restart();

	View& view = booth.tree().root().make<View>("Token", 256, 256);
	// The small world has a camera, a light and a coin of its own, and borrows only the air from
	// the room.
	view.air = world.air;
	Camera& camera = view.make<Camera>();
	camera.orthographic = true;
	// The coin is 1 across and scaled by 1.6, so it fits into the 2 shown here with a margin.
	camera.extent = 2;
	camera.set_position({0, 0, 5});
	Light& light = view.make<Light>("Light", Light::SUN);
	light.set_angles({-0.6, 0.4, 0});
	view.make<MeshNode>("Coin", coin_mesh(), Material::plain(Color(1, 0.78, 0.34), 0.25, 1))
		.set_transform({scaled(turned({1.1, 0.4, 0}), Vec3(1.6)), {0, 0, 0}});
	// Takes the view's picture as its texture, so the quad in the room shows the small world.
	MaterialRef shown = Material::unlit(WHITE, Material::MIX, view.texture());
	MeshNode& screen = world.make<MeshNode>("Screen", Mesh::quad({1.6, 1.6}), shown);
	screen.set_position({2.4, 3.6, -2});
	// A third of a spark's life of 1.2, so the burst is open but not yet gone.
	booth.wait(0.4);
	booth.take("effects", {1600, 1000}, 1600);
}

static Sheet sheet("engine", [](Booth& booth) {
	shapes(booth);
	coins(booth);
	effects(booth);
});

}  // namespace
