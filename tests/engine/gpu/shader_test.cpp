/*
 * Checks how the text of an effect becomes a program: what its declarations tell, which variants
 * it is built in, and what happens when it is broken. Some tests define a small effect by name,
 * put it on a mesh, draw it and look at a few points or at what the log said. An effect has to be
 * defined before a material of that name is drawn, and an Ear has to exist before the picture
 * whose messages it shall catch. Two tests walk through the shader folder instead.
 */
#include "tests/engine/gpu/booth.h"

#include "engine/base/files.h"
#include "engine/geometry/surroundings.h"
#include "engine/gpu/shader_text.h"

#include <filesystem>
#include <regex>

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
uniform mat3 turn;
#define UNLIT
void surface(Point p, inout Surface s) {}
)");
	auto text = ShaderText::load("test/inputs");
	ASSERT_TRUE(text);
	auto start = [&](const char* name) { return text->input(name)->start; };
	EXPECT_EQ(start("wear"), std::vector<float>{0.5f});
	EXPECT_EQ(start("kind"), std::vector<float>{3.0f});
	EXPECT_EQ(start("on"), std::vector<float>{1.0f});
	EXPECT_EQ(start("size"), (std::vector<float>{2.0f, 3.0f}));
	// What seen() holds is a colour as it looks on the screen, kept here in linear light. Only the
	// 0.5 can prove that, since 0 and 1 stay what they are.
	EXPECT_NEAR(start("paint")[1], Color(0, 0.5, 0).to_linear().g, 1e-6);
	EXPECT_EQ(start("all"), std::vector<float>(4, 0.25f));
	// Nothing is given for the array, yet it has room for its 4 x 3 numbers.
	EXPECT_EQ(start("places").size(), 12u);
	EXPECT_EQ(text->input("grime")->picture, "grey");
	EXPECT_EQ(text->input("albedo"), nullptr);
	// A mat3 is declared above but isn't listed among the inputs, just like a name that was never
	// declared.
	EXPECT_EQ(text->input("turn"), nullptr);
	// The first values must be gone from the text, as GLSL ES allows none on a uniform.
	EXPECT_EQ(text->text().find("= 0.5"), std::string::npos);
	EXPECT_TRUE(text->has("surface") && text->switched("UNLIT"));
	EXPECT_FALSE(text->has("sky") || text->switched("LIT"));
}

TEST_F(GpuTest, ABrokenShaderIsToldWithItsLineAndReplaced) {
	Material::define(
		"test/broken",
		"uniform float x;\n#include \"noise\"\nvoid surface(Point p, inout Surface s) {\n\ts.albedo = nonsense;\n}\n");
	MeshNode& node = world().make<MeshNode>("", Mesh::quad({1, 1}), std::make_shared<Material>("test/broken"));
	Log::Ear ear;
	picture();
	EXPECT_TRUE(ear.heard("test/broken.glsl:4")) << testing::PrintToString(ear.lines());
	node.set_material(std::make_shared<Material>("test/never_written"));
	picture();
	EXPECT_TRUE(ear.heard("there is no shader named test/never_written"));
	// The node is drawn all the same, though its shader doesn't exist.
	EXPECT_EQ(gpu().counts().visible, 1);
}

// Every effect that the app brings along compiles.
TEST_F(GpuTest, AllShadersOfTheAppCompile) {
	World& world = this->world();
	Log::Ear ear;
	// A world has one sky at a time, so each of them needs a picture of its own.
	for (const char* sky : {"sky/even", "sky/gradient"}) {
		world.air.sky = std::make_shared<Material>(sky);
		picture();
	}
	for (const char* shader : {"plain", "unlit", "letters"})
		world.make<MeshNode>("", Mesh::quad({1, 1}), std::make_shared<Material>(shader));
	picture();
	EXPECT_TRUE(ear.lines().empty()) << testing::PrintToString(ear.lines());
}

// With all that they ask their materials for and without, in a room and elsewhere.
TEST_F(GpuTest, AllEffectsOfTheGamesCompile) {
	World& world = this->world();
	Log::Ear ear;
	const std::filesystem::path folder = Files::asset_path("assets/shaders");
	int count = 0;
	for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
		const std::string name = std::filesystem::relative(file.path(), folder).replace_extension().string();
		if (!file.is_regular_file() || name.starts_with("engine/") || name.starts_with("shared/")) continue;
		const auto text = ShaderText::load(name);
		if (!text || !text->has("surface")) continue;
		// Inputs that a program asks for get 0 on one mesh and 1 on another, so that the variants
		// without and with them both come up.
		for (double given : {0, 1}) {
			const auto material = std::make_shared<Material>(name);
			for (const ShaderInput& input : text->inputs())
				if (input.asked) material->set(input.name, given);
			world.make<MeshNode>("", Mesh::quad({1, 1}), material).set_position({100, 0, 0});  // out of sight: drawing them takes long
		}
		++count;
	}
	// With a wrong folder or filter the loop would check nothing and pass.
	EXPECT_GT(count, 30);
	picture();
	world.make<Surrounded>(std::make_shared<Surroundings>());
	picture();
	EXPECT_TRUE(ear.lines().empty()) << testing::PrintToString(ear.lines());
}

// A program leaves out what neither the material nor the node that wears it has any of.
TEST_F(GpuTest, EffectsMayAskWhatTheyAreWornWith) {
	Material::define("test/asks", R"(
#define UNLIT
uniform float gilt = 0.0;
void surface(Point p, inout Surface s) {
#ifdef WITH_GILT
	s.albedo = vec3(1.0, 0.0, 0.0);
#else
	s.albedo = vec3(0.0, 0.0, 1.0);
#endif
}
)");
	struct Row {
		const char* what;
		double material, node;  // below 0: not set
		Hue seen;
	};
	World& world = this->world();
	// The node's value goes before the material's: in the last row 1 and then 0 leave WITH_GILT
	// undefined, and the square is blue.
	for (const Row& row : {Row{"nothing set", -1, -1, BLUE}, {"by its material", 1, -1, RED}, {"by the node", -1, 1, RED}, {"the node takes it off", 1, 0, BLUE}}) {
		const auto material = std::make_shared<Material>("test/asks");
		if (row.material >= 0) material->set("gilt", row.material);
		MeshNode& node = world.make<MeshNode>("", Mesh::quad({2, 2}), material);
		if (row.node >= 0) node.set("gilt", row.node);
		EXPECT_EQ(hue(picture(), 0.5, 0.5), row.seen) << row.what;
		// Otherwise the next row's square would lie in the very same place as this one.
		node.free_now();
	}
}

// Phones refuse a shader whose input or constant has the name of one of the language's functions; here it compiles.
TEST(Shaders, NameNothingLikeAFunctionOfTheLanguage) {
	// Finds a declaration at the start of a line whose name is a whole word of the list, followed
	// by ; or = or [. So "uniform float step;" is found, "uniform float step_size;" is not. The
	// part before the name stops at = and at brackets, so that a call such as "const float x =
	// floor(y);" does no harm.
	const std::regex taken(R"((?:^|\n)(?:uniform|(?:flat |centroid )?(?:in|out)|const)\s[^;({=\n]*?\b()"
	                       "radians|degrees|a?sin|a?cos|a?tan|pow|exp2?|log2?|sqrt|abs|sign|floor|trunc|round|ceil|fract|mod|min|max|"
	                       "clamp|mix|step|smoothstep|length|distance|dot|cross|normalize|reflect|refract|transpose|inverse|equal|any|"
	                       R"(all|not|texture|dFdx|dFdy|fwidth)\s*[;=\[])");
	int read = 0;
	for (const auto& file : std::filesystem::recursive_directory_iterator(Files::asset_path("assets/shaders"))) {
		if (!file.is_regular_file()) continue;
		const std::string text = Files::read_asset(file.path().string()).value();
		std::smatch found;
		EXPECT_FALSE(std::regex_search(text, found, taken)) << file.path() << found.str();
		++read;
	}
	EXPECT_GT(read, 40);
}

// An effect may move the mesh's corners and hand values on; its shadow follows, with its holes.
TEST_F(GpuTest, EffectsMayBendWhatTheyCover) {
	Material::define("test/bent", R"(
#define UNLIT
#define CUTOUT
uniform float aside = 0.0;
PASS vec3 handed;
#ifdef VERTEX
void vertex(inout Vertex v) {
	v.position.x += aside;
	handed = vec3(0.0, 0.0, 1.0);
}
#else
void surface(Point p, inout Surface s) {
	if (p.uv.y > 0.5) discard;
	s.albedo = handed;
}
#endif
)");
	World& world = this->world();
	// The quad reaches from x -0.25 to 0.25. Moved by 0.5 it lies at 0.25 to 0.75, which is 0.625
	// to 0.875 of the picture's width; the point at 0.5 would be covered only if it had stayed.
	MeshNode& node = world.make<MeshNode>("", Mesh::quad({0.5, 1}), std::make_shared<Material>("test/bent"));
	node.set("aside", 0.5);
	Light& sun = world.make<Light>("", Light::SUN);
	sun.casts_shadow = true;
	sun.specular = 0;
	MeshNode& wall = world.make<MeshNode>("", Mesh::quad({2, 2}), Material::plain(WHITE, 1));
	wall.set_position({0, 0, -1});
	Log::Ear ear;
	Picture shot = picture();
	EXPECT_EQ(hue(shot, 0.75, 0.4), BLUE);
	// This point lies in the half that is discarded, so the wall shows through.
	EXPECT_EQ(hue(shot, 0.75, 0.6), LIGHT);
	EXPECT_EQ(hue(shot, 0.5, 0.4), LIGHT);
	EXPECT_TRUE(ear.lines().empty()) << testing::PrintToString(ear.lines());
	// Seen from the side of the light, the wall below the upper half lies in its shade.
	node.shadow = Drawn::ONLY_SHADOW;
	shot = picture();
	auto light = [&](double x, double y) { return shot.at(int(x * SIZE), int(y * SIZE))[1]; };
	EXPECT_LT(light(0.75, 0.4), light(0.75, 0.65) * 0.9);
	// Beside the quad and beneath its hole the wall is equally bright: the shade moved along, and
	// the half that was cut out throws none.
	EXPECT_NEAR(light(0.25, 0.4), light(0.75, 0.65), 3);
}

TEST_F(GpuTest, SharedPiecesFitIntoAnEffect) {
	// The effect doesn't declare clouds, noise, mapped or raised itself; they have to come with
	// the two includes.
	Material::define("test/pieces", R"(
#include "bumps"
#include "noise"
uniform sampler2D normal_tex = flat;
void surface(Point p, inout Surface s) {
	s.albedo = vec3(clouds(p.local) + clouds(p.uv));
	s.normal = mix(mapped(p, texture(normal_tex, p.uv).xyz, 1.0), raised(p, 0.1 * noise(p.uv * 9.0)), 0.5);
}
)");
	world().make<MeshNode>("", Mesh::sphere(0.5), std::make_shared<Material>("test/pieces"));
	Log::Ear ear;
	picture();
	EXPECT_TRUE(ear.lines().empty()) << testing::PrintToString(ear.lines());
}
