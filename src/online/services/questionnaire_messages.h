#pragma once

#include <optional>
#include <string>

#include "engine/record/wire_json.h"
#include "online/services/operation.h"

struct QuestionnaireRequest {
    std::optional<std::string> Url;
    RECORD(QuestionnaireRequest, Url)
};

struct QuestionnaireInfo {
    std::optional<std::string> Url;  // The URL to open.
    RECORD(QuestionnaireInfo, Url)
};

struct AnswerStatusReply {
    bool Answered = false;
    RECORD(AnswerStatusReply, Answered)
};

namespace QuestionnaireApi {
inline constexpr Operation<QuestionnaireRequest, QuestionnaireInfo> GetByUrl{HttpMethod::Post,
                                                                             "/Questionnaire/GetByUrl"};
inline constexpr auto AnswerStatus =
    Operation<QuestionnaireRequest, AnswerStatusReply>(HttpMethod::Post, "/Questionnaire/AnswerStatus").ReadingOnly();
}  // namespace QuestionnaireApi

namespace AccessTokenApi {
inline constexpr Operation<Nothing, std::string> Get{HttpMethod::Get, "/AccessToken/Get"};
inline constexpr Operation<Nothing, Nothing> Refresh{HttpMethod::Put, "/AccessToken/Refresh"};
}  // namespace AccessTokenApi
