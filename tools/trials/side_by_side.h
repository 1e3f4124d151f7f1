#pragma once

#include <functional>
#include <vector>

#include <sys/wait.h>
#include <unistd.h>

// Plays a row of games on all processors, each in a process of its own, and gives their results in
// order. Results are plain values.
template <class Result>
std::vector<Result> side_by_side(int games, const std::function<Result(int)>& play) {
	struct Line {
		int game;
		Result result;
	};
	int ends[2];
	if (pipe(ends) != 0) return {};
	const int workers = static_cast<int>(sysconf(_SC_NPROCESSORS_ONLN));
	for (int worker = 0; worker < workers; ++worker) {
		if (fork() != 0) continue;
		for (int game = worker; game < games; game += workers) {
			Line line{game, play(game)};
			if (write(ends[1], &line, sizeof line) != sizeof line) _exit(1);
		}
		_exit(0);
	}
	close(ends[1]);
	std::vector<Result> results(games);
	for (Line line; read(ends[0], &line, sizeof line) == sizeof line;) results[line.game] = line.result;
	close(ends[0]);
	while (wait(nullptr) > 0) {}
	return results;
}
