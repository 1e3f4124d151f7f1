#pragma once

#include "engine/tree/node.h"

// What stands around the surfaces of a place: boxes that keep light away from them, and glowing bars that give them some.
struct Surroundings {
	struct Box {
		Vec3 middle, half;
		bool operator==(const Box&) const = default;
	};
	struct Bar {
		Vec3 from, to;
		Vec3 light;  // linear, times the bar's width
	};
	std::vector<Box> boxes;
	std::vector<Bar> bars;
};

// Puts them into the world that the node stands in. Such a world's light is worked out once a picture for places all over
// it; without any, each pixel sums up the lamps by itself, which suits small worlds.
class Surrounded : public Node {
public:
	explicit Surrounded(std::shared_ptr<const Surroundings> by);
	~Surrounded() override;
	// Of everything below `branch`, each once.
	static std::vector<const Surroundings*> all(const Node& branch);

private:
	std::shared_ptr<const Surroundings> by_;
};
