#pragma once

#include "src/jar/rules/jar_table.h"
#include "src/jar/sound/jar_sfx.h"

// What the jar is heard and felt by: it listens to the table, and beats like a heart while the pile stands near the
// fill line. The screen tells it what the table can't know.
class JarFeel : public Node {
public:
	JarFeel() : Node("JarFeel") {}

	JarSfx& sfx = make<JarSfx>();

	void bind(JarTable& table);
	void first_beast();
	void game_over(bool new_best);
	void tap();

protected:
	void enter() override;
	void frame(double delta) override;

private:
	Ref<JarTable> table_;
	double next_beat_ = 0;          // seconds
	int64_t last_chain_ = -100000;  // ms
	int rattles_ = 0;               // last heard of
	int64_t merges_ = 0;
	bool slumped_ = false;

	void land(const JarToken& token, double speed, bool on_glass);
	void merge(int tier);
	void chain(int step);
	void rattles_changed(int left);
	void beat(double level);
};
