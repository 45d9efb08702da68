#pragma once

#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/backend/profile_messages.h"

struct HistoryDynamicInfo;

// A game that a player has played. A tap tells what its symbols mean.
class TabUserHistory : public Component {
public:
    Ref<Label> TextDate, TextTime, TextMap, TextWin, TextStatistic, TextResource, TextScore;
    Ref<Image> ImgLine;
    Ref<Object> SoldierContainer, BuffHolder;
    Ref<ScrollRect> buffs;                          // Scrolls BuffHolder.
    std::string ColorWin, ColorLoss, ColorEndless;  // Names of the theme's colours.

    void Init(const UserHistory& history);

    RECORD(TabUserHistory, TextDate, TextTime, TextMap, TextWin, TextStatistic, TextResource, TextScore, ImgLine,
           SoldierContainer, BuffHolder, buffs, ColorWin, ColorLoss, ColorEndless)

private:
    void Created() override;
    void ShowMap(const UserHistory& history) const;
    void ShowResult(std::string_view words, std::string_view color) const;
    void ShowBuffs(const UserHistory& history) const;
    void ShowUnits(const HistoryDynamicInfo& info) const;
    void ShowGains(const UserHistory& history, const HistoryDynamicInfo& info) const;
    std::string Explain(const UserHistory& history, const HistoryDynamicInfo& info) const;

    std::string _meaning;  // The text that a tap shows. It explains the symbols.
};
