#pragma once

#include "engine/phone/phone.h"

// A computer in the phone's place: it opens links, keeps its screen on, and can be knocked and
// leaned by keys and tools.
class Computer : public NoPhone {
public:
	// One push, as of a hand against the cabinet, in m/s2.
	void knock(const Vec3& push);
	// What the sensor reads from now on.
	void lean(const Vec3& acceleration) { leaning_ = acceleration; }

	Vec3 acceleration() const override;
	bool open_address(const std::string& url) override;
	void keep_screen_on(bool on) override;
	void show_keyboard(bool shown) override;

private:
	Vec3 leaning_{0, 0, 0}, push_{0, 0, 0};
	int64_t push_ends_ = 0;
};
