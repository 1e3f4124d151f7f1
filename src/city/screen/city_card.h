#pragma once

#include "src/city/screen/city_page.h"
#include "src/ui/unread.h"

#include <functional>

// A card over everything: news with one key, or a question with two. A later card takes the place of the one that stands.
class CityCard : public CityPage {
public:
	struct Words {
		std::string head, figure, line, yes;
		std::string no;  // without it there is nothing to decide
	};
	explicit CityCard(CityStage& stage);

	void tell(const Words& words, std::function<void()> then = {});  // `then` follows a yes
	void answer(bool yes);
	void put_away();  // what the back gesture means: a no, or that the news was read

private:
	Label *head_, *figure_, *line_;
	Button *yes_, *no_;
	Unread* unread_;
	std::function<void()> then_;
};
