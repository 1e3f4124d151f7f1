/*
 * Decodes, encodes, resizes and edits pictures of 8-bit channels. `Picture::decode` chooses a
 * library by the first bytes, and each reader checks the claimed size with `warranted` before it
 * makes room for pixels. The PNG and WebP libraries report failure by what they return, the JPEG
 * one by a jump, which shapes the functions around it. The JPEG and WebP writers first go through
 * `with_channels`, as they take fewer layouts than a `Picture` can have.
 */
#include "engine/geometry/picture.h"

#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>
#include <jerror.h>
#include <png.h>
#include <webp/decode.h>
#include <webp/encode.h>

namespace {

// A few bytes may honestly stand for a small picture; a large one must have been paid for, or a
// forged header could claim all of the phone's memory.
bool warranted(uint64_t width, uint64_t height, size_t bytes) {
	uint64_t pixels = width * height;
	// A file of 100 bytes may claim 4.1 million pixels: 2000 x 2000 passes, 3000 x 2000 doesn't.
	// From 60,000 bytes on, the limit of 64 million is what counts.
	return pixels > 0 && pixels <= 64'000'000 && pixels <= 4'000'000 + uint64_t(bytes) * 1000;
}

std::optional<Picture> decode_png(std::string_view bytes) {
	png_image image{};
	image.version = PNG_IMAGE_VERSION;
	if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return {};
	std::optional<Picture> picture;
	if (warranted(image.width, image.height, bytes.size())) {
		// Dropping the other flags asks for 8 bits a channel, no colour map, red first and alpha
		// last, which is how `Picture` lays them out.
		image.format &= PNG_FORMAT_FLAG_ALPHA | PNG_FORMAT_FLAG_COLOR;
		// Has 16-bit files that name no gamma read as sRGB instead of linear.
		image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
		picture.emplace(image.width, image.height, PNG_IMAGE_SAMPLE_CHANNELS(image.format));
		if (!png_image_finish_read(&image, nullptr, picture->pixels.data(), 0, nullptr)) picture.reset();
	}
	// Needed when the size was refused as well, since reading the header already allocated.
	png_image_free(&image);
	return picture;
}

std::optional<Picture> decode_webp(std::string_view bytes) {
	auto data = reinterpret_cast<const uint8_t*>(bytes.data());
	WebPBitstreamFeatures is;
	// The simple decoders below handle still pictures alone.
	if (WebPGetFeatures(data, bytes.size(), &is) != VP8_STATUS_OK || is.has_animation) return {};
	if (!warranted(is.width, is.height, bytes.size())) return {};
	Picture picture(is.width, is.height, is.has_alpha ? 4 : 3);
	auto decode = is.has_alpha ? WebPDecodeRGBAInto : WebPDecodeRGBInto;
	if (!decode(data, bytes.size(), picture.pixels.data(), picture.pixels.size(), is.width * picture.channels)) return {};
	return picture;
}

// The JPEG library leaves by a jump when something is wrong: nothing with a destructor may live
// in the functions that it jumps out of.
struct JpegErrors : jpeg_error_mgr {
	std::jmp_buf way_out;
	jpeg_progress_mgr progress{};

	// Must come before the library's create call, which can already fail and keeps `err` as it
	// finds it.
	void watch(j_common_ptr info) {
		// Fills in all the handlers, so our own have to be set after it.
		info->err = jpeg_std_error(this);
		error_exit = leave;
		// Warnings have a negative level. Those not named here are let pass, so a slightly damaged
		// picture is still read.
		emit_message = [](j_common_ptr info, int level) {
			// Cut short: the rest would be grey.
			int code = info->err->msg_code;
			if (level < 0 && (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER)) leave(info);
		};
		progress.progress_monitor = [](j_common_ptr info) {
			// Thousands of empty scans would keep a phone busy for minutes.
			if (info->is_decompressor && reinterpret_cast<j_decompress_ptr>(info)->input_scan_number > 200) leave(info);
		};
	}
	// The cast holds because `watch` made `err` point at this very object. `way_out` must have
	// been set by `setjmp` in a function that is still running.
	static void leave(j_common_ptr info) { std::longjmp(static_cast<JpegErrors*>(info->err)->way_out, 1); }
};

// The caller owns `picture`, so its pixels outlive a jump. After a failure it may be half filled,
// and `decode` discards it.
bool read_jpeg(std::string_view bytes, Picture& picture) {
	JpegErrors errors;
	jpeg_decompress_struct info{};
	auto common = reinterpret_cast<j_common_ptr>(&info);
	errors.watch(common);
	// Gives 0 at first and 1 when `leave` jumps back here. Destroying is fine even if creation
	// failed, as `info` starts zeroed.
	if (setjmp(errors.way_out)) {
		jpeg_destroy_decompress(&info);
		return false;
	}
	jpeg_create_decompress(&info);
	// Set after creation, which clears the rest of the struct.
	info.progress = &errors.progress;
	jpeg_mem_src(&info, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
	jpeg_read_header(&info, TRUE);
	if (!warranted(info.image_width, info.image_height, bytes.size())) JpegErrors::leave(common);
	info.out_color_space = info.jpeg_color_space == JCS_GRAYSCALE ? JCS_GRAYSCALE : JCS_RGB;
	jpeg_start_decompress(&info);
	// The output sizes are known only once decompression has started.
	picture.width = info.output_width;
	picture.height = info.output_height;
	picture.channels = info.output_components;
	picture.pixels.resize(size_t(picture.width) * picture.height * picture.channels);
	while (info.output_scanline < info.output_height) {
		// Rows are decoded straight into the pixels, which works as these are packed without
		// padding.
		JSAMPROW row = picture.at(0, info.output_scanline);
		jpeg_read_scanlines(&info, &row, 1);
	}
	jpeg_finish_decompress(&info);
	jpeg_destroy_decompress(&info);
	return true;
}

// Owns the buffer that `jpeg_mem_dest` allocates with malloc. `Picture::jpeg` holds it, outside
// the function that is jumped out of.
struct Written {
	unsigned char* data = nullptr;
	unsigned long size = 0;
	~Written() { std::free(data); }
};

bool write_jpeg(const Picture& picture, int quality, Written& out) {
	JpegErrors errors;
	jpeg_compress_struct info{};
	errors.watch(reinterpret_cast<j_common_ptr>(&info));
	if (setjmp(errors.way_out)) {
		jpeg_destroy_compress(&info);
		return false;
	}
	jpeg_create_compress(&info);
	jpeg_mem_dest(&info, &out.data, &out.size);
	info.image_width = picture.width;
	info.image_height = picture.height;
	info.input_components = picture.channels;
	// Two or four channels don't fit here; `Picture::jpeg` converts them beforehand.
	info.in_color_space = picture.channels == 1 ? JCS_GRAYSCALE : JCS_RGB;
	// The defaults depend on the input colour space and include a quality, so they come between
	// the two.
	jpeg_set_defaults(&info);
	jpeg_set_quality(&info, quality, TRUE);
	jpeg_start_compress(&info, TRUE);
	while (info.next_scanline < info.image_height) {
		JSAMPROW row = const_cast<JSAMPROW>(picture.at(0, info.next_scanline));
		jpeg_write_scanlines(&info, &row, 1);
	}
	jpeg_finish_compress(&info);
	jpeg_destroy_compress(&info);
	return true;
}

// For each place of the new row or column, the old ones that it is made of. Shrinking takes in
// all of them; the slight undershoot keeps edges crisp.
struct Share {
	int first = 0;
	std::vector<float> weights;
};

// From 4 to 2, place 0 has its middle at 1 and a reach of 2. It takes all four old ones, with
// weights of about 0.459, 0.459, 0.120 and -0.037.
std::vector<Share> shares(int from, int to) {
	// When enlarging, the reach stays 1, so that there are still up to four old ones to blend.
	double step = double(from) / to, reach = std::max(step, 1.0);
	std::vector<Share> all(to);
	for (int i = 0; i < to; ++i) {
		double middle = (i + 0.5) * step;
		int first = std::max(0, static_cast<int>(std::floor(middle - 2 * reach)));
		int end = std::min(from, static_cast<int>(std::ceil(middle + 2 * reach)));
		all[i].first = first;
		double sum = 0;
		for (int k = first; k < end; ++k) {
			double x = std::abs(k + 0.5 - middle) / reach;
			// The Catmull-Rom cubic: 1 at the middle, 0 at a distance of 1, below zero from there
			// to 2.
			double weight = x < 1 ? (1.5 * x - 2.5) * x * x + 1 : x < 2 ? ((-0.5 * x + 2.5) * x - 4) * x + 2 : 0;
			all[i].weights.push_back(static_cast<float>(weight));
			sum += weight;
		}
		// At the borders part of the curve is cut off; without this the sum would miss 1 and the
		// edges would change in brightness.
		for (float& weight : all[i].weights) weight = static_cast<float>(weight / sum);
	}
	return all;
}

uint8_t to_byte(double v) { return static_cast<uint8_t>(clamped(v, 0, 1) * 255 + 0.5); }

}  // namespace

Color Picture::color(int x, int y) const {
	const uint8_t* p = at(x, y);
	bool grey = channels < 3;
	// Without an alpha channel a pixel is opaque.
	double alpha = channels == 2 ? p[1] : channels == 4 ? p[3] : 255;
	return Color(p[0], p[grey ? 0 : 1], p[grey ? 0 : 2], alpha) * (1 / 255.0);
}

void Picture::set(int x, int y, const Color& color) {
	uint8_t* p = at(x, y);
	if (channels < 3) p[0] = to_byte(color.luminance());
	else p[0] = to_byte(color.r), p[1] = to_byte(color.g), p[2] = to_byte(color.b);
	// Two or four channels mean that the last is alpha.
	if (channels % 2 == 0) p[channels - 1] = to_byte(color.a);
}

Picture Picture::with_channels(int count) const {
	if (count == channels) return *this;
	Picture out(width, height, count);
	for (int y = 0; y < height; ++y)
		for (int x = 0; x < width; ++x) out.set(x, y, color(x, y));
	return out;
}

Picture Picture::part(int x, int y, int width, int height) const {
	int left = std::clamp(x, 0, this->width), top = std::clamp(y, 0, this->height);
	// Cuts to what exists: from x -2, a width of 5 leaves columns 0 to 2. A negative width gives
	// an empty picture, as `right` can't fall below `left`.
	int right = std::clamp(x + width, left, this->width), bottom = std::clamp(y + height, top, this->height);
	Picture out(right - left, bottom - top, channels);
	for (int row = 0; row < out.height && out.width > 0; ++row)
		std::copy_n(at(left, top + row), size_t(out.width) * channels, out.at(0, row));
	return out;
}

void Picture::lay(const Picture& other, int x, int y) {
	// Runs once at most, since the converted copy has the same channels.
	if (other.channels != channels) return lay(other.with_channels(channels), x, y);
	for (int row = 0; row < other.height; ++row) std::copy_n(other.at(0, row), size_t(other.width) * channels, at(x, y + row));
}

Picture Picture::scaled(int width, int height) const {
	if (width == this->width && height == this->height) return *this;
	Picture out(width, height, channels);
	if (pixels.empty() || out.pixels.empty()) return out;
	// See-through pixels count as little as they are seen, else their hidden colour bleeds in.
	bool has_alpha = channels % 2 == 0;
	int colors = has_alpha ? channels - 1 : channels;
	std::vector<Share> across = shares(this->width, width), down = shares(this->height, height);
	size_t row_size = size_t(width) * channels;
	// `rows` has the new width but still the old height: the first pass works across, the second
	// down.
	std::vector<float> rows(row_size * this->height), source(size_t(this->width) * channels);
	for (int y = 0; y < this->height; ++y) {
		const uint8_t* from = at(0, y);
		for (size_t i = 0; i < source.size(); ++i) {
			size_t c = i % channels;
			// Red 200 at alpha 51 goes in as 40; after both passes it is divided by 0.2 and is 200
			// again.
			source[i] = from[i] * (has_alpha && c < size_t(colors) ? from[i - c + colors] / 255.0f : 1.0f);
		}
		for (int x = 0; x < width; ++x)
			for (int c = 0; c < channels; ++c) {
				float sum = 0;
				for (size_t k = 0; k < across[x].weights.size(); ++k)
					sum += source[(across[x].first + k) * channels + c] * across[x].weights[k];
				rows[row_size * y + size_t(x) * channels + c] = sum;
			}
	}
	std::vector<float> sums(row_size);
	for (int y = 0; y < height; ++y) {
		std::fill(sums.begin(), sums.end(), 0.0f);
		for (size_t k = 0; k < down[y].weights.size(); ++k) {
			const float* from = &rows[row_size * (down[y].first + k)];
			for (size_t i = 0; i < row_size; ++i) sums[i] += from[i] * down[y].weights[k];
		}
		for (int x = 0; x < width; ++x) {
			const float* from = &sums[size_t(x) * channels];
			uint8_t* to = out.at(x, y);
			// Undershoot can bring alpha to zero or below, where dividing makes no sense, so the
			// colour becomes 0.
			double alpha = has_alpha ? from[colors] / 255 : 1;
			for (int c = 0; c < colors; ++c) to[c] = alpha > 0 ? to_byte(from[c] / 255 / alpha) : 0;
			if (has_alpha) to[colors] = to_byte(alpha);
		}
	}
	return out;
}

std::optional<Picture> Picture::decode(std::string_view bytes) {
	if (bytes.starts_with("\x89PNG")) return decode_png(bytes);
	// RIFF holds other formats too; `WebPGetFeatures` turns those down.
	if (bytes.starts_with("RIFF")) return decode_webp(bytes);
	Picture picture;
	if (bytes.starts_with("\xff\xd8") && read_jpeg(bytes, picture)) return picture;
	return {};
}

std::string Picture::png() const {
	png_image image{};
	image.version = PNG_IMAGE_VERSION;
	image.width = width;
	image.height = height;
	image.format = (channels % 2 == 0 ? PNG_FORMAT_FLAG_ALPHA : 0) | (channels > 2 ? PNG_FORMAT_FLAG_COLOR : 0);
	// An upper bound, so one write is enough. The call then sets `size` to what it used, or it
	// becomes 0 on failure and the string is empty.
	png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
	std::string bytes(size, '\0');
	if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), 0, nullptr)) size = 0;
	bytes.resize(size);
	return bytes;
}

std::string Picture::jpeg(double quality) const {
	Written out;
	// JPEG has no alpha, so it is dropped without blending. A quality of 0.85 becomes 85.
	if (!write_jpeg(with_channels(channels < 3 ? 1 : 3), static_cast<int>(clamped(quality, 0, 1) * 100 + 0.5), out)) return {};
	return {reinterpret_cast<const char*>(out.data), out.size};
}

std::string Picture::webp(double quality) const {
	Picture full = with_channels(channels % 2 == 0 ? 4 : 3);
	const int row = width * full.channels;
	uint8_t* bytes = nullptr;
	size_t size;
	// From 1 upwards the lossless encoder takes over.
	if (quality < 1) {
		auto encode = full.channels == 4 ? WebPEncodeRGBA : WebPEncodeRGB;
		size = encode(full.pixels.data(), width, height, row, static_cast<float>(std::max(quality, 0.0) * 100), &bytes);
	} else {
		auto encode = full.channels == 4 ? WebPEncodeLosslessRGBA : WebPEncodeLosslessRGB;
		size = encode(full.pixels.data(), width, height, row, &bytes);
	}
	// The buffer belongs to the library, so it is copied and then released with `WebPFree`.
	std::string written(reinterpret_cast<const char*>(bytes), size);
	WebPFree(bytes);
	return written;
}
