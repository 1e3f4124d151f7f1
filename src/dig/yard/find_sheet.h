#pragma once

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/picture_box.h"
#include "src/dig/hud/moments.h"
#include "src/dig/yard/overlay.h"

// One find, large: a relic of the museum with its story, or a geode that is cracked open here.
class FindSheet : public YardOverlay {
public:
	explicit FindSheet(const Yard& yard);
	Signal<> opened_geode;  // and the player has seen what was in it

	void show_relic(int relic);  // a row in DigData's table
	void crack();
	bool close();

private:
	Label *tag_, *title_, *body_;
	class Halo;
	Halo* halo_;
	PictureBox* picture_;
	Button* key_;
	DigWidgets::Burst* burst_;
	std::shared_ptr<Tween> shaking_;
	bool cracks_next_ = false;  // what the key does; else it closes the sheet

	struct Words {
		std::string tag, title, body, key;
	};
	void show(TextureRef picture, const Words& words);
	void press();
	void shake(const DigPost::Cracked& geode);
	void reveal(const DigPost::Cracked& geode);
};
