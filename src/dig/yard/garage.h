#pragma once

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "src/dig/yard/garage_face.h"
#include "src/dig/yard/rig_stand.h"
#include "src/dig/yard/yard_tab.h"

// How the rig looks and sounds: paints and ornaments open by play, horns cost money. Tap a sample to wear it.
class GarageTab : public YardTab {
public:
	explicit GarageTab(const Yard& yard);
	void refresh() override;

private:
	struct Swatch {
		int i;  // a row in DigData's table; -1: no ornament
		GarageFace* face;
		Label* state = nullptr;  // of paints and ornaments;
		Button* key = nullptr;   // of horns
	};
	RigStand* stand_;
	std::vector<Swatch> paints_, ornaments_, horns_;

	FlowRow& add_rack(const char* title);
	Swatch add_swatch(FlowRow& rack, GarageFace::Kind kind, int i, std::string_view name, std::function<void()> tapped);
	static void show(const Swatch& swatch, bool open, bool fitted, const std::string& hint);
	void wear(const DigRecord::Look& look);
	void horn_tapped(int i);
	void horn_key(int i);
	void honk(int i);
};
