/*
 * Keeps one entry for each asset in use, decodes it on a worker and lets `load` wait for that
 * task. A lock guards the table, and `load` waits only after letting go of it. Apart from that, a
 * texture can drop its pixels and have them made again: `fetch` starts a task, and `picture` waits
 * for it and moves the result in. The size stays known all the while.
 */
#include "engine/geometry/texture.h"

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/workers.h"

#include <map>
#include <mutex>

namespace {

struct Loading {
	Workers::Task task;
	TextureRef texture;  // null until decoded, and for good when the bytes are broken
	bool used = true;    // since the last look for unused ones
};

std::mutex lock;

// Never destroyed, so that the textures in it don't go while the process is ending.
std::map<std::string, std::shared_ptr<Loading>, std::less<>>& known() {
	static auto& all = *new std::map<std::string, std::shared_ptr<Loading>, std::less<>>;
	return all;
}

std::optional<Picture> read(const std::string& asset) {
	const std::optional<std::string> bytes = Files::read_asset(asset);
	return bytes ? Picture::decode(*bytes) : std::nullopt;
}

// Looking and entering happen under one lock, so two callers that want the same asset share one
// decoding.
std::shared_ptr<Loading> start(const std::string& asset) {
	std::lock_guard guard(lock);
	auto at = known().find(asset);
	if (at != known().end()) {
		at->second->used = true;
		return at->second;
	}
	if (!Files::has_asset(asset)) return nullptr;
	auto loading = std::make_shared<Loading>();
	loading->task = Workers::start("picture " + asset, [loading, asset] {
		std::optional<Picture> picture = read(asset);
		if (picture) loading->texture = std::make_shared<Texture>(std::move(*picture), [asset] { return read(asset).value_or(Picture()); });
		else Log::error("the picture " + asset + " is broken");
	});
	return known()[asset] = loading;
}

}  // namespace

TextureRef Texture::load(const std::string& asset) {
	std::shared_ptr<Loading> loading = start(asset);
	if (!loading) return nullptr;
	loading->task.wait();
	return loading->texture;
}

bool Texture::load_ahead(const std::string& asset) { return start(asset) != nullptr; }

bool Texture::is_loaded(const std::string& asset) {
	std::lock_guard guard(lock);
	auto at = known().find(asset);
	return at != known().end() && at->second->task.done();
}

bool Texture::load_all_ahead(const std::vector<std::string>& assets) {
	const auto missing = [](const std::string& asset) { return load_ahead(asset) && !is_loaded(asset); };
	// Counting goes through all of them, while a search would stop at the first missing one and
	// leave the rest unstarted.
	return std::ranges::count_if(assets, missing) == 0;  // and all have begun
}

std::vector<std::string> Texture::in_folder(const std::string& folder) {
	std::vector<std::string> pictures;
	for (const std::string& name : Files::list(Files::asset_path(folder)))
		if (name.ends_with(".png") || name.ends_with(".webp")) pictures.push_back(folder + "/" + name);
	return pictures;
}

void Texture::forget(const std::string& asset) {
	std::lock_guard guard(lock);
	known().erase(asset);
}

void Texture::forget_unused() {
	std::lock_guard guard(lock);
	std::erase_if(known(), [](const auto& entry) {
		Loading& loading = *entry.second;
		// The exchange comes first, so that the mark is cleared whatever the rest says: what was
		// loaded since the last call survives this one and may go at the next. A count of 1 is the
		// table's own hold, 0 a broken picture.
		return !std::exchange(loading.used, false) && loading.task.done() && loading.texture.use_count() <= 1;
	});
}

Texture::Texture(std::shared_ptr<Texture> whole, const Rect& pixels) : whole_(std::move(whole)), part_(pixels) {
	if (!whole_->whole_) return;
	// A part of a part refers straight to the outermost picture: (10, 20) within a part at (100,
	// 50) becomes (110, 70).
	part_.position += whole_->part_.position;
	whole_ = whole_->whole_;
}

int Texture::width() const { return whole_ ? static_cast<int>(part_.size.x) : picture_.width; }
int Texture::height() const { return whole_ ? static_cast<int>(part_.size.y) : picture_.height; }

// ---- Pixels that come and go

struct Texture::Coming {
	Workers::Task task;
	Picture picture;
};

void Texture::let_go() const {
	// Swapping with an empty one gives the memory back, which clearing alone would not.
	if (again_) Bytes().swap(picture_.pixels);
}

void Texture::fetch() const {
	if (coming_ || !again_ || !picture_.pixels.empty()) return;
	coming_ = std::make_shared<Coming>();
	// The task holds copies of both, so the texture may go before it is done.
	coming_->task = Workers::start("picture again", [coming = coming_, again = again_] { coming->picture = again(); }, true);
}

bool Texture::is_here() const { return !again_ || !picture_.pixels.empty() || (coming_ && coming_->task.done()); }

const Picture& Texture::picture() const {
	if (!again_) return picture_;  // asked for each of many pixels
	fetch();
	if (!coming_) return picture_;
	coming_->task.wait();
	// Moving it out empties `coming_`, so that pixels let go later can be fetched anew.
	const std::shared_ptr<Coming> here = std::move(coming_);
	const bool same = here->picture.width == picture_.width && here->picture.height == picture_.height;
	picture_ = same ? std::move(here->picture) : Picture(picture_.width, picture_.height, picture_.channels);  // clear: the asset has gone
	return picture_;
}

Picture& Texture::edit() {
	// The pixels must be back before `again_` goes. Without it `let_go` keeps them, and the
	// changes aren't lost.
	if (again_) picture(), again_ = nullptr;
	return picture_;
}

void Texture::set_picture(Picture picture) {
	picture_ = std::move(picture);
	coming_ = nullptr;
	again_ = nullptr;
	changed();
}
