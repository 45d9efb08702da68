#pragma once

#include "server/calls/routes.h"

// Guests, passwords and platforms, and the way back from a deletion.
void AddLoginRoutes(Routes& routes);

// Registrations and resets, with the codes and links that prove them.
void AddRegistrationRoutes(Routes& routes);

// Renewal, logout, changes of number, address and password, and the binding of platforms.
void AddProfileRoutes(Routes& routes);

// The two pages that the game opens with its session in a cookie: binding an address, deleting the account.
void AddAccountPages(Routes& routes);
