/*
 * Each container here answers two questions per axis, 0 across and 1 down: the least length its
 * visible children need, and where each of them stands. `content_least` gathers the children's own
 * least sizes, and `arrange` hands every shown child a stretch of room through `stand`. Rows,
 * columns and grids first boil their children down to lanes, which `share_out` turns into lengths.
 * Widths have to be final before heights are asked, because the rows of a `FlowRow` follow from
 * its width. Setters that alter sizes or places report it with `content_changed`.
 */
#include "engine/ui/boxes.h"

#include <numeric>

// How much of the left-over room lies before the content.
static double lead(Fit pack, double left_over) {
	// FILL and START both fall through to 0 below. A negative left-over passes through, so content
	// that is too long then sticks out.
	if (pack == Fit::CENTER) return left_over / 2;
	return pack == Fit::END ? left_over : 0;
}

// ---- Container

double Container::content_least(int axis) const {
	double most = 0;
	for (const Control* child : shown_children()) most = std::max(most, least_of(*child, axis));
	return most;
}

// Lanes without a share get their least, and that is taken off the room first. With room 100 and
// two lanes of share 1 whose leasts are 60 and 10, an equal part of 50 is too little for the
// first. It keeps 60, and the second gets the remaining 40.
std::vector<double> Container::share_out(double room, const std::vector<Lane>& lanes) {
	std::vector<double> lengths;
	std::vector<size_t> sharing;
	double shares = 0;
	for (const Lane& lane : lanes) {
		if (lane.share > 0) {
			sharing.push_back(lengths.size());
			shares += lane.share;
		} else {
			room -= lane.least;
		}
		lengths.push_back(lane.least);
	}
	// Whoever needs more than its part takes that, and the others divide the rest anew.
	for (bool again = true; again;) {
		again = false;
		for (size_t i = 0; i < sharing.size(); ++i) {
			const Lane& lane = lanes[sharing[i]];
			if (room * lane.share / shares >= lane.least) continue;
			room -= lane.least;
			shares -= lane.share;
			// Taking a lane out changes both the room and the shares, so lanes that passed before
			// must be tested again from the start. Its length already holds its least.
			sharing.erase(sharing.begin() + i);
			again = true;
			break;
		}
	}
	for (size_t i : sharing) lengths[i] = room * lanes[i].share / shares;
	return lengths;
}

// Lanes of 30 and 20 with spacing 5 come to 55. Negative spacing could pull the sum below zero,
// hence the floor.
double Container::together(const std::vector<Lane>& lanes, double spacing) {
	double length = lanes.empty() ? 0 : spacing * (lanes.size() - 1.0);
	for (const Lane& lane : lanes) length += lane.least;
	return std::max(0.0, length);
}

// ---- Row, Column

void Lineup::set_spacing(double to) {
	spacing_ = to;
	content_changed();
}

void Lineup::set_pack(Fit pack) {
	pack_ = pack;
	content_changed();
}

std::vector<Container::Lane> Lineup::lanes() const {
	std::vector<Lane> lanes;
	for (const Control* child : shown_children()) lanes.push_back({least_of(*child, axis_), child->share()});
	return lanes;
}

double Lineup::content_least(int axis) const {
	return axis == axis_ ? together(lanes(), spacing_) : Container::content_least(axis);
}

void Lineup::arrange(int axis) {
	std::vector<Control*> children = shown_children();
	if (axis != axis_) {
		// Across its line every child gets the full extent, and its own fit decides what it does
		// with it.
		for (Control* child : children) stand(*child, axis, 0, size()[axis]);
		return;
	}
	double room = size()[axis] - spacing_ * (children.size() - 1.0);
	std::vector<double> lengths = share_out(room, lanes());
	// Something is left over only when no lane has a share. In a length of 100 with spacing 10,
	// children of 30 and 20 leave 40, so CENTER puts them at 20 and 60. An overfull line starts at
	// 0.
	double at = lead(pack_, std::max(0.0, room - std::accumulate(lengths.begin(), lengths.end(), 0.0)));
	for (size_t i = 0; i < children.size(); ++i) {
		stand(*children[i], axis, at, lengths[i]);
		at += lengths[i] + spacing_;
	}
}

// ---- FlowRow

std::vector<std::vector<Control*>> FlowRow::rows() const {
	// Reads `size().x`, so the result holds only for the present width. At width 100 and spacing
	// 10, children of 40, 40 and 30 end at 40, 90 and 130, and the third opens a new row. A child
	// wider than the whole box still gets a row, alone.
	std::vector<std::vector<Control*>> rows;
	double end = 0;
	for (Control* child : shown_children()) {
		double width = least_of(*child, 0);
		if (rows.empty() || end + spacing_.x + width > size().x + 0.01) {
			rows.emplace_back();
			// Cancels the spacing added below, as the first child of a row has none before it.
			end = -spacing_.x;
		}
		rows.back().push_back(child);
		end += spacing_.x + width;
	}
	return rows;
}

double FlowRow::height_of(const std::vector<Control*>& row) const {
	double height = 0;
	for (const Control* child : row) height = std::max(height, least_of(*child, 1));
	return height;
}

// Its widest child must fit; how high that makes it follows from its width.
double FlowRow::content_least(int axis) const {
	if (axis == 0) return Container::content_least(0);
	double least = 0;
	std::vector<std::vector<Control*>> all = rows();
	for (const auto& row : all) least += height_of(row);
	return all.empty() ? 0 : least + spacing_.y * (all.size() - 1.0);
}

void FlowRow::arrange(int axis) {
	double top = 0;
	for (const auto& row : rows()) {
		if (axis == 1) {
			double height = height_of(row);
			for (Control* child : row) stand(*child, 1, top, height);
			top += height + spacing_.y;
			continue;
		}
		double width = spacing_.x * (row.size() - 1.0);
		for (const Control* child : row) width += least_of(*child, 0);
		// Each row is packed by itself, so rows of different widths start at different places.
		double at = lead(pack_, size().x - width);
		for (Control* child : row) {
			stand(*child, 0, at, least_of(*child, 0));
			at += least_of(*child, 0) + spacing_.x;
		}
	}
}

// ---- Grid

std::vector<Container::Lane> Grid::lanes(int axis) const {
	std::vector<Lane> lanes;
	int n = 0;
	for (const Control* child : shown_children()) {
		// Children are numbered in order, skipping hidden ones. With 3 columns the fifth has n = 4
		// and lands in column 1, row 1, counted from 0. `columns_` must be at least 1. `arrange`
		// has to number them the same way.
		size_t lane = axis == 0 ? n % columns_ : n / columns_;
		++n;
		if (lane >= lanes.size()) lanes.resize(lane + 1);
		lanes[lane].least = std::max(lanes[lane].least, least_of(*child, axis));
		lanes[lane].share = std::max(lanes[lane].share, child->share());
	}
	return lanes;
}

double Grid::content_least(int axis) const { return together(lanes(axis), spacing_[axis]); }

void Grid::arrange(int axis) {
	std::vector<Lane> all = lanes(axis);
	std::vector<double> lengths = share_out(size()[axis] - spacing_[axis] * (all.size() - 1.0), all);
	std::vector<double> starts;
	double at = 0;
	for (double length : lengths) {
		starts.push_back(at);
		at += length + spacing_[axis];
	}
	int n = 0;
	for (Control* child : shown_children()) {
		size_t lane = axis == 0 ? n % columns_ : n / columns_;
		++n;
		stand(*child, axis, starts[lane], lengths[lane]);
	}
}

// ---- MarginBox, CenterBox, Panel

void MarginBox::set_margins(const Sides& to) {
	if (to == margins_) return;
	margins_ = to;
	content_changed();
}

double MarginBox::content_least(int axis) const {
	// Negative margins are possible and may outweigh the content, but a length below zero is not.
	return std::max(0.0, Container::content_least(axis) + margins_.sum()[axis]);
}

void MarginBox::arrange(int axis) {
	double from = axis == 0 ? margins_.left : margins_.top;
	for (Control* child : shown_children()) stand(*child, axis, from, size()[axis] - margins_.sum()[axis]);
}

void CenterBox::arrange(int axis) {
	for (Control* child : shown_children()) {
		double least = least_of(*child, axis);
		// The room given equals the least size, so the child's own fit makes no difference here.
		stand(*child, axis, (size()[axis] - least) / 2, least);
	}
}

// The base class is set up before `ground_`, so the margins are read while `ground` is still
// whole.
Panel::Panel(Ground ground, std::string name) : MarginBox(ground.margins, std::move(name)), ground_(std::move(ground)) {
	set_touch_manner(TouchManner::TAKES);
}

void Panel::set_ground(Ground to) {
	// Must come before the move below. It lays out anew only if the margins differ, so the redraw
	// is asked for separately.
	set_margins(to.margins);
	ground_ = std::move(to);
	redraw();
}
