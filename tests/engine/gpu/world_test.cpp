/*
 * Draws small scenes and compares a few pixels with what should be seen: order and blending,
 * shared draws, light and shade, views, textures that come and go, and when nothing need be drawn
 * at all. Most tests put nodes into the fixture's world, where 2 units fill the picture, so that a
 * place x appears at (x + 1) / 2 of its width. Many then change one thing and draw again with the
 * same GPU, whose counts tell about the last picture. Settings of Screen and World outlive a test,
 * so tests that change them put them back.
 */
#include "engine/tree/redraw.h"
#include "tests/engine/gpu/booth.h"

#include "engine/base/clock.h"
#include "engine/base/workers.h"
#include "engine/canvas/page_cover.h"
#include "engine/geometry/screen.h"
#include "engine/gpu/color_table.h"
#include "engine/gpu/scene_list.h"

namespace {

const Color PURE_RED(1, 0, 0), PURE_GREEN(0, 1, 0), PURE_BLUE(0, 0, 1);

MaterialRef flat(const Color& color, Material::Blend blend = Material::OPAQUE) { return Material::unlit(color, blend); }

// The sum of red, green and blue, from 0 for black to 765 for white.
int brightness(const Picture& picture, double x, double y) {
	const uint8_t* p = picture.at(static_cast<int>(x * picture.width), static_cast<int>(y * picture.height));
	return p[0] + p[1] + p[2];
}

}  // namespace

// A body that flew off beyond all numbers must not get among what is sorted by its distance.
TEST(Frustum, SeesNothingThatIsAtNoPlace) {
	// With the identity as its matrix the view is a cube from -1 to 1. The four numbers are a
	// ball's centre and radius. Comparisons with NAN are false, so a check that only asks whether
	// the ball is outside would let it through, and sorting by such a distance has no defined
	// order.
	const Frustum view(glm::mat4(1.0f));
	EXPECT_TRUE(view.sees({0, 0, 0, 0.1f}));
	EXPECT_FALSE(view.sees({NAN, 0, 0, 0.1f}));
	EXPECT_FALSE(view.sees({0, 0, 0, NAN}));
}

// Front faces run clockwise seen from outside, also on things that a placement mirrors.
TEST_F(GpuTest, OnlyFrontsAreSeen) {
	MeshNode& square = world().make<MeshNode>("", Mesh::quad({1, 1}), flat(PURE_RED));
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
	// Half a turn around y shows the camera the square's back.
	square.set_angles({0, PI, 0});
	EXPECT_EQ(hue(picture(), 0.5, 0.5), DARK);
	square.material()->two_sided = true;
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
	square.material()->two_sided = false;
	// This replaces the turn, so the front faces the camera again, but mirroring reverses the way
	// its corners run. Without making up for that, the square would vanish as a back.
	square.set_basis(scaled(Basis(1.0f), Vec3(-1, 1, 1)));
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
}

TEST_F(GpuTest, SeeThroughThingsCoverWhatIsBehindThemUnlessTheirPrioritySaysOtherwise) {
	World& world = this->world();
	// At 0.8 the upper one of two layers leaves only a fifth of the lower, so the hue tells which
	// was drawn last.
	Color thin = PURE_RED.with_alpha(0.8), other = PURE_BLUE.with_alpha(0.8);
	MeshNode& near = world.make<MeshNode>("near", Mesh::quad({1, 1}), flat(thin, Material::MIX));
	near.set_position({0, 0, 1});
	MeshNode& far = world.make<MeshNode>("far", Mesh::quad({1, 1}), flat(other, Material::MIX));
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
	near.set_position({0, 0, -1});
	EXPECT_EQ(hue(picture(), 0.5, 0.5), BLUE);
	// The red square is still behind at z -1, yet the higher priority has it drawn after the blue
	// one.
	near.material()->priority = 1;
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
	// A solid thing in front hides it, unless it asks not to be tested.
	world.make<MeshNode>("wall", Mesh::quad({1, 1}), flat(PURE_GREEN)).set_position({0, 0, 2});
	EXPECT_EQ(hue(picture(), 0.5, 0.5), GREEN);
	// Red is now the only one that ignores the wall's depth, and it is drawn after the solid
	// things, so it shows although the wall stands 3 units in front of it.
	near.material()->depth_test = false;
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
	(void)far;
}

// One material, two nodes, two looks; what is not set stays the shader's own.
TEST_F(GpuTest, ValuesMaySetForOneNodeAlone) {
	Material::define("test/own_values", R"(
#define UNLIT
uniform vec3 color = seen(0.0, 0.0, 1.0);
uniform float dim = 1.0;
void surface(Point p, inout Surface s) { s.albedo = color * dim; }
)");
	World& world = this->world();
	auto shared = std::make_shared<Material>("test/own_values");
	MeshNode& left = world.make<MeshNode>("", Mesh::quad({0.9, 0.9}), shared);
	left.set_position({-0.5, 0, 0});
	left.set("color", PURE_RED);
	world.make<MeshNode>("", Mesh::quad({0.9, 0.9}), shared).set_position({0.5, 0, 0});
	Picture before = picture();
	EXPECT_EQ(hue(before, 0.25, 0.5), RED);
	EXPECT_EQ(hue(before, 0.75, 0.5), BLUE);
	// A change to the shared material reaches the right node alone, because the left one's own
	// value goes first.
	shared->set("color", PURE_GREEN);
	Picture after = picture();
	EXPECT_EQ(hue(after, 0.25, 0.5), RED);
	EXPECT_EQ(hue(after, 0.75, 0.5), GREEN);
}

TEST_F(GpuTest, PicturesAreInTheirPlacesFromTheFirstDrawOn) {
	Material::define("test/two_pictures", R"(
#define UNLIT
uniform sampler2D left = white;
uniform sampler2D right = white;
void surface(Point p, inout Surface s) { s.albedo = p.uv.x < 0.5 ? texture(left, p.uv).rgb : texture(right, p.uv).rgb; }
)");
	auto plain = [](const Color& color) {
		Picture one(1, 1, 3);
		one.set(0, 0, color);
		return std::make_shared<Texture>(one);
	};
	auto material = std::make_shared<Material>("test/two_pictures");
	material->set("left", plain(PURE_RED)).set("right", plain(PURE_GREEN));
	world().make<MeshNode>("", Mesh::quad({2, 2}), material);
	// Only the very first picture counts here; a second one could hide that the two textures were
	// mixed up when the program was new.
	Picture first = picture();
	EXPECT_EQ(hue(first, 0.25, 0.5), RED);
	EXPECT_EQ(hue(first, 0.75, 0.5), GREEN);
}

TEST_F(GpuTest, CopiesBringTheirPlaceColourAndData) {
	Material::define("test/copies", R"(
#define UNLIT
void surface(Point p, inout Surface s) { s.albedo = p.tint.rgb + vec3(0.0, p.data.y, 0.0); }
)");
	Instances& copies = world().make<Instances>("", Mesh::quad({0.4, 0.4}), std::make_shared<Material>("test/copies"));
	copies.set_count(4);
	for (int i = 0; i < 4; ++i) {
		// The copies stand at x -0.75, -0.25, 0.25 and 0.75, which are 0.125, 0.375, 0.625 and
		// 0.875 of the width. Being 0.4 wide they don't touch.
		copies.set_placement(i, Transform::at(Vec3(-0.75 + 0.5 * i, 0, 0)));
		copies.set_color(i, i == 1 ? PURE_RED : i == 2 ? PURE_BLUE : BLACK);
	}
	// The last copy's colour is black, so its green can come only from its data, whose second
	// number the effect adds to green.
	copies.set_data(3, {0, 1, 0, 0});
	Picture all = picture();
	Hue expected[] = {DARK, RED, BLUE, GREEN};
	for (int i = 0; i < 4; ++i) EXPECT_EQ(hue(all, 0.125 + 0.25 * i, 0.5), expected[i]) << i;
	// All four copies go in one draw.
	EXPECT_EQ(gpu().counts().visible, 1);
	// Leaves out the last of the four copies without changing their count.
	copies.set_shown(3);
	EXPECT_EQ(hue(picture(), 0.875, 0.5), DARK);
}

TEST_F(GpuTest, ThingsThatLookAlikeShareADraw) {
	World& world = this->world();
	MeshRef mesh = Mesh::box({0.1, 0.1, 0.1});
	MaterialRef looks[] = {flat(PURE_RED), flat(PURE_BLUE)};
	for (int i = 0; i < 40; ++i) {
		MeshNode& node = world.make<MeshNode>("", mesh, looks[i % 2]);
		// The two looks alternate and each box has its own depth, so neither the order of making
		// nor that of distance puts equal ones side by side.
		node.set_position({(i % 8 - 4) * 0.2, (i / 8 - 2) * 0.2, i * 0.01});
	}
	// At x 50 it is far outside the 2 units that the camera sees; if it weren't left out, its
	// green would cost a third draw.
	world.make<MeshNode>("aside", mesh, flat(PURE_GREEN)).set_position({50, 0, 0});
	picture();
	EXPECT_EQ(gpu().counts().visible, 2);
	EXPECT_EQ(gpu().counts().shadow, 0);
	EXPECT_EQ(gpu().counts().page, 0);
}

TEST_F(GpuTest, ABranchFadesAsAWhole) {
	World& world = this->world();
	MeshNode& above = world.make<MeshNode>("", Mesh::quad({0.1, 0.1}), flat(PURE_GREEN));
	above.make<MeshNode>("", Mesh::box({1, 1, 1}), flat(WHITE));
	// The point lies at x -0.2, on the child's box but beside the parent's small square. So what
	// is measured is how the parent's opacity acts on its child.
	int whole = brightness(picture(), 0.4, 0.4);
	above.set_opacity(0.4);
	int faded = brightness(picture(), 0.4, 0.4);
	EXPECT_LT(faded, whole * 0.8);
	EXPECT_GT(faded, whole * 0.3);
	above.set_visible(false);
	EXPECT_EQ(brightness(picture(), 0.4, 0.4), 0);
}

// The sun's shadow lies where it should, is soft, and plain ground has none of its own.
TEST_F(GpuTest, OnlyWhatStandsInTheSunThrowsShade) {
	World& world = this->world();
	world.air.ambient_energy = 0.2;
	world.air.reflection_energy = 0;
	Camera& camera = *world.camera();
	camera.extent = 6;
	// The small z keeps the view from running exactly along the y axis, where a camera that holds
	// y upwards has no defined sides.
	camera.set_position({0, 8, 0.01});
	camera.look_at({0, 0, 0});
	Light& sun = world.make<Light>("", Light::SUN);
	sun.casts_shadow = true;
	sun.specular = 0;
	sun.set_angles({-PI / 4, PI / 2, 0});  // from +x, halfway down
	MeshNode& floor = world.make<MeshNode>("", Mesh::plane({20, 20}), Material::plain(Color(0.7, 0.7, 0.7), 1));
	MeshNode& box = world.make<MeshNode>("", Mesh::box({1, 1, 1}), Material::plain(Color(0.7, 0.7, 0.7), 1));
	box.set_position({0, 0.5, 0});
	Picture shot = picture(96, 96);
	// The picture shows 6 units, so 0.33 lies at x -1.02 and 0.9 at 2.4. The box is 1 high and the
	// sun stands at 45 degrees, which puts its shade from x -0.5 to -1.5.
	int lit = brightness(shot, 0.9, 0.5), shaded = brightness(shot, 0.33, 0.5);
	EXPECT_LT(shaded, lit * 0.7);
	// These places lie on the sunny side of the box. Ground that wrongly shaded itself would show
	// here as spots darker than the rest.
	for (double x : {0.7, 0.8, 0.95}) EXPECT_NEAR(brightness(shot, x, 0.5), lit, 6) << "at " << x;
	// One draw for the floor and one for the box, as both may throw shade.
	EXPECT_EQ(gpu().counts().shadow, 2);
	int between = 0;
	// The first 40 pixels reach from x -3 to about -0.5 and so cross the shade's far edge. With a
	// hard edge hardly a pixel there would be neither lit nor shaded.
	for (int x = 0; x < 40; ++x) {
		int here = brightness(shot, x / 96.0, 0.5);
		between += here > shaded + 20 && here < lit - 20;
	}
	EXPECT_GE(between, 2);
	box.shadow = Drawn::NO_SHADOW;
	floor.shadow = Drawn::NO_SHADOW;
	EXPECT_NEAR(brightness(picture(96, 96), 0.33, 0.5), lit, 6);
	EXPECT_EQ(gpu().counts().shadow, 0);
}

// What stands in from afar is blue here, so that one sees it. A flat view has no afar.
TEST_F(GpuTest, SimplerFormsStandInWhereNobodySeesHowFarTheyStray) {
	const auto square = [](const Vec4& color) {
		const MeshRef mesh = Mesh::quad({2, 2});
		mesh->colors.assign(4, color);
		return mesh;
	};
	const MeshRef mesh = square({1, 0, 0, 1});
	// The number says how far the simpler mesh strays from the full one, in units of the world. It
	// stands in once a pixel covers more than that.
	mesh->simpler.push_back({0.05, square({0, 0, 1, 1})});
	Material::define("painted corners", "#define UNLIT\nvoid surface(Point p, inout Surface s) { s.albedo = p.color.rgb; }");
	World& world = this->world();
	Camera& camera = *world.camera();
	world.make<MeshNode>("", mesh, std::make_shared<Material>("painted corners"));
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
	camera.orthographic = false;
	camera.angle = 30;
	// With 30 degrees over 64 pixels, a pixel at distance 3 covers 2 * 3 * tan(15°) / 64, about
	// 0.025, which is less than 0.05, so the full mesh stays. At 18 it is about 0.15, and the blue
	// one takes over.
	for (auto [away, seen] : {std::pair(3, RED), {18, BLUE}}) {  // a pixel covers 0.025, or 0.15
		camera.set_position({0, 0, away});
		EXPECT_EQ(hue(picture(), 0.5, 0.5), seen) << away;
	}
}

// Where a panel hides all of it, the 3D picture stays empty.
TEST_F(GpuTest, WhatAPanelHidesIsNotDrawn) {
	world().make<MeshNode>("", Mesh::quad({2, 2}), Material::unlit(PURE_RED, Material::OPAQUE));
	CanvasItem& panel = tree.root().make<CanvasItem>();
	panel.make<PageCover>(Rect(0, 0, SIZE / 4, SIZE));
	// The cover now lies from 16 to 32 of the page's 64 pixels, which holds 0.3 but neither 0.2
	// nor 0.6. The panel itself paints nothing, so the place it hides comes out dark.
	panel.set_position({SIZE / 4, 0});
	const auto seen = [this](double x) { return hue(picture(), x, 0.5); };
	EXPECT_EQ(seen(0.2), RED);
	EXPECT_EQ(seen(0.3), DARK);
	EXPECT_EQ(seen(0.6), RED);
	panel.set_alpha(0.9);
	EXPECT_EQ(seen(0.3), RED) << "it shines through";
	panel.set_alpha(1);
	// An unseen panel must not hide anything either, although it is fully opaque again.
	panel.set_visible(false);
	EXPECT_EQ(seen(0.3), RED);
}

TEST_F(GpuTest, LampsShineOnTheirLayersAndWithinTheirCone) {
	World& world = this->world();
	world.air.ambient_energy = world.air.reflection_energy = 0;
	MaterialRef matt = Material::plain(WHITE, 1);
	MeshNode& left = world.make<MeshNode>("", Mesh::quad({0.9, 0.9}), matt);
	left.set_position({-0.5, 0, 0});
	MeshNode& right = world.make<MeshNode>("", Mesh::quad({0.9, 0.9}), matt);
	right.set_position({0.5, 0, 0});
	// Layers are bits: the right square is on the second one only, which the lamp doesn't reach
	// until its own layers are 3, both bits together.
	right.layers = 2;
	Light& lamp = world.make<Light>("", Light::SPOT);
	lamp.set_position({0, 0, 2});
	lamp.cone = 80;
	Picture first = picture();
	EXPECT_GT(brightness(first, 0.25, 0.5), 200);
	EXPECT_EQ(brightness(first, 0.75, 0.5), 0);
	lamp.layers = 3;
	EXPECT_GT(brightness(picture(), 0.75, 0.5), 200);
	// The point at 0.75 is 0.5 aside at a distance of 2, about 14 degrees off the lamp's axis, so
	// a cone of 10 misses it.
	lamp.cone = 10;
	EXPECT_LT(brightness(picture(), 0.75, 0.5), 20);
	lamp.cone = 80;
	lamp.set_dimmer(0);
	EXPECT_EQ(brightness(picture(), 0.25, 0.5), 0);
}

TEST_F(GpuTest, AMaterialsNextPassLiesOverTheFirst) {
	MaterialRef look = flat(PURE_RED);
	look->next_pass = flat(PURE_BLUE, Material::ADD);
	world().make<MeshNode>("", Mesh::sphere(0.8), look);
	Picture shot = picture();
	// Red and blue are checked one by one, because a hue names only the stronger of them. If the
	// second pass replaced the first instead of adding to it, red would be missing.
	const uint8_t* middle = shot.at(SIZE / 2, SIZE / 2);
	EXPECT_GT(middle[0], 200);
	EXPECT_GT(middle[2], 200);
	EXPECT_EQ(gpu().counts().visible, 2);
}

TEST_F(GpuTest, AViewIsAPictureForOthersAndStaysWhenFrozen) {
	World& world = this->world();
	// The view comes after the world in the tree, yet has to be drawn before it: the world's first
	// picture already shows what is in it.
	View& view = tree.root().make<View>("View", 32, 32);
	view.air.glow = 0;
	Camera& camera = view.make<Camera>();
	camera.orthographic = true;
	camera.extent = 2;
	camera.set_position({0, 0, 5});
	MeshNode& inside = view.make<MeshNode>("", Mesh::quad({1, 2}), flat(PURE_GREEN));
	inside.set_position({0, 1, 0});  // the upper half's middle
	world.make<MeshNode>("", Mesh::quad({2, 2}), Material::unlit(WHITE, Material::MIX, view.texture()));
	Picture shot = picture();
	EXPECT_EQ(hue(shot, 0.5, 0.25), GREEN);
	// Together with the line before, this proves that the view's picture isn't upside down.
	EXPECT_EQ(hue(shot, 0.5, 0.75), DARK);
	EXPECT_EQ(hue(shot, 0.1, 0.25), DARK);
	view.update = View::FROZEN;
	// Hiding the node must change nothing while the view is frozen; only ONCE lets it be drawn
	// again, and then it goes back to FROZEN by itself.
	inside.set_visible(false);
	EXPECT_EQ(hue(picture(), 0.5, 0.25), GREEN);
	view.update = View::ONCE;
	EXPECT_EQ(hue(picture(), 0.5, 0.25), DARK);
	EXPECT_EQ(view.update, View::FROZEN);
}

// A phone may take the GPU's copies away at any time.
TEST_F(GpuTest, EverythingIsMadeAnewAfterALostContext) {
	World& world = this->world();
	Picture checks(2, 1);
	checks.set(0, 0, PURE_RED);
	checks.set(1, 0, PURE_BLUE);
	auto texture = std::make_shared<Texture>(checks);
	// Hard edges, without mixing of neighbouring pixels.
	texture->smooth = texture->mipmaps = false;
	world.make<MeshNode>("", Mesh::quad({2, 1}), Material::unlit(WHITE, Material::OPAQUE, texture));
	View& view = tree.root().make<View>("View", 16, 16);
	view.make<Camera>().set_position({0, 0, 5});
	view.make<MeshNode>("", Mesh::quad({9, 9}), flat(PURE_GREEN));
	// After the first picture this view is at rest. Its contents exist only on the GPU, so a lost
	// context must have it drawn once more, though nobody asks for that.
	view.update = View::ONCE;
	tree.root().make<Sketch>([&](Canvas& canvas) {
		canvas.picture(view.texture(), {0, 0, 16, 16});
		canvas.text("A", {40, 60}, {.size = 24});
	});
	Picture before = picture();
	EXPECT_EQ(hue(before, 0.1, 0.1), GREEN);
	EXPECT_EQ(hue(before, 0.2, 0.5), RED);
	gpu().context_lost();
	Picture after = picture();
	EXPECT_EQ(before.pixels, after.pixels);
	// A second loss shows that what was made anew can be made anew again.
	gpu().context_lost();
	EXPECT_EQ(before.pixels, picture().pixels);
}

// A phone's memory need not hold all games that were visited.
TEST_F(GpuTest, WhatWasDrawnScenesAgoGivesItsRoomBackAndComesAgain) {
	Picture red(256, 256);
	for (int y = 0; y < red.height; ++y)
		for (int x = 0; x < red.width; ++x) red.set(x, y, PURE_RED);
	const auto texture = std::make_shared<Texture>(red);
	Sketch& shown = tree.root().make<Sketch>([&](Canvas& canvas) { canvas.picture(texture, {0, 0, SIZE, SIZE}); });
	const auto memory_in = [this](const char* scene) {
		tree.set_scene(&tree.root().make<Node>("Scene"), scene);
		// Without asking, a page on which nothing changed wouldn't be drawn, and draw() would
		// return false.
		Redraw::ask();
		EXPECT_TRUE(gpu().draw(tree, {SIZE, SIZE}, {SIZE, SIZE}));
		return gpu().counts().memory;
	};
	const size_t full = memory_in("game");
	shown.set_visible(false);
	const size_t weight = red.pixels.size();
	// Going to and fro between two scenes, or naming the same one twice, must not let the hidden
	// picture go: the memory falls by less than its weight.
	for (const char* near : {"home", "home", "game", "game", "home"}) EXPECT_GT(memory_in(near) + weight, full) << near;
	// Another scene name makes the picture old enough, and at least its whole weight is given
	// back.
	EXPECT_LE(memory_in("another game") + weight, full);
	shown.set_visible(true);
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
}

// Only the GPU holds what can be decoded again, also after the phone took its copy away.
TEST_F(GpuTest, PixelsAreLetGoOnceTheyWereDrawn) {
	Picture red(64, 64);
	for (int y = 0; y < red.height; ++y)
		for (int x = 0; x < red.width; ++x) red.set(x, y, PURE_RED);
	int decoded = 0;
	// The second argument makes the pixels again when they are needed; here it also counts how
	// often.
	const auto texture = std::make_shared<Texture>(red, [&] { return ++decoded, red; });
	tree.root().make<Sketch>([&](Canvas& canvas) { canvas.picture(texture, {0, 0, SIZE, SIZE}); });
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
	// The pixels that came with the texture served the first picture, and the GPU's copy the
	// second.
	EXPECT_EQ(decoded, 0);
	gpu().context_lost();
	EXPECT_EQ(hue(picture(), 0.5, 0.5), RED);
	EXPECT_EQ(decoded, 1);
	// Asking for the pixels decodes them once more, since drawing had let them go again.
	EXPECT_EQ(texture->picture().pixels, red.pixels);
	EXPECT_EQ(decoded, 2);  // nothing had stayed
}

// A picture that the 3D scene shows and then the page as well isn't decoded again in that frame, unless its see-through parts
// lie there in another way.
TEST_F(GpuTest, PicturesWithoutAlphaAreThereOnceForAll) {
	World& world = this->world();
	Material::define("test/poster", "uniform sampler2D poster;\nvoid surface(Point p, inout Surface s) { s.albedo = texture(poster, p.uv).rgb; }\n");
	// The second number is how often the picture has to be decoded for the page: not at all with
	// three channels, once with four.
	for (auto [channels, again] : {std::pair(3, 0), {4, 1}}) {
		Picture red(64, 64, channels);
		for (int y = 0; y < red.height; ++y)
			for (int x = 0; x < red.width; ++x) red.set(x, y, PURE_RED);
		int decoded = 0;
		const auto texture = std::make_shared<Texture>(red, [&] { return ++decoded, red; });
		const auto material = std::make_shared<Material>("test/poster");
		material->set("poster", texture);
		world.make<MeshNode>("", Mesh::quad({1, 1}), material);
		// The scene has to be drawn alone first, so that the texture is on the GPU before the page
		// wants it.
		picture();
		Sketch& shown = tree.root().make<Sketch>([&](Canvas& canvas) { canvas.picture(texture, {0, 0, 8, 8}); });
		EXPECT_EQ(hue(picture(), 0.05, 0.05), RED);
		EXPECT_EQ(decoded, again) << channels;
		shown.free_now();
	}
}

// A little in each frame, so that none is late.
TEST_F(GpuTest, ALargePictureIsSentBitByBit) {
	Picture checks(1024, 256);
	for (int y = 0; y < checks.height; ++y)
		for (int x = 0; x < checks.width; ++x) checks.set(x, y, y < 128 ? PURE_RED : PURE_BLUE);
	int decoded = 0;
	Picture unpainted;
	// Only the size is known at first. The pixels are empty, so they must come from the function
	// below.
	unpainted.width = checks.width, unpainted.height = checks.height;
	const auto texture = std::make_shared<Texture>(unpainted, [&] { return ++decoded, checks; });
	int frames = 1;
	// send() returns false as long as a part is still to come. Each turn stands for a frame, and
	// settle() gives the workers a chance to go on with their part in between.
	while (!gpu().send(*texture, 0)) {
		Workers::settle(10);
		++frames;
	}
	EXPECT_GT(frames, 8);
	EXPECT_TRUE(gpu().send(*texture, 0));
	tree.root().make<Sketch>([&](Canvas& canvas) { canvas.picture(texture, {0, 0, SIZE, SIZE}); });
	const Picture seen = picture();
	EXPECT_EQ(hue(seen, 0.5, 0.25), RED);
	EXPECT_EQ(hue(seen, 0.5, 0.75), BLUE);
	EXPECT_EQ(decoded, 1);
}

TEST_F(GpuTest, AScreenAtRestIsNotDrawn) {
	MeshNode& node = world().make<MeshNode>("", Mesh::quad({1, 1}), flat(PURE_RED));
	auto drawn = [this] { return gpu().draw(tree, {SIZE, SIZE}, {SIZE, SIZE}); };
	// The first frames may still find something to do, so this goes on until one has nothing to
	// draw.
	while (drawn()) {}
	EXPECT_FALSE(drawn());
	node.set_position({0.1, 0, 0});
	EXPECT_TRUE(drawn());
	EXPECT_FALSE(drawn());
	// Nothing moved, but a new size alone calls for a new picture.
	EXPECT_TRUE(gpu().draw(tree, {SIZE, SIZE}, {SIZE, SIZE * 2}));

	// What moves with the time alone keeps the picture going.
	Material::define("test/moving",
					 "#define UNLIT\nvoid surface(Point p, inout Surface s) { s.albedo = vec3(fract(frame.time)); }\n");
	node.set_material(std::make_shared<Material>("test/moving"));
	for (int i = 0; i < 3; ++i) EXPECT_TRUE(drawn());
}

TEST_F(GpuTest, WarmingLeavesNothingToBuild) {
	Material::define("test/warmed", "void surface(Point p, inout Surface s) { s.albedo = vec3(1.0); }\n");
	World& world = this->world();
	MeshNode& node = world.make<MeshNode>("", Mesh::sphere(0.5), std::make_shared<Material>("test/warmed"));
	EXPECT_FALSE(gpu().warm(world, 0));  // no time at all
	// Without a limit everything is built in one go, after which even a call with no time finds
	// nothing left.
	EXPECT_TRUE(gpu().warm(world));
	EXPECT_TRUE(gpu().warm(world, 0));
	(void)node;
}

// At half size the 3D picture still fills the page.
TEST_F(GpuTest, TheScaleOf3DChangesOnlyItsSharpness) {
	world().make<MeshNode>("", Mesh::quad({1, 1}), flat(PURE_RED));
	for (double scale : {1.0, 0.5}) {
		World::scale = scale;
		Picture shot = picture();
		// The square fills 0.25 to 0.75 of the page. Were the smaller picture not stretched, 0.3
		// and 0.7 couldn't both be red while 0.1 is dark.
		EXPECT_EQ(hue(shot, 0.3, 0.3), RED) << scale;
		EXPECT_EQ(hue(shot, 0.7, 0.7), RED) << scale;
		EXPECT_EQ(hue(shot, 0.1, 0.5), DARK) << scale;
	}
	World::scale = 1;
}

// A GPU first draws how far everything is, to light only what is seen. Corners that an effect moves must be where they
// are lit then, also when it says that its shadow stays behind.
TEST_F(GpuTest, MovedCornersAreSeenWhoeverDraws) {
	Material::define("test/nearer", R"(
#define UNLIT
#define STILL
#ifdef VERTEX
uniform float lift = 0.0;
void vertex(inout Vertex v) { v.position.z += lift; }
#else
void surface(Point p, inout Surface s) { s.albedo = vec3(1.0, 0.0, 0.0); }
#endif
)");
	World& world = this->world();
	auto moved = std::make_shared<Material>("test/nearer");
	world.make<MeshNode>("", Mesh::quad({2, 2}), moved);
	// Covers the right half at z 1. The red square is lifted to -2, behind it, or to 2, in front
	// of it, while its corners were made at 0. If depth were taken from there, the right half
	// would come out the same both times.
	world.make<MeshNode>("", Mesh::quad({1, 2}), flat(PURE_BLUE)).set_position({0.5, 0, 1});
	const bool by_processor = Screen::by_processor;
	for (bool there : {true, false})
		for (auto [lift, right] : {std::pair(-2.0, BLUE), {2.0, RED}}) {
			Screen::by_processor = there;
			moved->set("lift", lift);
			const Picture shot = picture();
			EXPECT_EQ(hue(shot, 0.25, 0.5), RED) << there << lift;
			EXPECT_EQ(hue(shot, 0.75, 0.5), right) << there << lift;
		}
	Screen::by_processor = by_processor;
}

// By samples on a GPU; a processor has none and softens the finished picture.
TEST_F(GpuTest, EdgesAreSoftWhoeverDraws) {
	MeshNode& square = world().make<MeshNode>("", Mesh::quad({1, 1}), flat(PURE_RED));
	// Turned a little, so that the edges run slantwise across the pixels; upright ones could fall
	// exactly between them and have nothing to soften.
	square.set_angles({0, 0, 0.3});
	const bool by_processor = Screen::by_processor;
	for (bool there : {true, false}) {
		Screen::by_processor = there;
		const Picture shot = picture();
		int between = 0;
		for (int y = 0; y < shot.height; ++y)
			for (int x = 0; x < shot.width; ++x) between += shot.at(x, y)[0] > 20 && shot.at(x, y)[0] < 250;
		// Each edge is about 32 pixels long, 128 in all, so more than 40 mixed ones can't come
		// from the corners alone.
		EXPECT_GT(between, 40) << there;
		EXPECT_EQ(hue(shot, 0.5, 0.5), RED);
	}
	Screen::by_processor = by_processor;
}

// The table's steps must not show, whatever the air makes of colours. Light goes through the film first.
TEST_F(GpuTest, ColoursAreDevelopedAsTheCurveSays) {
	World& world = this->world();
	MeshNode& square = world.make<MeshNode>("", Mesh::quad({2, 2}), flat(WHITE));
	// The expected curve, scaled so that 0 stays 0 and 1 stays 1. In between it lifts: 0.5 becomes
	// about 0.401 / 0.578, which is 0.69.
	const auto filmed = [](double light) {
		const auto film = [](double x) { return (x * (0.22 * x + 0.03) + 0.002) / (x * (0.22 * x + 0.3) + 0.06) - 1.0 / 30; };
		return film(2 * light) / film(2);
	};
	for (const auto& [saturation, contrast] : {std::pair(1.0, 1.0), {1.1, 1.04}, {0.5, 1.2}}) {
		world.air.saturation = saturation;
		world.air.contrast = contrast;
		for (const Color& color : {Color(0.03, 0.05, 0.04), Color(0.2, 0.1, 0.4), Color(0.9, 0.6, 0.2), Color(1, 1, 0.97)}) {
			square.set_material(flat(color));
			const Color light = color.to_linear();
			// The order matters: to linear light, through the film, and only then to the air's
			// saturation and contrast.
			const Color seen = ColorTable::shown({filmed(light.r), filmed(light.g), filmed(light.b)}, world.air);
			const Picture shot = picture();
			const uint8_t* there = shot.at(SIZE / 2, SIZE / 2);
			// A difference of 2 in 255 is allowed in each of the three parts.
			for (const auto& [part, wanted] : {std::pair(0, seen.r), {1, seen.g}, {2, seen.b}})
				EXPECT_NEAR(there[part], wanted * 255, 2) << color.r << " " << part << " " << saturation;
		}
	}
}

TEST_F(GpuTest, TheGpusOwnTimeIsMeasuredOnRequest) {
	world().make<MeshNode>("", Mesh::sphere(0.9), Material::plain(WHITE));
	picture();
	// Until timing is asked for, this stays at 0.
	EXPECT_EQ(gpu().counts().gpu_msec, 0);
	Screen::timed = true;
	for (int i = 0; i < 2; ++i) picture();
	EXPECT_GT(gpu().counts().gpu_msec, 0) << "the last picture's, once it is over";
	Screen::timed = false;
}
