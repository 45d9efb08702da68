#pragma once

// True from the moment a match begins to load until its scene has loaded. Meanwhile, no other match can be described or
// begun.
struct MatchTransit {
    bool isUnderWay = false;
};
