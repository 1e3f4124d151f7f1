#include "src/dig/screen/dig_panels.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "engine/ui/picture_box.h"
#include "src/common/days.h"
#include "src/common/store.h"
#include "src/dig/hud/signs.h"
#include "src/dig/world/dig_survey.h"
#include "src/dig/yard/yard_words.h"
#include "src/game/end_card.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"
#include "src/ui/unread.h"

using namespace UiKit;
using Text::filled;
using YardWords::money;

static constexpr double SIDE = EndCard::SIDE;

// A plate over a dim that takes every touch; what is told goes into its column.
static Column& add_panel(Control& page, const Color& dim, double from_top, double spacing, const BoxStyle& ground) {
	page.fill();
	page.make<ColorBox>(dim, "Dim").fill();
	Panel& panel = page.make<Panel>(ground);
	panel.fill_x(SIDE, SIDE);
	panel.pin_y(0, from_top * Page::size().y);
	page.set_visible(false);
	return panel.make<Column>(spacing);
}

WashedUp::WashedUp() : Control("WashedUp") {
	Column& column = add_panel(*this, Color(0.02, 0.02, 0.06, 0.94), 0.2, 30, glass(26, 36));
	lit(column.add(label("WASHED UP", 64, Color(0.95, 0.3, 0.22))));
	column.add(prose("No money. No fuel. No favours left; you used all three and came back for a fourth with a straight face.\n\n"
	                 "The yard has sold coal with more business sense than you. The pump has asked not to be left alone with you. "
	                 "Somewhere down there is a fortune, and you managed to lose money standing on top of it.\n\n"
	                 "They are keeping the rig for scrap. It is worth more that way.",
	                 38));
	UiFeel::add(column.add(button("START OVER. DO BETTER.", 150, GOLD, 50))).pressed.connect(*this, [this] { start_over(); });
}

// ---- The survey

static constexpr Color SLATE{0.12, 0.2, 0.17}, FRAME{0.45, 0.3, 0.15}, CHALK{0.93, 0.96, 0.9};

SurveyCard::SurveyCard(ArcadeClient* client) : Control("SurveyCard"), client_(client) {
	Column& column = add_panel(*this, Color(0.01, 0.01, 0.04, 0.94), 0.12, 14, glass(30, 30));
	sign_ = &column.make<DigWidgets::LeaseSign>(0);
	column.add(label("YOUR TAKE", 30, CREAM_DIM));
	take_ = &lit(column.add(label("", 120, GOLD)));
	note_ = &column.add(prose("", 32, CREAM, 500, Across::LEFT));
	fee_ = &column.add(prose("", 28, CREAM_DIM, 500, Across::LEFT));
	BoxStyle slate = plate(SLATE, FRAME, 16, 10, 30);
	slate.border = 10;
	Column& board = column.make<Panel>(slate).make<Column>(8);
	you_ = &board.add(label("", 46, CHALK, display(), Across::LEFT));
	others_ = &board.add(label("", 46, CHALK, display(), Across::LEFT));
	wait_ = &board.add(prose("", 34, CHALK, 600, Across::LEFT));
	Button& back = UiFeel::add(column.add(button("BACK TO THE CLAIM", 130, GOLD, 48)));
	back.pressed.connect(*this, [this] { back_to_claim(); });
	unread_ = &make<Unread>(std::vector{&back}, Unread::run_over(NewKeys::DULL));
	if (client) client->state_updated.connect(*this, [this] { fill_board(); });
}

void SurveyCard::tell(const Result& result) {
	result_ = result;
	const std::string take = money(result.take);
	sign_->set_words(Text::upper(result.band), "");
	take_->set_text(take);
	take_->set_font_size(fit(display(), take, 120, Page::WIDTH - 2 * SIDE - 60));
	others_->set_text("");
	tell_terms();
	set_visible(true);
	unread_->begin();
}

void SurveyCard::frame(double) {
	if (visible() && today_ != Days::today()) tell_terms();
}

void SurveyCard::tell_terms() {
	today_ = Days::today();
	if (!result_.counted) {
		const std::string stands = money(std::max<int64_t>(0, result_.stands));
		note_->set_text(filled("PRACTICE. %s take stands at %s.", past() ? "That day's" : "Today's", stands));
		fee_->set_text("No fee for practice. Your claim is untouched.");
	} else {
		note_->set_text(past() ? filled("THE TAKE OF %s. Midnight came and went, and it still counts. Today has a Survey of its own.",
		                                Text::upper(Days::label(result_.day)))
		                       : "TODAY'S TAKE. It counts, and it stays the day's number: later trips are practice.");
		fee_->set_text(result_.fee > 0 ? filled("The surveyor's fee, %s, came off your claim's cash. Nothing else on it moved.", money(result_.fee))
		                               : filled("The surveyor's fee would have been %s: your claim had nothing to take it from. Nothing on it moved.",
		                                        money(DigSurvey::FEE)));
	}
	fill_board();
}

void SurveyCard::fill_board() {
	you_->set_text("YOU  " + money(result_.stands >= 0 ? result_.stands : result_.take));
	std::string lines;
	if (client_ && client_->is_linked())
		for (const ArcadeClient::Take& other : client_->survey_others(result_.day))
			lines += (lines.empty() ? "" : "\n") + filled("%s  %s", Text::upper(other.who), money(other.take));
	if (lines.empty() && past()) lines = others_->text();  // the house forgets them at midnight
	others_->set_text(lines);
	others_->set_visible(!lines.empty());
	wait_->set_text(lines.empty() ? nobody_yet() : "");
	wait_->set_visible(!wait_->text().empty());
}

std::string SurveyCard::nobody_yet() const {
	if (Store::on()) return "";  // there is no house to link to
	if (!client_ || !client_->is_linked()) return "Link this phone to the house to see the other phone's take.";
	if (past()) return "THE HOUSE HAS MOVED ON TO THE NEXT SURVEY.";
	for (const Value& player : client_->state["players"].list())
		if (ArcadeClient::key_of(player["id"]) != client_->my_id()) return Text::upper(player["name"].text()) + " DIGS IT LATER.";
	return "THE OTHER PHONE DIGS ITS SURVEY LATER.";
}
