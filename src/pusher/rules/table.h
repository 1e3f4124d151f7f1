#pragma once

#include "engine/base/random.h"
#include "engine/geometry/drawn.h"
#include "engine/physics/body.h"
#include "src/pusher/rules/coin.h"

#include <unordered_map>

class MachineLayout;
class Picks;
class SurpriseClock;
class Table;

// The looks of a table. Rules never need them; with a display the looks' side hangs itself in
// here and dresses every table that is built.
class TableDresser {
public:
	virtual ~TableDresser() = default;
	virtual MaterialRef material(Id part) = 0;  // "bed", "pusher", "scraper", "glass", ...
	virtual void dress(Table& table) = 0;       // once its parts stand
	virtual void coin_added(Table& table, Coin& coin) = 0;
	virtual void house_rule_set(Table& table) = 0;
	virtual void picks_added(Picks& picks) = 0;

	static TableDresser* current;
};

// The physics of a coin pusher: the machine's parts, the pushers, every coin, and where each coin
// ends up. It knows nothing of money; what happens to coins it tells by signals. Space: x across
// the bed, y up from its top, z toward the player; a gold coin is 1 wide.
class Table : public Spatial {
public:
	static constexpr double BED_HALF_WIDTH = 3.5;
	static constexpr double BED_BACK_Z = -6.0;
	static constexpr double BED_FRONT_Z = 5.5;
	static constexpr double WALL_END_Z = 3.2;
	static constexpr double WALL_BACK_Z = -9.2;
	static constexpr double WALL_HEIGHT = 2.6;
	static constexpr double WALL_THICKNESS = 0.3;
	static constexpr double PUSHER_HEIGHT = 0.8;
	static constexpr double PUSHER_DEPTH = 6.0;
	static constexpr double PUSHER_FRONT_MIN_Z = -3.0;
	static constexpr double PUSHER_TRAVEL = 2.0;
	static constexpr double PUSHER_PERIOD = 2.6;
	static constexpr double SCRAPER_FRONT_Z = -4.6;
	static constexpr double SCRAPER_HEIGHT = 5.2;
	static constexpr double DROP_HEIGHT = 4.2;
	static constexpr double DROP_Z = -3.85;
	static constexpr double DROP_HALF_WIDTH = 2.9;
	static constexpr int MAX_COINS = 240;
	static constexpr double KILL_Y = -4.0;  // coins that left the table are freed below
	static constexpr double THING_CHANCE = 0.5;
	static constexpr int MAX_THINGS = 3;
	static constexpr double BIG_PILE = (0.68 / 0.5) * (0.68 / 0.5);  // a big coin's share of the cap
	static constexpr int PLAYER_HEADROOM = 30;

	static constexpr double LODESTONE_SECONDS = 4.0;
	static constexpr double LODESTONE_REACH = 1.8;
	static constexpr double LODESTONE_PULL = 26.0;
	static constexpr double LODESTONE_FULL = 0.8;
	static constexpr double LODESTONE_CREEP = 1.1;
	static constexpr double POPPER_DELAY = 0.5;
	static constexpr double POPPER_REACH = 1.6;
	static constexpr double POPPER_LIFT = 4.0;
	static constexpr double POPPER_PUSH = 1.4;
	static constexpr double SHARD_SPREAD = 0.36;
	static constexpr double MAGNET_HOLD = 1.0;

	// One pusher: eases out and back once a period. The stroke changes only where that can't make
	// it jump; the period never moves it, since the place depends on the phase alone.
	struct Drive {
		Ref<MovedBody> body;
		double front_min_z = 0, depth = 0;
		double travel = 0, stroke = 0, period = 1;
		double travel_share = 1, period_share = 1;  // of the machine's own
		double phase = 0;                           // 0: at the back
		double lag = 0;                             // seconds until it starts
		double sent_z = 0;                          // where the last tick sent it

		template <class V>
		void fields(V& visit) {
			visit("phase", phase);
			visit("stroke", stroke);
			visit("travel", travel);
			visit("period", period);
			visit("lag", lag);
			visit("sent_z", sent_z);
		}
	};

	explicit Table(std::string name = "Table");
	~Table() override;

	// Set before it enters the tree; the first machine when there is none.
	std::shared_ptr<MachineLayout> layout;
	Random rng;
	List spot_drives;  // of a resumed table, so that its pushers stand right from the start

	std::vector<Ref<Coin>> coins;  // in the order added; those that fell stay until they are freed
	std::unique_ptr<SurpriseClock> surprises;
	std::vector<Drive> pushers;
	MovedBody* pusher() const { return pushers.empty() ? nullptr : pushers.front().body.get(); }
	double wall_end_z = WALL_END_Z, drop_half_width = DROP_HALF_WIDTH;
	double pusher_travel = PUSHER_TRAVEL, pusher_period = PUSHER_PERIOD;
	Id house_rule;
	double house_side = 1.0;

	Signal<Coin&> coin_collected;
	Signal<Coin&> coin_lost;
	Signal<Coin&, double> coin_hit;             // speed before it touched something
	Signal<Coin&, const std::string&> coin_acted;  // "landed", "clunk", "lodestone", "pop", "split"
	Signal<double> jolted;
	Signal<> layout_changed;

	// For the machine, while it builds. A look without a name has no mesh.
	StaticBody& add_box(const std::string& name, const Vec3& size, const Vec3& at, Id look, double friction);
	Body& add_body(const std::string& name, std::unique_ptr<Body> body, const ShapeRef& shape, const MeshRef& mesh, const Vec3& at,
	               Id look, double friction);
	MovedBody& add_pusher(const std::string& name, const Vec3& size, const Vec3& at, double travel, double period, Id look,
	                      double friction, double lag = 0);
	StaticBody& add_glass(const std::string& name, const Vec2& size, double x, double y, double back_z, double end_z, Id look,
	                      double friction);

	void start_fresh();
	Coin& drop_coin(double x, Coin::Kind kind = Coin::GOLD, bool magnet = false);
	Coin& drop_thing(double x, int thing);
	Coin& add_coin(std::unique_ptr<Coin> coin);
	// A prize that was won before the table came back as it had been a moment earlier.
	void take_out(int piece);
	double pile() const;
	int max_coins() const { return max_coins_; }
	bool can_drop() const { return pile() < max_coins_; }
	bool can_player_drop() const { return pile() < max_coins_ + PLAYER_HEADROOM; }
	int coins_on_table() const;
	int things_on_table() const;
	bool motion_toward_edge() const { return moving_; }
	void jolt(double strength = 1.0);
	// A shock coin was won. What its jolt wins may be another one, so those that follow at once don't jolt.
	void shock();
	void set_layout(double wall_end_z, double drop_half_width, double travel, double period);
	void set_house_rule(Id rule, double side = 1.0);
	// A coin that the machine held comes down: it lands in this same tick.
	void land_again(Coin& coin);

	static double pusher_front_z(double time, double travel = PUSHER_TRAVEL, double period = PUSHER_PERIOD,
	                             double front_min = PUSHER_FRONT_MIN_Z);

	// The table's part of a resumed run. Everybody refers to coins by their place in `index`.
	using SpotIndex = std::unordered_map<const Coin*, int>;
	SpotIndex spot_index() const;
	Map spot_state(const SpotIndex& index) const;
	// Whether a record can be taken back: known kinds, finite numbers, places that exist.
	static bool readable(const Map& record, const MachineLayout& layout);
	std::vector<Ref<Coin>> restore_spot(const Map& record);

protected:
	void enter() override;
	void leave() override;
	void tick(double delta) override;

private:
	struct Glass {
		Ref<StaticBody> body;
		Ref<MeshNode> mesh;
		double back_z;
	};
	std::vector<Glass> glass_;
	Ref<Spatial> holder_;
	double bed_half_width_ = 0, front_z_ = 0, fall_y_ = 0, play_from_z_ = 0, drop_height_ = 0, drop_z_ = 0;
	bool wants_contacts_ = false, moving_ = false;
	int max_coins_ = MAX_COINS, splits_ = 0;
	int pieces_ = 0;  // prizes that ever came onto it
	int64_t tick_ = 0, calm_until_ = 0;  // the tick from which a shock coin jolts again
	std::vector<Ref<Coin>> landed_, acting_, gripping_;
	Vec3 lean_{0, 0, 0};  // force per mass
	std::vector<std::pair<Ref<StaticBody>, PhysicsMaterialRef>> unsticky_;

	void move_pusher(Drive& drive, double delta);
	void judge();
	void touched(Coin& coin, Body& other);
	Coin& drop(std::unique_ptr<Coin> coin, double x, bool magnet);
	Vec3 beside_walls(const Coin& thing, const Basis& turn, Vec3 at) const;
	Transform room_for(const Coin& thing, const Basis& turn, const Vec3& at) const;

	void handle_landings();
	void land(Coin& coin);
	void act();
	void pull(Coin& lodestone);
	void burst(Coin& popper);
	void split(Coin& splitter);
	void set_sticky(bool sticky);
	void set_lean(const Vec3& lean);
	// Seconds since it landed.
	double age(const Coin& coin) const;
};
