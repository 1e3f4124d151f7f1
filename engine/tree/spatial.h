#pragma once

#include "engine/tree/node.h"

// A node with a place in space. What is seen may glide between two ticks: switched per branch,
// off unless somebody above turned it on.
class Spatial : public Node {
public:
	using Node::Node;

	const Transform& transform() const { return transform_; }
	virtual void set_transform(const Transform& to);
	const Vec3& position() const { return transform_.origin; }
	void set_position(const Vec3& to) { set_transform({transform_.basis, to}); }
	// Turn by angles (y, x, z order) or basis; both keep the position.
	void set_basis(const Basis& to) { set_transform({to, transform_.origin}); }
	void set_angles(const Vec3& radians) { set_basis(turned(radians)); }
	// To the root; nodes between that have no place count as standing at the origin.
	Transform global_transform() const;
	void set_global_transform(const Transform& to);
	Vec3 global_position() const { return global_transform().origin; }
	void move_to(Node& parent, bool keep_place = true) override;

	bool visible() const { return visible_; }
	void set_visible(bool visible);
	bool visible_in_tree() const;
	Signal<> visibility_changed;

	enum class Smooth { INHERIT, ON, OFF };
	void set_smooth(Smooth smooth) { smooth_ = smooth; }
	bool smooth() const;
	// After a jump: the next picture shows it where it is.
	void reset_smooth();
	// Where it is drawn in this frame.
	Transform shown_transform() const;
	Transform shown_local() const;  // seen from the placed node above it

protected:
	// Placement without the listeners' work, for whoever moves it every tick.
	void place(const Transform& to);
	// Something of it moved; `settle` is called when the next tick begins.
	void mark_moved();
	bool moved() const { return moved_; }
	virtual void settle();

private:
	friend class Tree;
	Transform transform_, last_;  // last_: at the start of the tick in which it last moved
	bool visible_ = true, moved_ = false;
	Smooth smooth_ = Smooth::INHERIT;

	Spatial* spatial_parent() const;
};
