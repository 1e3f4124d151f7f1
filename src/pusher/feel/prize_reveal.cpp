/*
 * Builds the display of a won prize once, hidden, and uses it again for each win. show() picks
 * coin or object, sets text and glow by what promoted() and line() answer for the count, then
 * replaces the last tween with one that scales and raises the whole node while the spindle turns
 * inside it. Rays and text hang beside the spindle, so they grow and rise with the prize but don't
 * share its spin.
 */
#include "src/pusher/feel/prize_reveal.h"

#include "engine/base/text.h"
#include "src/looks/coin_look.h"
#include "src/prizes/album_sets.h"
#include "src/prizes/prizes.h"
#include "src/prizes/things/things.h"
#include "src/pusher/feel/glow.h"
#include "src/pusher/rules/table.h"

namespace {

constexpr double COIN_LEAN = 72, THING_LEAN = 28;  // degrees toward the player
constexpr double SMALL = 0.2, LARGE = 3.2;
constexpr Vec3 FROM{0, 1, Table::BED_FRONT_Z + 0.9};
constexpr double RISE = 2.4;
constexpr int RAYS = 11;
constexpr double RAYS_TURN = 0.5;  // radians a second
constexpr double TURNS = -1.5 * TAU;
constexpr Color PROMOTED{1.0, 0.85, 0.35}, PLAIN{0.75, 1.0, 0.95}, LIGHT{1.0, 0.72, 0.25};

Sprite& add_rays(Spatial& under) {
	static const TextureRef dark = Glow::picture(64, [](double out, double) { return smoothstep(1, 0.3, out); });
	// RAYS has to be whole, so that the sine meets itself where the angle jumps from pi to -pi.
	// Halfway out, a beam is 0.5 strong and the dark between two beams 0.5 * 0.12 = 0.06.
	static const TextureRef picture = Glow::picture(256, [](double out, double angle) {
		const double beam = smoothstep(0.3, 0.8, 0.5 + 0.5 * std::sin(RAYS * angle));
		return out < 1 ? (1 - out) * (0.12 + 0.88 * beam) : 0;
	});
	// The pile is as golden as the light: it has to step back.
	Sprite& shade = under.make<Sprite>("Shade", dark, 2.6);
	shade.set_position({0, 0, -0.55});
	shade.tint = BLACK.with_alpha(0.95);
	shade.faces_camera = false;
	shade.priority = -1;
	shade.shadow = Drawn::NO_SHADOW;
	Sprite& rays = under.make<Sprite>("Rays", picture, 2.5);
	rays.set_position({0, 0, -0.5});
	rays.faces_camera = false;
	rays.blend = Material::ADD;
	rays.shadow = Drawn::NO_SHADOW;
	return rays;
}

Text3D& add_line(Spatial& under) {
	Text3D& line = under.make<Text3D>("Line", "", 84, 0.0022);
	line.set_position({0, -0.68, 0});
	line.faces_camera = true;
	line.depth_test = false;
	line.priority = 5;
	return line;
}

}  // namespace

// spindle_ must stay declared ahead of coin_ and thing_, whose initialisers already hang them in
// it.
PrizeReveal::PrizeReveal()
	: Spatial("PrizeReveal"), rays_(add_rays(*this)), spindle_(make<Spatial>("Spindle")),
	  coin_(spindle_.make<MeshNode>("Coin", CoinLook::mesh(), CoinLook::prize_material())),
	  thing_(spindle_.make<MeshNode>("Thing", nullptr, Things::material())), line_(add_line(*this)) {
	coin_.set_angles({radians(COIN_LEAN), 0, 0});
	for (MeshNode* shown : {&coin_, &thing_}) shown->shadow = Drawn::NO_SHADOW;
	set_visible(false);
}

void PrizeReveal::frame(double delta) {
	if (visible()) rays_.set_basis(rays_.transform().basis * turned(Vec3(0, 0, 1), RAYS_TURN * delta));
}

// A first win doesn't count as promoted, even where it lifts the finish; that keeps NEW apart from
// a better finish in line() and show().
bool PrizeReveal::promoted(int64_t count, bool is_new) {
	return !is_new && count > 0 && AlbumSets::finish_for(count) > AlbumSets::finish_for(count - 1);
}

std::string PrizeReveal::line(int64_t count, bool is_new) {
	if (count <= 0) return "";
	const std::string finish = AlbumSets::finish_name(AlbumSets::finish_for(count));
	if (is_new) return Text::filled("NEW. %s", finish);
	return promoted(count, is_new) ? finish + "!" : AlbumSets::progress_line(count);
}

void PrizeReveal::show(Id prize, int64_t count, bool is_new, const Basis& facing) {
	const int thing = Things::index_of(prize);
	coin_.set_visible(thing == Things::NONE);
	thing_.set_visible(thing != Things::NONE);
	if (thing != Things::NONE) {
		const ThingDef::Box& box = Things::def(thing)->box;
		// The longest side becomes THING_SIZE: a box 2.2 long gets 1.1 / 2.2 = 0.5. The floor of
		// 0.01 keeps an empty box from dividing by zero.
		const double scale = THING_SIZE / std::max({box.size.x, box.size.y, box.size.z, 0.01f});
		const Basis turn = turned({radians(THING_LEAN), 0, 0}) * Things::def(thing)->facing() * static_cast<float>(scale);
		thing_.set_mesh(Things::mesh(thing));
		// turn already holds the scale, so this offset brings the middle of the scaled box onto
		// the spindle's axis, and the thing spins on the spot.
		thing_.set_transform({turn, -(turn * (box.corner + box.size / 2.0f))});
	} else {
		coin_.set("prize", static_cast<double>(Prizes::prize_index(prize))).set("finish", static_cast<double>(AlbumSets::finish_for(count)));
	}

	const bool better = promoted(count, is_new);
	rays_.tint = LIGHT.with_alpha(better ? 0.9 : 0.55);
	line_.set_text(line(count, is_new));
	line_.set_style({.font = &Font::display(), .size = better ? 120.0 : 84.0, .color = better ? PROMOTED : PLAIN, .outline = 24,
	                 .outline_color = {0.08, 0.03, 0.02}});

	// Scale and height apart, since they don't end together.
	auto resize = [this, facing](double from, double to) {
		return [this, facing, from, to](double share) { set_basis(facing * static_cast<float>(lerp(from, to, share))); };
	};
	resize(SMALL, SMALL)(0);
	set_position(FROM);
	set_visible(true);
	// A tween still running from the last prize would go on moving this one and hide it early.
	if (moves_) moves_->stop();
	moves_ = tween();
	moves_->run(0.45, resize(SMALL, LARGE), Ease::BACK_OUT);
	moves_->together().to(*this, &Spatial::position, &Spatial::set_position, FROM + Vec3(0, RISE, 0), 0.6, Ease::QUAD_OUT);
	moves_->together().run(0.9, [this](double share) { spindle_.set_angles({0, lerp(TURNS, 0.0, share), 0}); }, Ease::CUBIC_OUT);
	// Down to 0.01 and not to 0, which would leave a basis without an inverse.
	moves_->wait(1.5).run(0.25, resize(LARGE, 0.01), Ease::BACK_IN).call([this] { set_visible(false); });
}
