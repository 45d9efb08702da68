#pragma once

// True from the start of a way into a match until its scene has loaded. Meanwhile nothing can describe or begin another
// match. The code that changes scenes sets it: app.Need<MatchTransit>().
struct MatchTransit {
    bool isUnderWay = false;
};
