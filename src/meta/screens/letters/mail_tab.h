#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/accounts/clients/mail_messages.h"
#include "view/ui/widgets/basic/clock_label.h"

// A mail in the list, with a mark while something in it can be taken.
class MailTab : public Component {
public:
    Ref<Label> TitleText, SenderText;
    Ref<ClockLabel> TimeText;
    Ref<Button> ButtonClick;
    Ref<Image> ReadIcon, UnreadIcon, RedPointIcon;
    Ref<Object> chosen;

    Event<> OnClicked;

    void Init(const MailService::ApiMailResponse& mail, bool isChosen);

    RECORD(MailTab, TitleText, SenderText, TimeText, ButtonClick, ReadIcon, UnreadIcon, RedPointIcon, chosen)

private:
    void Created() override;
};
