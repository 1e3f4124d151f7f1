#pragma once

// How to model a prize object. A set is one file in packs/; a thing in it is a class that takes about a page:
//
//	class Doorbell : public ThingDef {
//	public:
//		Doorbell() : ThingDef({.id = "doorbell", .name = "Doorbell", .blurb = "Nobody is home. Nobody ever was.", .size = 1.8, .mass = 0.7}) {}
//		std::vector<Part> parts() const override { return {hull_frustum(0.4, -0.1, 0.3, 0.1)}; }
//		void build(B& b) const override {
//			solid(b, {{sd_cyl({0, -0.04, 0}, 0.4, 0.08, 0.03), OLD_GOLD},
//			          {sd_sphere({0, 0.06, 0}, 0.14), gloss({0.95, 0.94, 0.9}, 0.1)},
//			          carved(sd_torus({0, 0.04, 0}, 0.22, 0.02))},
//			      {{-0.45, -0.15, -0.45}, {0.9, 0.4, 0.9}}, 0.016);
//		}
//	};
//	ThingList porch_set() { return set_of<Doorbell, ...>("porch"); }
//
// Two ways to model, which mix freely in one `build`:
//
//  - SkinKit melts pieces into one skin: soft joins, cuts, bumps. For whatever was moulded, baked, sewn or
//    grown. SkinThing is the same for things that list their pieces in `pieces`, and finds the region by itself.
//  - MeshKit adds meshes: turned shapes (`spin`), tubes, flat outlines of any form (`extrude`), blobs, and
//    with the builder's own `rod` and `kit_box` whatever was assembled. Few triangles, sharp edges. Say
//    `b.mat(gloss(RED, 0.2))` before a piece. LiftedThing raises a thing that is modelled lower.
//
// A look is a kind with a colour and a roughness: vinyl (soft or dull), gloss (lacquered, wet, glass), metal; glow
// comes last. Wherever a colour goes, a rule may stand instead, and a skin shows its borders as sharp as drawn, however
// large the cells: print labels, stripes, stitches and letters that way instead of modelling them. Only what is
// thinner than a cell gets lost.
//
//	vinyl([](const Vec3& p) { return std::hypot(p.x, p.z) < 0.1 ? RED : WHITE; }, 0.5)
//
// What makes a good one: it lies on a pile of gold coins, the size of a thumbnail. Silhouette first, then two or
// three telling details, larger than in life. What is gold or brass itself wants `OLD_GOLD`, a dark `line_around` its
// handles and hoops, and a band of enamel in a colour that no coin has. In the album it fills the screen and is turned
// over, so it has a back; what doesn't face +z says so in `front`.
// `tools/sheet things FOLDER SET` shows a set both ways and prints the triangles: 5,000 to 15,000 are right. Cells
// of 0.02 do for most; thin walls and wires need two cells.
//
// Edges of a skin come out clean where two pieces join hard (`k` from 0 to 0.006: eyes on a face, a button on its
// plate). Inside one piece they want a radius of half a cell or more (`round`, `smax`).
//
// What falls and rolls is `parts`, not the mesh: sizes, order and points are part of the boards' rules. The mesh
// should fill them, or the thing floats.
#include "src/prizes/things/kit/lifted_thing.h"
#include "src/prizes/things/kit/mesh_kit.h"
#include "src/prizes/things/kit/skin_kit.h"
#include "src/prizes/things/kit/skin_thing.h"
