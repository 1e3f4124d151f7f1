#pragma once

#include "engine/canvas/item.h"
#include "engine/gpu/gl.h"

#include <unordered_map>

// A picture that some of it is drawn into before the page is.
struct PageTarget {
	GlTexture picture;
	GlFrame frame;
	Vec2i size{0, 0};
	void bind(const Vec2i& wanted);
	void drop();
};

// The GPU's copies of what the page's items recorded. All corners stay in one buffer; where items stand and their tint lie
// in a small table, so that moving and fading change only that.
class PageItems {
public:
	// What a program must be able to do for it. Without any of these it fills with colours.
	enum Needs { PICTURES = 1, LETTERS = 2, MIXED = 4, ALL_NEEDS = 8 };
	struct Batch {
		uint32_t first, count;  // of the item's indices
		int needs;
		double area;  // in the item's own pixels
		TextureRef picture;
		MaterialRef material;
	};
	struct Range {
		uint32_t first = 0;
		int size_class = -1;
	};
	struct Item {
		int drawing = -1;
		uint32_t row = 0;
		Range corners;
		std::vector<uint32_t> indices;  // into the whole buffer
		std::vector<Batch> batches;
		GlBuffer own_indices;  // of large ones, which are drawn by themselves
		Rect box;              // around it, on the page
		PageTarget kept;       // what its effect made of it, when that is worked out once
		int kept_drawing = -1;
		uint64_t used = 0;
	};

	// Brings the copies of these up to date.
	void bring(const std::vector<CanvasScene::Part>& parts);
	Item& of(const CanvasScene::Part& part) { return items_.at(part.id); }
	// Lets go of what so many pictures did without.
	void sweep(uint64_t pictures);
	// Another number whenever copies went or were made anew as a whole.
	uint64_t generation() const { return generation_; }

	// For drawing.
	GlArray& array() { return array_; }
	GLuint rows() { return rows_texture_.name(); }
	GLuint letters() { return letters_.texture.name(); }

private:
	struct Corner;
	struct Row {
		Vec4 axes, origin, tint;
		bool operator==(const Row&) const = default;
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

	std::unordered_map<uint64_t, Item> items_;
	GlArray array_;
	GlBuffer corners_;
	GlTexture rows_texture_;
	uint32_t room_ = 0, filled_ = 0;  // corners
	std::vector<uint32_t> free_[32];  // by size class
	std::vector<Waiting> waiting_;    // ranges that the GPU may still read
	std::vector<uint32_t> free_rows_;
	std::vector<Row> rows_, rows_sent_;
	uint64_t pictures_ = 0, generation_ = 0;
	Pages letters_;

	bool keep(const CanvasScene::Part& part, Item& item);
	void keep_indices(const DrawList& list, Item& item);
	uint32_t free_row();
	Range take_range(size_t corners);
	void release(Item& item);
	void grow();
	int letters_layer(const TextureRef& page);
	void refresh_letters();
	void send_rows();
};
