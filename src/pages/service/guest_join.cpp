#include "src/pages/service/guest_join.h"

#include "engine/base/text.h"
#include "engine/ui/text_field.h"
#include "src/online/arcade_client.h"
#include "src/pages/service/service_page.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled;

// ---- What was typed

std::string GuestJoin::clean_code(std::string_view typed) {
	std::string code;
	for (char c : typed) {
		if (c >= 'a' && c <= 'z') c -= 'a' - 'A';
		if (((c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9')) && code.size() < CODE_LENGTH) code += c;
	}
	return code;
}

std::string GuestJoin::shown_code(const std::string& code) {
	return code.size() <= 4 ? code : code.substr(0, 4) + "-" + code.substr(4);
}

std::string GuestJoin::clean_name(std::string_view typed) {
	std::string name;
	for (const std::string& word : Text::split(typed, ' '))
		if (!word.empty()) name += (name.empty() ? "" : " ") + word;
	return name;
}

std::string GuestJoin::name_problem(const std::string& name) {
	if (name.empty()) return "Pick a name for the board.";
	if (std::ranges::count_if(name, Text::starts_character) > MOST_LETTERS) return filled("That name is too long. %d letters at most.", MOST_LETTERS);
	return "";
}

std::string GuestJoin::said(int status, const std::string& error) {
	if (error == "arcade.code_invalid") return "That code does not work. A code lasts seven days and works once. Ask for a new one.";
	if (error == "arcade.name_taken") return "Someone on the board already has that name. Pick another.";
	if (error == "arcade.invalid") return filled("Fenk did not take that name. Plain letters and digits, %d at most.", MOST_LETTERS);
	if (error == "arcade.rate_limited" || status == 429) return "Too many tries. Wait a few minutes and try again.";
	if (status == 0 || status >= 500)
		return "Fenk did not answer. Check your signal and try again. If the code then reads as used, ask for a new one.";
	return "Fenk turned that down. Check the code and try again.";
}

Flow<GuestJoin::Result> GuestJoin::join(ArcadeClient* net, std::string typed_code, std::string typed_name) {
	static constexpr const char* LINKED = "This phone is already on the board.";
	Result result;
	const std::string code = clean_code(typed_code), name = clean_name(typed_name);
	if (!net) result.message = "Scores are off in this build.";
	else if (net->is_linked()) result.message = LINKED;
	else if (code.size() != CODE_LENGTH) result.message = filled("The code is %d letters and digits.", CODE_LENGTH);
	else result.message = name_problem(name);
	if (!result.message.empty()) co_return result;

	const Value letter = Map{{"game", Fenk::GAME}, {"code", code}, {"name", name}, {"device_name", ArcadeClient::device_name()}};
	const Fenk::Answer answer = co_await net->request("POST", "/api/arcade/guest/join", letter);
	const std::string token = answer.data["token"].text();
	Map player = answer.data["player"].map();
	if (!answer.ok || token.empty()) {
		result.message = said(answer.status, answer.error);
	} else if (!player.has("id")) {
		result.message = said(0, "");
	} else if (net->is_linked()) {
		result.message = LINKED;
	} else {
		player.set("guest", true);
		net->adopt(token, player);
		result.ok = true;
	}
	co_return result;
}

// ---- The page

namespace {

constexpr const char* CODE_LABEL = "THE CODE YOU WERE SENT";

class JoinPanel : public Panel {
public:
	explicit JoinPanel(ArcadeClient& net) : Panel(glass(28, 36), "GuestJoin"), net_(net) {
		Column& column = make<Column>(20);
		code_label_ = &column.add(label(CODE_LABEL, 30, CREAM_DIM));
		code_ = &add_field(column, "ABCD-2345", TextStyle{.font = &display(), .size = 66, .color = GOLD}, "Code");
		name_label_ = &column.add(label("YOUR NAME ON THE BOARD", 30, CREAM_DIM));
		name_ = &add_field(column, "", TextStyle{.font = &body(600), .size = 52, .color = CREAM}, "Name");
		name_->set_most_letters(GuestJoin::MOST_LETTERS);
		welcome_ = &column.add(label("", 84, GOLD));
		welcome_->set_visible(false);
		note_ = &column.add(prose("Whoever invited you has the code. It works once.", 32, CREAM_DIM));
	}

	void set_keys(Button& join_key, Button& leave_key) {
		join_ = join_key;
		leave_ = leave_key;
		join_->pressed.connect(*this, [this] { join(); });
	}

protected:
	void enter() override {
		Panel::enter();
		code_->changed.connect(*this, [this](const std::string& typed) {
			const std::string code = GuestJoin::clean_code(typed);
			code_label_->set_text(code.empty() ? CODE_LABEL : "READ AS " + GuestJoin::shown_code(code));
		});
		code_->submitted.connect(*this, [this] { name_->focus(); });
		name_->submitted.connect(*this, [this] { join(); });
		net_.restored.connect(*this, [this](const std::string& line) {
			if (net_.is_linked()) note_->set_text(line + " Every run from here counts.");
		});
	}

private:
	ArcadeClient& net_;
	Ref<Button> join_, leave_;
	Label *code_label_, *name_label_, *welcome_, *note_;
	TextField *code_, *name_;
	bool asking_ = false;

	static TextField& add_field(Column& column, const std::string& placeholder, const TextStyle& style, const char* name) {
		TextField& field = column.make<TextField>(placeholder, style, name);
		BoxStyle plain = plate(NIGHT, INK, 20, 4, 18), lit = plain;
		lit.border = 4;
		lit.border_color = CYAN;
		field.set_ground(plain, lit);
		field.set_colors(CREAM_DIM.with_alpha(0.3), CYAN);
		field.set_align(Across::CENTER);
		return field;
	}

	// A code works once: the answer counts even when the page is gone by then.
	void join() {
		if (std::exchange(asking_, true)) return;
		join_->set_enabled(false);
		leave_->set_enabled(false);
		note_->set_text("Asking Fenk...");
		net_.start([net = &net_, code = code_->text(), name = name_->text(), page = Ref<JoinPanel>(this)]() -> Flow<> {
			const GuestJoin::Result result = co_await GuestJoin::join(net, code, name);
			if (page) page->answered(result);
		});
	}

	void answered(const GuestJoin::Result& result) {
		leave_->set_enabled(true);
		if (result.ok) return welcome();
		join_->set_enabled(true);
		note_->set_text(result.message);
		asking_ = false;
	}

	void welcome() {
		code_label_->set_text("WELCOME");
		for (Control* typed : {static_cast<Control*>(name_label_), static_cast<Control*>(code_), static_cast<Control*>(name_)}) typed->set_visible(false);
		const std::string name = Text::upper(net_.player_name());
		welcome_->set_text(name);
		welcome_->set_font_size(fit(display(), name, 84, 860));
		welcome_->set_visible(true);
		note_->set_text("You are on the board. Every run from here counts, and the weekly cup is open to you.");
		join_->set_visible(false);
		leave_->set_text("CONTINUE");
	}
};

}  // namespace

void GuestJoin::page(Screens& host, ArcadeClient& net, std::function<void()> back) {
	ServicePage page(host, "JOIN WITH A CODE", back);
	JoinPanel& form = page.enters(page.pieces().make<JoinPanel>(net));
	Button& join_key = page.key("JOIN", HomeArt::TEAL, {}, true);
	form.set_keys(join_key, page.key("NOT NOW", HomeArt::STEEL, back));
	page.show();
}
