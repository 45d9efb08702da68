#include "meta/screens/letters/mail_tab.h"

#include <algorithm>
#include <limits>

#include "engine/base/scope.h"
#include "online/backend/server_time_manager.h"
#include "online/player/letters/mail_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "view/texts/time_texts.h"

void MailTab::Created() {
    ButtonClick->onClick.Listen(*this, [this] { OnClicked.Raise(); });
}

void MailTab::Init(const MailService::ApiMailResponse& mail, bool isChosen) {
    TitleText->SetText(mail.MailBox->Title.value_or(""));
    SenderText->SetText(mail.MailBox->Sender.value_or(""));
    TimeText->Follow([this, end = mail.MailBox->ExpiredAt.UnixSeconds()] {
        const int64_t left = end - PlayerScope(GetScope()).Need<ServerTimeManager>().GetCurrentTimeStamp();
        // The seconds until a date in a hundred years do not fit an int.
        constexpr int64_t Longest = std::numeric_limits<int>::max();
        return Miscs::FromSecondToTimeStringFormatSimple(GetScope().Need<Localization>(),
                                                         int(std::clamp<int64_t>(left, 0, Longest)));
    });
    for (const Ref<Label>& text : {TitleText, SenderText, TimeText->GetObject().Get<Label>()})
        text->SetThemeColor(mail.IsRead ? "ink_soft" : "ink");
    ReadIcon->GetObject().SetActive(mail.IsRead);
    UnreadIcon->GetObject().SetActive(!mail.IsRead);
    RedPointIcon->GetObject().SetActive(!mail.IsAccepted && HasAttachments(mail));
    chosen->SetActive(isChosen);
    ButtonClick->chosen = isChosen;
    ButtonClick->interactable = !isChosen;
}
