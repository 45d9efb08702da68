#pragma once

#include "engine/record/wire_json.h"
#include "online/services/operation.h"

// Most operations of the game's backend are POSTs with the query's fields in the URL:
//
//     inline constexpr auto UnlockHero = Changing<UnlockHeroReply, UnlockHeroQuery>("/UserPayment/UnlockHero");

// An operation that can be repeated, because sending it twice has the same effect as once.
template <typename Reply, typename Query = Nothing, typename Request = Nothing>
constexpr auto Reading(std::string_view path) {
    return Operation<Request, Reply, Query>(HttpMethod::Post, path).ReadingOnly();
}

template <typename Reply, typename Query = Nothing, typename Request = Nothing>
constexpr auto Changing(std::string_view path) {
    return Operation<Request, Reply, Query>(HttpMethod::Post, path);
}
