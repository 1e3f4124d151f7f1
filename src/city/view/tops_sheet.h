#pragma once

#include "engine/canvas/item.h"
#include "src/city/view/town_looks.h"

// Whatever stands on the land, from the back to the front, and the fence around what is ours. By night windows are lit where
// there is power: shaders/city/tops.glsl goes from day to night without drawing anything anew.
class TopsSheet : public CanvasItem {
public:
	explicit TopsSheet(const TownLooks& looks);

	void shine(double night, const Color& light);  // 0 to 1, and what falls on things without a light of their own
	void surveyed();                               // draws anew if power came or went
	void rise(int x, int y);                       // what was just built there springs up
	void advance(double delta);
	int lights() const { return lights_; }         // lit buildings

protected:
	void draw(Canvas& canvas) override;

private:
	const TownLooks& looks_;
	const MaterialRef material_;
	CityTown::Tiles powered_{};
	struct Rising {
		int tile;
		double age;  // seconds; it waits for its turn below 0
	};
	std::vector<Rising> rising_;
	int lights_ = 0;
	bool dark_ = false;

	double size_of(int i) const;
	void stand(Canvas& canvas, int i);
	void fence(Canvas& canvas, int x, int y, int toward) const;
	void plank(Canvas& canvas, const Vec2& from, const Vec2& to, double wide, const Color& color) const;
};

// The lamps along the roads, by night.
class LampSheet : public CanvasItem {
public:
	explicit LampSheet(const TownLooks& looks) : CanvasItem("Lamps"), looks_(looks) {}

protected:
	void draw(Canvas& canvas) override;

private:
	const TownLooks& looks_;
};
