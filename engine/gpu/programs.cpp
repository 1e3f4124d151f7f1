/*
 * Puts shader programs together from the engine's own texts and an effect's text, keeps each under
 * a key, and fills their uniforms. Programs picks the key from the shader, the use and the inputs
 * that a material leaves at 0, and builds a program when its key is first asked for. Program looks
 * up its uniforms' places once, when it is made. From then on apply() goes from a material's
 * values to GL calls and leaves out numbers that the uniform already holds. A program has to be in
 * use before set_page() or apply(), as glUniform calls reach only the current one.
 */
#include "engine/gpu/programs.h"

#include "engine/base/log.h"
#include "engine/gpu/store.h"

#include <cstring>

namespace {

// The numbers of a value, one after the other. Colours turn linear where light is worked with.
struct Numbers {
	// Points either into `own` or straight into the value that was given, so that value must
	// outlive this object, and a copy of this object would still point into the first one's `own`.
	// For a texture it stays null with a count of 0.
	const float* first = nullptr;
	size_t count = 0;
	float own[4];

	Numbers(const ShaderValue& value, bool linear) {
		std::visit([&](const auto& v) { take(v, linear); }, value);
	}

private:
	void keep(std::initializer_list<float> all) {
		std::copy(all.begin(), all.end(), own);
		first = own;
		count = all.size();
	}
	template <class T>
	void take(const T& v, bool linear) {
		if constexpr (std::is_arithmetic_v<T>) keep({static_cast<float>(v)});
		else if constexpr (std::is_same_v<T, Vec2>) keep({v.x, v.y});
		else if constexpr (std::is_same_v<T, Vec3>) keep({v.x, v.y, v.z});
		else if constexpr (std::is_same_v<T, Vec4>) keep({v.x, v.y, v.z, v.w});
		else if constexpr (std::is_same_v<T, Color>) {
			Color c = linear ? v.to_linear() : v;
			keep({c.r, c.g, c.b, c.a});
		} else if constexpr (!std::is_same_v<T, TextureRef>) {
			// Lists are read in place, without a copy: two elements of three floats each give 2 *
			// 12 / 4 = 6 numbers.
			first = reinterpret_cast<const float*>(v.data());
			count = v.size() * sizeof(v[0]) / sizeof(float);
		}
	}
};

// Answers a shader even if it failed, which the caller has to delete; failure shows only in what
// was added to `complaints`.
GLuint compile(GLenum stage, const std::string& text, std::string& complaints) {
	GLuint shader = glCreateShader(stage);
	const char* start = text.c_str();
	glShaderSource(shader, 1, &start, nullptr);
	glCompileShader(shader);
	GLint good = 0;
	glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
	if (!good) {
		char message[4096] = "";
		glGetShaderInfoLog(shader, sizeof message, nullptr, message);
		complaints += message;
	}
	return shader;
}

// Expects `complaints` to be empty, as any text in it counts as a failed stage and prevents
// linking. Both stages are compiled first, so that one attempt reports the mistakes of both.
bool link(GLuint program, const std::string& vertex, const std::string& fragment, std::string& complaints) {
	GLuint stages[] = {compile(GL_VERTEX_SHADER, vertex, complaints), compile(GL_FRAGMENT_SHADER, fragment, complaints)};
	GLint good = 0;
	if (complaints.empty()) {
		for (GLuint stage : stages) glAttachShader(program, stage);
		glLinkProgram(program);
		glGetProgramiv(program, GL_LINK_STATUS, &good);
		char message[4096] = "";
		if (!good) glGetProgramInfoLog(program, sizeof message, nullptr, message);
		complaints += message;
	}
	// GL keeps a deleted shader as long as it is attached, so a linked program loses nothing here.
	for (GLuint stage : stages) glDeleteShader(stage);
	return good;
}

// Whether an input holds anything but 0; `value` is null where the shader's own holds.
bool has(const ShaderInput& input, const ShaderValue* value) {
	// The first number alone decides, here and for a given value.
	if (!value) return !input.start.empty() && input.start[0] != 0;
	const Numbers given(*value, false);
	return given.count && given.first[0] != 0;
}

constexpr int ENGINE_FILES = 100;  // their numbers in compilers' messages begin here

// The version has to be the very first line in GLSL ES, so the defines come after it, each ending
// its own line. The effect replaces the word EFFECT where that fills a line; the line breaks on
// both sides stay. Without such a line the effect is left out.
std::string put_together(const std::string& defines, const std::string& engine, const std::string& effect) {
	std::string whole = "#version 300 es\n" + defines + engine;
	if (size_t at = whole.find("\nEFFECT\n"); at != std::string::npos) whole.replace(at + 1, 6, effect);
	return whole;
}

}  // namespace

// The initializers read the member `effect_`, since the parameter of nearly the same name has been
// moved from. The effect must not be null and the program must be linked already.
Program::Program(std::shared_ptr<const ShaderText> effect, GlProgram program)
	: effect_(std::move(effect)), program_(std::move(program)), moves_(effect_->moves()), coarse_(effect_->switched("COARSE")), kept_(effect_->switched("KEPT")),
	  hides_(!effect_->switched("UNLIT") && !effect_->switched("FARTHEST") && !effect_->has_holes()) {
	use();
	draw = place("draw");
	draw_layers = place("draw_layers");
	// GL_INVALID_INDEX is the largest unsigned number, so it is cast to compare with the signed
	// `block`. Programs without a Frame block skip the binding.
	if (GLint block = glGetUniformBlockIndex(program_.name(), "Frame"); block != GLint(GL_INVALID_INDEX))
		glUniformBlockBinding(program_.name(), block, 0);
	page_ = place("page");
	frame_size_ = place("frame.size");
	frame_time_ = place("frame.time");

	int units = 0;
	for (const ShaderInput& input : effect_->inputs()) {
		Slot slot{.input = &input, .place = place(input.name.text().c_str())};
		if (slot.place < 0) continue;  // the compiler left it out, as nothing depends on it
		if (input.kind == ShaderInput::PICTURE) {
			// Units are handed out from 0 in the order of the inputs, and only to pictures that
			// the compiler kept, so unused ones don't count towards the limit.
			slot.unit = units++;
			glUniform1i(slot.place, slot.unit);
			if (units > OWN_UNITS) Log::error(effect_->name() + ".glsl reads more pictures than phones can");
		}
		slots_.push_back(slot);
	}
	// Pairs a picture with the input that tells which part of it to show, such as `wood` with
	// `wood_part`. apply() passes over the latter, because set_picture() fills it.
	for (Slot& picture : slots_)
		for (size_t i = 0; picture.unit >= 0 && i < slots_.size(); ++i)
			if (slots_[i].input->name.text() == picture.input->name.text() + "_part") {
				picture.part = static_cast<int>(i);
				slots_[i].is_part = true;
			}
	const std::pair<const char*, int> OF_THE_ENGINE[] = {{"drawn_picture", PICTURE_UNIT},
														 {"letters", LETTERS_UNIT},
														 {"shadow_map", SHADOW_UNIT},
														 {"sky_map", SKY_UNIT},
														 {"rows", ROWS_UNIT},
														 {"free_map", FREE_UNIT},
														 {"light_map", LIGHT_UNIT},
														 {"way_map", WAY_UNIT},
														 {"noise_map", NOISE_UNIT}};
	// Samplers start out at unit 0, and a draw call fails if samplers of different types share a
	// unit, so each gets its own now. Names that a program lacks have place -1, which GL ignores.
	for (const auto& [name, unit] : OF_THE_ENGINE) glUniform1i(place(name), unit);
}

// `shown` may have a negative height, which turns the picture upside down; PagePass uses that for
// effects it keeps as pictures.
void Program::set_page(const Rect& shown, const Vec2& size, float time) {
	glUniform4f(page_, shown.position.x, shown.position.y, shown.size.x, shown.size.y);
	glUniform2f(frame_size_, size.x, size.y);
	glUniform1f(frame_time_, time);
}

// Spares looking up each input by name for every draw. The values are in the order of `slots_`,
// null where the material sets none, and point into the material, so they hold only while its
// version stays the same.
const Program::Known& Program::known(const Material& material) {
	Known& known = known_[material.id()];
	if (known.version == material.version()) return known;
	known.version = material.version();
	known.values.clear();
	for (const Slot& slot : slots_) known.values.push_back(material.get(slot.input->name));
	return known;
}

// Values in `own` go before the material's; what neither gives falls back to the shader's own
// start.
void Program::apply(const Material& material, const std::map<Id, ShaderValue>* own, Store& store) {
	const Known& values = known(material);
	// Backwards, since sending a new picture to the GPU binds it to the first unit.
	for (size_t i = slots_.size(); i-- > 0;) {
		Slot& slot = slots_[i];
		const ShaderValue* value = values.values[i];
		if (own)
			for (const auto& [name, its] : *own)
				if (name == slot.input->name) value = &its;
		if (slot.unit >= 0) set_picture(slot, value, store);
		else if (!slot.is_part) set(slot, value);
	}
}

void Program::set(Slot& slot, const ShaderValue* value) {
	const ShaderInput& input = *slot.input;
	if (!value) return send(slot, input.start.data(), input.start.size());
	Numbers given(*value, !effect_->flat());
	size_t width = input.width();
	// A list longer than the shader's array is cut to the array's size.
	if (input.length > 1 || given.count == width) return send(slot, given.first, std::min(given.count, input.start.size()));
	// One number stands for all; what a colour lacks is 1.
	float fitted[4] = {1, 1, 1, 1};
	// For three numbers, a single 0.5 becomes 0.5, 0.5, 0.5, and four given numbers lose the last.
	// For four, three given numbers get a 1 at the end. A value without numbers gives only ones.
	for (size_t i = 0; i < width && given.count; ++i)
		if (i < given.count || given.count == 1) fitted[i] = given.first[given.count == 1 ? 0 : i];
	send(slot, fitted, width);
}

void Program::set_picture(Slot& slot, const ShaderValue* value, Store& store) {
	const TextureRef* texture = value ? std::get_if<TextureRef>(value) : nullptr;
	if (!texture || !*texture) {
		Gl::bind(slot.unit, store.stand_in(slot.input->picture));
	} else {
		// A part of a larger picture has no texture of its own here: the whole is bound, and the
		// shader finds the part by the numbers sent below.
		const Texture& whole = (*texture)->whole() ? *(*texture)->whole() : **texture;
		GLuint name = store.texture(whole, slot.input->picture == "image");
		Gl::bind(slot.unit, name ? name : store.stand_in("clear"));
	}
	if (slot.part < 0) return;
	float part[4] = {0, 0, 1, 1};
	// In shares of the whole: a part at (50, 0) of size (100, 50) in a picture of 200 by 100 gives
	// 0.25, 0, 0.5, 0.5. A picture that is no part keeps 0, 0, 1, 1.
	if (texture && *texture && (*texture)->whole()) {
		Vec2 size = (*texture)->whole()->size(), from = (*texture)->part().position / size,
			 share = (*texture)->part().size / size;
		part[0] = from.x, part[1] = from.y, part[2] = share.x, part[3] = share.y;
	}
	send(slots_[slot.part], part, 4);
}

// Uniforms keep their values in the program between draws, so `holds` mirrors what was sent last.
// This works only if these places are set nowhere else.
void Program::send(Slot& slot, const float* numbers, size_t count) {
	if (slot.holds.size() >= count && !std::memcmp(slot.holds.data(), numbers, count * sizeof(float))) return;
	// After a shorter list, only that many numbers count as known, so a longer one is sent again
	// in full.
	slot.holds.assign(numbers, numbers + count);
	// GL counts elements, not floats: six numbers for a VEC3 are a length of 2.
	GLsizei length = static_cast<GLsizei>(count / slot.input->width());
	switch (slot.input->kind) {
	case ShaderInput::REAL: return glUniform1fv(slot.place, length, numbers);
	case ShaderInput::VEC2: return glUniform2fv(slot.place, length, numbers);
	case ShaderInput::VEC3: return glUniform3fv(slot.place, length, numbers);
	case ShaderInput::VEC4: return glUniform4fv(slot.place, length, numbers);
	default: {
		std::vector<GLint> whole(numbers, numbers + count);
		glUniform1iv(slot.place, length, whole.data());
	}
	}
}

// A text that failed to load is kept as null too, so it isn't tried again at each call; callers
// have to check for null.
const std::shared_ptr<const ShaderText>& Programs::text(const std::string& shader) {
	const auto [at, unknown] = texts_.try_emplace(shader);
	if (unknown) at->second = ShaderText::load(shader);
	return at->second;
}

Program& Programs::get(const std::string& shader, Use use) { return get(shader, use, ""); }

Program& Programs::get(const Material& material, const std::map<Id, ShaderValue>* own, Use use) {
	// Values in `own` can change without the material's version changing, so here the missing
	// inputs are worked out at every call.
	if (own) return get(material.shader(), use, missing(material, own));
	// The pointer kept here stays good because `effects_` owns each program through a unique_ptr
	// and none is removed in this code.
	Fitting& fitting = fitting_[use][material.id()];
	if (fitting.version != material.version()) fitting = {material.version(), &get(material.shader(), use, missing(material, nullptr))};
	return *fitting.program;
}

// What a program can do without, as words to leave out: " WITH_GLOSS WITH_DIM".
std::string Programs::missing(const Material& material, const std::map<Id, ShaderValue>* own) {
	// Names are added in the order of the shader's inputs, so the same set always gives the same
	// key.
	std::string names;
	if (const auto& effect = text(material.shader()))
		for (const ShaderInput& input : effect->inputs()) {
			if (!input.asked) continue;
			const auto its = own ? own->find(input.name) : std::map<Id, ShaderValue>::const_iterator();
			if (!has(input, own && its != own->end() ? &its->second : material.get(input.name))) names += " " + input.with();
		}
	return names;
}

Program& Programs::get(const std::string& shader, Use use, const std::string& without) {
	std::unique_ptr<Program>& kept = effects_[use][shader + without];
	// build() never answers null. If a shader fails, its substitute is kept under the failed
	// shader's key, so the error is logged once and not at every draw.
	if (!kept) kept = build(shader, use, without);
	return *kept;
}

std::unique_ptr<Program> Programs::build(const std::string& shader, Use use, const std::string& without) {
	struct Kind {
		const char *vertex, *fragment, *function, *otherwise;
	};
	// One row for each Use, in the order of that enum; the assertion below checks only their
	// number. `function` is what an effect must define, `otherwise` the shader that takes its
	// place if it can't be used.
	static const Kind KINDS[] = {{"engine/vertex", "engine/surface", "surface", "plain"},
	                                 {"engine/vertex", "engine/surface", "surface", "plain"},
	                                 {"engine/vertex", "engine/depth", "surface", "plain"},
	                                 {"engine/cover", "engine/sky", "sky", "sky/even"},
	                                 {"engine/page_vertex", "engine/page_effect", "paint", "canvas/nothing"}};
	static_assert(std::size(KINDS) == USES);
	const Kind& kind = KINDS[use];
	std::shared_ptr<const ShaderText> effect = text(shader);
	if (effect && !effect->has(kind.function)) {
		Log::error(shader + ".glsl has no function named " + kind.function);
		effect = nullptr;
	}
	if (effect) {
		// Shadows of cut-out effects go through the surface shader with DEPTH_ONLY instead of the
		// plain depth shader.
		bool cut_out = use == SHADOW && effect->switched("CUTOUT");
		std::string given = use == IN_ROOM ? "#define IN_ROOM\n" : "";
		// The spaces around both names keep WITH_DIM from being found inside a longer name such as
		// WITH_DIMMER.
		for (const ShaderInput& input : effect->inputs())
			if (input.asked && (without + " ").find(" " + input.with() + " ") == std::string::npos) given += "#define " + input.with() + "\n";
		// An effect with a function named vertex goes into both stages as a whole; VERTEX is
		// defined only in the vertex stage, so its text can tell them apart.
		std::string complaints, into_vertex = effect->has("vertex") ? effect->text() : "";
		GlProgram program;
		auto vertex = ShaderText::load(kind.vertex, ENGINE_FILES),
			 fragment = ShaderText::load(cut_out ? "engine/surface" : kind.fragment, ENGINE_FILES);
		std::string first =
			put_together(given + (into_vertex.empty() ? "" : "#define VERTEX\n#define BENDS\n"), vertex->text(), into_vertex);
		std::string second = put_together(given + (cut_out ? "#define DEPTH_ONLY\n" : ""), fragment->text(), effect->text());
		if (link(program.name(), first, second, complaints)) return std::make_unique<Program>(effect, std::move(program));
		Log::error("the shader " + shader + " does not compile:\n" + fragment->readable(effect->readable(complaints)));
	}
	// Tries the substitute with nothing left out. If the substitute itself fails, its name equals
	// `otherwise`, which ends the recursion.
	if (shader != kind.otherwise) return build(kind.otherwise, use, "");
	Log::error("nothing can be drawn without the app's own shaders");
	std::abort();
}

// The fragment text also serves as the program's effect, so its inputs and switches are the ones
// the constructor reads. There is no substitute for these shaders: failure ends the app.
Program& Programs::own(const std::string& vertex, const std::string& fragment, const std::string& defines) {
	std::unique_ptr<Program>& kept = own_[vertex + " " + fragment + " " + defines];
	if (kept) return *kept;
	auto first = ShaderText::load("engine/" + vertex), second = ShaderText::load("engine/" + fragment);
	GlProgram program;
	std::string complaints;
	if (!first || !second ||
		!link(program.name(), put_together(defines, first->text(), ""), put_together(defines, second->text(), ""),
			  complaints)) {
		Log::error("the app's own shader " + fragment + " does not compile:\n" + (second ? second->readable(complaints) : ""));
		std::abort();
	}
	kept = std::make_unique<Program>(second, std::move(program));
	return *kept;
}

// Takes the ids of materials and drops what was remembered for them, both the chosen programs and
// the pointers to their values. The programs themselves stay, since other materials may share
// them.
void Programs::forget(const std::vector<uint64_t>& materials) {
	if (materials.empty()) return;
	for (auto& use : fitting_)
		for (uint64_t id : materials) use.erase(id);
	for (auto& use : effects_)
		for (auto& [name, program] : use)
			for (uint64_t id : materials) program->forget(id);
}
