#pragma once

// True from the request for a match until the loading scene opens. No other match can begin meanwhile.
struct MatchTransit {
    bool isUnderWay = false;
};
