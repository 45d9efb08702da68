#include "meta/screens/letters/mail_panel.h"

#include <algorithm>
#include <utility>

#include "engine/app/app.h"
#include "engine/task/main_thread.h"
#include "engine/task/waiting.h"
#include "engine/template/templates.h"
#include "engine/text/numbers.h"
#include "meta/windows/pages/linked_page.h"
#include "online/backend/game_client_event.h"
#include "online/player/letters/mail_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "view/texts/time_texts.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/items/bag_item.h"

namespace {

const Guid& IdOf(const MailService::ApiMailResponse& mail) { return mail.MailBox->MailBoxId; }

}  // namespace

void MailPanel::OnAwake() {
    ContentText->AddHyperLinkClickListener(
        *this, [this](const HyperLinkLabel::HyperlinkInfoLabel& link) { OpenLinkedPage(GetScope(), link.linkUrl); });
    Scope& player = PlayerScope(GetScope());
    auto* manager = player.Find<MailManager>();
    if (!manager) return notice->ShowEmpty("list_no_account");
    auto& events = player.Need<GameClientEvent>();
    for (Event<>* news : {&events.OnGetMails, &events.OnReadMail, &events.OnAcceptMailAttachment, &events.OnDeleteMail})
        news->Listen(*this, [this, manager] { Show(manager->MailList()); });
    if (!manager->MailList().empty()) return Show(manager->MailList());
    notice->Await([manager] { return manager->GetMailsFromServer(); });
}

void MailPanel::Show(std::vector<MailService::ApiMailResponse> mails) {
    _mails = std::move(mails);
    _mails.empty() ? notice->ShowEmpty("mail_none") : notice->Hide();
    if (!CurrentMail() && !_mails.empty()) return OnSelectTab(_mails.front().MailBox->MailBoxId);
    RefreshTab();
    UpdateContent();
}

void MailPanel::OnSelectTab(const Guid& mail) {
    _currentMail = mail;
    RefreshTab();
    UpdateContent();
    reader->SetNormalizedPosition({0, 1});
    auto* manager = PlayerScope(GetScope()).Find<MailManager>();
    if (manager && !CurrentMail()->IsRead) manager->ReadMails({_currentMail});
}

void MailPanel::RefreshTab() {
    tabs->SetRows(int(_mails.size()), [this](int index, Object& row) {
        const MailService::ApiMailResponse& mail = _mails[size_t(index)];
        const Guid id = mail.MailBox->MailBoxId;
        row.Get<MailTab>()->Init(mail, id == _currentMail);
        row.Get<MailTab>()->OnClicked.Listen(*this, [this, id] { OnSelectTab(id); });
    });
}

void MailPanel::UpdateContent() {
    const MailService::ApiMailResponse* mail = CurrentMail();
    MailHolder->SetActive(mail);
    if (!mail) return;
    const MailService::ApiMailBoxResponse& box = *mail->MailBox;
    TitleText->SetText(box.Title.value_or(""));
    SenderText->SetKey("发件人：{0}", {box.Sender.value_or("")});
    TimeText->SetText(Miscs::ToDateTimeString(box.SendTime.UnixSeconds()));
    ContentText->SetText(box.Content.value_or(""));

    const bool hasAttachments = HasAttachments(*mail);
    ItemRoot->SetActive(hasAttachments);
    ItemHolder->DestroyChildren();
    ClaimButton->SetInteractable(!mail->IsAccepted, "附件已被领取");
    ClaimText->SetKey(mail->IsAccepted ? "已领取" : "领取附件");
    if (!hasAttachments) return;
    for (const MailService::Attachment& attachment : *box.Attachments) {
        ItemData item = {.ItemCount = int(attachment.Count)};
        if (!TypeParse::TryParse(attachment.Id.value_or(""), item.ItemId)) continue;
        GetScope().Need<Templates>().Instantiate("bag_item_icon", *ItemHolder)->Get<BagItem>()->SetInfo(item);
    }
}

void MailPanel::OnClickClaimReward() {
    const MailService::ApiMailResponse* mail = CurrentMail();
    if (!mail || (_claim && !_claim->Done())) return;
    if (mail->IsAccepted || !HasAttachments(*mail)) return HintView::ShowHint(GetScope(), "附件已被领取");
    _claim = Claim(_currentMail);
}

// Shows the loading window until the attachments have arrived.
Task<> MailPanel::Claim(Guid mail) {
    constexpr float LongestClaim = 10;
    auto& manager = PlayerScope(GetScope()).Need<MailManager>();
    const UILoadingScope loading(GetScope(), LongestClaim);
    const Task<> longest = GetScope().Need<MainThread>().Delay(LongestClaim);
    const Task<GeneralReward> arrival = manager.MailRewards.OnClaimed.Next();  // An earlier claim may bring them.
    const std::vector<Guid> mails = {mail};
    co_await manager.AcceptAttachments(mails);
    const MailService::ApiMailResponse* accepted = CurrentMail();
    if (accepted && accepted->IsAccepted) co_await AnyOf(arrival, longest);
}

void MailPanel::OnClickDeleteMail() {
    const MailService::ApiMailResponse* mail = CurrentMail();
    if (!mail) return;
    if (HasAttachments(*mail) && !mail->IsAccepted)
        return HintView::ShowHint(GetScope(), "有未领取的附件，请领取附件后再删除该邮件");
    GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = GetScope().Need<Localization>().Translate("是否确认删除该邮件？删除后将无法再恢复。"),
         .confirmCall = [&player = PlayerScope(GetScope()), id = _currentMail] {
             player.Need<MailManager>().DeleteMails({id});
         }});
}

void MailPanel::OnClickGiftCode() { GetScope().Need<EUIViewManager>().ShowUIView<EUIBaseView>("gift_code_view"); }

const MailService::ApiMailResponse* MailPanel::CurrentMail() const {
    const auto mail = std::ranges::find(_mails, _currentMail, IdOf);
    return mail == _mails.end() ? nullptr : &*mail;
}
