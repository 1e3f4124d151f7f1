#pragma once

#include "engine/ui/control.h"

// The medallion of an upgrade card, drawn at whatever size it has.
class UpgradeIcon : public Control {
public:
	explicit UpgradeIcon(Id card, double side = 190);
	// A small one that tells the level above 1.
	static std::unique_ptr<UpgradeIcon> badge(Id card, int level, double side = 72);

	Id card() const { return card_; }

protected:
	void draw(Canvas& canvas) override;

private:
	Id card_;
};
