/*
 * Lays out the dig's painted art as sheets to look over. Each Sheet makes a Sketch whose function
 * places pictures by arithmetic, then takes the canvas at a fixed size that has to fit that
 * layout. Pictures come from DigArt, names and depths from DigData's tables. Later drawing covers
 * earlier, so grounds come first and captions last. The counters live inside the drawing function,
 * so each drawing begins again at the first cell.
 */
#include "src/dig/art/dig_art.h"
#include "tools/sheets/sheet.h"

#include "engine/canvas/sketch.h"

namespace {

void name(Canvas& canvas, const Vec2& under, std::string_view text) { canvas.text(text, under, {.size = 15}, Across::CENTER); }

// A stretch of a stratum, as large as it is in the game.
void rock(Canvas& canvas, const Rect& r, int layer) {
	// Only the first of the two textures is used. Where it is missing, nothing is drawn and the
	// ground stays bare.
	const auto [even, odd] = DigArt::layer_textures(layer);
	if (!even) return;
	// Texture positions count from the canvas's corner, not the rectangle's, so the scale is the
	// same for a small piece and a large one. A rectangle starting at TILE * LAYER_TILES starts at
	// 1, one whole texture along.
	const Vec2 from = r.position / (DigArt::TILE * DigArt::LAYER_TILES), to = r.end() / (DigArt::TILE * DigArt::LAYER_TILES);
	const std::array<Vec2, 4> corners = {r.position, Vec2(r.end().x, r.position.y), r.end(), Vec2(r.position.x, r.end().y)};
	const std::array<Vec2, 4> uv = {from, Vec2(to.x, from.y), to, Vec2(from.x, to.y)};
	canvas.polygon(corners, uv, even);
}

// Every find where it is at home: as large as its tile, and as small as on the radar and in lists.
Sheet finds("dig_finds", [](Booth& booth) {
	constexpr double WIDE = 180, TALL = 200;
	booth.fresh().make<Sketch>([](Canvas& canvas) {
		int at = 0;
		auto show = [&](int find, int row) {
			// Ten cells to a row: at = 13 gives column 3 of row 1, the corner (540, 200).
			const Vec2 corner(at % 10 * WIDE, at / 10 * TALL);
			++at;
			// Searches from the deepest stratum upwards and stops at the first whose top isn't
			// below the row. Layer 0 takes whatever lies above them all.
			int layer = DigData::LAYERS - 1;
			while (layer > 0 && DigData::STRATA[layer].top > row) --layer;
			rock(canvas, {corner, Vec2(WIDE, TALL)}, layer);
			canvas.picture(DigArt::finds(), Rect(corner + Vec2(0, 20), Vec2(120)), DigArt::icon_src(find));
			canvas.picture(DigArt::find_texture(find), Rect(corner + Vec2(116, 84), Vec2(60)));
			canvas.rect({corner + Vec2(0, TALL - 26), Vec2(WIDE, 26)}, {0, 0, 0, 0.7});
			name(canvas, corner + Vec2(WIDE / 2, TALL - 8), DigData::find_name(find));
		};
		// Find numbers start at 1 for minerals, and the middle of their three rows chooses the
		// rock behind. Relics count from RELIC_BASE.
		for (int i = 0; i < int(DigData::MINERALS.size()); ++i) show(i + 1, DigData::MINERALS[i].rows[1]);
		show(DigData::GEODE, 200);
		// Jumps to the third row of cells, so relics start on a line of their own. This holds
		// while minerals and geode fill no more than 20 cells.
		at = 20;
		for (int i = 0; i < int(DigData::RELICS.size()); ++i) show(DigData::RELIC_BASE + i, DigData::RELICS[i].rows[0]);
	});
	booth.take("dig_finds", {1800, 1200}, 1800);
});

// What the yard sells, with its names, and each mineral as a card shows it.
Sheet shop("dig_shop", [](Booth& booth) {
	constexpr double WIDE = 180, TALL = 200;
	booth.fresh().make<Sketch>([](Canvas& canvas) {
		canvas.rect({0, 0, 1800, 2200}, {0.1, 0.09, 0.13});
		int at = 0;
		auto show = [&](const TextureRef& picture, std::string_view text) {
			const Vec2 corner(at % 10 * WIDE, at / 10 * TALL);
			++at;
			canvas.picture(picture, Rect(corner + Vec2(15, 15), Vec2(150)));
			name(canvas, corner + Vec2(WIDE / 2, TALL - 12), text);
		};
		for (int i = 0; i < int(DigData::MINERALS.size()); ++i) show(DigArt::find_texture(i + 1), DigData::MINERALS[i].name);
		show(DigArt::find_texture(DigData::GEODE), "Geode");
		at = 20;
		for (const DigData::Item& item : DigData::ITEMS) show(DigArt::item_texture(item.id), item.name);
		for (const DigData::Gadget& gadget : DigData::GADGETS) show(DigArt::gadget_texture(gadget.id), gadget.name);
		// Parts start at the fourth row, which leaves ten cells for the items and gadgets
		// together; more would be drawn over.
		at = 30;
		for (int line = 0; line < DigData::LINES; ++line)
			for (int tier = 0; tier <= DigData::TOP_TIER; tier += 2) show(DigArt::part_texture(DigData::Line(line), tier), DigData::tier_name(DigData::Line(line), tier));
	});
	booth.take("dig_shop", {1800, 1400}, 1800);
});

// The strata as one falls past them, each over the next, then what else fills a tile.
Sheet ground("dig_ground", [](Booth& booth) {
	constexpr double SIDE = 450;
	booth.fresh().make<Sketch>([](Canvas& canvas) {
		for (int layer = 0; layer < DigData::LAYERS; ++layer) {
			// Four strata to a row, 4 short of their step, which leaves a thin gap between them.
			const Rect r(layer % 4 * SIDE, layer / 4 * SIDE, SIDE - 4, SIDE - 4);
			rock(canvas, r, layer);
			name(canvas, {r.center().x, r.end().y - 12}, DigData::STRATA[layer].name);
		}
		for (int fill = 0; fill <= DigArt::GRAIN; ++fill)
			canvas.picture(DigArt::fills(), {fill % 7 * 257.0, 3 * SIDE + fill / 7 * 257.0, 253, 253}, DigArt::fill(DigArt::Fill(fill)));
	});
	booth.take("dig_ground", {1800, 1865}, 1800);
});

// The yard in its three stages under the skies of the claims, and what else is painted for pages and effects.
Sheet sights("dig_sights", [](Booth& booth) {
	booth.fresh().make<Sketch>([](Canvas& canvas) {
		// Columns are 540 wide, so the picture's 2160 hold four looks. Each is painted from back
		// to front: sky, hills, clouds, yard, grass and rock.
		for (int look = 0; look < DigData::CLAIM_LOOKS; ++look) {
			const double x = look * 540.0;
			canvas.picture(DigArt::claim_sky(look), Rect(x, 0, 536, 700), Rect(0, 420, 600, 604));
			canvas.picture(DigArt::surface("hills"), {x, 530, 536, 170}, Rect(300.0 + look * 200, 0, 1000, 317), DigArt::claim_hills(look));
			canvas.picture(DigArt::surface("clouds"), {x + 40, 60, 240, 240}, {look * 512.0, 0, 512, 512}, {1, 1, 1, 0.85});
			const TextureRef yard = look < 3 ? DigArt::yard(look) : DigArt::surface("beacon");
			if (yard) {
				// The height follows the texture's own shape: 1000 by 500 would be drawn 500 by
				// 250. The foot lies at 712, and the rock painted later from 710 covers the seam.
				const double wide = look < 3 ? 500 : 74, tall = wide * yard->height() / yard->width();
				canvas.picture(yard, {x + 268 - wide / 2, 712 - tall, wide, tall});
			}
			// Pieces 147 wide are set 135 apart, so they overlap by 12 and leave no gaps.
			for (int i = 0; i < 4; ++i) canvas.picture(DigArt::atlas(), {x + i * 135 - 6, 650, 147, 62}, {DigArt::misc(DigArt::GRASS).position + Vec2(0, 112), {256, 144}});
			rock(canvas, {x, 710, 536, 90}, 0);
		}
		canvas.picture(DigArt::museum_wall(), {0, 810, 400, 800});
		for (int i = 0; i < 3; ++i) {
			const Rect box(410 + i * 200, 820, 188, 182), in = DigArt::case_inset();
			canvas.picture(DigArt::case_texture(), box);
			// The inset is in shares of the case, so it is scaled by the box to find where the
			// relic goes inside.
			const Rect relic(box.position + in.position * box.size, in.size * box.size);
			if (i < 2) canvas.picture(DigArt::relic_texture(DigData::RELIC_BASE + i * 7), relic);
			else canvas.picture(DigArt::relic_shadow(DigData::RELIC_BASE + 1), relic, Color(0.05, 0.04, 0.08, 0.85));
		}
		canvas.picture(DigArt::shelf_texture(), {410, 1060, 1000, 64});
		for (int i = 0; i < 6; ++i) canvas.picture(DigArt::find_texture(i + 5), {440 + i * 165.0, 980, 88, 88});
		canvas.rect({410, 1150, 1000, 460}, {0.2, 0.15, 0.12});
		canvas.picture(DigArt::atlas(), {410, 1150, 460, 460});
		canvas.picture(DigArt::plug("falls"), {880, 1150, 260, 460});
		canvas.picture(DigArt::plug("rays"), {1150, 1200, 260, 260});
	});
	booth.take("dig_sights", {2160, 1610}, 2160);
});

}  // namespace
