#pragma once

#include "engine/base/maths.h"
#include "engine/tree/signal.h"

#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class PhoneValue;
using PhoneList = std::vector<PhoneValue>;

// An object of the phone's platform, or a class of it: a class's methods and fields are the
// static ones. Where there is none it is empty, and whatever is asked of it answers nothing.
//
//	PhoneObject build = Phone::here().find_class("android.os.Build$VERSION");
//	int64_t level = build.field("SDK_INT").whole();
class PhoneObject {
public:
	// What a bridge to a platform implements.
	struct Body {
		virtual ~Body() = default;
		virtual PhoneValue call(const std::string& method, const PhoneList& arguments) = 0;
		virtual PhoneValue field(const std::string& name) = 0;
		virtual PhoneObject make(const PhoneList& arguments) = 0;
		virtual bool has(const std::string& method) const = 0;
		virtual std::string class_name() const = 0;
		virtual std::string text() const { return class_name(); }
	};

	PhoneObject() = default;
	explicit PhoneObject(std::shared_ptr<Body> body) : body_(std::move(body)) {}
	explicit operator bool() const { return body_ != nullptr; }
	bool operator==(const PhoneObject&) const = default;
	const std::shared_ptr<Body>& body() const { return body_; }

	template <class... A>
	PhoneValue call(const std::string& method, A&&... arguments) const;
	PhoneValue field(const std::string& name) const;
	// A new object of this class.
	template <class... A>
	PhoneObject make(A&&... arguments) const;
	// "<init>" is the constructor.
	bool has(const std::string& method) const { return body_ && body_->has(method); }
	std::string class_name() const { return body_ ? body_->class_name() : ""; }

private:
	std::shared_ptr<Body> body_;
};

// What goes into platform calls and comes out of them.
class PhoneValue {
public:
	PhoneValue() = default;
	PhoneValue(bool v) : held_(v) {}
	template <std::integral T>
		requires(!std::same_as<T, bool>)
	PhoneValue(T v) : held_(static_cast<int64_t>(v)) {}
	template <std::floating_point T>
	PhoneValue(T v) : held_(static_cast<double>(v)) {}
	PhoneValue(const char* v) : held_(std::string(v)) {}
	PhoneValue(std::string v) : held_(std::move(v)) {}
	PhoneValue(PhoneObject v);  // an empty object is nothing
	PhoneValue(PhoneList v) : held_(std::move(v)) {}
	// A list of whole numbers, as the platform's calls take them.
	template <std::integral T>
	PhoneValue(const std::vector<T>& v) : held_(PhoneList(v.begin(), v.end())) {}

	bool is_nothing() const { return held_.index() == 0; }
	template <class T>
	bool is() const { return std::holds_alternative<T>(held_); }  // bool, int64_t, double, std::string, PhoneObject, PhoneList
	// What stands here when it is of that kind, else the answer given; both kinds of number
	// serve as either.
	bool flag(bool otherwise = false) const;
	int64_t whole(int64_t otherwise = 0) const;
	double real(double otherwise = 0) const;
	std::string string(std::string_view otherwise = "") const;
	PhoneObject object() const;
	const PhoneList& list() const&;
	PhoneList list() && { return std::as_const(*this).list(); }  // of an answer that nobody keeps
	bool operator==(const PhoneValue&) const = default;

	// For log lines: null, true, 3, 0.5, words, [1, 2].
	std::string text() const;

private:
	std::variant<std::monostate, bool, int64_t, double, std::string, PhoneObject, PhoneList> held_;
};

std::string text_of(const PhoneList& values);  // "1, 0.5, words"

// The last exception of the platform. A call failed when this changed over it.
struct PhoneException {
	int number = 0;  // counts up; 0: there was none yet
	std::string text;
	bool operator==(const PhoneException&) const = default;
};

// A service of the app's own on the platform's side, found by name.
class PhonePlugin : public Object {
public:
	virtual PhoneValue call(const std::string& method, const PhoneList& arguments = {}) = 0;
	// What it tells, by name. Always heard at the end of a main loop's frame.
	Signal<std::string, PhoneList> event;

	// For the platform's side: may come from any thread.
	void tell(std::string event_name, PhoneList arguments);
};

// The one way to a phone's services. Android's own classes are reached by name, and a test
// puts a scripted phone in its place.
class Phone {
public:
	virtual ~Phone() = default;
	// The phone that the app runs on; a stand-in that rests where there is none.
	static Phone& here();
	static void set(std::shared_ptr<Phone> phone);  // null: none again

	virtual std::string os_name() const = 0;  // "Android", "Linux"
	virtual std::string os_version() const = 0;
	virtual std::string model() const = 0;  // may be empty
	bool is_android() const { return os_name() == "Android"; }

	// One plain buzz; the amplitude runs from 0 to 1.
	virtual void vibrate(int msec, double amplitude) = 0;
	// m/s2 along the phone's own axes, gravity included; zero without a sensor.
	virtual Vec3 acceleration() const = 0;
	// In the browser, or in the app that the address belongs to. False when nobody opens it.
	virtual bool open_address(const std::string& url) = 0;
	virtual void keep_screen_on(bool on) = 0;
	// The part of the window without notch and gesture bar, in window pixels; empty: all of it.
	virtual Rect safe_area() const = 0;
	virtual void show_keyboard(bool shown) = 0;

	// Android's runtime; all of these are empty elsewhere.
	virtual PhoneObject find_class(const std::string& name) = 0;
	virtual PhoneObject context() = 0;   // the application's
	virtual PhoneObject activity() = 0;
	virtual PhoneException last_exception() const = 0;
	virtual std::shared_ptr<PhonePlugin> plugin(const std::string& name) = 0;
};

// A computer: names its system, and rests otherwise. A window may build on it.
class NoPhone : public Phone {
public:
	std::string os_name() const override;
	std::string os_version() const override;
	std::string model() const override { return ""; }
	void vibrate(int, double) override {}
	Vec3 acceleration() const override { return {0, 0, 0}; }
	bool open_address(const std::string&) override { return false; }
	void keep_screen_on(bool) override {}
	Rect safe_area() const override { return {}; }
	void show_keyboard(bool) override {}
	PhoneObject find_class(const std::string&) override { return {}; }
	PhoneObject context() override { return {}; }
	PhoneObject activity() override { return {}; }
	PhoneException last_exception() const override { return {}; }
	std::shared_ptr<PhonePlugin> plugin(const std::string&) override { return nullptr; }
};

template <class... A>
PhoneValue PhoneObject::call(const std::string& method, A&&... arguments) const {
	return body_ ? body_->call(method, PhoneList{PhoneValue(std::forward<A>(arguments))...}) : PhoneValue();
}
template <class... A>
PhoneObject PhoneObject::make(A&&... arguments) const {
	return body_ ? body_->make(PhoneList{PhoneValue(std::forward<A>(arguments))...}) : PhoneObject();
}
