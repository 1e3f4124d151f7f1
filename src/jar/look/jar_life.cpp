/*
 * Gives each token on the table a picture and makes it breathe, squash, blink and show moods. The
 * table's signals add and remove entries in `beasts_`, and calls from the game leave times on them
 * that later steps read. `frame` advances the one clock, `now_`, and chooses between sagging after
 * the end, dozing, slow idle steps and a step in each frame. The tokens are only read here; what
 * changes is the pictures.
 */
#include "src/jar/look/jar_life.h"

// Critical damping would be 2 * sqrt(260), about 32. With half of that a beast overshoots and
// wobbles before it rests.
static constexpr double STIFFNESS = 260, DAMPING = 16;  // of the spring that a beast is
static constexpr double UNDER_WEIGHT = -0.07;           // how flat one lies under a much bigger one
static constexpr size_t GONE_KEPT = 8;
static constexpr double GONE_FOR = 0.25, GONE_REACH = 2.6;  // seconds; its own radii
static constexpr double SLUMP_TIME = 0.6, SAG = 0.07;

JarLife::JarLife(JarTable& table) : CanvasItem("Life"), table_(table) {
	table.token_added.connect(*this, [this](JarToken& token) { dress(token); });
	table.token_leaving.connect(*this, [this](JarToken& token) { undress(token); });
	// These were on the table before anybody listened, so no signal will come for them.
	for (const auto& token : table.tokens()) dress(*token);
}

void JarLife::dress(JarToken& token) {
	BeastSprite& picture = make<BeastSprite>(token.tier);
	picture.set_position(token.position());
	// A random phase and first blink keep the beasts from breathing and blinking in step.
	beasts_.push_back({token, &picture, rng_.real(0, TAU), now_ + rng_.real(0.5, 5)});
}

void JarLife::undress(JarToken& token) {
	// Noted before the picture is looked for, so that `take_pair` can still learn where the token
	// was and how big.
	gone_.push_back({token.tier, token.position(), token.radius, now_});
	if (gone_.size() > GONE_KEPT) gone_.erase(gone_.begin());
	const auto beast = std::ranges::find_if(beasts_, [&](const Beast& beast) { return beast.token.get() == &token; });
	if (beast == beasts_.end()) return;
	beast->picture->free();
	beast->picture->set_visible(false);
	beasts_.erase(beast);
}

BeastSprite* JarLife::picture_of(const JarToken& token) const {
	for (const Beast& beast : beasts_)
		if (beast.token.get() == &token) return beast.picture;
	return nullptr;
}

std::vector<JarLife::Gone> JarLife::take_pair(int tier, const Vec2& near) {
	std::vector<Gone> pair;
	// From the newest back, so erasing one doesn't move those still to be looked at. One counts
	// for less than 0.25 seconds and within 2.6 of its radii: 104 pixels for a radius of 40. What
	// is found is taken out, so no other pair can claim it; the answer may hold fewer than two.
	for (size_t i = gone_.size(); i-- > 0 && pair.size() < 2;) {
		const Gone& gone = gone_[i];
		if (gone.tier != tier || now_ - gone.time >= GONE_FOR || glm::length(gone.at - near) > GONE_REACH * gone.r) continue;
		pair.push_back(gone);
		gone_.erase(gone_.begin() + static_cast<long>(i));
	}
	return pair;
}

// ---- What happens to them

void JarLife::look_at(const Vec2& at) {
	// Marks the last change of the aim, not the last call: a finger that rests doesn't renew it.
	if (at != aim_) aimed_ = now_;
	aim_ = at;
}

void JarLife::made(int tier, const Vec2& at) {
	Beast* nearest = nullptr;
	for (Beast& beast : beasts_)
		if (beast.token->tier == tier && (!nearest || glm::length(beast.token->position() - at) < glm::length(nearest->token->position() - at)))
			nearest = &beast;
	if (!nearest) return;
	nearest->swell_from = now_;
	nearest->happy_until = now_ + 1.3;
	// Sets the last step far back, so that the next one needn't wait out the idle interval.
	stepped_ = -10;
}

void JarLife::startle(double seconds) {
	for (Beast& beast : beasts_) {
		// Cleared so that an earlier joy doesn't come back when the fright is over. The next blink
		// is due at that very moment.
		beast.happy_until = 0;
		beast.wide_until = beast.next_blink = now_ + seconds;
	}
	stepped_ = -10;
}

void JarLife::slump() {
	// Only the first call starts the clock; later ones don't restart the sagging. `reset` allows a
	// new one.
	if (!slump_from_) slump_from_ = now_;
}

void JarLife::reset() {
	gone_.clear();
	slump_from_.reset();
	dozing_ = false;
	aimed_ = -10;
	quiet_from_ = now_;
	stepped_ = -10;
}

// ---- Time passes

void JarLife::frame(double delta) {
	now_ += delta;
	// Once the slump has begun, nothing below runs until `reset`: no breathing, blinking or
	// dozing.
	if (slump_from_) return sag();
	const bool moves = busy();
	// Danger keeps them awake but doesn't make the steps more frequent; only movement does that.
	if (moves || table_->danger > 0) {
		quiet_from_ = now_;
		dozing_ = false;
	} else if (dozing_) {
		return;
	} else if (now_ - quiet_from_ > DOZE_AFTER) {
		// The eyes are closed once, and then no picture is touched until something moves or danger
		// comes.
		dozing_ = true;
		for (Beast& beast : beasts_) beast.picture->set_mood(Mood::BLINK);
		return;
	}
	const double since = now_ - stepped_;
	if (!moves && since < 1 / IDLE_HZ) return;
	stepped_ = now_;
	// After an idle stretch the time since the last step may be long, so it is cut to 0.1 seconds.
	step(moves ? std::clamp(since, 0.0, 0.1) : 1 / IDLE_HZ);
}

bool JarLife::busy() const {
	if (aiming()) return true;
	return std::ranges::any_of(beasts_, [this](const Beast& beast) {
		return (!beast.token->asleep() && table_->running()) || std::abs(beast.squash_speed) > 0.02 || now_ - beast.swell_from < SWELL;
	});
}

void JarLife::step(double delta) {
	++steps_;
	for (Beast& beast : beasts_) {
		// First, because both the spring's rest and the mood depend on it.
		beast.sat_on = has_rider(beast);
		move(beast, delta);
		const Mood mood = mood_of(beast);
		const bool looks = mood == Mood::GLANCE || mood == Mood::WIDE;
		// Other moods get a fixed gaze, so a moving aim doesn't repaint their faces.
		beast.picture->set_mood(mood, looks ? JarPaint::gaze(beast.token->position(), aim_) : Vec2(0, 0));
	}
}

void JarLife::move(Beast& beast, double delta) {
	const JarToken& token = *beast.token;
	const double fall = token.asleep() ? 0 : token.velocity().y;
	// A landing is a sudden loss of downward speed between two steps. Losing 1000 gives a push of
	// 1.6; the limits are reached at 375 and 2000.
	if (beast.fall > IMPACT && beast.fall - fall > IMPACT) beast.squash_speed -= std::clamp((beast.fall - fall) * 0.0016, 0.6, 3.2);
	beast.fall = fall;
	spring(beast, delta);

	const double breath = BREATH * std::sin(now_ * TAU / (2.4 + 0.22 * token.tier) + beast.phase), size = swell(beast);
	// Flatter also means wider: a squash of -0.2 alone gives 0.8 of the height and 1.15 of the
	// width.
	const Vec2 scale((1 - 0.75 * beast.squash) * (1 - 0.5 * breath) * size, (1 + beast.squash) * (1 + breath) * size);
	// It stays upright while its body rolls, and leans with the roll.
	beast.tilt += 0.2 * (std::clamp(token.spin() * 0.05, -0.3, 0.3) - beast.tilt);
	beast.picture->set_scale(scale);
	beast.picture->set_angle(beast.tilt);
	// Moved down by what the height lost, so the underside stays where it was: 10 pixels for a
	// radius of 50 at 0.8.
	beast.picture->set_position(token.shown_position() + Vec2(0, token.radius * (1 - scale.y)));
}

void JarLife::spring(Beast& beast, double delta) {
	const double rest = beast.sat_on ? UNDER_WEIGHT : 0;
	for (double left = delta; left > 0; left -= 1 / 120.0) {
		const double time = std::min(left, 1 / 120.0);
		beast.squash_speed += (-STIFFNESS * (beast.squash - rest) - DAMPING * beast.squash_speed) * time;
		beast.squash += beast.squash_speed * time;
	}
	beast.squash = std::clamp(beast.squash, -0.28, 0.2);
	// Near its rest it is set there exactly, so that the spring stops counting as movement in
	// `busy`.
	if (std::abs(beast.squash - rest) > 0.002 || std::abs(beast.squash_speed) > 0.02) return;
	beast.squash = rest;
	beast.squash_speed = 0;
}

double JarLife::swell(const Beast& beast) const {
	const double k = (now_ - beast.swell_from) / SWELL - 1;
	// Grows from 0.55, is slightly too big halfway at about 1.04, and ends at exactly 1.
	return k < 0 ? 0.55 + 0.45 * (1 + 2.7 * k * k * k + 1.7 * k * k) : 1;
}

bool JarLife::has_rider(const Beast& beast) const {
	const Vec2 at = beast.token->position();
	const double r = beast.token->radius;
	return std::ranges::any_of(beasts_, [&](const Beast& other) {
		if (other.token->tier < beast.token->tier + HEAVY) return false;
		const Vec2 there = other.token->position();
		// The other's center must be clearly higher, and the two must touch or be within 6 pixels
		// of it.
		return there.y <= at.y - 0.3 * r && glm::length(there - at) < r + other.token->radius + 6;
	});
}

Mood JarLife::mood_of(Beast& beast) {
	const JarToken& token = *beast.token;
	// The order is the ranking: the first that fits wins. Blinking stands above the lasting moods,
	// so even a sweating beast blinks.
	if (now_ < beast.wide_until) return Mood::WIDE;
	if (now_ < beast.happy_until) return Mood::HAPPY;
	if (now_ >= beast.next_blink) {
		if (now_ < beast.next_blink + BLINK) return Mood::BLINK;
		// About one blink in seven is followed quickly by a second.
		beast.next_blink = now_ + (rng_.real() < 0.15 ? 0.18 : rng_.real(2.5, 7));
	}
	if (token.over > 0) return Mood::SWEAT;
	// The age keeps a beast that has only just been dropped past the line from worrying.
	if (token.age >= JarTable::GRACE && token.top() < JarTable::LINE_Y + WORRY_BAND) return Mood::WORRY;
	if (beast.sat_on) return Mood::SQUASHED;
	if (aiming() && glm::length(token.position() - aim_) < GLANCE_REACH) return Mood::GLANCE;
	return Mood::NEUTRAL;
}

void JarLife::sag() {
	const double since = now_ - *slump_from_;
	// The last pose stays as it is.
	if (since > JarTable::SLUMP) return;
	++steps_;
	// Fast at first, then slower: half of the time brings 0.875 of the sag. It ends at a height of
	// 0.93 and a width of 1.07.
	const double left = 1 - std::min(1.0, since / SLUMP_TIME), height = 1 - SAG * (1 - left * left * left);
	for (Beast& beast : beasts_) {
		beast.picture->set_scale({2 - height, height});
		beast.picture->set_position(beast.token->shown_position() + Vec2(0, beast.token->radius * (1 - height)));
		beast.picture->set_mood(Mood::SLUMP);
	}
}
