#ifndef __SANITIZE_ADDRESS__  // The sanitizer counts allocations itself.

#include <gtest/gtest.h>

#include <cstdlib>
#include <new>

#include "view/test_game.h"

namespace {
thread_local int64_t allocations = 0;
}

void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

TEST(MatchScene, AnIdleFrameAllocatesNothing) {
    TestMatchScene game;
    game.Frames(300);
    const int64_t before = allocations;
    game.Frames(100);
    EXPECT_EQ(allocations - before, 0);
}

}  // namespace

#endif
