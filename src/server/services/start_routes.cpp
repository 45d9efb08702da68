#include "online/services/start_messages.h"
#include "server/services/service_routes.h"
#include "server/store/stored_json.h"

namespace {

struct TranslatedPage {
    const char *path, *file;
};
constexpr TranslatedPage Pages[] = {
    {"/agreement/terms", "agreement/terms"},
    {"/agreement/privacy", "agreement/privacy"},
    {"/zh/brass-moor/cloud-save", "pages/cloud_save"},
};

struct AnnouncementSeed {
    Guid id;  // Never change it: a game remembers the ids of the announcements that were read.
    DateTimeOffset since;
    std::optional<DateTimeOffset> until;
    Bilingual title, body;
    RECORD(AnnouncementSeed, id, since, until, title, body)
};

struct AnnouncementRow {
    std::string id;
    int64_t since = 0;
    std::optional<int64_t> until;
    std::string title, body;
    RECORD(AnnouncementRow, id, since, until, title, body)
};

struct AnnouncementPayload {
    std::string meshPro;  // Rich text.
    RECORD(AnnouncementPayload, meshPro)
};

std::vector<AnnouncementOpenAPIModel> ListAnnouncements(ServerCall& call) {
    if (!call.site.isForFriends) return {};
    std::vector<AnnouncementOpenAPIModel> announcements;
    for (const AnnouncementRow& row :
         call.db.All<AnnouncementRow>("SELECT id, since, until, title, body FROM announcements "
                                      "WHERE since <= ?1 AND coalesce(until, ?1) >= ?1 ORDER BY since DESC, rowid",
                                      call.now)) {
        announcements.push_back(
            {.Id = Guid::Parse(row.id).value(),
             .AvailableSince = DateTimeOffset::FromUnixSeconds(row.since),
             .Title = call.Say(FromStoredJson<Bilingual>(row.title)),
             .Payload = WriteJson(AnnouncementPayload{call.Say(FromStoredJson<Bilingual>(row.body))})});
        if (row.until) announcements.back().AvailableUntil = DateTimeOffset::FromUnixSeconds(*row.until);
    }
    return announcements;
}

AgreementInfo PrivacyDocument(ServerCall& call) {
    AgreementInfo document;
    ReadJson(call.Translation("agreements", "json"), document, WireJson, "the agreements");
    for (Agreement& agreement : document.Agreements) agreement.Url = call.Origin() + agreement.Url;
    return document;
}

}  // namespace

void AddStartRoutes(Routes& routes) {
    routes.Open(TimeApi::UtcNow, [](ServerCall& call) {
        return UtcNowResponse{std::to_string(call.site.clock.UtcNow().UnixMilliseconds())};
    });
    routes.Open(DistroApi::Setting, [](ServerCall&) { return DistroSetting(); });
    routes.Open(AnnouncementApi::Announcements, ListAnnouncements);
    routes.Open(AgreementApi::AgreementsGet, PrivacyDocument);
    routes.Open(AgreementApi::AgreementsPost, PrivacyDocument);
    for (const TranslatedPage& page : Pages) {
        routes.Plain(HttpMethod::Get, page.path,
                     [page](ServerCall& call) { return HttpAnswer::Html(call.Translation(page.file, "html")); });
    }
}

void SeedAnnouncements(Transaction& db, const ServerContent& content) {
    db.Run("DELETE FROM announcements");  // Some may have been removed from the file.
    for (const AnnouncementSeed& seed : content.Read<std::vector<AnnouncementSeed>>("announcements.json")) {
        db.Run("REPLACE INTO announcements (id, since, until, title, body) VALUES (?, ?, ?, ?, ?)", seed.id.ToString(),
               seed.since, seed.until, WriteJson(seed.title), WriteJson(seed.body));
    }
}
