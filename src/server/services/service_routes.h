#pragma once

#include <filesystem>
#include <span>

#include "server/calls/routes.h"

// At each start of the server, a Seed function copies a file of content/server to the database. It deletes no entries.

// What a game asks for before sign-in, such as the time and the announcements.
void AddStartRoutes(Routes& routes);
void SeedAnnouncements(Transaction& db, const ServerContent& content);

// The game's configuration, which lists `files`. Each file is served as a zip archive.
void AddGameDataRoutes(Routes& routes, std::span<const std::filesystem::path> files);

// The folders that games download, and an address that accepts logs but discards them.
void AddFileRoutes(Routes& routes);

// Redeems gift codes. The items wait on the server until the player claims them.
void AddGiftCodeRoutes(Routes& routes);
void SeedGiftCodes(Transaction& db, const ServerContent& content);  // Does not refill the stock of known codes.

void AddQuestionnaireRoutes(Routes& routes);
void SeedQuestionnaires(Transaction& db, const ServerContent& content);
