/*
 * Draws pictures and materials once through short-lived sketches, so that their first real use
 * finds them ready. Opening spreads the large sheets over several frames; sights and stratum do
 * their work within the call.
 */
#include "src/dig/view/ahead.h"

#include "engine/base/switches.h"
#include "engine/canvas/sketch.h"
#include "engine/geometry/screen.h"
#include "src/dig/art/dig_art.h"

static const Rect DOT(0, 0, 1, 1);

namespace {

// The sketch lives for this call alone, so it never becomes part of what the player sees.
void show(Node& under, std::function<void(Canvas&)> what) {
	Sketch& item = under.make<Sketch>(std::move(what));
	Screen::warm(item);
	item.free_now();
}

void draw_sights(Canvas& canvas) {
	canvas.set_material(std::make_shared<Material>("dig/creature"));
	for (int kind = 0; kind < DigData::CREATURE_KINDS; ++kind) canvas.picture(DigArt::creature(kind), DOT);
	canvas.set_material(std::make_shared<Material>("dig/plug"));
	for (const char* name : {"falls", "rays"}) canvas.picture(DigArt::plug(name), DOT);
	// Without this the pictures below would still be drawn with the plug's material.
	canvas.set_material(nullptr);
	for (const char* name : {"crate", "box", "rail", "lamp", "beam0", "beam1"}) canvas.picture(DigArt::works(name), DOT);
	for (const char* name : {"damage", "driver_shut", "nozzle"}) canvas.picture(DigArt::prop(name), DOT);
	for (const TextureRef& picture : {DigArt::pics(), DigArt::surface("beacon")}) canvas.picture(picture, DOT);
}

}  // namespace

// From the disk in the background, then to the GPU in a frame each.
Flow<> Ahead::opening(Node& under) {
	if (!has_display()) co_return;
	while (!DigArt::preload()) co_await next_frame();
	for (const auto sheet : {DigArt::fills, DigArt::finds, DigArt::pics}) {
		show(under, [sheet](Canvas& canvas) { canvas.picture(sheet(), DOT); });
		co_await next_frame();
	}
}

void Ahead::sights(Node& under) { show(under, draw_sights); }

void Ahead::stratum(Node& under, const MaterialRef& earth, const TextureRef& rock) {
	// Capturing by reference is enough, as show frees the sketch before it returns.
	show(under, [&](Canvas& canvas) {
		canvas.set_material(earth);
		canvas.picture(rock, DOT);
	});
}
