/*
 * Shows a jewel and a halo at the pegs and answers the machine's signals with flashes, bells,
 * buzzes and a rising "+1". A hit or a payout raises a spot's flash, frame() lets it fade, and
 * paint() writes flash and lit state into the instances, from which glow() and has_halo() read
 * them back. Without a machine the pegs all stay lit and there is no sound.
 */
#include "src/pusher/looks/peg_lights.h"

#include "engine/base/clock.h"
#include "engine/canvas/text3d.h"
#include "src/common/haptics.h"
#include "src/common/settings.h"
#include "src/looks/kit.h"
#include "src/pusher/looks/pegs_look.h"
#include "src/pusher/sound/sfx.h"

namespace {

using P = PegWorks;

constexpr double LIT_ENERGY = 4, FLASH_ENERGY = 3, PAID_FLASH = 2;
const Color HIT(1.0, 0.92, 0.7), PLUS(1.0, 0.734, 0.384), PLUS_EDGE(0.1, 0.04, 0.0);

int count() { return static_cast<int>(P::spots().size()); }
Vec3 place_of(int spot) { return {P::spots()[spot].x, P::spots()[spot].y, P::FIELD_FRONT - 0.1}; }

// ---- sounds: small bells

struct Bell {
	double hz;
	std::vector<double> partials, gains;
	double seconds, decay, click;
};

// Adds up fading sine waves and a short burst of noise for the strike. The gains are divided by
// their sum, so the waves together stay within 1, and each further partial dies away faster. The
// noise comes on top and may go beyond 1; clip() cuts that off.
std::vector<double> ring(const Bell& bell, Random& dice) {
	constexpr double RATE = Sfx::RATE;
	constexpr int FADE = 128;
	std::vector<double> samples(static_cast<size_t>(bell.seconds * RATE));
	double all = 0;
	for (double gain : bell.gains) all += gain;
	for (size_t k = 0; k < bell.partials.size(); ++k) {
		const double turn = TAU * bell.hz * bell.partials[k] / RATE, fall = bell.decay * (1 + 0.6 * k) / RATE;
		for (size_t i = 0; i < samples.size(); ++i) samples[i] += bell.gains[k] / all * std::sin(turn * i) * std::exp(-fall * i);
	}
	for (size_t i = 0; i < samples.size(); ++i) samples[i] += bell.click * dice.real(-1, 1) * std::exp(-1400 * (i / RATE));
	// Counts from the end: j = 0 silences the last sample, and the volume rises backwards from
	// there, so the sound doesn't break off with a click. A bell must last at least FADE samples.
	for (size_t j = 0; j < FADE; ++j) samples[samples.size() - 1 - j] *= double(j) / FADE;
	return samples;
}

ClipRef clip(const std::vector<double>& samples) {
	std::vector<int16_t> made;
	for (double sample : samples) made.push_back(static_cast<int16_t>(clamped(sample, -1, 1) * 32000));
	return std::make_shared<Clip>(std::move(made), Sfx::RATE);
}

using Clips = std::map<std::string, ClipRef, std::less<>>;

// Made when the first field is built, and kept.
const Clips& clips() {
	static const Clips all = [] {
		Clips made;
		Random dice(29);
		for (auto [name, hz] : {std::pair("tink0", 3150.0), {"tink1", 3420.0}, {"tink2", 3700.0}})
			made[name] = clip(ring({hz, {1, 2.71, 5.18}, {1, 0.3, 0.1}, 0.11, 46, 0.35}, dice));
		made["bump"] = clip(ring({1250, {1, 2.3, 3.9}, {1, 0.3, 0.1}, 0.09, 60, 0.5}, dice));
		const std::vector<double> low = ring({1318.5, {1, 2, 3}, {1, 0.35, 0.12}, 0.5, 7, 0.1}, dice);
		const std::vector<double> high = ring({1975.5, {1, 2, 3}, {1, 0.35, 0.12}, 0.5, 7, 0.1}, dice);
		const size_t later = 2880;
		std::vector<double> chime(low.size() + later);
		// Both notes last half a second, so one index serves for both. The high one starts 2880
		// samples after the low one, and the chime is longer by as much.
		for (size_t i = 0; i < low.size(); ++i) {
			chime[i] += 0.6 * low[i];
			chime[i + later] += 0.6 * high[i];
		}
		made["ding"] = clip(chime);
		return made;
	}();
	return all;
}

}  // namespace

PegLights::PegLights(std::shared_ptr<PegWorks> machine)
	: Spatial("PegLights"), machine_(std::move(machine)), flash_(P::spots().size()) {}

void PegLights::enter() {
	Spatial::enter();
	static const MaterialRef jewel = std::make_shared<Material>("peg"), halo = [] {
		auto made = std::make_shared<Material>("halo");
		made->blend = Material::ADD;
		made->set("energy", 1.6);
		return made;
	}();
	static const Kit::Profile CAP = {{0.19, 0}, {0.19, 0.05}, {0.17, 0.08}, {0.13, 0.08}, {0.12, 0.06}, {0.08, 0.1}, {0, 0.12}};
	jewels_ = make<Instances>("Jewels", Kit::lathe_mesh(CAP, 20), jewel);
	halos_ = make<Instances>("Halos", Mesh::quad({2, 2}), halo);
	const Basis ahead = turned(Vec3(PI / 2, 0, 0));
	for (Instances* each : {jewels_.get(), halos_.get()}) {
		each->shadow = Drawn::NO_SHADOW;
		each->set_count(count());
	}
	for (int i = 0; i < count(); ++i) {
		// Bumpers keep an instance of size 0, so that an instance's index is always the spot's
		// number.
		const double size = P::spots()[i].bumper ? 0 : 1;
		jewels_->set_placement(i, {scaled(ahead, Vec3(size)), place_of(i)});
		halos_->set_color(i, PegWorksLook::LIT.with_alpha(0.9));
	}
	paint_all();
	if (!machine_) return;

	Settings::set_up_master_bus();
	for (Ref<Player>& player : players_) player = make<Player>();
	// Called only to have the sounds made now and not during the first hit.
	clips();
	machine_->on_hit.connect(*this, &PegLights::hit);
	machine_->on_paid.connect(*this, [this](int spot, Coin*) { paid(spot); });
	machine_->on_lit_changed.connect(*this, &PegLights::paint_all);
}

void PegLights::frame(double delta) {
	for (int i = 0; i < count(); ++i) {
		// Spots at rest cost nothing. One that fades out is painted a last time in the frame in
		// which it reaches 0.
		if (flash_[i] <= 0) continue;
		flash_[i] = std::max(0.0, flash_[i] - FADE * delta);
		paint(i);
	}
}

// ---- light

bool PegLights::is_lit(int spot) const {
	return !P::spots()[spot].bumper && (!machine_ || std::ranges::count(machine_->lit, spot) > 0);
}
double PegLights::glow(int spot) const { return jewels_->data(spot).x; }
bool PegLights::has_halo(int spot) const { return halos_->placement(spot).basis[0].x > 0; }

void PegLights::paint(int spot) {
	const bool lit = is_lit(spot);
	jewels_->set_color(spot, lit ? PegWorksLook::LIT : HIT);
	// A lit peg with half a flash gets 4 + 3 * 0.5 = 5.5, an unlit one 1.5.
	jewels_->set_data(spot, {(lit ? LIT_ENERGY : 0) + FLASH_ENERGY * flash_[spot], 0, 0, 0});
	halos_->set_placement(spot, {scaled(Basis(1), Vec3(lit ? 0.9 : 0)), place_of(spot) - Vec3(0, 0, 0.04)});
}

void PegLights::paint_all() {
	for (int i = 0; i < count(); ++i) paint(i);
}

// ---- what happens in the field

void PegLights::hit(int spot, Coin& coin, double speed) {
	if (!P::spots()[spot].bumper) {
		// A speed of 4.5 gives half a flash, 9 or more a full one. A weak hit never dims a
		// stronger flash that is still fading.
		flash_[spot] = std::max(flash_[spot], clamped(speed / 9, 0.15, 1));
		paint(spot);
	}
	if (speed < 1) return;
	const int64_t now = Clock::msec();
	const auto [last, first] = heard_.try_emplace({coin.object_id(), spot}, NEVER);
	// The time is stored even when no sound follows, so a coin that keeps rattling against one peg
	// stays silent until it has left it alone for SAME_PEG_GAP.
	const bool again = now - std::exchange(last->second, now) < SAME_PEG_GAP;
	// Bounds the memory; the price is that a coin may ring the same peg again early. It has to
	// follow the use of `last`, which clearing invalidates.
	if (heard_.size() > MOST_HEARD) heard_.clear();
	if (!again && now - last_sound_ >= SOUND_GAP) {
		last_sound_ = now;
		ring(spot, speed);
	}
	if (now - last_buzz_ >= BUZZ_GAP && speed > 2) {
		last_buzz_ = now;
		Haptics::play("tap");
	}
}

// Lower rows ring deeper.
void PegLights::ring(int spot, double speed) {
	const std::string name = P::spots()[spot].bumper ? "bump" : "tink" + std::to_string(rng_.whole(0, 2));
	// Row 0 rings at 1.18 and row 4 at 0.9, each varied by up to 4 percent.
	const double pitch = (1.18 - 0.07 * P::spots()[spot].row) * rng_.real(0.96, 1.04);
	play(name, to_db(clamped(speed / 12, 0.12, 0.85)) - Db(15), Pitch(pitch));
}

void PegLights::paid(int spot) {
	// Above the 1 that a hit can reach, so hits that follow at once don't change it.
	flash_[spot] = PAID_FLASH;
	paint(spot);
	pop(spot);
	play("ding", Db(-9), Pitch(1));
	Haptics::play("win");
}

void PegLights::pop(int spot) {
	Text3D& plus = make<Text3D>("Plus", "+1", 64, 0.009);
	plus.set_style({.size = 64, .color = PLUS, .outline = 12, .outline_color = PLUS_EDGE});
	plus.set_position(place_of(spot) + Vec3(0, 0.3, 0.3));
	plus.faces_camera = true;
	plus.depth_test = false;
	// Rises for 0.8 seconds while a fade sets in after 0.25; the label then frees itself.
	plus.tween()->to(plus, &Text3D::position, &Text3D::set_position, plus.position() + Vec3(0, 0.9, 0), 0.8)
		.together().delayed(0.25).to(plus, &Text3D::opacity, &Text3D::set_opacity, 0, 0.8)
		.call([&plus] { plus.free(); });
}

void PegLights::play(std::string_view name, Db volume, Pitch pitch) {
	// The name has to be a key of clips(), as the result is dereferenced. Players exist because
	// enter() makes them before it connects the signals that lead here. They take turns, so a new
	// sound goes to the one started longest ago.
	players_[next_player_]->play(clips().find(name)->second, volume, pitch);
	next_player_ = (next_player_ + 1) % VOICES;
}
