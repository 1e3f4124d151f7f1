#pragma once

#include "face.h"
#include "outline.h"

// Models a picture in low relief the way a medallist does: large forms first, smaller ones over them,
// then lines. What is coloured becomes clear enamel over the metal, darker where the metal lies deep;
// the borders between colours are gold wires.
class Relief {
public:
	static constexpr double WIRE = 0.017;

	explicit Relief(const Color& ground);

	// How a form lies on what is there.
	struct Body {
		double rise = 0.3;    // how far its middle stands above its edge
		double round = 0.16;  // how far from the edge it goes on rising
		double step = 0.06;   // its edge above the ground
		double keep = 0;      // how much of the forms below is still felt through it
		double wire = WIRE;
	};
	// A new form; it hides what lies under it.
	void form(const Outline& area, const Color& color, const Body& body);
	void form(const Outline& area, const Color& color) { form(area, color, Body()); }
	// Swells what is there, and colours it unless the colour is clear.
	void swell(const Outline& area, double rise, const Color& color = CLEAR, double round = 0.1, double wire = 0);
	// Only colours the forms that are there; `soft` is how far the border runs.
	void tint(const Outline& area, const Color& color, double soft = 0.01, double share = 1);
	// Presses a line or an area in.
	void press(const Outline& area, double depth, double soft = 0.012);
	// A line or an area of gold.
	void wire(const Outline& area);
	// Hairs that point away from `pole`, only where the area is.
	void fur(const Outline& area, const Vec2& pole, double length = 0.1, double depth = 0.05);
	// Overlapping scales or feathers whose rows run at this angle.
	void scales(const Outline& area, double size, double degrees, double depth = 0.1);
	// A glossy bead with a light in it.
	void eye(const Vec2& at, double radius, const Color& iris = Color(0.05, 0.03, 0.03), double ring = 0.012);
	void eyes(const Vec2& at, double radius, const Color& iris = Color(0.05, 0.03, 0.03), double ring = 0.012);

	// With the coin's rim around it.
	Face struck() const;

private:
	static constexpr int SIDE = Face::SIDE * Face::FINE;
	static constexpr double FINE_PIXEL = Face::PIXEL / Face::FINE;

	struct Grain {
		float height = 0;
		Vec3 color;
		bool formed = false;  // not the ground
		bool wire = false;
		bool glass = false;   // an eye's
	};
	std::vector<Grain> grains_ = std::vector<Grain>(SIDE * SIDE);

	struct Cut;
	template <class F>
	void over(const Outline& area, double soft, F change);
	static std::vector<float> puffed(const Cut& cut, double round);
	static Face::Spot enamelled(const Grain& grain, double around, double r, double turn);
};
