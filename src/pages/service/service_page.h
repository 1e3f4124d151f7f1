#pragma once

#include "src/ui/home_art.h"
#include "src/ui/screens.h"

// A page of the companion service, put together from top to bottom: a lit title, glass with words on it, keys.
//
//	ServicePage page(host, "DUEL", back);  // the back gesture does the same
//	page.say("The invite was called off.");
//	page.key("BACK", HomeArt::STEEL, back);
//	page.show();
class ServicePage {
public:
	using Action = Screens::Action;
	static constexpr double WIDTH = 900;  // that texts on its panels have

	ServicePage(Screens& host, const std::string& title, Action back = {}, bool with_home = true, double title_size = 62);

	Column& pieces() { return pieces_; }
	Column& glass(double spacing = 14);
	Column& cream(double spacing = 4);
	void say(const std::string& text);
	void picture(const std::string& line = "");  // the coin pusher's lit screen
	// Without an action, whoever made it connects it.
	Button& key(const std::string& text, const char* color, Action press, bool large = false);
	// In a row or a grid among the pieces.
	Button& key_in(Node& parent, const std::string& text, const char* color, Action press, double height = 116, double width = WIDTH);
	// Comes in after the pieces before it.
	template <class C>
	C& enters(C& piece) { return entering_.push_back(&piece), piece; }
	void show() { host_.present(entering_); }

private:
	Screens& host_;
	Column& pieces_;
	std::vector<Control*> entering_;
};

// The page that a question was asked from. By the time of the answer the player may have left it, or its host may be gone.
class Asked {
public:
	explicit Asked(Screens& host) : host_(host), page_(host.page()) {}
	explicit operator bool() const { return host_ && page_ && host_->page() == page_.get(); }

private:
	Ref<Screens> host_;
	Ref<Control> page_;
};
