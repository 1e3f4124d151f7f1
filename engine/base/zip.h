#pragma once

#include <optional>
#include <string>
#include <string_view>

// Bytes made smaller, as a zlib stream. Equal bytes give equal streams, but only until the library
// behind it changes: compare and hash what was packed, not the stream.
namespace Zip {
std::string pack(std::string_view bytes);
// Nothing when the stream is damaged, has something behind it, or would give more than `most` bytes.
std::optional<std::string> unpack(std::string_view stream, size_t most);
}  // namespace Zip
