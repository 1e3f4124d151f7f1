/*
 * Serves a single package and the manifest that describes it. publish fills both from one line of
 * words, and the two calls set up by serve read them; while release_ is nothing, both answer 404.
 */
#include "tools/services/releases.h"

#include "engine/base/files.h"
#include "engine/base/hash.h"

#include <filesystem>
#include <fstream>
#include <iomanip>
#include <sstream>

static constexpr const char* PACKAGE = "/app/release/package.apk";

static std::string sha256_of(const std::string& file) {
	Sha256 hash;
	std::ifstream in(file, std::ios::binary);
	// The last read comes up short and puts the stream into its fail state, so the loop goes by
	// gcount: a file of 2.5 MiB gives pieces of 1, 1 and 0.5 MiB, then 0 ends it.
	for (std::vector<char> piece(1 << 20); in.read(piece.data(), static_cast<std::streamsize>(piece.size())), in.gcount() > 0;)
		hash.feed(piece.data(), in.gcount());
	return hash.hex();
}

void Releases::serve(Desk& desk) {
	desk.on("GET", "/app/release/latest", [this](const Call& call) {
		auto channel = call.query.find("channel");
		bool ours = !release_.is_nothing() && channel != call.query.end() && channel->second == release_["channel"].text();
		return ours ? Answer{release_} : Answer::refused(404, "app.no_build");
	});
	desk.on("GET", PACKAGE, [this](const Call&) {
		return release_.is_nothing() ? Answer::refused(404, "app.no_build") : Answer{.file = file_};
	});
}

std::string Releases::publish(std::istream& words) {
	std::string file, name, word;
	int64_t code = 0;
	if (!(words >> std::quoted(file) >> code)) return "publish FILE CODE [NAME]";
	file = std::filesystem::absolute(file);
	if (Files::size(file) <= 0) return "no package " + file;
	// The name may be missing; then this read fails, name stays empty and the loop below ends at
	// once.
	words >> std::quoted(name);
	Map release = {{"channel", "quorvale"}, {"version_code", code}, {"version_name", name}, {"notes", ""}, {"apk_url", PACKAGE},
	               {"sha256", sha256_of(file)}, {"size_bytes", Files::size(file)}};
	while (words >> word) {
		std::string value;
		if (!(words >> std::quoted(value))) return "\"" + word + "\" wants a value";
		if (word == "sha256" || word == "notes") release.set(word, value);
		else if (word == "size") release.set("size_bytes", std::atoll(value.c_str()));
		else if (word == "url") release.set("apk_url", value);
		else return "what is \"" + word + "\"?";
	}
	// Set only once every word was understood, so a wrong command leaves the former release as it
	// was.
	file_ = file;
	release_ = release;
	return "";
}
