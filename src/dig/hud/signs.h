#pragma once

#include "engine/ui/control.h"

namespace DigWidgets {

// The surveyor's board: a painted plank on two posts in the grass.
class LeaseSign : public Control {
public:
	static constexpr double PLANK_H = 196;

	explicit LeaseSign(double width);
	void set_words(const std::string& band, const std::string& foot);

protected:
	void draw(Canvas& canvas) override;

private:
	std::string band_, foot_;
};

// A badge for one of the ways in which a claim can be twisted, by its id. Others show a plain square.
class TwistEmblem : public Control {
public:
	static constexpr double SIDE = 150;

	explicit TwistEmblem(std::string kind = "");
	void show(const std::string& kind);
	static Color tint_for(std::string_view kind);

protected:
	void draw(Canvas& canvas) override;

private:
	std::string kind_;
};

}  // namespace DigWidgets
