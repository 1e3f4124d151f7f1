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

std::optional<std::string> Zip::unpack(std::string_view stream, size_t most) {
	constexpr size_t DENSEST = 1032;  // no byte of a stream can stand for more
	std::string bytes(std::min(most, stream.size() * DENSEST), '\0');
	uLongf size = bytes.size();
	uLong taken = stream.size();
	if (uncompress2(data(bytes), &size, data(stream), &taken) != Z_OK || taken != stream.size()) return std::nullopt;
	bytes.resize(size);
	return bytes;
}
