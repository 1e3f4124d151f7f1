/*
 * Shows the short-lived lights over the table. The constructor makes fixed rows of bursts, words,
 * glints and auras, and later calls refill them instead of making nodes. Bursts and words take
 * their rows in turn and overwrite the oldest, while glints and auras need an entry without a coin
 * and are skipped when there is none. Words and ring flashes run on tweens, whereas tick moves
 * glints and auras with their coins and hands their entries back.
 */
#include "src/pusher/feel/effects.h"

#include "engine/geometry/world.h"
#include "src/pusher/feel/glow.h"
#include "src/pusher/looks/table_look.h"
#include "src/pusher/rules/table.h"

namespace {

constexpr double FLASH = 6;           // as wide as so many sparks
constexpr double GLINT_WIDTH = 1.5;
constexpr double LIFT = 0.05;         // of rings above what they lie on
constexpr double RING_SECONDS = 0.45;
constexpr double PAGE_MARGIN = 60;    // beside a word, which comes a little nearer while it rises
constexpr double POP_SECONDS = 0.85, POP_FADES = 0.3;
constexpr Color INK{0.08, 0.03, 0.02};

// Lies flat, with a radius of 1: a bright rim that fades inward.
MeshRef ring_mesh() {
	static const MeshRef made = Mesh::plane({2, 2});
	return made;
}

// One material for each tint, all with the same rim picture. Alpha is not part of the key, so
// tints that differ only in alpha share the material made first.
MaterialRef ring_material(const Color& tint) {
	// The high power keeps the light at the rim: at 0.9 of the way out it is down to 0.12, and at
	// half way it is practically gone.
	static const TextureRef rim = Glow::picture(128, [](double out, double) { return smoothstep(1, 0.96, out) * std::pow(out, 20); });
	static std::map<std::tuple<float, float, float>, MaterialRef> made;
	MaterialRef& material = made[{tint.r, tint.g, tint.b}];
	if (!material) material = Material::unlit(tint, Material::ADD, rim);
	return material;
}

Particles::Throw sparks() {
	return {.count = 16, .life = 0.55, .spread = 55, .gravity = {0, -16, 0}, .size = {0.6, 1.4}, .size_over_life = {{0, 1}, {1, 0}}};
}
Particles::Throw flash() { return {.count = 1, .life = 0.28, .size_over_life = {{0, 0.35}, {0.25, 1}, {1, 0}}}; }

MaterialRef paper() {
	const MaterialRef made = Material::unlit(WHITE);
	made->two_sided = true;
	return made;
}
Particles::Throw confetti() {
	return {.count = 160,
	        .life = 2.4,
	        .release = 0.15,
	        .box = {TableLook::OUTER - 0.5, 0.2, 0.2},
	        .direction = {0, 1, 0.8},
	        .spread = 40,
	        .speed = {5, 12},
	        .gravity = {0, -11, 0},
	        .damping = {1, 2.5},
	        .angle = {0, 360},
	        .spin = {-400, 400},
	        .flips = {0.8, 2.5},
	        .size = {1.0, 1.9},
	        .size_over_life = {{0, 1}, {0.85, 1}, {1, 0}},
	        .colors = {{1.0, 0.85, 0.2}, {1.0, 0.25, 0.6}, {0.2, 0.9, 1.0}, WHITE, {0.4, 1.0, 0.5}}};
}

}  // namespace

Effects::Effects(const Vec3& confetti_at)
	: Spatial("Effects"), confetti_(make<Particles>("Confetti", Mesh::quad({0.2, 0.12}), paper(), confetti())) {
	confetti_.set_position(confetti_at);

	const MeshRef spark = Mesh::quad({0.24, 0.24});
	const MaterialRef light = Material::unlit(WHITE, Material::ADD, Glow::soft());
	// Lets sparks and flashes show through coins that stand in front of them.
	light->depth_test = false;
	for (int i = 0; i < BURSTS; ++i)
		bursts_.push_back({make<Particles>("Sparks", spark, light, sparks()), make<Particles>("Flash", spark, light, flash())});

	for (int i = 0; i < POPS; ++i) {
		Text3D& text = make<Text3D>("Pop", "", 96, 0.011);
		text.faces_camera = true;
		text.depth_test = false;
		text.priority = 5;
		text.set_visible(false);
		pops_.push_back({text});
	}
	for (int i = 0; i < GLINTS; ++i) {
		Sprite& sprite = make<Sprite>("Glint", Glow::soft(), GLINT_WIDTH);
		sprite.blend = Material::ADD;
		sprite.depth_test = false;
		sprite.shadow = Drawn::NO_SHADOW;
		sprite.set_smooth(Smooth::ON);
		sprite.set_visible(false);
		glints_.push_back({sprite});
	}
	for (int i = 0; i < AURAS; ++i) {
		MeshNode& ring = make<MeshNode>("Aura", ring_mesh(), ring_material(CoinLook::tint(Coin::LODESTONE)));
		ring.shadow = Drawn::NO_SHADOW;
		ring.set_smooth(Smooth::ON);
		ring.set_visible(false);
		auras_.push_back({ring});
	}
}

// What rides on no coin.
template <class Row>
static auto free_one(Row& row) { return std::ranges::find_if(row, [](const auto& one) { return !one.coin; }); }

// ---- Sparks, words and rings

void Effects::burst(const Vec3& at, const Color& color, const Vec3& direction, double size) {
	// The ninth burst takes over the first pair, even if that is still flying.
	auto& [sparks, flash] = bursts_[burst_count_++ % BURSTS];
	sparks.set_position(at);
	sparks.how.direction = direction;
	sparks.how.colors = {color};
	sparks.how.speed = {3 * size, 7.5 * size};
	sparks.restart();
	flash.set_position(at);
	flash.how.colors = {color.with_alpha(0.7)};
	flash.how.size = Vec2(FLASH * size);
	flash.restart();
}

// Numbers keep counting up while the slot is the number modulo POPS, so number 10 reuses the slot
// of number 0. The old number then matches nothing, and end_pop with it can't cut off the newer
// word.
int Effects::pop(Vec3 at, const std::string& text, const Color& color, double size, double hold) {
	const int number = pop_count_++;
	Pop& pop = pops_[number % POPS];
	pop.number = number;
	// The tween of the slot's last word must stop first, or its final step would hide the new one.
	if (pop.moves) pop.moves->stop();
	pop.text.set_style({.size = 96, .color = lerp(WHITE, color, 0.55), .outline = 28, .outline_color = INK});
	pop.text.set_text(text);
	// Needs the style and text set above, since it measures the word, and may change both `at` and
	// `size`, which everything below relies on.
	keep_on_page(at, size, pop.text.extent().x);
	pop.text.set_opacity(1);
	pop.text.set_transform({Basis(static_cast<float>(0.3 * size)), at});
	pop.text.set_visible(true);

	Text3D& shown = pop.text;
	// A held word climbs less, so that it stays readable near its place.
	const Vec3 rise = hold > 0 ? Vec3(0, 0.6, 0) : Vec3(0, 1.5, -0.4);
	pop.moves = tween();
	pop.moves->run(0.16, [&shown, size](double share) { shown.set_basis(Basis(static_cast<float>(size * lerp(0.3, 1.0, share)))); }, Ease::BACK_OUT);
	pop.moves->together().to(shown, &Spatial::position, &Spatial::set_position, at + rise, POP_SECONDS + hold, Ease::QUAD_OUT);
	// The fade ends together with the rise: without a hold it runs from 0.55 to 0.85 seconds, with
	// a hold of 1.2 from 1.75 to 2.05.
	pop.moves->together().delayed(POP_SECONDS + hold - POP_FADES).to(shown, &Drawn::opacity, &Drawn::set_opacity, 0, POP_FADES);
	pop.moves->call([&shown] { shown.set_visible(false); });
	return number;
}

// Does nothing without a camera or for an empty text, whose width of 0 would end up as a divisor.
void Effects::keep_on_page(Vec3& at, double& size, double width) const {
	const World* world = World::of(*this);
	const Camera* camera = world ? world->camera() : nullptr;
	if (!camera || width <= 0) return;
	const double middle = camera->page.x / 2, room = middle - PAGE_MARGIN, x = camera->to_page(at).x;
	// How much of the page one unit of the world covers at this spot, found by projecting a second
	// point one unit to the side.
	const double unit = camera->to_page(at + Vec3(1, 0, 0)).x - x;  // on the page
	// On a page 1080 wide, the room is 480 to either side of the middle. A word that would cover
	// 1200 at size 1 is held to 960 / 1200 = 0.8.
	size = std::min(size, 2 * room / (width * unit));
	// How far the word's middle may stray from the page's middle. On that same page a word 400
	// wide has 480 - 200 = 280, so one wanted at 100 moves to 260 and its left edge meets the
	// margin. A word that fills the room is centred.
	const double free = std::max(0.0, room - size * width * unit / 2);
	at.x += static_cast<float>((clamped(x, middle - free, middle + free) - x) / unit);
}

void Effects::end_pop(int number) {
	for (Pop& pop : pops_) {
		if (pop.number != number) continue;
		if (pop.moves) pop.moves->stop();
		pop.text.set_visible(false);
	}
}

bool Effects::shows_pop(int number) const {
	// A slot keeps its number after its word has faded, so the number alone doesn't tell.
	return std::ranges::any_of(pops_, [=](const Pop& pop) { return pop.number == number && pop.text.visible(); });
}

void Effects::ring_flash(const Vec3& at, const Color& tint, double size) {
	// The auras serve as a gauge here: once all three ride on lodestones, no more rings open. The
	// ring itself is a new node and takes no place in that row.
	if (free_one(auras_) == auras_.end()) return;  // rings enough
	MeshNode& ring = make<MeshNode>("Ring", ring_mesh(), ring_material(tint));
	ring.shadow = Drawn::NO_SHADOW;
	ring.set_transform({Basis(0.2f), at + Vec3(0, LIFT, 0)});
	std::shared_ptr<Tween> grows = ring.tween();
	grows->run(RING_SECONDS, [&ring, size](double share) { ring.set_basis(Basis(static_cast<float>(lerp(0.2, size, share)))); }, Ease::QUAD_OUT);
	// The ring frees itself once it has faded; nothing else holds on to it.
	grows->together().to(ring, &Drawn::opacity, &Drawn::set_opacity, 0, RING_SECONDS, Ease::QUAD_IN).call([&ring] { ring.free(); });
}

// ---- What stays with a coin

void Effects::glint(Coin& coin, const Color& tint) {
	const auto glint = free_one(glints_);
	if (glint == glints_.end()) return;
	glint->coin = coin;
	glint->light.tint = tint.with_alpha(0.95);
	glint->light.set_position(coin.position());
	// Starts the light on this coin, instead of letting it glide over from where it last shone.
	glint->light.reset_smooth();
	glint->light.set_visible(true);
}

void Effects::surround(Coin& lodestone) {
	const auto aura = free_one(auras_);
	if (aura == auras_.end()) return;
	aura->coin = lodestone;
	// Counted down in tick, which also sets the size and strength of the ring.
	aura->left = Table::LODESTONE_SECONDS;
	aura->ring.set_position(lodestone.position());
	aura->ring.reset_smooth();
	aura->ring.set_visible(true);
}

void Effects::tick(double delta) {
	for (Glint& glint : glints_) {
		const Coin* coin = glint.coin.get();
		// The light ends when the coin lands or leaves the table. On a magnet coin it also ends
		// once the coin's turn is no longer locked.
		const bool falls = coin && coin->fate == Coin::ON_TABLE && coin->landed_tick < 0 && (!coin->magnet || coin->locked(Coin::TURN));
		if (falls) {
			glint.light.set_position(coin->position());
		} else if (glint.light.visible()) {
			// Clearing the coin gives the entry back to free_one.
			glint.coin = nullptr;
			glint.light.set_visible(false);
		}
	}
	for (Aura& aura : auras_) {
		aura.left -= delta;
		const Coin* coin = aura.coin.get();
		if (coin && coin->fate == Coin::ON_TABLE && aura.left > 0) {
			// `left` falls from 1 to 0 over the aura's life, and `beat` swings between 0 and 1
			// about 1.4 times a second.
			const double left = aura.left / Table::LODESTONE_SECONDS, beat = 0.5 + 0.5 * std::sin(9 * aura.left);
			// The mesh has a radius of 1, so the scale is the radius: it swings between 92 and 100
			// percent of the reach.
			aura.ring.set_transform({Basis(static_cast<float>(lerp(0.92, 1.0, beat) * Table::LODESTONE_REACH)), coin->position() + Vec3(0, LIFT, 0)});
			// Strongest at the start, at 0.8 on a full beat; half way through, a low beat gives
			// 0.25 + 0.55 * 0.2 = 0.36.
			aura.ring.set_opacity(lerp(0.25, 0.8, left * (0.4 + 0.6 * beat)));
		} else if (aura.ring.visible()) {
			aura.coin = nullptr;
			aura.ring.set_visible(false);
		}
	}
}

void Effects::warm(Spatial& under) {
	// The node belongs to `under` and is not freed here.
	Effects& one = under.make<Effects>(Vec3(0));
	one.burst(Vec3(0), WHITE, Vec3(0, 1, 0), 1);
	// Holds the capitals, digits and signs that callouts are made of, as in "COMBO x3".
	one.pop(Vec3(0), "ABCDEFGHIJKLMNOPQRSTUVWXYZ x0123456789:", WHITE, 1);
	one.ring_flash(Vec3(0), WHITE, 1);
	one.throw_confetti();
}
