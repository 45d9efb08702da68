#pragma once

#include <sys/resource.h>

#include <csignal>

// While it exists, this process cannot write to files, as if the disk were full.
class FullDisk {
public:
    FullDisk() {
        getrlimit(RLIMIT_FSIZE, &_usual);
        const rlimit full{0, _usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &_usual);
        signal(SIGXFSZ, _previous);
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    void (*const _previous)(int) = signal(SIGXFSZ, SIG_IGN);
    rlimit _usual{};
};
