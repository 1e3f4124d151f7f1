/*
 * Finds the pictures, colours and materials of the digging game by layer, claim, tier or id.
 * Numbers are mostly clamped into small tables, whose keys also serve as file names, and a picture
 * is either a file of its own or a piece cut from a shared sheet. Layer textures are handled apart
 * from the rest: `preload_layer` asks for them ahead, `layer_ready` tells whether they are there,
 * and `keep_layers` drops those that are no longer near.
 */
#include "src/dig/art/dig_art.h"

#include "engine/base/files.h"
#include "engine/base/switches.h"
#include "engine/canvas/canvas.h"

namespace {

struct Look {
	std::string_view key;
	Color wall, dark;
	double ambient;
	double worn = 1;
};
// The row is the layer's number and the key the start of its file names: layer 1 loads "clay_0"
// and "clay_1". Renaming a key means renaming both files.
constexpr std::array<Look, DigData::LAYERS> STRATA = {{
	{"topsoil", {0.42, 0.36, 0.33}, {0.03, 0.02, 0.015}, 0.3},
	{"clay", {0.44, 0.34, 0.32}, {0.04, 0.015, 0.01}, 0.42},
	{"sandstone", {0.42, 0.37, 0.33}, {0.035, 0.025, 0.015}, 0.52},
	{"slate", {0.33, 0.36, 0.42}, {0.01, 0.015, 0.03}, 0.58},
	{"sump", {0.3, 0.37, 0.38}, {0.0, 0.025, 0.03}, 0.62},
	{"basalt", {0.36, 0.36, 0.36}, {0.015, 0.015, 0.015}, 0.64},
	{"bonebeds", {0.42, 0.38, 0.33}, {0.03, 0.025, 0.015}, 0.64},
	{"glimmer", {0.36, 0.32, 0.46}, {0.02, 0.01, 0.045}, 0.6, 0},
	{"oldworks", {0.38, 0.35, 0.32}, {0.025, 0.02, 0.015}, 0.66},
	{"furnace", {0.46, 0.32, 0.28}, {0.05, 0.012, 0.0}, 0.6},
	{"hush", {0.3, 0.32, 0.4}, {0.0, 0.0, 0.012}, 0.8},
	{"basement", {0.4, 0.38, 0.36}, {0.02, 0.02, 0.022}, 0.7},
}};
// Layers past the last row look like "basement", and negative ones like "topsoil".
const Look& stratum(int layer) { return STRATA[std::clamp(layer, 0, DigData::LAYERS - 1)]; }

struct ClaimLook {
	std::string_view sky;
	Color grade, dark, hills;
};
// The first row is the plain look: its grade has no alpha, and the other colours are white.
constexpr std::array<ClaimLook, DigData::CLAIM_LOOKS> CLAIMS = {{
	{"sky", {1, 1, 1, 0}, {1, 1, 1}, {1, 1, 1}},
	{"sky1", {0.82, 0.92, 1.12, 0.12}, {0.6, 0.85, 1.6}, {0.5, 0.6, 0.82}},
	{"sky2", {1.1, 0.86, 0.9, 0.1}, {1.5, 0.75, 1.1}, {0.82, 0.66, 0.7}},
	{"sky3", {0.9, 1.06, 0.98, 0.08}, {0.8, 1.4, 1.1}, {0.95, 0.9, 1.0}},
}};
const ClaimLook& claim(int look) { return CLAIMS[std::clamp(look, 0, DigData::CLAIM_LOOKS - 1)]; }

// The tones that a paint gives to the dark, middle and light parts of the hull; see shaders/dig/paint.glsl.
struct Paint {
	Vec3 dark, mid, light;
	double amount;
	double sheen = 0;
	Vec3 sheen_a{0}, sheen_b{0};
};
// Shifted by one against the paint's number: paint 1 is the first row here. `paint_material` takes
// off the one.
const std::array<Paint, 5> PAINTS = {{  // the rows of DigData::PAINTS after the first
	{{0.17, 0.06, 0.04}, {0.6, 0.26, 0.12}, {0.92, 0.58, 0.32}, 0.88},
	{{0.4, 0.38, 0.55}, {0.86, 0.84, 0.92}, {1.0, 0.98, 1.0}, 0.92, 0.55, {1.0, 0.8, 0.95}, {0.7, 1.0, 0.95}},
	{{0.03, 0.025, 0.025}, {0.17, 0.1, 0.09}, {0.5, 0.27, 0.18}, 0.9},
	{{0.04, 0.045, 0.055}, {0.15, 0.16, 0.19}, {0.3, 0.32, 0.36}, 0.92},
	{{0.36, 0.31, 0.23}, {0.82, 0.77, 0.66}, {0.98, 0.95, 0.87}, 0.9},
}};

// In 384ths of the drill pictures' width.
constexpr double DRILL_WIDTH = 384, DRILL_PITCH = 53, DRILL_X0 = 100;
// One entry for each drill picture, as some drills are shorter. Both tables have to change
// together with the picture.
constexpr std::array<double, DigArt::LOOKS> DRILL_X1 = {262, 262, 235, 262, 205, 262, 240, 262, 262, 262};
constexpr std::array<double, DigArt::LOOKS> DRILL_HEAD = {292, 292, 255, 292, 222, 292, 256, 292, 292, 292};

std::string path_of(std::string_view folder, std::string_view name) {
	return "assets/dig/" + std::string(folder) + "/" + std::string(name) + ".webp";
}
TextureRef named(std::string_view folder, std::string_view name) { return Texture::load(path_of(folder, name)); }
TextureRef numbered(std::string_view folder, const char* name, int i) { return named(folder, name + std::to_string(i)); }
// A missing sheet gives a missing piece, so callers can pass on what `load` answered without a
// check.
TextureRef part_of(const TextureRef& sheet, const Rect& pixels) { return sheet ? std::make_shared<Texture>(sheet, pixels) : nullptr; }

std::string layer_path(std::string_view key, int variant) {
	return path_of("layers", std::string(key) + "_" + std::to_string(variant));
}
TextureRef layer_texture(std::string_view key, int variant) {
	TextureRef texture = Texture::load(layer_path(key, variant));
	// Set on each call, before the texture is handed out, so that it can be laid side by side over
	// a wall.
	if (texture) texture->wrap = Texture::REPEAT;
	return texture;
}

// Pictures go by words in the id.
struct Word {
	std::string_view word;
	int cell;
};
// The first word found in the id wins, so the order of the list matters where an id holds two of
// them. With no match it answers 0, which makes the first cell of each group the picture for
// unknown ids.
int cell_for(std::string_view id, std::initializer_list<Word> words) {
	for (const Word& word : words)
		if (id.find(word.word) != id.npos) return word.cell;
	return 0;
}

}  // namespace

// Without a display there is nothing to wait for, so it answers true at once. Of the layers only
// "topsoil" is asked for here; deeper ones come through `preload_layer`.
bool DigArt::preload() {
	if (!has_display()) return true;
	std::vector<std::string> wanted;
	for (const char* folder : {"life", "plug", "works"})
		for (const std::string& picture : Texture::in_folder("assets/dig/" + std::string(folder))) wanted.push_back(picture);
	for (const char* picture : {"fills", "finds", "pics", "misc", "layers/topsoil_0", "layers/topsoil_1", "look/wall", "surface/sky",
	                            "surface/hills", "surface/clouds", "surface/beacon", "rig/cooler", "rig/damage", "rig/drivehead", "rig/driver",
	                            "rig/driver_shut", "rig/idler", "rig/lamp", "rig/nozzle", "rig/ram", "rig/sprocket", "rig/tread", "rig/wheel"})
		wanted.push_back("assets/dig/" + std::string(picture) + ".webp");
	return Texture::load_all_ahead(wanted);
}

TextureRef DigArt::finds() { return Texture::load("assets/dig/finds.webp"); }
TextureRef DigArt::pics() { return Texture::load("assets/dig/pics.webp"); }
TextureRef DigArt::fills() { return Texture::load("assets/dig/fills.webp"); }
TextureRef DigArt::atlas() { return Texture::load("assets/dig/misc.webp"); }

// Splits the timber fill into three by three pieces that repeat without end. `floor_mod` keeps
// this true left of zero: column -1 takes the same piece as column 2.
Rect DigArt::timber(int column, int row) {
	const Vec2 size(FILL / 3);
	return {fill(TIMBER).position + Vec2(floor_mod(column, 3), floor_mod(row, 3)) * size, size};
}

// Four chips lie in the quarters of one cell: 0 and 1 on top, 2 and 3 below, and 4 is 0 again. `i`
// must not be negative, as `%` would then point outside the cell.
Rect DigArt::chip(int i) {
	const Vec2 half(CELL / 2);
	return {misc(CHIPS).position + Vec2(i % 2, i / 2 % 2) * half, half};
}

void DigArt::effect(Canvas& canvas, const Vec2i& cell, const Vec2& middle, const Vec2& size, const Color& color) {
	canvas.picture(atlas(), {middle - size * 0.5, size}, misc(cell), color);
}

// Relics have a cell each, in the order of their numbers, while all geodes share one. Other finds
// count from 1, so find 1 takes cell 0, and anything above 20 stays at cell 19.
int DigArt::find_cell(int find) {
	const int base = DigData::base_find(find);
	if (DigData::is_relic(base)) return RELIC_CELL + base - DigData::RELIC_BASE;
	return DigData::is_geode(base) ? GEODE_CELL : std::clamp(base - 1, 0, 19);
}

TextureRef DigArt::find_texture(int find, bool) { return part_of(DigData::is_relic(find) ? finds() : pics(), icon_src(find)); }
TextureRef DigArt::relic_texture(int find) { return part_of(finds(), icon_src(find)); }
TextureRef DigArt::relic_shadow(int find) {
	const Rect whole = icon_src(find);
	// The shadow sheet is laid out like the icons at half the size, so the same rectangle serves
	// when halved: a corner at (256, 128) becomes (128, 64).
	return part_of(named("museum", "shadows"), {whole.position * 0.5, whole.size * 0.5});
}

TextureRef DigArt::case_texture() { return look("jar"); }
TextureRef DigArt::shelf_texture() { return look("shelf"); }
TextureRef DigArt::museum_wall() { return look("wall"); }

std::string_view DigArt::layer_key(int layer) { return stratum(layer).key; }
const Color& DigArt::wall_tint(int layer) { return stratum(layer).wall; }
double DigArt::wall_worn(int layer) { return stratum(layer).worn; }
const Color& DigArt::dark_tint(int layer) { return stratum(layer).dark; }
double DigArt::ambient(int layer) { return stratum(layer).ambient; }

std::pair<TextureRef, TextureRef> DigArt::layer_textures(int layer) {
	preload_layer(layer);  // both at once
	const std::string_view key = layer_key(layer);
	return {layer_texture(key, 0), layer_texture(key, 1)};
}

void DigArt::preload_layer(int layer) {
	if (!has_display()) return;
	for (int variant : {0, 1}) Texture::load_ahead(layer_path(layer_key(layer), variant));
}

// Both variants have to be there, since `layer_textures` hands them out as a pair.
bool DigArt::layer_ready(int layer) {
	return Texture::is_loaded(layer_path(layer_key(layer), 0)) && Texture::is_loaded(layer_path(layer_key(layer), 1));
}

void DigArt::keep_layers(const std::vector<int>& near) {
	for (const Look& look : STRATA) {
		// Compared by key rather than by number, so a layer past the last row still keeps
		// "basement". An empty list forgets every layer, "topsoil" included.
		if (std::ranges::any_of(near, [&](int layer) { return layer_key(layer) == look.key; })) continue;
		for (int variant : {0, 1}) Texture::forget(layer_path(look.key, variant));
	}
}

// Cuts a strip from the first variant, from 384 to 640 pixels down.
TextureRef DigArt::layer_banner(int layer) { return part_of(layer_textures(layer).first, {0, 384, 1024, 256}); }

TextureRef DigArt::claim_sky(int look) { return surface(claim(look).sky); }
const Color& DigArt::claim_grade(int look) { return claim(look).grade; }
const Color& DigArt::claim_dark(int look) { return claim(look).dark; }
const Color& DigArt::claim_hills(int look) { return claim(look).hills; }

TextureRef DigArt::creature(int kind) {
	static constexpr std::string_view KEYS[] = {"drifter", "burrower", "dimmer"};
	// A new kind of creature doesn't build until it has a picture here.
	static_assert(std::size(KEYS) == DigData::CREATURE_KINDS);
	return named("life", KEYS[std::clamp(kind, 0, DigData::CREATURE_KINDS - 1)]);
}
TextureRef DigArt::works(std::string_view name) { return named("works", name); }
TextureRef DigArt::plug(std::string_view name) { return named("plug", name); }
TextureRef DigArt::prop(std::string_view name) { return named("rig", name); }
TextureRef DigArt::surface(std::string_view name) { return named("surface", name); }
// The files count from 1: stage 0 is "yard1", and stage 2 or more is "yard3".
TextureRef DigArt::yard(int stage) { return numbered("surface", "yard", std::clamp(stage, 0, 2) + 1); }

TextureRef DigArt::part_texture(DigData::Line line, int tier) {
	const int row = std::clamp(int(line), 0, DigData::LINES - 1);
	// Spreads the tiers evenly over fewer pictures; with 10 tiers and 5 steps, tiers 0 and 1 would
	// share the first. Multiplying comes first because the whole-number division alone would give
	// 0 for every tier up to the top.
	const int step = std::clamp(tier * PART_STEPS / (DigData::TOP_TIER + 1), 0, PART_STEPS - 1);
	return part_of(pics(), cell(PART_CELL + row * PART_STEPS + step));
}
TextureRef DigArt::item_texture(std::string_view id) {
	return part_of(pics(), cell(ITEM_CELL + cell_for(id, {{"charge", 1}, {"balloon", 2}, {"patch", 3}, {"fuel", 4}, {"beacon", 5}})));
}
TextureRef DigArt::gadget_texture(std::string_view id) {
	// "refin" is cut short so that it matches any ending.
	return part_of(pics(), cell(GADGET_CELL + cell_for(id, {{"magnet", 1}, {"refin", 2}})));
}

TextureRef DigArt::body(int look) { return numbered("rig", "body", rig_look(look)); }
TextureRef DigArt::damage() { return prop("damage"); }
TextureRef DigArt::tread() { return prop("tread"); }
TextureRef DigArt::wheel(int kind) {
	static constexpr std::array<std::string_view, 3> KINDS = {"wheel", "sprocket", "idler"};
	static_assert(KINDS.size() == WHEEL_KINDS);
	return prop(KINDS[std::clamp(kind, 0, 2)]);
}
TextureRef DigArt::drill(int tier) { return numbered("rig", "drill", std::clamp(tier, 0, LOOKS - 1)); }
double DigArt::drill_pitch(int) { return DRILL_PITCH / DRILL_WIDTH; }
// Where the run starts, where it ends and where the head is, as shares of the picture's width.
// Tier 4 has the shortest: 100, 205 and 222 of 384 give about 0.26, 0.53 and 0.58.
Vec3 DigArt::drill_run(int tier) {
	const int i = std::clamp(tier, 0, LOOKS - 1);
	return Vec3(DRILL_X0, DRILL_X1[i], DRILL_HEAD[i]) / DRILL_WIDTH;
}
TextureRef DigArt::look(std::string_view name) { return named("look", name); }

MaterialRef DigArt::paint_material(int paint) {
	// Made at the first call and never freed, so it stays valid while other statics are torn down
	// at exit. Everyone with the same paint shares one material, so a value set on it shows on all
	// of them.
	static const auto& all = *new auto([] {
		std::array<MaterialRef, PAINTS.size()> made;
		for (size_t i = 0; i < made.size(); ++i) {
			const Paint& tones = PAINTS[i];
			made[i] = std::make_shared<Material>("dig/paint");
			made[i]->set("dark", tones.dark).set("mid", tones.mid).set("light", tones.light).set("amount", tones.amount);
			// Only the second row has a sheen; for the others these values aren't set at all.
			if (tones.sheen > 0) made[i]->set("sheen", tones.sheen).set("sheen_a", tones.sheen_a).set("sheen_b", tones.sheen_b);
		}
		return made;
	}());
	// Paint 0 and numbers past the table give null, so callers must be ready for no material.
	return paint >= 1 && paint <= int(all.size()) ? all[paint - 1] : nullptr;
}
