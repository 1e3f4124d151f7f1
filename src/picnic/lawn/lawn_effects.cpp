/*
 * Turns events of the game into short-lived effects and lets them run out. happen() finds the
 * answer to an event by its name and fills the lists, kicks and shakes; step() then moves and ages
 * them, and finds hits by comparing the bugs' health with the step before. Whoever draws reads the
 * public lists and asks since_kick(), flash() and quake(). The game is only read here.
 */
#include "src/picnic/lawn/lawn_effects.h"

#include "src/picnic/lawn/picnic_art.h"

#include <functional>
#include <unordered_map>

static const Color DUST = Color::hex(0xe9d9b0), ICING = Color::hex(0xf7a8c4);
static constexpr double RUSH = 5;  // cells a second

// ---- What happens

// Praise for a wave stands so far above the cake; where a gift is offered, higher up, since the hamper hides the lawn's foot.
static Vec2 praise_at(double above, const PicnicGame::Event& event, const PicnicGame& game) {
	// y grows downwards, so subtracting lifts the text: 1.7 cells for a perfect wave, 6.7 while a
	// gift is on offer.
	return event.at - Vec2(0, above + (game.gift.empty() ? 0 : 5));
}

void LawnEffects::happen(const PicnicGame::Event& event, const PicnicGame& game) {
	using Event = PicnicGame::Event;
	using Answer = std::function<void(LawnEffects&, const Event&, const PicnicGame&)>;
	static const Answer ACTS = [](LawnEffects& e, const Event& event, auto&) { e.kick(event.at); };
	static const Answer BUILT = [](LawnEffects& e, const Event& event, auto&) { e.built(event); };
	// Built once and shared by all instances, which works because the answers capture nothing and
	// get their LawnEffects as an argument.
	static const std::unordered_map<Id, Answer> ANSWERS = {
		{"build", BUILT},
		{"upgrade", BUILT},
		{"pepper", ACTS},
		{"soda", ACTS},
		{"mustard", [](LawnEffects& e, const Event& event, auto&) {
			e.kick(event.at);
			e.streams.push_back({event.at, event.to, 0.12});
		}},
		{"swat", [](LawnEffects& e, const Event& event, const PicnicGame& game) { e.slapped(event, game); }},
		{"fizz", [](LawnEffects& e, const Event& event, auto&) { e.splashed(event); }},
		{"squash", [](LawnEffects& e, const Event& event, const PicnicGame& game) { e.squashed(event, game); }},
		{"stomp", [](LawnEffects& e, const Event& event, auto&) { e.stomped(event); }},
		{"perfect", [](LawnEffects& e, const Event& event, const PicnicGame& game) {
			std::string text = "NOT A CRUMB LOST  +" + std::to_string(PicnicGame::perfect_bonus(event.streak));
			e.words.push_back({praise_at(1.7, event, game), text, 1.8, Color::hex(0xff8ab5)});
		}},
		{"gift", [](LawnEffects& e, const Event& event, auto&) { e.burst(event.at - Vec2(0, 1), 24, 3.4, PicnicArt::GOLD); }},
		{"bite", [](LawnEffects& e, const Event& event, auto&) {
			e.cake_shake = 0.35;
			e.burst(event.at, 12, 2.2, ICING);
		}},
		{"over", [](LawnEffects& e, const Event& event, auto&) {
			e.burst(event.at, 36, 4.5, ICING);
			e.shake(0.6, 0.2);
		}},
		{"clear", [](LawnEffects& e, const Event& event, const PicnicGame& game) {
			e.words.push_back({praise_at(1, event, game), "+" + std::to_string(PicnicGame::wave_bonus(game.cleared)), 1.4, PicnicArt::GOLD});
		}},
	};
	// An event without an answer leaves no trace, so the game may report more than is shown here.
	if (auto answer = ANSWERS.find(event.n); answer != ANSWERS.end()) answer->second(*this, event, game);
}

void LawnEffects::built(const PicnicGame::Event& event) {
	kick(event.at);
	burst(event.at, 8, 1.6, PicnicArt::GOLD);
}

void LawnEffects::slapped(const PicnicGame::Event& event, const PicnicGame& game) {
	slaps.push_back({event.at, SLAP_LIFE, random_.real(-0.3, 0.3)});
	ring(event.at, 1.15, 0.32, WHITE.with_alpha(0.95));
	ring(event.at, 0.6, 0.2, {1, 0.82, 0.82, 0.9});
	burst(event.at, 14, 3.2, DUST);
	mark(event.at, 0.5, 1.6);
	shake(0.22, 0.07);
	// Nobody says whose slap it was.
	static const Id SWATTER("swatter");
	// Each swatter that reaches the spot is kicked, so two that both cover it both move. The 0.01
	// allows for rounding at the very rim of the reach.
	for (const PicnicGame::Tower& tower : game.towers) {
		Vec2 at = PicnicGame::centre(tower.cell);
		if (tower.kind == SWATTER && glm::distance(at, event.at) <= game.reach_of(tower) + 0.01) kick(at);
	}
}

void LawnEffects::splashed(const PicnicGame::Event& event) {
	ring(event.at, event.r, 0.35, {0.75, 0.93, 1, 0.9});
	burst(event.at, 10, 2.4, {0.85, 0.96, 1});
}

void LawnEffects::squashed(const PicnicGame::Event& event, const PicnicGame& game) {
	static const Id BOUNTY("bounty");
	burst(event.at, 9, 2, Color::hex(0x9bd13b));
	double r = 0.16 + 0.1 * random_.real();
	splats.push_back({event.at, 5, r, random_.real(0, TAU)});
	// Put together from the kind's crumbs and the bounty perk, not read from the event. event.kind
	// must be one that bug_kind() knows.
	int crumbs = PicnicGame::bug_kind(event.kind)->crumbs + game.perk(BOUNTY);
	words.push_back({event.at, "+" + std::to_string(crumbs), 0.8, PicnicArt::GOLD});
}

void LawnEffects::stomped(const PicnicGame::Event& event) {
	constexpr double REACH = PicnicGame::STOMP_REACH;
	// Keeps the longer time: a bite's 0.35 seconds aren't cut down to 0.12 by a stomp.
	cake_shake = std::max(cake_shake, 0.12);
	stamps.push_back({event.at, 0.75, 0.75});
	ring(event.at, 1.5 * REACH, 0.4, WHITE.with_alpha(0.95));
	ring(event.at, REACH, 0.25, {1, 0.85, 0.7, 0.95});
	burst(event.at, 22, 3.6, DUST);
	mark(event.at, 0.9 * REACH, PRINT_LIFE);
	shake(0.34, 0.16);
	glare = 1;
}

void LawnEffects::kick(const Vec2& at) {
	Vec2i cell(glm::floor(at));
	// A cell keeps one kick at most. since_kick() takes the first match, so an older entry left in
	// front would hide the new one.
	std::erase_if(kicks_, [&](const Kick& kick) { return kick.cell == cell; });
	kicks_.push_back({cell, 0});
}

void LawnEffects::burst(const Vec2& at, int count, double push, const Color& color) {
	for (int i = 0; i < count; ++i) {
		// Speeds spread from 0.4 to 1 times the push fill the burst, where a single speed would
		// give a bare ring.
		double angle = random_.real(0, TAU), speed = random_.real(0.4, 1) * push;
		particles.push_back({at, Vec2(std::cos(angle), std::sin(angle)) * speed, random_.real(0.25, 0.5), color});
	}
}

// A weaker one is lost in one that still runs.
void LawnEffects::shake(double seconds, double push) {
	// With 0.3 of 0.6 seconds left, a push of 0.2 counts as 0.1: a slap's 0.07 is then dropped,
	// while a stomp's 0.16 takes over.
	if (quake_.left > 0 && push < quake_.push * quake_.left / quake_.whole) return;
	quake_ = {seconds, seconds, push};
}

// ---- What time does to it

void LawnEffects::step(double delta, const PicnicGame& game) {
	for (Particle& particle : particles) {
		particle.at += particle.v * delta;
		// Drag in one plain step: a delta of 0.02 keeps 94 percent of the speed. The delta has to
		// stay below a third of a second, or the factor turns negative and the particle flies
		// back.
		particle.v = particle.v * (1 - 3 * delta);
	}
	for (Words& text : words) text.at.y -= static_cast<float>(0.5 * delta);
	auto age = [delta](auto&... lists) {
		auto one = [delta](auto& list) {
			for (auto& each : list) each.life -= delta;
			std::erase_if(list, [](const auto& each) { return each.life <= 0; });
		};
		(one(lists), ...);
	};
	// A new list with a `life` has to be named here, or its entries never go. Kicks count upwards
	// instead and are handled below.
	age(particles, words, streams, rings, splats, stamps, slaps, marks);
	for (Kick& kick : kicks_) kick.since += delta;
	std::erase_if(kicks_, [](const Kick& kick) { return kick.since > KICK_LIFE; });
	cake_shake = std::max(0.0, cake_shake - delta);
	quake_.left = std::max(0.0, quake_.left - delta);
	glare = std::max(0.0, glare - 7 * delta);
	run_late(delta, game);
	watch_health(delta, game);
}

// The game forgets them as it ends.
void LawnEffects::run_late(double delta, const PicnicGame& game) {
	if (game.state != PicnicGame::OVER) {
		// Copied anew at each step until the end, so that the last copy still holds the bugs when
		// the game's own list is gone. From then on only this copy moves.
		late = game.bugs;
		return;
	}
	for (PicnicGame::Bug& bug : late) bug.d += RUSH * delta;
	std::erase_if(late, [](const PicnicGame::Bug& bug) { return bug.d >= PicnicGame::trail_length(); });
}

// Both lists are in the order in which the bugs came.
void LawnEffects::watch_health(double delta, const PicnicGame& game) {
	std::vector<Health> now;
	auto before = health_.begin();
	// Walks both lists side by side, and `before` never goes back: entries of bugs that are gone
	// are passed over. A bug out of the order of ids could miss its entry and lose its flash.
	for (const PicnicGame::Bug& bug : game.bugs) {
		while (before != health_.end() && before->bug < bug.id) ++before;
		double flash = 0;
		// A bug seen for the first time has no entry and starts without a flash. A loss of more
		// than 0.01 sets it to 1, which fades within a sixth of a second.
		if (before != health_.end() && before->bug == bug.id)
			flash = bug.hp < before->hp - 0.01 ? 1 : std::max(0.0, before->flash - 6 * delta);
		now.push_back({bug.id, bug.hp, flash});
	}
	health_ = std::move(now);
}

// ---- What one sees of it

double LawnEffects::since_kick(const Vec2i& cell) const {
	auto at = std::ranges::find(kicks_, cell, &Kick::cell);
	// 1 is longer than KICK_LIFE, so a forgotten kick and one that never was both read as rest.
	return at == kicks_.end() ? 1 : at->since;
}

double LawnEffects::flash(int64_t bug) const {
	// A binary search, which relies on watch_health() storing the entries by rising id.
	auto at = std::ranges::lower_bound(health_, bug, {}, &Health::bug);
	return at == health_.end() || at->bug != bug ? 0 : at->flash;
}

double LawnEffects::quake() const {
	// `whole` starts at 1, so this division holds before the first shake too. Squaring lets the
	// shake die away softly: at half time a push of 0.2 is down to 0.05.
	double strength = quake_.left / quake_.whole;
	return quake_.push * strength * strength;
}
