#include "src/online/rules/rules_print.h"

#include "engine/base/constants.h"
#include "engine/base/files.h"
#include "engine/base/hash.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/physics/world.h"
#include "engine/physics2d/world2d.h"
#include "src/online/boards/public_board.h"
#include "src/online/rules/rules_by_hand.h"

#include <cmath>
#include <map>

namespace {

using Names = std::vector<std::string>;

// Moves up when bodies move otherwise than before though no physics setting changed.
constexpr const char* ENGINE = "1.0";
constexpr const char* DICTIONARY = "assets/words/dict/words";
constexpr double EDGE_SHIFT = 0.0455;  // halves that two phones work out a hair apart still round alike

struct Board {
	Names modules;
	enum { NONE, IN_3D, IN_2D } physics = NONE;
	Names parts;           // that others add
	int code_changes = 0;  // counts changes of the rules that no constant shows
};

Board pusher(const std::string& machine) {
	return {{"run", "table", "coin", "run/upgrades", "run/house_rules", "run/picks", "run/prizes", "run/album_sets", "machines/machine_layout",
	         machine}, Board::IN_3D, {"things"}};
}

const std::map<std::string, Board> BOARDS = {
	{"pusher", pusher("machines/pusher")},
	{"tower", pusher("machines/tower")},
	{"pegs", pusher("machines/pegs")},
	{"jar", {{"jar/jar_ladder", "jar/jar_table", "jar/jar_token"}, Board::IN_2D}},
	{"tall_order", {{"tall_order/tall_order_game"}}},
	{"vuzaredadarod", {{"vuzaredadarod/butter_machine", "vuzaredadarod/butter_claw", "vuzaredadarod/butter_plush", "vuzaredadarod/butter_chase",
	                    "run/prizes"}, Board::IN_3D, {"plush_radii"}}},
	{"dig", {{"dig/dig_data", "dig/dig_game", "dig/dig_world", "dig/dig_daily", "dig/dig_survey"}}},
	{"city", {{"city/city_data"}}},
	{"picnic", {{"picnic/picnic_game"}}},
	{"words", {{"words/rules/words_game", "words/rules/words_house"}}},
};

bool is_machine(const Board& board) { return board.parts == Names{"things"}; }

std::map<std::string, std::function<Value()>>& parts() {
	static std::map<std::string, std::function<Value()>> all;
	return all;
}

std::map<std::string, std::string>& prints() {
	static std::map<std::string, std::string> all;
	return all;
}

const Board* find(const std::string& id) {
	const auto board = BOARDS.find(id);
	if (board != BOARDS.end()) return &board->second;
	Log::warning("RulesPrint: no board " + id);
	return nullptr;
}

bool complete(const std::string& id, const Board& board) {
	const Names there = Constants::modules();
	return std::ranges::all_of(board.modules, [&](const std::string& module) { return std::ranges::binary_search(there, module); }) &&
	       std::ranges::all_of(board.parts, [](const std::string& part) { return parts().contains(part); }) &&
	       (id != "words" || Files::has_asset(DICTIONARY));
}

bool is_display_text(const Value& key, const Value& value) {
	static const Names KEYS = {"name", "blurb", "line", "help", "text", "tag", "perk_name", "perk_blurb"};
	return key.is_text() && value.is_text() && std::ranges::count(KEYS, key.text()) > 0;
}

}  // namespace

// ---- Values as text

std::string RulesPrint::num(double value, int digits) {
	if (!std::isfinite(value)) return std::isnan(value) ? "nan" : value > 0 ? "inf" : "-inf";
	int64_t scale = 1;
	for (int i = 0; i < digits; ++i) scale *= 10;
	const int64_t steps = to_int(std::floor(value * double(scale) + 0.5 + EDGE_SHIFT)), whole = std::abs(steps);
	std::string fraction = std::to_string(whole % scale);
	fraction.insert(0, digits - fraction.size(), '0');
	fraction.erase(fraction.find_last_not_of('0') + 1);
	return (steps < 0 ? "-" : "") + std::to_string(whole / scale) + (fraction.empty() ? "" : "." + fraction);
}

static Value canon_map(const Map& map, int digits) {
	Map out;
	for (const auto& [key, value] : map) {
		if (value.is(Value::COLOR) || is_display_text(key, value)) continue;
		const Value name = RulesPrint::canon(key);
		out.set(name.is(Value::TEXT) ? name : Value(Json::print(name)), RulesPrint::canon(value, digits));
	}
	return out;
}

namespace {

// One way for each kind that a Value can hold.
struct Canon {
	int digits;

	std::string number(double v) const { return RulesPrint::num(v, digits); }
	template <class... T>
	Value numbers(T... v) const { return List{number(v)...}; }
	template <class T>
	Value items(const std::vector<T>& v) const {
		List list;
		for (const T& item : v) list.push_back(RulesPrint::canon(Value(item), digits));
		return list;
	}

	Value operator()(std::monostate) const { return "nil"; }
	Value operator()(bool v) const { return v ? "true" : "false"; }
	Value operator()(int64_t v) const { return std::to_string(v); }
	Value operator()(double v) const { return number(v); }
	Value operator()(const std::string& v) const { return "s:" + v; }
	Value operator()(Id v) const { return "s:" + v.text(); }
	Value operator()(const Color&) const { return "colour"; }
	Value operator()(const Vec2& v) const { return numbers(v.x, v.y); }
	Value operator()(const Vec2i& v) const { return numbers(v.x, v.y); }
	Value operator()(const Vec3& v) const { return numbers(v.x, v.y, v.z); }
	Value operator()(const Vec4& v) const { return numbers(v.x, v.y, v.z, v.w); }
	Value operator()(const Quat& v) const { return numbers(v.x, v.y, v.z, v.w); }
	Value operator()(const Rect& v) const { return List{(*this)(v.position), (*this)(v.size)}; }
	Value operator()(const Basis& v) const { return List{(*this)(Vec3(v[0])), (*this)(Vec3(v[1])), (*this)(Vec3(v[2]))}; }
	Value operator()(const Transform& v) const { return List{(*this)(v.basis), (*this)(v.origin)}; }
	template <class T>
	Value operator()(const std::vector<T>& v) const { return items(v); }
	Value operator()(const Map& v) const { return canon_map(v, digits); }
};

}  // namespace

Value RulesPrint::canon(const Value& value, int digits) { return value.visit(Canon{digits}); }

// ---- The record

std::vector<std::string> RulesPrint::scripts_for(const std::string& id) {
	const Board* board = find(id);
	if (!board) return {};
	Names modules = board->modules;
	if (is_machine(*board))
		for (const std::string& module : Constants::modules())
			if (module.starts_with("surprises/")) modules.push_back(module);
	return modules;
}

Map RulesPrint::script_rules(const std::string& module) {
	const auto left_out = RulesByHand::NOT_RULES.find(module);
	Map rules;
	for (const auto& [name, value] : Constants::of(module)) {
		const bool counts = left_out == RulesByHand::NOT_RULES.end() || !left_out->second.contains(name.text());
		if (counts && !value.is(Value::COLOR)) rules.set(name, canon(value));
	}
	return rules;
}

Map RulesPrint::rules(const std::string& id) {
	const Board* board = find(id);
	if (!board) return {};
	Map constants, statics, set_in_place;
	for (const std::string& module : scripts_for(id)) {
		constants.set(module, script_rules(module));
		if (const Value& defaults = RulesByHand::STATIC_DEFAULTS[module]; !defaults.is_nothing()) statics.set(module, canon(defaults));
		if (const Value& physics = RulesByHand::INLINE[module]; !physics.is_nothing()) set_in_place.set(module, canon(physics));
	}
	Map record = {{"board", id}, {"code_changes", std::to_string(board->code_changes)}, {"consts", constants}};
	if (!statics.empty()) record.set("statics", statics);
	if (!set_in_place.empty()) record.set("inline", set_in_place);
	if (board->physics != Board::NONE) {
		Map settings;
		for (const auto& [name, value] : board->physics == Board::IN_3D ? PhysicsWorld::settings() : World2D::settings())
			settings.set(name, canon(value));
		record.set("engine", ENGINE);
		record.set("physics", settings);
	}
	for (const std::string& part : board->parts)
		if (parts().contains(part)) record.set(part, parts().at(part)());
	if (is_machine(*board)) record.set("surprises", parts().contains("surprises") ? parts().at("surprises")() : List());
	if (id == "words") {
		const std::optional<std::string> dictionary = Files::read_asset(DICTIONARY);
		record.set("word_list", dictionary ? sha256_hex(*dictionary) : "");
	}
	return record;
}

std::string RulesPrint::hash_of(const Map& record) { return sha256_hex(Json::print(record)).substr(0, 12); }

std::string RulesPrint::of(const std::string& id) {
	const auto known = prints().find(id);
	if (known != prints().end()) return known->second;
	const Board* board = find(id);
	if (!board) return "";
	return prints()[id] = complete(id, *board) ? hash_of(rules(id)) : "";
}

std::string RulesPrint::line() {
	std::string all;
	for (const PublicBoard::Info& board : PublicBoard::boards()) all += (all.empty() ? "" : " ") + board.id + "=" + of(board.id);
	return all;
}

void RulesPrint::add(const std::string& part, std::function<Value()> make) { parts()[part] = std::move(make); }
void RulesPrint::reset() { prints().clear(); }
void RulesPrint::set_for_test(const std::string& board, const std::string& print) { prints()[board] = print; }
