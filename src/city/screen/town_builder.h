#pragma once

#include "src/city/screen/city_hud.h"

// The tools at work. A finger marks tiles, the map shows what would become of them and the tray what it costs; when the
// finger lifts, the town is asked to build it. Whatever can't be is told why.
class TownBuilder {
public:
	TownBuilder(CityStage& stage, CityHud& hud);

	const CityData::Tool& tool() const { return CityData::TOOLS[tool_]; }
	bool looks() const { return tool().kind == CityData::LOOK; }
	void pick(int tool);  // its key: two of them have a list to choose from first
	void take(int tool);  // 0: to look around

	// Points are on screen.
	void begin(const Vec2& at);
	void mark_to(const Vec2& at);
	bool dragged() const { return dragged_; }  // further than a thumb slips
	void build();
	void forget_marks();
	void ask(const Vec2& at);  // what is there?

private:
	using TileList = CityWorld::TileList;
	CityStage& stage_;
	CityHud& hud_;
	int tool_ = 0, landmark_ = 0, civic_ = 0;
	Vec2 began_{0, 0};     // on screen
	bool dragged_ = false;
	Vec2i from_{0, 0};
	size_t marked_ = 0;

	// What a tool that builds one big thing is about to do at a tile.
	struct Deal {
		std::string_view name, help, refusal;
		int64_t price = 0;
		CityView::Reach reach;
	};
	bool deals() const { return tool().kind == CityData::LAND || tool().kind == CityData::LANDMARK || tool().kind == CityData::CIVIC; }
	Deal deal(const Vec2i& at) const;
	bool order(const Vec2i& at);
	void close_deal(const Vec2i& at);

	Vec2i meant(const Vec2& at) const;  // by a tap; a stroke means the ground
	TileList tiles_to(Vec2i to);
	void mark(const TileList& tiles);
	void lay(int what, const TileList& tiles);
	void ask_before_dozing(const TileList& tiles, const TileList& dear);
	bool clears_streets(const TileList& tiles) const;
	void ask_before_clearing(const TileList& tiles);
	void clear_after_yes(const TileList& tiles, const CityCard::Words& question);
	void refuse(std::string_view words);
	void show_help();
};
