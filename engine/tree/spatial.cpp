/*
 * Keeps a node's placement relative to the nearest placed node above it, and works out from that
 * where it stands globally and where it is drawn. A change made in the tree puts the node on the
 * tree's list of moved nodes, which the next tick settles. Until then the old and the new
 * placement are both known, and drawing can blend them.
 */
#include "engine/tree/spatial.h"

#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"

void Spatial::set_transform(const Transform& to) { place(to); }

void Spatial::place(const Transform& to) {
	if (to == transform_) return;
	transform_ = to;
	// Outside the tree there is nothing to glide from, so a node enters at its place instead of
	// sliding there.
	if (!in_tree()) last_ = to;
	mark_moved();
}

void Spatial::mark_moved() {
	// The flag keeps the node on the list once, however often it moves before it is settled.
	if (!moved_ && in_tree()) {
		moved_ = true;
		tree()->moved_.push_back(this);
	}
	Redraw::ask();
}

void Spatial::settle() {
	moved_ = false;
	last_ = transform_;
}

void Spatial::reset_smooth() { last_ = transform_; }

Spatial* Spatial::spatial_parent() const { return above_of_kind<Spatial>(); }

Transform Spatial::global_transform() const {
	const Spatial* above = spatial_parent();
	return above ? above->global_transform() * transform_ : transform_;
}

void Spatial::set_global_transform(const Transform& to) {
	const Spatial* above = spatial_parent();
	set_transform(above ? above->global_transform().inverse() * to : to);
}

void Spatial::move_to(Node& parent, bool keep_place) {
	// Must be read before the parent changes; afterwards the same local transform means another
	// place.
	Transform seen = global_transform();
	Node::move_to(parent, keep_place);
	if (keep_place) set_global_transform(seen);
	reset_smooth();
}

void Spatial::set_visible(bool visible) {
	if (visible == visible_) return;
	visible_ = visible;
	visibility_changed.emit();
	Redraw::ask();
}

bool Spatial::visible_in_tree() const {
	if (!in_tree()) return false;
	for (const Spatial* s = this; s; s = s->spatial_parent())
		if (!s->visible_) return false;
	return true;
}

bool Spatial::smooth() const {
	for (const Spatial* s = this; s; s = s->spatial_parent())
		if (s->smooth_ != Smooth::INHERIT) return s->smooth_ == Smooth::ON;
	return false;
}

Transform Spatial::shown_local() const {
	if (!in_tree() || last_ == transform_ || !smooth()) return transform_;
	// With a tick share of 0.25 the node is drawn a quarter of the way from last_ to transform_.
	return blend(last_, transform_, tree()->tick_share());
}

Transform Spatial::shown_transform() const {
	const Spatial* above = spatial_parent();
	return above ? above->shown_transform() * shown_local() : shown_local();
}
