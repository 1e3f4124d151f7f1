#include "src/pusher/sound/sfx.h"

#include "src/common/settings.h"
#include "src/pusher/sound/pusher_clips.h"

namespace {

constexpr Db ROOM{-39}, CLINK{-14}, DUCKED{-21};
constexpr double DUCK = 0.2;  // seconds
constexpr double SOFT_BELOW = 4, RING_BELOW = 10, LOUDEST = 13;  // units a second
constexpr int VARIANTS = 4, DROPS = 3;

std::string numbered(const char* clip, int64_t number) { return clip + std::to_string(number); }

}  // namespace

// ---- Getting ready

std::shared_ptr<const Sfx::Clips>& Sfx::kept() {
	static std::shared_ptr<const Clips> clips;
	return clips;
}

void Sfx::enter() {
	Settings::set_up_master_bus();
	voices_.make(*this, FX_VOICES);
	for (int i = 0; i < CLINK_VOICES; ++i) clinks_.emplace_back(make<Player>("Clink"));
	room_ = make<Player>("Room");
	clips_ = kept();
	if (!clips_) make_clips();
}

void Sfx::make_clips() {
	stop_making_ = std::make_shared<std::atomic<bool>>(false);
	making_ = Workers::start("pusher sounds", [me = Ref<Sfx>(*this), stop = stop_making_] {
		auto made = std::make_shared<const Clips>(PusherClips::make(*stop));
		if (!made->empty())
			on_main([me, made] {
				kept() = made;
				if (me) me->clips_ = made;
			});
	});
}

void Sfx::leave() {
	if (stop_making_) *stop_making_ = true;
	making_.wait();
}

void Sfx::set_silent(bool silent) {
	silent_ = silent;
	if (!silent) return;
	voices_.stop();
	for (const Ref<Player>& player : clinks_) player->stop();
	if (room_) room_->stop();
	queue_.clear();
}

void Sfx::frame(double delta) {
	since_clink_ += delta;
	since_lose_ += delta;
	since_boing_ += delta;
	duck_ = std::max(0.0, duck_ - delta);
	if (!clips_) return;
	follow_room();
	for (Later& later : queue_) later.left -= delta;
	for (size_t i = 0; i < queue_.size();) {
		if (queue_[i].left > 0) {
			++i;
			continue;
		}
		const Later due = queue_[i];
		queue_.erase(queue_.begin() + static_cast<long>(i));
		play(due.clip, due.volume, due.pitch, due.prio);
	}
}

void Sfx::follow_room() {
	const bool heard = !silent_ && Settings::sound();
	if (heard == room_->playing()) return;
	if (heard) room_->play(clips_->at("room"), ROOM);
	else room_->stop();
}

void Sfx::play(const std::string& clip, Db volume, Pitch pitch, Voices::Prio prio) {
	if (deaf()) return;
	played(clip, volume, pitch);
	voices_.play(clips_->at(clip), volume, pitch, prio);
}

void Sfx::play_in(double seconds, const std::string& clip, Db volume, Pitch pitch, Voices::Prio prio) {
	if (!deaf()) queue_.push_back({seconds, clip, volume, pitch, prio});
}

// ---- Coins

void Sfx::clink(double speed) {
	if (deaf() || since_clink_ < MIN_GAP) return;
	since_clink_ = 0;
	const char* tier = speed < SOFT_BELOW ? "soft" : speed < RING_BELOW ? "ring" : "hard";
	const std::string clip = numbered(tier, rng_.whole(0, VARIANTS - 1));
	const Db volume = to_db(clamped(speed / LOUDEST, 0.08, 1)) + (duck_ > 0 ? DUCKED : CLINK);
	const Pitch pitch = about(0.9, 1.12);
	played(clip, volume, pitch);
	clinks_[next_clink_]->play(clips_->at(clip), volume, pitch);
	next_clink_ = (next_clink_ + 1) % clinks_.size();
}

void Sfx::drop() {
	const int64_t variant = rng_.whole(0, DROPS - 1);
	const Db volume(rng_.real(-19, -15));
	play(numbered("drop", variant), volume, about(0.82, 1.25), Voices::AMBIENT);
}

void Sfx::special_drop() {
	play("chime", Db(-14), Pitch(2));
	play_in(0.07, "chime", Db(-15), Pitch::semitones(19));
}

void Sfx::collect(int streak, CoinFacts::Kind kind) {
	const int step = std::clamp<int>(streak, 0, std::size(SCALE) - 1);
	const Pitch pitch = Pitch::semitones(SCALE[step]);
	const Db softer(-0.5 * step);  // high notes come in crowds, and pierce
	play("chime", Db(-8) + softer, pitch);
	if (kind != CoinFacts::GOLD && kind != CoinFacts::SHARD) {
		play_in(0.05, "chime", Db(-11) + softer, pitch * Pitch(1.5));
		play_in(0.11, "chime", Db(-12) + softer, pitch * Pitch(2));
	}
	if (!deaf()) duck_ = DUCK;
}

void Sfx::lose() {
	if (deaf() || since_lose_ < LOSE_GAP) return;
	since_lose_ = 0;
	play("lose", Db(-14), about(0.92, 1.05));
}

void Sfx::thud() { play("lose", Db(-9), about(1.5, 1.7)); }
void Sfx::lodestone() { play("hum", Db(-9), about(0.96, 1.04)); }
void Sfx::pop() { play("pop", Db(-6), about(0.92, 1.08)); }
void Sfx::clunk() { play("clunk", Db(-10), about(0.94, 1.06)); }

void Sfx::split() {
	play("crack", Db(-8), about(0.95, 1.05));
	for (int i = 0; i < 3; ++i) play_in(0.07 + 0.06 * i, numbered("soft", i), Db(-17), Pitch(1.35 + 0.12 * i), Voices::AMBIENT);
}

// ---- The machine

void Sfx::boing(double strength) {
	if (since_boing_ < BOING_GAP) return;
	since_boing_ = 0;
	play("boing", Db(-17 + 8 * clamped(strength, 0, 1)), about(0.9, 1.15), Voices::AMBIENT);
}

void Sfx::rain() {
	play("rise", Db(-14), Pitch(1.6));
	for (int i = 0; i < 8; ++i) play_in(0.07 * i, numbered("drop", i % DROPS), Db(-15), about(1.2, 1.6), Voices::AMBIENT);
	for (double at = 0.12; int semitones : {19, 24, 21, 26}) {
		play_in(at, "chime", Db(-17), Pitch::semitones(semitones));
		at += 0.13;
	}
}

void Sfx::tip() {
	play("clunk", Db(-8), Pitch(0.8));
	for (int i = 0; i < 6; ++i) play_in(0.12 + 0.05 * i, numbered("drop", i % DROPS), Db(-14), about(0.8, 1.0), Voices::AMBIENT);
}

void Sfx::jolt() {
	play("zap", Db(-8), about(0.95, 1.05));
	play("lose", Db(-4), Pitch(0.6));
}

// ---- The run

void Sfx::combo(int multiplier) {
	constexpr int CLIMB[] = {0, 0, 7, 12, 16, 19};  // semitones
	const int up = CLIMB[std::clamp(multiplier, 0, 5)];
	play("chime", Db(-12), Pitch::semitones(12 + up));
	play_in(0.05, "chime", Db(-15), Pitch::semitones(19 + up));
}

void Sfx::lucky() { play("jackpot", Db(-9), Pitch(1), Voices::MOMENT); }

void Sfx::rush(bool active) {
	if (active) play("swell", Db(-8), Pitch(1), Voices::MOMENT);
	else play("fall", Db(-9), Pitch(0.9));
}

void Sfx::frenzy(bool active) { play(active ? "rise" : "fall", Db(-9)); }
void Sfx::cleared() { play("fanfare", Db(-8), Pitch(1), Voices::MOMENT); }

void Sfx::upgrade() {
	play_in(0, "chime", Db(-11), Pitch::semitones(7), Voices::MOMENT);
	play_in(0.08, "chime", Db(-11), Pitch::semitones(14), Voices::MOMENT);
}

void Sfx::new_best() { play("best", Db(-8), Pitch(1), Voices::MOMENT); }
void Sfx::run_over() { play("over", Db(-8), Pitch(1), Voices::MOMENT); }
void Sfx::alarm() { play("alarm", Db(-8), Pitch(1), Voices::MOMENT); }
