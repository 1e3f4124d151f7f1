#pragma once

#include "engine/base/workers.h"

#include <atomic>
#include <vector>

// Calls work(0) to work(count - 1) on all processors, in no fixed order, and waits for all.
inline void in_parallel(int count, const std::function<void(int)>& work) {
	std::atomic<int> next = 0;
	std::vector<Workers::Task> tasks;
	for (int i = 0; i < Workers::threads(); ++i)
		tasks.push_back(Workers::start("painting", [&] {
			for (int at = next++; at < count; at = next++) work(at);
		}));
	for (const Workers::Task& task : tasks) task.wait();
}
