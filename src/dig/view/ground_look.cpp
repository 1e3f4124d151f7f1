/*
 * Lays square pieces of 2 by 2 tiles over the ground in view and hands them on as the view moves.
 * cover() works out which pieces are needed, hides the others and moves those to new places before
 * it makes more. The renew methods pick pieces whose picture is out of date. Drawing reads the
 * maps, so these have to be changed by the time a piece is drawn.
 */
#include "src/dig/view/ground_look.h"

#include "src/dig/art/dig_art.h"

namespace {
constexpr double T = DigArt::TILE;
constexpr int SPAN = 2;        // tiles
constexpr double AHEAD = 1.5;  // tiles beside the screen
constexpr int TOP = -1;        // above this piece lies only sky
// Rounds down, so tile -1 lies in piece -1 and not in piece 0.
Vec2i piece_of(const Vec2& tile) { return {std::floor(tile.x / SPAN), std::max<double>(std::floor(tile.y / SPAN), TOP)}; }
}  // namespace

class GroundLook::Piece : public CanvasItem {
public:
	Piece(const GroundLook& ground, const Vec2i& at) : CanvasItem("Piece"), ground_(ground), at_(at) {}

	const Vec2i& at() const { return at_; }
	void move(const Vec2i& to) {
		at_ = to;
		redraw();
	}
	Vec2i tile() const { return at_ * SPAN; }  // its first
	bool shows(const Vec2i& tile) const {      // what a tile is shapes its neighbours, too
		const Vec2i in_it = tile - this->tile();
		// One tile of margin on each side: the piece with tiles 8 and 9 answers to 7 through 10.
		return glm::all(glm::greaterThanEqual(in_it, Vec2i(-1))) && glm::all(glm::lessThanEqual(in_it, Vec2i(SPAN)));
	}

protected:
	void draw(Canvas& canvas) override {
		canvas.set_soft_edges(false);
		canvas.set_material(ground_.material);
		canvas.rect(Rect(Vec2(tile()) * float(T), Vec2(SPAN * T)), WHITE);
		canvas.set_material(ground_.sparkle_);
		canvas.set_blend(Material::ADD);
		for (int y = 0; y < SPAN; ++y)
			for (int x = 0; x < SPAN; ++x) sparkle(canvas, tile() + Vec2i(x, y));
	}

private:
	const GroundLook& ground_;
	Vec2i at_;

	void sparkle(Canvas& canvas, const Vec2i& tile) const {
		// The map's value FLAWLESS + 1 stands for cell 0 of the finds picture; smaller ones give
		// no sparkle. Pieces reach beyond the world, so the place is checked before the map is
		// read.
		const int cell = DigWorld::inside(tile.x, tile.y) ? ground_.maps_.tiles->picture().at(tile.x, tile.y)[2] - DigMaps::FLAWLESS - 1 : -1;
		if (cell < 0) return;
		const Rect all(Vec2(tile) * float(T), Vec2(T)), icon(Vec2(cell % DigArt::GRID, cell / DigArt::GRID) * float(DigArt::CELL), Vec2(DigArt::CELL));
		canvas.picture(DigArt::finds(), all.grown(-0.04 * T), icon);
	}
};

GroundLook::GroundLook(const DigMaps& maps, const MaterialRef& seen)
	: CanvasItem("GroundLook"), material(std::make_shared<Material>("dig/ground")), maps_(maps), sparkle_(std::make_shared<Material>("dig/flawless")) {
	material->next_pass = seen;
	seen->set("pixel", 1 / T).set("share", 1.0 / SPAN);
}

Vec2i GroundLook::first() const { return first_ * SPAN; }
Vec2i GroundLook::last() const { return last_ * SPAN + SPAN - 1; }

bool GroundLook::cover(const Vec2& from, const Vec2& to) {
	// From tile 10 to 30 this gives 8.5 and 31.5, so pieces 4 to 15, which are tiles 8 to 31.
	const Vec2i first = piece_of(from - float(AHEAD)), last = piece_of(to + float(AHEAD));
	if (first == first_ && last == last_) return false;
	first_ = first, last_ = last;
	std::vector<Piece*> idle;
	for (Piece* piece : pieces_) {
		const bool needed = glm::all(glm::greaterThanEqual(piece->at(), first)) && glm::all(glm::lessThanEqual(piece->at(), last));
		// A hidden piece that is needed again at its old place comes back with its old picture,
		// without a redraw.
		piece->set_visible(needed);
		if (!needed) idle.push_back(piece);
	}
	// Pieces made below needn't be searched, as each place comes up once.
	const size_t there = pieces_.size();
	for (int y = first.y; y <= last.y; ++y)
		for (int x = first.x; x <= last.x; ++x) {
			const Vec2i at(x, y);
			if (std::any_of(pieces_.begin(), pieces_.begin() + there, [&](const Piece* piece) { return piece->visible() && piece->at() == at; })) continue;
			if (idle.empty()) {
				pieces_.push_back(&make<Piece>(*this, at));
				continue;
			}
			idle.back()->move(at);
			idle.back()->set_visible(true);
			idle.pop_back();
		}
	return true;
}

void GroundLook::renew(const Vec2i& tile) {
	// Hidden pieces are included, because cover() may show them again as they are.
	for (Piece* piece : pieces_)
		if (piece->shows(tile)) piece->redraw();
}

void GroundLook::renew() {
	for (Piece* piece : pieces_) piece->redraw();
}

void GroundLook::renew_beyond(const Vec2i& strata) {
	const auto stratum = [&](const Vec2i& tile) {
		// Pieces at the rim have neighbours outside the world; the nearest tile inside stands in
		// for them.
		const Vec2i at = glm::clamp(tile, Vec2i(0), Vec2i(DigData::COLS, DigData::ROWS) - 1);
		return int(maps_.tiles->picture().at(at.x, at.y)[1]);
	};
	for (Piece* piece : pieces_) {
		bool beyond = false;
		// Looks at the row above and the row below the piece, which is enough while strata numbers
		// don't fall with depth.
		for (int x = 0; x < SPAN; ++x)
			beyond |= stratum(piece->tile() + Vec2i(x, -1)) < strata.x || stratum(piece->tile() + Vec2i(x, SPAN)) > strata.y;
		if (beyond) piece->redraw();
	}
}
