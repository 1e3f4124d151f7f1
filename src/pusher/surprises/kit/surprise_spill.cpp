#include "src/pusher/surprises/kit/surprise_spill.h"

SurpriseSpill::SurpriseSpill(const Color& deep, const Color& thin, const Color& shine, double pool_alpha, double film_alpha)
	: Spatial("Spill"), pool_(sheet("Pool", deep, thin, shine, pool_alpha, 0.01)), film_(sheet("Film", deep, thin, shine, film_alpha, 0.01 + FILM_Y)) {
	Material& film = *film_.square.material();
	film.set("shine_amount", 0.8);
	film.depth_test = false;
	film.priority = 2;
}

SurpriseSpill::Sheet SurpriseSpill::sheet(const std::string& name, const Color& deep, const Color& thin, const Color& shine, double alpha, double y) {
	auto look = std::make_shared<Material>("surprises/spill");
	look->set("deep", deep).set("thin", thin).set("shine", shine).set("opacity", alpha);
	look->blend = Material::MIX;
	look->priority = 1;
	MeshNode& square = make<MeshNode>(name, Mesh::plane({1, 1}), look);
	square.shadow = Drawn::NO_SHADOW;
	return {square, y};
}

void SurpriseSpill::show_strip(double x, double floor_y, double back_z, double front_z, double width, double flow, double fade) {
	set_visible(fade > 0);
	const double length = std::max(front_z - back_z, 0.05) + REACH, across = width + SPREAD;
	for (const Sheet& sheet : {pool_, film_}) {
		sheet.square.set_transform({scaled(Basis(1.0f), Vec3(across, 1, length)), Vec3(x, floor_y + sheet.y, back_z + length / 2)});
		sheet.square.material()->set("flow", flow).set("strip_w", across).set("core_w", width).set("strip_len", length);
		sheet.square.set_opacity(fade);
	}
}
