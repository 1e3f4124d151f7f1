#include "src/pages/album/prize_tokens.h"

#include "engine/geometry/drawn.h"
#include "engine/tree/tree.h"
#include "engine/ui/page.h"
#include "src/looks/coin_look.h"
#include "src/looks/kit.h"
#include "src/prizes/prizes.h"
#include "src/prizes/things/things.h"

static constexpr Vec2i COINS{6, 4};                  // tiles of their picture
static constexpr int COLUMNS = 5;                    // of objects; a set has as many rows as its members take
static constexpr double PITCH = 1.16;                // from the middle of a tile to the next
static constexpr double PLATE_RADIUS = 0.5 * 0.86 * PITCH, PLATE_THICKNESS = 0.06;  // under objects
static constexpr double OBJECT_ANGLE = 52;           // degrees that the camera looks down on objects
static constexpr double KEPT = 30;                   // seconds without anybody who shows them

namespace {

// An object that is still to be drawn, and what waits for it: a control, or a message that comes at once.
struct Wanted {
	Ref<PrizeTokens> picture;
	int tile;
	Ref<Control> shown_by;

	// What is in view lies nearest to the page's middle, whatever was scrolled past.
	double off_middle() const {
		if (!shown_by) return shown_by.gone() ? INFINITY : 0;
		return std::abs(shown_by->page_rect().center().y - Page::size().y / 2);
	}
};
std::vector<Wanted> wanted;

}  // namespace

TextureRef PrizeTokens::picture(Tree& tree, Id prize, int finish, Control* shown_by) {
	if (TextureRef portrait = Things::portrait(prize)) return portrait;
	finish = std::clamp<int>(finish, AlbumSets::BRONZE_FINISH, AlbumSets::GOLD_FINISH);
	const AlbumSets::Set* set = AlbumSets::family_of(prize);
	return for_set(tree, set && set->objects ? set : nullptr, finish).tile(prize, shown_by);
}

PrizeTokens& PrizeTokens::for_set(Tree& tree, const AlbumSets::Set* set, int finish) {
	static std::map<std::pair<const AlbumSets::Set*, int>, Ref<PrizeTokens>> made;
	Ref<PrizeTokens>& tokens = made[{set, finish}];
	const Vec2i tiles = set ? Vec2i(COLUMNS, (set->members.size() + COLUMNS - 1) / COLUMNS) : COINS;
	if (!tokens) tokens = tree.root().add(std::unique_ptr<PrizeTokens>(new PrizeTokens(set, finish, tiles)));
	return *tokens;
}

void PrizeToken::frame(double) {
	set_texture(PrizeTokens::picture(*tree(), prize_, finish_, this));
	set_frames(false);
}

PrizeTokens::PrizeTokens(const AlbumSets::Set* set, int finish, const Vec2i& tiles)
	: View("PrizeTokens" + std::to_string(finish) + (set ? "_" + set->id.text() : ""), TILE * tiles.x, TILE * tiles.y), set_(set),
	  finish_(finish), tiles_(tiles), stand_(make<Spatial>("Stand")) {
	// What a table is built of darkens its coins and things, and these are of the same materials: keep away from there.
	stand_.set_position({0, 100, 0});
	static const MaterialRef sky = [] {
		auto made = std::make_shared<Material>("sky/gradient");
		made->set("lamps", 1.3).set("energy", 0.55);  // for metal and cut stones to mirror
		return made;
	}();
	air.sky = sky;
	air.ambient_energy = 1.25;
	air.glow = 0;
}

// Objects can be drawn anew at any time, and there may be many sets of them.
void PrizeTokens::enter() {
	if (!set_) return;
	every(KEPT, [this] {
		if (texture().use_count() == 2) free();  // our own, and this one
	});
}

TextureRef PrizeTokens::tile(Id prize, Control* shown_by) {
	const int tile = set_ ? static_cast<int>(std::ranges::find(set_->members, prize) - set_->members.begin()) : Prizes::prize_index(prize);
	if (set_ && !drawn_.contains(tile)) {
		std::erase_if(wanted, [&](const Wanted& one) { return one.picture == this && one.tile == tile; });
		wanted.push_back({*this, tile, shown_by});
		set_frames(true);
	}
	return std::make_shared<Texture>(texture(), Rect(TILE * (tile % tiles_.x), TILE * (tile / tiles_.x), TILE, TILE));
}

// One of all these pictures a frame, and one object in it: what is new must be read and sent to the GPU.
void PrizeTokens::frame(double) {
	const Value now = static_cast<int64_t>(tree()->frame_number());
	Map& marks = tree()->root().marks();
	if (marks["prize_tokens"] == now || !Texture::load_all_ahead({CoinLook::ALBEDO, CoinLook::NORMAL, CoinLook::SURFACE})) return;
	marks.set("prize_tokens", now);
	if (!set_) {
		show_coins();
		return set_frames(false);
	}
	std::erase_if(wanted, [](const Wanted& one) { return !one.picture; });
	if (wanted.empty()) return set_frames(false);
	const auto next = std::ranges::min_element(wanted, {}, &Wanted::off_middle);
	next->picture->show_object(next->tile);
	wanted.erase(next);
}

// The camera looks down by so many degrees; the light's pitch and yaw follow, and its energy.
void PrizeTokens::see_from(double pitch, const Vec2& light, double energy) {
	Camera& camera = stand_.make<Camera>();
	camera.orthographic = true;
	camera.extent = tiles_.y * PITCH;
	camera.set_angles({radians(-pitch), 0, 0});
	camera.set_position(camera.transform().basis * Vec3(0, 0, 10));
	Light& key = make<Light>("Key", Light::SUN);
	key.set_angles({radians(-light.x), radians(light.y), 0});
	key.color = Color(1.0, 0.96, 0.88);
	key.set_energy(energy);
}

// The middle of a tile, on ground whose rows lie so far apart.
Vec3 PrizeTokens::spot(int tile, double row) const {
	return {(tile % tiles_.x + 0.5 - tiles_.x / 2.0) * PITCH, 0, (tile / tiles_.x + 0.5 - tiles_.y / 2.0) * row};
}

void PrizeTokens::show_coins() {
	see_from(90, {58, 28}, 1.1);
	for (int i = 0; i < CoinLook::PRIZE_COUNT; ++i) {
		MeshNode& coin = stand_.make<MeshNode>("", CoinLook::mesh(), CoinLook::prize_material());
		coin.set_position(spot(i, PITCH));
		coin.set("prize", double(i)).set("wear", 0.0).set("finish", double(finish_));
	}
	update = ONCE;
}

// Turned from one piece: it rises a little to its middle, so that the lamps run over it, and has a round rim.
static MeshRef plate_mesh() {
	static const MeshRef made = [] {
		constexpr double R = PLATE_RADIUS, H = PLATE_THICKNESS, FALL = 0.045, INNER = R - 0.06;
		Kit::Profile profile = {{R - 0.02, -FALL}, {R, 0.015 - FALL}, {R, H - FALL}, {R - 0.01, H + 0.018 - FALL}, {R - 0.03, H + 0.022 - FALL},
		                        {R - 0.05, H + 0.014 - FALL}, {INNER, H - FALL}};
		for (int step = 8; step >= 0; --step) profile.emplace_back(INNER * step / 8, H - FALL * std::pow(step / 8.0, 2));
		return Kit::lathe_mesh(profile, 64);
	}();
	return made;
}

static MaterialRef plate_material(int finish) {
	// Under these lamps they come out as bronze, silver and a warm gold.
	auto metal = [](const Color& color, double metallic) { return Material::plain(color, 0.2, metallic); };
	static const std::map<int, MaterialRef> made = {{AlbumSets::BRONZE_FINISH, metal({0.72, 0.42, 0.2}, 0.6)},
	                                                {AlbumSets::SILVER_FINISH, metal({0.78, 0.8, 0.84}, 0.85)},
	                                                {AlbumSets::GOLD_FINISH, metal({1.0, 0.69, 0.2}, 0.85)}};
	return made.at(finish);
}

// Where a thing stands, the plate mirrors it and not the lamps.
static MaterialRef contact_shade() {
	static const MaterialRef made = [] {
		constexpr int SIDE = 32;
		Picture soft(SIDE, SIDE);
		for (int y = 0; y < SIDE; ++y)
			for (int x = 0; x < SIDE; ++x) soft.set(x, y, WHITE.with_alpha(smoothstep(1, 0.45, glm::length(Vec2(x + 0.5, y + 0.5) / (SIDE / 2.0f) - 1.0f))));
		return Material::unlit(Color(0.12, 0.06, 0.03, 0.6), Material::MIX, std::make_shared<Texture>(std::move(soft)));
	}();
	return made;
}

void PrizeTokens::show_object(int tile) {
	if (drawn_.empty()) see_from(OBJECT_ANGLE, {50, 32}, 1.2);
	drawn_.insert(tile);
	update = ONCE;
	const double up = std::cos(radians(OBJECT_ANGLE)), deep = std::sin(radians(OBJECT_ANGLE));  // as seen from there

	// What this build lacks stands there as a shadow.
	static const MeshRef shadow = Mesh::capsule(0.35, 1);
	static const MaterialRef dark = Material::plain(Color(0.1, 0.09, 0.1), 0.9);
	const int thing = Things::index_of(set_->members[tile]);
	const bool there = thing != Things::NONE;
	const Basis turn = turned({0, radians(-28), 0}) * (there ? Things::def(thing)->facing() : Basis(1.0f));
	const ThingDef::Box box = there ? Things::def(thing)->box : ThingDef::Box{{-0.35, -0.5, -0.35}, {0.7, 1, 0.7}};
	MeshNode& object = stand_.make<MeshNode>("", there ? Things::mesh(thing) : shadow, there ? Things::material() : dark);

	// As large as the tile lets it be, with the plate in front of it and around it; both together in the tile's middle.
	const double front = PLATE_RADIUS * deep + PLATE_THICKNESS * up;  // of the plate, below its middle
	const double half_depth = (std::abs(turn[0].z) * box.size.x + std::abs(turn[2].z) * box.size.z) / 2;
	const double rises = box.size.y * up + half_depth * deep;
	const double largest = std::max({box.size.x, box.size.y, box.size.z});
	const double covers = std::min(box.size.x, box.size.z) / (2 * PLATE_RADIUS);
	const double scale = std::min({PITCH * 0.78 / largest, (PITCH * 0.96 - front) / rises, 0.76 / covers});
	const double lower = (std::max(rises * scale, PLATE_RADIUS * deep) - front) / 2;
	const Vec3 at = spot(tile, PITCH / deep) + Vec3(0, 0, lower / deep);
	const Vec3 middle = turn * (box.corner + box.size / 2.0f) * scale;
	MeshNode& plate = stand_.make<MeshNode>("", plate_mesh(), plate_material(finish_));
	plate.set_position(at - Vec3(0, PLATE_THICKNESS, 0));
	static const MeshRef ground = Mesh::plane(Vec2(1));
	const Vec2 reach = glm::min(Vec2(box.size.x, box.size.z) * float(1.3 * scale), Vec2(1.7 * PLATE_RADIUS));
	stand_.make<MeshNode>("", ground, contact_shade()).set_transform({scaled(turned({0, radians(-28), 0}), Vec3(reach.x, 1, reach.y)), at + Vec3(0, 0.004, 0)});
	object.set_transform({turn * static_cast<float>(scale), at + Vec3(-middle.x, -box.corner.y * scale, -middle.z)});
}
