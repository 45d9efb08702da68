#pragma once

#include "server/calls/routes.h"

// Sign-in as a guest, by password and by platform, and the cancelling of an account's deletion.
void AddLoginRoutes(Routes& routes);

// Registration, password reset and verification codes.
void AddRegistrationRoutes(Routes& routes);

// Session renewal, logout, changes of the account, and the binding of platform accounts.
void AddProfileRoutes(Routes& routes);

// The web pages for binding an e-mail address and for deleting the account.
void AddAccountPages(Routes& routes);
