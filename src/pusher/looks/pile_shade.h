#pragma once

#include "src/pusher/rules/table.h"

// Keeps the picture of how high a table's coins lie (see PilePicture), so that a coin in a gap of the pile and the
// bed beneath it are darker.
class PileShade : public Node {
public:
	explicit PileShade(Table& table) : Node("PileShade"), table_(table) {}

protected:
	void frame(double delta) override;

private:
	static constexpr int REACH = 3;       // cells on each side that count as surroundings

	Ref<Table> table_;
	std::vector<float> heights_, rows_;

	void cover(const Vec3& low, const Vec3& high);
	void cover(const Coin& coin);
	void blur();
};
