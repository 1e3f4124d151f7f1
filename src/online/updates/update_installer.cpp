/*
 * Picks the installer that suits this phone and turns the plugin's JSON reports into maps that go
 * out through `event`.
 */
#include "src/online/updates/update_installer.h"

#include "engine/base/json.h"
#include "engine/base/log.h"

std::unique_ptr<UpdateInstaller> AndroidInstaller::create() {
	std::shared_ptr<PhonePlugin> plugin = Phone::here().plugin(PLUGIN);
	if (!plugin) return std::make_unique<UpdateInstaller>();
	return std::make_unique<AndroidInstaller>(std::move(plugin));
}

AndroidInstaller::AndroidInstaller(std::shared_ptr<PhonePlugin> plugin) : plugin_(std::move(plugin)) {
	plugin_->event.connect(*this, [this](const std::string& name, const PhoneList& arguments) {
		// Other plugin events, and reports that aren't a JSON map, are dropped here, so listeners
		// of `event` get a map each time.
		if (name != "update_event" || arguments.empty()) return;
		const std::string text = arguments[0].string();
		const std::optional<Value> told = Json::parse(text);
		if (!told || !told->is(Value::MAP)) return;
		Log::line("UPDATE plugin " + text);
		event(told->map());
	});
}
