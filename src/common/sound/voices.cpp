/*
 * Shares a fixed number of players among more sounds. `play` first asks each player whether it is
 * still busy, then lets `pick_voice` choose whose place the new sound takes.
 */
#include "src/common/sound/voices.h"

int Voices::pick_voice(std::span<const Taken> voices, Prio want) {
	int best = -1;
	for (int i = 0; i < std::ssize(voices); ++i) {
		const Taken& voice = voices[i];
		if (!voice.busy) return i;
		if (voice.prio > want) continue;
		// Importance decides before age: among NORMAL 3, AMBIENT 9 and AMBIENT 8, the last gives
		// way.
		if (best < 0 || std::pair(voice.prio, voice.serial) < std::pair(voices[best].prio, voices[best].serial)) best = i;
	}
	return best;
}

void Voices::make(Node& owner, int count) {
	for (int i = 0; i < count; ++i) players_.emplace_back(owner.make<Player>("Voice"));
	taken_.resize(players_.size());
}

bool Voices::play(const ClipRef& clip, Db volume, Pitch pitch, Prio prio) {
	for (size_t i = 0; i < players_.size(); ++i) taken_[i].busy = players_[i]->playing();
	const int voice = pick_voice(taken_, prio);
	if (voice < 0) return false;
	taken_[voice] = {true, prio, ++serial_};
	players_[voice]->play(clip, volume, pitch);
	return true;
}

void Voices::stop() {
	for (const Ref<Player>& player : players_) player->stop();
}
