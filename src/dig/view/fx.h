#pragma once

#include "engine/base/random.h"
#include "engine/canvas/item.h"

#include <array>

// Chips, embers, dust, clouds: thrown and forgotten. It holds the latest 400; who throws more takes the oldest away.
// Places are world pixels, speeds pixels a second. While nothing flies it costs nothing.
class Fx : public CanvasItem {
public:
	static constexpr int N = 400;

	explicit Fx(std::string name);

	void burst(const Vec2& at, const Color& tint, int count, double speed, double scale = 1);  // chips of rock, mostly upward
	void embers(const Vec2& at, const Color& color, int count);
	void dust(const Vec2& at, const Color& color, int count);
	void cloud(const Vec2& at, const Color& color, int count);                    // slower and thicker than dust
	void blaze(const Vec2& at);                                                   // a ball of fire that leaves smoke
	void splash(const Vec2& at, const Color& color, int count);                   // drops
	void grit(const Vec2& at, const Vec2& away, const Color& color, int count);  // small chips that way; `away` is 1 long
	void sift(const Vec2& at, const Color& color);                                // one grain that trickles down
	double rand(double from, double to) { return random_.real(from, to); }

	int live() const { return live_; }

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	enum Kind : uint8_t { CHIP, EMBER, DUST, CLOUD, SIFT, KINDS };
	struct Particle {
		Vec2 at{0, 0}, v{0, 0};
		float life = 0, age = 0, size = 0;
		Color color;
		Kind kind = CHIP;

		bool alive() const { return age < life; }
	};
	struct Span {
		double from, to;
	};
	std::array<Particle, N> all_;
	int next_ = 0, live_ = 0;
	Random random_{5};

	void spawn(Kind kind, const Vec2& at, const Vec2& v, Span life, Span size, const Color& color);
	Vec2 around(const Vec2& at, double x, double y);
	Vec2 thrown(double from, double to, double slow, double fast);  // angles, speeds
	static void move(Particle& p, double delta);
	void show(Canvas& canvas, int i) const;
};
