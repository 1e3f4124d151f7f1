/*
 * Keeps a drawn copy of a game's rows, sliding row and broken pieces. The game's signals add,
 * clear and dress the meshes, while each frame moves the slider, fades flashes and scales pieces.
 * Positions also go to the board's material: the slider's each time, the standing rows' after a
 * change, which mirrored_ marks. rows_ has the same indices as the game's rows, and the other
 * methods rely on that.
 */
#include "src/tall_order/stage/tower_view.h"

using Game = TallOrderGame;

static constexpr double SLIDER_LIFT = 0.6, FLASH_TIME = 0.55;
static constexpr double SINK = 0.09, SINK_BELOW = 0.6, SINK_TIME = 0.32;  // under a landing; each row below sinks less
static constexpr int MIRRORED = Game::TOP + 2;  // as many as the board's shader takes

static MeshNode& add_blocks(Node& parent, const Game::Segments& blocks, int row) {
	MeshNode& made = parent.make<MeshNode>("Look", TallOrderBlocks::row_mesh(blocks), TallOrderBlocks::material(row));
	made.shadow = Drawn::NO_SHADOW;
	return made;
}

TowerView::TowerView(Game& game, MaterialRef board)
	: Spatial("Tower"), game_(game), board_(std::move(board)), slider_(add_blocks(*this, {}, 1)) {
	// After the game has moved its row, or one would see it a frame late.
	set_priority(1);
	slider_.set("lift", SLIDER_LIFT);
	slider_.set_visible(false);
	// What the game already holds is drawn before the signals are connected, so a view may join a
	// game that is under way.
	for (size_t row = 0; row < game.rows.size(); ++row) add_row(static_cast<int>(row));
	for (TallOrderPiece* piece : game.pieces()) add_piece(*piece);
	game.cleared.connect(*this, [this] { clear(); });
	game.placed.connect(*this, [this](int row) { add_row(row); });
	game.landed.connect(*this, [this](int row) { settle(row); });
	game.broke_off.connect(*this, [this](TallOrderPiece& piece) { add_piece(piece); });
	game.changed.connect(*this, [this] {
		dress_slider();
		show();  // it may be held before its first frame
	});
	dress_slider();
}

void TowerView::clear() {
	for (MeshNode* row : rows_) row->free();
	// Glows may still refer to the freed rows; frame drops them once their reference is empty.
	rows_.clear();
	mirrored_ = false;
}

void TowerView::add_row(int row) {
	const Game::Row& placed = game_->rows[row];
	MeshNode& look = add_blocks(*this, placed.segments, row);
	look.set_position({placed.x, Game::row_y(row), 0});
	rows_.push_back(&look);
	mirrored_ = false;
}

// A landing has weight: the tower's top gives way, and comes back.
void TowerView::settle(int row) {
	// From the landed row down, five rows sink by 0.09, 0.054, 0.032, 0.019 and 0.012; the next
	// would be under a tenth of SINK. The plinth, row 0, stays put. The landed row must have been
	// added already.
	for (double depth = SINK; row > 0 && depth > SINK / 10; --row, depth *= SINK_BELOW) {
		MeshNode& look = *rows_[row];
		const auto rise = [&look, depth, row](double share) { look.set_position({look.position().x, Game::row_y(row) - depth * (1 - share), 0}); };
		// Sunk at once, so the row isn't seen at full height before the tween begins.
		rise(0);
		look.tween()->run(SINK_TIME, rise, Ease::BACK_OUT);
	}
}

void TowerView::add_piece(TallOrderPiece& piece) {
	piece.set_smooth(Smooth::ON);
	// The mesh is a child of the piece and so falls with it.
	pieces_.push_back({piece, add_blocks(piece, piece.segments, piece.row)});
}

void TowerView::flash_row(int row, double strength) {
	if (row < 0 || row >= std::ssize(rows_)) return;
	// One glow for each row: an older one would go on writing its own value to the same input.
	std::erase_if(glows_, [&](const Glow& glow) { return glow.row.get() == rows_[row]; });
	glows_.push_back({*rows_[row], strength});
}

void TowerView::frame(double delta) {
	if (!game_) return;
	std::erase_if(glows_, [&](Glow& glow) {
		glow.age += delta;
		// Squared below, so halfway through a quarter of the strength is left. The last turn
		// writes 0 before the glow is dropped, and no light stays behind.
		const double left = std::max(0.0, 1 - glow.age / FLASH_TIME);
		if (glow.row) glow.row->set("flash", glow.strength * left * left);
		return !glow.row || left <= 0;
	});
	std::erase_if(pieces_, [](const Look& look) {
		if (look.piece) look.mesh->set_basis(scaled(Basis(1), Vec3(look.piece->shown())));
		return !look.piece;
	});
	show();
}

void TowerView::dress_slider() {
	// Between slides the old mesh stays on, hidden by show_slider.
	if (!game_->sliding()) return;
	slider_.set_mesh(TallOrderBlocks::row_mesh(game_->segments));
	slider_.set_material(TallOrderBlocks::material(game_->height + 1));
}

void TowerView::show() {
	show_slider();
	if (!mirrored_) mirror_rows();
}

void TowerView::show_slider() {
	const int row = game_->height + 1;
	slider_.set_visible(game_->sliding());
	slider_.set_position({game_->x, Game::row_y(row), 0});
	// The board gets middle, half width and row; the last 1 says that there is a slider, and all
	// zeros that there is none.
	board_->set("slider", game_->sliding() ? Vec4(game_->x, game_->width / 2, row, 1) : Vec4(0));
	board_->set("slider_color", TallOrderBlocks::color(row));
}

void TowerView::mirror_rows() {
	// Always the full length, so rows of an earlier, higher tower are overwritten with zeros. A
	// standing row has 1 as its third number. The game's rows must not outnumber MIRRORED.
	std::vector<Vec4> rows(MIRRORED, Vec4(0));
	for (size_t i = 0; i < game_->rows.size(); ++i) rows[i] = Vec4(game_->rows[i].x, game_->rows[i].w / 2, 1, 0);
	board_->set("tower", rows);
	mirrored_ = true;
}
