#pragma once

#include "server/calls/routes.h"
#include "server/payments/shop.h"

// Orders, and the checkout page, which takes no money. The shop must outlive the routes.
void AddPaymentRoutes(Router& router, const Shop& shop);

void AddCheckoutPage(Routes& routes, const Shop& shop);
inline constexpr const char* CheckoutPath = "/checkout";
