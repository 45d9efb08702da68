#pragma once

#include <optional>
#include <vector>

#include "engine/task/task.h"
#include "engine/ui/controls/recycling_list.h"
#include "meta/screens/letters/mail_tab.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/lists/list_notice.h"
#include "view/ui/widgets/text/hyper_link_label.h"

// The player's mails. Accepted attachments arrive a little later, and the menu then presents them.
class MailPanel : public EUIBasePanel {
public:
    Ref<RecyclingList> tabs;
    Ref<Label> TitleText, SenderText, TimeText, ClaimText;
    Ref<ScrollRect> reader;
    Ref<HyperLinkLabel> ContentText;
    Ref<Object> MailHolder, ItemRoot, ItemHolder;
    Ref<Button> ClaimButton;
    Ref<ListNotice> notice;

    void Show(std::vector<MailService::ApiMailResponse> mails);

    void OnClickClaimReward();
    void OnClickDeleteMail();
    void OnClickGiftCode();

    RECORD_OF_BASE(MailPanel, EUIBasePanel, tabs, TitleText, SenderText, TimeText, ClaimText, reader, ContentText,
                   MailHolder, ItemRoot, ItemHolder, ClaimButton, notice)
    HANDLERS(MailPanel, OnClickClaimReward, OnClickDeleteMail, OnClickGiftCode)

private:
    void OnAwake() override;
    void OnSelectTab(const Guid& mail);
    void RefreshTab();
    void UpdateContent();
    Task<> Claim(Guid mail);

    const MailService::ApiMailResponse* CurrentMail() const;

    std::vector<MailService::ApiMailResponse> _mails;
    Guid _currentMail;
    std::optional<Task<>> _claim;
};
