#pragma once

// A way into a match has begun, and its scene has not loaded yet. Meanwhile all that describes or begins another match
// is ignored. Whoever changes scenes says so: app.Need<MatchTransit>().
struct MatchTransit {
    bool isUnderWay = false;
};
