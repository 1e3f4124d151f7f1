#pragma once

#include "engine/ui/picture_box.h"
#include "src/city/screen/city_page.h"

#include <functional>

// Buildings to choose from, each with its picture, its price or what it still needs, and what it does. Choosing builds
// nothing yet.
class PlanList : public CityPage {
public:
	struct Plan {
		std::string_view name, help;
		int cost;
		std::string picture;                 // see CityView
		std::function<std::string()> block;  // why it can't be had; may be empty
		std::function<int()> count;          // how many the town has; none: that isn't told
	};
	struct Words {
		std::string name, title, note;
		Color color;
	};
	PlanList(CityStage& stage, const Words& words, std::vector<Plan> plans);

	static std::unique_ptr<PlanList> landmarks(CityStage& stage);
	static std::unique_ptr<PlanList> civics(CityStage& stage);

	void refresh() override;
	Signal<int> chosen;

private:
	struct Line {
		Plan plan;
		PictureBox* picture;
		Button* key;
	};
	std::vector<Line> lines_;

	void add_line(const Plan& plan, const Color& color);
	void choose(int n);
};
