#include "engine/gpu/page_pass.h"

#include "engine/base/clock.h"

namespace {

// All areas are pixels of the page. Up to this one, a single draw call by a program that can do everything is cheaper than
// two by simpler ones.
constexpr double LARGE_AREA = 100'000;
// What stands still is kept as a picture only if that saves at least this much each time.
constexpr double WORTH_A_PICTURE = 1'000'000;
constexpr double OF_EFFECTS = 4;  // a pixel of an effect costs as much as so many others

// The factor is 2^64 divided by the golden ratio, as in Fibonacci hashing.
uint64_t mix(uint64_t hash, uint64_t with) { return (hash ^ with) * 0x9E3779B97F4A7C15ull ^ (hash >> 29); }

template <class T>
uint64_t mix_floats(uint64_t hash, const T& value) {
	static_assert(sizeof(T) % sizeof(float) == 0);
	const float* numbers = reinterpret_cast<const float*>(&value);
	for (size_t i = 0; i < sizeof(T) / sizeof(float); ++i) hash = mix(hash, std::bit_cast<uint32_t>(numbers[i]));
	return hash;
}

uint64_t hash_of(const CanvasScene::Part& part) {
	const uint64_t hash = mix(mix(1, part.id), static_cast<uint64_t>(part.drawing));
	return part.clip ? mix_floats(hash, *part.clip) : hash;
}

}  // namespace

void PagePass::prepare(const std::vector<CanvasScene::Part>& parts, const Vec2& page, const Vec2i& size, bool alone) {
	if (!times_drawn_++) build_programs();
	moves_ = false;
	page_ = page;
	size_ = size;
	shown_ = {{0, 0}, page};
	items_.update(parts);
	shows_still_ = false;
	arrange(alone ? take_still(parts) : all_of(parts), runs_);
	if (!shows_still_) still_picture_.drop();
	draw_kept(runs_);
	draw_coarse();
}

PagePass::Parts PagePass::all_of(const std::vector<CanvasScene::Part>& parts) {
	Parts all;
	for (const CanvasScene::Part& part : parts) all.push_back(&part);
	return all;
}

// Keeps what stands still as one picture, if that pays. Answers the parts that are left to be drawn each time.
PagePass::Parts PagePass::take_still(const std::vector<CanvasScene::Part>& parts) {
	std::vector<StillPage::Item> items;
	for (const CanvasScene::Part& part : parts) items.push_back({part.id, look_of(part), part.clip ? part.box.clipped(*part.clip) : part.box});
	still_.judge(items);
	Parts still, moving;
	double area = 0;
	const Rect all({0, 0}, page_);
	for (size_t i = 0; i < parts.size(); ++i) {
		(items[i].still ? still : moving).push_back(&parts[i]);
		if (!items[i].still) continue;
		const Vec2 seen = items[i].box.clipped(all).size;
		area += double(seen.x) * seen.y * (parts[i].list->batches.front().material ? OF_EFFECTS : 1);
	}
	shows_still_ = area - double(page_.x) * page_.y > WORTH_A_PICTURE;
	if (!shows_still_) return all_of(parts);
	const bool fresh = still_picture_.size != size_;
	const Rect stale = fresh ? all : still_.stale().grown(1).clipped(all);
	if (fresh || still_.stale() != Rect()) draw_still(still, stale);
	return moving;
}

// Another number whenever a texture's picture changed; a 3D view's counts as changed each time.
uint64_t PagePass::version_of(const Texture& texture) const {
	const Texture& whole = texture.whole() ? *texture.whole() : texture;
	return whole.painted() ? whole.version() : times_drawn_;
}

// Another number whenever the part looks different; with an effect that reads the time it does each time.
uint64_t PagePass::look_of(const CanvasScene::Part& part) {
	uint64_t look = mix_floats(mix_floats(hash_of(part), part.at), part.tint);
	for (const PageItems::Batch& batch : items_.of(part).batches) {
		if (batch.picture) look = mix(look, version_of(*batch.picture));
		for (const Material* material = batch.material.get(); material; material = material->next_pass.get()) {
			look = mix(look, program_of(*material).moves() ? times_drawn_ : material->version());
			for (const auto& [name, input] : material->inputs())
				if (const TextureRef* picture = std::get_if<TextureRef>(&input); picture && *picture) look = mix(look, version_of(**picture));
		}
	}
	return look;
}

void PagePass::draw_still(const Parts& still, const Rect& stale) {
	Parts needed;
	for (const CanvasScene::Part* part : still)
		if (part->box.meets(stale)) needed.push_back(part);
	arrange(needed, still_runs_);
	draw_kept(still_runs_);
	still_picture_.bind(size_);
	begin();
	draw_runs(still_runs_, stale);
	glBindVertexArray(0);
}

// Works out effects that are kept as pictures, where an item was drawn anew or comes into sight. Of those still beside the
// page it makes one at a time, so that they are ready before.
void PagePass::draw_kept(Runs& runs) {
	const Rect all = shown_;
	bool ahead = true;
	for (const Run& run : runs.all) {
		if (!run.kept) continue;
		PageItems::Item& item = *run.kept;
		const Vec2i size = glm::max(Vec2i(glm::round(item.box.size * Vec2(size_) / page_)), Vec2i(1));
		if (item.kept_drawing == item.drawing && item.kept.size == size) continue;
		if (!item.box.meets(all) && !std::exchange(ahead, false)) continue;
		item.kept_drawing = item.drawing;
		item.kept.bind(size);
		glClearColor(0, 0, 0, 0);
		glClear(GL_COLOR_BUFFER_BIT);
		begin();
		// Upside down: a texture's first row is its upper one, as in every picture.
		shown_ = {{item.box.position.x, item.box.end().y}, {item.box.size.x, -item.box.size.y}};
		Run making = run;
		making.kept = nullptr;
		draw_run(making, runs);
	}
	shown_ = all;
	glBindVertexArray(0);
}

// Works out effects that are soft all over, at half of the page's size.
void PagePass::draw_coarse() {
	size_t count = 0;
	for (Run& run : runs_.all) {
		if (!run.material || !program_of(*run.material).coarse()) continue;
		if (count == coarse_.size()) coarse_.push_back(std::make_unique<PageTarget>());
		PageTarget& target = *coarse_[count++];
		target.bind((size_ + 1) / 2);
		glClearColor(0, 0, 0, 0);
		glClear(GL_COLOR_BUFFER_BIT);
		begin();
		run.coarse = nullptr;
		draw_run(run, runs_);
		run.coarse = &target;
	}
	coarse_.resize(count);
	glBindVertexArray(0);
}

// ---- Draws

// Sorts the parts' batches into as few draw calls as their order allows.
void PagePass::arrange(const Parts& parts, Runs& runs) {
	uint64_t of = mix(1, items_.generation());
	for (const CanvasScene::Part* part : parts) of = mix(of, hash_of(*part));
	if (std::exchange(runs.of, of) == of) return;
	runs.all.clear();
	runs.stream.clear();
	for (const CanvasScene::Part* part : parts) {
		PageItems::Item& item = items_.of(*part);
		for (const PageItems::Batch& batch : item.batches) add(item, batch, *part, runs);
	}
	glBindVertexArray(items_.array().name());
	glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, runs.indices.name());
	glBufferData(GL_ELEMENT_ARRAY_BUFFER, runs.stream.size() * 4, runs.stream.data(), GL_STREAM_DRAW);
	runs.indices.weighs(runs.stream.size() * 4);
}

void PagePass::add(PageItems::Item& item, const PageItems::Batch& batch, const CanvasScene::Part& part, Runs& runs) {
	const Texture* picture = batch.picture.get();
	PageItems::Item* own = item.own_indices.made() ? &item : nullptr;
	const double area = batch.area * std::abs(part.at.x.x * part.at.y.y - part.at.x.y * part.at.y.x);
	Run* last = runs.all.empty() ? nullptr : &runs.all.back();
	if (last && (last->own != own || last->material || batch.material || last->clip != part.clip)) last = nullptr;
	if (last && picture && last->picture && last->picture != picture) last = nullptr;
	if (last && last->needs != batch.needs && last->area + area > LARGE_AREA) last = nullptr;
	if (!last) {
		runs.all.push_back({.first = own ? batch.first : static_cast<uint32_t>(runs.stream.size()),
							.own = own,
							.needs = batch.needs,
							.material = batch.material.get(),
							.clip = part.clip,
							.kept = batch.material && program_of(*batch.material).kept() ? &item : nullptr});
		last = &runs.all.back();
	}
	if (last->needs != batch.needs) last->needs |= batch.needs | PageItems::MIXED;
	if (picture) last->picture = picture;
	last->count += batch.count;
	last->area += area;
	if (!own) runs.stream.insert(runs.stream.end(), item.indices.begin() + batch.first, item.indices.begin() + batch.first + batch.count);
}

void PagePass::draw() {
	begin();
	if (shows_still_) {
		glDisable(GL_BLEND);
		as_it_is_->use();
		Gl::bind(0, still_picture_.picture.name());
		Gl::cover();
		glEnable(GL_BLEND);
	}
	draw_runs(runs_);
	glBindVertexArray(0);
}

void PagePass::begin() {
	Gl::pass = Gl::PAGE;
	glBindVertexArray(items_.array().name());
	glDisable(GL_DEPTH_TEST);
	glDisable(GL_CULL_FACE);
	glEnable(GL_BLEND);
	glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// Only pixels whose middles lie in `clip` are drawn from now on; without one, all.
void PagePass::scissor(const std::optional<Rect>& clip) {
	clip ? glEnable(GL_SCISSOR_TEST) : glDisable(GL_SCISSOR_TEST);
	if (!clip) return;
	constexpr float ASIDE = 0.003f;  // else rounding decides where middles lie exactly on the edge
	const Vec2 scale = Vec2(size_) / page_;
	const Vec2i from = glm::max(Vec2i(glm::ceil((clip->position - ASIDE) * scale - 0.5f)), Vec2i(0));
	const Vec2i to = glm::min(Vec2i(glm::floor((clip->end() - ASIDE) * scale - 0.5f)) + 1, size_);
	glScissor(from.x, size_.y - to.y, std::max(0, to.x - from.x), std::max(0, to.y - from.y));
}

void PagePass::draw_runs(Runs& runs, const std::optional<Rect>& within) {
	if (within) {
		scissor(within);
		glClearColor(0, 0, 0, 1);
		glClear(GL_COLOR_BUFFER_BIT);
	}
	bool is_cut = within.has_value();
	Rect held = within.value_or(Rect());
	for (const Run& run : runs.all) {
		const std::optional<Rect> clip = run.clip && within ? run.clip->clipped(*within) : run.clip ? run.clip : within;
		if (clip.has_value() != is_cut || (clip && *clip != held)) scissor(clip);
		is_cut = clip.has_value();
		held = clip.value_or(held);
		draw_run(run, runs);
	}
	if (is_cut) scissor({});
}

void PagePass::draw_run(const Run& run, Runs& runs) {
	use(run);
	glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, run.own ? run.own->own_indices.name() : runs.indices.name());
	Gl::draw(static_cast<int>(run.first), static_cast<int>(run.count), GL_UNSIGNED_INT);
}

// Builds all programs of the page at once, so that none has to be built in play.
void PagePass::build_programs() {
	as_it_is_ = &programs_.own("cover", "as_it_is");
	coarse_program_ = &programs_.own("page_vertex", "page_coarse");
	for (int needs = 0; needs < PageItems::ALL_NEEDS; ++needs) {
		const bool pictures = needs & PageItems::PICTURES, letters = needs & PageItems::LETTERS, mixed = needs & PageItems::MIXED;
		if (letters && !mixed) continue;  // letters always need both, see PageItems::keep
		own_programs_[needs] = &programs_.own("page_vertex", "page",
			std::string("#define TINTED\n") + (pictures ? "#define PICTURES\n" : "") + (letters ? "#define LETTERS\n" : "") + (mixed ? "#define MIXED\n" : ""));
	}
}

// Puts a run's program to use, with all that it reads.
void PagePass::use(const Run& run) {
	const Material* material = run.coarse ? nullptr : run.kept ? run.material->next_pass.get() : run.material;
	Program& program = run.coarse ? *coarse_program_ : material ? program_of(*material) : *own_programs_[run.kept ? PageItems::PICTURES : run.needs];
	program.use();
	// Before the material's pictures are bound, since sending a new one to the GPU binds it to their first unit.
	PageTarget* made = run.kept ? &run.kept->kept : run.coarse;
	GLuint picture = made ? made->picture.name() : run.picture ? store_.texture(*run.picture, !run.material) : 0;
	if (!picture) picture = store_.stand_in(run.picture ? "clear" : "white");
	if (material) {
		program.apply(*material, nullptr, store_);
		moves_ |= program.moves();
	}
	program.set_page(shown_, page_, material ? static_cast<float>(Clock::usec() % 3600'000'000 / 1e6) : 0);
	Gl::bind(Program::PICTURE_UNIT, picture);
	Gl::bind(Program::ROWS_UNIT, items_.rows());
	if (run.needs & PageItems::LETTERS) Gl::bind(Program::LETTERS_UNIT, items_.letters(), GL_TEXTURE_2D_ARRAY);
}

void PagePass::expect_pictures(const std::vector<CanvasScene::Part>& parts) const {
	for (const CanvasScene::Part& part : parts)
		for (const DrawList::Batch& batch : part.list->batches) {
			if (batch.kind != DrawList::Batch::GLYPHS) store_.expect(batch.texture.get());
			for (const Material* material = batch.material.get(); material; material = material->next_pass.get()) store_.expect(material->inputs());
		}
}
