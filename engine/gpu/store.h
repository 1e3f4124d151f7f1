#pragma once

#include "engine/canvas/draw_list.h"
#include "engine/geometry/material.h"
#include "engine/geometry/mesh.h"
#include "engine/gpu/gl.h"

#include <functional>
#include <unordered_map>

// One placed copy (an instance) of a mesh, as shaders/engine/vertex.glsl reads it.
struct Copy {
	Vec4 rows[3];  // of its placement
	Vec4 tint{1, 1, 1, 1};  // linear
	Vec4 data{0, 0, 0, 0};
};

// A mesh on the GPU. Its copies are read from the buffer that is bound when it is drawn.
struct GpuMesh {
	GlArray array;
	GlBuffer vertices, indices;
	int count = 0;  // of indices
	GLenum index_type = GL_UNSIGNED_SHORT;
	Vec3 middle{0, 0, 0};  // of the ball around all corners
	float radius = 0;

	void fill(const Mesh& mesh);
	void draw(size_t first_copy, int copies) const;
};

// The GPU's copies of plain data, made when first drawn and anew when the data changed.
class Store {
public:
	const GpuMesh& mesh(const Mesh& mesh);
	// A simpler one that casts the mesh's shadow.
	const GpuMesh& shape(const Mesh& mesh);
	// Letters that stand in space, a mesh for each batch of the list; `id` is the text's own. Corners carry in uv2 the value
	// of the distance field at the letter's edge, and over how much of it the edge fades.
	const std::vector<GpuMesh>& letters(uint64_t id, int drawing, const DrawList& list, double units_per_pixel);

	// 0 while it has no pixels. An image has premultiplied alpha, so that the colours of clear pixels never show at its edges.
	GLuint texture(const Texture& texture, bool image = false);
	// Sends an image as far as the time allows (one without alpha at once), and goes on there the next time; true once the GPU
	// has it. Doesn't wait for its pixels.
	bool send(const Texture& texture, const std::function<bool()>& goes_on);
	// A view's picture, under the name of its texture.
	void lend(const Texture& texture, GLuint name) { lent_[texture.id()] = name; }
	GLuint stand_in(const std::string& name);  // "white", "black", "grey", "flat", "clear"

	// These textures will be drawn in a moment. The pixels of those that the GPU lacks are decoded side by side, instead of
	// one after the other.
	void expect(const Texture* texture);
	void expect(const std::map<Id, ShaderValue>& inputs);

	// Drops the copies of data that died; answers its ids.
	std::vector<uint64_t> sweep();
	// Another scene stands on the screen. What neither it nor the one before drew last gives its room back.
	void scene_changed(Id scene);

private:
	struct Kept {
		GpuMesh mesh;
		uint32_t version = 0;
		Id scene;  // the one that drew it last
	};
	using Meshes = std::unordered_map<uint64_t, Kept>;
	struct Letters {
		int drawing = -1;
		double scale = 0;   // units per pixel
		uint64_t used = 0;  // at which sweep
		std::vector<GpuMesh> batches;
	};
	struct Pixels {
		GlTexture texture;
		uint32_t version = 0;
		Id scene;
		int width = 0, height = 0, channels = 0;
		uint32_t coming = 0;  // the version that is being sent
		int rows = 0;         // of it that are there
	};
	Meshes meshes_, shapes_;
	std::unordered_map<uint64_t, Letters> letters_;
	std::unordered_map<uint64_t, Pixels> plain_, images_;
	std::unordered_map<uint64_t, GLuint> lent_;
	std::unordered_map<std::string, GlTexture> stand_ins_;
	uint64_t sweeps_ = 0;
	Id scene_;

	Kept& kept_of(Meshes& all, const Mesh& mesh);
	Pixels& kept_of(const Texture& texture, bool image);
	void make_room(Pixels& kept, const Texture& texture);
	bool upload(Pixels& kept, const Texture& texture, bool image, const std::function<bool()>& goes_on);
};
