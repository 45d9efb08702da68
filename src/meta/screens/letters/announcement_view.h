#pragma once

#include <optional>
#include <vector>

#include "engine/task/task.h"
#include "engine/ui/controls/scroll_rect.h"
#include "meta/screens/letters/announcement_tab.h"
#include "online/services/start_messages.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/lists/list_notice.h"
#include "view/ui/widgets/tabs/docker_button_group.h"
#include "view/ui/widgets/text/hyper_link_label.h"

using Announcements = std::vector<AnnouncementOpenAPIModel>;

// The current announcements, or nullopt if they cannot be fetched.
Task<std::optional<Announcements>> FetchAnnouncements(Scope& app);

class AnnouncementView : public EUIBaseView {
public:
    // Fetches the announcements if none are given.
    static void Show(Scope& scope, std::optional<Announcements> announcements = {});

    Ref<Object> TabHolder, content;
    Ref<ScrollRect> reader;
    Ref<HyperLinkLabel> HyperLinkText;
    Ref<ListNotice> notice;

    void Init(std::optional<Announcements> announcements);

    RECORD_OF_BASE(AnnouncementView, EUIBaseView, TabHolder, content, reader, HyperLinkText, notice)

private:
    void OnAwake() override;
    void OnDockerIndexChanged(int index);
    Task<> Fetch();

    Announcements _announcementList;
    DockerButtonGroup _dockerGroup;
    std::vector<Ref<AnnouncementTab>> _tabUIList;
};
