/*
 * Works on glyph contours as loose straight edges, for two separate jobs. Merging cuts the edges
 * where they meet, keeps those with the solid on just one side and chains them into closed
 * contours again. The distance field first collects the squared distance to the nearest edge for
 * each texel, then gives it a sign row by row, smooths it and packs it into bytes. Both count as
 * solid whatever the edges run around a number of times other than zero.
 */
#include "engine/canvas/outline.h"

#include <map>

namespace {

using Point = glm::dvec2;
struct Piece {
	Point from, to;
};

std::vector<Piece> pieces_of(const Contours& contours) {
	std::vector<Piece> pieces;
	for (const auto& contour : contours)
		for (size_t i = 0; i < contour.size(); ++i) {
			// The last point joins the first, so contours need no repeated end point. Edges
			// without length are dropped, as distances() divides by the squared length.
			Piece piece{contour[i], contour[(i + 1) % contour.size()]};
			if (piece.from != piece.to) pieces.push_back(piece);
		}
	return pieces;
}

double cross(const Point& a, const Point& b) { return a.x * b.y - a.y * b.x; }

// How often the edges run around a point; 0 is outside.
int winding(const std::vector<Piece>& pieces, const Point& p) {
	int turns = 0;
	for (const auto& [a, b] : pieces) {
		// An end exactly at this height counts as below it, so a corner shared by two edges isn't
		// counted twice. Level edges never count.
		if ((a.y <= p.y) == (b.y <= p.y)) continue;
		// The sign tells on which side of the edge the point is; just the edges towards greater x
		// count, up as +1 and down as -1. For (0,0) to (0,2) and the point (-1,1) it is 2, which
		// adds a turn.
		double side = cross(b - a, p - a);
		if (a.y <= p.y && side > 0) ++turns;
		if (b.y <= p.y && side < 0) --turns;
	}
	return turns;
}

// Cuts the pieces where they cross or touch each other; false when none do.
bool cut_at_crossings(std::vector<Piece>& pieces) {
	std::vector<std::vector<double>> cuts(pieces.size());
	bool any = false;
	for (size_t i = 0; i < pieces.size(); ++i)
		for (size_t k = i + 1; k < pieces.size(); ++k) {
			const auto &[a, b] = pieces[i];
			const auto &[c, d] = pieces[k];
			if (std::max(a.x, b.x) < std::min(c.x, d.x) || std::max(c.x, d.x) < std::min(a.x, b.x) ||
			    std::max(a.y, b.y) < std::min(c.y, d.y) || std::max(c.y, d.y) < std::min(a.y, b.y)) continue;
			double slope = cross(b - a, d - c);
			if (slope == 0) continue;
			// Shares of the way along each edge at which they meet. (0,0)-(4,0) and (1,-1)-(1,3)
			// have slope 16 and both shares 4/16, which is the point (1,0).
			double at = cross(c - a, d - c) / slope, other = cross(c - a, b - a) / slope;
			const double END = 1e-6;
			if (at < -END || at > 1 + END || other < -END || other > 1 + END) continue;
			// A meeting at an edge's own end needs no cut there. Without this, neighbours in a
			// contour would cut each other at their common corner.
			bool inner = at > END && at < 1 - END, other_inner = other > END && other < 1 - END;
			if (inner) cuts[i].push_back(at);
			if (other_inner) cuts[k].push_back(other);
			any = any || inner || other_inner;
		}
	if (!any) return false;
	std::vector<Piece> cut;
	for (size_t i = 0; i < pieces.size(); ++i) {
		const auto [from, to] = pieces[i];
		// The cuts were found in the order of the other edges; unsorted, the parts would run back
		// and forth.
		std::sort(cuts[i].begin(), cuts[i].end());
		Point last = from;
		for (double at : cuts[i]) {
			Point next = from + (to - from) * at;
			cut.push_back({last, next});
			last = next;
		}
		cut.push_back({last, to});
	}
	pieces = std::move(cut);
	return true;
}

// Mixes every value with its neighbours `step` before and after it.
void smooth(std::vector<float>& values, size_t step) {
	// Reads from a copy, so that values already mixed don't leak into the next ones. 0, 4, 0
	// between zeros becomes 1, 2, 1; the first and last `step` values stay as they are.
	std::vector<float> old = values;
	for (size_t i = step; i + step < values.size(); ++i) values[i] = (old[i - step] + 2 * old[i] + old[i + step]) / 4;
}

}  // namespace

Contours Outline::merged(const Contours& contours) {
	// `whole` stays uncut for the winding tests; only `pieces` is cut.
	std::vector<Piece> whole = pieces_of(contours), pieces = whole;
	if (!cut_at_crossings(pieces)) return contours;

	// Only what has the letter on one side and nothing on the other is an edge of it.
	double size = 0;
	for (const Piece& piece : whole) size = std::max({size, std::abs(piece.from.x), std::abs(piece.from.y)});
	// Both grow with the largest coordinate: at 100, the sides are probed 0.001 away and ends
	// within the same 0.01 cell count as one point.
	const double NEAR = size * 1e-5, SAME = size * 1e-4;
	using Key = std::pair<int64_t, int64_t>;
	auto key = [&](const Point& p) { return Key(rounded(p.x / SAME), rounded(p.y / SAME)); };
	std::multimap<Key, Piece> edges;
	for (auto [from, to] : pieces) {
		if (key(from) == key(to)) continue;
		Point middle = (from + to) * 0.5, along = glm::normalize(to - from), aside(-along.y * NEAR, along.x * NEAR);
		bool left = winding(whole, middle + aside) != 0, right = winding(whole, middle - aside) != 0;
		// Solid on both sides is an edge inside an overlap, nothing on both sides bounds nothing.
		if (left == right) continue;
		// Turned so that the solid is always on the `left` side; only then does the end of one
		// edge meet the start of the next.
		if (right) std::swap(from, to);
		auto [first, last] = edges.equal_range(key(from));
		// Parts that share an edge would otherwise leave it here twice.
		if (std::none_of(first, last, [&](const auto& known) { return key(known.second.to) == key(to); })) edges.insert({key(from), {from, to}});
	}

	Contours out;
	while (!edges.empty()) {
		std::vector<Vec2> contour;
		for (auto next = edges.begin(); next != edges.end();) {
			// Copied, because erasing frees the entry. The chain ends when no remaining edge
			// starts where this one stopped.
			Piece piece = next->second;
			edges.erase(next);
			contour.push_back(piece.from);
			next = edges.find(key(piece.to));
		}
		if (contour.size() >= 3) out.push_back(std::move(contour));
	}
	return out;
}

Picture Outline::distances(const Contours& contours, int width, int height, double reach, int smoothings) {
	std::vector<Piece> pieces = pieces_of(contours);
	// Squared until the signs are given, and no farther than `reach`, which lets each edge visit
	// only the texels around it.
	std::vector<float> nearest(size_t(width) * height, static_cast<float>(reach * reach));
	for (const auto& [a, b] : pieces) {
		auto range = [&](double low, double high, int size) {
			return std::pair(std::clamp(int(std::floor(low - reach)), 0, size), std::clamp(int(std::ceil(high + reach)), 0, size));
		};
		auto [left, right] = range(std::min(a.x, b.x), std::max(a.x, b.x), width);
		auto [top, bottom] = range(std::min(a.y, b.y), std::max(a.y, b.y), height);
		// Nearly all of the work is here; written so that the compiler does several texels at once.
		const float along_x = float(b.x - a.x), along_y = float(b.y - a.y), part = 1 / (along_x * along_x + along_y * along_y);
		for (int y = top; y < bottom; ++y) {
			float* row = &nearest[size_t(y) * width];
			const float down = float(y + 0.5 - a.y), start = float(0.5 - a.x);
			for (int x = left; x < right; ++x) {
				// The nearest point of the edge, as a share of its length held to 0..1. From
				// (0.5,0.5) to (4.5,0.5), texel 6 of row 0 gets 1.5, held to 1, and so a squared
				// distance of 4.
				float over = float(x) + start, share = (over * along_x + down * along_y) * part;
				share = share < 0 ? 0 : share;
				share = share > 1 ? 1 : share;
				float off_x = over - along_x * share, off_y = down - along_y * share, off = off_x * off_x + off_y * off_y;
				row[x] = off < row[x] ? off : row[x];
			}
		}
	}

	std::vector<std::pair<double, int>> crossings;
	for (int y = 0; y < height; ++y) {
		double level = y + 0.5;
		crossings.clear();
		for (const auto& [a, b] : pieces)
			if ((a.y <= level) != (b.y <= level))
				crossings.push_back({a.x + (b.x - a.x) * (level - a.y) / (b.y - a.y), a.y <= level ? 1 : -1});
		std::sort(crossings.begin(), crossings.end());
		int turns = 0;
		size_t next = 0;
		for (int x = 0; x < width; ++x) {
			// Sorted crossings let `next` only move forward; `turns` is the sum of those left of
			// the texel's centre.
			for (; next < crossings.size() && crossings[next].first < x + 0.5; ++next) turns += crossings[next].second;
			float& value = nearest[size_t(y) * width + x];
			value = turns != 0 ? std::sqrt(value) : -std::sqrt(value);
		}
	}
	for (int i = 0; i < smoothings; ++i) {
		smooth(nearest, 1);  // from one row to the next there is only the empty border
		smooth(nearest, static_cast<size_t>(width));
	}

	Picture field(width, height, 1);
	const float scale = static_cast<float>(0.5 / reach);
	// The edge becomes 128, `reach` inside 255 and `reach` outside 0. With a reach of 4, 2 inside
	// gives 0.75 and so 191.
	for (size_t i = 0; i < nearest.size(); ++i) field.pixels[i] = static_cast<uint8_t>((0.5f + nearest[i] * scale) * 255 + 0.5f);
	return field;
}
