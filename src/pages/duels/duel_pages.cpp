#include "src/pages/duels/duel_pages.h"

#include "engine/base/text.h"
#include "src/pages/house_screens.h"
#include "src/pages/service/score_row.h"
#include "src/pages/service/service_page.h"
#include "src/ui/home_button.h"
#include "src/ui/rolling_number.h"
#include "src/ui/ui_kit.h"

#include <algorithm>

using namespace UiKit;
using Text::filled, Text::upper;

namespace {

constexpr double LOOK_EVERY = 2;  // seconds, while a page waits for what the other does

using Lines = std::array<const char*, 3>;
constexpr Lines TIE_LINES = {
	"Same coins, same table, same result. Spooky.",
	"Two phones, one table, no winner. The coins enjoyed it.",
	"The same coins fell the same way. You two deserve each other.",
};
constexpr Lines WIN_LINES = {
	"The same coins for both, and yours liked you better.",
	"One table, two thumbs. Yours was the good one.",
	"They had exactly your coins. They had other ideas about them.",
};
constexpr Lines LOSE_LINES = {
	"You had the very same coins. That is the part that stings.",
	"One table, two thumbs. Yours was the other one.",
	"The table was identical. Blaming it is off the list.",
};

bool tied(const Map& duel) { return duel["tie"].flag() || duel["winner"].is_nothing(); }

}  // namespace

std::string DuelPages::other_name(const Map& duel, const char* otherwise) const {
	const Value other = net_.other_in(duel);
	return other.is_nothing() ? otherwise : net_.name_of(other);
}

void DuelPages::note(const std::string& text, Action back) {
	ServicePage page(s_, "DUEL", back);
	page.say(text);
	page.key("BACK", HomeArt::STEEL, back);
	page.show();
}

void DuelPages::notice(const std::string& title, const std::string& text, Action back) {
	ServicePage page(s_, title, back, true, 44);
	page.say(text);
	page.key("GOT IT", HomeArt::TEAL, back);
	page.show();
	s_.hold_unread(Unread::BEYOND);
}

// ---- Inviting

void DuelPages::confirm_send(Action back) {
	if (net_.is_guest())
		return note("Duels are between the house's own phones. A guest plays the boards and the weekly cup, which is where the real grudges "
		            "are kept anyway.", back);
	ServicePage page(s_, "DUEL", back);
	page.picture();
	page.say("Challenge the other player to three minutes on the same Ruvod Evezur, the same coins for both. The invite reaches their phone "
	         "within about ten seconds, wherever they are in the game.");
	page.key("SEND THE INVITE", HomeArt::RED, [this, back] { open(back); }, true);
	page.key("NOT NOW", HomeArt::STEEL, back);
	page.show();
}

// An invite that nobody waits for any more is taken back, even when this page's host is gone by then.
void DuelPages::open(Action back, Value opponent) {
	note("Asking Fenk...", back);
	net_.start([this, back, opponent, net = &net_, asked = Asked(s_)]() -> Flow<> {
		const ArcadeClient::DuelAnswer answer = co_await net->open_duel(MACHINE, opponent);
		if (!asked) {
			if (answer.ok && net->duel_active() && net->incoming_invite().empty()) co_await net->cancel_duel(net->duel["id"]);
		} else if (!answer.ok && !answer.busy) {
			note("Needs a signal. A duel is two phones on one table, and Fenk is not picking up. Try again in a bit.", back);
		} else {
			route(back);
		}
	});
}

void DuelPages::route(Action back) { route(std::move(back), Map(net_.duel)); }

void DuelPages::route(Action back, const Map& record) {
	const std::string status = record["status"].text();
	if (status == "invited") {
		if (net_.incoming_invite().empty()) waiting(back);
		else incoming(back);
	} else if (status == "countdown" || status == "running" || status == "finishing") {
		s_.duel_started(ArcadeClient::key_of(record["id"]));
	} else if (status == "finished") {
		result(record, back);
	} else if (status == "declined") {
		note(filled("%s turned the duel down. No hard feelings. Some.", other_name(record, "They")), back);
	} else if (status == "cancelled") {
		note("The invite was called off.", back);
	} else if (status == "expired") {
		note("Nobody picked it up, and the invite lapsed by itself. Their phone may be off, out of signal or without this update.", back);
	} else {
		note("There is no duel on.", back);
	}
}

void DuelPages::watch(std::function<bool()> leads_on, Action next) {
	s_.start([this, leads_on, next, here = Asked(s_)]() -> Flow<> {
		while (here) {
			co_await seconds(LOOK_EVERY);
			if (!here) co_return;
			const ArcadeClient::DuelAnswer answer = co_await net_.fetch_duel();
			if (here && answer.ok && leads_on()) co_return next();
		}
	});
}

void DuelPages::waiting(Action back) {
	ServicePage page(s_, "DUEL", back);
	const std::string name = upper(other_name(net_.duel, "THE OTHER PHONE"));
	page.picture(name);
	Column& sent = page.glass();
	lit(sent.add(label("INVITE SENT", 50, GOLD)), 0.3);
	sent.add(prose("Three minutes, one table, the same coins for both. It shows up on their phone within about ten seconds, wherever they are "
	               "in the game. It lapses on its own in two minutes.", 36));
	Button& call_off = page.key("CALL IT OFF", HomeArt::RED, {});
	Button& leave = page.key("BACK", HomeArt::STEEL, back);
	leave.set_name("WaitingBack");
	page.show();

	const std::string id = ArcadeClient::key_of(net_.duel["id"]);
	call_off.pressed.connect(s_, [this, back, id, here = Asked(s_), &call_off, &leave] {
		call_off.set_enabled(false);
		leave.set_enabled(false);
		s_.start([this, back, id, here]() -> Flow<> {
			co_await net_.cancel_duel(id);
			if (here) back();
		});
	});
	auto answered = [this, id] {
		const bool stands = net_.duel_status() == "invited" && ArcadeClient::key_of(net_.duel["id"]) == id;
		return !stands && net_.duel_here == id;  // else it was called off, maybe just as it was accepted
	};
	watch(answered, [this, back] { route(back); });
}

// ---- Being invited

void DuelPages::incoming(Action back) {
	const Value id = net_.duel["id"], challenger = net_.duel["challenger"];
	ServicePage page(s_, "DUEL", back);
	page.picture((challenger.is_nothing() ? "?" : upper(net_.name_of(challenger))) + " CHALLENGES YOU");
	page.say("Three minutes on the same table, the same coins. Most coins wins. It counts for nothing on the board, so the only thing at stake "
	         "is being insufferable.");
	Button& accept = page.key("ACCEPT", HomeArt::TEAL, {}, true);
	Button& decline = page.key("NOT NOW", HomeArt::STEEL, {});
	page.show();
	s_.hold_unread(Unread::BEYOND);

	const Asked here(s_);
	auto allow = [&accept, &decline](bool on) {
		accept.set_enabled(on);
		decline.set_enabled(on);
	};
	accept.pressed.connect(s_, [this, back, here, id, allow] {
		allow(false);
		answering_ = true;
		s_.start([this, back, here, id, allow]() -> Flow<> {
			const ArcadeClient::DuelAnswer answer = co_await net_.accept_duel(id);
			answering_ = false;
			if (!here) co_return;
			if (answer.ok) route(back);
			else if (answer.gone) note("Too late: that invite lapsed or was taken.", back);
			else allow(true);
		});
	});
	decline.pressed.connect(s_, [this, back, id, &decline] {
		decline.set_enabled(false);
		net_.start([net = &net_, id]() -> Flow<> { co_await net->cancel_duel(id); });
		back();
	});
}

// ---- Leaving, and the end

void DuelPages::leave(Action keep_playing, Action leave_now) {
	ServicePage page(s_, "LEAVE THE DUEL?", keep_playing, false);
	page.say("Your count stands as it is, the other phone plays on and gets its result. You do not get a rematch for free.");
	page.key("KEEP PLAYING", HomeArt::TEAL, keep_playing, true);
	Button& leave = HomeButton::confirms(page.key("LEAVE", HomeArt::RED, leave_now));
	s_.page()->make<Unread>(std::vector{&leave});  // for who comes back to it
	page.show();
}

const char* DuelPages::quip(const Map& duel, const std::string& me) {
	int64_t sum = 0;
	for (const Value& row : duel["counts"].list()) sum += floor_mod(row["count"].whole(), int64_t{3});
	const Lines& lines = tied(duel) ? TIE_LINES : ArcadeClient::key_of(duel["winner"]) == me ? WIN_LINES : LOSE_LINES;
	return lines[floor_mod(sum, int64_t(lines.size()))];
}

void DuelPages::result(const Map& duel, Action back) {
	const std::string status = duel["status"].text();
	if (status == "finished") verdict(duel, back);
	else if (ArcadeClient::is_over(duel)) route(back, duel);
	else unsettled(ArcadeClient::key_of(duel["id"]), back);
	s_.hold_unread(Unread::BEYOND);
}

void DuelPages::unsettled(const std::string& id, Action back) {
	note("Fenk has not settled this one. If the other phone is still playing, it will. Nothing was counted anywhere.", back);
	watch([this, id] { return ArcadeClient::key_of(net_.duel["id"]) == id && ArcadeClient::is_over(net_.duel); },
	      [this, back] { result(net_.duel, back); });
}

void DuelPages::verdict(const Map& duel, Action back) {
	const bool tie = tied(duel);
	const std::string winner = ArcadeClient::key_of(duel["winner"]);
	const std::string verdict = tie ? "DEAD HEAT" : winner == net_.my_id() ? "YOU WIN" : upper(net_.name_of(duel["winner"])) + " WINS";
	ServicePage page(s_, "DUEL OVER");
	Column& plate = page.cream(8);
	plate.add(label(verdict, fit(display(), verdict, 120, ServicePage::WIDTH), RED));
	plate.add(prose(quip(duel, net_.my_id()), 36, INK, 600));

	Column& table = page.glass(18);
	table.add(label("COINS THIS DUEL", 30, CREAM_DIM));
	List counts = duel["counts"].list();
	std::ranges::stable_sort(counts, std::greater(), [](const Value& row) { return row["count"].whole(); });
	std::vector<std::pair<RollingNumber*, int64_t>> figures;
	for (const Value& row : counts) {
		const bool won = !tie && ArcadeClient::key_of(row["player_id"]) == winner;
		Row& line = table.make<Row>(20);
		Label& name = line.add(label(upper(net_.name_of(row["player_id"])), 50, won ? GOLD : CREAM, display(), Across::LEFT));
		name.set_share(1);
		name.set_cut(Label::ELLIPSIS);
		figures.emplace_back(&line.add(RollingNumber::create(76, won ? GOLD : CYAN, Across::RIGHT)), row["count"].whole());
	}
	table.add(prose("A duel leaves the board, your bests, the album and the daily alone.", 30, CREAM_DIM));
	page.key("REMATCH", HomeArt::RED, [this, back, rival = net_.other_in(duel)] { open(back, rival); }, true);
	page.key("BACK TO THE MACHINE", HomeArt::STEEL, back);
	page.show();
	for (auto& [figure, count] : figures) figure->set_value(count);
}
