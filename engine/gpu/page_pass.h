#pragma once

#include "engine/canvas/item.h"
#include "engine/gpu/programs.h"
#include "engine/gpu/store.h"

// Draws the items of the page. What they recorded stays in one buffer; where they stand, their tint
// and clip lie in a small table, so that moving and fading change only that. Neighbours are drawn in
// one call as long as they need no more than one picture.
class PagePass {
public:
	PagePass(Store& store, Programs& programs) : store_(store), programs_(programs) {}

	// Over what the bound frame holds.
	void draw(const std::vector<CanvasScene::Part>& parts, const Vec2& page);
	bool moves() const { return moves_; }
	// All that it will need from the store.
	void expect_pictures(const std::vector<CanvasScene::Part>& parts) const;
	// Lets go of what so many frames did without.
	void sweep(uint64_t frames = 300);

private:
	struct Corner;
	struct Row {
		Vec4 axes, origin, tint, clip;
		bool operator==(const Row&) const = default;
	};
	struct Range {
		uint32_t first = 0;
		int size_class = -1;
	};
	struct Batch {
		uint32_t first, count;  // of the item's indices
		bool letters;
		TextureRef picture;
		MaterialRef material;
	};
	struct Item {
		int drawing = -1;
		uint32_t row = 0;
		Range corners;
		std::vector<uint32_t> indices;  // into the whole buffer
		std::vector<Batch> batches;
		GlBuffer own_indices;  // of large ones, which are drawn by themselves
		uint64_t used = 0;
	};
	struct Run {  // one draw
		uint32_t first = 0, count = 0;
		Item* own = nullptr;  // whose own indices these are
		bool letters = false;
		const Texture* picture = nullptr;
		const Material* material = nullptr;
	};
	struct Waiting {
		Range range;
		uint64_t until;
	};
	struct Pages {  // of letters, one a layer
		GlTexture texture;
		int width = 0, height = 0, layers = 0;
		std::vector<std::pair<std::weak_ptr<Texture>, uint32_t>> held;
	};

	Store& store_;
	Programs& programs_;
	std::unordered_map<uint64_t, Item> items_;
	GlArray array_;
	GlBuffer corners_, indices_;
	GlTexture rows_texture_;
	uint32_t room_ = 0, filled_ = 0;  // corners
	std::vector<uint32_t> free_[32];  // by size class
	std::vector<Waiting> waiting_;    // ranges that the GPU may still read
	std::vector<uint32_t> free_rows_;
	std::vector<Row> rows_, rows_sent_;
	std::vector<Run> runs_;
	std::vector<uint32_t> stream_;
	uint64_t shown_ = 0, draws_ = 0;
	Pages letters_;
	bool moves_ = false;

	bool keep(const CanvasScene::Part& part, Item& item);
	Range take_range(size_t corners);
	void release(Item& item);
	void grow();
	int letters_layer(const TextureRef& page);
	void refresh_letters();
	void arrange(const std::vector<CanvasScene::Part>& parts);
	void send_rows();
	void draw_run(const Run& run, const Vec2& page);
};
