#include <fmt/format.h>

#include "engine/text/uri.h"
#include "online/services/questionnaire_messages.h"
#include "server/calls/html_page.h"
#include "server/calls/secrets.h"
#include "server/services/service_routes.h"
#include "server/store/stored_json.h"

namespace {

constexpr const char* QuestionnairePath = "/questionnaire";
constexpr int WidestAnswer = 1000;
constexpr int MostKept = 100'000;  // The most characters kept of a player's answers to one questionnaire.

struct QuestionnaireForm {
    std::string url;  // Only a name for the questionnaire. There is no page at this URL.
    Bilingual title, introduction;
    std::vector<Bilingual> questions;
    bool again = false;  // May be answered more than once.
    RECORD(QuestionnaireForm, url, title, introduction, questions, again)
};

// Returns the form's address with a ticket, because the player's token must never be in an address.
QuestionnaireInfo IssueQuestionnaireTicket(PlayerCall& call, const QuestionnaireRequest& request) {
    constexpr int64_t SecondsBetweenOffers = 7 * SecondsInADay;
    if (!call.site.isForFriends) return {};
    const auto form = call.db.One<std::string>("SELECT form FROM questionnaires WHERE url = ?", request.Url);
    if (!form) return {};  // Not a Refusal: games would show its message at each visit to the menu.
    const std::string ticket = NewSecret();
    const auto issued = call.db.Run(
        "INSERT INTO answers (url, player, ticket_digest, offered_at) VALUES (?1, ?2, ?3, ?4) "
        "ON CONFLICT (player, url) DO UPDATE SET ticket_digest = ?3, offered_at = ?4 "
        "WHERE ?6 OR (answers IS NULL AND offered_at NOT BETWEEN ?5 AND ?4)",
        request.Url, call.player, DigestOfSecret(ticket), call.now, call.now - SecondsBetweenOffers + 1,
        FromStoredJson<QuestionnaireForm>(*form).again);
    if (issued == 0) return {};
    return {fmt::format("{}{}?ticket={}", call.Origin(), QuestionnairePath, ticket)};
}

AnswerStatusReply HasAnswered(PlayerCall& call, const QuestionnaireRequest& request) {
    return {call.db.Any("SELECT 1 FROM answers WHERE player = ? AND url = ? AND answers IS NOT NULL", call.player,
                        request.Url)};
}

std::optional<QuestionnaireForm> FormOfTicket(ServerCall& call) {
    const auto form =
        call.db.One<std::string>("SELECT form FROM answers JOIN questionnaires USING (url) WHERE ticket_digest = ?",
                                 DigestOfSecret(call.request.query["ticket"]));
    return form ? std::optional(FromStoredJson<QuestionnaireForm>(*form)) : std::nullopt;
}

HttpAnswer QuestionnaireNotice(const ServerCall& call, const std::string& title, const std::string& text) {
    return HtmlPage(call, title).Paragraph(call.Text(text)).CloseLink().Answer();
}

HttpAnswer SayThatItIsClosed(const ServerCall& call) {
    return QuestionnaireNotice(call, call.Text("questionnaire"), "questionnaire_closed");
}

HttpAnswer ShowQuestionnaire(ServerCall& call) {
    const std::optional<QuestionnaireForm> form = FormOfTicket(call);
    if (!form) return SayThatItIsClosed(call);
    std::vector<HtmlPage::Input> inputs;
    for (const Bilingual& question : form->questions)
        inputs.push_back({fmt::format("answer{}", inputs.size()), call.Say(question)});
    return HtmlPage(call, call.Say(form->title))
        .Paragraph(call.Say(form->introduction))
        .Form(fmt::format("{}?ticket={}", QuestionnairePath, EscapeUriData(call.request.query["ticket"])), inputs,
              call.Text("send"))
        .CloseLink()
        .Answer();
}

HttpAnswer TakeAnswers(ServerCall& call, const NamedValues& sent) {
    const std::optional<QuestionnaireForm> form = FormOfTicket(call);
    if (!form) return SayThatItIsClosed(call);
    std::vector<std::string> answers;
    while (answers.size() < form->questions.size())
        answers.push_back(
            Miscs::LimitStringWithinLength(sent[fmt::format("answer{}", answers.size())], WidestAnswer).text);
    call.db.Run(
        "UPDATE answers SET answers = substr(ifnull(answers || char(10), '') || ?, -?), ticket_digest = NULL "
        "WHERE ticket_digest = ?",
        WriteJson(answers), MostKept, DigestOfSecret(call.request.query["ticket"]));
    return QuestionnaireNotice(call, call.Say(form->title), "questionnaire_thanks");
}

// The access token is derived from the session's token, and not stored.
std::string AccessTokenOf(PlayerCall& call) {
    const auto number =
        call.db.One<int64_t>("SELECT access_token_number FROM sessions WHERE digest = ?", DigestOfSecret(call.token));
    return DigestOfSecret(fmt::format("access token {} of {}", number.value(), call.token));
}

void RefreshAccessToken(PlayerCall& call) {
    call.db.Run("UPDATE sessions SET access_token_number = access_token_number + 1 WHERE digest = ?",
                DigestOfSecret(call.token));
}

}  // namespace

void AddQuestionnaireRoutes(Routes& routes) {
    routes.SignedIn(QuestionnaireApi::GetByUrl, IssueQuestionnaireTicket);
    routes.SignedIn(QuestionnaireApi::AnswerStatus, HasAnswered);
    routes.Plain(HttpMethod::Get, QuestionnairePath, ShowQuestionnaire);
    routes.Form(QuestionnairePath, TakeAnswers);
    routes.SignedIn(AccessTokenApi::Get, AccessTokenOf);
    routes.SignedIn(AccessTokenApi::Refresh, RefreshAccessToken);
}

void SeedQuestionnaires(Transaction& db, const ServerContent& content) {
    for (const QuestionnaireForm& form : content.Read<std::vector<QuestionnaireForm>>("questionnaires.json"))
        db.Run("REPLACE INTO questionnaires (url, form) VALUES (?, ?)", form.url, WriteJson(form));
}
