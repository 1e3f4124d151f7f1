#pragma once

#include "engine/physics/collide.h"
#include "engine/physics/hinge.h"
#include "engine/physics/solver.h"
#include "engine/physics/world.h"

// What the world keeps of a body. Its place is that of the centre of mass.
struct Body::Core {
	Core(Body& node, Motion motion) : node(node), motion(motion) {}

	Body& node;
	const Motion motion;
	PhysicsWorld::State* world = nullptr;  // while it is in the tree
	bool running = false;                  // takes part

	std::vector<Part> parts;
	std::vector<uint32_t> part_numbers;  // of entering the world
	std::vector<Vec3> part_sizes;        // as last seen: boxes change
	PhysicsMaterialRef material;
	PhysicsMaterial surface;  // as last seen
	uint32_t layer = 1, mask = 1;

	double mass = 1;
	bool own_center = false;
	Vec3 center{0, 0, 0};
	Basis inverse_inertia{1.0f};  // in the body's frame
	static constexpr double DAMPING = 0.1;
	double linear_damping = DAMPING, angular_damping = DAMPING;
	double gravity_scale = 1;
	int locks = 0;
	bool can_sleep = true, asleep = false, frozen = false;
	float still_for = 0;
	Transform stood;  // that it hasn't left since,
	float stands_for = 0;

	Vec3 at{0, 0, 0};
	Quat turn{1, 0, 0, 0};
	Vec3 velocity{0, 0, 0}, spin{0, 0, 0};
	Vec3 constant_force{0, 0, 0}, force{0, 0, 0}, torque{0, 0, 0};
	Transform next;  // of a moved body: where the coming step takes it
	bool going = false;
	int changes = 0;      // of its shapes, and of its place without a step: what it touched must be found anew
	bool stirred = true;  // stands elsewhere or otherwise than before: whoever rests on it must notice
	Transform seen;       // where the node was put last
	int index = 0;        // among the world's bodies
	int mover = 0;        // among the solver's; 0 for what stands still

	int report_most = 0;
	std::vector<Ref<Body>> touching;

	bool free() const { return motion == Motion::FREE && !frozen; }
	bool moved() const { return motion == Motion::MOVED; }
	bool resting() const { return free() ? asleep : !stirred; }
	Transform place() const;  // of the body's origin
	void put(const Transform& global);
	void stand(const Transform& global);
	void follow(const Solver::Mover& mover);
	void show() { node.follow(place()); }
	void arrive();  // where the step took it
	// Counts how long it has been on the spot. True after a while, though it may tremble there: one that rocks on
	// the edge between two faces would keep a whole heap awake.
	bool count_standing(float delta);
	void weigh();   // after its shapes, mass or centre changed
	void wake() {
		asleep = false;
		still_for = stands_for = 0;
	}
	void stir() {
		stirred = true;
		wake();
	}
	// Notices what changed about its surface, its shapes or the nodes above it.
	void notice_changes();
};

struct Hinge::Joint {
	Hinge& node;
	Ref<Body> a, b;
	bool bound = false;  // both are in the world, and the rest is known
	Vec3 at_a, at_b;       // the hinge's place in the frames of the centres of mass
	Basis turn_a, turn_b;  // and its own frame in theirs
	Vec3 pushed{0, 0, 0}, turned{0, 0, 0};
	int row = -1;  // among the solver's

	void bind();
	// Whoever hung on it asleep has to see whether it still does.
	void let_go();
};

// Two shapes near each other, from step to step.
struct Contact {
	uint64_t key = 0;
	Body::Core *a = nullptr, *b = nullptr;
	Manifold manifold;
	float pressed[4] = {0, 0, 0, 0};
	Vec3 slid{0, 0, 0};
	float turned = 0;
	bool touching = false;
	// How the two stood when the manifold was found.
	struct Stand {
		Vec3 apart{0, 0, 0};  // from middle to middle
		Quat turn_a{0, 0, 0, 0}, turn_b{0, 0, 0, 0};
		int changes = 0;  // that both had seen
	} stand;
	int piece_a = 0, piece_b = 0;  // among the world's
	int row = -1;                  // among the solver's
};

struct PhysicsWorld::State {
	std::vector<Body::Core*> bodies;  // in the order in which they entered
	std::vector<Hinge::Joint*> hinges;
	bool changed = false;  // since the last step: who takes part

	// How far off two shapes are already looked at, and closer than what they touch.
	static constexpr float AHEAD = 0.01f, TOUCH = 0.005f;
	// Bodies that are still for so long fall asleep, if all that touch them are.
	static constexpr float STILL_SECONDS = 0.5f;

	// A shape of a body, with the room it may need in this step.
	struct Piece {
		Body::Core* body;
		int part;
		uint32_t number;
		Placed placed;
		Vec3 arm{};  // from the body's centre of mass to the shape's middle
		Vec3 way{};  // that its middle goes in this step,
		float swing = 0;  // and how far anything of it may get from that
		Vec3 low{}, high{};
	};

	void add(Body::Core& body);
	void remove(Body::Core& body);
	void number_parts(Body::Core& body);
	void limit_speed(float speed) { solver_.top_speed = speed; }
	void step(float delta);
	void press(float delta);
	// The shapes as they stand now.
	const std::vector<Piece>& pieces();

private:
	struct Pair {
		uint64_t key;
		int a, b;
	};
	uint32_t parts_ = 0;
	Solver solver_;
	std::vector<Piece> pieces_;
	struct Span {
		Four low, high;  // of a piece
		float from, to;  // along the axis by which they are sorted
		int piece;
	};
	std::vector<Span> spans_;
	std::vector<Pair> pairs_;
	std::vector<Contact> contacts_, old_contacts_;  // by key
	struct Mood {
		bool awake = false, kept_up = false;
		float still_for = 1e9f;
	};
	std::vector<int> group_, kept_up_;
	std::vector<Mood> moods_;  // of the groups
	std::vector<std::vector<Body*>> touching_now_;

	bool anything_to_do();
	void make_ready(float delta);
	void set_off(float delta);
	void spread(float delta);
	static void place(Piece& piece);
	static void look_ahead(Piece& piece, float delta);
	void find_pairs();
	bool may_meet(const Body::Core& a, const Body::Core& b) const;
	void update_contacts();
	static bool hardly_moved(const Contact& contact, const Piece& a, const Piece& b, const Approach& coming);
	void update(Contact& contact, const Piece& a, const Piece& b);
	static Approach approach(const Piece& a, const Piece& b);
	static void stir(const Contact& contact);
	void wake_groups(float delta);
	int group_of(int body);
	void fill_solver();
	void look_again(float delta);
	void add_touch(Contact& contact);
	void add_hinge(Hinge::Joint& joint);
	void take_results(float delta);
	void take_pushes();
	static void take(Contact& contact, const Solver::Touch& touch);
	void forget();
	void report();
};
