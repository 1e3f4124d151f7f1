#pragma once

#include "engine/sound/mix.h"

#include <map>

#include <AL/alc.h>

// One device of the sound library with everything that sounds on it. It follows the mix: a voice
// gets a source of its own when it is first seen, and keeps it until it has run out.
class Output {
public:
	// Null when there is no such device.
	static std::unique_ptr<Output> loudspeaker();
	// For `render`: 16-bit stereo at this rate.
	static std::unique_ptr<Output> recorder(int rate);
	~Output();
	Output(const Output&) = delete;

	// `delta`: seconds since the last time.
	void follow(const std::vector<std::shared_ptr<Voice>>& voices, double delta);
	void silence();  // at once, until it follows again
	void set_asleep(bool asleep);
	// Pulled headphones take their device with them: it never sounds again.
	bool lost() const;
	void render(int16_t* samples, int count);

private:
	struct Source {
		unsigned id;
		std::shared_ptr<Voice> voice;
		double factor = -1, pitch = -1;  // as last set
		double quiet_for = 0;            // seconds since it was cut
	};
	struct Buffer {
		unsigned id;
		std::weak_ptr<const Clip> clip;
	};

	ALCdevice* device_;
	ALCcontext* context_ = nullptr;
	std::vector<int> format_;
	std::vector<Source> sources_;
	std::vector<unsigned> idle_;
	std::map<const Clip*, Buffer> buffers_;
	int resampler_ = 0;
	unsigned echo_ = 0, echo_slot_ = 0, dry_filter_ = 0;
	std::optional<Reverb> reverb_;
	bool limited_;

	Output(ALCdevice* device, std::vector<int> format);
	std::vector<int> attributes() const;
	void follow_effects();
	void place_in_room(unsigned source);
	void set_reverb(const Reverb& reverb);
	bool begin(const std::shared_ptr<Voice>& voice);
	bool go_on(Source& source, double delta);
	unsigned buffer_of(const ClipRef& clip);
};
