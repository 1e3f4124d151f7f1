#pragma once

#include "engine/geometry/material.h"
#include "engine/geometry/mesh.h"
#include "engine/tree/spatial.h"

// Something seen in space. Values may be set for this node alone on a shared material ("wear",
// "prize", "finish"), and the whole of it may be see-through whatever its material.
class Drawn : public Spatial {
public:
	using Spatial::Spatial;

	enum Shadow { NO_SHADOW, CASTS, ONLY_SHADOW };
	Shadow shadow = CASTS;
	int layers = 1;  // bits; only lights that share one shine on it
	double opacity() const { return opacity_; }
	void set_opacity(double opacity);
	Drawn& set(Id input, ShaderValue value);
	double value(Id input) const;  // 0 when never set or no number
	const std::map<Id, ShaderValue>& inputs() const { return inputs_; }

private:
	double opacity_ = 1;
	std::map<Id, ShaderValue> inputs_;
};

class MeshNode : public Drawn {
public:
	explicit MeshNode(std::string name = "", MeshRef mesh = nullptr, MaterialRef material = nullptr)
		: Drawn(std::move(name)), mesh_(std::move(mesh)), material_(std::move(material)) {}

	const MeshRef& mesh() const { return mesh_; }
	void set_mesh(MeshRef mesh);
	const MaterialRef& material() const { return material_; }
	void set_material(MaterialRef material);

private:
	MeshRef mesh_;
	MaterialRef material_;
};

// Many copies of one mesh in one draw, each with a placement, a colour and four reals of its own.
// Slots stay where they are when it grows.
class Instances : public Drawn {
public:
	explicit Instances(std::string name = "", MeshRef mesh = nullptr, MaterialRef material = nullptr)
		: Drawn(std::move(name)), mesh(std::move(mesh)), material(std::move(material)) {}

	MeshRef mesh;
	MaterialRef material;

	int count() const { return static_cast<int>(slots_.size()); }
	void set_count(int count);
	// Only the first so many are drawn; -1 for all.
	int shown() const { return shown_ < 0 ? count() : std::min(shown_, count()); }
	void set_shown(int count);

	const Transform& placement(int slot) const { return slots_[slot].at; }
	void set_placement(int slot, const Transform& at);
	const Color& color(int slot) const { return slots_[slot].color; }
	void set_color(int slot, const Color& color);
	const Vec4& data(int slot) const { return slots_[slot].data; }
	void set_data(int slot, const Vec4& data);
	// Glides between ticks like nodes do (when its branch is smooth); a new thing in an old slot
	// must not slide over.
	void reset_smooth(int slot) { slots_[slot].last = slots_[slot].at; }
	Transform shown_placement(int slot) const;

protected:
	void enter() override;
	void settle() override;

private:
	struct Slot {
		Transform at, last;  // last: when the tick began
		Color color{1, 1, 1, 1};
		Vec4 data{0, 0, 0, 0};
	};
	std::vector<Slot> slots_;
	int shown_ = -1;
};

// A flat picture in space that faces the camera or stands as its node does. Scale and roll of
// the node are kept.
class Sprite : public Drawn {
public:
	Sprite(std::string name, TextureRef texture, double width)
		: Drawn(std::move(name)), texture(std::move(texture)), width(width) {}
	TextureRef texture;
	double width;  // in scene units; the height follows the picture
	Color tint{1, 1, 1, 1};
	bool faces_camera = true, mirrored = false, depth_test = true;
	Material::Blend blend = Material::MIX;
	int priority = 0;
};
