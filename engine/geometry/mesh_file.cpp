/*
 * Turns a mesh into bytes and back. `Mesh::write` puts the fields into a `Writer` one after
 * another and packs the result; `Mesh::read` unpacks it and has a `Reader` take the same fields in
 * the same order. Nothing in the stream names a field, so a change to one side needs its twin on
 * the other. Reading gives null as soon as something is short, doesn't fit or is left over.
 */
#include "engine/base/zip.h"
#include "engine/geometry/mesh.h"

#include <cstring>
#include <unordered_map>

// Behind the magic lies one zlib stream: both counts, the columns, the indices, and the indices of simpler forms. Of a
// column each component stands alone, as whole steps from its lowest value to its highest. Neighbours are alike, so what is
// written is how far each number is from the one before, and the numbers' bytes lie apart by their weight.

namespace {

constexpr std::string_view MAGIC = "QMS3";
constexpr size_t MOST = 64 << 20;
// A step's number is kept in a `uint16_t`, so 65535 is the most that fits. The file doesn't record
// these counts: with others, meshes already written would come back at a wrong scale.
constexpr int FINE = 65535, COARSE = 4095;  // steps

class Writer {
public:
	std::string bytes;

	template <class T>
	void put(const T& value) {
		bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
	}
	template <class T>
	void put_numbers(const std::vector<T>& numbers) {
		std::vector<T> apart;
		T last = 0;
		for (T number : numbers) {
			T by = number - last;
			// T is unsigned, so a fall wraps around, and its top bit tells it from a rise. From 5
			// to 3 the difference is -2 and is written as 3; from 3 to 5 it is 2 and is written as
			// 4.
			apart.push_back(by >> (sizeof(T) * 8 - 1) ? ~(by << 1) : by << 1);  // small ones of either sign stay small
			last = number;
		}
		for (size_t byte = 0; byte < sizeof(T); ++byte)
			for (T by : apart) bytes += static_cast<char>(by >> (8 * byte));
	}
	template <class V>
	void put_column(const std::vector<V>& column, int steps) {
		// One byte says whether the column is there; the reader leaves an absent one empty.
		put(static_cast<uint8_t>(!column.empty()));
		for (int c = 0; c < V::length() && !column.empty(); ++c) {
			float low = column[0][c], high = low;
			for (const V& v : column) low = std::min(low, v[c]), high = std::max(high, v[c]);
			// A component that is the same everywhere has a step of 0, and the test below avoids
			// dividing by it. With 4095 steps from 0 to 10, 2.5 falls on 1023.75, is kept as 1024
			// and comes back as about 2.5006.
			double step = (double(high) - low) / steps;
			std::vector<uint16_t> numbers;
			for (const V& v : column) numbers.push_back(step > 0 ? static_cast<uint16_t>(std::lround((v[c] - low) / step)) : 0);
			put(low), put(high), put_numbers(numbers);
		}
	}
};

class Reader {
public:
	explicit Reader(std::string_view bytes) : bytes_(bytes) {}
	bool at_end() const { return bytes_.empty(); }

	template <class T>
	bool take(T& value) {
		if (bytes_.size() < sizeof value) return false;
		std::memcpy(&value, bytes_.data(), sizeof value);
		bytes_.remove_prefix(sizeof value);
		return true;
	}
	template <class T>
	bool take_numbers(std::vector<T>& numbers, size_t count) {
		// Dividing the size, rather than multiplying the count, can't overflow. It also comes
		// before `assign`, so a huge count in a short file takes no memory.
		if (bytes_.size() / sizeof(T) < count) return false;
		numbers.assign(count, 0);
		// The lowest bytes of all numbers come first. With three numbers of two bytes, number 1 is
		// made of bytes 1 and 4.
		for (size_t byte = 0; byte < sizeof(T); ++byte)
			for (size_t i = 0; i < count; ++i) numbers[i] |= static_cast<T>(static_cast<uint8_t>(bytes_[byte * count + i])) << (8 * byte);
		bytes_.remove_prefix(count * sizeof(T));
		T last = 0;
		// The lowest bit holds the sign: 3 becomes -2 and 4 becomes 2. The sum wraps in T just as
		// the writer's difference did.
		for (T& number : numbers) last = number = last + static_cast<T>(number & 1 ? ~(number >> 1) : number >> 1);
		return true;
	}
	template <class V>
	bool take_column(std::vector<V>& column, size_t count, int steps) {
		uint8_t there = 0;
		if (!take(there)) return false;
		std::vector<uint16_t> numbers;
		for (int c = 0; c < V::length() && there; ++c) {
			float low, high;
			if (!take(low) || !take(high) || !std::isfinite(low) || !std::isfinite(high) || !take_numbers(numbers, count)) return false;
			column.resize(count);
			for (size_t i = 0; i < count; ++i) {
				// Matters for COARSE, where 16 bits can hold more than the steps there are; such a
				// value would lie above `high`.
				if (numbers[i] > steps) return false;
				column[i][c] = static_cast<float>(low + (double(high) - low) * numbers[i] / steps);
			}
		}
		return true;
	}

private:
	std::string_view bytes_;
};

template <class V>
void add_bytes(std::string& to, const std::vector<V>& column, size_t i) {
	if (!column.empty()) to.append(reinterpret_cast<const char*>(&column[i]), sizeof(V));
}
// A key of a corner's raw bytes: two corners match when their columns agree bit for bit.
std::string corner(const Mesh& m, size_t i) {
	std::string all;
	add_bytes(all, m.positions, i);
	add_bytes(all, m.normals, i);
	add_bytes(all, m.tangents, i);
	add_bytes(all, m.colors, i);
	add_bytes(all, m.uv, i);
	add_bytes(all, m.uv2, i);
	return all;
}

// A simpler form's triangles over the whole one's corners; none if it has others.
std::vector<uint32_t> over(const Mesh& whole, const Mesh& form) {
	std::unordered_map<std::string, uint32_t> places;
	// Of equal corners the first keeps its place, as `emplace` doesn't overwrite.
	for (size_t i = 0; i < whole.positions.size(); ++i) places.emplace(corner(whole, i), static_cast<uint32_t>(i));
	std::vector<uint32_t> triangles;
	for (uint32_t index : form.indices) {
		const auto place = places.find(corner(form, index));
		// One unknown corner gives up the whole form. It is then written with no triangles, and
		// `read` passes over it.
		if (place == places.end()) return {};
		triangles.push_back(place->second);
	}
	return triangles;
}

}  // namespace

std::string Mesh::write() const {
	Writer to;
	to.put(static_cast<uint32_t>(positions.size()));
	to.put(static_cast<uint32_t>(indices.size()));
	to.put_column(positions, FINE);
	to.put_column(normals, COARSE);
	to.put_column(tangents, COARSE);
	to.put_column(colors, FINE);
	to.put_column(uv, FINE);
	to.put_column(uv2, FINE);
	to.put_numbers(indices);
	to.put(static_cast<uint32_t>(simpler.size()));
	for (const Simpler& form : simpler) {
		const std::vector<uint32_t> triangles = over(*this, *form.mesh);
		to.put(form.strays);
		to.put(static_cast<uint32_t>(triangles.size()));
		to.put_numbers(triangles);
	}
	return std::string(MAGIC) + Zip::pack(to.bytes);
}

MeshRef Mesh::read(std::string_view bytes) {
	if (!bytes.starts_with(MAGIC)) return nullptr;
	auto unpacked = Zip::unpack(bytes.substr(MAGIC.size()), MOST);
	if (!unpacked) return nullptr;
	Reader from(*unpacked);
	auto mesh = std::make_shared<Mesh>();
	Mesh& m = *mesh;
	uint32_t corners = 0, sides = 0, forms = 0;
	const bool whole = from.take(corners) && from.take(sides) && from.take_column(m.positions, corners, FINE) &&
					   from.take_column(m.normals, corners, COARSE) && from.take_column(m.tangents, corners, COARSE) &&
					   from.take_column(m.colors, corners, FINE) && from.take_column(m.uv, corners, FINE) &&
					   from.take_column(m.uv2, corners, FINE) && from.take_numbers(m.indices, sides) && from.take(forms);
	const auto fits = [&](const std::vector<uint32_t>& triangles) {
		return triangles.size() % 3 == 0 && std::ranges::all_of(triangles, [&](uint32_t index) { return index < corners; });
	};
	// Positions marked as absent while the count is above zero end here too.
	if (!whole || m.positions.size() != corners || !fits(m.indices)) return nullptr;
	// Each component was rounded by itself, which leaves the length slightly off 1. This comes
	// before the simpler forms, which copy their normals from here.
	for (Vec3& normal : m.normals) normal = normalized(normal);
	for (; forms; --forms) {
		double strays = 0;
		std::vector<uint32_t> triangles;
		if (!from.take(strays) || !from.take(sides) || !from.take_numbers(triangles, sides) || !fits(triangles)) return nullptr;
		// The file holds just indices for a form; `part` gives it corners of its own again.
		if (!triangles.empty()) m.simpler.push_back({strays, m.part(triangles)});
	}
	return from.at_end() ? mesh : nullptr;
}
