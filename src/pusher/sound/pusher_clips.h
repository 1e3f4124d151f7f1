#pragma once

#include "engine/sound/clip.h"

#include <atomic>
#include <map>
#include <string>

// The coin pusher's sounds as they are synthesized. On any thread.
namespace PusherClips {
using Set = std::map<std::string, ClipRef, std::less<>>;
// Empty when it was told to stop on the way.
Set make(const std::atomic<bool>& stop);
}  // namespace PusherClips
