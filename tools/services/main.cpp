/*
 * Runs the service from a command line: reads the arguments, starts a ServiceStandIn, and passes
 * on first the commands from the arguments and then those from its input, printing each answer.
 * The service lives as long as main does, so returning ends it.
 */
#include "tools/services/faults.h"
#include "tools/services/service_stand_in.h"

#include <charconv>
#include <filesystem>
#include <iostream>

#include <unistd.h>

static const char* const USAGE = R"(tools/service [--port N] [--file FILE] [COMMAND...]

The companion service, the public boards and the release feed for apps on this computer. It serves until
"quit" or Ctrl+C, prints every call, and remembers what it knows in FILE (service.json in the build folder).

It is told things by lines on its input, by arguments ('fault late 3 on runs'), or from elsewhere:
    curl -d 'confirm Ada' http://127.0.0.1:8740/control
Paths and fields of everything it serves stand in tools/services/service_stand_in.h.

)";

// -1: that is none.
static int port_in(const std::string& word) {
	uint16_t port = 0;
	const char* const end = word.data() + word.size();
	// The whole word has to be a number that fits 16 bits: "80x" stops before the end and "70000"
	// is out of range, and both give -1.
	const auto [at, error] = std::from_chars(word.data(), end, port);
	return error == std::errc() && at == end ? port : -1;
}

int main(int count, char** arguments) {
	int port = 8740;
	std::string file;
	std::vector<std::string> commands;
	for (int i = 1; i < count; ++i) {
		std::string word = arguments[i];
		bool more = i + 1 < count;
		if (word == "--help") return std::cout << USAGE << ServiceStandIn::HELP << Faults::HELP, 0;
		// An option that comes last has no value, so more is false and it falls through to the
		// complaint about unknown words.
		if (word == "--port" && more) {
			port = port_in(arguments[++i]);
			if (port < 0) return std::cerr << "tools/service: there is no port " << arguments[i] << "\n", 2;
		} else if (word == "--file" && more) file = std::filesystem::absolute(arguments[++i]);
		else if (word.starts_with("--")) return std::cerr << "tools/service: what is " << word << "? --help tells\n", 2;
		else commands.push_back(word);
	}

	ServiceStandIn service(file);
	// Set before start, so that the first call is printed too.
	service.watch([](const std::string& call, int status) { std::cout << call << " " << status << std::endl; });
	if (!service.start(port)) return std::cerr << "tools/service: port " << port << " is taken, or " << file << " can't be read\n", 1;
	std::cout << service.url() << std::endl;
	for (const std::string& command : commands) std::cout << service.tell(command) << std::endl;
	for (std::string line; std::getline(std::cin, line);) {
		if (line == "quit") return 0;
		if (!line.empty()) std::cout << service.tell(line) << std::endl;
	}
	// The input has ended without "quit". Returning would destroy the service, so the main thread
	// sleeps until a signal ends the process.
	pause();  // started without anybody at the keyboard
}
