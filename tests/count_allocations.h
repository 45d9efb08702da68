#pragma once

#include <cstdint>
#include <cstdlib>
#include <new>

// Counts what each thread of a test program takes from the heap. Only one file of a program may include it, and not
// under the sanitizers, which count allocations themselves.

thread_local int64_t allocations = 0;

[[gnu::noinline]] void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }
