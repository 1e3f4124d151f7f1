#pragma once

#include "engine/gpu/page_items.h"
#include "engine/gpu/programs.h"
#include "engine/gpu/still_page.h"
#include "engine/gpu/store.h"

// Draws the items of the page. Neighbours are drawn in one call as long as they need no more than one picture, but large
// areas by programs that can do no more than they need. On a page without a 3D picture, what stands still is kept as one;
// effects that are soft all over are worked out at half of the page's size, and those that never move only once.
class PagePass {
public:
	PagePass(Store& store, Programs& programs) : store_(store), programs_(programs) {}

	// Gets these ready for a frame of so many pixels; `alone`: there is no 3D picture behind them. It draws into pictures of
	// its own, so bind the frame afterwards.
	void prepare(const std::vector<CanvasScene::Part>& parts, const Vec2& page, const Vec2i& size, bool alone);
	// Draws them over what the bound frame holds.
	void draw();
	bool moves() const { return moves_; }  // something on it changes with the time alone
	// Tells the store which pictures these will need, see `Store::expect`.
	void expect_pictures(const std::vector<CanvasScene::Part>& parts) const;
	// Drops the copies of items that weren't on the last so many pictures of the page.
	void sweep(uint64_t pictures = 300) { items_.sweep(pictures); }

private:
	struct Run {  // one draw call
		uint32_t first = 0, count = 0;
		PageItems::Item* own = nullptr;  // the item, if the indices lie in a buffer of its own
		int needs = 0;
		double area = 0;
		const Texture* picture = nullptr;
		const Material* material = nullptr;
		std::optional<Rect> clip;
		PageItems::Item* kept = nullptr;  // the item, if its effect is worked out once (KEPT)
		PageTarget* coarse = nullptr;     // where its effect was worked out at half of the page's size (COARSE)
	};
	struct Runs {
		std::vector<Run> all;
		std::vector<uint32_t> stream;
		GlBuffer indices;
		uint64_t of = 0;  // a hash of the parts that they draw
	};
	using Parts = std::vector<const CanvasScene::Part*>;

	Store& store_;
	Programs& programs_;
	Program *as_it_is_ = nullptr, *coarse_program_ = nullptr, *own_programs_[PageItems::ALL_NEEDS] = {};
	PageItems items_;
	Runs runs_, still_runs_;
	StillPage still_;
	PageTarget still_picture_;
	std::vector<std::unique_ptr<PageTarget>> coarse_;
	uint64_t times_drawn_ = 0;
	Vec2 page_{0, 0};
	Vec2i size_{0, 0};
	Rect shown_;  // what of the page the bound frame shows
	bool moves_ = false, shows_still_ = false;

	static Parts all_of(const std::vector<CanvasScene::Part>& parts);
	Parts take_still(const std::vector<CanvasScene::Part>& parts);
	uint64_t look_of(const CanvasScene::Part& part);
	uint64_t version_of(const Texture& texture) const;
	void draw_still(const Parts& still, const Rect& stale);
	void arrange(const Parts& parts, Runs& runs);
	void add(PageItems::Item& item, const PageItems::Batch& batch, const CanvasScene::Part& part, Runs& runs);
	void draw_kept(Runs& runs);
	void draw_coarse();
	void begin();
	void scissor(const std::optional<Rect>& clip);
	void draw_runs(Runs& runs, const std::optional<Rect>& within = {});
	void draw_run(const Run& run, Runs& runs);
	void use(const Run& run);
	Program& program_of(const Material& material) { return programs_.get(material.shader(), Programs::PAGE); }
	void build_programs();
};
