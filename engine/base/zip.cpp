/*
 * Packs bytes into a zlib stream in one call, and unpacks a stream in rounds into a string that
 * grows until the stream ends, fails or reaches the limit.
 */
#include "engine/base/zip.h"

#include <algorithm>

#include <zlib.h>

namespace {
Bytef* data(std::string& to) { return reinterpret_cast<Bytef*>(to.data()); }
const Bytef* data(std::string_view from) { return reinterpret_cast<const Bytef*>(from.data()); }
}  // namespace

std::string Zip::pack(std::string_view bytes) {
	uLongf size = compressBound(bytes.size());
	std::string stream(size, '\0');
	compress(data(stream), &size, data(bytes), bytes.size());
	stream.resize(size);
	return stream;
}

// The room grows with what comes out: as much as the densest stream could need takes longer to get than to fill.
std::optional<std::string> Zip::unpack(std::string_view stream, size_t most) {
	z_stream from{};
	from.next_in = const_cast<Bytef*>(data(stream));
	from.avail_in = static_cast<uInt>(stream.size());
	if (inflateInit(&from) != Z_OK) return std::nullopt;
	std::string bytes;
	int state = Z_OK;
	while (state == Z_OK) {
		// A stream of 100 bytes gets room for 400, 400, 800 and 1600 bytes in turn. At `most` the
		// room is 0: inflate can then only end the stream or return an error, and both leave the
		// loop.
		const size_t done = bytes.size(), room = std::min(most - done, std::max(4 * stream.size(), done));
		bytes.resize(done + room);
		from.next_out = data(bytes) + done;
		from.avail_out = static_cast<uInt>(room);
		state = inflate(&from, Z_NO_FLUSH);
		bytes.resize(bytes.size() - from.avail_out);
	}
	inflateEnd(&from);
	if (state != Z_STREAM_END || from.avail_in > 0) return std::nullopt;
	return bytes;
}
