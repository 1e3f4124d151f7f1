#pragma once

#include "engine/base/value.h"

// What games count, as services and files tell it. A figure that nobody reaches in a lifetime of play is none: as a
// best it could never be beaten.
namespace Figures {
int64_t of(const Value& told);  // 0 for none
// Takes those that can't be out of an answer, however deep they stand there.
void believe(Value& answer);
}  // namespace Figures
