#pragma once

#include <string>

namespace UpdateCheck {
// "1.0.0 (214)"; a build that counts no releases is "dev".
std::string version_label();
}  // namespace UpdateCheck
