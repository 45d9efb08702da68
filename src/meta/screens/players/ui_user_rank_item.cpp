#include "meta/screens/players/ui_user_rank_item.h"

#include "engine/base/scope.h"
#include "view/resources/prefab_manager.h"

void UIUserRankItem::SetInfo(int64_t score, const UserInfo& userInfo, int rank, bool win) {
    nameText->SetText(userInfo.Name);
    scoreText->SetText(std::to_string(score));
    userHead->Init(userInfo);
    winTag->SetActive(win);
    SetRankStyle(rank);
}

void UIUserRankItem::SetRankStyle(int rank) const {
    constexpr int Medals = 3;
    rankText->SetText(std::to_string(rank + 1));
    rankText->GetObject().SetActive(rank >= Medals);
    medal->GetObject().SetActive(rank < Medals);
    if (rank < Medals)
        medal->SetSprite(GetScope().Need<PrefabManager>().GetCommonIconSprite("medal_" + std::to_string(rank)));
}
