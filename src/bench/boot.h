#pragma once

#include <optional>
#include <string>

// Some settings count only from the app's start on. A bench that wants them writes them to a file that is read there
// over the build's own, and ends the app; whoever runs the bench starts it again. They last for one bench.
namespace BenchBoot {
// Nothing when the app runs as this text of presets ("physthread", "pace0+nopace") wants it; else what has been said
// why not, and the exit status to end with.
std::optional<int> ends(const std::string& boot);
void forget();
std::string settings();  // in effect: "pacing_mode:none,frame_pacing:true ..."
}  // namespace BenchBoot
