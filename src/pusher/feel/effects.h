#pragma once

#include "engine/canvas/text3d.h"
#include "engine/geometry/particles.h"
#include "src/looks/coin_look.h"
#include "src/pusher/rules/coin.h"

// What light does over the table: sparks, words that rise, coins that glint on their way down, rings, and
// confetti. All but the rings come from fixed rows that take turns; where a row is used up, the oldest gives
// way or nothing is shown. Space as in Table.
class Effects : public Spatial {
public:
	static constexpr int BURSTS = 8, POPS = 10, GLINTS = 6, AURAS = 3;

	// `confetti_at`: where the cannon stands.
	explicit Effects(const Vec3& confetti_at);

	// Sparks with a flash in their middle.
	void burst(const Vec3& at, const Color& color, const Vec3& direction, double size);
	// A word that jumps up and fades; `hold`: seconds longer than an ordinary one. Its number is for `end_pop`.
	// It stays on the page: near an edge it moves inward, and one that is too long gets smaller.
	int pop(Vec3 at, const std::string& text, const Color& color, double size, double hold = 0);
	void end_pop(int number);  // nothing when it is over already
	bool shows_pop(int number) const;
	// Rides on the coin until it lands.
	void glint(Coin& coin, const Color& tint);
	// Opens on the ground; not among many lodestones.
	void ring_flash(const Vec3& at, const Color& tint, double size);
	// Beats around a lodestone as far as it pulls.
	void surround(Coin& lodestone);
	void throw_confetti() { confetti_.restart(); }

	// Shows one of everything at once, for whoever builds pictures before play.
	static void warm(Spatial& under);

protected:
	void tick(double delta) override;

private:
	struct Burst {
		Particles& sparks;
		Particles& flash;
	};
	struct Pop {
		Text3D& text;
		int number = -1;
		std::shared_ptr<Tween> moves;
	};
	struct Glint {
		Sprite& light;
		Ref<Coin> coin;
	};
	struct Aura {
		MeshNode& ring;
		Ref<Coin> coin;
		double left = 0;  // seconds
	};
	std::vector<Burst> bursts_;
	std::vector<Pop> pops_;
	std::vector<Glint> glints_;
	std::vector<Aura> auras_;
	Particles& confetti_;
	void keep_on_page(Vec3& at, double& size, double width) const;

	int burst_count_ = 0, pop_count_ = 0;
};
