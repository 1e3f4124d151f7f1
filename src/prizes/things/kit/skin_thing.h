#pragma once

#include "src/prizes/things/kit/lifted_thing.h"
#include "src/prizes/things/kit/skin_kit.h"

// A thing of one skin that lists its pieces and leaves the rest to this class:
//
//	void pieces(Pieces& add) const override {
//		add(ball({0, 0, 0}, 0.3), gloss(ramp(RED, PINK, {0, 1, 0}, -0.2, 0.2), 0.3));
//		add(carve(cyl({0, 0.3, 0}, 0.1, 0.2), cyl({0, 0.4, 0}, 0.08, 0.2)), metal(TIN), 0);
//	}
class SkinThing : public LiftedThing {
public:
	// With a box that holds it, so that the thing's size is known.
	struct Solid {
		Vec3 lo, hi;
		SkinKit::Solid d;
	};

	// Pieces join in their order, each as softly as the mould's `blend` or its own `k` says; 0 leaves a crease.
	class Pieces {
	public:
		void operator()(Solid solid, LookAt look, double k = -1);

	private:
		friend SkinThing;
		SkinKit::Pieces all;
		Vec3 lo{1e9f}, hi{-1e9f};
	};

	struct Mould {
		double lift = 0, blend = 0.012, cell = 0.016;
	};
	SkinThing(const Mould& mould, ThingData data) : LiftedThing(mould.lift, std::move(data)), mould(mould) {}

	const Mould mould;

protected:
	virtual void pieces(Pieces& add) const = 0;
	// Who overrides it to add sharp pieces to the skin begins with this one.
	void make(B& b) const override;

	static Solid ell(const Vec3& c, const Vec3& r, const Basis& turn = SkinKit::UPRIGHT);
	static Solid ball(const Vec3& c, double r) { return ell(c, Vec3(r)); }
	static Solid cap(const Vec3& a, const Vec3& b, double r0, double r1 = -1);
	static Solid slab(const Vec3& c, const Vec3& half, double round = 0, const Basis& turn = SkinKit::UPRIGHT);
	static Solid cyl(const Vec3& c, double r, double half, double round = 0, const Basis& turn = SkinKit::UPRIGHT);  // stands
	static Solid tor(const Vec3& c, double ring, double tube, const Basis& turn = SkinKit::UPRIGHT);                 // lies flat
	static Solid spun(const Vec3& c, const MeshKit::Profile& profile, const Basis& turn = SkinKit::UPRIGHT);

	static Solid clip(Solid solid, const Vec3& at, const Vec3& normal);  // what lies toward the normal is gone
	static Solid carve(Solid solid, const Solid& inside);
	static Solid ripple(Solid solid, const Vec3& axis, double wavelength, double height);

	static Tint ramp(const Color& from, const Color& to, const Vec3& axis, double t0, double t1);
	static Tint grain(const Color& color, double amount, double frequency = 90);
};
