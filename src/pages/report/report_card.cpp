#include "src/pages/report/report_card.h"

#include "engine/ui/page.h"
#include "src/pages/report/bug_report.h"
#include "src/ui/home_art.h"
#include "src/ui/safe_area.h"
#include "src/ui/ui_kit.h"
#include "src/ui/unread.h"

using namespace UiKit;

static constexpr double SIDE = 70, TOP_MIN = 60, TOP_GAP = 20;
static constexpr double PICTURE_H = 560, PICTURE_SHARE = 0.28;  // of the page's height

ReportCard::ReportCard(bool linked, TextureRef picture) : CanvasLayer("ReportCard", 70) {
	make<ColorBox>(Color(0.02, 0.01, 0.05, 0.96), "Dim").fill();
	Column& column = make<Column>(28, "Column");
	const SafeArea::Insets insets = SafeArea::page_insets(TOP_MIN + TOP_GAP, TOP_MIN, TOP_GAP);
	column.fill({SIDE, insets.top, SIDE, insets.bottom});
	column.add(HomeArt::sign_title("TELL US"));
	if (linked) {
		add_form(column, std::move(picture));
	} else {
		Panel& panel = column.make<Panel>(HomeArt::plate(36));
		panel.add(prose("Link this phone to Fenk first (home page, SETTINGS), then three fingers will send a report.", 38));
	}
	Row& keys = column.make<Row>(28);
	Button& cancel = keys.add(HomeArt::key_button("CANCEL", 120, HomeArt::STEEL, 48));
	cancel.set_share(1);
	cancel.pressed.connect(*this, [this] { cancelled(); });
	if (!linked) return;
	send_ = &keys.add(HomeArt::key_button("SEND", 120, HomeArt::TEAL, 48));
	send_->set_share(1);
	send_->pressed.connect(*this, [this] { submitted(); });
	make<Unread>(std::vector{send_}, Unread::BEYOND).begin();
}

void ReportCard::add_form(Column& column, TextureRef picture) {
	if (picture) {
		const double height = std::min(PICTURE_H, PICTURE_SHARE * Page::size().y);
		Panel& frame = column.make<CenterBox>().make<Panel>(glass(18, 12));
		frame.make<PictureBox>(picture, PictureBox::WHOLE, "Picture").set_least({height * picture->width() / picture->height(), height});
	}
	field_ = &column.make<TextField>("What went wrong? (optional)", TextStyle{.font = &body(600), .size = 42, .color = CREAM}, "Words");
	BoxStyle plain = plate(NIGHT, INK, 20, 4, 24), lit = plain;
	lit.border = 4;
	lit.border_color = CYAN;
	field_->set_ground(plain, lit);
	field_->set_colors(CREAM_DIM, CYAN);
	field_->set_most_letters(BugReport::TEXT_MAX);
	field_->submitted.connect(*this, [this] { field_->unfocus(); });
	status_ = &column.add(prose("", 38, GOLD, 600));
	column.make<Spacer>();
	column.add(prose("Sends the picture, your words, your Fenk name, the game and build, every game's save, the recent log and the phone's "
	                 "model. No contacts, no location.", 28, CREAM_DIM));
}

void ReportCard::say(const std::string& status) { status_->set_text(status); }
