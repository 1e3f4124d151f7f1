#include "src/dig/sound/dig_music.h"

#include "engine/sound/player.h"
#include "src/common/settings.h"

#include <span>

static constexpr double PAD_HOP = 3.2;  // seconds from chord to chord, each of which lasts for two
static constexpr Db PAD_VOLUME{-19}, MELODY_VOLUME{-21}, PULSE_VOLUME{-21};

// By mood, for the app's whole life.
static std::array<DigMoods::Clips, DigMoods::COUNT>& made_clips() {
	static std::array<DigMoods::Clips, DigMoods::COUNT> made;
	return made;
}
static bool is_made(int mood) { return made_clips()[mood][DigMoods::PAD] != nullptr; }

// ---- The notes

DigMusic::Deck::Deck(int mood, uint64_t seed, int meaner)
	: mood(mood), how_(DigMoods::all()[mood]), meaner_(meaner), dice_(seed + 7919 * mood),
	  note_in_(dice_.real(0.4 * how_.every[0], 0.6 * how_.every[1])), pulse_in_(dice_.real(0.4, 1.4)) {}

std::vector<DigMusic::Deck::Note> DigMusic::Deck::step(double delta, double stress) {
	std::vector<Note> due;
	if ((pad_in_ -= delta) <= 0) {
		pad_in_ += PAD_HOP;
		if (hops_left_ <= 0) move_chord();
		--hops_left_;
		due.push_back({DigMoods::PAD, pitch(chord_), PAD_VOLUME});
		due.push_back({DigMoods::PAD, pitch(chord_ + 2), PAD_VOLUME - Db(4)});
	}
	if ((note_in_ -= delta) <= 0) {
		note_in_ += dice_.real(how_.every[0], how_.every[1]);
		if (dice_.real() >= how_.rest) {
			move_note();
			due.push_back({DigMoods::MELODY, pitch(note_), MELODY_VOLUME - Db(dice_.real(0, 3))});
		}
	}
	if (how_.pulse > 0 && (pulse_in_ -= delta) <= 0) {
		pulse_in_ += lerp(3.4, 0.85, stress) * (1 - 0.07 * meaner_);
		due.push_back({DigMoods::PULSE, Pitch(1), PULSE_VOLUME + how_.pulse_volume + Db(lerp(-8.0, 6.0, stress) + 1.2 * meaner_)});
	}
	return due;
}

Pitch DigMusic::Deck::pitch(int step) const { return DigMoods::step(how_.scale, step) * Pitch::semitones(-0.5 * meaner_); }

void DigMusic::Deck::move_chord() {
	const int count = static_cast<int>(how_.scale.size());
	const std::array<int, 6> MOVES = {1, 2, 3, 4, count - 1, count - 2};
	chord_ = (chord_ + MOVES[dice_.whole(0, 5)]) % count;
	hops_left_ = static_cast<int>(dice_.whole(2, 3));
}

void DigMusic::Deck::move_note() {
	constexpr std::array<int, 4> MOVES = {-2, -1, 1, 2};
	note_ = std::clamp(note_ + MOVES[dice_.whole(0, 3)], 0, static_cast<int>(how_.scale.size()) + 2);
}

// ---- A deck that is heard

struct DigMusic::Playing : Node {
	struct Hand {
		Ref<Player> player;
		Db volume;
		double age = 0;      // seconds
		bool swells = true;  // pads only
	};
	Deck deck;
	double level = 0;  // 0 to 1; all decks together make up 1
	// Those that rest longest first; enough of each sort that no note cuts off another.
	std::array<std::vector<Hand>, DigMoods::ROLES> hands;

	explicit Playing(Deck deck) : deck(std::move(deck)) {
		for (auto [role, count] : {std::pair(DigMoods::PAD, 4), {DigMoods::MELODY, 3}, {DigMoods::PULSE, 1}})
			for (int i = 0; i < count; ++i) hands[role].push_back({make<Player>("", "Music")});
	}

	void go_on(double delta, double stress) {
		for (const Deck::Note& note : deck.step(delta, stress))
			if (note.role != DigMoods::PAD || !hold(note)) play(note);
		const Db volume = to_db(std::sin(TAU / 4 * level)) + DigMoods::all()[deck.mood].volume;
		for (int role = 0; role < DigMoods::ROLES; ++role)
			for (Hand& hand : hands[role]) {
				hand.player->set_volume(volume + hand.volume + (role == DigMoods::PAD ? swell(hand) : Db(0)));
				hand.age += delta;
			}
	}

	void play(const Deck::Note& note) {
		std::vector<Hand>& all = hands[note.role];
		std::ranges::rotate(all, all.begin() + 1);
		// The deck's first chord is there at once: the deck itself fades in.
		all.back() = {all.back().player, note.volume, 0, level > 0};
		all.back().player->play(made_clips()[deck.mood][note.role], SILENCE, note.pitch);
	}

	// A chord that stays just goes on: beside itself it would waver.
	bool hold(const Deck::Note& note) {
		for (Hand& hand : hands[DigMoods::PAD]) {
			if (!hand.player->playing() || hand.age > 1.5 * PAD_HOP || hand.player->pitch() != note.pitch || hand.volume != note.volume) continue;
			hand.age = 0;
			hand.swells = false;
			return true;
		}
		return false;
	}

	// Chords come over one hop and go over the next, whatever their pitch.
	static Db swell(const Hand& hand) {
		if (hand.age >= 2 * PAD_HOP) hand.player->stop();
		if (hand.age < PAD_HOP && !hand.swells) return Db(0);
		return to_db(std::pow(std::sin(TAU / 4 * std::min(hand.age / PAD_HOP, 2.0)), 2));
	}

	void be_silent() {
		for (auto& sort : hands)
			for (Hand& hand : sort) hand.player->stop();
	}
};

// ---- Where the rig is

void DigMusic::attach(DigMine& game) {
	game_ = game;
	game.plug_pulled.connect(*this, [this] { plug_left_ = PLUG_SECONDS; });
	game.claim_changed.connect(*this, [this] { plug_left_ = 0; });
}

static bool parked(const DigMine* game) { return !game || game->state == DigMine::TOPSIDE || game->state == DigMine::WRECK; }

int DigMusic::mood_now() const {
	if (plug_left_ > 0) return DigMoods::PLUG;
	return parked(game_.get()) ? int(DigMoods::SURFACE) : game_->world->layer_at(game_->col(), game_->row());
}

double DigMusic::stress_now() const {
	if (plug_left_ > 0) return 0.7;
	if (parked(game_.get())) return 0;
	return clamped(1 - 4 * std::min(game_->fuel / game_->tank(), game_->hull / game_->max_hull()), 0, 1);
}

void DigMusic::enter() { Settings::set_up_master_bus(); }

void DigMusic::frame(double delta) {
	plug_left_ = std::max(0.0, plug_left_ - delta);
	make_clips();
	if (!enabled || !Settings::sound() || !Settings::music()) {
		for (const Ref<Playing>& deck : decks_) deck->be_silent();
		return;
	}
	want(mood_now());
	for (const Ref<Playing>& deck : decks_) deck->go_on(delta, stress_now());
	fade(delta);
}

void DigMusic::leave() {
	making_.wait();
}

// One mood after the other, the wanted one first.
void DigMusic::make_clips() {
	if (fresh_ && !making_.done()) return;
	if (fresh_) made_clips()[made_] = *std::exchange(fresh_, nullptr);
	made_ = mood_now();
	for (int mood = 0; is_made(made_); made_ = mood++)
		if (mood == DigMoods::COUNT) return;
	fresh_ = std::make_shared<DigMoods::Clips>();
	making_ = Workers::start("dig music", [mood = made_, fresh = fresh_] { *fresh = DigMoods::render(mood); });
}

void DigMusic::want(int mood) {
	auto deck = std::ranges::find_if(decks_, [mood](const Ref<Playing>& deck) { return deck->deck.mood == mood; });
	if (deck != decks_.end()) std::rotate(deck, deck + 1, decks_.end());
	else if (decks_.size() < MAX_DECKS && is_made(mood))
		decks_.push_back(make<Playing>(Deck(mood, ++entered_, meanness(game_ ? game_->claim : 1))));
}

// The others give way only as the wanted one rises, so that a rig to and fro over a border hears no gap.
void DigMusic::fade(double delta) {
	if (decks_.empty()) return;
	double& wanted = decks_.back()->level;
	wanted = std::min(1.0, wanted + delta / FADE);
	const std::span others(decks_.data(), decks_.size() - 1);
	double sum = 0;
	for (const Ref<Playing>& deck : others) sum += deck->level;
	for (const Ref<Playing>& deck : others) deck->level *= std::min(1.0, (1 - wanted) / sum);
	std::erase_if(decks_, [](const Ref<Playing>& deck) {
		if (deck->level > 0) return false;
		deck->free();
		return true;
	});
}
