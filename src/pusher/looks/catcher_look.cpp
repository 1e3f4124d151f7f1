/*
 * Shows the coins a run has caught as small copies in two trays, one in each gutter, and throws
 * them towards the chute when the run tips them. Signals from the table, the run and the picks
 * drive building, placing, filling and emptying. The run alone counts: shown_ follows its number,
 * and each tray's list holds the nodes on view. Until build has made the trays, the other handlers
 * return at once.
 */
#include "src/pusher/looks/catcher_look.h"

#include "src/looks/coin_look.h"
#include "src/pusher/looks/table_look.h"
#include "src/pusher/rules/machines/machine_layout.h"
#include "src/pusher/rules/run.h"

namespace {

using Look = TableLook;

const Color LIP(0.45, 0.95, 1.0);
constexpr double COIN_SCALE = CatcherLook::COIN_RADIUS / Coin::RADIUS;
constexpr double BELOW_BED = 0.62;

}  // namespace

CatcherLook& CatcherLook::attach(Picks& picks) {
	CatcherLook& look = picks.make<CatcherLook>("CatcherLook");
	look.picks_ = picks;
	picks.table->coin_lost.connect(look, [&look](Coin& coin) { look.coin_lost(coin); });
	picks.table->layout_changed.connect(look, &CatcherLook::place);
	picks.run->upgrade_taken.connect(look, [&look](Id) { look.build(); });
	picks.tipped.connect(look, [&look](int) { look.tip(); });
	look.build();
	return look;
}

// With 1.0 between the bed's edge and GUTTER the tray is 0.8 wide and its hinge 0.1 from the wall;
// with 1.5 the width stops at 0.95 and the arms grow to 0.45.
double CatcherLook::width() const { return clamped(Look::GUTTER - picks_->table->layout->bed_half_width - 0.2, 0.5, 0.95); }

double CatcherLook::from_middle() const { return picks_->table->layout->bed_half_width + 0.1 + width(); }

void CatcherLook::build() {
	if (trays_[0].hinge || picks_->run->catch_return() == 0) return;
	for (int side : {-1, 1}) build_tray(side);
	place();
	show_caught();
}

// It hangs on a hinge along its outer edge, which two arms hold to the gutter's wall.
void CatcherLook::build_tray(int side) {
	const Palette& colors = Look::palette();
	const MaterialRef steel = Look::worn_steel(colors);
	const double wide = width(), middle = TRAY_DEPTH / 2, wall = 0.05;
	Spatial& mount = make<Spatial>("Mount");
	const double arm = Look::GUTTER - from_middle(), foot = arm - 0.035;
	const MeshRef held = Kit::lathe_mesh({{0, 0}, {0.04, 0}, {0.04, foot}, {0.1, foot}, {0.1, arm}, {0, arm}}, 12);
	for (int end : {-1, 1})
		Parts::add_part(mount, held, Look::chrome(colors), {0, 0, end * 0.35 * TRAY_LENGTH}).set_angles({0, 0, -side * PI / 2});
	Spatial& hinge = mount.make<Spatial>("Hinge");
	Spatial& tray = hinge.make<Spatial>("Tray");
	// Shifted by half its width towards the bed, so that the outer edge lies on the hinge's axis
	// and turning the hinge swings the inner edge.
	tray.set_position({-side * wide / 2, 0, 0});
	Parts::add_part(tray, Kit::box_mesh(Vec3(wide, wall, TRAY_LENGTH), 0.02), steel, {0, 0, 0});
	for (int end : {-1, 1})
		Parts::add_part(tray, Kit::box_mesh(Vec3(wide, TRAY_DEPTH, wall), 0.02), steel, {0, middle, end * TRAY_LENGTH / 2});
	for (int edge : {-1, 1})
		Parts::add_part(tray, Kit::box_mesh(Vec3(wall, TRAY_DEPTH, TRAY_LENGTH), 0.02), edge == side ? Look::chrome(colors) : steel,
		         {edge * wide / 2, middle, 0});
	Parts::add_part(tray, Mesh::box(Vec3(0.04, 0.03, TRAY_LENGTH - 0.1)), Parts::glow(LIP, 1.2), {-side * wide / 2, TRAY_DEPTH + 0.02, 0});
	trays_[side > 0] = {mount, hinge, tray, {}};
}

// In the middle of the stretch without glass, but never behind the glass's end.
void CatcherLook::place() {
	if (!trays_[0].hinge) return;
	const MachineLayout& layout = *picks_->table->layout;
	const double wall_end = picks_->table->wall_end_z;
	// 0.95 is half a tray and 0.1 to spare. With the glass ending at 2 and the front at 5, the
	// middle, 3.5, stands; with the glass ending at 4, 4.05 would reach behind it, so 4.85 wins.
	double z = std::max(std::min((wall_end + layout.front_z) / 2, layout.front_z - 0.95), wall_end + TRAY_LENGTH / 2);
	for (int side : {-1, 1}) trays_[side > 0].mount->set_position({side * from_middle(), -BELOW_BED, z});
}

// The run must have counted the coin before this is called: an unchanged number means it wasn't
// caught. The tenth sets the count back to 0, so 9 shown and 0 caught still adds a coin, for tip
// to throw with the others.
void CatcherLook::coin_lost(const Coin& coin) {
	if (!trays_[0].hinge) return;
	int caught = picks_->run->caught;
	bool tenth = caught == 0 && shown_ == Run::CATCH_SIZE - 1;
	if (caught == shown_ || (caught != shown_ + 1 && !tenth)) return;
	show_coin(coin.position().x < -0.01 ? -1 : 1);
}

// They lean on each other like books, the first on the tray's back wall, just far enough apart that none
// cuts into the next.
void CatcherLook::show_coin(int side) {
	constexpr double LEAN = 0.72, STEP = 0.13, FLOOR = 0.025;
	shown_ = (shown_ + 1) % Run::CATCH_SIZE;
	Tray& tray = trays_[side > 0];
	int k = static_cast<int>(tray.coins.size());
	MeshNode& coin = tray.floor->make<MeshNode>("Coin", CoinLook::mesh(), CoinLook::material(Coin::GOLD));
	coin.shadow = Drawn::NO_SHADOW;
	// Half the height of a disc leaning by LEAN, its thickness included, so that the lower edge
	// just touches the floor.
	double up = COIN_RADIUS * std::sin(LEAN) + Coin::THICKNESS * COIN_SCALE / 2 * std::cos(LEAN);
	double back = -TRAY_LENGTH / 2 + FLOOR + COIN_RADIUS * std::cos(LEAN) + Coin::THICKNESS * COIN_SCALE / 2;
	Vec3 at((-0.5 + 0.5 * (k % 2)) * (width() - 0.7) / 2, FLOOR + up, back + STEP * k);
	Basis turn = turned(Vec3(LEAN, 0, 0)) * turned(Vec3(0, 1.3 * k, 0));
	tray.coins.push_back(coin);
	coin.tween()->run(0.25, [&coin, at, turn](double share) {
		coin.set_transform({scaled(turn, Vec3(COIN_SCALE * lerp(0.4, 1.0, share))), at});
	}, Ease::BACK_OUT);
}

void CatcherLook::show_caught() {
	// Only the number is known here, so the coins are dealt out in turn, the first to the right: 5
	// caught give 3 right and 2 left.
	shown_ = 0;
	for (int i = 0; i < picks_->run->caught; ++i) show_coin(i % 2 == 0 ? 1 : -1);
}

void CatcherLook::tip() {
	if (!trays_[0].hinge) return;
	for (int side : {-1, 1}) {
		Tray& tray = trays_[side > 0];
		auto lean = [hinge = tray.hinge.get()](double angle) { hinge->set_angles({0, 0, angle}); };
		const double down = side * 1.1;
		tray.hinge->tween()
			->run(0.18, [=](double share) { lean(down * share); }, Ease::QUAD_OUT)
			.wait(0.25)
			.run(0.4, [=](double share) { lean(down * (1 - share)); }, Ease::BOUNCE_OUT);
		int number = 0;
		for (const Ref<MeshNode>& coin : tray.coins)
			if (coin) throw_coin(*coin, number++, side);
		// Emptied before show_caught, since show_coin takes a coin's place from the list's length.
		// The nodes live on until throw_coin frees them.
		tray.coins.clear();
	}
	show_caught();
}

// In a high bow into the chute.
void CatcherLook::throw_coin(MeshNode& coin, int index, int side) {
	coin.move_to(*this);
	const MachineLayout& layout = *picks_->table->layout;
	const Vec3 from = coin.position(), to(side * 0.4 * (index % 3), layout.drop_height, layout.drop_z);
	// The coin never reaches this point: it only pulls the curve up, to 1.3 above the straight
	// line at halfway.
	const Vec3 top = (from + to) * 0.5 + Vec3(0, 2.6, 0);
	coin.tween()
		->wait(0.12 + 0.04 * index)
		.run(0.55, [&coin, from, top, to](double share) { coin.set_position(lerp(lerp(from, top, share), lerp(top, to, share), share)); }, Ease::SINE_IN_OUT)
		.call([&coin] { coin.free(); });
}
