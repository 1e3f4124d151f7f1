#include "engine/base/text.h"
#include "src/floor/home/game_tile.h"
#include "src/floor/home_screen.h"
#include "src/floor/trophy.h"

namespace {

std::string of(const Rect& r) { return Text::filled("[%s, %s, %s x %s]", r.position.x, r.position.y, r.size.x, r.size.y); }

bool inside(const Rect& inner, const Rect& outer) {
	const Rect around = outer.grown(0.5);
	return inner.position.x >= around.position.x && inner.position.y >= around.position.y && inner.end().x <= around.end().x &&
	       inner.end().y <= around.end().y;
}

std::string name_of(const Node& node) { return node.name().empty() ? node.class_name() : node.name(); }

// What of it is seen, down to pieces that cut off their own.
template <class F>
void each_seen(const Node& above, F&& look) {
	for (const auto& child : above.children()) {
		const Control* piece = dynamic_cast<const Control*>(child.get());
		if (!piece || !piece->visible()) continue;
		look(*piece);
		if (!piece->clip()) each_seen(*piece, look);
	}
}

class Check {
public:
	std::vector<std::string> problems;

	template <class... Args>
	void expect(bool holds, const char* pattern, const Args&... values) {
		if (!holds) problems.push_back(Text::filled(pattern, values...));
	}

	// All alike, in rows of two.
	void grid(const std::vector<GameTile*>& tiles) {
		const Rect first = tiles[0]->page_rect();
		for (size_t i = 1; i < tiles.size(); ++i) {
			const Rect r = tiles[i]->page_rect(), before = tiles[i - 1]->page_rect();
			const Vec2 off = glm::abs(r.size - first.size);
			expect(off.x <= 2 && off.y <= 2, "tile %d is not the size of the first: %s, %s", i, of(r), of(first));
			if (i % 2 == 1)
				expect(std::abs(r.position.y - before.position.y) <= 1 && r.position.x >= before.end().x,
				       "tile %d is not beside the one before it: %s %s", i, of(r), of(before));
			if (i < 2) continue;
			const Rect above = tiles[i - 2]->page_rect();
			expect(r.position.y >= above.end().y && std::abs(r.position.x - above.position.x) <= 1,
			       "tile %d is not under the one above it: %s under %s", i, of(r), of(above));
		}
	}

	void picture(GameTile& tile) {
		const Rect picture = tile.screen().page_rect().grown(-HomeArt::BEZEL_RING);
		const Control* words = dynamic_cast<const Control*>(tile.screen().child("Words"));
		const Control* best = dynamic_cast<const Control*>(tile.screen().child("Best"));
		for (const Control* piece : {words, best})
			if (piece)
				expect(inside(piece->page_rect(), picture), "%s: its %s leaves the picture: %s outside %s", tile.name(), piece->name(),
				       of(piece->page_rect()), of(picture));
		expect(!best || !best->page_rect().meets(words->page_rect()), "%s: the best chip is on the words", tile.name());
	}

	void face(const Control& cabinet, size_t number) {
		const Rect whole = cabinet.page_rect();
		each_seen(cabinet, [&](const Control& piece) {
			expect(inside(piece.page_rect(), whole), "cabinet %d: %s sticks out: %s outside %s", number, name_of(piece),
			       of(piece.page_rect()), of(whole));
		});
		const double rim = HomeArt::BODY_RIM;
		const Rect face = Sides(rim, rim, rim, rim + HomeArt::BODY_KICK).inside(whole);
		for (const auto& child : cabinet.children())
			if (const Control* piece = dynamic_cast<const Control*>(child.get()); piece && piece->visible())
				expect(inside(piece->page_rect(), face), "cabinet %d: its %s runs onto the rim: %s outside %s", number, name_of(*piece),
				       of(piece->page_rect()), of(face));
	}
};

}  // namespace

std::vector<std::string> HomeScreen::layout_problems() const {
	Check check;
	const Rect column = column_->page_rect();
	check.expect(inside(column, page_rect()), "the column leaves the screen: %s", of(column));
	for (const auto& child : column_->children())
		if (const Control* piece = dynamic_cast<const Control*>(child.get()))
			check.expect(inside(piece->page_rect(), column), "%s leaves the column: %s outside %s", name_of(*piece),
			             of(piece->page_rect()), of(column));
	check.grid(tiles_);
	for (GameTile* tile : tiles_) check.picture(*tile);

	std::vector<const Control*> all(tiles_.begin(), tiles_.end());
	all.push_back(trophy_);
	for (size_t i = 0; i < all.size(); ++i) {
		for (size_t j = i + 1; j < all.size(); ++j)
			check.expect(!all[i]->page_rect().meets(all[j]->page_rect()), "cabinets %d and %d overlap", i, j);
		check.face(*all[i], i);
	}
	return check.problems;
}
