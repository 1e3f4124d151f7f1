#pragma once

#include <csignal>

#include <sys/resource.h>

// While it lives, no file of this process grows beyond so many bytes: writing on fails, as on a full disk.
class SmallDisk {
public:
	explicit SmallDisk(rlim_t bytes) {
		getrlimit(RLIMIT_FSIZE, &before_);
		rlimit small = before_;
		small.rlim_cur = bytes;
		setrlimit(RLIMIT_FSIZE, &small);
		told_ = std::signal(SIGXFSZ, SIG_IGN);
	}
	~SmallDisk() {
		setrlimit(RLIMIT_FSIZE, &before_);
		std::signal(SIGXFSZ, told_);
	}
	SmallDisk(const SmallDisk&) = delete;

private:
	rlimit before_;
	void (*told_)(int);
};
