#pragma once

#include "engine/sound/clip.h"

#include <span>
#include <string>
#include <utility>
#include <vector>

// A game's sounds by name, in the order in which they are made, each with the tones of its synthesizer (see Tones).
template <class Tone>
using SoundTable = std::vector<std::pair<std::string, std::vector<Tone>>>;

template <class Tone>
std::vector<std::string> names_of(const SoundTable<Tone>& table) {
	std::vector<std::string> names;
	for (const auto& [name, tones] : table) names.push_back(name);
	return names;
}

// Null for a name that the table doesn't have.
template <class Tone>
ClipRef render_named(const SoundTable<Tone>& table, const std::string& clip, ClipRef (*render)(std::span<const Tone>)) {
	for (const auto& [name, tones] : table)
		if (name == clip) return render(tones);
	return nullptr;
}
