#include "engine/gpu/store.h"

#include "engine/geometry/screen.h"

#include <cstring>

namespace {

// The corners' columns by their locations in shaders/engine/vertex.glsl.
enum Place { POSITION, NORMAL, TANGENT, COLOR, UV, UV2, FIRST_OF_COPY };

const void* at_byte(size_t bytes) { return reinterpret_cast<const void*>(bytes); }

// A mesh's columns, interleaved in one buffer: all of the first corner, then all of the second. Those that it lacks take no
// room.
class Columns {
public:
	explicit Columns(size_t corners) : corners_(corners) {}

	template <class T>
	void add(Place place, const std::vector<T>& column) {
		if (column.size() != corners_ || column.empty()) return;
		all_.push_back({place, static_cast<int>(sizeof(T) / 4), reinterpret_cast<const float*>(column.data())});
		width_ += all_.back().width;
	}
	void fill(GlBuffer& buffer) const {
		std::vector<float> mixed(width_ * corners_);
		size_t from = 0;
		for (const Column& c : all_) {
			for (size_t i = 0; i < corners_; ++i) std::copy_n(c.data + i * c.width, c.width, &mixed[i * width_ + from]);
			glEnableVertexAttribArray(c.place);
			glVertexAttribPointer(c.place, c.width, GL_FLOAT, GL_FALSE, static_cast<GLsizei>(width_ * 4), at_byte(from * 4));
			from += c.width;
		}
		glBufferData(GL_ARRAY_BUFFER, mixed.size() * 4, mixed.data(), GL_STATIC_DRAW);
		buffer.weighs(mixed.size() * 4);
	}

private:
	struct Column {
		Place place;
		int width;
		const float* data;
	};
	size_t corners_, width_ = 0;
	std::vector<Column> all_;
};

struct Format {
	GLint kept;    // by the GPU
	GLenum given;  // by a Picture
};
Format format(int channels) {
	switch (channels) {
	case 1: return {GL_R8, GL_RED};
	case 2: return {GL_RG8, GL_RG};
	case 3: return {GL_RGB8, GL_RGB};
	default: return {GL_RGBA8, GL_RGBA};
	}
}

// A pixel (red in the lowest byte) with premultiplied alpha: each colour is c * a / 255, rounded. Two channels at a time lie
// in one number, 16 bits apart.
uint32_t multiplied(uint32_t pixel) {
	constexpr uint32_t PAIR = 0x00FF00FF, HALF = 0x007F007F;
	const auto over_255 = [](uint32_t pair) { return (pair + 0x00010001 + (pair >> 8 & PAIR)) >> 8 & PAIR; };
	const uint32_t alpha = pixel >> 24, red_blue = pixel & PAIR, green_full = (pixel >> 8 & 0xFF) | 0x00FF0000;
	return over_255(red_blue * alpha + HALF) | over_255(green_full * alpha + HALF) << 8;
}

// Gives the bound texture some rows of a picture with premultiplied alpha.
void send_multiplied(const Picture& picture, int y, int rows) {
	static thread_local std::vector<uint32_t> strip;
	strip.resize(size_t(rows) * picture.width);
	const uint8_t* from = picture.at(0, y);
	for (size_t i = 0; i < strip.size(); ++i) {
		uint32_t pixel;
		std::memcpy(&pixel, from + i * 4, 4);
		strip[i] = multiplied(pixel);
	}
	glTexSubImage2D(GL_TEXTURE_2D, 0, 0, y, picture.width, rows, GL_RGBA, GL_UNSIGNED_BYTE, strip.data());
}

GLint wrap(Texture::Wrap how) {
	return how == Texture::REPEAT ? GL_REPEAT : how == Texture::MIRROR ? GL_MIRRORED_REPEAT : GL_CLAMP_TO_EDGE;
}

}  // namespace

void GpuMesh::fill(const Mesh& mesh) {
	array.drop();  // columns may have gone
	glBindVertexArray(array.name());
	glBindBuffer(GL_ARRAY_BUFFER, vertices.name());
	Columns columns(mesh.positions.size());
	columns.add(POSITION, mesh.positions);
	columns.add(NORMAL, mesh.normals);
	columns.add(TANGENT, mesh.tangents);
	columns.add(COLOR, mesh.colors);
	columns.add(UV, mesh.uv);
	columns.add(UV2, mesh.uv2);
	columns.fill(vertices);

	glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices.name());
	count = static_cast<int>(mesh.indices.size());
	if (mesh.positions.size() <= 65535) {
		std::vector<uint16_t> small(mesh.indices.begin(), mesh.indices.end());
		index_type = GL_UNSIGNED_SHORT;
		glBufferData(GL_ELEMENT_ARRAY_BUFFER, small.size() * 2, small.data(), GL_STATIC_DRAW);
		indices.weighs(small.size() * 2);
	} else {
		index_type = GL_UNSIGNED_INT;
		glBufferData(GL_ELEMENT_ARRAY_BUFFER, mesh.indices.size() * 4, mesh.indices.data(), GL_STATIC_DRAW);
		indices.weighs(mesh.indices.size() * 4);
	}
	for (int i = 0; i < 5; ++i) {
		glEnableVertexAttribArray(FIRST_OF_COPY + i);
		glVertexAttribDivisor(FIRST_OF_COPY + i, 1);
	}
	glBindVertexArray(0);

	Vec3 low, high;
	mesh.bounds(low, high);
	middle = (low + high) * 0.5f;
	radius = 0;
	for (const Vec3& p : mesh.positions) radius = std::max(radius, glm::distance(p, middle));
}

// Expects the copies' buffer to be bound.
void GpuMesh::draw(size_t first_copy, int copies) const {
	glBindVertexArray(const_cast<GlArray&>(array).name());
	for (int i = 0; i < 5; ++i)
		glVertexAttribPointer(FIRST_OF_COPY + i, 4, GL_FLOAT, GL_FALSE, sizeof(Copy),
							  at_byte(first_copy * sizeof(Copy) + i * sizeof(Vec4)));
	Gl::draw(0, count, index_type, copies);
}

Store::Kept& Store::kept_of(Meshes& all, const Mesh& mesh) {
	Kept& kept = all[mesh.id()];
	kept.scene = scene_;
	return kept;
}

const GpuMesh& Store::mesh(const Mesh& mesh) {
	Kept& kept = kept_of(meshes_, mesh);
	if (kept.version != mesh.version()) kept.mesh.fill(mesh);
	kept.version = mesh.version();
	return kept.mesh;
}

const GpuMesh& Store::shape(const Mesh& mesh) {
	constexpr double UNSEEN = 0.02;  // units that it may stray from the mesh: a shadow's edge fades over several times as much
	Kept& kept = kept_of(shapes_, mesh);
	if (kept.version != mesh.version()) kept.mesh.fill(*mesh.within(UNSEEN).shape(UNSEEN));
	kept.version = mesh.version();
	return kept.mesh;
}

const std::vector<GpuMesh>& Store::letters(uint64_t id, int drawing, const DrawList& list, double units_per_pixel) {
	Letters& kept = letters_[id];
	kept.used = sweeps_;
	if (kept.drawing == drawing && kept.scale == units_per_pixel) return kept.batches;
	kept.drawing = drawing;
	kept.scale = units_per_pixel;
	kept.batches.resize(list.batches.size());
	for (size_t b = 0; b < list.batches.size(); ++b) {
		const DrawList::Batch& batch = list.batches[b];
		float unit = batch.reach > 0 ? 0.5f / batch.reach : 0;
		Mesh mesh;
		for (uint32_t i = batch.first; i < batch.first + batch.count; ++i) {
			const DrawList::Vertex& v = list.vertices[list.indices[i]];
			Color color = Color(v.color.r, v.color.g, v.color.b, v.color.a).to_linear();
			mesh.indices.push_back(static_cast<uint32_t>(mesh.positions.size()));
			mesh.positions.push_back(Vec3(v.position.x, -v.position.y, 0) * units_per_pixel);
			mesh.colors.emplace_back(color.r, color.g, color.b, color.a);
			mesh.uv.push_back(v.uv);
			mesh.uv2.emplace_back(0.5f - batch.spread * unit, batch.soft * unit);
		}
		kept.batches[b].fill(mesh);
	}
	return kept.batches;
}

Store::Pixels& Store::kept_of(const Texture& texture, bool image) {
	Pixels& kept = (image ? images_ : plain_)[texture.id()];
	kept.scene = scene_;
	return kept;
}

void Store::make_room(Pixels& kept, const Texture& texture) {
	const Picture& picture = texture.picture();
	if (kept.width == picture.width && kept.height == picture.height && kept.channels == picture.channels) return;
	const Format how = format(picture.channels);
	glTexImage2D(GL_TEXTURE_2D, 0, how.kept, picture.width, picture.height, 0, how.given, GL_UNSIGNED_BYTE, nullptr);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap(texture.wrap));
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap(texture.wrap));
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, texture.smooth ? GL_LINEAR : GL_NEAREST);
	// Trilinear filtering takes a processor twice as long.
	const GLint between = Screen::by_processor ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
					texture.mipmaps ? (texture.smooth ? between : GL_NEAREST_MIPMAP_NEAREST)
									: (texture.smooth ? GL_LINEAR : GL_NEAREST));
	size_t bytes = size_t(picture.width) * picture.height * picture.channels;
	kept.texture.weighs(texture.mipmaps ? bytes * 4 / 3 : bytes);
	kept.width = picture.width, kept.height = picture.height, kept.channels = picture.channels;
}

// Goes on where it stopped for want of time; true when all is there.
bool Store::upload(Pixels& kept, const Texture& texture, bool image, const std::function<bool()>& goes_on) {
	constexpr int STRIP = 1 << 15;  // pixels: memory for a second whole picture would take longer to get than all the rest
	const Picture& picture = texture.picture();
	const int most = image ? std::max(1, STRIP / std::max(picture.width, 1)) : picture.height;
	if (std::exchange(kept.coming, texture.version()) != texture.version()) kept.rows = 0;
	Gl::edit(kept.texture.name());
	glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
	make_room(kept, texture);
	while (kept.rows < picture.height) {
		const int rows = std::min(most, picture.height - kept.rows);
		if (image) send_multiplied(picture, kept.rows, rows);
		else glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, picture.width, rows, format(picture.channels).given, GL_UNSIGNED_BYTE, picture.pixels.data());
		kept.rows += rows;
		if (!goes_on()) return false;
	}
	if (texture.mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
	kept.version = texture.version();
	texture.let_go();
	return true;
}

GLuint Store::texture(const Texture& texture, bool image) {
	if (!texture.painted()) {
		auto lent = lent_.find(texture.id());
		return lent == lent_.end() ? 0 : lent->second;
	}
	image = image && texture.has_alpha();  // else both are the same, and one does for them
	Pixels& kept = kept_of(texture, image);
	if (kept.version != texture.version()) upload(kept, texture, image, [] { return true; });
	return kept.texture.name();
}

bool Store::send(const Texture& texture, const std::function<bool()>& goes_on) {
	const bool image = texture.has_alpha();
	Pixels& kept = kept_of(texture, image);
	if (kept.version == texture.version()) return true;
	texture.fetch();
	return texture.is_here() && upload(kept, texture, image, goes_on);
}

void Store::expect(const Texture* texture) {
	if (texture && texture->whole()) texture = texture->whole().get();
	if (texture && !plain_.contains(texture->id()) && !images_.contains(texture->id())) texture->fetch();
}

void Store::expect(const std::map<Id, ShaderValue>& inputs) {
	for (const auto& [name, value] : inputs)
		if (const TextureRef* texture = std::get_if<TextureRef>(&value)) expect(texture->get());
}

GLuint Store::stand_in(const std::string& name) {
	auto [at, fresh] = stand_ins_.try_emplace(name);
	if (fresh) {
		uint8_t colors[][4] = {{255, 255, 255, 255}, {0, 0, 0, 255}, {128, 128, 128, 255}, {128, 128, 255, 255}, {0, 0, 0, 0}};
		int which = name == "black" ? 1 : name == "grey" ? 2 : name == "flat" ? 3 : name == "clear" ? 4 : 0;
		Gl::edit(at->second.name());
		glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, colors[which]);
		glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
	}
	return at->second.name();
}

std::vector<uint64_t> Store::sweep() {
	++sweeps_;
	std::vector<uint64_t> dead = Resource::take_dead();
	for (uint64_t id : dead) {
		meshes_.erase(id);
		shapes_.erase(id);
		lent_.erase(id);
		plain_.erase(id);
		images_.erase(id);
	}
	constexpr uint64_t LONG_UNUSED = 600;  // pictures
	std::erase_if(letters_, [&](const auto& kept) { return kept.second.used + LONG_UNUSED < sweeps_; });
	return dead;
}

void Store::scene_changed(Id scene) {
	if (scene == scene_) return;  // a game begins anew: the way back is the same
	const auto unused = [&](const auto& kept) { return kept.second.scene != scene && kept.second.scene != scene_; };
	std::erase_if(meshes_, unused);
	std::erase_if(shapes_, unused);
	std::erase_if(plain_, unused);
	std::erase_if(images_, unused);
	scene_ = scene;
}
