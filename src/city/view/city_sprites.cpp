#include "src/city/view/city_sprites.h"

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/switches.h"
#include "src/city/view/city_map.h"

#include <filesystem>

namespace {

constexpr int WIDTH = 4096, GAP = 8;  // of the texture for all; between two in it, as they shrink to a third
constexpr int SPOT = 16;

Vec2 point_of(const Value& pair) {
	return pair.list().size() == 2 ? Vec2(pair.list()[0].real(), pair.list()[1].real()) : Vec2(0);
}

// Its pixels are needed once: the file is let go.
TextureRef take(const std::string& file) {
	TextureRef picture = Texture::load(file);
	Texture::forget(file);
	return picture;
}

void copy(const Picture& from, Picture& to, const Vec2i& at) {
	if (from.channels != 4) return copy(from.with_channels(4), to, at);
	for (int y = 0; y < from.height; ++y) std::copy_n(from.at(0, y), from.width * 4, to.at(at.x, at.y + y));
}

struct Placed {
	TextureRef picture;
	CitySprites::Sprite* sprite;  // null: the plain spot
	Vec2i at{0, 0};
};

// In rows, the tallest first. Answers how high they are together.
int lay_out(std::vector<Placed>& all) {
	std::ranges::stable_sort(all, std::ranges::greater(), [](const Placed& one) { return one.picture->height(); });
	Vec2i at(0);
	int row = 0;
	for (Placed& one : all) {
		if (at.x + one.picture->width() + GAP > WIDTH) at = {0, at.y + row}, row = 0;
		one.at = at;
		at.x += one.picture->width() + GAP;
		row = std::max(row, one.picture->height() + GAP);
	}
	return at.y + row;
}

}  // namespace

// ---- One of them

void CitySprites::Sprite::draw(Canvas& canvas, const TextureRef& picture, const Vec2& at, const Color& tint, double size, bool mirrored) const {
	const double k = scale * size, wide = day->width() * k, left = centre.x * k;
	canvas.picture(picture, {at.x - (mirrored ? wide - left : left), at.y - centre.y * k, mirrored ? -wide : wide, day->height() * k}, tint);
}

void CitySprites::Sprite::draw_afloat(Canvas& canvas, const Vec2& at, const Color& tint, double size, bool mirrored) const {
	const double k = scale * size, wide = day->width() * k, left = centre.x * k, high = centre.y * 0.83;
	canvas.picture(day, {at.x - (mirrored ? wide - left : left), at.y - high * k, mirrored ? -wide : wide, high * k}, {0, 0, double(day->width()), high}, tint);
}

bool CitySprites::Sprite::solid(const Vec2& from_middle) const {
	const Vec2 pixel = glm::floor(from_middle / scale + centre);
	if (!Rect({0, 0}, day->size()).holds(pixel)) return false;
	const Vec2i at(pixel + day->part().position);
	return day->whole()->picture().at(at.x, at.y)[3] > 127;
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
	if (!has_display()) return;
	for (const auto& [name, file] : grounds_) Texture::load_ahead(file);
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
	records_[name] = {file, night, {.centre = centre, .scale = CityMap::HH / half, .lights = Files::has_asset(night)}};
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
	if (!days_) pack();
	return at->second.sprite.day ? &at->second.sprite : nullptr;
}

TextureRef CitySprites::ground(std::string_view name) const {
	const auto at = grounds_.find(name);
	const TextureRef texture = at == grounds_.end() ? nullptr : Texture::load(at->second);
	if (texture) texture->wrap = Texture::REPEAT;
	return texture;
}

// ---- All in one

void CitySprites::pack() const {
	Picture spot(SPOT, SPOT);
	std::ranges::fill(spot.pixels, 255);
	std::vector<Placed> all = {{std::make_shared<Texture>(std::move(spot)), nullptr}};
	for (auto& [name, record] : records_)
		if (TextureRef picture = take(record.day); picture && picture->width() + GAP <= WIDTH) all.push_back({picture, &record.sprite});

	const int height = lay_out(all);
	days_ = std::make_shared<Texture>(Picture(WIDTH, height));
	Picture size;  // without pixels
	size.width = WIDTH, size.height = height;
	const auto places = std::make_shared<Texture>(std::move(size));
	for (const Placed& one : all) {
		const Rect part(Vec2(one.at), one.picture->size());
		copy(one.picture->picture(), days_->edit(), one.at);
		const auto place = std::make_shared<Texture>(places, part);
		if (one.sprite) one.sprite->place = place, one.sprite->day = std::make_shared<Texture>(days_, part);
		else white_ = place;
	}
}

const TextureRef& CitySprites::days() const {
	if (!days_) pack();
	return days_;
}

const TextureRef& CitySprites::white() const {
	if (!days_) pack();
	return white_;
}

void CitySprites::fetch_nights() const {
	if (nights_ || !has_display()) return;
	for (const auto& [name, record] : records_)
		if (record.sprite.lights) Texture::load_ahead(record.night);
}

const TextureRef& CitySprites::nights() const {
	if (nights_) return nights_;
	nights_ = std::make_shared<Texture>(Picture(days()->width(), days()->height()));
	for (auto& [name, record] : records_) {
		Sprite& sprite = record.sprite;
		if (!sprite.lights || !sprite.day) continue;
		const TextureRef picture = take(record.night);
		sprite.lights = picture && picture->size() == sprite.day->size();
		if (!sprite.lights) continue;
		copy(picture->picture(), nights_->edit(), Vec2i(sprite.day->part().position));
		sprite.night = std::make_shared<Texture>(nights_, sprite.day->part());
	}
	return nights_;
}
