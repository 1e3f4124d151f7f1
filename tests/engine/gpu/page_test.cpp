#include "tests/engine/gpu/booth.h"

#include "engine/tree/redraw.h"

namespace {
std::vector<int> bytes(const Picture& picture, int x, int y) {
	const uint8_t* p = picture.at(x, y);
	return {p[0], p[1], p[2]};
}
}  // namespace

// Colours of the page come out exactly as they are named, also through pictures, tints and fades.
TEST_F(GpuTest, ThePageShowsColoursExactly) {
	Picture one(1, 1);
	one.set(0, 0, Color::hex(0x336699));
	auto texture = std::make_shared<Texture>(one);
	Sketch& item = tree.root().make<Sketch>([&](Canvas& canvas) {
		canvas.rect({0, 0, 16, 64}, Color::hex(0xFF8040));
		canvas.picture(texture, {16, 0, 16, 64});
		canvas.rect({32, 0, 16, 64}, Color(1, 1, 1, 0.5));
	});
	Picture shot = picture();
	EXPECT_EQ(bytes(shot, 8, 30), (std::vector<int>{0xFF, 0x80, 0x40}));
	EXPECT_EQ(bytes(shot, 24, 30), (std::vector<int>{0x33, 0x66, 0x99}));
	EXPECT_NEAR(bytes(shot, 40, 30)[0], 128, 1);
	EXPECT_EQ(bytes(shot, 56, 30), (std::vector<int>{0, 0, 0}));
	// Brighter than white before it is darkened again.
	item.set_tint(Color(2, 1, 1));
	item.set_own_tint(Color(0.5, 0.5, 1));
	EXPECT_EQ(bytes(picture(), 8, 30), (std::vector<int>{0xFF, 0x40, 0x40}));
	item.set_alpha(0);
	EXPECT_EQ(bytes(picture(), 8, 30), (std::vector<int>{0, 0, 0}));
}

// Items are recorded once; a screen full of them takes a few draws, and moving one records nothing.
TEST_F(GpuTest, AFullPageTakesFewDraws) {
	std::vector<Sketch*> items;
	for (int i = 0; i < 60; ++i) {
		Sketch& item = tree.root().make<Sketch>([i](Canvas& canvas) {
			canvas.box({.fill = Color(0.2, 0.3, 0.4), .radius = 4}, {0, 0, 20, 10});
			canvas.text(std::to_string(i), {2, 9}, {.font = i % 2 ? &Font::body() : &Font::display(), .size = 9});
		});
		item.set_position({i % 6 * 10, i / 6 * 6});
		items.push_back(&item);
	}
	picture();
	EXPECT_EQ(gpu().counts().page, 1);
	uint64_t recorded = CanvasScene::recordings();
	for (Sketch* item : items) item->set_position(item->position() + Vec2(1, 0));
	items[3]->set_visible(false);
	picture();
	EXPECT_EQ(CanvasScene::recordings(), recorded);
	EXPECT_EQ(gpu().counts().page, 1);
}

TEST_F(GpuTest, LaterItemsCoverEarlierOnesAcrossPictures) {
	Picture green(1, 1), blue(1, 1);
	green.set(0, 0, Color(0, 1, 0));
	blue.set(0, 0, Color(0, 0, 1));
	TextureRef pictures[] = {std::make_shared<Texture>(green), std::make_shared<Texture>(blue)};
	auto patch = [&](int x, std::function<void(Canvas&)> paint) {
		tree.root().make<Sketch>(std::move(paint)).set_position({x, 0});
	};
	patch(0, [&](Canvas& c) { c.picture(pictures[0], {0, 0, 40, 64}); });
	patch(10, [&](Canvas& c) { c.rect({0, 0, 40, 64}, Color(1, 0, 0)); });
	patch(20, [&](Canvas& c) { c.picture(pictures[1], {0, 0, 40, 64}); });
	patch(30, [&](Canvas& c) { c.picture(pictures[0], {0, 0, 40, 64}); });
	Picture shot = picture();
	Hue expected[] = {GREEN, RED, BLUE, GREEN};
	for (int i = 0; i < 4; ++i) EXPECT_EQ(hue(shot, (5 + i * 10) / 64.0, 0.5), expected[i]) << i;
	EXPECT_EQ(gpu().counts().page, 3);
}

// Half floats, which shaders use unless told otherwise, can't tell 2301 from 2302.
TEST_F(GpuTest, ItemsStandOnTheirPixelDownToTheFootOfThePage) {
	Sketch& line = tree.root().make<Sketch>([](Canvas& c) { c.rect({0, 0, 64, 1}, WHITE); });
	for (int y : {7, 1033, 2301, 2398}) {
		line.set_position({0, y});
		Picture shot = picture(64, 2400);
		for (int row = y - 1; row <= y + 1; ++row) EXPECT_EQ(bytes(shot, 32, row)[0], row == y ? 255 : 0) << row;
	}
}

TEST_F(GpuTest, AddedLightBrightensAndClipsCut) {
	tree.root().make<Sketch>([](Canvas& c) { c.rect({0, 0, 64, 64}, Color(0, 0, 0.5)); });
	Sketch& light = tree.root().make<Sketch>([](Canvas& c) {
		c.set_blend(Material::ADD);
		c.rect({0, 0, 64, 64}, Color(0.5, 0, 0));
	});
	light.set_clip(Rect(0, 0, 32, 64));
	Picture shot = picture();
	EXPECT_EQ(bytes(shot, 31, 30), (std::vector<int>{128, 0, 128}));
	EXPECT_EQ(bytes(shot, 32, 30), (std::vector<int>{0, 0, 128}));
}

// A 2D effect gets the item's own pixels and values of its material; fading still works over it.
TEST_F(GpuTest, APageEffectPaintsItsItem) {
	Material::define("test/paint", R"(
uniform vec3 ink = seen(0.5, 0.0, 0.0);
uniform float border = 1000.0;
void paint(Spot p, inout vec4 color) { color.rgb = p.own.x < border ? ink : vec3(0.0, 1.0, 0.0); }
)");
	auto material = std::make_shared<Material>("test/paint");
	Sketch& item = tree.root().make<Sketch>([&](Canvas& c) {
		c.set_material(material);
		c.rect({0, 0, 40, 40}, WHITE);
	});
	item.set_position({10, 10});
	EXPECT_EQ(bytes(picture(), 20, 20), (std::vector<int>{128, 0, 0}));
	material->set("border", 20.0).set("ink", Color(0, 0, 1));
	Picture shot = picture();
	EXPECT_EQ(hue(shot, 25 / 64.0, 0.5), BLUE);
	EXPECT_EQ(hue(shot, 35 / 64.0, 0.5), GREEN);
	item.set_alpha(0.5);
	EXPECT_NEAR(bytes(picture(), 25, 30)[2], 128, 1);
}

// An effect that never moves is worked out once for what an item drew, all of it, and goes along with the item. The
// material's next pass shows what it made.
TEST_F(GpuTest, AKeptEffectIsWorkedOutOnceForADrawing) {
	Material::define("test/kept", R"(
#define KEPT
uniform vec3 ink = seen(1.0, 0.0, 0.0);
void paint(Spot p, inout vec4 color) { color.rgb = p.uv.y < 0.5 ? ink : vec3(0.0, 1.0, 0.0); }
)");
	Material::define("test/shown", "void paint(Spot p, inout vec4 color) { color = texture(drawn_picture, p.uv).bgra; }\n");
	auto material = std::make_shared<Material>("test/kept");
	Sketch& item = tree.root().make<Sketch>([&](Canvas& c) {
		c.set_material(material);
		c.rect({0, 0, 40, 40}, WHITE);
	});
	const auto upper = [&] { return hue(picture(), 20 / 64.0, 20 / 64.0); };
	item.set_position({-30, -30});
	picture();
	material->set("ink", Color(0, 0, 1));
	item.set_position({10, 10});
	EXPECT_EQ(upper(), RED);
	EXPECT_EQ(hue(picture(), 20 / 64.0, 40 / 64.0), GREEN);
	item.redraw();
	EXPECT_EQ(upper(), BLUE);
	material->next_pass = std::make_shared<Material>("test/shown");
	Redraw::ask();
	EXPECT_EQ(upper(), RED);
}

// What is drawn anew in every frame neither fills the GPU nor disturbs its neighbours.
TEST_F(GpuTest, DrawingAnewAllTheTimeKeepsItsSize) {
	int turn = 0;
	Sketch& busy = tree.root().make<Sketch>([&](Canvas& c) {
		for (int i = 0; i < 200 + turn % 50; ++i) c.circle({20, 20}, 10, Color(1, 0, 0));
	});
	tree.root().make<Sketch>([](Canvas& c) { c.rect({40, 40, 20, 20}, Color(0, 1, 0)); });
	size_t memory = 0;
	for (; turn < 60; ++turn) {
		busy.redraw();
		Picture shot = picture();
		ASSERT_EQ(hue(shot, 20 / 64.0, 20 / 64.0), RED) << turn;
		ASSERT_EQ(hue(shot, 50 / 64.0, 50 / 64.0), GREEN) << turn;
		if (turn == 20) memory = gpu().counts().memory;
	}
	EXPECT_LT(gpu().counts().memory, memory * 1.01);
}

// Pictures are cut out of nothing, which is mostly black: none of that may show at their edges,
// neither on the page nor in space.
TEST_F(GpuTest, PicturesHaveCleanEdges) {
	Picture half(4, 4);
	for (int y = 0; y < 4; ++y)
		for (int x = 0; x < 4; ++x) half.set(x, y, x < 2 ? WHITE : CLEAR);
	auto texture = std::make_shared<Texture>(half);
	World& world = this->world();
	world.air.background = WHITE;
	world.make<MeshNode>("", Mesh::quad({2, 2}), Material::unlit(WHITE, Material::MIX, texture));
	Picture in_space = picture();
	tree.root().make<Sketch>([&](Canvas& canvas) {
		canvas.rect({0, 0, 64, 64}, WHITE);
		canvas.picture(texture, {0, 0, 64, 64});
	});
	Picture on_page = picture();
	for (int x = 0; x < 64; ++x) {
		EXPECT_GE(bytes(on_page, x, 30)[1], 253) << x;
		EXPECT_GE(bytes(in_space, x, 30)[1], 250) << x;
	}
}

// A large page keeps what stands still as a picture. Whatever happens on it, it looks as if all were drawn anew.
TEST_F(GpuTest, WhatStandsStillIsKeptAndNeverShowsThePast) {
	constexpr int WIDE = 1000, HIGH = 1200;
	std::vector<Sketch*> items;
	auto add = [&](const Rect& at, const Color& color) {
		items.push_back(&tree.root().make<Sketch>([at, color](Canvas& c) { c.box({.fill = color, .radius = 20}, at); }));
	};
	for (int i = 0; i < 3; ++i) add({0, 0, WIDE, HIGH}, Color(0.2 * i, 0.5, 0.3));
	add({100, 100, 300, 300}, Color(1, 0.5, 0, 0.5));
	add({200, 200, 300, 300}, Color(0, 0.5, 1, 0.5));
	add({600, 600, 300, 300}, Color(1, 1, 1, 0.7));
	const std::function<void()> STEPS[] = {
		[] {},
		[&] { items[3]->set_position({50, 20}); },
		[&] { items[5]->set_visible(false); },
		[&] { items[4]->set_tint(Color(1, 0, 0)); },
		[&] { items[3]->set_position({60, 30}); },
		[&] { items[3]->set_position({70, 40}); },
		[&] { items[5]->set_visible(true); },
		[&] { items[4]->set_clip(Rect(200, 200, 100, 300)); },
		[] {},
	};
	int step = 0;
	for (const auto& happen : STEPS) {
		happen();
		const Picture kept = picture(WIDE, HIGH);
		const Picture fresh = Gpu::off_screen()->picture(tree, {WIDE, HIGH}, {WIDE, HIGH});
		EXPECT_TRUE(kept.pixels == fresh.pixels) << "after step " << step++;
	}
}
