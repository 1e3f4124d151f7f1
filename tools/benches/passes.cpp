// What each game's picture costs to draw at a phone's size, the graphics driver's share included, against the coin pusher's:
// with this machine's software driver, all processors' time together. Below each scene stand the shaders that take most of
// it, and how many MB it holds on the GPU. For trying changes by hand:
//
//	build/benches/passes [SCENE ...] [shots=FOLDER] [assets=FOLDER] [frames=N] [row=N]
//
// `assets` is the folder above another "assets" (an older one's shaders, say); `shots` keeps the last picture of each; `row`
// is how deep "dig_lava" is. That driver works through both sides of every branch, which a GPU doesn't: count what the
// pixels really read before you believe it.

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/random.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/base/workers.h"
#include "engine/gpu/gpu.h"
#include "engine/tree/redraw.h"
#include "src/city/screen/the_city.h"
#include "src/city/view/city_view.h"
#include "src/common/display_rate.h"
#include "src/common/games.h"
#include "src/dig/screen/the_dig.h"
#include "src/dig/view/dig_view.h"
#include "src/online/arcade.h"
#include "src/pusher/scene/opening.h"
#include "tests/support/user_folder.h"
#include "tools/benches/hand.h"

#include <GLES3/gl3.h>
#include <dlfcn.h>

#include <ctime>
#include <filesystem>

// ---- Between the engine and the driver: whose draws take how long

namespace {

double msec() { return 1000.0 * static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }

struct Listener {
	bool on = false;
	GLuint program = 0;
	double began = 0;
	std::map<GLuint, std::string> sources, programs;  // a shader's text; a program's name
	std::map<std::string, double> msec;

	// The file whose first comment stands in the text; the engine's own count when no effect does.
	static std::string name_of(const std::string& text) {
		static const std::vector<std::pair<std::string, std::string>> files = [] {
			std::vector<std::pair<std::string, std::string>> all;
			const std::filesystem::path folder = Files::asset_path("assets/shaders");
			for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
				if (file.path().extension() != ".glsl" || file.path().parent_path().filename() == "shared") continue;
				const std::string whole = Files::read_asset(file.path().string()).value_or("");
				const size_t comment = whole.find("// ");
				if (comment == whole.npos) continue;
				all.emplace_back(std::filesystem::relative(file.path(), folder).replace_extension().string(), whole.substr(comment, whole.find('\n', comment) - comment));
			}
			std::ranges::stable_sort(all, {}, [](const auto& one) { return one.first.starts_with("engine/"); });
			return all;
		}();
		for (const auto& [name, line] : files)
			if (text.find(line) != text.npos) return name;
		return "others";
	}

	void change(GLuint to) {
		if (on && to != program) tell();
		program = to;
	}
	void tell() {
		static const auto finish = reinterpret_cast<void (*)()>(dlsym(RTLD_NEXT, "glFinish"));
		finish();
		const double now = ::msec();
		msec[programs[program]] += now - began;
		began = ::msec();
	}
} listener;

template <class F>
F* driver(const char* name) { return reinterpret_cast<F*>(dlsym(RTLD_NEXT, name)); }

}  // namespace

extern "C" {
void glShaderSource(GLuint shader, GLsizei count, const GLchar* const* texts, const GLint* lengths) {
	static const auto real = driver<void(GLuint, GLsizei, const GLchar* const*, const GLint*)>("glShaderSource");
	std::string& whole = listener.sources[shader] = "";
	for (int i = 0; i < count; ++i) whole += lengths && lengths[i] >= 0 ? std::string(texts[i], lengths[i]) : std::string(texts[i]);
	real(shader, count, texts, lengths);
}
void glAttachShader(GLuint program, GLuint shader) {
	static const auto real = driver<void(GLuint, GLuint)>("glAttachShader");
	const std::string& text = listener.sources[shader];
	if (text.find("gl_Position") == text.npos) listener.programs[program] = Listener::name_of(text);
	real(program, shader);
}
void glUseProgram(GLuint program) {
	static const auto real = driver<void(GLuint)>("glUseProgram");
	listener.change(program);
	real(program);
}
}

// ---- The scenes

namespace {

constexpr double FRAME = 1.0 / 60;
const Vec2 PAGE(1080, 2400);

int frames = 6;
std::string shots;
double pusher_msec = 0;

// A gallery between water and lava, with a shaft above it.
Node& deep_dig(Tree& tree, int row) {
	auto prepared = std::make_unique<DigGame>(7);
	DigGame& game = *prepared;
	DigWorld& world = *game.world;
	constexpr int MIDDLE = DigData::HOME_COL;
	for (int r = 0; r <= row; ++r) world.clear(MIDDLE, r);
	for (int c = 9; c <= 21; ++c) world.clear(c, row), world.clear(c, row - 1), world.set_kind(c, row + 1, DigData::ROCK);
	for (int c = 18; c <= 24; ++c) world.set_kind(c, row + 3, DigData::LAVA), world.set_kind(c, row + 4, DigData::LAVA);
	for (int c = 8; c <= 11; ++c) world.set_kind(c, row - 5, DigData::WATER), world.set_kind(c, row - 4, DigData::WATER);
	game.tiers.fill(5);
	game.fuel = game.tank();
	game.hull = game.max_hull();
	auto& dig = tree.root().make<TheDig>("", std::move(prepared));
	game.set_ticks(false);
	game.state = DigGame::DRIVE;
	game.on_trip = game.grounded = true;
	game.pos = game.prev_pos = Vec2(MIDDLE + 0.5, row + 1 - DigGame::RIG_H / 2 - 0.0005);
	game.deepest = row;
	game.advance(DigGame::DT);
	dig.view->snap();
	return dig;
}

Node& full_town(Tree& tree, double night, bool storm) {
	using D = CityData;
	constexpr std::array<D::Kind, 8> LOTS = {D::RES, D::RES, D::COM, D::RES, D::IND, D::RES, D::PARK, D::RES};
	auto town = std::make_unique<CityWorld>();
	town->own_all();
	for (int i = 0; i < CityTown::TILES; ++i) {
		const Vec2i at = CityTown::tile(i);
		if (town->kind[i] == D::WATER) continue;
		town->kind[i] = at.y % 3 == 0 || at.x % 8 == 0 ? D::ROAD : at.x % 8 == 4 && at.y % 6 == 1 ? D::POWER : LOTS[at.x % 8];
		town->level[i] = D::is_zone(town->kind[i]) ? i % 3 : 0;
	}
	town->survey();
	if (storm) town->omen = Id("storm"), town->omen_in = 2;
	auto& city = tree.root().make<TheCity>(std::move(town));
	city.view->night_fixed = night;
	return city;
}

struct Scene {
	std::string name;
	std::function<Node&(Tree&)> open;
	double seconds;  // of play before it is measured
};

std::vector<Scene> all_scenes() {
	std::vector<Scene> all;
	for (const Games::Game& game : Games::ALL)
		all.push_back({game.id == "vuzaredadarod" ? "claw" : game.id, [id = game.scene](Tree& tree) -> Node& {
			Node& scene = tree.root().add(Scenes::make(id));
			tree.set_scene(&scene, id);
			return scene;
		}, 15});
	all.push_back({"dig_lava", [](Tree& tree) -> Node& { return deep_dig(tree, std::atoi(StartArguments::value("row").value_or("804").c_str())); }, 2});
	all.push_back({"city_day", [](Tree& tree) -> Node& { return full_town(tree, 0, false); }, 2});
	all.push_back({"city_dusk", [](Tree& tree) -> Node& { return full_town(tree, 0.6, false); }, 2});
	all.push_back({"city_near", [](Tree& tree) -> Node& {
		Node& city = full_town(tree, 1, false);
		dynamic_cast<TheCity&>(city).view->look_at(CityView::spot(16, 16), CityView::ZOOM_MAX);
		return city;
	}, 2});
	all.push_back({"city_rain", [](Tree& tree) -> Node& { return full_town(tree, 0, true); }, 4});
	std::ranges::stable_partition(all, [](const Scene& scene) { return scene.name == "pusher"; });
	return all;
}

void measure(const Scene& scene) {
	const UserFolder folder;
	Seeds::fix(7);
	Arcade::pending_daily = {{"date", Opening::BENCH_DATE}, {"seed", 7}};
	const std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	Tree tree;
	Node& node = scene.open(tree);
	const Hand play = hand_on(node);
	const auto step = [&] {
		Workers::settle(10);
		Clock::advance(FRAME);
		play();
		Redraw::ask();
		tree.step(FRAME);
	};
	for (double left = scene.seconds; left > 0; left -= FRAME) step();
	gpu->picture(tree, PAGE, Vec2i(PAGE));
	const auto draw = [&] {
		step();
		const double began = msec();
		listener.began = began;
		gpu->draw(tree, PAGE, Vec2i(PAGE));
		listener.tell();
		return msec() - began;
	};
	std::vector<double> whole;
	for (int i = 0; i < frames; ++i) whole.push_back(draw());
	std::ranges::sort(whole);
	listener.msec.clear();
	listener.on = true;
	for (int i = 0; i < frames; ++i) draw();
	listener.on = false;

	const double median = whole[whole.size() / 2];
	if (pusher_msec == 0) pusher_msec = median;
	std::printf("%s.cost: %.2f  (%.0f ms, least %.0f; %d calls, %.0f MB)\n", scene.name.c_str(), median / pusher_msec, median, whole.front(), gpu->counts().all(),
	            double(gpu->counts().memory) / 1e6);
	std::vector<std::pair<double, std::string>> parts;
	double sum = 0;
	for (const auto& [name, spent] : listener.msec) parts.emplace_back(spent, name), sum += spent;
	std::ranges::sort(parts, std::greater());
	for (const auto& [spent, name] : parts)
		if (spent > 0.03 * sum) std::printf("    %3.0f %%  %4.0f ms  %s\n", 100 * spent / sum, spent / frames, name.c_str());
	std::fflush(stdout);
	if (!shots.empty()) Files::write_whole(shots + "/" + scene.name + ".png", gpu->picture(tree, PAGE, Vec2i(PAGE)).png());
}

}  // namespace

int main(int count, char** arguments) {
	StartArguments::set({arguments + 1, arguments + count});
	frames = std::atoi(StartArguments::value("frames").value_or("6").c_str());
	shots = StartArguments::value("shots").value_or("");
	if (const auto assets = StartArguments::value("assets")) Files::set_asset_folder(*assets);
	open_arcade(PAGE);
	World::scale = DisplayRate::scale_for(Vec2i(PAGE));
	std::vector<std::string> wanted;
	for (const std::string& argument : StartArguments::all())
		if (argument.find('=') == argument.npos) wanted.push_back(argument);
	for (const Scene& scene : all_scenes())
		if (wanted.empty() || std::ranges::count(wanted, scene.name)) measure(scene);
}
