#include "src/dig/sound/dig_sfx.h"

#include "engine/base/clock.h"
#include "src/common/settings.h"

using Dig = DigData;

static constexpr double HEARD_TILES = 18, HEARD_DB = 1.1;    // creatures and rocks, and what a tile takes of them
static constexpr double LIQUID_DB = -8, LIQUID_FALL = 2;     // water and lava
static constexpr double HUM_FLOOR = 0.05, HUM_ASK = 0.25;    // seconds between two looks for hollows

DigSfx::DigSfx()
	: ClipPlayer(sounds()), drill(make<Loop>(*this, drill_clip(), Db(-7), 6)), thrust(make<Loop>(*this, thrust_clip(), Db(-9), 5)) {}

// ---- Engines

DigSfx::Loop::Loop(const ClipPlayer& owner, ClipRef clip, Db top, double swing) : owner_(owner), top_(top), swing_(swing) { set_clip(std::move(clip)); }

void DigSfx::Loop::frame(double delta) {
	Player::frame(delta);
	const double wanted = owner_.enabled && Settings::sound() ? goal : 0;
	level_ += clamped(wanted - level_, -swing_ * delta, swing_ * delta);
	if (level_ <= 0.001) return stop();
	set_volume(top_ + to_db(level_));
	if (!playing()) Player::play();
}

// ---- Where and how often

// Who asks too early isn't heard, whoever asked before.
void DigSfx::play_every(double seconds, const std::string& clip, Pitch pitch, Db volume) {
	const int64_t now = Clock::msec();
	const auto last = held_back_.find(clip);
	if (last != held_back_.end() && now - last->second < static_cast<int64_t>(seconds * 1000)) return;
	held_back_[clip] = now;
	play(clip, pitch, volume);
}

void DigSfx::hear(const Vec2& at, double gap, const std::string& clip, Pitch pitch) {
	const double tiles = glm::distance(at, game_->pos);
	if (tiles <= HEARD_TILES) play_every(gap, clip, pitch, Db(-HEARD_DB * tiles));
}

void DigSfx::pour(const Vec2i& tile, double gap, const std::string& clip) {
	const double tiles = glm::distance(Vec2(tile) + 0.5f, game_->pos);
	if (tiles <= LIQUID_TILES) play_every(gap, clip, spread(), Db(LIQUID_DB - LIQUID_FALL * tiles));
}

Pitch DigSfx::spread() { return Pitch(dice_.real(0.92, 1.08)); }

// ---- Hollows

void DigSfx::hum(double level) {
	level = std::min(level, 1.0);
	if (level >= HUM_FLOOR) play_every(2.2 - level, "hollow_hum", Pitch(1), Db(-24 + 21 * level));
}

void DigSfx::creak(double left, double total) {
	const double share = clamped(left / std::max(total, 0.01), 0, 1);
	play_every(0.175 + 0.625 * share, "roof_creak", Pitch(1.45 - 0.65 * share));
}

// ---- What the game tells

void DigSfx::attach(DigMine& game) {
	game_ = game;
	hear_ground(game);
	hear_hollows(game);
	hear_creatures(game);
	hear_rig(game);
	hear_yard(game);
}

template <class... Args>
void DigSfx::on(Signal<Args...>& signal, const char* clip) {
	signal.connect(*this, [this, clip] { play(clip); });
}

void DigSfx::hear_ground(DigMine& game) {
	game.dug.connect(*this, [this](int, int, int, int layer) { play(break_clip(layer), spread(), Db(-6)); });
	game.gas_released.connect(*this, [this] { play("gas_hiss", spread()); });
	game.gas_lit.connect(*this, [this](int, const Vec2&, double size) { play("whoomph", Pitch(clamped(1.3 - 0.05 * size, 0.7, 1.2))); });
	game.water_reached.connect(*this, [this](int c, int r) { pour({c, r}, 0.5, "water_pour"); });
	game.lava_reached.connect(*this, [this](int c, int r) { pour({c, r}, 0.8, "lava_creep"); });
	on(game.quake_warned, "quake_warn");
	game.quake_struck.connect(*this, [this](double strength) { play("quake_fall", Pitch(clamped(1.2 - 0.1 * strength, 0.7, 1.2))); });
	game.trap_armed.connect(*this, [this] { play("timber_creak", spread()); });
	on(game.trap_sprung, "timber_fall");
	on(game.cache_opened, "cache");
	game.cache_gave.connect(*this, [this](std::string_view, int count) { play_every(0.1, "cache_gave", Pitch(clamped(0.9 + 0.08 * count, 0.9, 1.4))); });
	game.plug_pulled.connect(*this, [this] {
		play("plug_rush");
		play("plug");
	});
}

void DigSfx::hear_hollows(DigMine& game) {
	every(HUM_ASK, [this] {
		if (game_ && game_->running() && game_->has_ticks()) hum(game_->hollow_hum());
	});
	on(game.hollow_breached, "breach");
	game.hollow_creaked.connect(*this, [this](int i, double left) { creak(left, game_->roof_time(i)); });
	game.hollow_fell.connect(*this, [this](int, bool hit) {
		if (hit) play("roof_fall");
		else if (game_->on_trip && game_->underground() && game_->working()) play("roof_fall", Pitch(0.85), Db(-6));
	});
}

void DigSfx::hear_creatures(DigMine& game) {
	game.creature_spawned.connect(*this, [this](int, int kind, const Vec2& at) {
		if (kind == Dig::BURROWER) hear(at, 0.5, "burrow_rumble");
	});
	game.creature_moved.connect(*this, [this](int i, const Vec2& at, int, int mood) { creature_moved(i, at, mood); });
	game.creature_hit.connect(*this, [this](int kind) {
		constexpr const char* HITS[] = {"drifter_hit", "burrower_hit", "dimmer_hit"};
		static_assert(std::size(HITS) == Dig::CREATURE_KINDS);
		play(HITS[std::clamp(kind, 0, Dig::CREATURE_KINDS - 1)]);
	});
	game.creature_fled.connect(*this, [this](int, int kind) { play("creature_flee", Pitch(1.25 - 0.15 * kind)); });
	game.burrow_dug.connect(*this, [this](int c, int r) { hear(Vec2(c, r) + 0.5f, 0.25, "burrow_dig", spread()); });
	game.lamp_eaten.connect(*this, &DigSfx::lamp);
}

void DigSfx::creature_moved(int i, const Vec2& at, int mood) {
	struct Voice {
		int kind, mood;
		const char* clip;
		double gap, pitch;
	};
	constexpr Voice VOICES[] = {
		{Dig::DRIFTER, Dig::HUNTING, "drifter_turn", 1.2, 1},
		{Dig::DRIFTER, Dig::DRIFTING, "drifter_hum", 2.5, 1},
		{Dig::BURROWER, Dig::BURROWING, "burrow_rumble", 0.9, 1},
		{Dig::BURROWER, Dig::HUNTING, "burrow_rumble", 0.9, 1.25},
		{Dig::DIMMER, Dig::HUNTING, "dimmer_whisper", 1.5, 1},
	};
	for (const Voice& voice : VOICES)
		if (voice.kind == game_->beasts[i].kind && voice.mood == mood) hear(at, voice.gap, voice.clip, Pitch(voice.pitch));
}

void DigSfx::lamp(double eaten) {
	if (eaten > 0) play_every(0.7, "lamp_drain", Pitch(clamped(1.2 - 0.4 * eaten, 0.7, 1.2)));
	else if (lamp_eaten_) play("lamp_back");
	lamp_eaten_ = enabled && eaten > 0;
}

void DigSfx::hear_rig(DigMine& game) {
	game.submerged.connect(*this, [this](bool under) {
		if (under) play("submerge");
	});
	game.strain.connect(*this, [this](DigMine::Hurt cause) {
		if (cause == DigMine::Hurt::HEAT) play_every(0.35, "heat_tick");
		else play_every(2.5, "pressure_groan");
	});
	on(game.close_shave, "shave");
	on(game.item_used, "item");
	on(game.beacon_set, "beacon_set");
	on(game.beacon_used, "beacon_ride");
	on(game.towed, "tow");
	game.honked.connect(*this, [this](int horn) { play("horn" + std::to_string(std::clamp<int>(horn, 0, Dig::HORNS.size() - 1))); });
}

void DigSfx::hear_yard(DigMine& game) {
	on(game.flawless_picked, "flawless");
	on(game.geode_picked, "geode_pick");
	on(game.geode_opened, "geode_crack");
	on(game.job_done, "job_done");
	on(game.set_whole, "set_whole");
	on(game.traded, "trade");
	on(game.mark_bought, "mark");
}
