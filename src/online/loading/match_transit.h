#pragma once

// True from the request for a match until the loading scene opens. Meanwhile, no other match can be described or begun.
struct MatchTransit {
    bool isUnderWay = false;
};
