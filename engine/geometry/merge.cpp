#include "engine/geometry/letters.h"

#include <map>

namespace {

// Whole numbers, so that every question about sides has an exact answer.
using Spot = glm::i64vec2;

struct Before {
	bool operator()(const Spot& a, const Spot& b) const { return a.x != b.x ? a.x < b.x : a.y < b.y; }
};

int64_t cross(const Spot& a, const Spot& b, const Spot& c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

struct Line {
	Spot from, to;
	int64_t times = 1;  // how often it is drawn this way, less how often the other way
};

bool boxes_meet(const Line& a, const Line& b) {
	auto apart = [](const Line& l, const Line& r, int axis) { return std::max(l.from[axis], l.to[axis]) < std::min(r.from[axis], r.to[axis]); };
	return !apart(a, b, 0) && !apart(b, a, 0) && !apart(a, b, 1) && !apart(b, a, 1);
}

// Cuts the lines wherever they meet, until they share nothing but ends: rounding a crossing to
// the grid bends both lines a little, which may make new ones.
void cut_at_crossings(std::vector<Line>& lines) {
	for (int round = 0; round < 16; ++round) {
		std::vector<std::vector<Spot>> cuts(lines.size());
		bool any = false;
		auto cut = [&](size_t line, const Spot& at) {
			if (at == lines[line].from || at == lines[line].to) return;
			cuts[line].push_back(at);
			any = true;
		};
		for (size_t i = 0; i < lines.size(); ++i)
			for (size_t k = i + 1; k < lines.size(); ++k) {
				const Line &a = lines[i], &b = lines[k];
				if (!boxes_meet(a, b)) continue;
				int64_t a_from = cross(b.from, b.to, a.from), a_to = cross(b.from, b.to, a.to);
				int64_t b_from = cross(a.from, a.to, b.from), b_to = cross(a.from, a.to, b.to);
				auto on = [](const Line& line, const Spot& p) { return boxes_meet(line, {p, p}); };
				if (a_from == 0 && on(b, a.from)) cut(k, a.from);
				if (a_to == 0 && on(b, a.to)) cut(k, a.to);
				if (b_from == 0 && on(a, b.from)) cut(i, b.from);
				if (b_to == 0 && on(a, b.to)) cut(i, b.to);
				auto opposite = [](int64_t l, int64_t r) { return (l < 0 && r > 0) || (l > 0 && r < 0); };
				if (!opposite(a_from, a_to) || !opposite(b_from, b_to)) continue;
				double share = double(a_from) / (double(a_from) - double(a_to));
				Spot at = a.from + Spot(std::llround((a.to.x - a.from.x) * share), std::llround((a.to.y - a.from.y) * share));
				cut(i, at);
				cut(k, at);
			}
		if (!any) return;
		std::vector<Line> pieces;
		for (size_t i = 0; i < lines.size(); ++i) {
			Spot from = lines[i].from, along = lines[i].to - from;
			std::sort(cuts[i].begin(), cuts[i].end(), [&](const Spot& a, const Spot& b) {
				Spot to_a = a - from, to_b = b - from;
				return to_a.x * along.x + to_a.y * along.y < to_b.x * along.x + to_b.y * along.y;
			});
			cuts[i].push_back(lines[i].to);
			for (const Spot& to : cuts[i]) {
				if (to != from) pieces.push_back({from, to});
				from = to;
			}
		}
		lines = std::move(pieces);
	}
}

// Lines that lie on each other become one.
std::vector<Line> bundled(const std::vector<Line>& lines) {
	std::map<std::pair<Spot, Spot>, int64_t, decltype([](const auto& a, const auto& b) {
		return a.first != b.first ? Before()(a.first, b.first) : Before()(a.second, b.second);
	})> times;
	for (const Line& line : lines) {
		if (Before()(line.from, line.to)) ++times[{line.from, line.to}];
		else --times[{line.to, line.from}];
	}
	std::vector<Line> out;
	for (const auto& [ends, count] : times)
		if (count != 0) out.push_back({ends.first, ends.second, count});
	return out;
}

// The lines that part inside from outside, turned so that the inside is on their left.
std::vector<Line> border(const std::vector<Line>& lines) {
	std::vector<Line> kept;
	for (const Line& line : lines) {
		// Looks along x from the middle of a steep line, along y from that of a flat one. Doubled
		// numbers keep the middle whole.
		int across = std::abs(line.to.x - line.from.x) > std::abs(line.to.y - line.from.y) ? 1 : 0, along = 1 - across;
		Spot middle = line.from + line.to;
		int64_t beyond = 0;
		for (const Line& other : lines) {
			Spot a = other.from * int64_t(2), b = other.to * int64_t(2);
			bool rises = b[along] > middle[along];
			if (&other == &line || (a[along] > middle[along]) == rises) continue;
			int64_t side = cross(a, b, middle) * (across == 0 ? 1 : -1);
			if ((side > 0) == rises) beyond += rises ? other.times : -other.times;
		}
		bool rises = line.to[along] > line.from[along];
		int64_t before = beyond + (rises ? line.times : -line.times);
		if ((before != 0) == (beyond != 0)) continue;
		// Mirrored when the axes are swapped.
		bool inside_on_left = (before != 0) == rises;
		if (across == 1) inside_on_left = !inside_on_left;
		kept.push_back(inside_on_left ? Line{line.from, line.to} : Line{line.to, line.from});
	}
	return kept;
}

double direction(const Spot& from, const Spot& to) { return std::atan2(double(to.y - from.y), double(to.x - from.x)); }

}  // namespace

Contours Letters::merged(const Contours& contours) {
	Vec2 low(1e30f), high(-1e30f);
	for (const auto& contour : contours)
		for (const Vec2& p : contour) low = glm::min(low, p), high = glm::max(high, p);
	double unit = std::max({high.x - low.x, high.y - low.y, 1e-30f}) / double(1 << 20);
	auto to_grid = [&](const Vec2& p) { return Spot(std::llround((p.x - low.x) / unit), std::llround((p.y - low.y) / unit)); };

	std::vector<Line> lines;
	for (const auto& contour : contours)
		for (size_t i = 0; i < contour.size(); ++i) {
			Line line{to_grid(contour[i]), to_grid(contour[(i + 1) % contour.size()])};
			if (line.from != line.to) lines.push_back(line);
		}
	cut_at_crossings(lines);

	std::multimap<Spot, Spot, Before> ways;
	for (const Line& line : border(bundled(lines))) ways.emplace(line.from, line.to);
	Contours out;
	while (!ways.empty()) {
		auto& contour = out.emplace_back();
		auto first = ways.begin(), way = first;
		do {
			auto [from, at] = *way;
			contour.push_back(low + Vec2(from) * unit);
			if (way != first) ways.erase(way);
			// Where several go on, the next one clockwise from the way back bounds the same area.
			double back = direction(at, from);
			auto turn = [&, at = at](const auto& next) { return floor_mod(back - direction(at, next.second), TAU); };
			auto [begin, end] = ways.equal_range(at);
			if (begin == end) break;
			way = std::min_element(begin, end, [&](const auto& a, const auto& b) { return turn(a) < turn(b); });
		} while (way != first);
		ways.erase(first);
	}
	return out;
}
