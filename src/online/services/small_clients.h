#pragma once

#include <stop_token>
#include <string>
#include <utility>
#include <vector>

#include "online/services/gift_code_messages.h"
#include "online/services/questionnaire_messages.h"
#include "online/services/service_client.h"
#include "online/services/start_messages.h"

struct TimeClient : ServiceClient {
    TimeClient(std::string baseUrl, HttpClient& http) : ServiceClient(std::move(baseUrl), http, {"Pandrel.Time.V1"}) {}

    auto UtcNowAsync(std::stop_token stop = {}) const { return Call(TimeApi::UtcNow, stop); }
};

struct ConfiguratorClient : ServiceClient {
    ConfiguratorClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Configurator.V1"}) {}

    auto ConfigurationsAsync(std::stop_token stop = {}) const { return Call(ConfiguratorApi::Configurations, stop); }
};

struct AnnouncementClient : ServiceClient {
    AnnouncementClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Announcement.V1"}) {}

    auto AnnouncementsAsync(std::stop_token stop = {}) const { return Call(AnnouncementApi::Announcements, stop); }
};

struct QuestionnaireClient : ServiceClient {
    QuestionnaireClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Questionnaire.V1"}) {}

    auto GetByUrlAsync(const QuestionnaireRequest& body, std::stop_token stop = {}) const {
        return Call(QuestionnaireApi::GetByUrl, body, stop);
    }
    auto AnswerStatusAsync(const QuestionnaireRequest& body, std::stop_token stop = {}) const {
        return Call(QuestionnaireApi::AnswerStatus, body, stop);
    }
};

struct AccessTokenClient : ServiceClient {
    AccessTokenClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Questionnaire.V1"}) {}

    auto GetAsync(std::stop_token stop = {}) const { return Call(AccessTokenApi::Get, stop); }
    auto RefreshAsync(std::stop_token stop = {}) const { return Call(AccessTokenApi::Refresh, stop); }
};

namespace GiftCode::V1 {

// Exchanges gift codes. The game's backend has a client with the same name, which claims the rewards.
struct GiftCodeClient : ServiceClient {
    GiftCodeClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.GiftCode.V1"}) {}

    auto ExchangeAsync(const ExchangeRequest& body, std::stop_token stop = {}) const {
        return Call(GiftCodeApi::Exchange, body, stop);
    }
};

}  // namespace GiftCode::V1

struct ScheduleClient : ServiceClient {
    ScheduleClient(std::string baseUrl, HttpClient& http)
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.GiftCode.V1"}) {}

    auto RefreshStockInfoGetAsync(std::stop_token stop = {}) const {
        return Call(ScheduleApi::RefreshStockInfoGet, stop);
    }
    auto RefreshStockInfoPostAsync(std::stop_token stop = {}) const {
        return Call(ScheduleApi::RefreshStockInfoPost, stop);
    }
};
