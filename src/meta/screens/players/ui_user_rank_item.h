#pragma once

#include "engine/ui/text/label.h"
#include "view/ui/widgets/players/user_head.h"

class UIUserRankItem : public Component {
public:
    Ref<UserHead> userHead;
    Ref<Label> nameText, scoreText, rankText;
    Ref<Image> medal;
    Ref<Object> winTag, currentUser;

    // `rank` counts from 0.
    void SetInfo(int64_t score, const UserInfo& userInfo, int rank, bool win);
    void SetCurrentUser(bool isCurrentUser) const { currentUser->SetActive(isCurrentUser); }

    RECORD(UIUserRankItem, userHead, nameText, scoreText, rankText, medal, winTag, currentUser)

private:
    void SetRankStyle(int rank) const;
};
