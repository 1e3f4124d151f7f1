#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

class Output;

// Where the mix goes: a loudspeaker, a recording, or nowhere. Players don't care and go on from
// where they are when it changes.
namespace Sound {
// The system's usual output. False when there is none: everything runs on, silently, until one comes.
bool open();
void close();
// The app is in the background: nothing is heard, and the phone may rest.
void set_asleep(bool asleep);
// Once a frame after the tree's step, with the real time that passed.
void step(double delta);

// Takes the mix instead of the loudspeaker while it lives: every `step` adds its stretch of
// time, so that a recording fits the simulated frames to the sample.
class Capture {
public:
	explicit Capture(int rate = 48000);
	~Capture();
	Capture(const Capture&) = delete;

	const std::vector<int16_t>& samples() const { return samples_; }  // left and right in turn
	int rate() const { return rate_; }
	void forget() { samples_.clear(); }
	bool save(std::string_view wav_file) const;

private:
	friend void step(double);
	const int rate_;
	std::unique_ptr<Output> output_;
	double owed_ = 0;  // samples of time that are not rendered yet
	std::vector<int16_t> samples_;

	void render(double seconds);
};
}  // namespace Sound
