#pragma once

#include "engine/geometry/picture.h"
#include "src/online/fenk.h"
#include "src/online/over_page.h"
#include "src/pages/report/three_finger.h"

#include <deque>

class ArcadeClient;
class ReportCard;

// Three fingers on any screen open a card that stops the game, shows the screen as it was and takes a sentence.
// What is sent with them helps to find the fault: every game's save, the end of the log, the phone and the build.
// Reports that don't get through wait in a file, each until its own player is linked. A child of the tree's root, before the scene; it rests in a store
// build.
class BugReport : public OverPage {
public:
	static constexpr const char* QUEUE_PATH = "quorvale_reports.json";
	static constexpr size_t MAX_WAITING = 5, TEXT_MAX = 300, LOG_TAIL_BYTES = 6000, MAX_PER_MINUTE = 4;
	static constexpr int PICTURE_WIDTH = 540;
	static constexpr double JPEG_QUALITY = 0.7, RETRY_SECONDS = 45;

	BugReport();

	bool open() override;  // false when it may not open now
	bool is_open() const override { return static_cast<bool>(card_); }
	void cancel() { close(); }
	void submit();
	void flush();  // sends those that wait

	std::string log_path = "logs/quorvale.log";
	Signal<> opened, closed;
	Signal<bool> sent;  // whether it was accepted

	// A report as it is sent. The player's token stands nowhere in it.
	Map build_body(const std::string& text) const;
	std::string log_tail() const;
	const List& waiting() const { return queue_; }
	static Picture picture_of(const Picture& screen);

protected:
	void enter() override;
	void leave() override { held_.give_back(); }
	void notice(Notice notice) override;
	bool early_touch(const Touch& touch) override;

private:
	ThreeFinger gesture_;
	Ref<ReportCard> card_;
	std::optional<Picture> picture_;
	std::string game_, screen_, player_;  // where it was opened, and by whom: see ArcadeClient::key_of
	Ref<Node> scene_;
	HeldTree held_;
	int64_t closed_at_ = -1000;     // msec
	std::deque<int64_t> openings_;  // msec, of the last minute
	List queue_;  // each a "report", and the "player" whose it is
	std::vector<std::string> sending_;  // ids
	bool flushing_ = false;

	ArcadeClient* linked() const;
	bool too_often();
	void note_context();
	void close();
	Map held_games() const;
	void keep(const Map& entry);
	void drop(const std::string& id);
	enum Outcome { ACCEPTED, WAITS, REFUSED };
	Flow<Outcome> send(Map entry);
	Flow<> send_and_tell(Map entry, Ref<ReportCard> card);
	Flow<> send_all();
};
