#pragma once

#include "engine/base/clock.h"

#include <algorithm>
#include <cstdio>
#include <string>
#include <vector>

// How long the same work took, again and again, in ms.
class Msec {
public:
	template <class F>
	void time(F&& work) {
		const double start = Clock::real_seconds();
		work();
		all_.push_back((Clock::real_seconds() - start) * 1000);
	}
	int count() const { return static_cast<int>(all_.size()); }
	// The one that this share of all stays below.
	double at(double share) {
		std::ranges::sort(all_);
		return all_[static_cast<size_t>(share * double(all_.size() - 1))];
	}
	void tell(const std::string& name) { std::printf("%s: %.4f\n%s_p95: %.4f\n", name.c_str(), at(0.5), name.c_str(), at(0.95)); }

private:
	std::vector<double> all_;
};
