#pragma once

#include "engine/base/value.h"

#include <array>

// 32-bit FNV-1a of the text's UTF-8 bytes: phones that share a seed text share a table.
uint32_t fnv1a(std::string_view text);
// Scrambles a number or a text into 32 bits; frozen, since saved games were dealt from it.
uint32_t hash32(int64_t v);
uint32_t hash32(std::string_view text);
// Of a small list of numbers and texts.
uint32_t hash32(const List& values);

std::array<uint8_t, 16> md5(std::string_view bytes);
std::string sha256_hex(std::string_view bytes);
std::string base64(std::string_view bytes);
// False when the text is no Base64.
bool from_base64(std::string_view text, Bytes& out);
// From the system's cryptographic source.
Bytes random_bytes(size_t count);

// SHA-256 of something too long to hold: feed it piece by piece.
class Sha256 {
public:
	Sha256();
	~Sha256();
	Sha256(const Sha256&) = delete;
	void feed(const void* data, size_t size);
	std::string hex();  // ends it

private:
	struct Work;
	std::unique_ptr<Work> work_;
};
