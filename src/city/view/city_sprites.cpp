/*
 * Reads the list of painted pictures and turns it into named sprites that share one large texture
 * by day and another by night. The constructor sorts the entries of anchors.json into grounds,
 * which stay single textures, and records, which `pack` lays out on a worker. `find`, `days`,
 * `nights` and `white` wait for that worker, so they may only be read through these calls. Both
 * sheets use the same places, so a sprite's day and night parts have the same position and size.
 */
#include "src/city/view/city_sprites.h"

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/switches.h"
#include "src/city/view/city_map.h"

#include <filesystem>
#include <ranges>

namespace {

constexpr int WIDTH = 4096, GAP = 8;  // of the texture for all; between two in it, as they shrink to a third
constexpr int SPOT = 16;

// Anything but a pair gives (0, 0). In `read`, an entry with neither centre nor bottom thus gets a
// half height of 0 and is left out.
Vec2 point_of(const Value& pair) {
	return pair.list().size() == 2 ? Vec2(pair.list()[0].real(), pair.list()[1].real()) : Vec2(0);
}

// Its pixels are needed once: the file is let go.
TextureRef take(const std::string& file) {
	TextureRef picture = Texture::load(file);
	Texture::forget(file);
	return picture;
}

// Many files in one texture, which puts them together when it is needed, and again when the GPU lost it.
struct Sheet {
	int height;
	std::vector<std::pair<std::string, Rect>> parts;  // without a file: the plain spot

	// Loading is asked for ahead for all parts before the first is taken. A picture that fails to
	// load, or whose size is not that of its place, is left out, so a night picture must be as
	// large as its day picture.
	Picture picture() const {
		for (const auto& [file, place] : parts)
			if (!file.empty()) Texture::load_ahead(file);
		Picture all(WIDTH, height);
		for (const auto& [file, place] : parts) {
			const Vec2i at(place.position);
			if (file.empty())
				for (int y = 0; y < SPOT; ++y) std::fill_n(all.at(at.x, at.y + y), SPOT * 4, 255);
			else if (const TextureRef part = take(file); part && part->size() == place.size) all.lay(part->picture(), at.x, at.y);
		}
		return all;
	}
	Picture unpainted() const {
		Picture size;
		size.width = WIDTH, size.height = height;
		return size;
	}
	// The sheet is copied into the function because the one in `pack` is gone by the time the
	// pixels are asked for again.
	TextureRef texture(Picture first) const {
		return std::make_shared<Texture>(std::move(first), [sheet = *this] { return sheet.picture(); });
	}
};

std::vector<bool> seen_in(const Picture& picture) {
	// Starts as seen everywhere, so a picture without an alpha channel is solid over its whole
	// rectangle.
	std::vector<bool> seen(size_t(picture.width) * picture.height, true);
	if (picture.channels == 4)
		for (size_t i = 0; i < seen.size(); ++i) seen[i] = picture.pixels[i * 4 + 3] > 127;
	return seen;
}

struct Placed {
	std::string day, night;  // files
	Vec2i size;
	// Points into `records_`, whose nodes stay where they are in a std::map.
	CitySprites::Sprite* sprite;  // null: the plain spot
	Vec2i at{0, 0};
};

// In rows, the tallest first. Answers how high they are together.
int lay_out(std::vector<Placed>& all) {
	std::ranges::stable_sort(all, std::ranges::greater(), [](const Placed& one) { return one.size.y; });
	Vec2i at(0);
	int row = 0;
	for (Placed& one : all) {
		// The gap counts at the right edge too. Four pictures 1000 wide bring x to 4032, and as
		// 4032 + 1000 + 8 is more than 4096, the fifth begins a new row below the tallest of this
		// one.
		if (at.x + one.size.x + GAP > WIDTH) at = {0, at.y + row}, row = 0;
		one.at = at;
		at.x += one.size.x + GAP;
		row = std::max(row, one.size.y + GAP);
	}
	return at.y + row;
}

}  // namespace

// ---- One of them

void CitySprites::Sprite::draw(Canvas& canvas, const TextureRef& picture, const Vec2& at, const Color& tint, double size, bool mirrored) const {
	// Mirrored, the centre lies `wide - left` from the left edge: with 100 wide and 30 left, the
	// picture begins 70 before `at` instead of 30, so it turns about the tile's middle.
	const double k = scale * size, wide = day->width() * k, left = centre.x * k;
	canvas.picture(picture, {at.x - (mirrored ? wide - left : left), at.y - centre.y * k, mirrored ? -wide : wide, day->height() * k}, tint);
}

void CitySprites::Sprite::draw_afloat(Canvas& canvas, const Vec2& at, const Color& tint, double size, bool mirrored) const {
	// Of a centre 100 pixels down, the top 83 rows are drawn and the rest is cut off. The cut edge
	// lies on `at.y`.
	const double k = scale * size, wide = day->width() * k, left = centre.x * k, high = centre.y * 0.83;
	canvas.picture(day, {at.x - (mirrored ? wide - left : left), at.y - high * k, mirrored ? -wide : wide, high * k}, {0, 0, double(day->width()), high}, tint);
}

bool CitySprites::Sprite::solid(const Vec2& from_middle) const {
	// Undoes `draw` at size 1, not mirrored. Floor rather than a plain cast, so that -0.5 becomes
	// -1 and falls outside instead of hitting pixel 0.
	const Vec2 pixel = glm::floor(from_middle / scale + centre);
	if (!Rect({0, 0}, day->size()).holds(pixel)) return false;
	return seen[size_t(pixel.y) * day->width() + size_t(pixel.x)];
}

// ---- The list

std::shared_ptr<const CitySprites> CitySprites::load() {
	static std::weak_ptr<const CitySprites> known;
	std::shared_ptr<const CitySprites> sprites = known.lock();
	if (!sprites) known = sprites = std::make_shared<CitySprites>("assets/city/sprites/");
	return sprites;
}

CitySprites::CitySprites(const std::string& folder) {
	const auto anchors = Json::parse(Files::read_asset(folder + "anchors.json").value_or(""));
	if (!anchors) return;
	for (const auto& [name, record] : anchors->map()) read(folder, name.text(), record);
	for (auto& [kind, names] : oddities_) std::ranges::sort(names);
	// Without a display the names and oddities are known, but nothing is loaded until someone asks
	// for a sprite.
	if (!has_display()) return;
	Texture::load_all_ahead(grounds());
	for (const auto& [name, record] : records_) Texture::load_ahead(record.day);
	packing();
}

std::vector<std::string> CitySprites::grounds() const {
	const auto files = std::views::values(grounds_);
	return {files.begin(), files.end()};
}

void CitySprites::read(const std::string& folder, const std::string& name, const Value& record) {
	const std::string file = folder + record["file"].text();
	if (record["file"].text().empty() || !Files::has_asset(file)) return;
	if (record["texture"].flag()) {
		grounds_[name] = file;
		return;
	}
	const Vec2 centre = point_of(record["centre"]);
	// From the centre down to the bottom is half a tile, which is HH on the map. If it is 2 * HH
	// pixels in the picture, the scale is 0.5. Zero or less would give no usable scale.
	const double half = point_of(record["bottom"]).y - centre.y;
	if (half <= 0) return;
	const std::filesystem::path path(file);
	// "mill.png" looks for "mill_night.png", directly in the folder.
	const std::string night = folder + path.stem().string() + "_night" + path.extension().string();
	records_[name] = {file, Files::has_asset(night) ? night : "", {.centre = centre, .scale = CityMap::HH / half}};
	if (const std::string stands_for = record["stands_for"].text(); !stands_for.empty())
		oddities_[stands_for.starts_with("res_") ? "res" : stands_for].push_back(name);
}

const std::vector<std::string>& CitySprites::oddities(const std::string& kind) const {
	static const std::vector<std::string> NONE;
	const auto at = oddities_.find(kind);
	return at == oddities_.end() ? NONE : at->second;
}

const CitySprites::Sprite* CitySprites::find(std::string_view name) const {
	const auto at = records_.find(name);
	if (at == records_.end()) return nullptr;
	packing().wait();
	// A picture that could not be loaded or is too wide for the sheet has a record, but no `day`,
	// and counts as not there.
	return at->second.sprite.day ? &at->second.sprite : nullptr;
}

TextureRef CitySprites::ground(std::string_view name) const {
	const auto at = grounds_.find(name);
	const TextureRef texture = at == grounds_.end() ? nullptr : Texture::load(at->second);
	if (texture) texture->wrap = Texture::REPEAT;
	return texture;
}

// ---- All in one

// Beside the main loop: it takes longer than a frame may.
const Workers::Task& CitySprites::packing() const {
	// The first call starts the work and later ones get the same task. It uses `this`, which is
	// why the destructor waits for it.
	if (!packing_.state) packing_ = Workers::start("town", [this] { pack(); });
	return packing_;
}

void CitySprites::pack() const {
	std::vector<Placed> all = {{"", "", Vec2i(SPOT), nullptr}};
	for (auto& [name, record] : records_) {
		const TextureRef picture = Texture::load(record.day);
		if (!picture || picture->width() + GAP > WIDTH) continue;
		record.sprite.seen = seen_in(picture->picture());
		all.push_back({record.day, record.night, Vec2i(picture->size()), &record.sprite});
	}

	// `lay_out` also sorts `all` and fills in `at`, so it must run before the places are read
	// below.
	Sheet day{lay_out(all), {}}, night{day.height, {}};
	for (const Placed& one : all) {
		const Rect place(Vec2(one.at), Vec2(one.size));
		day.parts.emplace_back(one.day, place);
		if (!one.night.empty()) night.parts.emplace_back(one.night, place);
	}
	// The day sheet is painted here on the worker. The night sheet gets only its size and paints
	// itself when its pixels are needed.
	days_ = day.texture(day.picture());
	nights_ = night.texture(night.unpainted());
	const auto places = std::make_shared<Texture>(day.unpainted());
	for (const Placed& one : all) {
		const auto part_of = [&one](const TextureRef& sheet) { return std::make_shared<Texture>(sheet, Rect(Vec2(one.at), Vec2(one.size))); };
		if (!one.sprite) {
			white_ = part_of(places);
			continue;
		}
		one.sprite->place = part_of(places);
		one.sprite->day = part_of(days_);
		if (!one.night.empty()) one.sprite->night = part_of(nights_);
	}
}

const TextureRef& CitySprites::days() const {
	packing().wait();
	return days_;
}

const TextureRef& CitySprites::nights() const {
	packing().wait();
	return nights_;
}

const TextureRef& CitySprites::white() const {
	packing().wait();
	return white_;
}
