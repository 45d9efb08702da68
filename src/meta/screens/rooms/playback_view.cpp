#include "meta/screens/rooms/playback_view.h"

#include <fmt/format.h>

#include <utility>

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "engine/screen/screen.h"
#include "engine/text/rich_text.h"
#include "engine/text/strings.h"
#include "meta/roads/kept_run.h"
#include "online/loading/loading_manager.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"
#include "sim/match/match_version.h"
#include "view/texts/value_texts.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

void PlaybackView::OnAwake() {
    Input->onValueChanged.Listen(*this, [this](const std::string& text) { TakePasted(text); });
    ShowRecord();
}

// Moves a long text from the input field to `_pasted`, because the field cannot show a megabyte of text.
void PlaybackView::TakePasted(const std::string& text) {
    constexpr size_t Shown = 100;
    if (text.empty()) return;
    _pasted = text.size() > Shown ? text : "";
    beginning->SetText(_pasted.substr(0, Shown));
    if (!_pasted.empty()) Input->SetText("");
}

void PlaybackView::OnSetPlayBack() {
    try {
        const std::string typed = Input->Text();
        const std::string text(Miscs::Trim(typed.empty() ? _pasted : typed));
        if (!CanPlay(MatchRecord::RulesOf(text))) return;
        MatchRecord record = MatchRecord::FromText(text);
        if (!GetScope().Need<Configurator>().Get<MapConfig>().At(record.setup.mapId))
            throw std::runtime_error("its map is unknown");
        if (!record.setup.FindPlayer(record.setup.localPlayerId)) throw std::runtime_error("its player does not play");
        LocalServer server(record);
        Match(GetScope().Need<App>(), record.setup, server, record.save);  // Throws if the saved town is damaged.
        GetScope().Need<LoadingManager>().SetPlayBack(std::move(record));
        ShowRecord();
    } catch (const std::exception& error) {
        LogWarning("No record of a match: {}", error.what());
        HintView::ShowHint(GetScope(), "输入不合法");
    }
}

void PlaybackView::OnPlayBack() {
    auto& loading = GetScope().Need<LoadingManager>();
    const MatchRecord* record = loading.PlayBackRoomInfo();
    if (!record) return HintView::ShowHint(GetScope(), "请先设置数据再开始");
    if (CanPlay(record->rules)) loading.StartPlayBack();
}

// Whether the match had the current rules. If not, shows a hint, because the replay would differ from the match.
bool PlaybackView::CanPlay(const std::string& rules) const {
    const bool canPlay = rules == MatchRules(GetScope().Need<Configurator>());
    if (!canPlay) HintView::ShowHint(GetScope(), "playback_other_version");
    return canPlay;
}

void PlaybackView::OnClear() {
    GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = GetScope().Need<Localization>().GetLocalizedStr("playback_clear_ask"),
         .confirmCall = [self = Ref(*this)] {
             if (self) self->Forget();
         }});
}

void PlaybackView::OnCopy() {
    const MatchRecord* record = GetScope().Need<LoadingManager>().PlayBackRoomInfo();
    if (!record) return;
    GetScope().Need<Screen>().SetClipboard(record->ToText());
    HintView::ShowHint(GetScope(), "playback_copied");
}

void PlaybackView::Forget() {
    GetScope().Need<LoadingManager>().ClearPlayBack();
    ShowRecord();
}

void PlaybackView::ShowRecord() {
    const MatchRecord* record = GetScope().Need<LoadingManager>().PlayBackRoomInfo();
    for (const Ref<Object>& button : {clear, copy}) button->SetActive(record);
    record ? recordText->SetText(Describe(*record)) : recordText->SetKey("playback_none");
}

// Describes a record as "Woodland · 12:05 · Ann, Tom".
std::string PlaybackView::Describe(const MatchRecord& record) const {
    const auto& tables = GetScope().Need<Configurator>();
    const int environment = tables.Get<MapConfig>().At(record.setup.mapId)->environment;
    const std::string map = fmt::format("map_name_{}", GetEnvironmentKeyById(tables, environment));
    const auto& texts = GetScope().Need<Localization>();
    std::string text = texts.GetLocalizedStr(map);
    if (const auto begun = record.save.IsNew() ? std::nullopt : ReadSummary(record.save))
        text += " · " + texts.GetLocalizedStr("playback_from_day", {std::to_string(DayOf(*begun))});
    if (record.seconds >= 0) text += fmt::format(" · {}:{:02}", record.seconds / 60, record.seconds % 60);
    const char* separator = " · ";
    for (const LocalPlayerInfo& player : record.setup.players) {
        if (player.Name.empty()) continue;
        text += std::exchange(separator, ", ") + Miscs::EscapeMarkup(Miscs::LimitUserNameLength(player.Name).text);
    }
    return text;
}
