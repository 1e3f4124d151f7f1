// A player builds a town with phone and tablet in turn, at random: `in_turn [evenings] [seed]`. She looks, builds for some
// minutes, and leaves by HOME, with the screen off or with the town open on a phone that lies there lit; apps are killed, and now
// and then there is no signal. Told is how much of what she built stands in the town at the end, and how often a town opened again
// under her hands. What is missing there must stand among the saves that were set aside.

#include "engine/base/random.h"
#include "engine/ui/touches.h"
#include "src/city/rules/city_bot.h"
#include "src/city/screen/the_city.h"
#include "src/common/games.h"
#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "tests/support/phone_of_house.h"
#include "tools/given.h"

#include <cstdio>

using D = CityData;

namespace {

constexpr double FRAME = 0.5;  // seconds
constexpr double LIES_LIT = 1800;
constexpr int SESSIONS = 12;  // an evening

Id town_scene() { return Games::get("city").scene; }

struct Device {
	std::string home;
	std::optional<PhoneOfHouse> app;  // may be dead
	bool sleeps = false;
	double lit_for = 0;               // seconds that it still lies there with the town open
	double deaf_for = 0;

	TheCity* town() const { return app ? dynamic_cast<TheCity*>(app->tree.scene()) : nullptr; }
};

class Evening {
public:
	Evening(uint64_t seed) : dice_(seed) {
		Clock::take("2026-03-12");
		Seeds::fix(seed);
		service_.start();
		for (Device& device : devices_) {
			device.home = folder_ + (&device == &devices_[0] ? "/phone" : "/tablet");
			device.app.emplace(service_, device.home);
			take(device);
			go_home(device);
			device.app->link("Ada");
		}
		CityWorld town(static_cast<int64_t>(seed));
		CityBot::play(town, 40 * D::DAY);
		town.money = 200'000;
		town.own_all();
		take(devices_[0]);
		CitySave().keep(town, Clock::unix_time());
		for (Device& device : devices_) settle(device);
		for (Device& device : devices_) settle(device);
	}
	~Evening() {
		for (Device& device : devices_) take(device), device.app.reset();
	}

	int built = 0, lost = 0, aside = 0, files_aside = 0;
	int reopened = 0, thrown_out = 0;  // before she built anything, and after
	void play() {
		for (Device& device : devices_) sleep(device);
		for (int n = 0; n < SESSIONS; ++n) {
			session(devices_[dice_.whole(0, 1)]);
			idle(dice_.real() < 0.5 ? dice_.real(5, 60) : dice_.real(60, 3600));
		}
		for (int round = 0; round < 2; ++round)
			for (Device& device : devices_) settle(device);
		count();
	}

private:
	UserFolder user_;
	const std::string folder_ = Files::user_folder();
	ServiceStandIn service_;
	Random dice_;
	std::array<Device, 2> devices_;
	std::vector<int> tiles_;  // that she built on
	int opened_ = 0;  // towns, under her hands
	Device* used_ = nullptr;
	Device* held_ = nullptr;

	// Both are in one process, and take turns.
	void take(Device& device) {
		if (held_ == &device) return;
		if (held_ && held_->town()) held_->town()->keeper.wait();
		held_ = &device;
		Files::set_user_folder(device.home);
	}
	void frame(Device& device, bool alone = true) {
		take(device);
		device.deaf_for -= FRAME;
		device.app->client.base_url = device.deaf_for > 0 ? "http://127.0.0.1:9" : service_.url();
		Web::keep_pace(FRAME);
		if (alone) Clock::advance(FRAME);
		device.app->tree.step(FRAME);
	}
	void run(Device& device, double seconds) {
		for (; seconds > 0; seconds -= FRAME) {
			frame(device);
			for (Device& other : devices_)
				if (&other != &device) lie(other);
		}
	}
	void lie(Device& device) {
		if (device.lit_for <= 0) return;
		frame(device, false);
		if ((device.lit_for -= FRAME) <= 0) sleep(device);
	}
	void idle(double seconds) {
		for (; seconds > 0; seconds -= FRAME) {
			Clock::advance(FRAME);
			for (Device& device : devices_) lie(device);
		}
	}
	void go_home(Device& device) {
		take(device);
		Scenes::add(Lobby::SCENE, [] { return std::make_unique<Node>("Lobby"); });
		Scenes::add(town_scene(), [this] {
			opened_ += held_ == used_;
			return std::make_unique<TheCity>();
		});
		if (device.town()) device.town()->walk_out();
		else Lobby::open_lobby(device.app->tree);
		frame(device);
		device.app->client.start();
	}
	void sleep(Device& device) {
		take(device);
		device.lit_for = 0;
		device.sleeps = true;
		device.app->tree.notify(Notice::PAUSED);
		std::this_thread::sleep_for(std::chrono::milliseconds(100));  // the thread that sends goes on
	}
	void wake(Device& device) {
		take(device);
		device.lit_for = 0;
		device.deaf_for = dice_.real() < 0.1 ? 1e9 : dice_.real() < 0.5 ? 0 : dice_.real(0, 4);
		if (!device.app) {
			device.app.emplace(service_, device.home);
			device.app->tree.change_scene(town_scene());  // a cold start leads back there
			frame(device);
			device.app->client.start();
		} else if (std::exchange(device.sleeps, false)) {
			device.app->tree.notify(Notice::RESUMED);
		}
		frame(device);
	}

	// ---- What she does

	void session(Device& device) {
		used_ = &device;
		wake(device);
		if (!device.town()) {
			run(device, dice_.real(1, 5));
			device.app->tree.change_scene(town_scene());
			frame(device);
		}
		opened_ = 0;
		run(device, dice_.real(2, 6));
		const bool builds = dice_.real() < 0.6;
		for (int64_t orders = builds ? dice_.whole(1, 10) : 0; orders > 0; --orders) {
			tap(device);
			reopened += std::exchange(opened_, 0);
			order(device);
			run(device, dice_.real(1, 30));
			thrown_out += std::exchange(opened_, 0);
		}
		const double how = dice_.real();
		if (how < 0.3) {
			go_home(device);
			run(device, 1);
			sleep(device);
		} else if (how < 0.6) {
			sleep(device);
		} else if (how < 0.85) {
			device.lit_for = LIES_LIT;
		} else {
			take(device);
			device.town()->keeper.wait();
			device.app.reset();
		}
	}
	void tap(Device& device) {
		while (device.app->tree.page_is_new()) run(device, FRAME);
		for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT}) Touches::deliver(device.app->tree, {.phase = phase, .position = {540, 1100}});
	}
	void order(Device& device) {
		CityWorld& town = *device.town()->town;
		for (int tries = 0; tries < 2000; ++tries) {
			const int i = static_cast<int>(dice_.whole(0, CityTown::TILES - 1));
			if (std::ranges::count(tiles_, i) || !town.place(D::ROAD, CityTown::tile(i).x, CityTown::tile(i).y)) continue;
			tiles_.push_back(i);
			++built;
			return;
		}
	}

	// ---- What is left of it

	void settle(Device& device) {
		device.deaf_for = 0;
		wake(device);
		device.deaf_for = 0;
		go_home(device);
		for (int calm = 0; calm < 40; frame(device)) calm = device.app->client.sync.busy() ? 0 : calm + 1;
	}
	static CityTown read(const Value& save) {
		CityTown town;
		Fields::read(town, save["city"].map());
		return town;
	}
	void count() {
		const CityTown there = read(service_.look("save Ada")["save"]["city"]);
		std::vector<CityTown> others;
		for (const auto& file : std::filesystem::recursive_directory_iterator(folder_))
			if (file.path().string().find("set_aside") != std::string::npos && file.path().filename().string().starts_with("zodaroze"))
				others.push_back(read(SafeJson::read(file.path())));
		for (const int i : tiles_) {
			if (there.kind[i] == D::ROAD) continue;
			++lost;
			aside += std::ranges::any_of(others, [i](const CityTown& town) { return town.kind[i] == D::ROAD; });
		}
		files_aside = static_cast<int>(others.size());
	}
};

}  // namespace

int main(int count, char** arguments) {
	const int evenings = given(count, arguments, 1, 20);
	const uint64_t seed = given<uint64_t>(count, arguments, 2, 1);
	GameRecords::add(city_record());
	int built = 0, lost = 0, aside = 0;
	std::printf("%8s%8s%8s%8s%10s%12s%8s\n", "evening", "built", "lost", "aside", "reopened", "thrown out", "files");
	for (int n = 0; n < evenings; ++n) {
		Evening evening(seed + static_cast<uint64_t>(n));
		evening.play();
		std::printf("%8d%8d%8d%8d%10d%12d%8d\n", n + 1, evening.built, evening.lost, evening.aside, evening.reopened, evening.thrown_out, evening.files_aside);
		std::fflush(stdout);
		built += evening.built, lost += evening.lost, aside += evening.aside;
	}
	std::printf("built %d, lost %d (%.1f %%), %d of them set aside\n", built, lost, 100.0 * lost / std::max(1, built), aside);
	return lost == aside ? 0 : 1;
}
