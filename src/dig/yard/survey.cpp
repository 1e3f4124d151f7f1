#include "src/dig/yard/survey.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "src/dig/world/dig_survey.h"
#include "src/dig/yard/yard_words.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled;

// ---- The chalkboard

static constexpr Color CHALK{0.93, 0.96, 0.9}, CHALK_DIM{0.93, 0.96, 0.9, 0.62}, SLATE{0.07, 0.17, 0.13}, RIM{0.42, 0.25, 0.12};

static Ground slate() {
	BoxStyle board{.fill = SLATE, .gloss = 0.12, .border = 9, .border_color = RIM, .radius = 14, .shadow_color = BLACK.with_alpha(0.4),
		.shadow_size = 10, .shadow_offset = {0, 5}, .margins = {26, 16, 18, 16}};
	return Ground(board.margins, [board](Canvas& canvas, const Rect& r) {
		static constexpr Canvas::Stop SMEAR[] = {{0, {0.93, 0.96, 0.9, 0}}, {0.5, {0.93, 0.96, 0.9, 0.035}}, {1, {0.93, 0.96, 0.9, 0}}};
		canvas.box(board, r);
		canvas.box({.border = 2, .border_color = RIM.lightened(0.35), .radius = 13}, r.grown(-2));
		// Where a sleeve went over it.
		for (int i = 0; i < 5; ++i) {
			const Vec2 at = r.position + r.size * Vec2(0.1 + 0.14 * i, 0.3 + 0.12 * (i % 3));
			canvas.push(Transform2D::of(at, -0.12 + 0.05 * i));
			canvas.gradient({0, 0, 170, 26}, SMEAR);
			canvas.pop();
		}
	});
}

Chalkboard::Chalkboard(const Yard& yard) : Panel(slate(), "Chalkboard"), yard_(yard) {
	Row& row = make<Row>(16);
	Column& lines = row.make<Column>(0);
	lines.set_share(1);
	lines.set_pack(Fit::CENTER);
	Row& head = lines.make<Row>();
	head.add(label("TODAY AT THE POST", 22, CHALK_DIM, display(), Across::LEFT)).set_share(1);
	left_ = &head.add(label("", 22, CHALK, display(), Across::RIGHT));
	headline_ = &lines.add(label("", 36, CHALK, display(), Across::LEFT));
	headline_->set_wrap(true, 2);
	tomorrow_ = &lines.add(prose("", 24, CHALK_DIM, 600, Across::LEFT));
	tomorrow_->set_wrap(true, 1);

	constexpr Color WOOD{0.46, 0.28, 0.13};
	sign_ = &row.add(button("", 112, WOOD, 26));
	sign_->set_name("SurveySign");
	sign_->set_fit(Fit::FILL, Fit::CENTER);
	squeeze(*sign_, {300, 112});
	sign_->pressed.connect(*this, [this] { sign_pressed(); });
}

void Chalkboard::refresh() {
	const DigMine& game = yard_.game;
	const bool posted = !game.day.empty();
	const std::string ore = DigDaily::ore_name(game.claim_deepest);
	headline_->set_text(posted ? DigDaily::line_for(game.day, ore) : "NO RUSH TODAY");
	tomorrow_->set_text(posted ? "TOMORROW: " + DigDaily::tomorrow_line(game.day, ore) : "");
	tomorrow_->set_visible(posted);
	left_->set_text(!posted ? "" : game.rush_left() > 0 ? filled("%d LEFT", game.rush_left()) : "PAID OUT FOR TODAY");
	sign_->set_text(YardWords::sign_words(yard_.save.survey_on(game.day)));
	squeeze(*sign_, {300, 112});
}

// ---- The sign

SurveySign::SurveySign(const Yard& yard, double top) : YardOverlay(yard, "Survey", 0.94, top) {
	sign_ = &column_->make<DigWidgets::LeaseSign>(Page::WIDTH - 2 * SIDE - 60);
	status_ = &column_->add(label("", 38, GOLD));
	status_->set_wrap(true);
	rules_ = &column_->add(prose("", 32));
	go_ = &column_->add(button("", 136, GOLD, 48));
	go_->set_name("StartSurvey");
	go_->pressed.connect(*this, [this] {
		close();
		yard_.keeper.start_lease();
	});
	add_way_back("NOT NOW");
}

void SurveySign::refresh() {
	const std::string day = yard_.game.day.empty() ? Days::today() : yard_.game.day;
	const DigSurvey::Lease lease = DigSurvey::lease_for(day);
	const int64_t take = yard_.save.survey_on(day);
	const int top = lease.top_row * DigData::METRES, foot = top + lease.rows * DigData::METRES;
	sign_->set_words(std::string(lease.name), filled("%d TO %d M  ·  ONE TANK", top, foot));
	status_->set_text(take < 0 ? "TODAY'S SURVEY: NOT DUG YET" : "TODAY'S TAKE: " + YardWords::money(take));
	rules_->set_text(YardWords::sign_rules(take >= 0));
	go_->set_text(take < 0 ? "DIG THE SURVEY" : "PRACTICE THE STRIP");
}
