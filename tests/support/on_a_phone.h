#pragma once

#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "engine/phone/scripted_phone.h"
#include "engine/ui/page.h"

// A phone whose window is as large as the page.
class OnAPhone {
public:
	std::shared_ptr<ScriptedPhone> phone = std::make_shared<ScriptedPhone>();

	OnAPhone() {
		Phone::set(phone);
		BuildFeatures::set("mobile", true);
		Screen::pixels = {1080, 2400};
		Page::set_height(2400);
	}
	~OnAPhone() {
		Phone::set(nullptr);
		BuildFeatures::set("mobile", false);
		Screen::pixels = {0, 0};
	}
};
