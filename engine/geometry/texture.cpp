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

std::map<std::string, std::shared_ptr<Loading>, std::less<>>& known() {
	static auto& all = *new std::map<std::string, std::shared_ptr<Loading>, std::less<>>;
	return all;
}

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
		std::optional<std::string> bytes = Files::read_asset(asset);
		std::optional<Picture> picture = bytes ? Picture::decode(*bytes) : std::nullopt;
		if (picture) loading->texture = std::make_shared<Texture>(std::move(*picture));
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

double Texture::loaded_share(const std::string& asset) {
	std::lock_guard guard(lock);
	auto at = known().find(asset);
	return at != known().end() && at->second->task.done() ? 1 : 0;
}

void Texture::forget(const std::string& asset) {
	std::lock_guard guard(lock);
	known().erase(asset);
}

void Texture::forget_unused() {
	std::lock_guard guard(lock);
	std::erase_if(known(), [](const auto& entry) {
		Loading& loading = *entry.second;
		return !std::exchange(loading.used, false) && loading.task.done() && loading.texture.use_count() <= 1;
	});
}

Texture::Texture(std::shared_ptr<Texture> whole, const Rect& pixels) : whole_(std::move(whole)), part_(pixels) {
	if (!whole_->whole_) return;
	part_.position += whole_->part_.position;
	whole_ = whole_->whole_;
}

int Texture::width() const { return whole_ ? static_cast<int>(part_.size.x) : picture_.width; }
int Texture::height() const { return whole_ ? static_cast<int>(part_.size.y) : picture_.height; }

void Texture::set_picture(Picture picture) {
	picture_ = std::move(picture);
	changed();
}
