#pragma once

#include "engine/ui/picture_box.h"
#include "src/online/over_page.h"
#include "src/ui/sign_page.h"

// What the pages of the public boards have in common: they lie over everything and keep touches from it. Opened
// over a game they take the back gesture themselves, and the game leaves it to them (see DuelGate).
class BoardCover : public ColorBox {
public:
	enum class Gesture { OWN, HOSTS };

	virtual void go_back() = 0;

protected:
	BoardCover(const std::string& name, Gesture gesture, const Color& ground = BLACK) : ColorBox(ground, name), gesture_(gesture) {}
	void enter() override;
	void leave() override;
	void notice(Notice notice) override;

	// A page of the arcade floor under a lit title, in place of the one before: the list that its body stands
	// in, with keys below it.
	struct Body {
		Column& list;
		Row& keys;
	};
	Body begin(const std::string& title);
	SignPage* content() const { return content_.get(); }
	static void add_key(Body& body, const std::string& text, const char* color, const Object& owner, std::function<void()> press);
	static void add_note(Column& list, const std::string& text, const Color& color, const std::string& title = "");
	// Hidden with the page while another one lies on it.
	void show_content(bool shown);
	Signal<> home_pressed_;

private:
	const Gesture gesture_;
	HeldBack back_;
	Ref<SignPage> content_;
	Ref<Control> home_;
};
