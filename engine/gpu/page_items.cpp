/*
 * Keeps the page items' corners in one large buffer and their places and tints in a table texture,
 * so that an item that moves costs a row and no corners. update() runs once for a picture: it
 * frees ranges the GPU is done with, sends items that recorded something new, fills the rows, then
 * sends the table and the pages of letters. sweep() gives up items that have gone unused. A range
 * given up waits some pictures before it is used again, because keep() writes without waiting for
 * the GPU.
 */
#include "engine/gpu/page_items.h"

#include "engine/base/log.h"

#include <glm/gtc/packing.hpp>

#include <cstring>

namespace {

constexpr uint32_t SMALLEST = 32, FIRST_ROOM = 32768;  // corners of the smallest range, and of the first buffer
// An item with so many indices has a buffer of its own: copying them whenever something else changes costs too much.
constexpr size_t LARGE = 6000;
constexpr uint64_t GPU_BEHIND = 4;  // so many pictures later the GPU has read what it was given
constexpr int ROWS_ACROSS = 64;     // as in page_vertex.glsl

// The first number of a corner's style, see `at_style` in page.glsl.
enum Style { COLOR = 0, PICTURE = 1, FIRST_LETTERS = 2 };

double area_of(const DrawList& list, const DrawList::Batch& batch) {
	double twice = 0;
	for (uint32_t i = batch.first; i + 2 < batch.first + batch.count; i += 3) {
		const Vec2 &a = list.vertices[list.indices[i]].position, &b = list.vertices[list.indices[i + 1]].position,
				   &c = list.vertices[list.indices[i + 2]].position;
		// The cross product is twice a triangle's area, and its absolute value makes the winding
		// irrelevant: (0, 0), (4, 0), (0, 3) give 12, so 6 in the end.
		twice += std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y));
	}
	return twice / 2;
}

}  // namespace

void PageTarget::bind(const Vec2i& wanted) {
	if (size != wanted) {
		size = wanted;
		picture.drop();
		Gl::edit(picture.name());
		glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, size.x, size.y);
		Gl::smooth();
		picture.weighs(size_t(size.x) * size.y * 4);
		glBindFramebuffer(GL_FRAMEBUFFER, frame.name());
		glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.name(), 0);
	}
	glBindFramebuffer(GL_FRAMEBUFFER, frame.name());
	glViewport(0, 0, size.x, size.y);
}

void PageTarget::drop() {
	picture.drop();
	frame.drop();
	size = {0, 0};
}

// grow() tells OpenGL this layout, so both change together. The item's place isn't in here, only
// the number of its row in the table.
struct PageItems::Corner {
	Vec2 position, uv;
	uint64_t color, style;  // four half floats each
	uint32_t row;
};

// Ranges hold 32 corners times a power of two: 100 corners get class 2, which is 128. One given
// back in the same class is preferred to the unused end of the buffer. When neither has room the
// answer has a negative class.
PageItems::Range PageItems::take_range(size_t corners) {
	int size_class = 0;
	while ((SMALLEST << size_class) < corners) ++size_class;
	std::vector<uint32_t>& free = free_[size_class];
	if (!free.empty()) {
		uint32_t first = free.back();
		free.pop_back();
		return {first, size_class};
	}
	if (filled_ + (SMALLEST << size_class) > room_) return {};
	uint32_t first = filled_;
	filled_ += SMALLEST << size_class;
	return {first, size_class};
}

// The range waits, as pictures on their way may still read it: given up in picture 10 it is free
// again in 14. A drawing of -1 makes update() send the item anew.
void PageItems::release(Item& item) {
	if (item.corners.size_class >= 0) waiting_.push_back({item.corners, times_drawn_ + GPU_BEHIND});
	item.corners = {};
	item.drawing = -1;
}

// Makes a larger buffer. `update` sends all items to it anew.
void PageItems::grow() {
	room_ = std::max(FIRST_ROOM, room_ * 2);
	// Ranges of the old buffer mean nothing in the new one, so the lists are emptied and items
	// lose theirs; their rows in the table stay valid.
	filled_ = 0;
	waiting_.clear();
	for (auto& free : free_) free.clear();
	for (auto& [id, item] : items_) item.corners = {}, item.drawing = -1;
	++generation_;

	corners_.drop();
	array_.drop();
	glBindVertexArray(array_.name());
	glBindBuffer(GL_ARRAY_BUFFER, corners_.name());
	glBufferData(GL_ARRAY_BUFFER, size_t(room_) * sizeof(Corner), nullptr, GL_DYNAMIC_DRAW);
	corners_.weighs(size_t(room_) * sizeof(Corner));
	auto column = [](int place, int width, GLenum type, size_t from) {
		glEnableVertexAttribArray(place);
		glVertexAttribPointer(place, width, type, GL_FALSE, sizeof(Corner), reinterpret_cast<const void*>(from));
	};
	column(0, 2, GL_FLOAT, offsetof(Corner, position));
	column(1, 2, GL_FLOAT, offsetof(Corner, uv));
	column(2, 4, GL_HALF_FLOAT, offsetof(Corner, color));
	column(3, 4, GL_HALF_FLOAT, offsetof(Corner, style));
	glEnableVertexAttribArray(4);
	glVertexAttribIPointer(4, 1, GL_UNSIGNED_INT, sizeof(Corner), reinterpret_cast<const void*>(offsetof(Corner, row)));
}

// Letters of all fonts come from one texture, a page a layer, so that another font needs no draw call of its own.
int PageItems::letters_layer(const TextureRef& page) {
	Pages& pages = letters_;
	for (size_t i = 0; i < pages.held.size(); ++i)
		if (pages.held[i].first.lock() == page) return static_cast<int>(i);
	if (pages.held.empty()) pages.width = page->width(), pages.height = page->height();
	if (page->width() != pages.width || page->height() != pages.height) Log::error("pages of letters differ in size");
	// Its place in the list is its layer, so a page that is gone keeps its entry and the others
	// stay where they are. Version 0 stands for not sent yet.
	pages.held.emplace_back(page, 0);
	return static_cast<int>(pages.held.size()) - 1;
}

void PageItems::refresh_letters() {
	Pages& pages = letters_;
	int needed = static_cast<int>(pages.held.size());
	if (!needed) return;
	if (needed > pages.layers) {
		// Layers come in fours: a fifth page makes room for 8. The new texture is empty, hence the
		// versions go back to 0 and the pages are sent again.
		pages.layers = std::max(4, (needed + 3) / 4 * 4);
		pages.texture.drop();
		Gl::edit(pages.texture.name(), GL_TEXTURE_2D_ARRAY);
		glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_R8, pages.width, pages.height, pages.layers);
		Gl::smooth(GL_LINEAR, GL_TEXTURE_2D_ARRAY);
		pages.texture.weighs(size_t(pages.width) * pages.height * pages.layers);
		for (auto& [page, version] : pages.held) version = 0;
	}
	for (size_t i = 0; i < pages.held.size(); ++i) {
		TextureRef page = pages.held[i].first.lock();
		if (!page || page->version() == pages.held[i].second) continue;
		pages.held[i].second = page->version();
		Gl::edit(pages.texture.name(), GL_TEXTURE_2D_ARRAY);
		glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
		glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, static_cast<int>(i), pages.width, pages.height, 1, GL_RED,
						GL_UNSIGNED_BYTE, page->picture().pixels.data());
	}
}

// Brings the GPU's copy of what an item recorded up to date. False when there is no room for it.
bool PageItems::keep(const CanvasScene::Part& part, Item& item) {
	const DrawList& list = *part.list;
	release(item);
	item.corners = take_range(list.vertices.size());
	if (item.corners.size_class < 0) return false;
	item.drawing = part.drawing;
	item.batches.clear();

	static thread_local std::vector<Corner> corners;
	corners.resize(list.vertices.size());
	for (const DrawList::Batch& batch : list.batches) {
		const bool letters = batch.kind == DrawList::Batch::GLYPHS && batch.texture, adds = batch.blend == Material::ADD;
		// Turns a length into a share of the texture's values, where `reach` spans one half. A
		// reach of 4, spread of 1 and softness of 2 give 0.125 here, then an edge at 0.375 that is
		// 0.25 soft.
		float unit = batch.reach > 0 ? 0.5f / batch.reach : 0;
		Vec4 style(COLOR, 0, 0, 1);
		if (letters)
			style = Vec4(FIRST_LETTERS + letters_layer(batch.texture), 0.5f - batch.spread * unit, batch.soft * unit,
						 std::max(batch.reach, 0.1f));
		else if (batch.texture) style.x = PICTURE;
		// The sign of w tells that the batch adds, so w must not be 0: it is 1, or at least 0.1
		// for letters.
		if (adds) style.w = -style.w;
		uint64_t packed = glm::packHalf4x16(style);
		Vec4 color(0);  // packed last: neighbours mostly share it
		uint64_t packed_color = 0;
		for (uint32_t i = batch.first; i < batch.first + batch.count; ++i) {
			uint32_t at = list.indices[i];
			const DrawList::Vertex& v = list.vertices[at];
			if (v.color != color) packed_color = glm::packHalf4x16(color = v.color);
			corners[at] = {v.position, v.uv, packed_color, packed, item.row};
		}
		const int needs = letters ? LETTERS | MIXED : (batch.texture ? PICTURES : 0) | (adds ? MIXED : 0);
		item.batches.push_back({batch.first, batch.count, needs, area_of(list, batch), letters ? nullptr : batch.texture, batch.material});
	}
	glBindBuffer(GL_ARRAY_BUFFER, corners_.name());
	size_t bytes = corners.size() * sizeof(Corner);
	// The GPU doesn't read this range, so there is nothing to wait for.
	void* into = glMapBufferRange(GL_ARRAY_BUFFER, size_t(item.corners.first) * sizeof(Corner), bytes,
	                              GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT);
	if (into) std::memcpy(into, corners.data(), bytes);
	glUnmapBuffer(GL_ARRAY_BUFFER);

	keep_indices(list, item);
	return true;
}

void PageItems::keep_indices(const DrawList& list, Item& item) {
	item.indices = list.indices;
	// Indices count from the item's first corner, but all items share a buffer: 0, 1, 2 become
	// 128, 129, 130 in a range that starts at 128.
	for (uint32_t& index : item.indices) index += item.corners.first;
	if (item.indices.size() < LARGE) {
		item.own_indices.drop();
	} else {
		glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, item.own_indices.name());
		glBufferData(GL_ELEMENT_ARRAY_BUFFER, item.indices.size() * 4, item.indices.data(), GL_DYNAMIC_DRAW);
		item.own_indices.weighs(item.indices.size() * 4);
		item.indices.clear();
	}
}

void PageItems::send_rows() {
	if (rows_ == rows_sent_) return;
	Gl::edit(rows_texture_.name());
	// Given anew as a whole, so that the GPU can go on reading the old table.
	glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, ROWS_ACROSS * 3, static_cast<int>(rows_.size() / ROWS_ACROSS), 0, GL_RGBA,
				 GL_FLOAT, rows_.data());
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
	rows_texture_.weighs(rows_.size() * sizeof(Row));
	rows_sent_ = rows_;
}

uint32_t PageItems::free_row() {
	if (free_rows_.empty()) {
		rows_.resize(rows_.size() + ROWS_ACROSS);
		for (int row = 1; row <= ROWS_ACROSS; ++row) free_rows_.push_back(static_cast<uint32_t>(rows_.size() - row));
	}
	const uint32_t row = free_rows_.back();
	free_rows_.pop_back();
	return row;
}

void PageItems::update(const std::vector<CanvasScene::Part>& parts) {
	++times_drawn_;
	std::erase_if(waiting_, [this](const Waiting& w) {
		if (w.until > times_drawn_) return false;
		free_[w.range.size_class].push_back(w.range.first);
		return true;
	});
	if (!room_) grow();
	glBindVertexArray(array_.name());
	for (size_t i = 0; i < parts.size(); ++i) {
		const CanvasScene::Part& part = parts[i];
		const auto [at, fresh] = items_.try_emplace(part.id);
		Item& item = at->second;
		if (fresh) item.row = free_row();
		item.used = times_drawn_;
		item.box = part.box;
		if (item.drawing != part.drawing && !keep(part, item)) {
			// This also takes the ranges of parts handled before this one, so all are gone through
			// again; ++i wraps the largest number to 0. The room doubles each time until the parts
			// fit.
			grow();
			i = static_cast<size_t>(-1);  // from the first part again
			continue;
		}
		const Transform2D& t = part.at;
		rows_[item.row] = {Vec4(t.x, t.y), Vec4(t.origin, 0, 0), Vec4(part.tint.r, part.tint.g, part.tint.b, part.tint.a)};
	}
	send_rows();
	refresh_letters();
}

void PageItems::sweep(uint64_t pictures) {
	for (auto at = items_.begin(); at != items_.end();) {
		Item& item = at->second;
		// With `pictures` at 1 an item last used in picture 10 stays while 10 is the latest and
		// goes once 11 is.
		if (item.used + pictures > times_drawn_) {
			++at;
			continue;
		}
		release(item);
		// Free at once, unlike the range: send_rows() hands over a new table and the GPU goes on
		// reading the old.
		free_rows_.push_back(item.row);
		++generation_;
		at = items_.erase(at);
	}
}
