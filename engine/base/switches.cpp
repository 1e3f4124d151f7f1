#include "engine/base/switches.h"

#include "engine/base/json.h"

#include <map>
#include <set>

namespace {

std::map<Id, bool>& flags() {
	static std::map<Id, bool> all;
	return all;
}

struct Settings {
	std::map<std::string, Value, std::less<>> built, set;
};
Settings& settings() {
	static Settings all;
	return all;
}

std::set<Id>& features() {
	static std::set<Id> all{
#ifdef QUORVALE_STORE
		"store",
#endif
#ifdef __ANDROID__
		"mobile",
#endif
#ifdef QUORVALE_MEASURING
		"measuring",
#endif
#ifndef NDEBUG
		"debug",
#endif
	};
	return all;
}

bool display = false;

std::string_view trimmed(std::string_view text) {
	size_t from = text.find_first_not_of(" \t\r");
	return from == text.npos ? "" : text.substr(from, text.find_last_not_of(" \t\r") - from + 1);
}

}  // namespace

void Flags::set(Id name, bool on) { flags()[name] = on; }
bool Flags::on(Id name) { return known(name) && flags()[name]; }
bool Flags::known(Id name) { return flags().contains(name); }
void Flags::remove(Id name) { flags().erase(name); }

const Value& BuildSettings::get(std::string_view name) {
	static const Value nothing;
	for (const auto* from : {&settings().set, &settings().built})
		if (auto at = from->find(name); at != from->end()) return at->second;
	return nothing;
}

void BuildSettings::set(std::string_view name, Value value) { settings().set[std::string(name)] = std::move(value); }

void BuildSettings::load(std::string_view ini) {
	std::string section;
	while (!ini.empty()) {
		std::string_view line = trimmed(ini.substr(0, ini.find('\n')));
		ini.remove_prefix(std::min(ini.size(), ini.find('\n')));
		if (!ini.empty()) ini.remove_prefix(1);
		size_t equals = line.find('=');
		if (line.starts_with('[') && line.ends_with(']')) {
			section = std::string(trimmed(line.substr(1, line.size() - 2))) + "/";
		} else if (!line.starts_with(';') && !line.starts_with('#') && equals != line.npos) {
			std::string_view text = trimmed(line.substr(equals + 1));
			settings().built[section + std::string(trimmed(line.substr(0, equals)))] = Json::parse(text).value_or(text);
		}
	}
}

std::vector<std::string> BuildSettings::names(std::string_view prefix) {
	std::set<std::string> all;
	for (const auto* from : {&settings().set, &settings().built})
		for (const auto& [name, value] : *from)
			if (name.starts_with(prefix)) all.insert(name);
	return {all.begin(), all.end()};
}

void BuildSettings::clear() { settings() = {}; }

bool BuildFeatures::has(Id feature) { return features().contains(feature); }
void BuildFeatures::set(Id feature, bool on) {
	if (on) features().insert(feature);
	else features().erase(feature);
}

static std::vector<std::string>& arguments() {
	static std::vector<std::string> all;
	return all;
}

void StartArguments::set(std::vector<std::string> given) { arguments() = std::move(given); }
const std::vector<std::string>& StartArguments::all() { return arguments(); }

std::optional<std::string> StartArguments::value(std::string_view name) {
	std::string beginning = std::string(name) + "=";
	for (const std::string& argument : arguments())
		if (argument.starts_with(beginning)) return argument.substr(beginning.size());
	return std::nullopt;
}

bool has_display() { return display; }
void set_has_display(bool yes) { display = yes; }
