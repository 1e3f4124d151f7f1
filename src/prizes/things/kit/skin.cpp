#include "src/prizes/things/kit/skin_kit.h"

#include <array>
#include <limits>
#include <map>

using namespace SkinKit;

namespace {

// The pieces together, and which of them shows at a place.
class Whole {
public:
	Whole(const Pieces& pieces, double k) : pieces_(pieces), k_(k) {}

	double operator()(const Vec3& p) const {
		double d = pieces_.front().d(p);
		for (size_t i = 1; i < pieces_.size(); ++i) {
			const double other = pieces_[i].d(p), k = softness(pieces_[i]);
			if (pieces_[i].sub) d = k > 0 ? smax(d, -other, k) : std::max(d, -other);
			else d = k > 0 ? smin(d, other, k) : std::min(d, other);
		}
		return d;
	}

	const Piece& at(const Vec3& p) const {
		const Piece *nearest = nullptr, *cut = nullptr;
		double least = std::numeric_limits<double>::max(), depth = least;
		for (const Piece& piece : pieces_) {
			const double d = piece.d(p);
			if (piece.sub && std::abs(d) < depth) depth = std::abs(d), cut = &piece;
			if (!piece.sub && d < least) least = d, nearest = &piece;
		}
		return depth < std::abs(least) ? *cut : *nearest;
	}

	Look look(const Piece& piece, const Vec3& p) const { return (piece.look ? piece : pieces_.front()).look(p); }

	// Whether two pieces meet in a sharp edge.
	bool creased(const Piece& a, const Piece& b) const {
		constexpr double SHARP = 0.006;
		return &a != &b && softness(std::max(&a, &b)[0]) <= SHARP;
	}

private:
	const Pieces& pieces_;
	double k_;

	double softness(const Piece& piece) const { return piece.k < 0 ? k_ : piece.k; }
};

// A skin has one corner for each cell, so that edges and borders between looks would run from cell to cell
// like stairs. This cuts its triangles along them: corners on a border come twice, once for each side.
class Borders {
public:
	Borders(B& b, const Whole& whole) : b_(b), whole_(whole) {}

	void cut(size_t first_index) {
		const std::vector<uint32_t> triangles(b_.indices.begin() + first_index, b_.indices.end());
		b_.indices.resize(first_index);
		for (size_t i = 0; i < triangles.size(); i += 3) cut({triangles[i], triangles[i + 1], triangles[i + 2]});
	}

private:
	struct Spot {
		const Piece* piece;
		Look look;
	};
	// The corners on an edge's border, for its lower and its higher end.
	struct Crossing {
		bool there = false;
		uint32_t low = 0, high = 0;
		uint32_t beside(uint32_t end, uint32_t other) const { return end < other ? low : high; }
	};

	B& b_;
	const Whole& whole_;
	std::map<std::pair<uint32_t, uint32_t>, Crossing> crossings_;

	Vec3 place(uint32_t corner) const { return b_.verts[corner] / b_.size; }

	Spot spot(const Vec3& p) const {
		const Piece& piece = whole_.at(p);
		return {&piece, whole_.look(piece, p)};
	}

	// How different two places are to the eye.
	double apart(const Spot& a, const Spot& b) const {
		const Look &p = a.look, &q = b.look;
		double color = std::max({std::abs(p.color.r - q.color.r), std::abs(p.color.g - q.color.g), std::abs(p.color.b - q.color.b)});
		return std::max({color, std::abs(p.metal - q.metal), std::abs(p.glow - q.glow), p.kind == q.kind ? 0.0 : 1.0}) +
		       whole_.creased(*a.piece, *b.piece);
	}

	const Crossing& between(uint32_t p, uint32_t q) {
		auto [low, high] = std::minmax(p, q);
		auto [at, fresh] = crossings_.try_emplace({low, high});
		if (fresh) at->second = find(low, high);
		return at->second;
	}

	Crossing find(uint32_t low, uint32_t high) {
		constexpr double SEEN = 0.05;
		const Vec3 from = place(low), to = place(high);
		Spot one = spot(from), other = spot(to);
		const double step = apart(one, other);
		if (step < SEEN) return {};
		double start = 0, end = 1;
		for (int halving = 0; halving < 7; ++halving) {
			const double middle = (start + end) / 2;
			Spot there = spot(lerp(from, to, middle));
			const bool first = apart(there, one) < apart(there, other);
			(first ? start : end) = middle;
			(first ? one : other) = there;
		}
		if (apart(one, other) < step / 2) return {};  // it changes by and by
		const double share = (start + end) / 2;
		const Vec3 at = on_the_border(lerp(from, to, share), *one.piece, *other.piece, glm::distance(from, to));
		b_.cav = lerp<double>(b_.uv2s[low].y, b_.uv2s[high].y, share);
		return {true, corner(at, one, other), corner(at, other, one)};
	}

	// From a place on a triangle to the skin, and to the edge where two pieces meet in one.
	Vec3 on_the_border(const Vec3& near, const Piece& a, const Piece& b, double reach) const {
		Vec3 at = near;
		auto approach = [&](const Solid& solid) { at -= ThingShapes::outward(solid, at) * solid(at); };
		for (int pass = 0; pass < 4; ++pass) {
			if (whole_.creased(a, b)) approach(a.d), approach(b.d);
			else approach(whole_);
		}
		return glm::distance(at, near) < reach / 2 ? at : near;
	}

	uint32_t corner(const Vec3& at, const Spot& spot, const Spot& beyond) {
		b_.mat(spot.look);
		if (!whole_.creased(*spot.piece, *beyond.piece)) return b_.v(at, ThingShapes::outward(whole_, at));
		return b_.v(at, ThingShapes::outward(spot.piece->d, at) * (spot.piece->sub ? -1.0 : 1.0));
	}

	void cut(const std::array<uint32_t, 3>& corners) {
		std::array<Crossing, 3> on;  // the edge that begins at each corner
		for (int i = 0; i < 3; ++i) on[i] = between(corners[i], corners[(i + 1) % 3]);
		const int count = on[0].there + on[1].there + on[2].there;
		if (count == 0) return b_.triangle(corners[0], corners[1], corners[2]);
		for (int i = 0; i < 3; ++i) {
			const uint32_t here = corners[i], next = corners[(i + 1) % 3], last = corners[(i + 2) % 3];
			const Crossing &out = on[i], &in = on[(i + 2) % 3];
			if (count == 1 && out.there) {  // a border ends in here
				b_.triangle(here, out.beside(here, next), last);
				b_.triangle(out.beside(next, here), next, last);
			} else if (count == 2 && out.there && in.there) {  // this corner is on its own
				b_.triangle(here, out.beside(here, next), in.beside(here, last));
				b_.triangle(next, last, out.beside(next, here));
				b_.triangle(last, in.beside(last, here), out.beside(next, here));
			} else if (count == 3) {  // three sides meet in the middle
				b_.mat(spot(place(here)).look);
				b_.cav = b_.uv2s[here].y;
				const uint32_t middle = b_.v((place(here) + place(next) + place(last)) / 3.0, b_.normals[here]);
				b_.triangle(here, out.beside(here, next), middle);
				b_.triangle(here, middle, in.beside(here, last));
			}
		}
	}
};

}  // namespace

void SkinKit::solid(B& b, const Pieces& pieces, const B::Region& region, double cell, double k, double shade) {
	constexpr double NEAR = 0.05;
	const Whole whole(pieces, k);
	const size_t first = b.indices.size();
	b.surface(whole, region, cell, [&](const Vec3& p, const Vec3& n) {
		b.mat(whole.look(whole.at(p), p));
		b.cav = lerp(shade, 1.0, clamped(whole(p + n * NEAR) / NEAR, 0, 1));
	});
	Borders(b, whole).cut(first);
	b.cav = 1;
}
