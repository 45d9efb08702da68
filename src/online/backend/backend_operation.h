#pragma once

#include "engine/record/wire_json.h"
#include "online/services/operation.h"

// Almost all operations of the game's backend are POSTs that speak BackendJson:
//
//     inline constexpr auto GetUserItems = Reading<std::vector<UserItem>>("/UserPayment/GetUserItems");
//     inline constexpr auto UnlockHero = Changing<UnlockHeroReply, UnlockHeroQuery>("/UserPayment/UnlockHero");
//
// Arguments are part of the URL, named like the query's fields. Some operations also have a body.

// An operation that can be repeated, because sending it twice has the same effect as once.
template <typename Reply, typename Query = Nothing, typename Request = Nothing>
constexpr auto Reading(std::string_view path) {
    return Operation<Request, Reply, Query>(HttpMethod::Post, path).ReadingOnly();
}

template <typename Reply, typename Query = Nothing, typename Request = Nothing>
constexpr auto Changing(std::string_view path) {
    return Operation<Request, Reply, Query>(HttpMethod::Post, path);
}
