/*
 * Holds what drawn nodes look like and asks for a new picture when that changes. Most setters
 * return early on an equal value; meshes and materials are taken without comparing. Placements of
 * instances go another way: they are marked as moved, and glide from where the tick began.
 */
#include "engine/geometry/drawn.h"

#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"

void Drawn::set_opacity(double opacity) {
	if (opacity == opacity_) return;
	opacity_ = opacity;
	Redraw::ask();
}

Drawn& Drawn::set(Id input, ShaderValue value) {
	auto [at, fresh] = inputs_.try_emplace(input);
	// A fresh entry asks for a redraw even if the value equals the default it was made with.
	if (!fresh && at->second == value) return *this;
	at->second = std::move(value);
	Redraw::ask();
	return *this;
}

double Drawn::value(Id input) const {
	auto at = inputs_.find(input);
	if (at == inputs_.end()) return 0;
	if (const double* real = std::get_if<double>(&at->second)) return *real;
	if (const int* whole = std::get_if<int>(&at->second)) return *whole;
	return 0;
}

void MeshNode::set_mesh(MeshRef mesh) {
	mesh_ = std::move(mesh);
	Redraw::ask();
}

void MeshNode::set_material(MaterialRef material) {
	material_ = std::move(material);
	Redraw::ask();
}

void Instances::set_count(int count) {
	if (count == this->count()) return;
	slots_.resize(std::max(count, 0));
	Redraw::ask();
}

void Instances::set_shown(int count) {
	if (count == shown_) return;
	shown_ = count;
	Redraw::ask();
}

void Instances::set_placement(int slot, const Transform& at) {
	// The slot isn't checked: it must be below count().
	if (at == slots_[slot].at) return;
	slots_[slot].at = at;
	mark_moved();
}

void Instances::enter() {
	Drawn::enter();
	settle();
}

void Instances::settle() {
	Drawn::settle();
	// From here on nothing glides, which is why entering a tree settles too.
	for (Slot& slot : slots_) slot.last = slot.at;
}

void Instances::set_color(int slot, const Color& color) {
	if (color == slots_[slot].color) return;
	slots_[slot].color = color;
	Redraw::ask();
}

void Instances::set_data(int slot, const Vec4& data) {
	if (data == slots_[slot].data) return;
	slots_[slot].data = data;
	Redraw::ask();
}

Transform Instances::shown_placement(int slot) const {
	const Slot& s = slots_[slot];
	// Glides only if something moved, this slot differs and the branch is smooth; otherwise the
	// exact placement is given.
	return moved() && s.last != s.at && smooth() ? blend(s.last, s.at, tree()->tick_share()) : s.at;
}
