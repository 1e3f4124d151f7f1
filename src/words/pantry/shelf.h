#pragma once

#include "engine/canvas/text3d.h"
#include "src/words/pantry/beast.h"
#include "src/words/pantry/biscuit.h"
#include "src/words/rules/shelf_status.h"

// One shelf with all that is on it: biscuits in their places, the beast at its end, and on its edge a tag that tells what
// the letters are worth.
class PantryShelf : public Spatial {
public:
	explicit PantryShelf(int row);

	const int row;
	WordsBeast& beast;
	std::vector<WordsBiscuit*> biscuits;  // without those that are eaten or swept off

	void stand(std::string_view letters);
	void show(const ShelfStatus& status);
	const ShelfStatus& status() const { return status_; }
	void show_pay(int pay);
	// The bar that marks a shelf for what may come to it; 0: there is none.
	void glow(double strength);

private:
	ShelfStatus status_;
	Spatial& tag_;
	MeshNode& card_;
	Text3D& ink_;
	MeshNode& bar_;

	void write(const std::string& text, const Color& color, const MaterialRef& paper);
};
