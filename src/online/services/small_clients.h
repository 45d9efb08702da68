#pragma once

#include <stop_token>
#include <string>
#include <utility>
#include <vector>

#include "online/services/gift_code_messages.h"
#include "online/services/questionnaire_messages.h"
#include "online/services/service_client.h"
#include "online/services/start_messages.h"

// The clients of the services that have one or two operations. The game asks most of them through the hub.

struct TimeClient : ServiceClient {
    TimeClient(std::string baseUrl, HttpClient& http) : ServiceClient(std::move(baseUrl), http, {"Pandrel.Time.V1"}) {}

    Task<ApiResult<UtcNowResponse>> UtcNowAsync(std::stop_token stop = {}) const;
};

struct ConfiguratorClient : ServiceClient {
    ConfiguratorClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Configurator.V1"}) {}

    Task<ApiResult<ConfigurationInfo>> ConfigurationsAsync(std::stop_token stop = {}) const;
};

struct AnnouncementClient : ServiceClient {
    AnnouncementClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Announcement.V1"}) {}

    Task<ApiResult<std::vector<AnnouncementOpenAPIModel>>> AnnouncementsAsync(std::stop_token stop = {}) const;
};

struct QuestionnaireClient : ServiceClient {
    QuestionnaireClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Questionnaire.V1"}) {}

    Task<ApiResult<QuestionnaireInfo>> GetByUrlAsync(const QuestionnaireRequest& body, std::stop_token stop = {}) const;
    Task<ApiResult<AnswerStatusReply>> AnswerStatusAsync(const QuestionnaireRequest& body,
                                                         std::stop_token stop = {}) const;
};

struct AccessTokenClient : ServiceClient {
    AccessTokenClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Questionnaire.V1"}) {}

    Task<ApiResult<std::string>> GetAsync(std::stop_token stop = {}) const;
    Task<ApiResult<>> RefreshAsync(std::stop_token stop = {}) const;
};

namespace GiftCode::V1 {

// The game's backend has a client of the same name, which claims what a code has given.
struct GiftCodeClient : ServiceClient {
    GiftCodeClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.GiftCode.V1"}) {}

    Task<ApiResult<ExchangeReply>> ExchangeAsync(const ExchangeRequest& body, std::stop_token stop = {}) const;
};

}  // namespace GiftCode::V1

struct ScheduleClient : ServiceClient {
    ScheduleClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.GiftCode.V1"}) {}

    Task<ApiResult<>> RefreshStockInfoGetAsync(std::stop_token stop = {}) const;
    Task<ApiResult<>> RefreshStockInfoPostAsync(std::stop_token stop = {}) const;
};
