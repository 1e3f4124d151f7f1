#include "engine/app/drive.h"

#include "engine/app/app.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/sound/sound.h"
#include "engine/tree/inspect.h"
#include "engine/ui/inspect.h"
#include "engine/ui/touches.h"

#include <filesystem>
#include <functional>
#include <iomanip>
#include <iostream>
#include <map>
#include <sstream>

const char* const Drive::HELP =
	R"(open [SCENE]              lobby, main, jar ...; none: the app's own start
wait SECONDS              simulated time, in frames of 1/60 s; it waits for answers from the network
press F X Y | move F X Y | lift F X Y | tap X Y
tap "TEXT OR NAME"        the topmost visible, enabled control with that text or name
back | pause | resume | focus_out | focus_in | close
tilt X Y Z                what the phone's accelerometer reads, in m/s2
tree [NAME]               a JSON line a node: path, class, rect, text, visible, enabled
get OBJECT.FIELD          as JSON: run.bank, table.coins_on_table ...
problems                  what no screen should have: texts cut off, buttons covered ...
shot FILE.png             the whole screen (with --draw)
record FILE.wav SECONDS   goes on for so long and keeps what is heard
quit
)";

static constexpr double FRAME = 1.0 / 60;

// A file named by whoever drives lies where they are, not in the app's data.
static std::string path_here(std::istream& words) {
	std::string name;
	words >> std::quoted(name);
	return name.empty() ? "" : std::filesystem::absolute(name).string();
}

int Drive::run(std::istream& commands, std::ostream& answers) {
	int failed = 0;
	for (std::string line; std::getline(commands, line) && line != "quit";) {
		if (line.empty() || line[0] == '#') continue;
		std::string answer = obey(line);
		if (answer.starts_with("error: ")) failed = 1;
		answers << answer << (answer.ends_with('\n') ? "" : "\n") << std::flush;
	}
	return failed;
}

void Drive::wait(double seconds) {
	for (int64_t frames = rounded(seconds / FRAME); frames > 0 && !app_.tree().quitting(); --frames) app_.step(FRAME);
}

// Like a person, it sees a page before it taps there.
std::string Drive::tap(std::istream& words) {
	if (app_.tree().page_is_new()) wait(Tree::NEW_SECONDS + FRAME);
	Vec2 at;
	std::string rest;
	std::getline(words >> std::ws, rest);
	if (std::istringstream numbers(rest); numbers >> at.x >> at.y) {
		Touches::deliver(app_.tree(), {.phase = Touch::PRESS, .position = at});
		wait(2 * FRAME);
		Touches::deliver(app_.tree(), {.phase = Touch::LIFT, .position = at});
		return "";
	}
	std::string text;
	std::istringstream(rest) >> std::quoted(text);
	return Touches::tap(app_.tree(), rest.starts_with('"') ? text : rest);
}

std::string Drive::record(std::istream& words) {
	std::string file = path_here(words);
	double seconds = 0;
	if (!(words >> seconds)) return "record FILE.wav SECONDS";
	Sound::Capture heard;
	wait(seconds);
	return heard.save(file) ? "" : "cannot write " + file;
}

static std::string listing(Node& branch) {
	std::string lines;
	for (const Inspect::Seen& seen : Inspect::list(branch))
		lines += Json::print(Map{{"path", seen.path}, {"class", seen.node->class_name()}, {"rect", seen.rect}, {"text", seen.text},
		                         {"visible", seen.visible}, {"enabled", seen.enabled}}) + "\n";
	return lines;
}

std::string Drive::obey(const std::string& line) {
	std::istringstream words(line);
	std::string command;
	words >> command;
	Tree& tree = app_.tree();
	if (tree.quitting()) return "error: the app was left";

	// They answer what is wrong, or nothing; `answer` is what was asked for.
	std::string answer = "ok";
	auto finger = [&](Touch::Phase phase) {
		Touch touch{.phase = phase};
		if (!(words >> touch.finger >> touch.position.x >> touch.position.y)) return "FINGER X Y";
		Touches::deliver(tree, touch);
		return "";
	};
	auto notice = [&](Notice notice) {
		app_.input().notice(notice);
		return "";
	};
	const std::map<std::string, std::function<std::string()>> COMMANDS = {
		{"open", [&] {
			std::string scene;
			if (!(words >> scene)) scene = start_.text();
			if (!Scenes::exists(scene)) return "no scene " + scene;
			tree.change_scene(scene);
			wait(FRAME);
			return std::string();
		}},
		{"wait", [&] {
			double seconds = 0;
			if (!(words >> seconds)) return "wait SECONDS";
			wait(seconds);
			return "";
		}},
		{"press", [&] { return finger(Touch::PRESS); }},
		{"move", [&] { return finger(Touch::MOVE); }},
		{"lift", [&] { return finger(Touch::LIFT); }},
		{"tap", [&] { return tap(words); }},
		{"back", [&] { app_.input().back(); return ""; }},
		{"close", [&] { app_.input().close(); return ""; }},
		{"pause", [&] { return notice(Notice::PAUSED); }},
		{"resume", [&] { return notice(Notice::RESUMED); }},
		{"focus_out", [&] { return notice(Notice::FOCUS_OUT); }},
		{"focus_in", [&] { return notice(Notice::FOCUS_IN); }},
		{"tilt", [&] {
			Vec3 to;
			if (!(words >> to.x >> to.y >> to.z)) return "tilt X Y Z";
			app_.computer().lean(to);
			return "";
		}},
		{"tree", [&] {
			std::string name;
			Node* branch = words >> std::quoted(name) ? tree.root().find(name) : &tree.root();
			if (!branch) return "no node " + name;
			answer = listing(*branch);
			return std::string();
		}},
		{"get", [&] {
			std::string path;
			words >> path;
			std::optional<Value> found = Inspect::get(path);
			if (found) answer = Json::print(*found);
			if (found) return std::string();
			std::string names;
			for (const std::string& name : Inspect::names()) names += " " + name;
			return "no " + path + "; there are:" + names;
		}},
		{"problems", [&] {
			std::string lines;
			for (const std::string& problem : Inspect::problems(tree)) lines += Json::print(problem) + "\n";
			if (!lines.empty()) answer = lines;
			return "";
		}},
		{"shot", [&] {
			std::string file = path_here(words);
			std::optional<Picture> picture = app_.picture();
			if (!picture) return std::string("nothing is drawn without --draw");
			return Files::write_whole(file, picture->png()) ? "" : "cannot write " + file;
		}},
		{"record", [&] { return record(words); }},
		{"help", [&] { answer = HELP; return ""; }},
	};
	auto known = COMMANDS.find(command);
	std::string wrong = known == COMMANDS.end() ? "no command " + command + "; help lists them" : known->second();
	return wrong.empty() ? answer : "error: " + wrong;
}
