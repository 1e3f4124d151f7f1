#pragma once

#include "engine/geometry/drawn.h"
#include "engine/tree/tree.h"
#include "src/pusher/scene/pusher_scene.h"

// Turns one feature of the app off, down or into another form for as long as a part of a bench is measured, so that
// its figures tell what the feature costs. Each is undone to what was found, the last one first.
class BenchSwitches {
public:
	// Without the coin pusher what is about its table does nothing.
	BenchSwitches(Node& bench, PusherScene* pusher, std::string game) : bench_(bench), pusher_(pusher), game_(std::move(game)) {}

	int coin_cap = Table::MAX_COINS;  // that the bench keeps on the table

	static std::vector<std::string> names();
	static bool known(const std::string& name);
	void turn(const std::string& name);
	void undo();

private:
	struct Row {
		std::string name;
		void (*turn)(BenchSwitches&);
		bool table_only = false;
	};
	static const std::vector<Row> ROWS, LOOKS;

	Node& bench_;
	Ref<PusherScene> pusher_;
	const std::string game_;
	std::vector<std::function<void()>> undo_;

	Tree& tree() const { return *bench_.tree(); }
	Table& table() const { return *pusher_->table; }

	template <class T, class F>
	void each(F&& what, Node* branch = nullptr) {
		(branch ? *branch : tree().root()).each_in_branch([&](Node& node) {
			if (T* found = dynamic_cast<T*>(&node)) what(*found);
		});
	}
	// Restores an object's value unless it is gone by then.
	template <class T, class F>
	void undo_on(T& object, F restore) {
		undo_.push_back([object = Ref<T>(object), restore] {
			if (object) restore(*object);
		});
	}
	template <class T>
	void change(T& value, T to) {
		undo_.push_back([&value, before = std::exchange(value, to)] { value = before; });
	}
	template <class T>
	void hide(T& seen) {
		if (!seen.visible()) return;
		seen.set_visible(false);
		undo_on(seen, [](T& hidden) { hidden.set_visible(true); });
	}
	void hide_drawn(Node& parent);
	void hide_in_parts(const std::vector<std::string>& beginnings);
	void hide_child(Node* parent, const char* name);

	void hide_room();
	void hide_cabinet();
	void no_glow();
	void no_sky();
	void no_reverb();
	void no_contacts();
	void plain_coins();
	void freeze_coins();
	void thin_coins(int cap);
	void coin_look(const std::string& name);
	void ask_for_rate(int hz);
	void govern();
	void no_physics();
	void leave_workers(int count);
	void stop(const std::string& name);

	// ---- How things are made of (look_switches.cpp)

	std::vector<MaterialRef> materials();
	void set(const MaterialRef& material, Id input, ShaderValue to);
	void set_where(const char* shader, Id input, bool (*wanted)(double), double to);
	void swap(const std::function<MaterialRef(const MaterialRef&)>& other);
	void change_grime(const TextureRef& to);
	void old_prizes();
	void old_felt();
	void old_wood();
	void no_carpet();
};
