#include "src/pusher/scene/pusher_loader.h"

#include "engine/base/clock.h"
#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "engine/tree/tree.h"
#include "src/looks/coin_look.h"
#include "src/looks/surface.h"
#include "src/online/arcade.h"
#include "src/pages/album/prize_tokens.h"
#include "src/prizes/prizes.h"
#include "src/prizes/things/things.h"
#include "src/pusher/feel/feel.h"
#include "src/pusher/looks/machine_look.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/scene/loading_screen.h"
#include "src/pusher/scene/opening.h"
#include "src/pusher/surprises/all_surprises.h"

struct PusherLoader::Step {
	const char* id;
	double weight;
	const char* label;
	Flow<> (PusherLoader::*work)();
	bool once = false;  // for each machine and process
};

static constexpr double PARTS = 0.2, ROOM = 0.25, CABINET = 0.2;  // shares of the bar that fill while they go on

const std::vector<PusherLoader::Step> PusherLoader::STEPS = {
	{"parts", PARTS, "Unpacking the parts", &PusherLoader::unpack},
	{"paint", 0.1, "Mixing the paint", &PusherLoader::mix_paint},
	{"room", ROOM, "Switching on the room", &PusherLoader::warm_room, true},
	{"cabinet", CABINET, "Bolting the cabinet together", &PusherLoader::warm_cabinet, true},
	{"coins", 0.15, "Racking the coins", &PusherLoader::rack_coins},
	{"marquee", 0.1, "Plugging in the marquee", nullptr},
};

static constexpr const char* PICTURES[] = {"assets/cabinet", "assets/coins", "assets/things"};
static constexpr double SLICE = 25;  // ms of a frame that building takes

// ---- The road

void PusherLoader::enter() {
	if (tree()->scene() != this) {
		begin();
		handed_over_ = true;
		return;
	}
	tree()->back_quits = false;
	const Opening next = Opening::next(Arcade::client(*tree()));
	opening_ = next.machine;
	kept_ = next.duel.empty() && next.daily.empty();
	Machines::playing = opening_;  // the room leaves it out of the neighbours
	screen_ = &make<LoadingScreen>(Machines::title(opening_));
	screen_->home_pressed.connect(*this, [this] { go_home(); });
	start(open_up());
}

void PusherLoader::leave() {
	if (!table) {  // what was asked for didn't come to be, and ends no run that waits
		Arcade::pending_daily.clear();
		Machines::pending = {};
	}
	PusherScene::leave();
}

Id PusherLoader::machine_to_keep() const {
	if (table) return PusherScene::machine_to_keep();
	return kept_ ? opening_ : Id();
}

Flow<> PusherLoader::open_up() {
	for (const Step& step : STEPS) {
		if (step.once && warmed.contains(opening_)) {
			done_ += step.weight;
			continue;
		}
		step_ = step.id;
		screen_->show_step(step.label, done_);
		co_await next_frame();  // the card shows it first
		if (leaving()) co_return;
		if (step.work) co_await (this->*step.work)();
		done_ += step.weight;
		screen_->set_progress(done_);
	}
	warmed.insert(opening_);
	handed_over_ = true;
	screen_->finish();
	loaded();
}

// ---- The steps

Flow<> PusherLoader::unpack() {
	std::vector<std::string> pictures;
	for (const char* folder : PICTURES)
		for (const std::string& picture : Texture::in_folder(folder)) pictures.push_back(picture);
	if (!has_display()) pictures.clear();
	std::erase_if(pictures, [](const std::string& picture) { return !Texture::load_ahead(picture); });
	const Workers::Task things = Things::prepare();
	for (double loaded = 0; loaded < std::ssize(pictures);) {
		loaded = 0;
		for (const std::string& picture : pictures) loaded += Texture::is_loaded(picture);
		screen_->set_progress(done_ + PARTS * loaded / std::ssize(pictures));
		if (loaded < std::ssize(pictures)) co_await next_frame();
	}
	while (has_display() && !things.done()) co_await next_frame();
}

Flow<> PusherLoader::mix_paint() {
	if (!has_display()) co_return;
	Surface::grime();
	for (int kind = Coin::GOLD; kind <= Coin::SHARD; ++kind) CoinLook::material(kind);
	CoinLook::prize_material();
	CoinLook::mesh();
	Things::material();
	for (int thing = Things::DUCK; thing <= Things::KEY; ++thing) Things::mesh(thing);
}

// Piece by piece, a few in a frame; nothing of it is shown.
Flow<> PusherLoader::build_pictures(World& world, double share) {
	world.set_camera(nullptr);
	std::vector<Ref<Node>> pieces{world.make<Node>("Nothing")};  // what every picture takes, in a frame of its own
	world.each_in_branch([&](Node& node) {
		if (dynamic_cast<Drawn*>(&node)) pieces.push_back(node);
	});
	if (!Clock::taken()) co_await next_frame();  // making them took this one
	double began = Clock::real_seconds();
	for (size_t i = 0; i < pieces.size(); ++i) {
		while (pieces[i] && !Screen::warm(*pieces[i], SLICE)) co_await next_frame();  // some go by themselves
		if (Clock::taken() || (Clock::real_seconds() - began) * 1000 < SLICE) continue;
		screen_->set_progress(done_ + share * i / pieces.size());
		co_await next_frame();
		began = Clock::real_seconds();
	}
	world.free_now();
}

Flow<> PusherLoader::warm_room() {
	if (!has_display()) co_return;
	World& world = make<World>("WarmRoom");
	world.make<Stage>();
	co_await build_pictures(world, ROOM);
}

Flow<> PusherLoader::warm_cabinet() {
	if (!has_display()) co_return;
	World& world = make<World>("WarmCabinet");
	Spatial& cabinet = world.make<Spatial>("Cabinet");
	if (MachineLook* look = MachineLook::of(opening_)) look->warm(cabinet, *Machines::make(opening_));
	for (int kind = Coin::GOLD; kind <= Coin::SHARD; ++kind) {
		cabinet.make<MeshNode>("Coin", CoinLook::mesh(), CoinLook::material(kind));
		cabinet.make<Instances>("Coins", CoinLook::mesh(), CoinLook::material(kind)).set_count(3);
	}
	for (int thing = Things::DUCK; thing <= Things::KEY; ++thing) cabinet.make<MeshNode>("Thing", Things::mesh(thing), Things::material());
	cabinet.make<Instances>("Things", Things::mesh(Things::DIE), Things::material()).set_count(1);
	Feel::warm(cabinet);
	AllSurprises::warm(cabinet);
	co_await build_pictures(world, CABINET);
}

Flow<> PusherLoader::rack_coins() {
	begin();
	if (has_display()) PrizeTokens::picture(*tree(), Prizes::ids().front());  // drawn under the card, for the first prize
	co_return;
}
