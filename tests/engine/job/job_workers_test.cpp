/*
 * Runs passes over number ranges with one, two and eight workers and expects the same outcome from
 * each. JobWorkers::Run splits a count into ranges for the job, and ParallelList shows afterwards
 * in what order the results were kept.
 */
#include "engine/job/job_workers.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "engine/job/parallel_list.h"

namespace job_workers_test {

TEST(JobWorkers, DoEachNumberOnce) {
    for (const int workerCount : {1, 2, 8}) {
        JobWorkers workers(workerCount);
        for (const int count : {0, 1, 33, 5000}) {
            std::vector<int> visits(count);
            for (int pass = 0; pass < 50; ++pass) {
                workers.Run(count, [&](int first, int last) {
                    for (int i = first; i < last; ++i) ++visits[i];
                });
            }
            // The increments aren't atomic, so 50 everywhere also needs ranges that don't overlap
            // and a Run that returns only when its pass is done.
            EXPECT_THAT(visits, testing::Each(50)) << workerCount << " workers, " << count;
        }
    }
}

TEST(JobWorkers, LeaveTheSameUndoneWhenJobsFail) {
    std::vector<int> doneByOne;
    for (const int workerCount : {1, 2, 8}) {
        JobWorkers workers(workerCount);
        ParallelList<int> done;
        std::string failure;
        try {
            workers.Run(1000, [&](int first, int last) {
                for (int i = first; i < last; ++i) {
                    // Two ranges fail, and the exception of the lower number must arrive whichever
                    // worker is faster.
                    if (i == 300 || i == 900) throw std::runtime_error(std::to_string(i));
                    done.Append(i);
                }
            });
        } catch (const std::runtime_error& error) {
            failure = error.what();
        }
        EXPECT_EQ(failure, "300");
        // A failure ends only the rest of its own range; the other ranges still run, also those
        // after 300.
        EXPECT_GT(done.Count(), 900);
        // One worker comes first in the loop, so its list is there as the standard for the others.
        if (workerCount == 1) doneByOne.assign(done.begin(), done.end());
        EXPECT_TRUE(std::ranges::equal(done, doneByOne));
        workers.Run(1000, [](int, int) {});  // The exception is not thrown again.
    }
}

TEST(JobWorkers, RunAPassWithinTheJobThatStartsIt) {
    JobWorkers workers(8);
    ParallelList<int> list;
    workers.Run(100, [&](int first, int last) {
        for (int i = first; i < last; ++i) {
            // The inner job appends i once per call, so the total of 200 also shows that an inner
            // pass of 100 is handed over as one range.
            workers.Run(100, [&](int, int) { list.Append(i); });
            list.Append(-i);
        }
    });
    ASSERT_EQ(list.Count(), 200);
    // The pairs stand in the order of a plain loop: 0, 0, 1, -1, 2, -2, so place 4 holds 2 and
    // place 5 holds -2.
    for (int i = 0; i < 200; ++i) ASSERT_EQ(list[i], i % 2 ? -(i / 2) : i / 2);
}

}  // namespace job_workers_test
