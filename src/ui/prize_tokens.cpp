#include "src/ui/prize_tokens.h"

#include "engine/geometry/drawn.h"
#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"
#include "src/look/coin_look.h"
#include "src/things/things.h"

static constexpr Vec2i COINS{6, 4}, OBJECTS{5, 2};  // tiles of a picture
static constexpr double PITCH = 1.16;                // from the middle of a tile to the next
static constexpr double OBJECT_ANGLE = 52;           // degrees that the camera looks down on objects
static constexpr size_t AT_ONCE = 3;                 // objects that are new in a frame
static constexpr double KEPT = 30;                   // seconds without anybody who shows them
static const Color PLATES[] = {{0.25, 0.22, 0.2}, {0.72, 0.42, 0.2}, {0.78, 0.8, 0.84}, {0.98, 0.76, 0.22}};

TextureRef PrizeTokens::picture(Tree& tree, Id prize, int finish) {
	if (TextureRef portrait = Things::portrait(prize)) return portrait;
	finish = std::clamp<int>(finish, AlbumSets::BRONZE_FINISH, AlbumSets::GOLD_FINISH);
	const AlbumSets::Set* set = AlbumSets::family_of(prize);
	if (set && !set->objects) set = nullptr;

	static std::map<std::pair<const AlbumSets::Set*, int>, Ref<PrizeTokens>> made;
	Ref<PrizeTokens>& tokens = made[{set, finish}];
	if (!tokens) tokens = tree.root().add(std::unique_ptr<PrizeTokens>(new PrizeTokens(set, finish)));
	return tokens->tile(prize);
}

void PrizeToken::draw(Canvas& canvas) {
	if (!texture()) set_texture(PrizeTokens::picture(*tree(), prize_, finish_));
	PictureBox::draw(canvas);
}

static std::string name_of(const AlbumSets::Set* set, int finish) {
	return "PrizeTokens" + std::to_string(finish) + (set ? "_" + set->id.text() : "");
}

PrizeTokens::PrizeTokens(const AlbumSets::Set* set, int finish)
	: View(name_of(set, finish), TILE * (set ? OBJECTS : COINS).x, TILE * (set ? OBJECTS : COINS).y), set_(set), finish_(finish),
	  tiles_(set ? OBJECTS : COINS) {
	static const MaterialRef sky = std::make_shared<Material>("sky/gradient");
	air.sky = sky;
	air.ambient_energy = 0.7;
	air.glow = 0;
	update = ONCE;
	if (set_) {
		see_from(OBJECT_ANGLE);
		light(50, 32, 1.2);
	} else {
		see_from(90);
		light(58, 28, 1.1);
	}
}

// Objects can be drawn anew at any time, and there may be many sets of them.
void PrizeTokens::enter() {
	if (!set_) return;
	every(KEPT, [this] {
		if (texture().use_count() == 2) free();  // our own, and this one
	});
}

TextureRef PrizeTokens::tile(Id prize) {
	const int tile = set_ ? static_cast<int>(std::ranges::find(set_->members, prize) - set_->members.begin()) : CoinLook::prize_index(prize);
	if (set_ && !std::ranges::count(asked_, tile)) {
		asked_.push_back(tile);
		set_frames(true);
	}
	return std::make_shared<Texture>(texture(), Rect(TILE * (tile % tiles_.x), TILE * (tile / tiles_.x), TILE, TILE));
}

// True when nobody has to wait for them; workers read them meanwhile.
static bool coin_pictures_ready() {
	int missing = 0;
	for (const char* picture : {CoinLook::ALBEDO, CoinLook::NORMAL, CoinLook::SURFACE})
		missing += Texture::load_ahead(picture) && Texture::loaded_share(picture) < 1;
	return missing == 0;
}

// One of all these pictures a frame, and few objects at once: what is new must be read and sent to the GPU.
void PrizeTokens::frame(double) {
	static uint64_t turn = 0;
	if (turn == tree()->frame_number() || (!set_ && !coin_pictures_ready())) return;
	turn = tree()->frame_number();
	for (size_t i = 0; i < AT_ONCE && shown_ < asked_.size(); ++i) show_object(asked_[shown_++]);
	if (!set_) show_coins();
	update = ONCE;
	set_frames(shown_ < asked_.size());
}

void PrizeTokens::see_from(double pitch) {
	Camera& camera = make<Camera>();
	camera.orthographic = true;
	camera.extent = tiles_.y * PITCH;
	camera.set_angles({radians(-pitch), 0, 0});
	camera.set_position(camera.transform().basis * Vec3(0, 0, 10));
}

void PrizeTokens::light(double pitch, double yaw, double energy) {
	Light& key = make<Light>("Key", Light::SUN);
	key.set_angles({radians(-pitch), radians(yaw), 0});
	key.color = Color(1.0, 0.96, 0.88);
	key.set_energy(energy);
}

// The middle of a tile, on ground whose rows lie so far apart.
Vec3 PrizeTokens::spot(int tile, double row) const {
	return {(tile % tiles_.x + 0.5 - tiles_.x / 2.0) * PITCH, 0, (tile / tiles_.x + 0.5 - tiles_.y / 2.0) * row};
}

void PrizeTokens::show_coins() {
	for (int i = 0; i < CoinLook::PRIZE_COUNT; ++i) {
		MeshNode& coin = make<MeshNode>("", CoinLook::mesh(), CoinLook::prize_material());
		coin.set_position(spot(i, PITCH));
		coin.set("prize", double(i)).set("wear", 0.0).set("finish", double(finish_));
	}
}

void PrizeTokens::show_object(int tile) {
	constexpr double PLATE = 0.5;  // radius
	static const MeshRef plate = Mesh::cylinder(PLATE, PLATE, 0.06, 64);
	static const MaterialRef metals[] = {nullptr, Material::plain(PLATES[1], 0.3, 0.6), Material::plain(PLATES[2], 0.3, 0.85), Material::plain(PLATES[3], 0.3, 0.85)};
	const double up = std::cos(radians(OBJECT_ANGLE)), deep = std::sin(radians(OBJECT_ANGLE));  // as seen from there
	const Basis turn = turned({0, radians(-28), 0});

	// What this build lacks stands there as a shadow of itself.
	ThingDef::Box box{{-0.35, -0.5, -0.35}, {0.7, 1, 0.7}};
	MeshNode& object = make<MeshNode>();
	if (const int thing = Things::index_of(set_->members[tile]); thing != Things::NONE) {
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
	const Vec3 at = spot(tile, PITCH / deep) + Vec3(0, 0, lower / deep);
	const Vec3 middle = turn * (box.corner + box.size / 2.0f) * scale;
	make<MeshNode>("", plate, metals[finish_]).set_position(at - Vec3(0, 0.03, 0));
	object.set_transform({turn * static_cast<float>(scale), at + Vec3(-middle.x, -box.corner.y * scale, -middle.z)});
}
