#include "src/jar/rules/jar_spot.h"

Value JarSpot::of(const JarTable& table, const JarKeep& keep) {
	if (table.drops == 0 || table.over) return {};
	return Map{{"version", VERSION}, {"table", table.snapshot()}, {"keep", keep.spot_state()}};
}

bool JarSpot::restore(const Value& spot, JarTable& table, JarKeep& keep) {
	if (spot["version"].whole() != VERSION || !spot["keep"].is(Value::MAP) || !table.restore(spot["table"])) return false;
	keep.restore_spot(table, spot["keep"]);
	return true;
}
