#pragma once

#include "engine/ui/label.h"
#include "engine/ui/picture_box.h"

// One line to write in. A tap gives it the keyboard, a tap elsewhere takes it away again.
class TextField : public Control {
public:
	explicit TextField(std::string placeholder = "", const TextStyle& style = {}, std::string name = "");

	const std::string& text() const { return text_; }
	void set_text(std::string to);                // tells nobody
	Signal<const std::string&> changed;           // by typing
	Signal<const std::string&> submitted;         // with the enter key, which leaves the field as it is
	Signal<> focused, unfocused;

	void set_most_letters(int count) { most_letters_ = count; }  // 0: any number
	void set_align(Across across);
	void set_colors(const Color& placeholder, const Color& caret);
	void set_ground(const Ground& plain, const Ground& focused);
	// Getting the keyboard selects the text, so that writing replaces it.
	void set_selects_all(bool on) { selects_all_ = on; }

	bool has_focus() const;
	void focus();
	void unfocus();

	std::string shown_text() const override { return letters_->text(); }

protected:
	double content_least(int axis) const override;
	void laid_out() override { show(); }
	void draw(Canvas& canvas) override;
	void finger(const Finger& finger) override;
	void leave() override;

private:
	friend class Typing;
	std::string placeholder_, text_;
	TextStyle style_;
	Color placeholder_color_;
	Across across_ = Across::LEFT;
	Ground plain_, focused_;
	int most_letters_ = 0;
	bool selects_all_ = false, all_selected_ = false;
	size_t caret_ = 0;  // a byte of the text

	// The window that the letters slide under when there are too many, and what is in it.
	Control* window_;
	ColorBox *selection_, *caret_line_;
	Label* letters_;
	std::shared_ptr<Timer> blinking_;

	void type(std::string_view typed);
	void key(int key);
	void edit(size_t from, size_t to, std::string_view with);
	void put_caret(size_t at);
	void show();
};

// What is written, on a keyboard or on the phone's own: the app gives it on.
class Typing {
public:
	enum Key { BACKSPACE, DELETE, LEFT, RIGHT, HOME, END, ENTER, SELECT_ALL };
	// False when nobody writes.
	static bool text(std::string_view typed);
	static bool key(Key key);
	static std::string selected();  // what copying takes
	static TextField* field();  // that has the keyboard, or null
	// Shows or hides the phone's keyboard; it should not cover this part of the page.
	inline static std::function<void(bool show, const Rect& field)> screen_keyboard;

private:
	friend class TextField;
	static void give(TextField* field);
	static void show_keyboard();  // or hide it, when nobody writes
};
