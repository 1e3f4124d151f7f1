#pragma once

#include "engine/gpu/developer.h"
#include "engine/gpu/noise_picture.h"
#include "engine/gpu/room_light.h"
#include "engine/gpu/scene_list.h"
#include "engine/gpu/sky_light.h"
#include "engine/gpu/sun_shadow.h"

#include <functional>
#include <set>

// Draws worlds: the sun's shadows, then everything lit, then the picture made from that light.
class WorldPass {
public:
	WorldPass(Store& store, Programs& programs);

	// Draws a world onto a frame of that size. `ready`: see Gpu::draw.
	void draw(const World& world, GLuint frame, const Vec2i& size, const std::function<void()>& ready);
	// Draws a view into its texture, if that is due.
	void draw(View& view);
	void begin(bool new_scene);  // a new frame
	// Whether something drawn since changes with the time alone.
	bool moves() const { return moves_; }
	// Draws what the branch shows, each kind once and too small to see, so that nothing has to be
	// built in play. False when `goes_on` stopped it.
	bool warm(const Node& branch, const std::function<bool()>& goes_on);
	void sweep(const std::vector<uint64_t>& dead);
	// Gives memory back: the page shows no world.
	void rest() {
		target_ = {};
		developer_.rest();
	}

private:
	struct Frame;  // the uniform block of the 3D shaders
	struct OfView {
		GlTexture texture;
		GlFrame frame;
		std::unique_ptr<LightTarget> target;  // given back when the view is frozen
		std::weak_ptr<Texture> lent;
	};
	struct OfWorld {
		SunShadow shadow;
		RoomLight room;
		uint64_t used = 0;
	};
	Store& store_;
	Programs& programs_;
	SceneList scene_;
	SkyLight sky_;
	NoisePicture noise_;
	SunShadow unshaded_;  // an empty map for worlds without a sun
	Developer developer_;
	LightTarget target_;
	GlBuffer frame_, shadow_frame_, copies_;
	std::unordered_map<uint64_t, OfView> views_;
	std::unordered_map<uint64_t, OfWorld> worlds_;
	std::set<std::tuple<const Program*, int, bool, bool>> warmed_;
	LightTarget small_;
	uint64_t sweeps_ = 0;
	bool moves_ = false, new_scene_ = false;

	struct Onto {  // where a scene is drawn, and how
		LightTarget& target;
		Vec2i size;
		int samples;
		bool transparent = false;
		std::function<void()> ready = [] {};
	};
	void draw_scene(const World& world, const Camera& camera, const Onto& onto);
	void set_lights(Frame& frame) const;
	void light_room(RoomLight& room, const std::vector<const Surroundings*>& around, Frame& frame) const;
	void send(const Frame& frame, GlBuffer& into);
	void send_copies();
	void draw_shadows(SunShadow& shadow);
	void draw_depths();
	void draw_depth(const SceneList::Batch& batch, bool bent);
	void draw_shape(const SceneList::Batch& batch);
	void draw_solid();
	void draw_solid_in_portions();
	void draw_batch(const SceneList::Batch& batch, bool solid);
};
