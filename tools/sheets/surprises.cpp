// Each surprise as a film strip from the player's camera, over a pile that was played with: SURPRISE.png, its frames in
// rows from the beginning to the end. SHEET_ONLY=pieces shows what they are made of, SHEET_ONLY=tower/pigeon one on
// another machine, SHEET_ONLY=toasts the whole screen of each with what is said of it.
#include "art/studio/studio.h"
#include "src/pusher/hud/hud.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/surprises/surprise_clock.h"
#include "src/pusher/rules/surprises/surprises.h"
#include "src/pusher/surprises/all_surprises.h"
#include "src/pusher/surprises/kit/surprise_kit.h"
#include "tools/sheets/sheet.h"

namespace {

constexpr int ACROSS = 5, FRAMES = 10;
constexpr Vec2i PAGE{1080, 2400}, SHOT{420, 933}, FRAME{420, 640};  // a frame: the middle of a shot
constexpr int TOP = 170;

// Shows each surprise that the table's clock begins, for as long as it lasts.
void mount_views(Table& table) {
	table.surprises->started.connect(table, [&table](Surprise& surprise) {
		auto made = surprise.build_view();
		if (!made) return;
		made->set_name("Surprise");
		SurpriseKit::mount(std::move(made), table);
	});
	table.surprises->ended.connect(table, [&table](Surprise&) {
		if (Node* view = table.child("Surprise")) view->free_now();
	});
}

void film(Booth& booth, Id kind, Id machine = Machines::DEFAULT) {
	booth.fresh();
	Studio studio(booth.tree(), machine, PAGE);
	studio.play(24);
	Table& table = studio.table;
	SurpriseClock& clock = *table.surprises;
	mount_views(table);
	const double length = clock.force(kind)->duration, apart = length / FRAMES;
	Picture strip(FRAME.x * ACROSS, FRAME.y * (FRAMES / ACROSS));
	for (int i = 0; i < FRAMES; ++i) {
		for (int part = 0; part < 3; ++part) {
			table.drop_coin(2.2 * std::sin(i * 2.4 + part));  // the player plays on
			studio.wait(apart / 3);
		}
		strip.lay(booth.gpu().picture(booth.tree(), PAGE, SHOT).part(0, TOP, FRAME.x, FRAME.y), i % ACROSS * FRAME.x, i / ACROSS * FRAME.y);
	}
	booth.keep((machine == Machines::DEFAULT ? "" : machine.text() + "_") + kind.text(), strip);
}

// As they are announced: 1.6 seconds after each began.
void toasts(Booth& booth, const std::vector<std::unique_ptr<Surprise>>& kinds) {
	constexpr Vec2i SMALL{400, 889};
	constexpr int COLUMNS = 10;
	booth.fresh();
	Studio studio(booth.tree(), Machines::DEFAULT, PAGE);
	studio.play(24);
	mount_views(studio.table);
	Picture sheet(SMALL.x * COLUMNS, SMALL.y * ((static_cast<int>(kinds.size()) + COLUMNS - 1) / COLUMNS));
	for (int i = 0; i < std::ssize(kinds); ++i) {
		Hud& hud = studio.stage.parent()->make<Hud>();
		const Surprise& surprise = *studio.table.surprises->force(kinds[i]->id);
		hud.toast(surprise.title + "\n" + surprise.toast, 3.4, Scoreboard::ANNOUNCE);
		studio.wait(1.6);
		sheet.lay(booth.gpu().picture(booth.tree(), PAGE, SMALL), i % COLUMNS * SMALL.x, i / COLUMNS * SMALL.y);
		studio.table.surprises->stop();
		hud.free_now();
	}
	booth.keep("toasts", sheet);
}

// The pictures that they are made of, on the colour of the felt.
void pieces(Booth& booth, const std::vector<std::unique_ptr<Surprise>>& kinds) {
	constexpr int CELL = 260, COLUMNS = 8;
	std::vector<TextureRef> all;
	for (const auto& kind : kinds)
		for (const auto& [name, brief] : kind->art())
			if (TextureRef piece = kind->piece(name)) all.push_back(piece);
	Picture sheet(CELL * COLUMNS, CELL * ((static_cast<int>(all.size()) + COLUMNS - 1) / COLUMNS), 3);
	for (int y = 0; y < sheet.height; ++y)
		for (int x = 0; x < sheet.width; ++x) sheet.set(x, y, {0.2, 0.36, 0.42});
	for (size_t i = 0; i < all.size(); ++i) {
		const Picture& piece = all[i]->picture();
		const double scale = double(CELL) / std::max(piece.width, piece.height);
		const Picture small = piece.scaled(static_cast<int>(piece.width * scale), static_cast<int>(piece.height * scale));
		const int left = static_cast<int>(i) % COLUMNS * CELL, top = static_cast<int>(i) / COLUMNS * CELL;
		for (int y = 0; y < small.height; ++y)
			for (int x = 0; x < small.width; ++x) {
				const Color color = small.color(x, y);
				sheet.set(left + x, top + y, lerp(sheet.color(left + x, top + y), color, color.a));
			}
	}
	booth.keep("pieces", sheet);
}

static Sheet sheet("surprises", [](Booth& booth) {
	AllSurprises::hand_in();
	const auto kinds = Surprises::make_all();
	const char* only = std::getenv("SHEET_ONLY");
	if (const char* slash = only ? std::strchr(only, '/') : nullptr) return film(booth, Id(slash + 1), Id(std::string(only, slash)));
	if (!only || only == std::string("pieces")) pieces(booth, kinds);
	if (!only || only == std::string("toasts")) toasts(booth, kinds);
	for (const auto& kind : kinds)
		if (!only || kind->id == Id(only)) film(booth, kind->id);
});

}  // namespace
