#pragma once

#include "engine/base/maths.h"

#include <memory>
#include <vector>

class Shape;
using ShapeRef = std::shared_ptr<Shape>;

// A solid form, without a margin: what is drawn at this size touches at this size. Bodies share
// shapes; only a box may change its size, for all bodies that have it.
class Shape {
public:
	enum Kind { BOX, BALL, CAPSULE, CYLINDER, HULL };

	static ShapeRef box(const Vec3& size);  // full lengths
	static ShapeRef ball(double radius);
	// Upright (along y); the height includes the round ends.
	static ShapeRef capsule(double radius, double height);
	static ShapeRef cylinder(double radius, double height);
	// The smallest solid around the points.
	static ShapeRef hull(std::vector<Vec3> points);
	~Shape();

	Kind kind() const { return kind_; }
	const Vec3& size() const { return size_; }  // full lengths of the upright box around it
	void set_size(const Vec3& size);            // of a box
	double radius() const { return radius_; }   // of a ball, capsule or cylinder
	double height() const { return size_.y; }
	const std::vector<Vec3>& points() const { return points_; }  // of a hull, as given

	struct Solid;  // what the collision library makes of it
	const Solid& solid() const { return *solid_; }

private:
	Kind kind_;
	Vec3 size_;
	double radius_ = 0;
	std::vector<Vec3> points_;
	std::unique_ptr<Solid> solid_;

	Shape(Kind kind, const Vec3& size, double radius, std::vector<Vec3> points = {});
};
