// Linking the phone: it shows a code until the companion app has confirmed it.

#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "engine/phone/phone.h"
#include "src/pages/house_screens.h"
#include "src/pages/service/service_page.h"
#include "src/pages/service/share_pages.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

std::string SharePages::fenk_link(const std::string& code) { return "fenk://arcade/link?code=" + code; }

namespace {

constexpr int64_t JUST_BACK = 15'000;  // msec after the player's return in which a new code comes by itself

// What is on the page, and what the client tells while it is there.
class Pairing : public Node {
public:
	struct Pieces {
		Label *caption, *code, *note, *how;
		Button *open, *renew, *leave;
	};
	Pairing(HouseScreens& host, ArcadeClient& net, const Pieces& page, Screens::Action again)
		: Node("Pairing"), net_(net), page_(page), shown_(host), again_(std::move(again)) {}

protected:
	void enter() override {
		page_.open->pressed.connect(*this, [this] { open_fenk(); });
		net_.pairing_code.connect(*this, [this](const std::string& code) { show_code(code); });
		net_.pair_failed.connect(*this, [this](const std::string& reason) { failed(reason); });
		net_.linked.connect(*this, [this] { welcome(); });
		net_.came_back.connect(*this, [this] { came_back(); });
		net_.restored.connect(*this, [this](const std::string& line) {
			if (net_.is_linked()) page_.note->set_text(line + " Every run from here goes on the house board.");
		});
	}

private:
	ArcadeClient& net_;
	const Pieces page_;
	const Asked shown_;
	const Screens::Action again_;
	std::string code_;  // that may still be confirmed
	int64_t returned_ = -JUST_BACK;

	void open_fenk() {
		if (code_.empty() || Phone::here().open_address(SharePages::fenk_link(code_))) return;
		page_.note->set_text("The Fenk app did not open. It may be missing or need an update. Type the code on Fenk's Arcade page instead.");
	}

	// What to do with a code: nothing, as long as there is none.
	void show_ways(bool on) {
		page_.open->set_visible(on);
		page_.how->set_visible(on);
	}

	void show_code(const std::string& code) {
		code_ = code;
		page_.code->set_text(code);
		page_.note->set_text("Waiting for Fenk...");
		show_ways(true);
	}

	void failed(const std::string& reason) {
		code_.clear();
		page_.note->set_text(reason);
		page_.code->set_text("------");
		show_ways(false);
		page_.renew->set_visible(true);
		if (net_.code_ran_out && Clock::msec() - returned_ < JUST_BACK && shown_) again_();
	}

	void came_back() {
		if (!shown_ || net_.is_linked()) return;
		returned_ = Clock::msec();
		if (code_.empty() && net_.code_ran_out) again_();
	}

	void welcome() {
		code_.clear();
		const std::string name = net_.player_name().empty() ? "FRIEND" : Text::upper(net_.player_name());
		page_.caption->set_text("WELCOME");
		page_.code->set_text(name);
		page_.code->set_font_size(fit(display(), name, 120, ServicePage::WIDTH));
		page_.note->set_text("This phone is linked. Every run now goes on the house board, so no more quiet failures.");
		show_ways(false);
		page_.renew->set_visible(false);
		page_.leave->set_text("CONTINUE");
	}
};

}  // namespace

void SharePages::link(Action back) {
	const Action leave = [this, back] {
		net_.cancel_pairing();
		back();
	};
	const Action again = [this, back] { link(back); };
	ServicePage page(s_, "LINK TO FENK", leave);
	Column& plate = page.cream(6);
	Pairing::Pieces pieces;
	pieces.caption = &plate.add(label("YOUR CODE", 34, INK_SOFT));
	pieces.code = &plate.add(label("......", 150, RED));
	pieces.note = &plate.add(prose("Asking Fenk for a code...", 36, INK, 600));
	pieces.open = &page.key("OPEN FENK", HomeArt::TEAL, {}, true);
	pieces.how = &page.enters(page.pieces().add(prose("Tap Open Fenk and confirm. Or type this code on Fenk's Arcade page. It lasts ten minutes, and "
	                                                  "this page notices the second it works.", 34)));
	pieces.renew = &page.key("NEW CODE", HomeArt::TEAL, again);
	pieces.leave = &page.key("NOT NOW", HomeArt::STEEL, leave);
	pieces.open->set_visible(false);
	pieces.how->set_visible(false);
	pieces.renew->set_visible(false);
	s_.page()->make<Pairing>(s_, net_, pieces, again);
	page.show();
	net_.begin_pairing();
}
