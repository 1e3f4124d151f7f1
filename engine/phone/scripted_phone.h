#pragma once

#include "engine/phone/phone.h"

#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <thread>

// An Android phone for tests, made with make_shared. It knows the classes that the app asks for, each from its API
// level on, writes down every call in order, and answers by its parts below or by script.
//
//	auto phone = std::make_shared<ScriptedPhone>(30);
//	phone->motor.primitives = {1, 7};
//	Phone::set(phone);
//	...
//	EXPECT_THAT(phone->calls("Vibrator.vibrate"), ElementsAre("Vibrator.vibrate(Composition[1 0.7 +0, 7 0.55 +14])"));
class ScriptedPhone : public Phone, public std::enable_shared_from_this<ScriptedPhone> {
public:
	explicit ScriptedPhone(int api_level = 36) : api_level(api_level) {}

	// The parts; change them at any time.
	int api_level;
	std::string model_name = "Scripted 1", android = "16";
	struct Motor {
		bool present = true;
		std::set<int> primitives{1, 2, 3, 4, 5, 6, 7, 8};
		std::map<int, int> msec{{1, 12}, {2, 300}, {3, 150}, {4, 150}, {5, 500}, {6, 100}, {7, 5}, {8, 12}};
		bool envelopes = true;
		int least_ramp = 1, greatest_ramp = 1000, most_points = 16, longest = 1000;  // ms, points, ms
	} motor;
	struct Screen {
		struct Mode {
			int width, height;
			double hz;
		};
		std::vector<Mode> modes{{1080, 2400, 60}, {1080, 2400, 90}, {1080, 2400, 120}};
		int mode = 0;
		bool has_surface = true;     // the view that is drawn on is built
		bool surface_valid = true;
		bool grants = true;          // takes the mode of the rate asked for
		double asked = -1;           // the last rate asked of the surface; 0: no preference
	} screen;
	struct Power {
		int thermal_status = 0;      // 0 none .. 6 shutdown
		double headroom = 0.5;
	} power;
	bool has_hints = true, grants_hints = true;  // the performance_hint service, and its sessions
	int64_t cpu_nanos = 0, cpu_msec = 0;         // of the thread, of the process
	std::map<std::string, std::string> intent;   // text extras that the app was started with
	Vec3 accelerometer{0, 0, 9.81f};
	Rect safe{};
	std::set<std::string> opens{"https://", "http://"};  // beginnings of addresses that somebody opens

	// Every call as "Class.method(arguments)", in order; all, or those that begin so.
	std::vector<std::string> calls(std::string_view beginning = "") const;
	void forget_calls();

	// What stands instead of the ready answers, by "Class.method".
	void answer(const std::string& call, PhoneValue value);
	using Answer = std::function<PhoneValue(const PhoneList&)>;
	void answer_by(const std::string& call, Answer answer);
	// From now on it raises an exception and answers nothing; so many times, or always.
	void fail(const std::string& call, const std::string& exception, int times = -1);
	// As if the phone's system did not have it: a class, or "Class.method".
	void lack(const std::string& what);

	// A plugin that answers by `answer("NAME.method", ...)`; its `tell` plays its events.
	std::shared_ptr<PhonePlugin> add_plugin(const std::string& plugin_name);

	std::string os_name() const override { return "Android"; }
	std::string os_version() const override { return android; }
	std::string model() const override { return model_name; }
	void vibrate(int msec, double amplitude) override;
	Vec3 acceleration() const override { return accelerometer; }
	bool open_address(const std::string& url) override;
	void keep_screen_on(bool on) override;
	Rect safe_area() const override { return safe; }
	void show_keyboard(bool shown) override;
	PhoneObject find_class(const std::string& class_name) override;
	PhoneObject context() override;
	PhoneObject activity() override;
	PhoneException last_exception() const override;
	std::shared_ptr<PhonePlugin> plugin(const std::string& plugin_name) override;

private:
	struct Thing;
	struct Method;
	struct Plugin;
	struct Scripted {
		Answer answer;
		std::string exception;
		int times = -1;  // that it fails; 0: no more
	};
	static const std::map<std::string, Method> METHODS;

	mutable std::recursive_mutex lock_;  // some calls come from workers
	std::vector<std::string> calls_;
	std::map<std::string, Scripted> script_;
	std::set<std::string> lacking_;
	std::map<std::string, std::shared_ptr<PhonePlugin>> plugins_;
	std::map<std::thread::id, int> threads_;
	PhoneException exception_;

	PhoneObject thing(const std::string& class_name, std::string text = "", int place = 0);
	bool knows(const std::string& call) const;
	PhoneValue called(const std::string& call, Thing* self, const PhoneList& arguments);
	PhoneValue raise(const std::string& exception);
	void note(const std::string& call, const PhoneList& arguments);
};
