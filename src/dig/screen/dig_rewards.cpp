#include "engine/base/text.h"
#include "src/dig/screen/dig_messages.h"
#include "src/dig/yard/yard_words.h"

// What DigMessages tells of finds, jobs and claims.

using namespace UiKit;
using Dig = DigData;
using Text::filled;
using Text::upper;
using YardWords::money;

namespace {
constexpr double ENDING = 4;  // seconds from the plug until the claim counts as finished
constexpr Color WARM_WHITE(1, 0.97, 0.78);
}  // namespace

// ---- Finds

void DigMessages::hear_finds() {
	DigGame& game = stage_.game;
	game.picked.connect(*this, &DigMessages::picked);
	game.relic_found.connect(*this, &DigMessages::relic);
	game.flawless_picked.connect(*this, &DigMessages::flawless);
	game.geode_picked.connect(*this, [this](int c, int r) {
		stage_.buzz("grab");
		stage_.view.pickup_glint(c, r);
		say(quips.next("geode"), Dig::GEODE);
	});
	game.cargo_full.connect(*this, [this](int find) {
		stage_.sfx.play("full");
		stage_.buzz("lose");
		if (rested("full", 8)) say(filled(quips.next("full"), Text::lower(Dig::find_name(find))), find);  // the job has that place too
	});
	game.set_whole.connect(*this, &DigMessages::set_whole);
	game.job_done.connect(*this, &DigMessages::job_done);
	game.jobs_changed.connect(*this, [this] { copy_jobs(); });
}

void DigMessages::picked(int find, int c, int r) {
	constexpr int TOP_STEP = 5;  // of the streak's share
	static_assert((DigGame::STREAK_CAP - 1) / DigGame::STREAK_STEP > TOP_STEP - 0.01);
	const DigGame& game = stage_.game;
	const bool gem = DigView::is_gem(find), flawless = Dig::is_flawless(find);
	const int value = Dig::find_value(find), tier = value < 30 ? 0 : value < 150 ? 1 : value < 700 ? 2 : 3;
	const int step = std::clamp(game.streak - 1, 0, TOP_STEP);

	stage_.sfx.play("pick" + std::to_string(tier), Pitch(1 + 0.035 * step));
	if (gem) stage_.sfx.play("gem", Pitch(0.94 + 0.03 * tier));
	if (!gem) stage_.buzz(tier >= 2 ? "coin_hot" : "coin");
	else if (!flawless) stage_.buzz("dig_gem");
	stage_.view.find_flash(c, r, find);

	const Color base = gem ? lerp(DigView::find_hue(find), GOLD, 0.45) : GOLD;
	if (step == TOP_STEP && game.streak == TOP_STEP + 1) flash(GOLD, 0.25);
	const int64_t price = Dig::is_mineral(find) ? game.world->sale_value(Dig::base_find(find)) * (flawless ? Dig::FLAWLESS_MULT : 1) : value;
	std::string text = "+" + money(price + game.streak_paid);
	if (step > 0 && game.streak_paid > 0) text += "  x" + Text::of(std::round(game.streak_mult() * 100) / 100);
	const Vec2 at(c + 0.5, r + 0.3);
	pop(at, text, 48 + 6 * tier + 2 * step, lerp(base, WARM_WHITE, double(step) / TOP_STEP));
	stage_.hud.pops.fly(stage_.on_screen(at), stage_.hud.gauges.cargo_point(), DigArt::find_texture(find, flawless));
}

void DigMessages::relic(int find, int c, int r) {
	stage_.sfx.play("relic");
	stage_.buzz("special");
	stage_.view.kick(0.2);
	stage_.view.find_flash(c, r, find);
	const Dig::Relic& relic = Dig::relic(find);
	int have = 0;
	for (int i = 0; i < Dig::SET_SIZE; ++i) have += stage_.game.relics[relic.set * Dig::SET_SIZE + i];
	const bool pays = !stage_.game.leased && !std::exchange(relics_[find - Dig::RELIC_BASE], 1);
	stage_.hud.moments.card({.picture = DigArt::relic_texture(find),
	                         .title = upper(relic.name),
	                         .body = std::string(relic.blurb) + (pays ? "\n+" + money(relic.fee) : ""),
	                         .tag = filled("RELIC  ·  %s %d/%d", upper(Dig::SETS[relic.set].name), have, Dig::SET_SIZE),
	                         .color = PINK});
	if (pays) pop({c + 0.5, r + 0.3}, "+" + money(relic.fee), 60, PINK);
}

void DigMessages::flawless(int find, int c, int r) {
	stage_.buzz("lucky");
	stage_.view.kick(0.2);
	flash({0.6, 0.9, 1.0}, 0.35);
	const int64_t worth = stage_.game.world->sale_value(Dig::base_find(find)) * Dig::FLAWLESS_MULT;
	stage_.hud.moments.card({.picture = DigArt::find_texture(find, true),
	                         .title = upper(Dig::find_name(find)),
	                         .body = "Not a mark on it. Worth five times the usual: +" + money(worth) + ".",
	                         .tag = "FLAWLESS GEM",
	                         .color = CYAN,
	                         .so = on_this_trip()});
	pop({c + 0.5, r + 0.3}, "FLAWLESS", 54, CYAN);
}

void DigMessages::set_whole(int set, int64_t bonus) {
	stage_.buzz("cleared");
	stage_.view.kick(0.3);
	stage_.hud.moments.card({.picture = DigArt::relic_texture(Dig::RELIC_BASE + set * Dig::SET_SIZE),
	                         .title = upper(Dig::SETS[set].name),
	                         .body = filled("%s\nThe whole set is in. +%s", Dig::SETS[set].line, money(bonus)),
	                         .tag = "SET COMPLETE",
	                         .color = GOLD,
	                         .burst = true});
}

void DigMessages::copy_jobs() {
	for (size_t i = 0; i < jobs_.size(); ++i) jobs_[i] = stage_.game.jobs[i].text;
}

// What a sale has done is told with it.
void DigMessages::job_done(int slot, int64_t bonus) {
	const std::string done = "JOB DONE  +" + money(bonus), job = jobs_[slot].empty() ? "A job" : jobs_[slot];
	stage_.buzz("cash");
	if (stage_.game.state == DigGame::TOPSIDE) jobs_sold_ += (jobs_sold_.empty() ? "" : "\n") + done + "  ·  " + job;
	else stage_.hud.moments.say({.text = done + "\n" + job});
}

// ---- Claims

void DigMessages::hear_claims() {
	DigGame& game = stage_.game;
	game.plug_pulled.connect(*this, [this] { plug_pulled(); });
	game.claim_changed.connect(*this, &DigMessages::claim_changed);
	game.traded.connect(*this, [this](int64_t deeds) {
		stage_.buzz("level_up");
		const std::string paid = Text::counted(deeds, "DEEDS");
		if (stage_.game.has_all_marks()) return say(filled("TRADED IN. %s, and no Mark left to buy.", paid));
		const auto unspent = [&record = stage_.game, all = stage_.game.deeds] { return record.deeds == all; };
		stage_.hud.moments.say({.text = filled("TRADED IN. %s to spend on MARKS.", paid), .so = unspent});
	});
}

void DigMessages::plug_pulled() {
	stage_.buzz("boss");
	ending_ = ENDING;
	stage_.view.kick(1);
	flash({0.6, 0.85, 1}, 2.4);
	stage_.hud.moments.clear_queue();
	alarm("THE PLUG IS OUT. Hold on. Go up.", ENDING);
}

void DigMessages::count_down(double delta) {
	if (ending_ <= 0 || !stage_.game.has_ticks()) return;
	const auto halves = [this] { return static_cast<int>(std::ceil(ending_ * 2)); };
	const int before = halves();
	ending_ = std::max(0.0, ending_ - delta);
	if (halves() != before) {
		stage_.view.kick(0.55);
		stage_.buzz("pop");
	}
	if (ending_ == 0) say("The claim is finished. Come up and read the card.");
}

void DigMessages::claim_changed(int claim) {
	const Dig::Twist& twist = stage_.game.world->twist_rules();
	ending_ = 0;
	stratum_told_ = 0;
	told_.clear();
	stage_.buzz("level_up");
	if (stage_.game.twist < 0) say(filled("CLAIM %d. Richer. Meaner. Same grass.", claim));
	else say(filled("CLAIM %d: %s. %s", claim, upper(twist.name), twist.line), 0, 1.5 * DigWidgets::Moments::TOAST);
}
