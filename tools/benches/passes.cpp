// What each game's picture costs to draw at a phone's size, the graphics driver's share included, against the coin pusher's:
// with this machine's software driver, all processors' time together. Below each scene stand the shaders that take most of
// it, and how many MB it holds on the GPU. For trying changes by hand:
//
//	build/benches/passes [SCENE ...] [shots=FOLDER] [assets=FOLDER] [frames=N] [row=N]
//	                    [width=PIXELS] [scale=OF3D]
//
// `assets` is the folder above another "assets" (an older one's shaders, say); `shots` keeps the last picture of each; `row`
// is how deep "dig_lava" is. That driver works through both sides of every branch, which a GPU doesn't: count what the
// pixels really read before you believe it.

#include "engine/base/files.h"
#include "src/common/display_rate.h"
#include "tools/benches/scenes.h"
#include "tools/benches/shader_texts.h"

#include <ctime>
#include <map>

// ---- Between the engine and the driver: whose draws take how long

namespace {

double msec() { return 1000.0 * static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }

struct Listener {
	bool on = false;
	GLuint program = 0;
	double began = 0;
	std::map<GLuint, std::string> programs;  // their names
	std::map<std::string, double> msec;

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

}  // namespace

extern "C" {
void glAttachShader(GLuint program, GLuint shader) {
	static const auto real = driver<void(GLuint, GLuint)>("glAttachShader");
	const std::string& text = ShaderTexts::of(shader);
	if (text.find("gl_Position") == text.npos) listener.programs[program] = ShaderTexts::file_of(text);
	real(program, shader);
}
void glUseProgram(GLuint program) {
	static const auto real = driver<void(GLuint)>("glUseProgram");
	listener.change(program);
	real(program);
}
}

namespace {

int frames = 6;
std::string shots;
Vec2i size(OpenScene::PAGE);
double pusher_msec = 0;

void measure(const Scene& wanted) {
	OpenScene scene(wanted);
	scene.picture(size);
	const auto draw = [&] {
		scene.step();
		const double began = msec();
		listener.began = began;
		scene.draw(size);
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
	const DrawCounts& counts = scene.counts();
	if (pusher_msec == 0) pusher_msec = median;
	std::printf("%s.cost: %.2f  (%.0f ms, least %.0f; %d calls, %.0f MB)\n", wanted.name.c_str(), median / pusher_msec, median, whole.front(), counts.all(),
	            double(counts.memory) / 1e6);
	std::vector<std::pair<double, std::string>> parts;
	double sum = 0;
	for (const auto& [name, spent] : listener.msec) parts.emplace_back(spent, name), sum += spent;
	std::ranges::sort(parts, std::greater());
	for (const auto& [spent, name] : parts)
		if (spent > 0.03 * sum) std::printf("    %3.0f %%  %4.0f ms  %s\n", 100 * spent / sum, spent / frames, name.c_str());
	std::fflush(stdout);
	if (!shots.empty()) Files::write_whole(shots + "/" + wanted.name + ".png", scene.picture(size).png());
}

}  // namespace

int main(int count, char** arguments) {
	StartArguments::set({arguments + 1, arguments + count});
	frames = std::atoi(StartArguments::value("frames").value_or("6").c_str());
	shots = StartArguments::value("shots").value_or("");
	if (const auto assets = StartArguments::value("assets")) Files::set_asset_folder(*assets);
	open_arcade(OpenScene::PAGE);
	if (const auto width = StartArguments::value("width")) size = Vec2i(OpenScene::PAGE * (std::stof(*width) / OpenScene::PAGE.x));
	World::scale = DisplayRate::scale_for(size);
	if (const auto scale = StartArguments::value("scale")) World::scale = std::stod(*scale);
	for (const Scene& scene : wanted_scenes()) measure(scene);
}
