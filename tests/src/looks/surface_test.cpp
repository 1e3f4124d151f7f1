#include "src/looks/surface.h"

#include <gtest/gtest.h>

namespace {

template <class T>
T input(const MaterialRef& material, const char* name) {
	const ShaderValue* value = material->get(name);
	return value ? std::get<T>(*value) : T{};
}

}  // namespace

TEST(Surface, EqualRecipesAreOneMaterial) {
	Color red(0.8, 0.1, 0.1);
	EXPECT_EQ(Surface::paint("test", red), Surface::paint("test", red));
	EXPECT_NE(Surface::paint("test", red), Surface::paint("test", red, 0.5));
	EXPECT_NE(Surface::paint("test", red), Surface::paint("other", red));
	EXPECT_NE(Surface::paint("test", red), Surface::paint("test", red, 0.32, {{"wear", 0.1}}));
}

TEST(Surface, PolishedTrimIsMetalUnlessTold) {
	Color steel(0.5, 0.6, 0.7);
	MaterialRef trim = Surface::trim("test", steel);
	const std::pair<const char*, double> expected[] = {{"wear", 0.09}, {"grime", 0.35}, {"sheen", 1}, {"metallic", 1}, {"roughness", 0.16}};
	for (auto [name, value] : expected) EXPECT_EQ(input<double>(trim, name), value) << name;
	EXPECT_EQ(input<Color>(trim, "under"), steel.lightened(0.08));
	EXPECT_EQ(input<double>(Surface::trim("test", steel, 0.2, {{"wear", 0.5}}), "wear"), 0.5);
}

TEST(Surface, APanelOfAnotherShapeThanItsArtGetsNone) {
	struct {
		int motif;
		Vec2 size;
		bool art;
	} rows[] = {{0, {1.8, 1}, true}, {0, {1, 1}, false}, {0, {2.3, 1}, false}, {1, {2, 1}, true}, {2, {1.8, 1}, false}};
	for (const auto& row : rows) {
		MaterialRef panel = Surface::printed("test", row.motif, row.size, {WHITE});
		EXPECT_EQ(panel->get("art_aspect") != nullptr, row.art) << row.motif << " " << row.size.x;
	}
}

TEST(Surface, AGroupsBoxesSurroundWhereItStands) {
	const MaterialRef late = Surface::paint("dark", Color(0.3, 0.2, 0.1));
	Node place;
	Surface::surround(place, "dark");
	const auto boxes = [](int count) { return std::vector<Aabb>(count, Aabb{Vec3(1, 1, 1), Vec3(2, 4, 6)}); };
	for (auto [given, kept] : {std::pair(20, Surface::MAX_OCCLUDERS), {3, 3}}) {
		Surface::set_occluders("dark", boxes(given));
		const std::vector<const Surroundings*> around = Surrounded::all(place);
		ASSERT_EQ(around.size(), 1u);
		EXPECT_EQ(around[0]->boxes, std::vector<Surroundings::Box>(kept, {Vec3(2, 3, 4), Vec3(1, 2, 3)}));
	}
	EXPECT_EQ(Surface::group_of(late), Id("dark"));
	EXPECT_EQ(Surface::group_of(Material::plain(WHITE)), Id("cabinet"));
}
