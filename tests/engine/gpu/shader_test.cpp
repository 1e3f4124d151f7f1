#include "tests/engine/gpu/booth.h"

#include "engine/gpu/shader_text.h"

// What an effect declares is what it holds until somebody sets it.
TEST(ShaderText, TellsItsInputsWithTheirFirstValues) {
	Material::define("test/inputs", R"(
uniform float wear = 0.5;
uniform highp int kind = 3;
uniform bool on = true;
uniform vec2 size = vec2(2.0, 3.0);
uniform vec3 paint = seen(1.0, 0.5, 0.0);  // a colour
uniform vec4 all = 0.25;
uniform vec3 places[4];
uniform sampler2D grime = grey;
void surface(Point p, inout Surface s) {}
)");
	auto text = ShaderText::load("test/inputs");
	ASSERT_TRUE(text);
	auto start = [&](const char* name) { return text->input(name)->start; };
	EXPECT_EQ(start("wear"), std::vector<float>{0.5f});
	EXPECT_EQ(start("kind"), std::vector<float>{3.0f});
	EXPECT_EQ(start("on"), std::vector<float>{1.0f});
	EXPECT_EQ(start("size"), (std::vector<float>{2.0f, 3.0f}));
	EXPECT_NEAR(start("paint")[1], Color(0, 0.5, 0).to_linear().g, 1e-6);
	EXPECT_EQ(start("all"), std::vector<float>(4, 0.25f));
	EXPECT_EQ(start("places").size(), 12u);
	EXPECT_EQ(text->input("grime")->picture, "grey");
	EXPECT_EQ(text->input("albedo"), nullptr);
	EXPECT_EQ(text->text().find("= 0.5"), std::string::npos);
}

TEST_F(GpuTest, ABrokenShaderIsToldWithItsLineAndReplaced) {
	Material::define("test/broken", "uniform float x;\n#include \"noise\"\nvoid surface(Point p, inout Surface s) {\n\ts.albedo = nonsense;\n}\n");
	MeshNode& node = world().make<MeshNode>("", Mesh::quad({1, 1}), std::make_shared<Material>("test/broken"));
	Log::Ear ear;
	picture();
	EXPECT_TRUE(ear.heard("test/broken.glsl:4")) << testing::PrintToString(ear.lines());
	node.set_material(std::make_shared<Material>("test/never_written"));
	picture();
	EXPECT_TRUE(ear.heard("there is no shader named test/never_written"));
	EXPECT_EQ(gpu().counts().visible, 1);
}

// Every effect that the app brings along compiles.
TEST_F(GpuTest, AllShadersOfTheAppCompile) {
	World& world = this->world();
	Log::Ear ear;
	for (const char* sky : {"sky/even", "sky/gradient"}) {
		world.air.sky = std::make_shared<Material>(sky);
		picture();
	}
	for (const char* shader : {"plain", "unlit", "letters"}) world.make<MeshNode>("", Mesh::quad({1, 1}), std::make_shared<Material>(shader));
	picture();
	EXPECT_TRUE(ear.lines().empty()) << testing::PrintToString(ear.lines());
}
