/*
 * Finds an installed typeface that shows a character by asking fontconfig, and loads it. Faces
 * loaded earlier are tried first, then the list of characters already missed, and only then the
 * system. Finds and misses are kept until the process ends, apart for bold and regular. Built
 * without fontconfig, the answer is null for every character.
 */
#include "engine/canvas/machine_faces.h"

#include "engine/canvas/face.h"

#ifdef HAS_FONTCONFIG
#include <fontconfig/fontconfig.h>
#include <set>

namespace {

template <auto destroy>
struct Ends {
	void operator()(auto* held) const { destroy(held); }
};
using Pattern = std::unique_ptr<FcPattern, Ends<FcPatternDestroy>>;
using Letters = std::unique_ptr<FcCharSet, Ends<FcCharSetDestroy>>;

// What the system would take for it; that need not have the character.
Pattern nearest(char32_t character, bool bold) {
	const Letters letters(FcCharSetCreate());
	FcCharSetAddChar(letters.get(), character);
	const Pattern wanted(FcPatternCreate());
	FcPatternAddCharSet(wanted.get(), FC_CHARSET, letters.get());
	FcPatternAddString(wanted.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>("sans-serif"));
	FcPatternAddInteger(wanted.get(), FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_MEDIUM);
	FcPatternAddBool(wanted.get(), FC_SCALABLE, FcTrue);
	for (const char* without : {FC_COLOR, FC_VARIABLE}) FcPatternAddBool(wanted.get(), without, FcFalse);
	// Both substitutions have to come before the match, which expects the configured aliases and
	// the defaults to be filled in.
	FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
	FcDefaultSubstitute(wanted.get());
	FcResult result;
	return Pattern(FcFontMatch(nullptr, wanted.get(), &result));
}

std::unique_ptr<Face> find(char32_t character, bool bold) {
	const Pattern found = nearest(character, bold);
	// `letters` and `file` will point into the pattern, so `found` must live until the face is
	// loaded.
	FcCharSet* letters = nullptr;
	FcChar8* file = nullptr;
	int number = 0;
	FcBool bolder = FcFalse;
	if (!found || FcPatternGetCharSet(found.get(), FC_CHARSET, 0, &letters) != FcResultMatch || !FcCharSetHasChar(letters, character)) return nullptr;
	if (FcPatternGetString(found.get(), FC_FILE, 0, &file) != FcResultMatch) return nullptr;
	FcPatternGetInteger(found.get(), FC_INDEX, 0, &number);
	FcPatternGetBool(found.get(), FC_EMBOLDEN, 0, &bolder);
	return Face::in_file(reinterpret_cast<const char*>(file), number & INT32_MAX, bolder);
}

// Those in use, and what was looked for in vain.
struct Known {
	std::vector<std::unique_ptr<Face>> faces;
	std::set<char32_t> nowhere;
};

}  // namespace

const Face* MachineFaces::showing(char32_t character, bool bold) {
	// Never destroyed, so the faces handed out stay good until the process ends.
	static Known& regular = *new Known;
	static Known& heavy = *new Known;
	auto& [faces, nowhere] = bold ? heavy : regular;
	// A name stays in one face where that has all of it.
	for (const auto& face : faces)
		if (face->shows(character)) return face.get();
	if (nowhere.contains(character)) return nullptr;
	// The face is asked again, whatever the system's list said. The vector holds pointers, so
	// growing it doesn't move faces handed out before.
	if (std::unique_ptr<Face> face = find(character, bold); face && face->shows(character)) return faces.emplace_back(std::move(face)).get();
	nowhere.insert(character);
	return nullptr;
}
#else
const Face* MachineFaces::showing(char32_t, bool) { return nullptr; }
#endif
