/*
 * Sends the voices of the mix to one place per step: the capture while there is one, otherwise the
 * loudspeaker, and nowhere while asleep. The mix holds voices weakly, so it never keeps one alive
 * by itself. A lost speaker is looked for again from within the step.
 */
#include "engine/sound/sound.h"

#include "engine/base/files.h"
#include "engine/sound/clip.h"
#include "engine/sound/output.h"

#include <cmath>
#include <fcntl.h>
#include <unistd.h>

namespace {
std::vector<std::weak_ptr<Voice>> mixed;
std::unique_ptr<Output> speaker;
Sound::Capture* capture = nullptr;
bool sleeping = false;
bool missing = false;   // the speaker was lost, or there never was one
double next_look = 0;   // seconds until one may be looked for again

// The system's libraries write ten lines whenever there is no device; the first time tells enough.
class Hush {
public:
	Hush() {
		const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
		dup2(nowhere, STDERR_FILENO);
		close(nowhere);
	}
	~Hush() {
		dup2(before_, STDERR_FILENO);
		close(before_);
	}
	Hush(const Hush&) = delete;

private:
	// Set before the constructor's body runs, so it holds the real stderr by the time that is
	// redirected.
	const int before_ = fcntl(STDERR_FILENO, F_DUPFD_CLOEXEC, 0);
};

// What plays goes on through the next one.
void replace_lost(double delta) {
	constexpr double BETWEEN_LOOKS = 2;
	next_look = std::max(0.0, next_look - delta);
	if (speaker && speaker->lost()) {
		speaker.reset();
		missing = true;
	}
	// The countdown also runs while a speaker works, so after a loss the first look usually comes
	// at once and later ones two seconds apart.
	if (!missing || next_look > 0) return;
	const Hush hush;
	Sound::open();
	next_look = BETWEEN_LOOKS;
}
}  // namespace

void Mix::add(const std::shared_ptr<Voice>& voice) {
	std::erase_if(mixed, [](const auto& old) { return old.expired(); });
	mixed.push_back(voice);
}

std::vector<std::shared_ptr<Voice>> Mix::voices() {
	std::vector<std::shared_ptr<Voice>> all;
	for (const auto& one : mixed)
		if (auto voice = one.lock()) all.push_back(std::move(voice));
	return all;
}

bool Sound::open() {
	if (!speaker) speaker = Output::loudspeaker();
	if (speaker) speaker->set_asleep(sleeping);
	missing = !speaker;
	return !missing;
}

void Sound::close() {
	speaker.reset();
	// Closed is not missing, or the next step would open the device again.
	missing = false;
}

void Sound::set_asleep(bool asleep) {
	sleeping = asleep;
	if (speaker) speaker->set_asleep(asleep);
}

void Sound::step(double delta) {
	if (sleeping) return;
	if (capture) return capture->render(delta);
	replace_lost(delta);
	if (speaker) speaker->follow(Mix::voices(), delta);
}

Sound::Capture::Capture(int rate) : rate_(rate), output_(Output::recorder(rate)) {
	capture = this;
	if (speaker) speaker->silence();
}

Sound::Capture::~Capture() { capture = nullptr; }

void Sound::Capture::render(double seconds) {
	output_->follow(Mix::voices(), seconds);
	// The fraction is carried over: at 48000 and 1/144 s each step owes 333.33, which gives 333,
	// 333, then 334. The tiny addition keeps a sum just below a whole number from losing a sample.
	owed_ += seconds * rate_;
	int count = static_cast<int>(std::floor(owed_ + 1e-6));
	owed_ -= count;
	// Two values per sample of time, left and right; the render fills just the new tail.
	samples_.resize(samples_.size() + 2 * static_cast<size_t>(count));
	output_->render(samples_.data() + samples_.size() - 2 * static_cast<size_t>(count), count);
}

bool Sound::Capture::save(std::string_view wav_file) const { return Files::write_whole(wav_file, wav(samples_, rate_, 2)); }
