#include "src/online/update_check.h"

#include "engine/base/switches.h"
#include "engine/base/text.h"

std::string UpdateCheck::version_label() {
	const int64_t code = BuildSettings::get("app/version_code").whole();
	return Text::filled("%s (%s)", BuildSettings::get("app/version").text(), code == 0 ? "dev" : Text::of(code));
}
