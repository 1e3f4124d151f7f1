/*
 * Hands out a plush animal's size, mesh and material by id; an id found in no kind gets the
 * ordinary size and a plain grey body with eyes, so callers need not check first.
 */
#include "src/prizes/plush/butter_art.h"

#include "src/looks/coin_look.h"
#include "src/prizes/plush/plush_kinds.h"
#include "src/prizes/prizes.h"

#include <map>

static constexpr Vec3 ORDINARY{0.48, 0.38, 0.44};

static const PlushKind* kind_of(Id animal) {
	const auto found = std::ranges::find(PLUSH_KINDS, animal, &PlushKind::animal);
	return found == PLUSH_KINDS.end() ? nullptr : &*found;
}

Vec3 ButterArt::radii(Id animal) {
	const PlushKind* kind = kind_of(animal);
	return kind ? kind->radii : ORDINARY;
}

MeshRef ButterArt::plush_mesh(Id animal) {
	static std::map<Id, MeshRef> sewn;
	MeshRef& mesh = sewn[animal];
	if (mesh) return mesh;
	PlushBuild plush(radii(animal));
	if (const PlushKind* kind = kind_of(animal)) {
		kind->sew(plush);
	} else {
		plush.body({0.8, 0.8, 0.8});
		plush.eyes(0.36, 0.3);
	}
	// Must come before `mesh`, which works out hidden triangles and shading from the parts that
	// are on by then.
	plush.badge(Prizes::prize_index(animal));
	return mesh = plush.mesh();
}

MaterialRef ButterArt::plush_material() {
	static const MaterialRef material = [] {
		auto made = std::make_shared<Material>("plush");
		made->set("badge_tex", Texture::load(CoinLook::ALBEDO));
		return made;
	}();
	return material;
}
