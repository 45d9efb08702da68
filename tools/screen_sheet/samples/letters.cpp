#include "meta/screens/letters/announcement_view.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

AnnouncementOpenAPIModel AnnouncementOf(uint8_t number, std::string title, const std::string& text) {
    return {.Id = {{number}}, .Title = std::move(title), .Payload = R"({"meshPro":")" + text + "\"}"};
}

void ShowAnnouncements(Object& view) {
    std::string many;
    for (int line = 1; line <= 30; ++line) many += "The walls of the old town were raised again, stone by stone.\\n";
    view.Get<AnnouncementView>()->Init(Announcements{
        AnnouncementOf(1, "The gates are open",
                       "Build by day, hold the walls when the waves come, and bring home what you have won.\\n\\n<a "
                       "href=https://example.org>Read more</a> about what is new, or look into your mail: a gift "
                       "waits there.\\n\\n" +
                           many),
        AnnouncementOf(2, "与朋友一起玩", ""),
        AnnouncementOf(3, "A title that goes on and on, as those who write it never had to read it", "")});
}

}  // namespace

SampleList LettersSamples() {
    return {
        {"announcement_view", ShowAnnouncements},
        {"announcement_view:empty", [](Object& view) { view.Get<AnnouncementView>()->Init(Announcements()); }},
        {"announcement_view:failed", [](Object& view) { view.Get<AnnouncementView>()->Init({}); }},
        {"announcement_view:waiting", [](Object& view) { view.Get<AnnouncementView>()->notice->ShowWaiting(); }},
    };
}
