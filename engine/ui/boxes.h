#pragma once

#include "engine/ui/control.h"
#include "engine/ui/ground.h"

// Containers give their visible child controls a place. They let touches through, panels apart.
class Container : public Control {
public:
	using Control::Control;

protected:
	bool places_children() const override { return true; }
	// Enough for any one of its children.
	double content_least(int axis) const override;

	// One child along a line, or a whole column or row of a grid.
	struct Lane {
		double least = 0, share = 0;
	};
	// Lengths for lanes in a row: the room is divided by shares, but nobody gets less than its least.
	static std::vector<double> share_out(double room, const std::vector<Lane>& lanes);
	static double together(const std::vector<Lane>& lanes, double spacing);
};

// Children one after another along an axis. What is left over goes to those with a share;
// without any, the children stand together at the start, in the middle or at the end.
class Lineup : public Container {
public:
	double spacing() const { return spacing_; }
	void set_spacing(double to);  // may be negative
	void set_pack(Fit pack);

protected:
	Lineup(int axis, double spacing, std::string name) : Container(std::move(name)), axis_(axis), spacing_(spacing) {}
	double content_least(int axis) const override;
	void arrange(int axis) override;

private:
	int axis_;
	double spacing_;
	Fit pack_ = Fit::START;

	std::vector<Lane> lanes() const;
};
class Row : public Lineup {
public:
	explicit Row(double spacing = 0, std::string name = "") : Lineup(0, spacing, std::move(name)) {}
};
class Column : public Lineup {
public:
	explicit Column(double spacing = 0, std::string name = "") : Lineup(1, spacing, std::move(name)) {}
};

// Children side by side, in as many rows as its width asks for; each row stands in the middle
// unless told otherwise.
class FlowRow : public Container {
public:
	explicit FlowRow(const Vec2& spacing = {0, 0}, Fit pack = Fit::CENTER, std::string name = "")
		: Container(std::move(name)), spacing_(spacing), pack_(pack) {}

protected:
	double content_least(int axis) const override;
	void arrange(int axis) override;

private:
	Vec2 spacing_;
	Fit pack_;
	// The children in rows, as they fit into the present width.
	std::vector<std::vector<Control*>> rows() const;
	double height_of(const std::vector<Control*>& row) const;
};

// Children in rows of so many. A column is as wide as its widest child and a row as high as its
// highest; room left over goes to the columns and rows whose children have shares.
class Grid : public Container {
public:
	explicit Grid(int columns, const Vec2& spacing = {0, 0}, std::string name = "")
		: Container(std::move(name)), columns_(columns), spacing_(spacing) {}

protected:
	double content_least(int axis) const override;
	void arrange(int axis) override;

private:
	int columns_;
	Vec2 spacing_;
	std::vector<Lane> lanes(int axis) const;
};

// All children in the same room: its own, less the margins.
class MarginBox : public Container {
public:
	explicit MarginBox(const Sides& margins = 0, std::string name = "") : Container(std::move(name)), margins_(margins) {}
	const Sides& margins() const { return margins_; }
	void set_margins(const Sides& to);

protected:
	double content_least(int axis) const override;
	void arrange(int axis) override;

private:
	Sides margins_;
};

// Children at their least size in its middle.
class CenterBox : public Container {
public:
	using Container::Container;

protected:
	void arrange(int axis) override;
};

// A ground with children on it, inside its margins. Takes touches.
class Panel : public MarginBox {
public:
	explicit Panel(Ground ground = {}, std::string name = "");
	const Ground& ground() const { return ground_; }
	void set_ground(Ground to);

protected:
	void draw(Canvas& canvas) override { ground_.draw(canvas, own_rect()); }

private:
	Ground ground_;
};

// Nothing to see: keeps room free, a fixed length or all that is left.
class Spacer : public Control {
public:
	Spacer() { set_share(1); }
	explicit Spacer(const Vec2& least) { set_least(least); }
};
