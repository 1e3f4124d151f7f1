#include "engine/base/zip.h"
#include "engine/geometry/mesh.h"
#include "fuzz/require.h"

// What a mesh file holds once it is unpacked: no fuzzer finds its way through a zlib stream.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	MeshRef mesh = Mesh::read("QMS2" + Zip::pack({data, size}));
	if (!mesh) return 0;
	MeshRef again = Mesh::read(mesh->write());
	require(again && again->indices == mesh->indices && again->uv.size() == mesh->uv.size());
	mesh->find_normals();
	if (!mesh->uv.empty()) mesh->find_tangents();
	return 0;
}
