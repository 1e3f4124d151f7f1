/*
 * Describes the jar to the game floor as a name and a set of plain functions that open it, report
 * on it and list its pictures. best() and line() load the save file at each call, so they tell
 * what was last written there.
 */
#include "src/jar/screen/on_the_floor.h"

#include "engine/base/text.h"
#include "engine/geometry/texture.h"
#include "src/jar/screen/jar.h"

static std::unique_ptr<Node> open() { return std::make_unique<Jar>(); }

static JarSave save() {
	JarSave save;
	save.load_file();
	return save;
}

static int64_t best() { return save().best; }

static std::string line(const ArcadeClient*) {
	JarSave now = save();
	const std::string day = now.today(Days::today());
	// The count of plays decides, so a day played with a best of 0 still shows its 0.
	return "TODAY'S JAR: " + (now.daily_plays_on(day) > 0 ? Text::grouped(now.daily_best_on(day)) : "NOT PLAYED");
}

static std::vector<std::string> pictures() { return Texture::in_folder("assets/jar"); }

OnTheFloor jar_on_the_floor() { return {"jar", open, best, line, true, pictures}; }
