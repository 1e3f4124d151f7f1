#include "engine/ui/text_field.h"

#include "engine/tree/tree.h"
#include "engine/ui/layout.h"
#include "engine/ui/touches.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class Writing : public testing::Test {
protected:
	std::vector<std::string> heard;
	Tree tree;
	TextField& name = tree.root().make<TextField>("Name your town", TextStyle{.size = 40}, "TownName");

	void SetUp() override {
		name.place({100, 100, 600, 96});
		name.set_most_letters(6);
		name.changed.connect([this](const std::string& text) { heard.push_back(text); });
		name.submitted.connect([this](const std::string& text) { heard.push_back("submitted " + text); });
		name.unfocused.connect([this] { heard.push_back("left"); });
	}
	void TearDown() override { Typing::screen_keyboard = nullptr; }
	void tap(double x, double y) {
		Touches::deliver(tree, {Touch::PRESS, 0, {x, y}});
		Touches::deliver(tree, {Touch::LIFT, 0, {x, y}});
	}
};

}  // namespace

TEST_F(Writing, ATapGivesTheKeyboardAndATapElsewhereTakesIt) {
	std::vector<bool> shown;
	Typing::screen_keyboard = [&](bool show, const Rect& field) {
		shown.push_back(show);
		EXPECT_EQ(field, show ? name.page_rect() : Rect());
	};
	EXPECT_EQ(name.shown_text(), "Name your town");
	EXPECT_FALSE(Typing::text("a"));
	tap(200, 150);
	EXPECT_EQ(Typing::field(), &name);
	EXPECT_TRUE(Typing::text("a"));
	tap(200, 900);
	EXPECT_FALSE(Typing::text("b"));
	EXPECT_THAT(shown, ElementsAre(true, false));
	EXPECT_THAT(heard, ElementsAre("a", "left"));
	name.focus();
	name.free_now();
	EXPECT_EQ(Typing::field(), nullptr);
}

TEST_F(Writing, ATapOnTheFieldBringsBackTheKeyboardThatItsOwnKeyClosed) {
	int asked = 0;
	Typing::screen_keyboard = [&](bool show, const Rect& field) { asked += show && field == name.page_rect(); };
	tap(200, 150);
	tap(200, 150);
	EXPECT_EQ(asked, 2);
	EXPECT_TRUE(heard.empty()) << "it writes on";
}

TEST_F(Writing, KeysEditWholeLetters) {
	struct Case {
		const char* name;
		std::function<void()> keys;
		const char* text;
	};
	name.focus();
	for (const Case& c : {Case{"typed", [] { Typing::text("Zoé"); }, "Zoé"},
	                      Case{"no more than it holds", [] { Typing::text("ville"); }, "Zoévil"},
	                      Case{"backspace", [] { for (int i = 0; i < 4; ++i) Typing::key(Typing::BACKSPACE); }, "Zo"},
	                      Case{"in the middle", [] { Typing::key(Typing::LEFT); Typing::text("é"); }, "Zéo"},
	                      Case{"delete", [] { Typing::key(Typing::HOME); Typing::key(Typing::RIGHT); Typing::key(Typing::DELETE); }, "Zo"},
	                      Case{"line breaks are no letters", [] { Typing::text("\n"); }, "Zo"}}) {
		c.keys();
		EXPECT_EQ(name.text(), c.text) << c.name;
	}
	heard.clear();
	Typing::key(Typing::ENTER);
	EXPECT_THAT(heard, ElementsAre("submitted Zo"));
	name.unfocus();
	name.set_selects_all(true);
	name.focus();
	Typing::text("K");
	EXPECT_EQ(name.text(), "K");
}

TEST_F(Writing, ATapPutsTheCaretBetweenLetters) {
	name.set_text("MMMM");
	name.focus();
	Layout::settle();
	tap(100 + Font::display().width("MM", 40) + 4, 150);
	Typing::text("|");
	EXPECT_EQ(name.text(), "MM|MM");
}
