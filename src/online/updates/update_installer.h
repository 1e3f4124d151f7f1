#pragma once

#include "engine/base/value.h"
#include "engine/phone/phone.h"

// Puts update packages in place of the running app. This one can't: it stands where there is none.
class UpdateInstaller : public Object {
public:
	// Maps with "event": "staged" ("silent": it needs no tap), "refused" ("reason": "older", "missing" or another,
	// "message"), "installing", "success", "pending_user_action", "failure" ("reason": "aborted" or another, "message").
	Signal<const Map&> event;

	virtual bool available() const { return false; }
	// Hands it a package; what becomes of that comes as an event. False when it doesn't take it.
	virtual bool stage(const std::string& path) { return (void)path, false; }
	// Whether a staged package that needs no tap goes in as the app is left.
	virtual void set_auto(bool on) { (void)on; }
	virtual bool install_now() { return false; }
	virtual bool confirm() { return false; }  // brings back the phone's own question
	virtual void forget() {}                  // the staged package
};

// The installer by way of the app's own service on an Android phone.
class AndroidInstaller : public UpdateInstaller {
public:
	static constexpr const char* PLUGIN = "QuorvaleUpdater";
	// The null installer where the phone has no such service.
	static std::unique_ptr<UpdateInstaller> create();

	explicit AndroidInstaller(std::shared_ptr<PhonePlugin> plugin);
	bool available() const override { return true; }
	bool stage(const std::string& path) override { return plugin_->call("stage", {path}).flag(); }
	void set_auto(bool on) override { plugin_->call("setAutoInstall", {on}); }
	bool install_now() override { return plugin_->call("installNow").flag(); }
	bool confirm() override { return plugin_->call("confirm").flag(); }
	void forget() override { plugin_->call("forget"); }

private:
	std::shared_ptr<PhonePlugin> plugin_;
};
