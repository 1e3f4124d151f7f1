#pragma once

#include "engine/base/random.h"
#include "engine/canvas/item.h"
#include "src/city/view/town_looks.h"

// What moves on the roads and on the river: cars, boats and ducks. It lies between the land and the buildings, which hide
// what passes behind them. Only for the eye: the rules know nothing of it but the day when ducks hold the roads.
class LifeSheet : public CanvasItem {
public:
	LifeSheet(const TownLooks& looks, double time);

	void advance(double delta, double night, const Color& light);
	void find_roads();  // the map has changed

protected:
	void draw(Canvas& canvas) override;

private:
	struct Car {
		Vec2i tile;
		int from, to;  // the ways in and out, of CityTown::WAYS
		std::string look;
		double across = 0;  // share of the tile
		double age = 0;

		Vec2 at() const;   // in tiles
		int heading() const { return across < 0.5 ? from : to; }
	};

	const TownLooks& looks_;
	Random random_{11};
	double time_ = 0, night_ = 0;
	Color light_ = WHITE;
	std::vector<Vec2i> roads_;
	std::vector<double> river_;  // its middle in each row
	std::vector<Car> cars_;

	size_t traffic() const;
	void let_drive(double delta);
	int way_on(const Vec2i& tile, int from);
	bool drive(Car& car, double delta);
	void draw_car(Canvas& canvas, const Car& car, bool lights) const;

	Vec2 on_river(double y) const;  // on the map
	void draw_boats(Canvas& canvas, bool lights) const;
	void draw_swimmers(Canvas& canvas) const;
	void draw_parade(Canvas& canvas, const Vec2i& tile, int n) const;
	void put(Canvas& canvas, std::string_view name, const Vec2& at, bool mirrored, double seen, bool lights) const;
};
