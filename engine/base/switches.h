#pragma once

#include "engine/base/value.h"

#include <optional>

// What the build and the start of the process decide for the whole app.

// Named on/off marks that any code may set, read and take away ("quorvale_store",
// "quorvale_autoplay").
namespace Flags {
void set(Id name, bool on = true);
bool on(Id name);  // false when it was never set
bool known(Id name);
void remove(Id name);
}  // namespace Flags

// "app/version_code", "app/update_feed", "physics/gravity" ...: a value for each, with the
// build's defaults below what was set since.
namespace BuildSettings {
const Value& get(std::string_view name);
void set(std::string_view name, Value value);
// Reads an ini-like text: the section is the first part of the name, the key the rest.
void load(std::string_view ini);
std::vector<std::string> names(std::string_view prefix = "");
void clear();  // for tests
}  // namespace BuildSettings

// What this build was made with: "store", "mobile", "measuring", "debug".
namespace BuildFeatures {
bool has(Id feature);
void set(Id feature, bool on);  // for tests
}  // namespace BuildFeatures

// What the process was started with, the program's own name apart. The engine takes what it knows
// (--help tells); games look for theirs here.
namespace StartArguments {
void set(std::vector<std::string> arguments);
const std::vector<std::string>& all();
// What follows "NAME=", if it was given.
std::optional<std::string> value(std::string_view name);
}  // namespace StartArguments

// Whether anything is drawn at all. Rules run the same without; looks are never made.
bool has_display();
void set_has_display(bool yes);
