#include "engine/base/hash.h"

#include "engine/base/log.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <climits>
#include <cstdlib>

uint32_t fnv1a(std::string_view text) {
	uint32_t h = 2166136261u;
	for (unsigned char c : text) h = (h ^ c) * 16777619u;
	return h;
}

uint32_t hash32(int64_t v) {
	uint64_t h = static_cast<uint64_t>(v) + 0x9e3779b97f4a7c15u;
	h = (h ^ h >> 30) * 0xbf58476d1ce4e5b9u;
	h = (h ^ h >> 27) * 0x94d049bb133111ebu;
	return static_cast<uint32_t>(h >> 32);
}

uint32_t hash32(std::string_view text) { return hash32(static_cast<int64_t>(fnv1a(text)) | int64_t(text.size()) << 32); }

uint32_t hash32(const List& values) {
	int64_t h = static_cast<int64_t>(values.size());
	for (const Value& v : values) h = int64_t(hash32(h)) << 32 | (v.is_text() ? hash32(v.text()) : hash32(v.whole()));
	return hash32(h);
}

std::array<uint8_t, 16> md5(std::string_view bytes) {
	std::array<uint8_t, 16> digest{};
	EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_md5(), nullptr);
	return digest;
}

struct Sha256::Work {
	EVP_MD_CTX* context = EVP_MD_CTX_new();
	~Work() { EVP_MD_CTX_free(context); }
};

Sha256::Sha256() : work_(std::make_unique<Work>()) { EVP_DigestInit_ex(work_->context, EVP_sha256(), nullptr); }
Sha256::~Sha256() = default;

void Sha256::feed(const void* data, size_t size) { EVP_DigestUpdate(work_->context, data, size); }

std::string Sha256::hex() {
	uint8_t digest[32];
	EVP_DigestFinal_ex(work_->context, digest, nullptr);
	std::string text;
	for (uint8_t byte : digest) {
		text += "0123456789abcdef"[byte >> 4];
		text += "0123456789abcdef"[byte & 15];
	}
	return text;
}

std::string sha256_hex(std::string_view bytes) {
	Sha256 sum;
	sum.feed(bytes.data(), bytes.size());
	return sum.hex();
}

std::string base64(std::string_view bytes) {
	std::string text((bytes.size() + 2) / 3 * 4, '\0');
	EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), reinterpret_cast<const uint8_t*>(bytes.data()),
	                static_cast<int>(bytes.size()));
	return text;
}

bool from_base64(std::string_view text, Bytes& out) {
	// The library passes over spaces and wrong padding.
	size_t letters = text.find_last_not_of('=') + 1, padding = text.size() - letters;
	if (text.size() % 4 != 0 || text.size() > INT_MAX || padding > 2) return false;
	for (char c : text.substr(0, letters))
		if (!(c >= 'A' && c <= 'Z') && !(c >= 'a' && c <= 'z') && !(c >= '0' && c <= '9') && c != '+' && c != '/') return false;
	Bytes bytes(text.size() / 4 * 3);
	if (EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()), static_cast<int>(text.size())) < 0) return false;
	bytes.resize(bytes.size() - padding);
	out = std::move(bytes);
	return true;
}

Bytes random_bytes(size_t count) {
	Bytes bytes(count);
	if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) {
		Log::error("the system gives no random bytes");
		std::abort();  // going on with foreseeable ones would be worse
	}
	return bytes;
}
