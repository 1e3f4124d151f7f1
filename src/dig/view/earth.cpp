/*
 * Draws the claim in two parts that share the tile maps: the solid ground, a child layer, and what
 * shows behind it, drawn here as strips of half-tile squares. Each update picks the two strata on
 * the screen, sets what the shaders need of rig, heat and flows, and asks for a redraw if the
 * covered part or the rig's square changed. Changed tiles come through `repaint`, which brings the
 * maps up to date before the ground and then works out which fluids moved sideways.
 */
#include "src/dig/view/earth.h"

#include "src/dig/view/ahead.h"
#include "src/dig/view/dig_camera.h"
#include "src/dig/view/dig_view.h"

namespace {
constexpr double T = DigView::T;
constexpr int COLS = DigData::COLS, LAST = DigData::ROWS - 1, MIDDLE = 15;
constexpr float SQUARE = 2 * DigMaps::NEAR;  // tiles: what is behind the ground is drawn in these
constexpr int AHEAD = 40;  // rows below the screen: what lies there is fetched
Vec3 rgb(const Color& c) { return {c.r, c.g, c.b}; }
}  // namespace

Earth::Earth(const DigView& view)
	: CanvasItem("Earth"), material(std::make_shared<Material>("dig/earth")), maps(view.game), view_(view),
	  behind_(std::make_shared<Material>("dig/behind")), ground_(make<GroundLook>(maps, material)) {
	for (const MaterialRef& each : {material, behind_, ground_.material}) {
		each->set("map", maps.tiles).set("corners", maps.corners).set("fills", DigArt::fills()).set("finds", DigArt::finds());
		each->set("tile", T).set("claim", Vec2(COLS, DigData::ROWS));
	}
	behind_->set("light", maps.light);
}

void Earth::new_claim() {
	for (const Flow& flow : std::exchange(flows_, {})) maps.flows_from(flow.to, DigMaps::NOWHERE);
	maps.paint();
	ground_.renew();
	redraw();
	// No real pair equals this, so the next update binds textures and borders anew even where the
	// new claim shows the same strata.
	strata_ = {-1, -1};
}

void Earth::update(double delta) {
	choose_strata();
	const DigGame& game = view_.game;
	const int layer = game.world->layer_at(game.col(), game.row());
	const bool hot = game.underground() && (DigData::STRATA[layer].heat > 0 || DigArt::layer_key(layer) == "furnace");
	// Below 0 there is nothing to ease from, and the target is taken at once. Otherwise a full
	// change takes two seconds.
	heat_ = heat_ < 0 ? hot : move_toward(heat_, hot, 0.5 * delta);
	const Color& grade = DigArt::claim_grade(DigData::claim_look(game.claim));
	for (const MaterialRef& each : {behind_, ground_.material}) each->set("grade", Vec4(rgb(grade), grade.a));
	const Vec2 rig = view_.rig_px() / T + Vec2(0, 0.5 * DigGame::RIG_H - 0.52);
	for (const MaterialRef& each : {behind_, material}) each->set("heat", heat_).set("rig", rig);
	behind_->set("cam", view_.corner()).set("fallen", game.world->flow_share()).set("flows", game.world->fluid_pending() > 0);
	const Vec2i was_at = std::exchange(rig_at_, Vec2i(glm::round(rig / SQUARE)));
	// `cover` stands first so that it runs in every update, even when the rig's square changed.
	if (ground_.cover(view_.corner() / T, (view_.corner() + view_.screen()) / T) || was_at != rig_at_) redraw();
}

void Earth::repaint(const std::vector<Vec2i>& changed) {
	for (const Vec2i& tile : maps.repaint(changed)) {
		ground_.renew(tile);
		redraw();
	}
	ease_flows(changed);
}

// What flows leaves two changed tiles one after the other: where it was, and where it is.
void Earth::ease_flows(const std::vector<Vec2i>& changed) {
	const DigWorld& world = *view_.game.world;
	const Vec2 share = world.flow_share();
	const Vec2 before = std::exchange(flowed_, share);
	std::erase_if(flows_, [&](const Flow& flow) {
		// A share that falls, say from 0.9 to 0.1, means that the next step of this kind began, so
		// the flow has arrived. Old marks go before new ones are set below, since the same tile
		// may be flowed into again.
		const bool there = share[flow.kind] < before[flow.kind] || world.fluid_pending() == 0;
		if (there) maps.flows_from(flow.to, DigMaps::NOWHERE);
		return there;
	});
	for (size_t i = 1; i < changed.size(); ++i) {
		const Vec2i from = changed[i - 1], to = changed[i], way = to - from;
		const int kind = world.kind_at(to.x, to.y);
		// The tile left behind must be open and lie beside or above the new one. Changes (4, 7)
		// and (5, 7), with water now in the second, give a way of (1, 0): it came from the LEFT.
		if (!DigWorld::is_fluid(kind) || world.solid(from.x, from.y) || std::abs(way.x) + std::abs(way.y) != 1 || way.y < 0) continue;
		// Both tiles are used up; the second must not start another pair.
		++i;
		if (way.x == 0) continue;
		flows_.push_back({to, kind == DigData::LAVA});
		maps.flows_from(to, way.x > 0 ? DigMaps::LEFT : DigMaps::RIGHT);
	}
	behind_->set("aside", !flows_.empty());
}

void Earth::choose_strata() {
	const DigWorld& world = *view_.game.world;
	const double from = view_.corner().y / T, to = (view_.corner().y + view_.screen().y) / T;
	const int top = std::clamp(int(std::floor(from)), 0, LAST), bottom = std::clamp(int(std::ceil(to)), 0, LAST);
	const int EDGES[] = {MIDDLE, 0, COLS - 1};
	int upper = DigData::LAYERS, lower = 0;
	for (int c : EDGES) {
		upper = std::min(upper, world.layer_at(c, top));
		lower = std::max(lower, world.layer_at(c, bottom));
	}
	// The materials take two strata. With 2 at the top and 4 at the bottom, this leaves 2 and 3.
	lower = std::clamp(lower, upper, upper + 1);

	const int ahead = world.layer_at(MIDDLE, bottom + AHEAD);
	// Stands before the early return, because fetching takes several calls while the pair on the
	// screen stays the same.
	if (ahead > lower) fetch(ahead);
	if (strata_ == Vec2i(upper, lower)) return;
	ground_.renew_beyond(std::exchange(strata_, {upper, lower}));
	take(upper, lower, border(lower, top, bottom));
	DigArt::keep_layers({upper, lower, ahead});
}

// From the disk in the background, then to the GPU in a frame each.
void Earth::fetch(int layer) {
	if (std::exchange(fetched_, layer) != layer) {
		DigArt::preload_layer(layer);
		unseen_ = 2;
	} else if (unseen_ > 0 && DigArt::layer_ready(layer)) {
		const auto [even, odd] = DigArt::layer_textures(layer);
		// One texture a call: 2 falls to 1 and sends the even one, then 1 falls to 0 and sends the
		// odd one, after which this branch rests.
		Ahead::stratum(*this, material, --unseen_ ? even : odd);
	}
}

// `rows`: where the lower one begins.
void Earth::take(int upper, int lower, const std::vector<float>& rows) {
	const auto [a0, a1] = DigArt::layer_textures(upper);
	const auto [b0, b1] = DigArt::layer_textures(lower);
	for (const MaterialRef& each : {behind_, ground_.material}) {
		each->set("la0", a0).set("la1", a1).set("lb0", b0).set("lb1", b1).set("two_layers", upper != lower);
		// Left as it was for a single stratum, when `two_layers` is false.
		if (upper != lower) each->set("bound", rows);
	}
	behind_->set("wall_a", rgb(DigArt::wall_tint(upper))).set("wall_b", rgb(DigArt::wall_tint(lower)));
	behind_->set("worn", Vec2(DigArt::wall_worn(upper), DigArt::wall_worn(lower)));
}

// The first row of the lower stratum in each column.
std::vector<float> Earth::border(int lower, int from, int to) const {
	// The border is worked out only when the pair of strata changes, so the search goes 60 rows
	// past the screen each way and still holds while the view scrolls. A column without a border
	// there gets a row 40 below the search. COLS must not exceed ENTRIES.
	constexpr int AROUND = 60, BEYOND = 40, ENTRIES = 32;
	const int last = std::min(LAST, to + AROUND);
	std::vector<float> rows(ENTRIES);
	for (int c = 0; c < COLS; ++c) {
		int r = std::max(0, from - AROUND);
		while (r <= last && view_.game.world->layer_at(c, r) < lower) ++r;
		rows[c] = static_cast<float>(r <= last ? r : last + BEYOND);
	}
	return rows;
}

// What is behind the ground, where that isn't solid or gives way to the rig: in squares around the tiles' middles, corners
// and sides.
void Earth::draw(Canvas& canvas) {
	const auto seen = [&](const Vec2i& square) {
		// The 5 by 5 squares around the rig's own are drawn even where the tiles are solid.
		return glm::all(glm::lessThan(glm::abs(square - rig_at_), Vec2i(3))) || maps.open_near(Vec2(square) * SQUARE);
	};
	canvas.set_material(behind_);
	canvas.set_soft_edges(false);
	const Vec2i first = Vec2(ground_.first()) / SQUARE, end = Vec2(ground_.last() + 1) / SQUARE;
	for (int y = std::max(first.y, 0); y < end.y; ++y)
		for (int x = first.x, from = x; x <= end.x; ++x) {
			if (x < end.x && seen({x, y})) continue;
			// An unseen square ends the run. With 3 to 5 seen, x = 6 draws one strip of three,
			// from 1.25 to 2.75 tiles, as squares lie around their points. x goes one past the
			// last square to end a run at the edge.
			if (x > from) canvas.rect({(Vec2(from, y) - 0.5f) * (SQUARE * T), Vec2(x - from, 1) * (SQUARE * T)}, WHITE);
			from = x + 1;
		}
}
