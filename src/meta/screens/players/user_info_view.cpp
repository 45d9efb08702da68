#include "meta/screens/players/user_info_view.h"

#include <fmt/format.h>

#include <algorithm>

#include "meta/screens/players/change_views.h"
#include "meta/screens/players/tab_user_history.h"
#include "online/backend/game_client_event.h"
#include "online/player/match_player.h"
#include "online/player/players/player_profile.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"

namespace {

enum ProfileTab { InfoTab, HistoryTab };

// `place` counts from 0, but is shown from 1. Negative for a player without a place.
void ShowPlace(Label& label, int place) {
    place < 0 ? label.SetKey("暂未上榜") : label.SetText(std::to_string(place + 1));
}

}  // namespace

void UserInfoView::OnAwake() {
    for (const Ref<Object>& tab : TagBtnContainer->Children()) _tagGroup.RegisterHandle(*tab->Get<Button>());
    _tagGroup.OnDockerIndexChanged.Listen(*this, [this](int index) { OnTagChange(index); });
    BtnChangeName->onClick.Listen(*this, [this] { ChangeNameView::Show(GetScope()); });
    BtnChangeSignature->onClick.Listen(*this, [this] { ChangeSignatureView::Show(GetScope()); });
    BtnChangeIcon->onClick.Listen(*this, [this] { ChangeIconView::Show(GetScope()); });
}

void UserInfoView::Show(UserInfoOverall userInfo, bool isSelf) {
    _userInfoOverall = std::move(userInfo);
    for (const Ref<Button>& button : {BtnChangeName, BtnChangeSignature, BtnChangeIcon, replay})
        button->GetObject().SetActive(isSelf);
    _tagGroup.SetCurrentSelectIndex(InfoTab);
    if (!isSelf) return;
    Scope& player = PlayerScope(GetScope());
    player.Need<GameClientEvent>().OnUserInfoChanged.Listen(*this, [this, &player] {
        _userInfoOverall.UserInfo = player.Need<PlayerProfile>().User();
        UpdateUserInfo();
    });
}

void UserInfoView::OnTagChange(int index) {
    UserInfoRoot->SetActive(index == InfoTab);
    HistoryRoot->SetActive(index == HistoryTab);
    index == InfoTab ? UpdateUserInfo() : UpdateHistory();
}

void UserInfoView::UpdateUserInfo() const {
    const UserInfo user = _userInfoOverall.UserInfo.value_or(UserInfo());
    auto& icons = GetScope().Need<PrefabManager>();
    const auto& texts = GetScope().Need<Localization>();
    TextName->SetText(user.Name);
    TextSignature->SetText(texts.Translate(user.Signature.value_or("")));  // A new player's signature is a text key.
    Icon->SetSprite(icons.GetPlayerHeadIconSprite(user.IconIndex));
    UpdateLevel();

    const int division = _userInfoOverall.DivisionRank < 0 ? 0 : _userInfoOverall.CurrentDivision;
    DivisionImage->SetSprite(icons.GetDivisionIconSprite(division - 1));
    division > 0 ? DivisionName->SetText(texts.GetDivisionNameByDivision(division)) : DivisionName->SetKey("未知");
    ShowPlace(*DivisionRankText, _userInfoOverall.DivisionRank);
    ShowPlace(*WorldRankText, _userInfoOverall.WorldRank);
    ShowPlace(*EndlessRankText, _userInfoOverall.EndlessRank);
}

void UserInfoView::UpdateLevel() const {
    const int level = _userInfoOverall.Level, score = _userInfoOverall.LevelScore;
    const auto* next = GetScope().Need<Configurator>().Get<UserLevelConfig>().At(level + 1);
    TextLevel->SetKey("level_label", {std::to_string(level + 1)});
    ExpBar->SetProgress(next ? float(score) / float(std::max(next->level_score, 1)) : 1);
    ExpText->SetText(fmt::format("{}/{}", score, next ? std::to_string(next->level_score) : "max"));
}

void UserInfoView::UpdateHistory() {
    const auto& user = _userInfoOverall.UserInfo;
    _histories = user && user->Histories ? *user->Histories : std::vector<UserHistory>();
    std::ranges::stable_sort(_histories, std::greater(), &UserHistory::Timestamp);
    _histories.empty() ? notice->ShowEmpty("history_empty") : notice->Hide();
    HistoryContainer->SetRows(int(_histories.size()), [this](int index, Object& row) {
        row.Get<TabUserHistory>()->Init(_histories[size_t(index)]);
    });
}
