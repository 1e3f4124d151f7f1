/*
 * Keeps a list of the living nodes, so that `all` can climb from each towards the branch instead
 * of searching everything below it.
 */
#include "engine/geometry/surroundings.h"

#include <algorithm>

namespace {
std::vector<const Surrounded*> nodes;
}

Surrounded::Surrounded(std::shared_ptr<const Surroundings> by) : Node("Surrounded"), by_(std::move(by)) { nodes.push_back(this); }

Surrounded::~Surrounded() { std::erase(nodes, this); }

std::vector<const Surroundings*> Surrounded::all(const Node& branch) {
	std::vector<const Surroundings*> found;
	for (const Surrounded* node : nodes)
		for (const Node* above = node->parent(); above; above = above->parent())
			if (above == &branch && !std::ranges::count(found, node->by_.get())) found.push_back(node->by_.get());
	return found;
}
