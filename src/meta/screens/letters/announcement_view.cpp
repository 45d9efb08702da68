#include "meta/screens/letters/announcement_view.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/template/templates.h"
#include "meta/windows/pages/linked_page.h"
#include "online/backend/client_version_client.h"
#include "online/backend/server_utils.h"
#include "online/services/service_core.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace {

struct AnnouncementText {
    std::string meshPro;  // Text with markup.
    RECORD(AnnouncementText, meshPro)
};

std::string GetAnnouncementText(const AnnouncementOpenAPIModel& announcement) {
    AnnouncementText text;
    try {
        ReadJson(announcement.Payload, text, PlainJson);
    } catch (const JsonError& error) {
        LogWarning("The announcement {} has no text: {}", announcement.Id.ToString(), error.what());
    }
    return text.meshPro;
}

}  // namespace

Task<std::optional<Announcements>> FetchAnnouncements(Scope& app) {
    if (!app.Find<ClientVersionClient>()) co_return std::nullopt;
    const auto [isServerTime, now] = co_await app.Need<ServerUtils>().GetCurrentTimeStamp();
    if (!isServerTime) co_return std::nullopt;
    const auto time = DateTimeOffset::FromUnixSeconds(now);
    auto fetched = co_await app.Need<PandrelServiceCore>().FetchAnnouncements(time);
    if (!fetched.IsOk()) co_return std::nullopt;
    co_return std::move(fetched.Data());
}

void AnnouncementView::Show(Scope& scope, std::optional<Announcements> announcements) {
    scope.Need<EUIViewManager>().Show<AnnouncementView>("announcement_view", std::move(announcements));
}

void AnnouncementView::OnAwake() {
    HyperLinkText->AddHyperLinkClickListener(
        *this, [this](const HyperLinkLabel::HyperlinkInfoLabel& link) { OpenLinkedPage(GetScope(), link.linkUrl); });
    _dockerGroup.OnDockerIndexChanged.Listen(*this, [this](int index) { OnDockerIndexChanged(index); });
}

void AnnouncementView::Init(std::optional<Announcements> announcements) {
    if (!announcements) return void(Fetch());
    if (announcements->empty()) return notice->ShowEmpty("announcement_none");
    notice->Hide();
    content->SetActive(true);
    _announcementList = std::move(*announcements);
    for (const AnnouncementOpenAPIModel& announcement : _announcementList) {
        Object& tab = *GetScope().Need<Templates>().Instantiate("announcement_tab", *TabHolder);
        _tabUIList.push_back(tab.Get<AnnouncementTab>());
        _tabUIList.back()->Init(announcement);
        _dockerGroup.RegisterHandle(*tab.Get<Button>());
    }
    _dockerGroup.SetCurrentSelectIndex(0);
}

Task<> AnnouncementView::Fetch() {
    notice->ShowWaiting();
    auto fetched = co_await FetchAnnouncements(GetScope());
    fetched ? Init(std::move(fetched)) : notice->ShowFailure([this] { Fetch(); });
}

void AnnouncementView::OnDockerIndexChanged(int index) {
    HyperLinkText->SetText(GetAnnouncementText(_announcementList[size_t(index)]));
    reader->SetNormalizedPosition({0, 1});
    _tabUIList[size_t(index)]->MarkRead();
}
