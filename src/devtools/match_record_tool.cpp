/*
 * Puts the text of the hosted match's record on the clipboard and in the log, then shows a hint on
 * the screen.
 */
#include "devtools/match_record_tool.h"

#include "engine/base/log.h"
#include "engine/screen/screen.h"
#include "sim/match/match_record.h"
#include "view/scenes/match_runner.h"
#include "view/ui/widgets/hints/hint_view.h"

void MatchRecordTool::Copy() {
    const std::string record = GetScope().Need<HostedMatch>().match.Record().ToText();
    GetScope().Need<Screen>().SetClipboard(record);
    LogInfo("{}", record);
    HintView::ShowHint(GetScope(), "已复制到剪贴板");
}
