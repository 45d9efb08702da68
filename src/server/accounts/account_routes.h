#pragma once

#include "server/calls/routes.h"

// Sign-in as a guest, by password and by platform, and the cancelling of an account's deletion.
void AddLoginRoutes(Routes& routes);

// Registration and password reset, with the codes and links that confirm them.
void AddRegistrationRoutes(Routes& routes);

// Renewal, logout, changes of number, address and password, and the binding of platforms.
void AddProfileRoutes(Routes& routes);

// The two pages that the game opens with its session in a cookie: binding an address, deleting the account.
void AddAccountPages(Routes& routes);
