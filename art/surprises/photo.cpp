/*
 * Renders a scene from a camera 14 units from the origin, raised by how.above degrees; 0 looks
 * straight ahead.
 */
#include "art/paint/portrait.h"
#include "surprises.h"

Picture Pieces::photo(Diorama& scene, const Look& how) {
	const double pitch = radians(how.above);
	const Viewpoint view{.at = Vec3(0, std::sin(pitch), std::cos(pitch)) * 14, .field = 0, .tall = how.tall};
	return portrait(scene, {.width = how.width, .height = how.height, .view = view, .exposure = 1.15, .samples = how.samples});
}
