#pragma once

#include "engine/canvas/item.h"
#include "engine/gpu/gl.h"

#include <unordered_map>

// A picture that a part of the page is drawn into first; the page then shows the picture.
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
	// What a program must be able to do for a batch, in bits; without any of them it fills with colours. MIXED: it goes by
	// what each corner says of itself, so that it can draw several kinds at once.
	enum Needs { PICTURES = 1, LETTERS = 2, MIXED = 4, ALL_NEEDS = 8 };
	struct Batch {
		uint32_t first, count;  // of the item's indices
		int needs;
		double area;  // in the item's own pixels
		TextureRef picture;
		MaterialRef material;
	};
	struct Range {  // of corners in the buffer
		uint32_t first = 0;
		int size_class = -1;  // none, or it holds SMALLEST << size_class
	};
	struct Item {
		int drawing = -1;  // the number of the drawing that was copied
		uint32_t row = 0;  // in the table of places and tints
		Range corners;
		std::vector<uint32_t> indices;  // into the whole buffer
		std::vector<Batch> batches;
		GlBuffer own_indices;  // of large ones, which are drawn by themselves
		Rect box;              // around it, on the page
		PageTarget kept;       // what its effect made of it, when that is worked out once
		int kept_drawing = -1;
		uint64_t used = 0;
	};

	// Copies what changed of these parts.
	void update(const std::vector<CanvasScene::Part>& parts);
	Item& of(const CanvasScene::Part& part) { return items_.at(part.id); }
	// Drops the copies of items that weren't on the last so many pictures of the page.
	void sweep(uint64_t pictures);
	// Another number whenever copies went or were made anew as a whole.
	uint64_t generation() const { return generation_; }

	// What draw calls read.
	GlArray& array() { return array_; }
	GLuint rows() { return rows_texture_.name(); }
	GLuint letters() { return letters_.texture.name(); }

private:
	struct Corner;
	struct Row {  // as page_vertex.glsl reads it
		Vec4 axes, origin, tint;
		bool operator==(const Row&) const = default;
	};
	struct Waiting {  // a range that the GPU may still read
		Range range;
		uint64_t until;
	};
	struct Pages {  // the fonts' pages of letters, each a layer of one texture
		GlTexture texture;
		int width = 0, height = 0, layers = 0;
		std::vector<std::pair<std::weak_ptr<Texture>, uint32_t>> held;  // with the version that was sent
	};

	std::unordered_map<uint64_t, Item> items_;
	GlArray array_;
	GlBuffer corners_;
	GlTexture rows_texture_;
	uint32_t room_ = 0, filled_ = 0;  // corners
	std::vector<uint32_t> free_[32];  // by size class
	std::vector<Waiting> waiting_;
	std::vector<uint32_t> free_rows_;
	std::vector<Row> rows_, rows_sent_;
	uint64_t times_drawn_ = 0, generation_ = 0;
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
