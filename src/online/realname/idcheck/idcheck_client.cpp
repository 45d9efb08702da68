/*
 * Gives ServiceClient the package name of the identity service and the texts for bad requests and
 * server errors.
 */
#include "online/realname/idcheck/idcheck_client.h"

#include <utility>

#include "online/services/service_call.h"  // Needed to compile the calls.

namespace Idcheck {

IdcheckClient::IdcheckClient(std::string baseUrl, HttpClient& http)
    : ServiceClient(std::move(baseUrl), http,
                    {.package = "Pandrel.Idcheck.V1", .badRequest = "参数错误", .serverError = "服务器内部错误"}) {}

}  // namespace Idcheck
