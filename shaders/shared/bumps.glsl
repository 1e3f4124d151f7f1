// Finer normals than the mesh has.

// From a normal map's texel; green points up on the picture.
vec3 mapped(Point p, vec3 texel, float strength) {
	vec3 across = normalize(p.tangent.xyz);
	vec3 up = cross(p.normal, across) * p.tangent.w;
	vec2 lean = (texel.xy * 2.0 - 1.0) * strength;
	return normalize(across * lean.x + up * lean.y + p.normal * max(texel.z * 2.0 - 1.0, 0.05));
}

// From a height in scene units, whatever it was worked out from. Needs no tangents (Mikkelsen 2010).
vec3 raised(Point p, float height) {
	vec3 x = dFdx(p.world), y = dFdy(p.world);
	vec3 beside_x = cross(y, p.normal), beside_y = cross(p.normal, x);
	float area = dot(x, beside_x);
	vec3 slope = sign(area) * (dFdx(height) * beside_x + dFdy(height) * beside_y);
	vec3 leans = abs(area) * p.normal - slope;  // 0 where the surface is seen exactly from the side
	return dot(leans, leans) > 0.0 ? normalize(leans) : p.normal;
}
