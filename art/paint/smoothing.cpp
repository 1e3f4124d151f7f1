/*
 * Turns the sums of many noisy samples into a film. Each point has to be settled once, which makes
 * means of its sums and estimates how far chance may have moved them. Smoothing then treats even,
 * mirrored and straight light apart, each with its own guide for which neighbours may be mixed in,
 * and puts the colour back at the end.
 */
#include "art/paint/smoothing.h"

#include "art/paint/parallel.h"

namespace {
float brightness(const Vec3& light) { return light.x * 0.2126f + light.y * 0.7152f + light.z * 0.0722f; }
}  // namespace

void Exposed::Point::settle(int samples) {
	float part = 1 / float(samples);
	even *= part, colored *= part, mirrored *= part, straight *= part, solid *= part;
	auto scatter = [&](float squares, const Vec3& mean) {
		float bright = brightness(mean);
		// Mean square less squared mean, divided by the samples once more for the scatter of the
		// mean itself. Samples of 0, 0, 0 and 4 have mean 1 and mean square 4, so 3 / 4 = 0.75.
		// Rounding may dip below 0, which the root in smooth() could not take.
		return std::max(squares * part - bright * bright, 0.0f) * part;
	};
	even_squares = scatter(even_squares, even);
	mirrored_squares = scatter(mirrored_squares, mirrored);
	straight_squares = scatter(straight_squares, straight);
	if (known > 0) {
		// These are averaged over the samples that met a skin, so it must happen before `known`
		// becomes a share.
		color /= known, far /= known;
		normal = normalized(normal);
	}
	known *= part;
}

void Exposed::find_slopes() {
	in_parallel(height_, [&](int y) {
		for (int x = 0; x < width_; ++x) {
			auto slope = [&](int dx, int dy) {
				float here = at(x, y).far, least = 1e9f;
				for (int side : {-1, 1}) {
					int u = x + dx * side, v = y + dy * side;
					if (u < 0 || v < 0 || u >= width_ || v >= height_) continue;
					// The smaller step of the two sides is taken, so the edge of a thing does not
					// count as its slope: with 5 here, 5.1 and 9 beside it, the slope is 0.1.
					least = std::min(least, std::abs(at(u, v).far - here));
				}
				return least;
			};
			at(x, y).slope_x = slope(1, 0);
			at(x, y).slope_y = slope(0, 1);
		}
	});
}

// An edge-avoiding wavelet filter (a-trous): each round looks twice as far as the last. A neighbour counts when it belongs
// to the same skin and its light differs by no more than chance explains.
void Exposed::smooth(Plane& plane, Guide guide) const {
	// Steps of 1, 2, 4, 8 and 16 reach 62 pixels to each side, two rounds only 6.
	const int ROUNDS = guide == NOTHING ? 2 : 5;
	const float KERNEL[3] = {0.375f, 0.25f, 0.0625f}, TRUST = 3.0f;
	Plane next(plane.size());
	for (int round = 0, step = 1; round < ROUNDS; ++round, step *= 2) {
		in_parallel(height_, [&](int y) {
			for (int x = 0; x < width_; ++x) {
				size_t here = size_t(y) * width_ + x;
				const Point& point = points_[here];
				if (point.known == 0 && guide != NOTHING) {
					next[here] = plane[here];
					continue;
				}
				// The scatter itself is uncertain: that of the nearest pixels together is better.
				float scatter = 0, all = 0;
				for (int dy = -1; dy <= 1; ++dy)
					for (int dx = -1; dx <= 1; ++dx) {
						int u = x + dx, v = y + dy;
						if (u < 0 || v < 0 || u >= width_ || v >= height_) continue;
						float part = (dx ? 1.0f : 2.0f) * (dy ? 1.0f : 2.0f);
						scatter += plane[size_t(v) * width_ + u].scatter * part;
						// At the picture's rim fewer neighbours count, so the parts are summed: 16
						// inside, 9 in a corner.
						all += part;
					}
				float bright = brightness(plane[here].light), allowed = 1 / (TRUST * std::sqrt(scatter / all) + 1e-5f);

				Vec3 sum(0.0f);
				float weights = 0, scatters = 0;
				for (int dy = -2; dy <= 2; ++dy)
					for (int dx = -2; dx <= 2; ++dx) {
						int u = x + dx * step, v = y + dy * step;
						if (u < 0 || v < 0 || u >= width_ || v >= height_) continue;
						size_t there = size_t(v) * width_ + u;
						const Point& other = points_[there];
						float weight = KERNEL[std::abs(dx)] * KERNEL[std::abs(dy)];
						if (guide == NOTHING) {
							weight *= std::exp(-std::abs(brightness(plane[there].light) - bright) * allowed);
						} else if (dx || dy) {
							if (other.known == 0) continue;
							float same = glm::dot(point.normal, other.normal);
							if (same <= 0.3f) continue;
							// How much `far` may change over this distance on a slanting skin, so
							// that floors seen at a low angle are still smoothed.
							float slope = (point.slope_x * std::abs(dx) + point.slope_y * std::abs(dy)) * float(step);
							float apart = std::abs(point.far - other.far) / (slope * 1.5f + point.far * 2e-3f);
							apart += std::abs(brightness(plane[there].light) - bright) * allowed;
							if (guide == SKIN_AND_COLOR) {
								Vec3 change = point.color - other.color;
								apart += glm::dot(change, change) * 40;
							}
							// This makes the 16th power, and the next line the 32nd: normals 18
							// degrees apart, at 0.95, keep about a fifth of the weight.
							same = same * same, same = same * same, same = same * same, same = same * same;
							weight *= same * same * std::exp(-apart);
						}
						sum += plane[there].light * weight;
						// The scatter of a weighted mean goes with the squared weights. It shrinks
						// from round to round, so later rounds, which look further, allow less
						// difference in light.
						scatters += plane[there].scatter * weight * weight;
						weights += weight;
					}
				next[here] = {sum / weights, scatters / (weights * weights)};
			}
		});
		plane.swap(next);
	}
}

Film Exposed::smoothed() {
	find_slopes();
	Plane even(points_.size()), mirrored(points_.size()), straight(points_.size());
	for (size_t i = 0; i < points_.size(); ++i) {
		even[i] = {points_[i].even, points_[i].even_squares};
		mirrored[i] = {points_[i].mirrored, points_[i].mirrored_squares};
		straight[i] = {points_[i].straight, points_[i].straight_squares};
	}
	smooth(even, SKIN);
	// Mirrored light already carries its colour, so edges in colour must hold it apart; even light
	// gets its colour only below.
	smooth(mirrored, SKIN_AND_COLOR);
	smooth(straight, NOTHING);  // the edges of lamps that are out of focus

	Film film(width_, height_);
	for (size_t i = 0; i < points_.size(); ++i) {
		const Point& point = points_[i];
		// Where two skins share a pixel, the better lit one gives more of its colour.
		Vec3 doubt = point.even * 0.02f + 1e-5f;
		// Without even light, the doubt leaves just the mean colour of the skins and keeps the
		// division from 0 / 0.
		Vec3 color = (point.colored + point.color * doubt) / (point.even + doubt);
		Vec3 light = even[i].light * color + mirrored[i].light + straight[i].light;
		// The light was averaged over empty samples too: 0.4 in a half covered pixel becomes 0.8
		// at an alpha of 0.5.
		film.pixels[i] = point.solid > 0 ? Vec4(light / point.solid, point.solid) : Vec4(0.0f);
	}
	return film;
}
