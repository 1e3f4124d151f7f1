#include "engine/frame"

// Takes a mesh's corner to the screen, by way of the effect's own `vertex` if it has one.
layout(location = 0) in vec3 in_position;
layout(location = 1) in vec3 in_normal;
layout(location = 2) in vec4 in_tangent;
layout(location = 3) in vec4 in_color;
layout(location = 4) in vec2 in_uv;
layout(location = 5) in vec2 in_uv2;
// Of the copy being drawn: three rows of its placement, its colour (linear) and its own four reals.
layout(location = 6) in vec4 in_row_x;
layout(location = 7) in vec4 in_row_y;
layout(location = 8) in vec4 in_row_z;
layout(location = 9) in vec4 in_tint;
layout(location = 10) in vec4 in_data;

centroid out vec3 at_local;
centroid out vec3 at_world;
centroid out vec3 at_normal;
centroid out vec4 at_tangent;
centroid out vec4 at_color;
centroid out vec4 at_uv;
centroid out vec4 at_tint;
centroid out vec4 at_data;
centroid out vec3 at_even;
centroid out vec3 at_shadow;
centroid out vec3 at_near;
invariant gl_Position;

struct Vertex {
	vec3 position;
	vec3 normal;
	vec4 tangent;
	vec4 color;
	vec2 uv;
	vec2 uv2;
	vec4 tint;
	vec4 data;
};
#define PASS out

EFFECT

void main() {
	Vertex v = Vertex(in_position, in_normal, in_tangent, in_color, in_uv, in_uv2, in_tint, in_data);
#ifdef BENDS
	vertex(v);
#endif
	vec4 p = vec4(v.position, 1.0);
	at_local = v.position;
	at_world = vec3(dot(in_row_x, p), dot(in_row_y, p), dot(in_row_z, p));
	vec3 x = vec3(in_row_x.x, in_row_y.x, in_row_z.x);
	vec3 y = vec3(in_row_x.y, in_row_y.y, in_row_z.y);
	vec3 z = vec3(in_row_x.z, in_row_y.z, in_row_z.z);
	// Normals follow the areas between the axes (the cofactor matrix), so that they stay right under uneven scales.
	mat3 areas = mat3(cross(y, z), cross(z, x), cross(x, y));
	at_normal = areas * v.normal * (dot(x, areas[0]) < 0.0 ? -1.0 : 1.0);
	at_tangent = vec4(mat3(x, y, z) * v.tangent.xyz, v.tangent.w);
	at_color = v.color;
	at_uv = vec4(v.uv, v.uv2);
	at_tint = v.tint;
	at_data = v.data;
	vec3 normal = normalize(at_normal + vec3(0.0, 1e-9, 0.0));
	at_even = textureLod(sky_map, normal, frame.sky.z).rgb * frame.ambient.rgb * frame.ambient.w;
#ifdef IN_ROOM
	at_even += frame.light[1].color.rgb * max(dot(normal, frame.light[1].aim.xyz), 0.0);
#endif
	// The shadow map is read a little off the surface, so that it casts no shadow on itself.
	float facing = dot(normal, frame.light[0].aim.xyz), slope = sqrt(max(1.0 - facing * facing, 0.0));
	vec3 lifted = at_world + normal * (0.25 * frame.shadow.z + max(1.5 * frame.shadow.z, frame.shadow.w) * slope);
	at_shadow = (frame.to_shadow * vec4(lifted, 1.0)).xyz;
	// What is known of the room is read 0.3 units off the surface, see shared/near.glsl.
	at_near = (at_world + 0.3 * normal - frame.near_low.xyz) * frame.near_scale.xyz;
	gl_Position = frame.to_screen * vec4(at_world, 1.0);
}
