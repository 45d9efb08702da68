#pragma once

#include "server/calls/routes.h"
#include "server/payments/shop.h"

// Adds the routes for orders and for the checkout page. The shop must outlive the routes.
void AddPaymentRoutes(Router& router, const Shop& shop);

void AddCheckoutPage(Routes& routes, const Shop& shop);
inline constexpr const char* CheckoutPath = "/checkout";
