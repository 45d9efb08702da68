#pragma once

#include "engine/base/owner.h"
#include "engine/time/date_time.h"

class Scope;

// The device's clock, corrected by the server's once Start has reached it. It asks again every half hour, and whenever
// the device's clock has jumped.
class TimeFixer : public Owner {
public:
    explicit TimeFixer(Scope& app);

    DateTimeOffset Time() const;  // With the device's zone.

    // A server on another machine has told the time. The embedded one shares the device's clock and proves nothing.
    bool IsProven() const;

    void Start();

private:
    Scope& _app;
};
