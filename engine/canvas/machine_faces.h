#pragma once

class Face;

// The typefaces that are installed on the machine, for names in scripts that ours don't have.
namespace MachineFaces {
// Null where none shows it, or where the system doesn't say what it has.
const Face* showing(char32_t character, bool bold);
}  // namespace MachineFaces
