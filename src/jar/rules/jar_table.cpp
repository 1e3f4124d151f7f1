#include "src/jar/rules/jar_table.h"

#include "engine/base/hash.h"
#include "engine/tree/tree.h"
#include "src/jar/rules/jar_ladder.h"

#include <numeric>

static constexpr double WALLS_TOP = -4000;
static constexpr int64_t LONG_AGO = -1000;  // ticks

static bool meet(const JarToken& a, const JarToken& b) {
	const Vec2 at = a.position(), other = b.position();
	const double dx = double(at.x) - other.x, dy = double(at.y) - other.y, reach = a.radius + b.radius + JarTable::TOUCH;
	return dx * dx + dy * dy <= reach * reach;
}

JarTable::~JarTable() { expire(); }

// ---- A new game

void JarTable::enter() {
	if (!walls_) setup(height);
}

void JarTable::setup(double new_height) {
	height = new_height;
	reset();
}

void JarTable::reset() {
	for (const auto& token : tokens_) leave_jar(*token);
	tokens_.clear();
	build_world();
	score = drops = merges = units_in = units_out = chain = best_chain = rattles_used = ticks = 0;
	cooldown = warn = rattle_wait_ = line_rest_ = slump_ = 0;
	biggest = -1;
	over = full = ended_ = rattle_asked_ = false;
	rattles = RATTLES_START;
	last_merge_ = LONG_AGO;
	tell_danger(0);
	held = draw_hand();
	next = draw_hand();
	rattles_changed(rattles);
	changed();
}

// A solver remembers what was in it; only a new one makes equal games equal.
void JarTable::build_world() {
	walls_.reset();
	if (world_) world_->free_now();
	world_ = make<World2D>();
	walls_ = std::make_unique<Body2D>(*world_, Body2D::STILL);
	const double bottom = height + WALL, tall = bottom - WALLS_TOP;
	walls_->add_box({WALL, tall}, {-WALL / 2, bottom - tall / 2});
	walls_->add_box({WALL, tall}, {W + WALL / 2, bottom - tall / 2});
	walls_->add_box({W + 2 * WALL, WALL}, {W / 2, height + WALL / 2});
	walls_->set_surface(0.3, 0.05);
}

int JarTable::draw_hand() {
	int64_t pick = rng.whole(0, std::accumulate(std::begin(HAND_WEIGHTS), std::end(HAND_WEIGHTS), 0) - 1);
	int tier = 0;
	while ((pick -= HAND_WEIGHTS[tier]) >= 0) ++tier;
	return tier;
}

// ---- Beasts come and go

double JarTable::clamp_x(double x, int tier) {
	const double r = JarLadder::radius(tier);
	return clamped(x, r + 1, W - r - 1);
}

Vec2 JarTable::rest_point(int tier, double x, bool with_falling) const {
	const double r = JarLadder::radius(tier);
	x = clamp_x(x, tier);
	double y = height - r;
	for (const auto& token : tokens_) {
		if (!with_falling && token->falling) continue;
		const Vec2 at = token->position();
		const double reach = r + token->radius, dx = at.x - x;
		if (std::abs(dx) < reach) y = std::min(y, at.y - std::sqrt(reach * reach - dx * dx));
	}
	return {x, std::max(HANG_Y, y)};
}

bool JarTable::drop(double x) {
	if (!can_drop()) return false;
	if (tokens_.size() >= MAX_BODIES) {
		full = true;
		begin_end();
		return false;
	}
	const int tier = held;
	x = clamp_x(x, tier);
	place(tier, {x, HANG_Y}).falling = Vec2(0, 0);
	++drops;
	held = next;
	next = draw_hand();
	cooldown = COOLDOWN;
	dropped(tier, x);
	changed();
	return true;
}

JarToken& JarTable::place(int tier, const Vec2& at) {
	units_in += JarLadder::units(tier);
	biggest = std::max(biggest, tier);
	return make_token(tier, at, {0, 0});
}

JarToken& JarTable::make_token(int tier, const Vec2& at, const Vec2& velocity) {
	const Vec2 inside(clamp_x(at.x, tier), std::min<double>(at.y, height - JarLadder::radius(tier)));
	JarToken& token = *tokens_.emplace_back(std::make_unique<JarToken>(*world_, tier, inside));
	token.set_velocity(velocity);
	token_added(token);
	return token;
}

void JarTable::leave_jar(JarToken& token) {
	token.gone = true;
	token_leaving(token);
}

int64_t JarTable::units_inside() const {
	int64_t units = 0;
	for (const auto& token : tokens_) units += JarLadder::units(token->tier);
	return units;
}

// ---- The tick

void JarTable::tick(double delta) {
	if (over) {
		if (slump_ > 0 && (slump_ -= delta) <= 0) end();
		return;
	}
	++ticks;
	for (double* wait : {&cooldown, &rattle_wait_, &line_rest_}) *wait = std::max(0.0, *wait - delta);
	if (rattle_asked_) shove();
	watch_landings();
	fuse_touching();
	if (!chain_lives()) chain = 0;
	watch_line(delta);
}

bool JarTable::rattle() {
	if (over || rattles <= 0 || rattle_asked_ || rattle_wait_ > 0) return false;
	return rattle_asked_ = true;
}

// Its dice are its own: a rattle never changes what comes into the hand.
void JarTable::shove() {
	rattle_asked_ = false;
	--rattles;
	++rattles_used;
	rattle_wait_ = RATTLE_GAP;
	line_rest_ = RATTLE_GRACE;
	Random dice(hash32({static_cast<int64_t>(rng.seed()), ticks}));
	for (const auto& token : tokens_) {
		const double side = dice.real(-RATTLE_SIDE, RATTLE_SIDE), lift = RATTLE_LIFT * dice.real(0.7, 1.0);
		token->set_asleep(false);
		token->over = 0;
		token->set_velocity(token->velocity() + Vec2(side, -lift));
		if (token->falling) token->falling = token->velocity();
	}
	rattled(rattles);
	rattles_changed(rattles);
}

// A landing is a sudden change of speed, told with the speed before it.
void JarTable::watch_landings() {
	for (size_t i = 0; i < tokens_.size(); ++i) {
		JarToken& token = *tokens_[i];
		if (!token.falling) continue;
		const Vec2 before = *token.falling, now = token.velocity();
		if (token.age > LAND_GIVE_UP) {
			token.falling.reset();
		} else if (before != Vec2(0, 0) && glm::length(now - before) > LAND_JOLT) {
			token.falling.reset();
			landed(token, glm::length(before), !touches_another(token));
		} else {
			token.falling = now;
		}
	}
}

bool JarTable::touches_another(const JarToken& token) const {
	return std::ranges::any_of(tokens_, [&](const auto& other) { return other.get() != &token && !other->gone && meet(token, *other); });
}

// ---- Merges

// Judged by distance in the order of age, not by what the solver reports: the oldest choose first. Who is made here
// waits for the next tick.
void JarTable::fuse_touching() {
	const size_t count = tokens_.size();
	const int64_t before = merges;
	for (size_t i = 0; i < count; ++i)
		if (JarToken* partner = partner_of(i, count)) fuse(*tokens_[i], *partner);
	if (merges == before) return;
	std::erase_if(tokens_, [](const auto& token) { return token->gone; });
	for (const auto& token : tokens_) token->set_asleep(false);
	changed();
}

JarToken* JarTable::partner_of(size_t i, size_t count) const {
	const JarToken& token = *tokens_[i];
	if (token.gone) return nullptr;
	for (size_t k = i + 1; k < count; ++k) {
		JarToken& other = *tokens_[k];
		if (!other.gone && other.tier == token.tier && meet(token, other)) return &other;
	}
	return nullptr;
}

void JarTable::fuse(JarToken& a, JarToken& b) {
	const int tier = a.tier;
	const Vec2 middle = (a.position() + b.position()) * 0.5, velocity = (a.velocity() + b.velocity()) * 0.5;
	for (JarToken* token : {&a, &b}) {
		if (!token->falling) continue;
		const double speed = std::max(glm::length(*token->falling), glm::length(token->velocity()));
		token->falling.reset();
		landed(*token, speed, false);
	}
	leave_jar(a);
	leave_jar(b);
	++merges;
	const int64_t multiplier = count_chain();

	Vec2 at = middle;
	if (tier >= JarLadder::TOP) {
		units_out += 2 * JarLadder::units(tier);
		const int64_t points = JarLadder::RELEASE_POINTS * multiplier;
		score += points;
		released(at, points);
	} else {
		JarToken& made = make_token(tier + 1, middle, velocity);
		made.age = GRACE;
		at = made.position();
		biggest = std::max(biggest, made.tier);
		const int64_t points = JarLadder::points(made.tier) * multiplier;
		score += points;
		merged(made.tier, at, points);
	}
	if (chain >= 2) chain_step(static_cast<int>(chain), static_cast<int>(multiplier), at);
	if (tier < JarLadder::TOP && tier + 1 >= RATTLE_EARN_TIER && rattles < RATTLE_MAX) rattles_changed(++rattles);
}

bool JarTable::chain_lives() const {
	return chain > 0 && ticks - last_merge_ <= rounded(CHAIN_WINDOW * tree()->ticks_per_second());
}

int64_t JarTable::count_chain() {
	chain = chain_lives() ? chain + 1 : 1;
	last_merge_ = ticks;
	best_chain = std::max(best_chain, chain);
	return std::min<int64_t>(chain, CHAIN_CAP);
}

// ---- The fill line and the end

void JarTable::watch_line(double delta) {
	double near = 0;
	warn = 0;
	for (const auto& token : tokens_) {
		token->age += delta;
		const bool counts = token->age >= GRACE;
		const double top = token->top();
		token->over = counts && top < LINE_Y && line_rest_ == 0 ? token->over + delta : 0;
		warn = std::max(warn, token->over);
		if (counts) near = std::max(near, clamped((LINE_Y + DANGER_BAND - top) / DANGER_BAND, 0, 1));
	}
	tell_danger(warn > 0 ? 0.5 + 0.5 * clamped(warn / OVER_AFTER, 0, 1) : 0.5 * near);
	if (warn >= OVER_AFTER) begin_end();
}

// Small moves are not worth telling, both ends are.
void JarTable::tell_danger(double level) {
	const bool reached_end = (level <= 0 && danger > 0) || (level >= 1 && danger < 1);
	if (!reached_end && std::abs(level - danger) < 0.01) return;
	danger = level;
	danger_changed(level);
}

void JarTable::begin_end() {
	if (over) return;
	over = true;
	slump_ = SLUMP;
	slumping();
	changed();
}

void JarTable::finish() {
	if (over) end();
}

void JarTable::end() {
	if (ended_) return;
	ended_ = true;
	slump_ = 0;
	for (const auto& token : tokens_) token->set_frozen(true);
	changed();
	ended();
}
