#include "src/picnic/rules/picnic_save.h"

#include "src/common/save_file.h"
#include "src/online/saves/save_merge.h"

void PicnicSave::load_file() { others_ = SaveFile::read(*this); }
bool PicnicSave::save_file() const { return SaveFile::write(*this, others_); }

static Map merge(const Map& mine, const Map& theirs, const std::string& today) { return SaveMerge(mine, theirs, today).raise({"best"}); }

GameRecord picnic_record() { return {.id = "picnic", .save = PicnicSave::PATH, .resume = PicnicSpot::PATH, .merge = merge, .phone_keys = {"fast"}}; }
