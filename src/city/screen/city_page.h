#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "src/ui/ui_kit.h"

struct CityStage;

// A plate over the town with one column of things, hidden until it is opened. Its keys act as the finger goes down.
class CityPage : public Panel {
public:
	static constexpr double SIDE = 36, MARGIN = 36;
	static constexpr Color GREY{0.3, 0.3, 0.38}, BLUE{0.22, 0.42, 0.62};
	inline static const Color GAIN = UiKit::TEAL.lightened(0.45);  // money that comes in

	CityPage(CityStage& stage, std::string name, double spacing);

	virtual void refresh() {}  // as it opens, and when the town changed meanwhile
	virtual void closing() {}
	// From `top` on; higher up, from `least_top` on, where it wouldn't end above `foot`.
	void stand(double least_top, double top, double foot);
	Signal<> done;

	static std::unique_ptr<TouchButton> key(const std::string& text, double height, const Color& color, double font_size);

protected:
	CityStage& stage_;
	Column& column_;

	// Makes it no higher than that, as far as it can be.
	virtual void fit_into(double height);
	Label& add_title(const std::string& text);
	Label& add_note(const std::string& text);
	void add_done(const std::string& text, Control& into, double height, double font_size);
	// For keys that share a row.
	static Button& share(Button& key);

private:
	const double spacing_;  // where there is room
};
