#include "meta/screens/letters/announcement_tab.h"

#include "engine/base/scope.h"
#include "engine/files/preferences.h"
#include "online/services/start_messages.h"

void AnnouncementTab::Init(const AnnouncementOpenAPIModel& announcement) {
    _readKey = "ReadAnnouncement_" + announcement.Id.ToString();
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
