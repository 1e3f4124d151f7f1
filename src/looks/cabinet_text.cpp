#include "src/looks/cabinet_text.h"

void CabinetText::print(Node& on, const std::string& text, double height, double width, const Color& color, const Transform& at) {
	constexpr double PIXELS = 64;
	Text3D& label = on.make<Text3D>("Label", text, PIXELS, height / PIXELS);
	label.set_style({.size = PIXELS, .color = color});
	label.set_flow({.line_spacing = -18});
	label.set_transform(at);
	label.shadow = Drawn::NO_SHADOW;
	label.units_per_pixel *= std::min(1.0, width / label.extent().x);
}

MeshNode& CabinetText::raise(Node& on, const std::string& text, double height, double width, double depth, const MaterialRef& material,
                             const Vec3& at) {
	MeshNode& letters = Parts::letters(on, text, height, depth, material, at);
	Vec3 low, high;
	letters.mesh()->bounds(low, high);
	const double fit = std::min(1.0, width / (high.x - low.x));
	letters.set_basis(scaled(Basis(1), Vec3(fit, fit, 1)));
	return letters;
}
