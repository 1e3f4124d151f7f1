#include "src/ui/ui_feel.h"

#include "engine/sound/player.h"
#include "engine/tree/tree.h"
#include "src/common/haptics.h"
#include "src/common/settings.h"

namespace {

constexpr int RATE = 32000;  // samples a second
constexpr double SECONDS = 0.025, HZ = 1800, ATTACK = 0.003, DECAY = 140;
constexpr Db VOLUME{-14};

}  // namespace

const ClipRef& UiFeel::tick_sound() {
	static const ClipRef sound = [] {
		std::vector<int16_t> samples(static_cast<size_t>(RATE * SECONDS));
		for (size_t i = 0; i < samples.size(); ++i) {
			double t = static_cast<double>(i) / RATE;
			double envelope = std::min(1.0, t / ATTACK) * std::exp(-DECAY * t);
			samples[i] = static_cast<int16_t>(clamped(std::sin(TAU * HZ * t) * envelope, -1, 1) * 30000);
		}
		return std::make_shared<Clip>(std::move(samples), RATE);
	}();
	return sound;
}

// One voice for all buttons: quick taps start it anew.
void UiFeel::tick(const Node& where) {
	if (!where.in_tree() || !Settings::sound()) return;
	Node& root = where.tree()->root();
	Player* player = dynamic_cast<Player*>(root.child("UiFeelTick"));
	if (!player) {
		player = &root.make<Player>("UiFeelTick");
		player->set_in_pause(Node::InPause::GOES_ON);
	}
	player->play(tick_sound(), VOLUME);
}

void UiFeel::press(const Node& where) {
	tick(where);
	Haptics::play("tap");
}

void UiFeel::connect(Button& button) {
	if (button.marks().has("ui_feel")) return;
	button.marks().set("ui_feel", true);
	button.down.connect([&button] { press(button); });
}
