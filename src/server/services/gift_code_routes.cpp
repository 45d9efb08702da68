#include <fmt/format.h>

#include "online/services/gift_code_messages.h"
#include "server/accounts/grants.h"
#include "server/services/service_routes.h"
#include "server/store/stored_json.h"

namespace {

struct GiftCodeSeed {
    std::string code;
    Guid id;
    std::vector<GrantedItem> items;
    std::optional<int64_t> stock;
    std::optional<DateTimeOffset> until;
    RECORD(GiftCodeSeed, code, id, items, stock, until)
};

struct GiftCodeRow {
    std::string code, id, items;
    std::optional<int64_t> stock, until;
    RECORD(GiftCodeRow, code, id, items, stock, until)
};

// Refusals contain a text in the player's language, because the game shows it to him.
ExchangeReply RedeemGiftCode(PlayerCall& call, const ExchangeRequest& request) {
    using namespace GiftCode::V1;
    const std::string player = std::to_string(call.player);
    if (const int64_t seconds = call.site.quotas.giftCodes.Take(player, call.now))
        throw Refusal(BusyStatus, fmt::format(fmt::runtime(call.Text("too_often")), seconds));
    const auto gift = call.db.One<GiftCodeRow>("SELECT code, id, items, stock, until FROM gift_codes WHERE code = ?",
                                               Miscs::Trim(request.Code));
    if (!gift) throw Refusal(CodeInvalid, call.Text("gift_code_unknown"));
    call.site.quotas.giftCodes.GiveBack(player);  // Only wrong codes count.
    if (call.db.Any("SELECT 1 FROM redemptions WHERE player = ? AND code = ?", call.player, gift->code))
        throw Refusal(DuplicateExchange, call.Text("gift_code_used"));
    if (gift->until && *gift->until < call.now) throw Refusal(OutOfDate, call.Text("gift_code_expired"));
    if (gift->stock == 0) throw Refusal(UnderStock, call.Text("gift_code_out_of_stock"));

    call.db.Run("UPDATE gift_codes SET stock = stock - 1 WHERE code = ?", gift->code);
    call.db.Run("INSERT INTO redemptions (code, player, redeemed_at) VALUES (?, ?, ?)", gift->code, call.player,
                call.now);
    QueueGrants(call.db, call.player, GrantSource::GiftCode, FromStoredJson<std::vector<GrantedItem>>(gift->items));
    return {Guid::Parse(gift->id).value(), gift->items};
}

}  // namespace

void AddGiftCodeRoutes(Routes& routes) {
    routes.SignedIn(GiftCodeApi::Exchange, RedeemGiftCode);

    // Nothing to refresh: the stock is always up to date.
    routes.Open(ScheduleApi::RefreshStockInfoGet, [](ServerCall&) {});
    routes.Open(ScheduleApi::RefreshStockInfoPost, [](ServerCall&) {});
}

void SeedGiftCodes(Transaction& db, const ServerContent& content) {
    for (const GiftCodeSeed& seed : content.Read<std::vector<GiftCodeSeed>>("gift_codes.json")) {
        db.Run(
            "INSERT INTO gift_codes (code, id, items, stock, until) VALUES (?1, ?2, ?3, ?4, ?5) "
            "ON CONFLICT DO UPDATE SET id = ?2, items = ?3, until = ?5",
            seed.code, seed.id.ToString(), WriteJson(seed.items), seed.stock, seed.until);
    }
}
