#include "src/common/safe_json.h"

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"

Signal<std::string> SafeJson::wrote;
double SafeJson::fault_write_share = -1.0;

bool SafeJson::write(const std::string& path, const Value& data, bool tell) {
	return write_bytes(path, Json::print(data), tell);
}

bool SafeJson::write_bytes(const std::string& path, std::string_view bytes, bool tell) {
	if (path.empty()) return true;
	std::string_view stored = fault_write_share < 0 ? bytes : bytes.substr(0, to_int(bytes.size() * fault_write_share));
	if (!Files::write_whole(path, stored, bytes.size())) {
		Log::line("SAVE_WRITE_FAILED " + path);
		return false;
	}
	if (tell) wrote.emit(path);
	return true;
}

Value SafeJson::read(const std::string& path, const Value& fallback) {
	if (path.empty()) return fallback;
	std::optional<std::string> text = Files::read(path);
	if (!text || text->empty()) return fallback;
	if (std::optional<Value> parsed = Json::parse(*text)) return *parsed;
	set_aside(path);
	return fallback;
}

// One copy is kept for each file; an older one that is whole is worth more than a new broken one.
void SafeJson::set_aside(const std::string& path) {
	const std::string aside = path + ".broken";
	std::optional<std::string> older = Files::read(aside);
	if (older && Json::parse(*older)) Files::remove(path);
	else Files::rename(path, aside);
	Log::line("SAVE_BROKEN " + path);
}
