// Finished runs on their way to the service. One is sent at a time, and stays at the head of the queue until the
// service took it or never will.

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "src/common/safe_json.h"
#include "src/online/arcade.h"
#include "src/online/arcade_client.h"
#include "src/online/saves/save_sync.h"

static constexpr double RETRY_MIN = 15, RETRY_MAX = 300;  // seconds
static constexpr size_t REFUSED_KEPT = 20, DATES_KEPT = 14;

template <class Items>
static void keep_last(Items& items, size_t count) {
	if (items.size() > count) items.erase(items.begin(), items.end() - static_cast<std::ptrdiff_t>(count));
}

Map ArcadeClient::make_run(const std::string& board, int64_t rounds, int64_t coins, const std::vector<Id>& prizes,
                           const std::string& daily_date) const {
	List won;
	for (Id prize : prizes) won.push_back(prize.text());
	Map run = {{"client_run_id", Arcade::new_uuid()}, {"game", Fenk::GAME}, {"machine", board}, {"rounds_cleared", rounds},
	           {"coins_won", coins}, {"prizes", won}, {"finished_at", Arcade::now_iso()}};
	if (!daily_date.empty()) run.set("daily_date", daily_date);
	return run;
}

bool ArcadeClient::is_queued(const Map& run) const {
	return std::ranges::any_of(queue, [&](const Value& waiting) { return waiting["client_run_id"] == run["client_run_id"]; });
}

void ArcadeClient::submit_run(Map run) {
	if (!is_linked()) return;
	if (!run.has("client_run_id")) run.set("client_run_id", Arcade::new_uuid());
	if (is_queued(run)) return;
	queue.push_back(std::move(run));
	if (take_news({})) save_link();  // it may have passed a rival again
	if (const std::string me = player_key(); !me.empty() && me != queue_owner) {
		queue_owner = me;
		save_link();
	}
	save_queue();
	queue_changed();
	flush();
}

void ArcadeClient::flush() {
	if (!flushing_ && is_linked() && !queue.empty()) start(send_runs());
}

Flow<> ArcadeClient::send_runs() {
	if (std::exchange(flushing_, true)) co_return;
	bool goes_on = true;
	while (goes_on && is_linked() && !queue.empty()) {
		const Value run = queue.front();
		const Fenk::Answer answer = co_await request("POST", "/api/arcade/runs", run, true);
		goes_on = run_answered(run.map(), answer);
	}
	flushing_ = false;
}

// Whether the next one may go.
bool ArcadeClient::run_answered(const Map& run, const Fenk::Answer& answer) {
	if (answer.unlinked) return true;  // and where there is a new link, the queue is that player's
	if (!answer.ok && !answer.refused()) {
		retry_later();
		return false;
	}
	if (answer.ok) run_accepted(run);
	if (!queue.empty() && queue.front().map() == run) queue.erase(queue.begin());
	save_queue();
	if (!answer.ok) run_was_refused(run, answer);
	else if (answer.data.map().has("board")) take_state(answer.data.map());
	queue_changed();
	if (answer.ok && queue.empty()) sync.push();
	return true;
}

void ArcadeClient::run_accepted(const Map& run) {
	backoff_ = 0;
	const std::string date = run["daily_date"].text();
	if (date.empty() || run["machine"].text() == SURVEY || std::ranges::count(played_dates, date)) return;
	played_dates.push_back(date);
	keep_last(played_dates, DATES_KEPT);
	save_link();
}

void ArcadeClient::run_was_refused(const Map& run, const Fenk::Answer& answer) {
	const std::string id = run["client_run_id"].text("?");
	Log::warning(Text::filled("arcade: run %s refused with %d %s", id, answer.status, answer.error));
	refused.push_back(Map{{"run_id", id}, {"owner", player_key()}, {"machine", run["machine"].text()},
	                      {"rounds", run["rounds_cleared"].whole()}, {"coins", run["coins_won"].whole()},
	                      {"status", answer.status}, {"error", answer.error}, {"at", Arcade::now_iso()}, {"told", false}});
	keep_last(refused, REFUSED_KEPT);
	save_link();
	run_refused();
}

void ArcadeClient::retry_later() {
	SafeJson::write_owed();
	if (retry_) return;
	const double wait = std::max(backoff_, RETRY_MIN);
	backoff_ = std::min(wait * 2, RETRY_MAX);
	retry_ = after(wait, [this] {
		retry_ = nullptr;
		flush();
	});
}

List ArcadeClient::untold_refusals() const {
	List untold;
	for (const Value& entry : refused)
		if (!entry["told"].flag() && entry["owner"].text() == player_key()) untold.push_back(entry);
	return untold;
}

void ArcadeClient::mark_refusals_told(const List& entries) {
	for (Value& entry : refused)
		if (std::ranges::any_of(entries, [&](const Value& told) { return told["run_id"] == entry["run_id"]; })) entry.as<Map>()->set("told", true);
	save_link();
}
