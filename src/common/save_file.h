#pragma once

#include "engine/base/fields.h"
#include "src/common/safe_json.h"

// The file of a save that lists its fields and knows its `path`; without one nothing is read or written.
namespace SaveFile {

// Makes the save anew from what the file holds. Answers the keys of another version, which `write` keeps as they are.
template <class Save>
Map read(Save& save) {
	save = Save(save.path);
	return save.path.empty() ? Map() : Fields::read(save, SafeJson::read_save(save.path).map());
}

// False while the disk has no room for it.
template <class Save>
bool write(const Save& save, const Map& others) {
	return save.path.empty() || SafeJson::keep(save.path, Fields::save(save, others));
}

}  // namespace SaveFile
