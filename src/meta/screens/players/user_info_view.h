#pragma once

#include "engine/ui/controls/recycling_list.h"
#include "online/backend/profile_messages.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/lists/list_notice.h"
#include "view/ui/widgets/tabs/docker_button_group.h"

// A player's profile and his last games. The signed-in player can change his own profile.
class UserInfoView : public EUIBaseView {
public:
    Ref<Object> TagBtnContainer, UserInfoRoot, HistoryRoot;
    Ref<Image> Icon, DivisionImage;
    Ref<Label> TextName, TextSignature, TextLevel, ExpText;
    Ref<Label> DivisionName, DivisionRankText, WorldRankText, EndlessRankText;
    Ref<ProgressBar> ExpBar;
    Ref<RecyclingList> HistoryContainer;
    Ref<ListNotice> notice;
    Ref<Button> BtnChangeName, BtnChangeSignature, BtnChangeIcon;
    Ref<Button> replay;  // Opens the window that can replay the last match.

    void Show(UserInfoOverall userInfo, bool isSelf);

    RECORD_OF_BASE(UserInfoView, EUIBaseView, TagBtnContainer, UserInfoRoot, HistoryRoot, Icon, DivisionImage, TextName,
                   TextSignature, TextLevel, ExpText, DivisionName, DivisionRankText, WorldRankText, EndlessRankText,
                   ExpBar, HistoryContainer, notice, BtnChangeName, BtnChangeSignature, BtnChangeIcon, replay)

private:
    void OnAwake() override;
    void OnTagChange(int index);
    void UpdateUserInfo() const;
    void UpdateLevel() const;
    void UpdateHistory();

    UserInfoOverall _userInfoOverall;
    std::vector<UserHistory> _histories;  // The newest first.
    DockerButtonGroup _tagGroup;
};
