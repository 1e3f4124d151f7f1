#pragma once

#include "engine/ui/label.h"

// A lit figure that rolls to its new value, and pops where that is good news.
class RollingNumber : public Label {
public:
	static std::unique_ptr<RollingNumber> create(double size, const Color& color, Across across = Across::CENTER);

	int64_t value() const { return value_; }  // what it rolls to
	void set_value(int64_t to, bool bump = false);
	double shown() const { return shown_; }
	void settle();  // its value is no news: it stands there, without a roll or a pop
	// Its colour when nothing happens.
	void set_rest_color(const Color& to);
	void paint();  // for light grounds, on which nothing glows
	void set_form(std::string (*form)(int64_t));  // how the figure is written: digits unless told

protected:
	void running_changed() override;

private:
	int64_t value_ = 0;
	double shown_ = 0, from_ = 0;  // now, and where its roll began
	Color rest_;
	Across across_;
	std::string (*form_)(int64_t) = std::to_string;
	std::shared_ptr<Tween> roll_, pop_;

	RollingNumber(const TextStyle& style, Across across);
	bool rolls() const { return roll_ && !roll_->over(); }
	void arrive();
	void show(double number);
	void pop();
};
