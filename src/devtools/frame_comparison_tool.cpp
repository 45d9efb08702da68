/*
 * Passes the tool's request on to the FrameComparison of the hosted match.
 */
#include "devtools/frame_comparison_tool.h"

#include "sim/match/room/frame_comparison.h"
#include "view/scenes/match_runner.h"

void FrameComparisonTool::Compare() {
    GetScope().Need<HostedMatch>().match.Need<FrameComparison>().InputDebugTestFrameSync();
}
