#pragma once

#include "engine/record/wire_json.h"
#include "online/services/operation.h"

// The operations of the game's backend are POSTs that speak BackendJson:
//
//     inline constexpr auto GetUserItems = Reading<std::vector<UserItem>>("/UserPayment/GetUserItems");
//     inline constexpr auto UnlockHero = Changing<UnlockHeroReply, UnlockHeroQuery>("/UserPayment/UnlockHero");
//
// Their arguments stand in the address, by the names of the query's fields. Only a few have a body, too.

// An operation that may be sent again: asked twice, it is as though it had been asked once.
template <typename Reply, typename Query = Nothing, typename Request = Nothing>
constexpr auto Reading(std::string_view path) {
    return Operation<Request, Reply, Query>(HttpMethod::Post, path).ReadingOnly();
}

template <typename Reply, typename Query = Nothing, typename Request = Nothing>
constexpr auto Changing(std::string_view path) {
    return Operation<Request, Reply, Query>(HttpMethod::Post, path);
}
