#pragma once

#include "engine/geometry/picture.h"
#include "engine/geometry/resource.h"

#include <functional>
#include <memory>

// A picture to draw with. Pixels that can be had again, like an asset's, are let go once the GPU has them, and come
// back by themselves for whoever asks. Colours are stored as seen; shaders that light them turn them linear.
class Texture : public Resource {
public:
	// Loaded once and kept for the life of the process or until `forget`; null when there is no such asset.
	static std::shared_ptr<Texture> load(const std::string& asset);
	// Decodes on a worker; `load` then answers at once. False when there is no such asset.
	static bool load_ahead(const std::string& asset);
	static bool load_all_ahead(const std::vector<std::string>& assets);  // true once nobody has to wait for any
	static bool is_loaded(const std::string& asset);  // nobody has to wait for it
	static std::vector<std::string> in_folder(const std::string& folder);  // the assets that `load` takes
	// Who holds it keeps it; the next `load` decodes it anew. For large pictures that are needed for a while.
	static void forget(const std::string& asset);
	// Forgets all that nobody holds and nobody loaded since the last call.
	static void forget_unused();
	// `again` answers the same pixels at any time, on any thread.
	explicit Texture(Picture picture, std::function<Picture()> again = {}) : picture_(std::move(picture)), again_(std::move(again)) {}
	// A rectangle of another texture, usable before that one is drawn.
	Texture(std::shared_ptr<Texture> whole, const Rect& pixels);

	int width() const;
	int height() const;
	Vec2 size() const { return {width(), height()}; }
	bool has_alpha() const { return whole_ ? whole_->has_alpha() : picture_.channels == 4; }
	const Picture& picture() const;
	void set_picture(Picture picture);
	// To change pixels in place; call `changed` afterwards.
	Picture& edit();
	// Whether it has pixels, here or to be had again. A view's picture has none.
	bool painted() const { return again_ || !picture_.pixels.empty(); }
	void let_go() const;   // the GPU has them
	void fetch() const;    // they are needed soon
	bool is_here() const;  // nobody has to wait for them
	const std::shared_ptr<Texture>& whole() const { return whole_; }
	const Rect& part() const { return part_; }

	// How it is read when drawn; set before the first use.
	bool mipmaps = true, smooth = true;
	enum Wrap { CLAMP, REPEAT, MIRROR } wrap = CLAMP;

protected:
	Texture() = default;

private:
	struct Coming;
	mutable Picture picture_;
	mutable std::shared_ptr<Coming> coming_;
	std::function<Picture()> again_;
	std::shared_ptr<Texture> whole_;
	Rect part_;
};
using TextureRef = std::shared_ptr<Texture>;
