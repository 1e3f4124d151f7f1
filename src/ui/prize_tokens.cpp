#include "src/ui/prize_tokens.h"

#include "engine/geometry/drawn.h"
#include "engine/tree/tree.h"
#include "src/look/coin_look.h"
#include "src/things/things.h"

static constexpr Vec2i COINS{6, 4}, OBJECTS{5, 2};  // tiles of a picture
static constexpr double PITCH = 1.16;                // from the middle of a tile to the next
static constexpr double OBJECT_ANGLE = 52;           // degrees that the camera looks down on objects
static const Color PLATES[] = {{0.25, 0.22, 0.2}, {0.72, 0.42, 0.2}, {0.78, 0.8, 0.84}, {0.98, 0.76, 0.22}};

TextureRef PrizeTokens::picture(Tree& tree, Id prize, int finish) {
	if (TextureRef portrait = Things::portrait(prize)) return portrait;
	finish = std::clamp<int>(finish, AlbumSets::BRONZE_FINISH, AlbumSets::GOLD_FINISH);
	const AlbumSets::Set* set = AlbumSets::family_of(prize);
	const bool object = set && set->objects;
	const Vec2i tiles = object ? OBJECTS : COINS;

	static std::map<std::pair<Id, int>, Ref<PrizeTokens>> made;
	Ref<PrizeTokens>& tokens = made[{object ? set->id : Id(), finish}];
	if (!tokens) {
		const std::string name = "PrizeTokens" + std::to_string(finish) + (object ? "_" + set->id.text() : "");
		tokens = tree.root().add(std::unique_ptr<PrizeTokens>(new PrizeTokens(name, tiles)));
		if (object) tokens->show_objects(*set, finish);
		else tokens->show_coins(finish);
	}
	const int tile = object ? int(std::ranges::find(set->members, prize) - set->members.begin()) : CoinLook::prize_index(prize);
	return std::make_shared<Texture>(tokens->texture(), Rect(TILE * (tile % tiles.x), TILE * (tile / tiles.x), TILE, TILE));
}

PrizeTokens::PrizeTokens(const std::string& name, const Vec2i& tiles) : View(name, TILE * tiles.x, TILE * tiles.y) {
	update = ONCE;
	air.sky = std::make_shared<Material>("sky/gradient");
	air.ambient_energy = 0.7;
	air.glow = 0;
}

void PrizeTokens::see_from(double pitch, double rows) {
	Camera& camera = make<Camera>();
	camera.orthographic = true;
	camera.extent = rows * PITCH;
	camera.set_angles({radians(-pitch), 0, 0});
	camera.set_position(camera.transform().basis * Vec3(0, 0, 10));
	camera.make_current();
}

void PrizeTokens::light(double pitch, double yaw, double energy) {
	Light& key = make<Light>("Key", Light::SUN);
	key.set_angles({radians(-pitch), radians(yaw), 0});
	key.color = Color(1.0, 0.96, 0.88);
	key.set_energy(energy);
}

// The middle of a tile, on ground whose rows lie so far apart.
static Vec3 spot(int tile, const Vec2i& tiles, double row) {
	return {(tile % tiles.x + 0.5 - tiles.x / 2.0) * PITCH, 0, (tile / tiles.x + 0.5 - tiles.y / 2.0) * row};
}

void PrizeTokens::show_coins(int finish) {
	see_from(90, COINS.y);
	light(58, 28, 1.1);
	for (int i = 0; i < CoinLook::PRIZE_COUNT; ++i) {
		MeshNode& coin = make<MeshNode>("", CoinLook::mesh(), CoinLook::prize_material());
		coin.set_position(spot(i, COINS, PITCH));
		coin.set("prize", double(i)).set("wear", 0.0).set("finish", double(finish));
	}
}

void PrizeTokens::show_objects(const AlbumSets::Set& set, int finish) {
	see_from(OBJECT_ANGLE, OBJECTS.y);
	light(50, 32, 1.2);
	constexpr double PLATE = 0.5;  // radius
	const double up = std::cos(radians(OBJECT_ANGLE)), deep = std::sin(radians(OBJECT_ANGLE));  // as seen from there
	const MeshRef plate = Mesh::cylinder(PLATE, PLATE, 0.06, 64);
	const MaterialRef metal = Material::plain(PLATES[finish], 0.3, finish == AlbumSets::BRONZE_FINISH ? 0.6 : 0.85);
	const Basis turn = turned({0, radians(-28), 0});
	for (int i = 0; i < static_cast<int>(set.members.size()); ++i) {
		// What this build lacks stands there as a shadow of itself.
		ThingDef::Box box{{-0.35, -0.5, -0.35}, {0.7, 1, 0.7}};
		MeshNode& object = make<MeshNode>();
		if (const int thing = Things::index_of(set.members[i]); thing != Things::NONE) {
			object.set_mesh(Things::mesh(thing));
			object.set_material(Things::material());
			box = Things::def(thing)->box;
		} else {
			object.set_mesh(Mesh::capsule(0.35, 1));
			object.set_material(Material::plain(Color(0.1, 0.09, 0.1), 0.9));
		}

		// As large as the tile lets it be, with the plate in front of it; both together in the tile's middle.
		const double half_depth = (std::abs(turn[0].z) * box.size.x + std::abs(turn[2].z) * box.size.z) / 2;
		const double rises = box.size.y * up + half_depth * deep;
		const double largest = std::max({box.size.x, box.size.y, box.size.z});
		const double scale = std::min(PITCH * 0.78 / largest, (PITCH * 0.96 - PLATE * deep) / rises);
		const double lower = std::max(0.0, rises * scale - PLATE * deep) / 2;
		const Vec3 at = spot(i, OBJECTS, PITCH / deep) + Vec3(0, 0, lower / deep);
		const Vec3 middle = turn * (box.corner + box.size / 2.0f) * scale;
		make<MeshNode>("", plate, metal).set_position(at - Vec3(0, 0.03, 0));
		object.set_transform({turn * static_cast<float>(scale), at + Vec3(-middle.x, -box.corner.y * scale, -middle.z)});
	}
}
