#include "engine/phone/phone.h"

#include "engine/base/workers.h"

#include <charconv>

#include <sys/utsname.h>

static std::shared_ptr<Phone>& present() {
	static std::shared_ptr<Phone> phone = std::make_shared<NoPhone>();
	return phone;
}

Phone& Phone::here() { return *present(); }

void Phone::set(std::shared_ptr<Phone> phone) { present() = phone ? std::move(phone) : std::make_shared<NoPhone>(); }

std::string NoPhone::os_name() const {
	utsname system{};
	return uname(&system) == 0 ? system.sysname : "";
}

std::string NoPhone::os_version() const {
	utsname system{};
	return uname(&system) == 0 ? system.release : "";
}

PhoneValue PhoneObject::field(const std::string& name) const { return body_ ? body_->field(name) : PhoneValue(); }

PhoneValue::PhoneValue(PhoneObject v) {
	if (v) held_ = std::move(v);
}

bool PhoneValue::flag(bool otherwise) const {
	const bool* v = std::get_if<bool>(&held_);
	return v ? *v : otherwise;
}

int64_t PhoneValue::whole(int64_t otherwise) const {
	if (const int64_t* v = std::get_if<int64_t>(&held_)) return *v;
	if (const double* v = std::get_if<double>(&held_)) return to_int(*v);
	return otherwise;
}

double PhoneValue::real(double otherwise) const {
	if (const double* v = std::get_if<double>(&held_)) return *v;
	if (const int64_t* v = std::get_if<int64_t>(&held_)) return static_cast<double>(*v);
	return otherwise;
}

std::string PhoneValue::string(std::string_view otherwise) const {
	const std::string* v = std::get_if<std::string>(&held_);
	return v ? *v : std::string(otherwise);
}

PhoneObject PhoneValue::object() const {
	const PhoneObject* v = std::get_if<PhoneObject>(&held_);
	return v ? *v : PhoneObject();
}

const PhoneList& PhoneValue::list() const& {
	static const PhoneList NONE;
	const PhoneList* v = std::get_if<PhoneList>(&held_);
	return v ? *v : NONE;
}

std::string PhoneValue::text() const {
	if (is<bool>()) return flag() ? "true" : "false";
	if (is<int64_t>()) return std::to_string(whole());
	if (is<std::string>()) return string();
	if (is<PhoneObject>()) return object().body()->text();
	if (is<double>()) {
		char digits[32];
		return {digits, std::to_chars(digits, digits + sizeof digits, real()).ptr};
	}
	if (is<PhoneList>()) return "[" + text_of(list()) + "]";
	return "null";
}

std::string text_of(const PhoneList& values) {
	std::string text;
	for (const PhoneValue& value : values) text += (text.empty() ? "" : ", ") + value.text();
	return text;
}

void PhonePlugin::tell(std::string event_name, PhoneList arguments) {
	on_main([this, life = life(), name = std::move(event_name), arguments = std::move(arguments)] {
		if (life->alive) event.emit(name, arguments);
	});
}
