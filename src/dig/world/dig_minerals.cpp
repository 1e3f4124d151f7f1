#include "src/dig/world/dig_world.h"

// Which minerals lie in a row: each has its first, its best and its last, and the rare ones weigh less.

using Dig = DigData;

namespace {

constexpr int MINERALS = 18;

struct Weights {
	std::array<double, MINERALS> each{};
	double sum = 0;

	Weights(int r, int twist, bool gems_only) {
		for (int m = 0; m < MINERALS; ++m) {
			if (!gems_only || Dig::MINERALS[m].gem) each[m] = DigWorld::weight(m, r, twist);
			sum += each[m];
		}
	}
};

}  // namespace

std::array<int, 3> DigWorld::mineral_rows(int m, int twist) {
	std::array<int, 3> rows = Dig::MINERALS[m].rows;
	const Dig::Twist& rules = Dig::twist(twist);
	if (std::ranges::find(rules.lifted, Dig::MINERALS[m].id) != rules.lifted.end())
		for (int& row : rows) row = std::max(1, row - rules.lift);
	return rows;
}

double DigWorld::weight(int m, int r, int twist) {
	const auto [first, best, last] = mineral_rows(m, twist);
	if (r < first || r > last) return 0;
	const double near = r <= best ? double(r - first + 1) / (best - first + 1) : double(last - r + 1) / (last - best + 1);
	return near / (1 + Dig::MINERALS[m].rarity() / 260.0);
}

int DigWorld::pick_mineral(int r, double roll, int twist, bool gems_only) {
	const Weights weights(r, twist, gems_only);
	if (weights.sum <= 0) return 0;
	double rest = roll * weights.sum;
	int last = 0;
	for (int m = 0; m < MINERALS; ++m) {
		if (weights.each[m] <= 0) continue;
		last = m + 1;
		if ((rest -= weights.each[m]) < 0) return last;
	}
	return gems_only ? last : MINERALS;
}

double DigWorld::gem_share(int r, int twist) {
	const double sum = Weights(r, twist, false).sum;
	return sum > 0 ? Weights(r, twist, true).sum / sum : 0;
}

int DigWorld::common_mineral(int r, bool gems_only) {
	const Weights weights(r, -1, gems_only);
	const auto most = std::ranges::max_element(weights.each);
	return *most > 0 ? static_cast<int>(most - weights.each.begin()) + 1 : 0;
}

std::vector<int> DigWorld::best_minerals(int r) {
	const Weights weights(r, -1, false);
	if (weights.sum <= 0) return {Dig::mineral_index("coal")};
	std::vector<int> best;
	for (int m = 0; m < MINERALS; ++m)
		if (weights.each[m] >= Dig::HOLLOW_SHARE * weights.sum) best.push_back(m + 1);
	if (best.empty()) return {common_mineral(r)};
	std::ranges::stable_sort(best, std::greater(), [](int find) { return Dig::mineral(find).value; });
	if (best.size() > 2) best.resize(2);
	return best;
}

double DigWorld::mean_find(int r) {
	double sum = 0, worth = 0;
	for (int m = 0; m < MINERALS; ++m) {
		const Dig::Mineral& mineral = Dig::MINERALS[m];
		const double share = weight(m, std::clamp(r, 1, Dig::FLOOR_ROW - 1)) * (mineral.gem ? 1 + Dig::GEM_MORE * GEM_PASS_KEEPS : 1);
		sum += share;
		worth += share * mineral.value;
	}
	return sum > 0 ? worth / sum : Dig::MINERALS[0].value;
}
