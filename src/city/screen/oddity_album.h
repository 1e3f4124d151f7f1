#pragma once

#include "engine/ui/picture_box.h"
#include "src/city/screen/city_page.h"

// All oddities that there are: those that were spotted, and the shadows of the others.
class OddityAlbum : public CityPage {
public:
	explicit OddityAlbum(CityStage& stage);
	void refresh() override;

protected:
	void fit_into(double height) override;

private:
	struct Card {
		PictureBox* picture;
		Label *name, *line;
	};
	Label& title_;
	std::vector<Card> cards_;  // in the oddities' order
};
