#include "src/city/screen/plan_list.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "src/city/screen/city_stage.h"
#include "src/city/screen/tool_tray.h"

using namespace UiKit;
using D = CityData;
using Text::filled;
using Text::grouped;

static constexpr Color DIMMED{0.6, 0.6, 0.66};
static constexpr const char* BUILT = "BUILT";

PlanList::PlanList(CityStage& stage, const Words& words, std::vector<Plan> plans) : CityPage(stage, words.name, Page::size().y > 2000 ? 24 : 14) {
	add_title(words.title);
	add_note(words.note);
	for (const Plan& plan : plans) add_line(plan, words.color);
	add_done("NOT NOW", column_, 104, 40);
}

void PlanList::add_line(const Plan& plan, const Color& color) {
	constexpr double PICTURE = 124;
	Row& row = column_.make<Row>(14);
	PictureBox& picture = row.make<PictureBox>();
	picture.set_least({PICTURE, PICTURE});
	Column& side = row.make<Column>();
	side.set_share(1);
	Button& key = side.add(CityPage::key("", 92, color, 34));
	key.pressed.connect(*this, [this, n = static_cast<int>(lines_.size())] { choose(n); });
	side.add(prose(std::string(plan.help), 25, CREAM_DIM, 500, Across::LEFT));
	lines_.push_back({plan, &picture, &key});
}

void PlanList::refresh() {
	for (const Line& line : lines_) {
		const Plan& plan = line.plan;
		const std::string block = plan.block();
		const int count = plan.count ? plan.count() : 0;
		const bool ready = block.empty() && stage_.town.money >= plan.cost;
		line.key->set_text(filled("%s   %s", plan.name, block.empty() ? "$" + grouped(plan.cost) : block) +
		                   (count > 0 ? filled("   (HAVE %d)", count) : ""));
		line.key->set_font_size(fit(display(), line.key->text(), 34, line.key->size().x - 40));
		line.key->set_tint(ready ? WHITE : DIMMED);
		line.picture->set_texture(stage_.view.picture(plan.picture));
		line.picture->set_tint(ready || block == BUILT ? WHITE : DIMMED);
	}
}

void PlanList::choose(int n) {
	if (!lines_[n].plan.block().empty()) return stage_.feel("wrong");
	stage_.feel("clunk");
	chosen(n);
}

// ---- What there is

static std::string needed_rank(const CityWorld& town, int rank) { return town.rank < rank ? filled("NEEDS A %s", D::RANKS[rank].name) : ""; }

std::unique_ptr<PlanList> PlanList::landmarks(CityStage& stage) {
	const CityWorld& town = stage.town;
	std::vector<Plan> plans;
	for (int n = 0; n < static_cast<int>(D::LANDMARKS.size()); ++n) {
		const D::Landmark& mark = D::LANDMARKS[n];
		auto block = [&town, &mark, n] { return town.has_mark(n) ? BUILT : needed_rank(town, mark.rank); };
		plans.push_back({mark.name, mark.help, mark.cost, "landmark_" + std::string(mark.id), block, nullptr});
	}
	const Words words{"Landmarks", "LANDMARKS", "One of each. Pick one, then tap where it should stand.", ToolTray::paint_of("mark")};
	return std::make_unique<PlanList>(stage, words, std::move(plans));
}

std::unique_ptr<PlanList> PlanList::civics(CityStage& stage) {
	const CityWorld& town = stage.town;
	std::vector<Plan> plans;
	for (int n = 0; n < static_cast<int>(D::CIVICS.size()); ++n) {
		const D::Civic& civic = D::CIVICS[n];
		auto block = [&town, &civic] {
			const std::string rank = needed_rank(town, civic.rank);
			return rank.empty() && civic.water && !town.has_bank() ? "NEEDS A RIVER BANK" : rank;
		};
		plans.push_back({civic.name, civic.help, civic.cost, "civic_" + std::string(civic.id), block, [&town, n] { return town.civic_count(n); }});
	}
	const Words words{"Civics", "CIVIC", "As many as you like. Each helps the lots around it; two of a kind side by side help no more than one.",
	                  ToolTray::paint_of("civic")};
	return std::make_unique<PlanList>(stage, words, std::move(plans));
}
