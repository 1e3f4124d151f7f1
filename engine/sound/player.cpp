/*
 * Plays one clip at a time by putting a Voice into the mix and keeping hold of it while it sounds.
 * Volume, pitch and held state are written through to that voice, so changes reach a sound already
 * playing. The position is counted here from frame time, not asked of an output.
 */
#include "engine/sound/player.h"

#include "engine/sound/mix.h"
#include "engine/tree/tree.h"

Player::Player(std::string name, std::string bus) : Node(std::move(name)), bus_(std::move(bus)) {}

void Player::set_clip(ClipRef clip) {
	if (clip != clip_) stop();
	clip_ = std::move(clip);
}

void Player::set_volume(Db volume) {
	volume_ = volume;
	if (voice_) voice_->volume = volume;
}

void Player::set_pitch(Pitch pitch) {
	// The stored pitch is the clamped one, so 0 becomes 0.05 and the position keeps moving
	// forward.
	pitch_ = std::clamp(pitch, Pitch(0.05), Pitch(16));
	if (voice_) voice_->pitch = pitch_;
}

void Player::play() {
	stop();
	if (!clip_ || !in_tree()) return;
	const Bus* bus = Buses::find(bus_);
	voice_ = std::make_shared<Voice>(clip_, bus ? bus : &Buses::master(), volume_, pitch_);
	voice_->held = !running();
	fresh_ = true;
	Mix::add(voice_);
}

void Player::play(ClipRef clip, Db volume, Pitch pitch) {
	set_clip(std::move(clip));
	set_volume(volume);
	set_pitch(pitch);
	play();
}

void Player::stop() {
	if (voice_) voice_->cut = true;
	voice_.reset();
}

double Player::seconds() const { return voice_ ? voice_->at / clip_->rate : 0; }

void Player::frame(double delta) {
	// Its time begins with the next frame: even the shortest clip must reach the ear first.
	if (!voice_ || std::exchange(fresh_, false) || tree()->time_scale <= 0) return;
	// Sounds run in real time, however fast the game does.
	voice_->at += delta / tree()->time_scale * clip_->rate * pitch_.value;
	// With a loop from 100 to 300, a position of 350 becomes 100 + 250 mod 200 = 150, so even a
	// long frame lands inside.
	if (const auto& loop = clip_->loop) {
		double length = loop->to - loop->from;
		if (voice_->at >= loop->to) voice_->at = loop->from + floor_mod(voice_->at - loop->from, length);
	} else if (voice_->at >= static_cast<double>(clip_->samples.size())) {
		// Let go before the signal: a listener may call `play` at once, and its new voice must not
		// be the one reset. Unlike `stop`, this doesn't mark the voice as cut.
		voice_.reset();
		finished.emit();
	}
}

void Player::running_changed() {
	if (voice_) voice_->held = !running();
}
