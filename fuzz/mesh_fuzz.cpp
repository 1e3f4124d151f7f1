#include "engine/geometry/mesh.h"
#include "fuzz/require.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	MeshRef mesh = Mesh::read({data, size});
	if (!mesh) return 0;
	require(mesh->write() == std::string_view(data, size).substr(0, mesh->write().size()));
	mesh->find_normals();
	if (!mesh->uv.empty()) mesh->find_tangents();
	return 0;
}
