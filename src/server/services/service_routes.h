#pragma once

#include <filesystem>
#include <span>

#include "server/calls/routes.h"

// A Seed function runs at each start and brings its table up to date with content/server. Rows that the content does
// not name stay: the server's operator may have added them.

// What a game asks before sign-in: time, agreements, announcements.
void AddStartRoutes(Routes& routes);
void SeedAnnouncements(Transaction& db, const ServerContent& content);

// The game's configuration. It lists `files`, which every game then uses. Each file is served as a zip archive.
void AddGameDataRoutes(Routes& routes, std::span<const std::filesystem::path> files);

// The folders of which a game keeps copies, each with its manifest. Also the address to which games send their logs.
void AddFileRoutes(Routes& routes);

// Gift codes. A code's items are queued as grants, and its stock is seeded only once.
void AddGiftCodeRoutes(Routes& routes);
void SeedGiftCodes(Transaction& db, const ServerContent& content);

// Questionnaires, with the page of the form and the access token.
void AddQuestionnaireRoutes(Routes& routes);
void SeedQuestionnaires(Transaction& db, const ServerContent& content);
