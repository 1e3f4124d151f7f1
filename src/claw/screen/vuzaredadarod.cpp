#include "src/claw/screen/vuzaredadarod.h"

#include "engine/tree/inspect.h"
#include "engine/tree/tree.h"
#include "src/common/display_rate.h"

static const Question::Words LEAVE = {
	"WALK AWAY?", "Leaving ends this run and the tries left in it. Anything you won is already in your album.", "KEEP PLAYING"};
static constexpr double CARD_WAIT = 0.6, BOT_AGAIN = 2;  // seconds

// ---- A visit

void Vuzaredadarod::enter() {
	visit = &make<Visit>(*this, Visit::Plan{.game = ButterKeep::BOARD, .file = ResumeFile(ButterKeep::SPOT), .leave = LEAVE, .asks_new_process_only = true, .most_frames = 0});
	make<DisplayRate>();
	machine = &make<ButterMachine>();
	machine->rng = Random::unforeseen();
	machine->set_smooth(Spatial::Smooth::ON);
	look = &make<ButterLook>(*machine);  // it still sees a plush that the books take away
	keep = std::make_unique<ButterKeep>(*machine, visit->run(), !visit->autoplay());
	if (visit->autoplay()) bot_.emplace(*machine);
	build_display();
	listen();
	Inspect::name(*this, "claw", static_cast<ButterState&>(*machine));

	const bool resumed = visit->resume();
	if (FirstVisit::wanted(static_cast<int>(keep->save.runs), visit->autoplay(), resumed)) hud_->show_help();
	if (!resumed) start_run();
	refresh();
}

void Vuzaredadarod::build_display() {
	CanvasLayer& page = make<CanvasLayer>("Display");
	hud_ = &page.make<ButterHud>(*visit);
	win_card_ = &page.make<WinCard>(ButterHud::card_top());
	card_ = &page.make<ButterCard>(*visit);
	feel_ = &make<ButterFeel>(*machine, !visit->autoplay());
	show_ = &make<ButterShow>(*machine, *keep, *look, *hud_, *win_card_, *feel_);
	look->fit_camera(ButterHud::top_share(), ButterHud::bottom_share());
	look->set_swapped(keep->save.swapped);
	hud_->set_swapped(keep->save.swapped);
	hud_->bar->sound_switched.connect(*this, [this] { feel_->tap(); });
	hud_->swapped.connect(*this, &Vuzaredadarod::swap);
	hud_->stick->steered.connect(*this, [this](const Vec2& to) {
		if (!bot_) machine->stick = to;
	});
	hud_->drop->pressed.connect(*this, &Vuzaredadarod::drop);
	card_->again.connect(*this, [this] {
		feel_->tap();
		start_run();
	});
}

void Vuzaredadarod::listen() {
	machine->changed.connect(*this, &Vuzaredadarod::refresh);
	machine->dropped.connect(*this, [this] { visit->keep(); });  // no sudden end gives the try back
	machine->run_over.connect(*this, [this] { show_end(end_run()); });
	keep->run_kept.connect(*this, &Vuzaredadarod::post);
	visit->held_changed.connect(*this, [this] { attract(); });
	if (ArcadeClient* client = visit->client())
		client->replaced.connect(*this, [this](const std::vector<std::string>& kinds) {
			if (std::ranges::count(kinds, "pusher")) keep->album.load_file();
		});
}

void Vuzaredadarod::refresh() { hud_->show(*machine, keep->best_now()); }
void Vuzaredadarod::attract() { look->attract(visit->asking() || !machine->in_run); }

void Vuzaredadarod::hold(bool still) {
	if (still) hud_->stick->release();
	// With all that is being told: nobody reads it behind the question.
	for (Node* moving : std::initializer_list<Node*>{machine, look, hud_, show_, win_card_}) moving->set_held(still);
}

bool Vuzaredadarod::take_back(const Value& held) {
	if (!keep->restore(held)) return false;
	look->lay_out(keep->prizes());
	return true;
}

// Before the first try there is nothing to lose: what fell down the chute by itself is won all the same.
bool Vuzaredadarod::back_first() {
	if (!machine->in_run || machine->tries < machine->TRIES) return false;
	visit->walk_out();
	return true;
}

void Vuzaredadarod::walk_away() {
	if (machine->prizes > 0) end_run();
}

// ---- Play

void Vuzaredadarod::start_run() {
	visit->forget();
	card_->vanish();
	hud_->stick->release();
	keep->start_run();
	attract();
	feel_->coin_in();
}

// Who taps once more while the claw is busy doesn't mean the next try, nor does a thumb that steered there before SWAP.
void Vuzaredadarod::drop() {
	if (bot_ || visit->held()) return;
	if (!machine->can_drop()) haste_.begin();
	else if (!haste_.on() && machine->drop()) look->press();
}

void Vuzaredadarod::swap() {
	keep->save.swapped = !keep->save.swapped;
	keep->save.save_file();
	haste_.begin();
	hud_->stick->release();
	hud_->set_swapped(keep->save.swapped);
	look->set_swapped(keep->save.swapped);
	feel_->tap();
}

void Vuzaredadarod::frame(double delta) {
	machine->untimed = hud_->explains();
	hud_->drop->set_lit(machine->can_drop() && !haste_.on() && !tree()->page_is_new() && !visit->held());
	hud_->stick->follow(machine->hoist.swing / 0.3f);
	if (!bot_) return hud_->make_way(*card_);
	bot_->step(delta);
	over_for_ = machine->in_run ? 0 : over_for_ + delta;
	if (over_for_ >= BOT_AGAIN) start_run();
}

// ---- The end

ButterSave::Facts Vuzaredadarod::end_run() {
	const ButterSave::Facts facts = keep->end_run();
	visit->finish([this](const RunId& run) {
		keep->save.over = run.id;
		keep->save.save_file();
	});
	return facts;
}

// Also a run that was left, today or on another day: nothing is heard or seen of that.
void Vuzaredadarod::post(const ButterSave::Facts& facts) {
	visit->announce({.house = card_->house().run_of(facts.prizes), .board = ButterKeep::BOARD, .score = facts.prizes});
}

void Vuzaredadarod::show_end(const ButterSave::Facts& facts) {
	if (bot_) return;
	feel_->run_over(facts.new_best);
	attract();
	hud_->stick->release();
	card_->tell(*keep, facts, machine->chase);
	const double wait = std::max(CARD_WAIT, show_->left());
	card_->appear(wait);
	after(wait, [this] { win_card_->vanish(); });
}
