#pragma once

#include "src/tall_order/stage/tall_order_blocks.h"

// Draws a game's tower, its sliding row and its falling pieces, and tells the board behind the well where they are.
class TowerView : public Spatial {
public:
	TowerView(TallOrderGame& game, MaterialRef board);

	void flash_row(int row, double strength);

protected:
	void frame(double delta) override;

private:
	Ref<TallOrderGame> game_;
	const MaterialRef board_;
	MeshNode& slider_;
	std::vector<MeshNode*> rows_;  // the plinth first
	struct Look {
		Ref<TallOrderPiece> piece;
		Ref<MeshNode> mesh;
	};
	std::vector<Look> pieces_;
	struct Glow {
		Ref<MeshNode> row;
		double strength, age = 0;
	};
	std::vector<Glow> glows_;
	bool mirrored_ = false;

	void clear();
	void add_row(int row);
	void settle(int row);
	void add_piece(TallOrderPiece& piece);
	void dress_slider();
	void show();
	void show_slider();
	void mirror_rows();
};
