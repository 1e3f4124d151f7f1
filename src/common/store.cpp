/*
 * Decides whether this is the store edition and which name a game goes by. A flag set in the
 * process outranks the build's feature, and names from the table count only while the edition is
 * on.
 */
#include "src/common/store.h"

#include "engine/base/switches.h"

#include <algorithm>

namespace {

const Id FLAG = "quorvale_store";

struct StoreName {
	std::string_view id, name;
};
constexpr StoreName STORE_NAMES[] = {{"vuzaredadarod", "Razadi"}};

}  // namespace

bool Store::on() { return Flags::known(FLAG) ? Flags::on(FLAG) : BuildFeatures::has("store"); }
void Store::set_for_test(bool value) { Flags::set(FLAG, value); }
void Store::reset() { Flags::remove(FLAG); }

std::string Store::game_name(std::string_view id, std::string_view family_name) {
	if (on())
		for (const StoreName& row : STORE_NAMES)
			if (row.id == id) return std::string(row.name);
	return std::string(family_name);
}

std::string Store::game_name_caps(std::string_view id, std::string_view family_name) {
	std::string name = game_name(id, family_name);
	// `toupper` is undefined for negative values, hence the unsigned parameter.
	std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::toupper(c); });
	return name;
}
