#pragma once

#include <filesystem>
#include <span>

#include "server/calls/routes.h"

// A Seed function runs at each start and brings its table up to date with content/server. Rows that the content does
// not name stay: the server's operator may have added them.

// What a game asks before sign-in: time, agreements, announcements.
void AddStartRoutes(Routes& routes);
void SeedAnnouncements(Transaction& db, const ServerContent& content);

// The game's configuration, which lists `files`. Each file is served as a zip archive.
void AddGameDataRoutes(Routes& routes, std::span<const std::filesystem::path> files);

// The folders of which a game keeps copies, each with its manifest. Also the address to which games send their logs.
void AddFileRoutes(Routes& routes);

// Gift codes. A code's items are queued as grants, and its stock is seeded only once.
void AddGiftCodeRoutes(Routes& routes);
void SeedGiftCodes(Transaction& db, const ServerContent& content);

void AddQuestionnaireRoutes(Routes& routes);
void SeedQuestionnaires(Transaction& db, const ServerContent& content);
