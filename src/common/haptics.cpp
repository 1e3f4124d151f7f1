#include "src/common/haptics.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/phone/phone.h"
#include "src/common/haptics/effects.h"
#include "src/common/settings.h"

#include <optional>

namespace {

using Effect = HapticEffect;

constexpr int SMALL_GAP = 30;  // ms from any effect to a light one
constexpr int LONGEST = 900;   // ms of an envelope
constexpr int64_t LONG_AGO = -100000;
constexpr int SEED = 114;

struct PrimitiveInfo {
	Effect::Primitive id;
	const char* name;
	int msec;  // until the phone tells its own
};
constexpr PrimitiveInfo PRIMITIVES[] = {
	{Effect::CLICK, "CLICK", 29}, {Effect::THUD, "THUD", 300}, {Effect::SPIN, "SPIN", 133}, {Effect::QUICK_RISE, "QUICK_RISE", 150},
	{Effect::SLOW_RISE, "SLOW_RISE", 500}, {Effect::QUICK_FALL, "QUICK_FALL", 100}, {Effect::TICK, "TICK", 5}, {Effect::LOW_TICK, "LOW_TICK", 12},
};

// What the phone can do, asked once in a process, and the effects made for it.
struct Motor {
	enum Mode { UNKNOWN, OFF, PLAIN, COMPOSES } mode = UNKNOWN;
	PhoneObject vibrator, effects, envelopes;  // the last two are classes

	std::map<int, int> msec;         // of each primitive
	std::map<int, bool> supported;   // empty until the phone answers
	struct Limits {
		int64_t least_ramp, greatest_ramp, most_points, longest;
	};
	std::optional<Limits> limits;    // of envelopes; none: they can't play

	struct Built {
		PhoneObject effect;  // empty: play its buzz
		int msec;
	};
	std::map<const Effect*, Built> built;

	Motor() {
		for (const PrimitiveInfo& primitive : PRIMITIVES) msec[primitive.id] = primitive.msec;
	}
	bool has(int primitive) const {
		auto answer = supported.find(primitive);
		return supported.empty() || (answer != supported.end() && answer->second);
	}
};
Motor motor;

// What played last, for the gates.
struct Gates {
	std::map<const Effect*, int64_t> fired;
	int64_t any = LONG_AGO, busy_until = LONG_AGO;
	Effect::Tier busy = Effect::AMBIENT;
	struct Burst {
		int64_t next = LONG_AGO;
		int pending = 0;  // held back since the last buzz
	};
	std::map<std::string, Burst> bursts;
	Random dice{SEED};
};
Gates gates;

void say(const std::string& line) {
	Haptics::status = line;
	Log::line("HAPTICS " + line);
}

// Whether the platform raised something since this was made.
class Care {
public:
	bool failed() const {
		PhoneException now = Phone::here().last_exception();
		return now != before_ && !now.text.empty();
	}

private:
	PhoneException before_ = Phone::here().last_exception();
};

// ---- Getting to know the phone

std::string numbers(const Motor::Limits& l) { return text_of(PhoneList{l.least_ramp, l.greatest_ramp, l.most_points, l.longest}); }

std::string probe_envelopes(int64_t api_level) {
	if (api_level < 36) return "off (SDK)";
	if (!motor.vibrator.has("areEnvelopeEffectsSupported") || !motor.vibrator.call("areEnvelopeEffectsSupported").flag()) return "off (motor)";
	PhoneObject builder = Phone::here().find_class("android.os.VibrationEffect$BasicEnvelopeBuilder");
	if (!builder.has("<init>")) return "off (no constructor)";
	PhoneObject info = motor.vibrator.has("getEnvelopeEffectInfo") ? motor.vibrator.call("getEnvelopeEffectInfo").object() : PhoneObject();
	if (!info) return "off (no info)";
	Care care;
	Motor::Limits limits{info.call("getMinControlPointDurationMillis").whole(), info.call("getMaxControlPointDurationMillis").whole(),
	                     info.call("getMaxSize").whole(), info.call("getMaxDurationMillis").whole()};
	if (care.failed() || limits.most_points < 2 || limits.longest <= 0) return "off (limits " + numbers(limits) + ")";
	motor.envelopes = builder;
	motor.limits = limits;
	return "on " + numbers(limits);
}

// One by one, as older phones answer only that. Gives the answers as text.
std::string ask_primitives() {
	std::string asked;
	for (const PrimitiveInfo& primitive : PRIMITIVES) {
		Care care;
		PhoneValue answer = motor.vibrator.call("arePrimitivesSupported", static_cast<int>(primitive.id));
		asked += (asked.empty() ? "" : " ") + Text::filled("%s=%s", primitive.name, answer.text());
		if (care.failed()) continue;
		if (answer.is<bool>()) motor.supported[primitive.id] = answer.flag();
		else if (answer.is<PhoneList>()) motor.supported[primitive.id] = answer.list().size() == 1 && answer.list()[0].flag();
	}
	return asked;
}

void ask_durations() {
	if (!motor.vibrator.has("getPrimitiveDurations")) return;
	std::vector<int> ids;
	for (const PrimitiveInfo& primitive : PRIMITIVES) ids.push_back(primitive.id);
	Care care;
	const PhoneValue answer = motor.vibrator.call("getPrimitiveDurations", ids);
	if (care.failed() || answer.list().size() != ids.size()) return;
	for (size_t i = 0; i < ids.size(); ++i) {
		const int msec = static_cast<int>(answer.list()[i].whole());
		if (msec <= 0) continue;
		motor.msec[ids[i]] = msec;
		motor.supported[ids[i]] = true;
	}
}

std::string durations() {
	std::string text;
	for (const auto& [id, msec] : motor.msec) text += (text.empty() ? "" : ", ") + Text::filled("%d: %d", id, msec);
	return "{" + text + "}";
}

void probe() {
	motor.mode = Motor::OFF;
	if (!BuildFeatures::has("mobile")) {
		Haptics::status = "off: not a phone";
		return;
	}
	motor.mode = Motor::PLAIN;
	say("plain: probing");
	Phone& phone = Phone::here();
	if (!phone.is_android()) return say("plain: no Android bridge");
	const int64_t api_level = phone.find_class("android.os.Build$VERSION").field("SDK_INT").whole();
	if (api_level < 30) return say(Text::filled("plain: Android SDK %d", api_level));
	const PhoneObject context = phone.context();
	if (!context) return;
	motor.vibrator = context.call("getSystemService", "vibrator").object();
	if (!motor.vibrator.call("hasVibrator").flag()) return say("plain: no vibrator");

	const std::string asked = ask_primitives();
	if (api_level >= 31) ask_durations();
	std::string missing;
	int found = 0;
	for (const PrimitiveInfo& primitive : PRIMITIVES) {
		if (!motor.supported.empty() && motor.has(primitive.id)) ++found;
		else missing += (missing.empty() ? "" : ", ") + std::string(primitive.name);
	}
	if (found == 0) return say(Text::filled("plain: no primitive answered (asked %s)", asked));
	motor.effects = phone.find_class("android.os.VibrationEffect");
	if (!motor.effects) return say("plain: no VibrationEffect class");

	motor.mode = Motor::COMPOSES;
	if (!missing.empty()) say(Text::filled("compositions without [%s] (asked %s)", missing, asked));
	const std::string envelopes = probe_envelopes(api_level);
	say(Text::filled("compositions, envelopes %s, SDK %d, ms %s, asked %s", envelopes, api_level, durations(), asked));
}

// ---- Making effects for it

int steps_length(const Effect& effect) {
	int msec = 0;
	for (const Effect::Step& step : effect.steps)
		if (motor.has(step.primitive)) msec += step.delay + motor.msec[step.primitive];
	return msec;
}

// Within what the phone can ramp; nothing when it is too much for it as a whole.
std::optional<Effect::Envelope> fitted(Effect::Envelope envelope) {
	if (!motor.limits || envelope.points.empty()) return {};
	int64_t total = 0;
	for (Effect::Point& point : envelope.points) {
		point.msec = static_cast<int>(std::clamp<int64_t>(point.msec, motor.limits->least_ramp, std::max(motor.limits->least_ramp, motor.limits->greatest_ramp)));
		total += point.msec;
	}
	const bool fits = std::ssize(envelope.points) <= motor.limits->most_points && total <= std::min<int64_t>(motor.limits->longest, LONGEST);
	return fits ? std::optional(envelope) : std::nullopt;
}

PhoneObject build_envelope(const Effect::Envelope& envelope) {
	Care care;
	PhoneObject builder = motor.envelopes.make();
	if (!builder || care.failed()) {
		motor.limits.reset();  // no other will do better
		say("envelopes: constructor failed");
		return {};
	}
	builder = builder.call("setInitialSharpness", envelope.sharpness).object();
	for (const Effect::Point& point : envelope.points) builder = builder.call("addControlPoint", point.intensity, point.sharpness, point.msec).object();
	PhoneObject built = builder.call("build").object();
	return care.failed() ? PhoneObject() : built;
}

PhoneObject compose(const Effect& effect) {
	Care care;
	PhoneObject composition = motor.effects.call("startComposition").object();
	bool any = false;
	for (const Effect::Step& step : effect.steps) {
		if (!motor.has(step.primitive)) continue;
		composition = composition.call("addPrimitive", static_cast<int>(step.primitive), step.scale, step.delay).object();
		any = true;
	}
	PhoneObject built = any ? composition.call("compose").object() : PhoneObject();
	return care.failed() ? PhoneObject() : built;
}

// Once for each: a phone that refused an effect gets its buzz from then on.
const Motor::Built& built(const Effect& effect) {
	auto [entry, fresh] = motor.built.try_emplace(&effect, Motor::Built{{}, steps_length(effect)});
	Motor::Built& made = entry->second;
	if (!fresh) return made;
	if (auto envelope = fitted(effect.envelope)) {
		made.effect = build_envelope(*envelope);
		if (made.effect) {
			made.msec = 0;
			for (const Effect::Point& point : envelope->points) made.msec += point.msec;
			return made;
		}
	}
	made.effect = compose(effect);
	if (!made.effect) say(Text::filled("compositions: %s fell back to plain", effect.name));
	return made;
}

int length_of(const Effect& effect) {
	auto made = motor.built.find(&effect);
	return made == motor.built.end() ? steps_length(effect) : made->second.msec;
}

bool play_built(const Effect& effect) {
	const PhoneObject made = built(effect).effect;
	if (!made) return false;
	Care care;
	motor.vibrator.call("vibrate", made);
	if (!care.failed()) return true;
	motor.mode = Motor::PLAIN;
	say(Text::filled("plain: vibrate threw on %s", effect.name));
	return false;
}

// The time in ms for which it keeps weaker effects out.
int vibrate(const Effect& effect) {
	if (motor.mode == Motor::UNKNOWN) probe();
	if (motor.mode == Motor::OFF) return length_of(effect);
	if (motor.mode == Motor::COMPOSES && play_built(effect)) return length_of(effect);
	Phone::here().vibrate(effect.buzz.msec, effect.buzz.amplitude);
	return effect.buzz.msec;
}

// ---- Who may play now

void hold_back(std::string_view asked) {
	if (Haptics::recording) ++Haptics::held[std::string(asked)];
}

bool fire(const Effect& effect, std::string_view asked, int64_t now) {
	auto last = gates.fired.find(&effect);
	const bool again_too_soon = now - (last == gates.fired.end() ? LONG_AGO : last->second) < effect.gap;
	const bool cuts_in = now < gates.busy_until && effect.tier < gates.busy;
	const bool crowds = effect.tier <= Effect::LIGHT && now - gates.any < SMALL_GAP;
	if (again_too_soon || cuts_in || crowds) {
		hold_back(asked);
		return false;
	}
	gates.fired[&effect] = gates.any = now;
	gates.busy = effect.tier;
	if (Haptics::recording) Haptics::played.push_back({now, effect.name, std::string(asked)});
	gates.busy_until = now + vibrate(effect);
	return true;
}

// Of many in a row a few play, each the stronger the more were held back before it.
void rattle(const Effect::Burst& burst, std::string_view asked, int64_t now) {
	Gates::Burst& group = gates.bursts[burst.group];
	if (now > group.next + burst.most) group.pending = 0;
	if (now < group.next) {
		++group.pending;
		return hold_back(asked);
	}
	const std::string& member = gates.dice.pick(burst.levels[std::min(group.pending, 2)]);
	if (fire(*Effect::find(member), asked, now)) group = {now + gates.dice.whole(burst.least, burst.most), 0};
	else ++group.pending;
}

}  // namespace

void Haptics::play(std::string_view name) {
	if (!Settings::vibration()) return;
	const Effect* effect = Effect::find(name);
	if (!effect) {
		if (BuildFeatures::has("debug")) Log::warning(Text::filled("Haptics: no effect called %s", std::string(name)));
		return;
	}
	const int64_t now = now_ms >= 0 ? now_ms : Clock::msec();
	if (effect->is_burst()) rattle(effect->burst, name, now);
	else fire(*effect, name, now);
}

void Haptics::level(std::string_view base, int level) {
	if (std::string effect = Effect::of_level(base, level); !effect.empty()) play(effect);
}

void Haptics::warm() {
	if (!Settings::vibration()) return;
	if (motor.mode == Motor::UNKNOWN) probe();
	if (motor.mode != Motor::COMPOSES) return;
	for (const Effect& effect : Effect::all())
		if (!effect.is_burst()) built(effect);
}

void Haptics::tick(double strength) { play(strength > 0.6 ? "warn" : "tap"); }

int Haptics::length(std::string_view name) {
	const Effect* effect = Effect::find(name);
	return effect ? length_of(*effect) : 0;
}

void Haptics::reset() {
	gates = {};
	played.clear();
	held.clear();
}

void Haptics::forget_phone() {
	motor = {};
	status = "not started";
}
