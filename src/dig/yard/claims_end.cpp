#include "src/dig/yard/claims_end.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "engine/ui/picture_box.h"
#include "src/dig/art/dig_art.h"
#include "src/dig/hud/moments.h"
#include "src/dig/hud/signs.h"
#include "src/dig/yard/overlay.h"
#include "src/dig/yard/yard_words.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Dig = DigData;
using Text::filled;

static constexpr const char *KEEP_WORDS = "Everything stays, and claim %d starts richer and meaner.",
							*TRADE_WORDS = "Every part, gadget, item and all the cash go. The museum, records, Marks and the rig's look stay.";

// ---- The card of a finished claim

class EndingCard : public YardOverlay {
public:
	EndingCard(const Yard& yard, double top) : YardOverlay(yard, "Ending", 0.92, top) {
		tag_ = &column_->add(label("", 32, GOLD));
		column_->make<PictureBox>(DigArt::find_texture(Dig::mineral_index("hushstone"))).set_least({170, 170});
		lit(column_->add(label("THE PLUG IS OUT", 62, CREAM)));
		lines_ = &column_->add(prose("", 36, CREAM, 600, Across::LEFT));
		keep = &column_->add(button("", 124, GOLD, 42));
		keep_line_ = &column_->add(prose("", 27, CREAM_DIM));
		trade = &column_->add(button("", 124, PINK, 42));
		column_->add(prose(TRADE_WORDS, 27, CREAM_DIM));
		add_way_back("TO THE SHOP");
		burst_ = &make<DigWidgets::Burst>();
	}

	Button *keep, *trade;

	void tell(const std::string& trade_words, bool can_trade) {
		const DigMine& game = yard_.game;
		const int next = game.claim + 1;
		tag_->set_text(filled("CLAIM %d  ·  FINISHED", game.plug_summary.claim));
		lines_->set_text(YardWords::ending_lines(game.plug_summary));
		keep->set_text(filled("KEEP THE RIG  ·  CLAIM %d", next));
		keep->set_enabled(game.can_new_claim());
		keep_line_->set_text(filled(KEEP_WORDS, next));
		trade->set_text(trade_words);
		trade->set_enabled(can_trade);
		open();
		burst_->go({size().x / 2, 0.2 * size().y}, GOLD);
	}

private:
	DigWidgets::Burst* burst_;
	Label *tag_, *lines_, *keep_line_;
};

// ---- The rig for deeds

class TradePanel : public YardOverlay {
public:
	explicit TradePanel(const Yard& yard) : YardOverlay(yard, "Trade", 0.985, 0.26 * Page::size().y) {
		column_->add(label("TRADE THE RIG IN?", 56, PINK));
		deeds_ = &lit(column_->add(label("", 104, GOLD)));
		terms_ = &column_->add(prose("", 34));
		go = &column_->add(button("", 132, PINK, 44));
		go->set_name("TradeIn");
		add_way_back("NOT YET");
	}

	Button* go;

	void tell() {
		const std::string deeds = Text::counted(yard_.game.trade_value(), "DEEDS");
		deeds_->set_text(deeds);
		terms_->set_text(YardWords::trade_terms(yard_.game));
		go->set_text("TRADE IT IN  ·  " + deeds);
		open();
	}

private:
	Label *deeds_, *terms_;
};

// ---- Three claims on offer

class ClaimPicker : public YardOverlay {
public:
	explicit ClaimPicker(const Yard& yard) : YardOverlay(yard, "Claims", 0.985, 0.12 * Page::size().y, false) {
		title_ = &lit(column_->add(label("", 50, GOLD)));
		title_->set_wrap(true);
		column_->add(prose("Three claims are on offer, each with one rule that reshapes it. The twist plays from your first trip.", 32, CREAM_DIM));
		for (int i = 0; i < Dig::CLAIM_OFFERS; ++i) add_offer(i);
		add_way_back("NOT YET");
	}

	Signal<int, bool> picked;  // the twist, and whether the rig is traded in

	void tell(const std::vector<int>& twists, bool trade) {
		trade_ = trade;
		title_->set_text(filled("PICK THE NEXT CLAIM  ·  %d", yard_.game.claim + 1));
		for (size_t i = 0; i < offers_.size(); ++i) {
			offers_[i].card->set_visible(i < twists.size());
			if (i < twists.size()) show(offers_[i], twists[i]);
		}
		open();
	}

private:
	struct Offer {
		Panel* card;
		DigWidgets::TwistEmblem* emblem;
		Label *name, *line;
		int twist = -1;
	};
	Label* title_;
	std::vector<Offer> offers_;
	bool trade_ = false;

	void add_offer(int i) {
		Offer offer{.card = &column_->make<Panel>(glass(24, 22), filled("Offer%d", i))};
		Column& lines = offer.card->make<Column>(14);
		Row& row = lines.make<Row>(24);
		offer.emblem = &row.make<DigWidgets::TwistEmblem>();
		Column& words = row.make<Column>(4);
		words.set_share(1);
		words.set_pack(Fit::CENTER);
		offer.name = &words.add(label("", 48, CREAM, display(), Across::LEFT));
		offer.line = &words.add(prose("", 31, CREAM, 500, Across::LEFT));
		Button& dig = lines.add(button("DIG THIS CLAIM", 104, GOLD, 40));
		dig.set_name(filled("DigClaim%d", i));
		dig.pressed.connect(*this, [this, i] {
			yard_.feel("tap");
			picked(offers_[i].twist, trade_);
		});
		offers_.push_back(offer);
	}

	static void show(Offer& offer, int twist) {
		const Dig::Twist& info = Dig::twist(twist);
		offer.twist = twist;
		offer.emblem->show(std::string(info.id));
		offer.name->set_text(Text::upper(info.name));
		offer.name->set_color(DigWidgets::TwistEmblem::tint_for(info.id));
		offer.line->set_text(std::string(info.line));
	}
};

// ---- How they follow each other

ClaimsEnd::ClaimsEnd(const Yard& yard, double top) : Control("ClaimsEnd"), yard_(yard) {
	fill();
	ending_ = &make<EndingCard>(yard, top);
	trade_ = &make<TradePanel>(yard);
	picker_ = &make<ClaimPicker>(yard);
	ending_->keep->pressed.connect(*this, [this] { ask_claim(false); });
	ending_->trade->pressed.connect(*this, [this] { ask_trade(); });
	trade_->go->pressed.connect(*this, [this] { ask_claim(true); });
	picker_->picked.connect(*this, [this](int twist, bool trade) { pick(twist, trade); });
}

void ClaimsEnd::yard_opened() {
	close();
	const bool finished = yard_.game.plug_out && yard_.game.plug_summary.claim > 0;
	if (finished && !seen_) ending_->tell(trade_words("  ·  "), can_trade());
	seen_ = finished;
}

bool ClaimsEnd::can_trade() const { return yard_.game.can_new_claim() && yard_.game.trade_value() > 0; }

std::string ClaimsEnd::trade_words(std::string_view between) const { return YardWords::trade_words(yard_.game.trade_value(), between); }

void ClaimsEnd::ask_trade() {
	if (!can_trade()) return yard_.feel("deny");
	yard_.feel("tap");
	trade_->tell();
}

void ClaimsEnd::ask_claim(bool trade) {
	const std::vector<int> twists = yard_.game.claim_offers();
	if (twists.empty()) return pick(-1, trade);
	yard_.feel("tap");
	picker_->tell(twists, trade);
}

void ClaimsEnd::pick(int twist, bool trade) {
	close();
	if (trade) yard_.keeper.trade_in(twist);
	else yard_.keeper.new_claim(twist);
}

bool ClaimsEnd::back() { return picker_->close() || trade_->close() || ending_->close(); }

// ---- On the page

ClaimRow::ClaimRow(const Yard& yard, ClaimsEnd& claims) : Row(12, "ClaimRow"), yard_(yard), claims_(claims) {
	keep_ = &add(button("", 112, GOLD, 32));
	trade_ = &add(button("", 112, PINK, 32));
	for (Button* key : {keep_, trade_}) key->set_share(1);
	keep_->set_name("KeepRig");
	trade_->set_name("TradeRig");
	keep_->pressed.connect(*this, [this] { claims_.ask_claim(false); });
	trade_->pressed.connect(*this, [this] { claims_.ask_trade(); });
}

void ClaimRow::refresh() {
	set_visible(yard_.game.can_new_claim());
	if (!visible()) return;
	keep_->set_text(filled("KEEP THE RIG\nSTART CLAIM %d", yard_.game.claim + 1));
	trade_->set_text(claims_.trade_words("\n"));
	trade_->set_enabled(claims_.can_trade());
	for (Button* key : {keep_, trade_}) squeeze(*key, {0, 112});
}
