#include <fmt/format.h>

#include "engine/text/uri.h"
#include "server/calls/html_page.h"
#include "server/payments/orders.h"
#include "server/payments/payment_routes.h"

using PaymentService::OrderStatus;

namespace {

HttpAnswer CheckoutPage(const ServerCall& call, const Shop& shop, const std::optional<StoredOrder>& order) {
    HtmlPage page(call, call.Text("checkout"));
    if (!order) return page.Paragraph(call.Text("checkout_unknown")).Answer(404);

    const SkuRow* sku = shop.Find(Guid::Parse(order->sku).value());
    const std::string& name = sku ? call.Say(sku->name) : order->iapId;
    page.Paragraph(order->quantity > 1 ? fmt::format("{} × {}", order->quantity, name) : name);
    if (order->status == OrderStatus::Placed) {
        page.Paragraph(fmt::format(fmt::runtime(call.Text("checkout_price")), PriceText(order->charged)))
            .Paragraph(call.Text("checkout_is_free"))
            .Form(fmt::format("{}?key={}", CheckoutPath, EscapeUriData(call.request.query["key"])), {},
                  call.Text("checkout_pay"));
    } else {
        const bool isPaid = order->status == OrderStatus::Paid || order->status == OrderStatus::Claimed;
        page.Paragraph(call.Text(isPaid ? "checkout_paid" : "checkout_closed"));
    }
    return page.Answer();
}

}  // namespace

// Opening the page does not pay yet. The page's button pays.
void AddCheckoutPage(Routes& routes, const Shop& shop) {
    routes.Plain(HttpMethod::Get, CheckoutPath, [&shop](PlayerCall& call) {
        return CheckoutPage(call, shop, FindOrderOfPage(call, call.request.query["key"]));
    });
    routes.Plain(HttpMethod::Post, CheckoutPath, [&shop](PlayerCall& call) {
        std::optional<StoredOrder> order = FindOrderOfPage(call, call.request.query["key"]);
        if (order && order->status == OrderStatus::Placed) MarkPaid(call, *order);
        return CheckoutPage(call, shop, order);
    });
}
