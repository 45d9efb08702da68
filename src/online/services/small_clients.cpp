#include "online/services/small_clients.h"

Task<ApiResult<UtcNowResponse>> TimeClient::UtcNowAsync(std::stop_token stop) const {
    return Call(TimeApi::UtcNow, stop);
}

Task<ApiResult<ConfigurationInfo>> ConfiguratorClient::ConfigurationsAsync(std::stop_token stop) const {
    return Call(ConfiguratorApi::Configurations, stop);
}

Task<ApiResult<std::vector<AnnouncementOpenAPIModel>>> AnnouncementClient::AnnouncementsAsync(
    std::stop_token stop) const {
    return Call(AnnouncementApi::Announcements, stop);
}

Task<ApiResult<QuestionnaireInfo>> QuestionnaireClient::GetByUrlAsync(const QuestionnaireRequest& body,
                                                                      std::stop_token stop) const {
    return Call(QuestionnaireApi::GetByUrl, body, stop);
}

Task<ApiResult<AnswerStatusReply>> QuestionnaireClient::AnswerStatusAsync(const QuestionnaireRequest& body,
                                                                          std::stop_token stop) const {
    return Call(QuestionnaireApi::AnswerStatus, body, stop);
}

Task<ApiResult<std::string>> AccessTokenClient::GetAsync(std::stop_token stop) const {
    return Call(AccessTokenApi::Get, stop);
}

Task<ApiResult<>> AccessTokenClient::RefreshAsync(std::stop_token stop) const {
    return Call(AccessTokenApi::Refresh, stop);
}

Task<ApiResult<ExchangeReply>> GiftCode::V1::GiftCodeClient::ExchangeAsync(const ExchangeRequest& body,
                                                                           std::stop_token stop) const {
    return Call(GiftCodeApi::Exchange, body, stop);
}

Task<ApiResult<>> ScheduleClient::RefreshStockInfoGetAsync(std::stop_token stop) const {
    return Call(ScheduleApi::RefreshStockInfoGet, stop);
}

Task<ApiResult<>> ScheduleClient::RefreshStockInfoPostAsync(std::stop_token stop) const {
    return Call(ScheduleApi::RefreshStockInfoPost, stop);
}
