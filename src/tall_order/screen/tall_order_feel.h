#pragma once

#include "src/game/pops.h"
#include "src/tall_order/rules/tall_order_save.h"
#include "src/tall_order/sound/tall_order_sfx.h"
#include "src/tall_order/stage/tall_order_stage.h"

// Answers whatever happens to a tower with a sound, a buzz, the cabinet's lights and a word where it happened. It only
// listens.
class TallOrderFeel : public Node {
public:
	TallOrderFeel(TallOrderGame& game, TallOrderStage& stage, Pops& pops, const TallOrderSave& save, bool buzzes);

	TallOrderSfx& sfx;
	void buzz(const char* effect) const;
	// What the cabinet does when the tower is done; `great` when the plush is more than one more.
	void jingle(bool great);

protected:
	void frame(double delta) override;

private:
	TallOrderGame& game_;
	TallOrderStage& stage_;
	Pops& pops_;
	const TallOrderSave& save_;
	const bool buzzes_;
	double tick_ = 0, heart_ = 0;  // seconds until the next

	void row_started(int row);
	void near(int row, double offset);
	void landed(int row, double cut, bool perfect);
	void missed(int row);
	void minor_reached();
	void cashed_out();
	void say(const Vec3& at, const std::string& text, double size, const Color& color);
};
