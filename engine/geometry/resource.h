#pragma once

#include <cstdint>
#include <vector>

// Plain data that the GPU holds a copy of: meshes, textures, materials. The drawing side finds
// its copy by `id` and makes it anew when `version` moved on or the phone took the copy away.
class Resource {
public:
	Resource();
	virtual ~Resource();  // the drawing side drops its copy
	Resource(const Resource&) = delete;
	Resource& operator=(const Resource&) = delete;

	uint64_t id() const { return id_; }
	uint32_t version() const { return version_; }
	// Call after editing the data in place.
	void changed();

	// Ids of resources that died since the last call.
	static std::vector<uint64_t> take_dead();

private:
	uint64_t id_;
	uint32_t version_ = 1;
};
