/*
 * Puts a biscuit together from a dough plate, icing and, where the icing is light, a darker rim
 * around it. The value picks the colours from BAKES. Materials and meshes are made at first use
 * and then shared by all biscuits alike, so a change to one of them shows on every biscuit that
 * has it.
 */
#include "src/words/pantry/biscuit.h"

#include "src/words/pantry/biscuit_shapes.h"
#include "src/words/rules/words_game.h"

static const std::map<int, WordsBiscuit::Bake> BAKES = {
	{1, {{0.95, 0.84, 0.63}, {0.78, 0.55, 0.28}, {0.22, 0.09, 0.045}, 0, 0}},
	{2, {{0.82, 0.57, 0.3}, {0.5, 0.27, 0.1}, {0.99, 0.96, 0.9}, 0.15, 0}},
	{5, {{1.0, 0.76, 0.26}, {0.8, 0.45, 0.08}, {0.32, 0.05, 0.035}, 0.85, 0.22}},
};
static constexpr double LETTER = 0.88, PIP = 0.25;  // heights of the typeface
// The plate's flat face lies at 0.9 of half its thickness, 0.9 * 0.11 = 0.099, so the icing starts
// just inside the dough and leaves no gap. It has to follow if SIZE.z changes.
static constexpr double FACE = 0.095;               // how far before its middle icing lies
static constexpr double RIM = 0.035;                // around light icing, which is hard to read on dough

const WordsBiscuit::Bake& WordsBiscuit::bake(int value) {
	const auto found = BAKES.find(value);
	return found == BAKES.end() ? BAKES.at(1) : found->second;
}

namespace {

struct Stuffs {
	MaterialRef dough, icing, rim;  // no rim: the icing is dark
};

const Stuffs& stuffs(int value) {
	static std::map<int, Stuffs> made;
	// A map keeps its entries in place as it grows, so references handed out earlier stay good.
	Stuffs& stuffs = made[value];
	if (stuffs.dough) return stuffs;
	const WordsBiscuit::Bake& bake = WordsBiscuit::bake(value);
	stuffs.dough = std::make_shared<Material>("words/biscuit");
	stuffs.dough->set("dough", bake.dough).set("baked", bake.baked).set("gloss", bake.gloss).set("glow", bake.glow);
	stuffs.icing = Material::plain(bake.icing, 0.4);
	stuffs.icing->set("specular", 0.4).set("coat", 0.35).set("coat_roughness", 0.25);
	// Of the bakes above only that for 2 has icing lighter than its dough.
	if (bake.icing.luminance() > bake.dough.luminance()) stuffs.rim = Material::plain(bake.baked.darkened(0.55), 0.7);
	return stuffs;
}

MeshRef iced(char letter, int value, double rim = 0) {
	static std::map<std::pair<char, double>, MeshRef> made;
	// The value is not part of the key though its figure is in the mesh: a letter must keep one
	// value.
	MeshRef& mesh = made[{letter, rim}];
	if (mesh) return mesh;
	mesh = std::make_shared<Mesh>();
	// The rim is wider but only 0.4 as deep, so the icing stands out above it.
	const double high = rim > 0 ? 0.4 : 1;
	// Letters come in small, from a to z, and are iced as capitals.
	mesh->append(*BiscuitShapes::letter(std::string(1, static_cast<char>(letter - 'a' + 'A')), LETTER, 0.085 * high, rim), Transform::at({-0.02, 0.6, FACE}));
	mesh->append(*BiscuitShapes::letter(std::to_string(value), PIP, 0.04 * high, 0.7 * rim), Transform::at({0.34, 0.17, FACE}));
	return mesh;
}

}  // namespace

WordsBiscuit::WordsBiscuit(char letter) : WordsBiscuit(letter, WordsGame::value(letter)) {}
std::unique_ptr<WordsBiscuit> WordsBiscuit::blank(int value) { return std::unique_ptr<WordsBiscuit>(new WordsBiscuit(0, value)); }

WordsBiscuit::WordsBiscuit(char letter, int value) : Spatial("Biscuit"), letter(letter), value(value) {
	static const MeshRef body = BiscuitShapes::plate(SIZE);
	make<MeshNode>("Dough", body, stuffs(value).dough);
	// Zero marks a blank: dough alone.
	if (!letter) return;
	make<MeshNode>("Icing", iced(letter, value), stuffs(value).icing).shadow = Drawn::NO_SHADOW;
	if (const MaterialRef& rim = stuffs(value).rim) make<MeshNode>("Rim", iced(letter, value, RIM), rim).shadow = Drawn::NO_SHADOW;
}
