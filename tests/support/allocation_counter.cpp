#include "support/allocation_counter.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <new>

namespace {

thread_local int64_t allocationsOfThread = 0;

}  // namespace

AllocationCounter::AllocationCounter() : _before(allocationsOfThread) {
#ifdef SANITIZED
    [] { GTEST_SKIP() << "allocations are not counted under the sanitizers"; }();
#endif
}

int64_t AllocationCounter::Count() const { return allocationsOfThread - _before; }

#ifndef SANITIZED

// The standard library's other forms of `new`, for arrays and without exceptions, call these two.
[[gnu::noinline]] void* operator new(size_t size) {
    ++allocationsOfThread;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}

[[gnu::noinline]] void* operator new(size_t size, std::align_val_t alignment) {
    ++allocationsOfThread;
    void* memory;
    if (posix_memalign(&memory, std::max(size_t(alignment), sizeof(void*)), size) == 0) return memory;
    throw std::bad_alloc();
}

[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::align_val_t) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t, std::align_val_t) noexcept { std::free(memory); }

#endif
