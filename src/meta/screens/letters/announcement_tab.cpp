#include "meta/screens/letters/announcement_tab.h"

#include "engine/base/scope.h"
#include "engine/files/preferences.h"
#include "online/services/start_messages.h"

namespace {

std::string ReadKey(const AnnouncementOpenAPIModel& announcement) {
    return "ReadAnnouncement_" + announcement.Id.ToString();
}

}  // namespace

bool AnnouncementTab::IsRead(Scope& scope, const AnnouncementOpenAPIModel& announcement) {
    return scope.Need<Preferences>().GetInt(ReadKey(announcement)) > 0;
}

void AnnouncementTab::Init(const AnnouncementOpenAPIModel& announcement) {
    _readKey = ReadKey(announcement);
    TitleText->SetText(announcement.Title);
    UpdateReadState();
}

void AnnouncementTab::MarkRead() {
    GetScope().Need<Preferences>().SetInt(_readKey, 1);
    UpdateReadState();
}

void AnnouncementTab::UpdateReadState() {
    const bool isRead = GetScope().Need<Preferences>().GetInt(_readKey) > 0;
    ReadImage->GetObject().SetActive(isRead);
    UnreadImage->GetObject().SetActive(!isRead);
}
