#pragma once

#include "src/prizes/save_data.h"
#include "src/pusher/rules/machines/machine_layout.h"
#include "src/ui/touch_button.h"

#include "engine/ui/boxes.h"
#include "engine/ui/label.h"

// The page on which the player picks a machine of the coin pusher: the picked one large, all of them below it in a
// row, and PLAY. A tap on the large card or once more on its small one plays as well; a swipe goes to the next.
class Chooser : public Control {
public:
	// The player's progress in the coin pusher.
	explicit Chooser(const std::string& save_path);

	Signal<> closed;

	Id selected() const { return selected_; }
	void select(Id machine);
	void step(int by);  // along the row, and around its ends
	void play(Id machine);

	// The last one played first, where it is ready.
	static std::vector<Id> order(Id last);
	static std::string headline(int machines);

protected:
	void enter() override;

private:
	class Picture;
	class Hero;
	class Thumb;
	// A machine as the page shows it.
	struct Entry {
		Id id;
		std::shared_ptr<MachineLayout> layout;  // null while it isn't ready
		TextureRef art;
		Color color;
		int64_t best = 0;
		std::string name() const;
	};

	SaveData save_;
	std::vector<Entry> entries_;
	Id selected_;
	Hero* hero_ = nullptr;
	std::vector<Thumb*> thumbs_;
	Button* play_ = nullptr;

	const Entry& entry(Id machine) const;
	bool played(Id machine);
	void add_thumbs(Column& column);
};
