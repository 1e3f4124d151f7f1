#pragma once

#include "src/table.h"

// How high the coins around each place of a table lie, as a small picture that the surfaces read
// (shaders/shared/near.glsl): what lies deeper than its surroundings is darker, be it a coin in a gap
// of the pile or the bed beneath it. There is one picture for whichever table is played.
class PileShade : public Node {
public:
	explicit PileShade(Table& table) : Node("PileShade"), table_(table) {}

	static const TextureRef& picture();
	// Its corner in x and z, and one over its size.
	static Vec4 area();

protected:
	void frame(double delta) override;

private:
	static constexpr int ACROSS = 56, ALONG = 84;
	static constexpr double CELL = 0.15;
	static constexpr double HIGHEST = 3;  // what white stands for
	static constexpr int REACH = 3;       // cells on each side that count as surroundings

	Ref<Table> table_;
	std::vector<float> heights_, rows_;

	void cover(const Vec3& low, const Vec3& high);
	void cover(const Coin& coin);
	void blur();
};
