/*
 * Plays an Android phone in memory, for code that reaches the platform by class and method names.
 * The objects it hands out are little more than a class name and a text. Calls on them and on
 * plugins meet in called, which writes the call down, checks that this phone knows it, then tries
 * the script and last the METHODS table. Exceptions of the platform are not thrown but kept by
 * raise, for last_exception to show. Objects and plugins hold the phone weakly, so a shared_ptr
 * must own it before it hands them out.
 */
#include "engine/phone/scripted_phone.h"

// One object or class of the scripted phone's platform. Objects may outlive their phone in
// somebody's static state; then they answer nothing.
struct ScriptedPhone::Thing : PhoneObject::Body, std::enable_shared_from_this<Thing> {
	std::weak_ptr<ScriptedPhone> phone;
	std::string name;   // of its class, without the package
	std::string about;  // what is built up so far, or what it is
	int place = 0;      // in a list of the phone's parts

	// A builder takes one more piece and answers itself.
	PhoneObject with(const std::string& piece) {
		// Changes this very object, so whoever else holds the builder sees the new piece too. The
		// pieces "1 0.7 +0" and "7 0.55 +14" leave "1 0.7 +0, 7 0.55 +14".
		about += (about.empty() ? "" : ", ") + piece;
		return PhoneObject(shared_from_this());
	}

	PhoneValue call(const std::string& method, const PhoneList& arguments) override {
		auto alive = phone.lock();
		return alive ? alive->called(name + "." + method, this, arguments) : PhoneValue();
	}
	// Reading a field is a call without arguments, which is why VERSION.SDK_INT stands among the
	// methods in METHODS, and why such reads are written down as well.
	PhoneValue field(const std::string& field_name) override { return call(field_name, {}); }
	// A constructor goes by the name "<init>". A class with no such entry in METHODS or in the
	// script raises NoSuchMethodError here.
	PhoneObject make(const PhoneList& arguments) override { return call("<init>", arguments).object(); }
	// Asks without a trace: unlike call, it neither writes anything down nor raises an exception.
	bool has(const std::string& method) const override {
		auto alive = phone.lock();
		return alive && alive->knows(name + "." + method);
	}
	std::string class_name() const override { return name; }
	std::string text() const override { return about.empty() ? name : about; }
};

struct ScriptedPhone::Method {
	struct Asked {
		ScriptedPhone& phone;
		Thing& self;
		const PhoneList& with;
		// An argument that was not passed reads as "null", so an entry may ask for any place
		// without looking at the count first.
		std::string text(size_t place) const { return place < with.size() ? with[place].text() : "null"; }
	};
	int since;  // the first API level that has it
	std::function<PhoneValue(Asked)> run;
};

struct ScriptedPhone::Plugin : PhonePlugin {
	std::weak_ptr<ScriptedPhone> phone;
	std::string name;

	PhoneValue call(const std::string& method, const PhoneList& arguments) override {
		auto alive = phone.lock();
		// A plugin has no Thing to pass on. Its "NAME.method" becomes known through an entry in
		// the script; with none there or in METHODS the call raises NoSuchMethodError.
		return alive ? alive->called(name + "." + method, nullptr, arguments) : PhoneValue();
	}
};

// Calls that take any number of whole numbers may get them as a list or one by one.
static PhoneList spread(const PhoneList& arguments) {
	// A single list [1, 7] and the two arguments 1 and 7 both come out as the list 1, 7.
	return arguments.size() == 1 && arguments[0].is<PhoneList>() ? arguments[0].list() : arguments;
}

// The classes that can be found by name, and the API level they came with.
static const std::map<std::string, int> CLASSES = {
	{"android.os.Build$VERSION", 1},
	{"android.os.Debug", 1},
	{"android.os.Process", 1},
	{"android.os.VibrationEffect", 26},
	{"android.os.VibrationEffect$BasicEnvelopeBuilder", 36},
};

// What the activity's window is made of, down to the view that the game is drawn on.
static std::vector<std::string> views_in(const std::string& view, bool has_surface) {
	// The way down to the drawn view is child 0, then child 1, then child 0. A search that follows
	// first children alone ends at the ViewStub. The views beside the way have no entries in
	// METHODS, so asking them for children raises NoSuchMethodError unless that is scripted.
	if (view == "DecorView") return {"LinearLayout", "View"};
	if (view == "LinearLayout") return {"ViewStub", "FrameLayout"};
	if (view == "FrameLayout" && has_surface) return {"RenderSurfaceView"};
	return {};
}

// The ready answers. A key is the name given to thing, a dot and the method, so a new class needs
// the same spelling in both places. Entries read the phone's parts when they run, so a test's
// change to a part counts from the next call on. They run while called holds the lock, which raise
// relies on.
const std::map<std::string, ScriptedPhone::Method> ScriptedPhone::METHODS = [] {
	using Asked = Method::Asked;
	auto nothing = [](Asked) { return PhoneValue(); };
	auto service = [](Asked a) -> PhoneValue {
		std::string name = a.text(0);
		if (name == "vibrator") return a.phone.thing("Vibrator");
		if (name == "power") return a.phone.thing("PowerManager");
		// The service needs both the switch and API level 31; otherwise it is answered with an
		// empty value and no exception, just as an unknown service name is.
		bool hints = a.phone.has_hints && a.phone.api_level >= 31;
		return name == "performance_hint" && hints ? PhoneValue(a.phone.thing("PerformanceHintManager")) : PhoneValue();
	};
	auto views = [](Asked a) { return views_in(a.self.name, a.phone.screen.has_surface).size(); };
	auto view = [](Asked a) -> PhoneValue {
		std::vector<std::string> all = views_in(a.self.name, a.phone.screen.has_surface);
		// A negative index turns into a huge size_t here, so it fails the one comparison below and
		// raises like an index past the end.
		size_t place = a.with.at(0).whole();
		return place < all.size() ? a.phone.thing(all[place]) : a.phone.raise("IndexOutOfBoundsException");
	};

	return std::map<std::string, Method>{
		{"VERSION.SDK_INT", {1, [](Asked a) { return a.phone.api_level; }}},
		{"Process.getElapsedCpuTime", {1, [](Asked a) { return a.phone.cpu_msec; }}},
		{"Process.myTid", {1, [](Asked a) {
			// Threads are numbered in the order in which they first ask: 1001, 1002 and so on.
			// try_emplace keeps the number that a thread already has, so asking again gives the
			// same one.
			return a.phone.threads_.try_emplace(std::this_thread::get_id(), 1001 + a.phone.threads_.size()).first->second;
		}}},
		{"Debug.threadCpuTimeNanos", {1, [](Asked a) { return a.phone.cpu_nanos; }}},

		{"Context.getSystemService", {1, service}},
		{"Activity.getSystemService", {1, service}},
		{"Activity.getIntent", {1, [](Asked a) { return a.phone.thing("Intent"); }}},
		{"Activity.getWindow", {1, [](Asked a) { return a.phone.thing("Window"); }}},
		{"Activity.getDisplay", {30, [](Asked a) { return a.phone.thing("Display"); }}},
		{"Intent.getStringExtra", {1, [](Asked a) {
			auto extra = a.phone.intent.find(a.text(0));
			return extra == a.phone.intent.end() ? PhoneValue() : PhoneValue(extra->second);
		}}},

		{"Vibrator.hasVibrator", {1, [](Asked a) { return a.phone.motor.present; }}},
		{"Vibrator.vibrate", {26, nothing}},
		{"Vibrator.arePrimitivesSupported", {30, [](Asked a) {
			PhoneList answers;
			for (const PhoneValue& id : spread(a.with)) answers.push_back(a.phone.motor.primitives.contains(id.whole()));
			return answers;
		}}},
		{"Vibrator.getPrimitiveDurations", {31, [](Asked a) {
			PhoneList answers;
			// Primitives that the motor lacks last 0 ms, whatever msec says. With primitives {1,
			// 7} and the usual msec, asking for 1, 2 and 7 gives 12, 0 and 5. A supported one
			// without an entry in msec gives 0 too.
			for (const PhoneValue& id : spread(a.with))
				answers.push_back(a.phone.motor.primitives.contains(id.whole()) ? a.phone.motor.msec[id.whole()] : 0);
			return answers;
		}}},
		{"Vibrator.areEnvelopeEffectsSupported", {36, [](Asked a) { return a.phone.motor.envelopes; }}},
		{"Vibrator.getEnvelopeEffectInfo", {36, [](Asked a) { return a.phone.thing("VibratorEnvelopeEffectInfo"); }}},
		{"VibratorEnvelopeEffectInfo.getMinControlPointDurationMillis", {36, [](Asked a) { return a.phone.motor.least_ramp; }}},
		{"VibratorEnvelopeEffectInfo.getMaxControlPointDurationMillis", {36, [](Asked a) { return a.phone.motor.greatest_ramp; }}},
		{"VibratorEnvelopeEffectInfo.getMaxSize", {36, [](Asked a) { return a.phone.motor.most_points; }}},
		{"VibratorEnvelopeEffectInfo.getMaxDurationMillis", {36, [](Asked a) { return a.phone.motor.longest; }}},

		{"VibrationEffect.startComposition", {30, [](Asked a) { return a.phone.thing("Composition"); }}},
		{"Composition.addPrimitive", {30, [](Asked a) { return a.self.with(a.text(0) + " " + a.text(1) + " +" + a.text(2)); }}},
		{"Composition.compose", {30, [](Asked a) -> PhoneValue {
			// Composing without a single primitive is an error, whereas an envelope without points
			// is built below as "Envelope[]".
			if (a.self.about.empty()) return a.phone.raise("IllegalStateException");
			// The effect is a new object with its own copy of the text, so pieces added to the
			// composition later don't change it.
			return a.phone.thing("VibrationEffect", "Composition[" + a.self.about + "]");
		}}},
		{"BasicEnvelopeBuilder.<init>", {36, [](Asked a) { return a.phone.thing("BasicEnvelopeBuilder"); }}},
		{"BasicEnvelopeBuilder.setInitialSharpness", {36, [](Asked a) { return a.self.with(a.text(0)); }}},
		{"BasicEnvelopeBuilder.addControlPoint", {36, [](Asked a) {
			return a.self.with(a.text(0) + " " + a.text(1) + " " + a.text(2));
		}}},
		{"BasicEnvelopeBuilder.build", {36, [](Asked a) {
			return a.phone.thing("VibrationEffect", "Envelope[" + a.self.about + "]");
		}}},

		{"PowerManager.getCurrentThermalStatus", {29, [](Asked a) { return a.phone.power.thermal_status; }}},
		{"PowerManager.getThermalHeadroom", {30, [](Asked a) { return a.phone.power.headroom; }}},
		{"PerformanceHintManager.createHintSession", {31, [](Asked a) {
			// A second way to be refused: the manager is there, but it gives no session and raises
			// nothing.
			return a.phone.grants_hints ? PhoneValue(a.phone.thing("Session")) : PhoneValue();
		}}},
		{"Session.reportActualWorkDuration", {31, nothing}},
		{"Session.updateTargetWorkDuration", {31, nothing}},
		{"Session.close", {31, nothing}},

		{"Display.getRefreshRate", {1, [](Asked a) { return a.phone.screen.modes.at(a.phone.screen.mode).hz; }}},
		{"Display.getMode", {23, [](Asked a) { return a.phone.thing("Mode", "", a.phone.screen.mode); }}},
		{"Display.getSupportedModes", {23, [](Asked a) {
			PhoneList modes;
			// A Mode keeps just its index, and its getters look that up in screen.modes when
			// asked. Old Mode objects therefore show later changes to the list, and at() throws if
			// the list has become too short for them.
			for (size_t i = 0; i < a.phone.screen.modes.size(); ++i) modes.push_back(a.phone.thing("Mode", "", i));
			return modes;
		}}},
		{"Mode.getPhysicalWidth", {23, [](Asked a) { return a.phone.screen.modes.at(a.self.place).width; }}},
		{"Mode.getPhysicalHeight", {23, [](Asked a) { return a.phone.screen.modes.at(a.self.place).height; }}},
		{"Mode.getRefreshRate", {23, [](Asked a) { return a.phone.screen.modes.at(a.self.place).hz; }}},

		{"Window.getDecorView", {1, [](Asked a) { return a.phone.thing("DecorView"); }}},
		{"DecorView.getChildCount", {1, views}},
		{"DecorView.getChildAt", {1, view}},
		{"LinearLayout.getChildCount", {1, views}},
		{"LinearLayout.getChildAt", {1, view}},
		{"FrameLayout.getChildCount", {1, views}},
		{"FrameLayout.getChildAt", {1, view}},
		{"RenderSurfaceView.getHolder", {1, [](Asked a) { return a.phone.thing("SurfaceHolder"); }}},
		{"SurfaceHolder.getSurface", {1, [](Asked a) { return a.phone.thing("Surface"); }}},
		{"Surface.isValid", {1, [](Asked a) { return a.phone.screen.surface_valid; }}},
		{"Surface.setFrameRate", {30, [](Asked a) {
			Screen& screen = a.phone.screen;
			// The wish is kept even when the screen doesn't grant it, so a test can tell what was
			// asked from what was given.
			screen.asked = a.with.at(0).real();
			// A mode fits if its rate is less than 0.5 Hz off: with the usual modes, 120 picks
			// index 2 and 59.94 picks index 0. Sizes are not compared, and of several that fit the
			// last wins. A wish of 0 fits none of the usual modes, so the current one stays.
			for (size_t i = 0; screen.grants && i < screen.modes.size(); ++i)
				if (std::abs(screen.modes[i].hz - screen.asked) < 0.5) screen.mode = static_cast<int>(i);
			return PhoneValue();
		}}},
	};
}();

PhoneObject ScriptedPhone::thing(const std::string& class_name, std::string text, int place) {
	auto made = std::make_shared<Thing>();
	// For a phone that no shared_ptr owns this is empty, and the object would then answer nothing
	// to every call.
	made->phone = weak_from_this();
	made->name = class_name;
	made->about = std::move(text);
	made->place = place;
	return PhoneObject(made);
}

bool ScriptedPhone::knows(const std::string& call) const {
	std::lock_guard guard(lock_);
	// What is lacking wins over everything else, even a scripted answer. A script entry in turn
	// wins over the API level, so a test can script a method that is too new for this phone or is
	// not in METHODS at all.
	if (lacking_.contains(call)) return false;
	auto method = METHODS.find(call);
	return script_.contains(call) || (method != METHODS.end() && method->second.since <= api_level);
}

PhoneValue ScriptedPhone::called(const std::string& call, Thing* self, const PhoneList& arguments) {
	// Held until the answer is ready. The lock has to be recursive because note and knows take it
	// again, and so may a scripted answer that turns to the phone.
	std::lock_guard guard(lock_);
	// Written down before the check, so calls that the phone refuses show up in calls() as well.
	note(call, arguments);
	if (!knows(call)) return raise("NoSuchMethodError: " + call);
	if (auto scripted = script_.find(call); scripted != script_.end()) {
		Scripted& script = scripted->second;
		// Below 0 it fails for good, above 0 it counts down. After fail(call, exception, 2) times
		// goes 2, 1, 0, and the third call falls through to the scripted or the ready answer. An
		// entry made by answer alone has no exception, so its times of -1 does no harm.
		if (script.times != 0 && !script.exception.empty()) {
			if (script.times > 0) --script.times;
			return raise(script.exception);
		}
		if (script.answer) return script.answer(arguments);
	}
	auto method = METHODS.find(call);
	// An entry whose failures are used up and that has neither kind of answer gives an empty
	// value.
	return method == METHODS.end() ? PhoneValue() : method->second.run({*this, *self, arguments});
}

PhoneValue ScriptedPhone::raise(const std::string& exception) {
	// The number grows with each exception, so the same one raised twice can be told apart.
	// Nothing clears it after a call that goes well: compare numbers, not names. The caller must
	// hold the lock, as none is taken here.
	exception_ = {exception_.number + 1, exception};
	return {};
}

void ScriptedPhone::note(const std::string& call, const PhoneList& arguments) {
	std::lock_guard guard(lock_);
	// The arguments become text now, so a builder that is changed later doesn't change the record.
	calls_.push_back(call + "(" + text_of(arguments) + ")");
}

std::vector<std::string> ScriptedPhone::calls(std::string_view beginning) const {
	std::lock_guard guard(lock_);
	std::vector<std::string> found;
	for (const std::string& call : calls_)
		if (call.starts_with(beginning)) found.push_back(call);
	return found;
}

void ScriptedPhone::forget_calls() {
	std::lock_guard guard(lock_);
	calls_.clear();
}

void ScriptedPhone::answer(const std::string& call, PhoneValue value) {
	answer_by(call, [value = std::move(value)](const PhoneList&) { return value; });
}

void ScriptedPhone::answer_by(const std::string& call, Answer answer) {
	std::lock_guard guard(lock_);
	// Sets the answer and leaves a failure in place, so fail(call, exception, 1) together with
	// answer gives one exception and then the answers, whichever was set first.
	script_[call].answer = std::move(answer);
}

void ScriptedPhone::fail(const std::string& call, const std::string& exception, int times) {
	std::lock_guard guard(lock_);
	script_[call].exception = exception;
	script_[call].times = times;
}

void ScriptedPhone::lack(const std::string& what) {
	std::lock_guard guard(lock_);
	// Matched letter by letter: a class goes by its full name, as find_class gets it, a method by
	// the short "Class.method". Lacking a class doesn't make the methods of its objects unknown.
	lacking_.insert(what);
}

std::shared_ptr<PhonePlugin> ScriptedPhone::add_plugin(const std::string& plugin_name) {
	auto plugin = std::make_shared<Plugin>();
	plugin->phone = weak_from_this();
	plugin->name = plugin_name;
	// The phone owns the plugin while the plugin holds the phone weakly, so the two don't keep
	// each other alive. A second plugin of the same name takes the place of the first.
	plugins_[plugin_name] = plugin;
	return plugin;
}

// Written down under its bare name and not looked up in the script, unlike "Vibrator.vibrate",
// which comes through an object.
void ScriptedPhone::vibrate(int msec, double amplitude) { note("vibrate", {msec, amplitude}); }

bool ScriptedPhone::open_address(const std::string& url) {
	// Noted whether or not anything opens it; the answer depends only on the beginnings in opens,
	// and with none there it is false.
	note("open_address", {url});
	return std::any_of(opens.begin(), opens.end(), [&](const std::string& beginning) { return url.starts_with(beginning); });
}

void ScriptedPhone::keep_screen_on(bool on) { note("keep_screen_on", {on}); }

void ScriptedPhone::show_keyboard(bool shown) { note("show_keyboard", {shown}); }

PhoneObject ScriptedPhone::find_class(const std::string& class_name) {
	auto known = CLASSES.find(class_name);
	if (known == CLASSES.end() || known->second > api_level || lacking_.contains(class_name)) {
		// raise needs the lock held, and find_class, unlike called, doesn't hold it yet.
		std::lock_guard guard(lock_);
		return raise("ClassNotFoundException: " + class_name).object();
	}
	// Keeps what follows the last dot or dollar sign, the form that METHODS uses:
	// "android.os.Build$VERSION" becomes "VERSION".
	return thing(class_name.substr(class_name.find_last_of(".$") + 1));
}

PhoneObject ScriptedPhone::context() { return thing("Context"); }

PhoneObject ScriptedPhone::activity() { return thing("Activity"); }

PhoneException ScriptedPhone::last_exception() const {
	std::lock_guard guard(lock_);
	return exception_;
}

std::shared_ptr<PhonePlugin> ScriptedPhone::plugin(const std::string& plugin_name) {
	auto found = plugins_.find(plugin_name);
	return found == plugins_.end() ? nullptr : found->second;
}
