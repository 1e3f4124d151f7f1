#include "src/common/safe_json.h"
#include "tests/support/phone_of_house.h"

#include <span>

#include <gmock/gmock.h>

using testing::Each;

namespace {

// A phone without a signal, on which players come and go. Each has a game on the table there, and a run that waits.
class Shared {
public:
	explicit Shared(const std::string& folder) : folder_(folder), phone_(service_, folder) {
		phone_.client.base_url = "http://127.0.0.1:1";
	}

	// "Ada" comes, "unlinks" or "is revoked".
	void take(const std::string& step) {
		if (step == "unlinks") phone_.client.unlink();
		else if (step == "is revoked") phone_.client.revoke(phone_.client.token);
		else phone_.client.adopt(step, {{"id", step}, {"name", step}, {"guest", step == "Gil"}});
	}
	void play(const std::string& name) {
		for (const char* file : {SAVE, TABLE}) SafeJson::write(folder_ + "/" + file, Map{{"by", name}});
		phone_.client.submit_run({{"client_run_id", name}});
	}
	// Whose save, table and runs these are: all that the player who is linked finds.
	std::vector<std::string> found() const {
		std::vector<std::string> by;
		for (const char* file : {SAVE, TABLE}) by.push_back(SafeJson::read(folder_ + "/" + file)["by"].text("nobody"));
		for (const Value& run : phone_.client.queue) by.push_back(run["client_run_id"].text());
		return by;
	}

private:
	static constexpr const char *SAVE = "jar_save.json", *TABLE = "jar_spot.json";
	ServiceStandIn service_;
	const std::string folder_;
	PhoneOfHouse phone_;
};

// The process dies at a change that it makes to the disk, or finds it full.
class Ending {
public:
	static constexpr int64_t DISK_IS_FULL = -1;
	explicit Ending(int64_t after) : after_(after) {
		Files::changes = 0;
		if (after == DISK_IS_FULL) SafeJson::fault_write_share = 0;
		else Files::most_changes = after;
	}
	~Ending() {
		Files::most_changes = std::numeric_limits<int64_t>::max();
		SafeJson::fault_write_share = -1;
		Files::set_user_folder(std::string(Files::user_folder()));  // what the disk refused is gone with the process
	}
	bool came() const { return after_ == DISK_IS_FULL || Files::changes > after_; }

private:
	const int64_t after_;
};

// Wherever they were set aside.
int saves_of(const std::string& name, const std::string& folder) {
	int saves = 0;
	for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
		saves += file.path().filename().string().starts_with("jar_save") && SafeJson::read(file.path())["by"].text() == name;
	return saves;
}

}  // namespace

TEST(WhoseSaves, NoPlayerFindsAnothersWhateverEndsTheLastStep) {
	const std::vector<std::string> ways[] = {
		{"Ada", "unlinks"},
		{"Ada", "unlinks", "Bob"},
		{"Ada", "is revoked", "Bob"},
		{"Ada", "unlinks", "Bob", "unlinks", "Ada"},
		{"Ada", "unlinks", "Gil"},
		{"Ada", "unlinks", "Gil", "unlinks"},
		{"Ada", "is revoked", "Gil", "is revoked"},
	};
	UserFolder user("/dev/shm");  // a disk would take long over all these files
	GameRecords::add({.id = "jar", .save = "jar_save.json", .resume = "jar_spot.json",
	                  .merge = [](const Map& mine, const Map&, const std::string&) { return mine; }});
	for (const std::vector<std::string>& steps : ways) {
		auto played = [&](const char* name) { return std::ranges::count(steps.begin(), steps.end() - 1, name) > 0; };
		bool ended = true;
		for (int64_t after = Ending::DISK_IS_FULL; ended; ++after) {
			const std::string folder = Files::user_path("way " + std::to_string(&steps - ways) + " after " + std::to_string(after));
			SCOPED_TRACE(folder);
			for (const std::string& step : std::span(steps).first(steps.size() - 1)) {
				Shared phone(folder);
				phone.take(step);
				if (std::isupper(step[0])) phone.play(step);
			}
			{
				const Ending ending(after);
				Shared(folder).take(steps.back());
				ended = ending.came();
			}
			for (const char* name : {"Cyd", "Ada", "Bob"}) {
				Shared(folder).take(name);
				Shared phone(folder);
				EXPECT_THAT(phone.found(), Each(played(name) ? name : "nobody"));
				phone.take("unlinks");
			}
			EXPECT_EQ(saves_of("Gil", folder), played("Gil"));
		}
	}
}
