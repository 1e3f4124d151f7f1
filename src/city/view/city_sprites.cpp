#include "src/city/view/city_sprites.h"

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/switches.h"
#include "src/city/view/city_map.h"

#include <filesystem>

namespace {

constexpr int WIDTH = 4096, GAP = 8;  // of the texture for all; between two in it, as they shrink to a third

Vec2 point_of(const Value& pair) {
	return pair.list().size() == 2 ? Vec2(pair.list()[0].real(), pair.list()[1].real()) : Vec2(0);
}

// Rows of pictures, the tallest first, in one texture.
class Shelf {
public:
	// The file is let go: its pixels are here now.
	void add(const std::string& file, TextureRef& to) {
		const TextureRef picture = Texture::load(file);
		if (picture && picture->width() + GAP <= WIDTH) all_.push_back({picture->picture().with_channels(4), &to});
		Texture::forget(file);
	}
	void pack() {
		std::ranges::stable_sort(all_, std::ranges::greater(), [](const One& one) { return one.picture.height; });
		Vec2i at(0);
		int row = 0;
		for (One& one : all_) {
			if (at.x + one.picture.width + GAP > WIDTH) at = {0, at.y + row}, row = 0;
			one.at = at;
			at.x += one.picture.width + GAP;
			row = std::max(row, one.picture.height + GAP);
		}
		auto whole = std::make_shared<Texture>(Picture(WIDTH, at.y + row));
		for (const One& one : all_) {
			for (int y = 0; y < one.picture.height; ++y)
				std::copy_n(one.picture.at(0, y), one.picture.width * 4, whole->edit().at(one.at.x, one.at.y + y));
			*one.to = std::make_shared<Texture>(whole, Rect(Vec2(one.at), Vec2(one.picture.width, one.picture.height)));
		}
	}

private:
	struct One {
		Picture picture;
		TextureRef* to;
		Vec2i at{0, 0};
	};
	std::vector<One> all_;
};

}  // namespace

bool CitySprites::Sprite::solid(const Vec2& from_middle) const {
	const Vec2 pixel = glm::floor(from_middle / scale + centre);
	if (!Rect({0, 0}, day->size()).holds(pixel)) return false;
	const Vec2i at = Vec2i(pixel + day->part().position);
	return day->whole()->picture().at(at.x, at.y)[3] > 127;
}

void CitySprites::Sprite::draw(Canvas& canvas, const TextureRef& picture, const Vec2& at, const Color& tint, double size, bool mirrored, double cut) const {
	if (!picture) return;
	const double k = scale * size, wide = picture->width() * k, left = centre.x * k, high = picture->height() - cut;
	canvas.picture(picture, {at.x - (mirrored ? wide - left : left), at.y - (cut ? high : centre.y) * k, mirrored ? -wide : wide, high * k},
	               {0, 0, double(picture->width()), high}, tint);
}
void CitySprites::Sprite::draw(Canvas& canvas, const Vec2& at, const Color& tint, double size, bool mirrored) const {
	draw(canvas, day, at, tint, size, mirrored);
}
void CitySprites::Sprite::draw_by_night(Canvas& canvas, const Vec2& at, const Color& tint, double size, bool mirrored) const {
	draw(canvas, night, at, tint, size, mirrored);
}
void CitySprites::Sprite::draw_afloat(Canvas& canvas, const Vec2& at, const Color& tint, double size, bool mirrored) const {
	constexpr double FEET = 0.17;  // of its height over the ground
	draw(canvas, day, at, tint, size, mirrored, day->height() - centre.y * (1 - FEET));
}

std::shared_ptr<const CitySprites> CitySprites::load(const std::string& folder) {
	static std::map<std::string, std::weak_ptr<const CitySprites>> known;
	std::shared_ptr<const CitySprites> sprites = known[folder].lock();
	if (!sprites) known[folder] = sprites = std::make_shared<CitySprites>(folder);
	return sprites;
}

CitySprites::CitySprites(const std::string& folder) {
	const auto anchors = Json::parse(Files::read_asset(folder + "anchors.json").value_or(""));
	if (!anchors) return;
	for (const auto& [name, record] : anchors->map()) read(folder, name.text(), record);
	for (auto& [kind, names] : oddities_) std::ranges::sort(names);
	if (has_display())
		for (const auto& [name, record] : records_) Texture::load_ahead(record.day);
}

void CitySprites::read(const std::string& folder, const std::string& name, const Value& record) {
	const std::string file = folder + record["file"].text();
	if (record["file"].text().empty() || !Files::has_asset(file)) return;
	if (record["texture"].flag()) {
		grounds_[name] = file;
		return;
	}
	const Vec2 centre = point_of(record["centre"]);
	const double half = point_of(record["bottom"]).y - centre.y;
	if (half <= 0) return;
	const std::filesystem::path path(file);
	const std::string night = folder + path.stem().string() + "_night" + path.extension().string();
	records_[name] = {file, Files::has_asset(night) ? night : file, {centre, CityMap::HH / half, Files::has_asset(night), nullptr, nullptr}};
	if (const std::string stands_for = record["stands_for"].text(); !stands_for.empty())
		oddities_[stands_for.starts_with("res_") ? "res" : stands_for].push_back(name);
}

void CitySprites::ready_days() const {
	if (std::exchange(days_ready_, true)) return;
	Shelf shelf;
	for (auto& [name, record] : records_) shelf.add(record.day, record.sprite.day);
	shelf.pack();
}

void CitySprites::fetch_nights() const {
	if (!nights_ready_ && has_display())
		for (const auto& [name, record] : records_) Texture::load_ahead(record.night);
}

void CitySprites::ready_nights() const {
	if (std::exchange(nights_ready_, true)) return;
	Shelf shelf;
	for (auto& [name, record] : records_) shelf.add(record.night, record.sprite.night);
	shelf.pack();
}

const CitySprites::Sprite* CitySprites::find(std::string_view name) const {
	const auto at = records_.find(name);
	if (at == records_.end()) return nullptr;
	ready_days();
	return at->second.sprite.day ? &at->second.sprite : nullptr;
}

TextureRef CitySprites::ground(std::string_view name) const {
	const auto at = grounds_.find(name);
	const TextureRef texture = at == grounds_.end() ? nullptr : Texture::load(at->second);
	if (texture) texture->wrap = Texture::REPEAT;
	return texture;
}

const std::vector<std::string>& CitySprites::oddities(const std::string& kind) const {
	static const std::vector<std::string> NONE;
	const auto at = oddities_.find(kind);
	return at == oddities_.end() ? NONE : at->second;
}
