#include "src/picnic/rules/picnic_save.h"

#include "engine/base/fields.h"
#include "src/common/safe_json.h"
#include "src/online/saves/save_merge.h"

void PicnicSave::load_file() {
	*this = PicnicSave(path);
	if (!path.empty()) Fields::read(*this, SafeJson::read(path).map());
}

bool PicnicSave::save_file() const { return path.empty() || SafeJson::write(path, Fields::save(*this)); }

static Map merge(const Map& mine, const Map& theirs, const std::string& today) { return SaveMerge(mine, theirs, today).raise({"best"}); }

GameRecord picnic_record() { return {.id = "picnic", .save = PicnicSave::PATH, .resume = PicnicSpot::PATH, .merge = merge, .phone_keys = {"fast"}}; }
