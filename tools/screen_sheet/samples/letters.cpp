/*
 * Fills the announcement and mail pages with letters of very different lengths, and shows their
 * empty, failed and waiting states. AnnouncementOf and MailOf build single letters from a number,
 * a title and a text. The number becomes the letter's id, so it should differ within one page, and
 * for mail it also sets the days until expiry.
 */
#include <fmt/format.h>

#include "meta/screens/letters/announcement_view.h"
#include "meta/screens/letters/mail_panel.h"
#include "online/backend/server_time_manager.h"
#include "online/player/match_player.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

// The text is pasted into a JSON string as it stands, so it must already be escaped. A line break
// is therefore written as \\n in the source, which leaves \n for the JSON reader, and a bare
// double quote would end the string early.
AnnouncementOpenAPIModel AnnouncementOf(uint8_t number, std::string title, const std::string& text) {
    return {.Id = {{number}}, .Title = std::move(title), .Payload = R"({"meshPro":")" + text + "\"}"};
}

void ShowAnnouncements(Object& view) {
    std::string many;
    // Thirty repeated lines make the first announcement long enough to need scrolling.
    for (int line = 1; line <= 30; ++line) many += "The walls of the old town were raised again, stone by stone.\\n";
    // The first has a link and a long body; the others have empty bodies, one with a Chinese title
    // and one with an overlong title.
    view.Get<AnnouncementView>()->Init(Announcements{
        AnnouncementOf(1, "The gates are open",
                       "Build by day, hold the walls when the waves come, and bring home what you have won.\\n\\n<a "
                       "href=https://example.org>Read more</a> about what is new, or look into your mail: a gift "
                       "waits there.\\n\\n" +
                           many),
        AnnouncementOf(2, "与朋友一起玩", ""),
        AnnouncementOf(3, "A title that goes on and on, as those who write it never had to read it", "")});
}

using Mail = MailService::ApiMailResponse;

// The mail expires after `number` days.
Mail MailOf(const Object& page, uint8_t number, std::string title, std::string content,
            std::vector<MailService::Attachment> items) {
    // Uses the server's clock from the player's scope, so sending and expiry are both reckoned
    // from the same moment that the server time gives.
    const auto now =
        DateTimeOffset::FromUnixSeconds(PlayerScope(page.GetScope()).Need<ServerTimeManager>().GetCurrentTimeStamp());
    return {.MailBox = MailService::ApiMailBoxResponse{.MailBoxId = {{number}},
                                                       .Title = std::move(title),
                                                       .Content = std::move(content),
                                                       .Sender = "The town council",
                                                       .SendTime = now,
                                                       .Attachments = std::move(items),
                                                       .ExpiredAt = now + std::chrono::days(number)}};
}

void ShowMails(Object& page) {
    // The three differ in attachments: three items, one item and none. These texts aren't JSON, so
    // they use plain line breaks.
    std::vector<Mail> mails = {
        MailOf(page, 1, "Welcome to the valley",
               "The first walls are the hardest. The town has passed a hat around, and here is what came of it.\n\n"
               "There is more to read <a href=https://example.org>on our page</a>.",
               {{"0", 20}, {"1", 500}, {"15", 1}}),
        MailOf(page, 2, "A title that goes on and on, as those who write it never had to read it", "Short.",
               {{"0", 5}}),
        MailOf(page, 3, "与朋友一起玩", "", {}),
    };
    // Marks the mail without text or attachments as read, so the list shows both read and unread
    // entries.
    mails[2].IsRead = true;
    page.Get<MailPanel>()->Show(mails);
}

void ShowManyMails(Object& page) {
    std::string many;
    for (int line = 1; line <= 30; ++line) many += "The walls of the old town were raised again, stone by stone.\n";
    std::vector<Mail> mails = {MailOf(page, 30, "The long story of a short wall", many, {{"0", 20}})};
    // Read and accepted together, so this mail shows attachments that were already taken.
    mails[0].IsRead = mails[0].IsAccepted = true;
    // Counts from 29 down to 1, which with the first mail makes 30. The ids stay distinct, and the
    // loop stops at zero before the unsigned number could wrap round.
    for (uint8_t number = 29; number > 0; --number)
        mails.push_back(MailOf(page, number, fmt::format("Letter {}", number), "", {}));
    page.Get<MailPanel>()->Show(mails);
}

}  // namespace

SampleList LettersSamples() {
    // The empty announcement sample passes an actual list without entries, whereas the failed one
    // passes {}, the parameter's own empty value. The waiting one skips Init and drives the notice
    // directly.
    return {
        {"announcement_view", ShowAnnouncements},
        {"announcement_view:empty", [](Object& view) { view.Get<AnnouncementView>()->Init(Announcements()); }},
        {"announcement_view:failed", [](Object& view) { view.Get<AnnouncementView>()->Init({}); }},
        {"announcement_view:waiting", [](Object& view) { view.Get<AnnouncementView>()->notice->ShowWaiting(); }},
        {"mail_panel", ShowMails},
        {"mail_panel:empty", [](Object& page) { page.Get<MailPanel>()->Show({}); }},
        {"mail_panel:full", ShowManyMails},
    };
}
