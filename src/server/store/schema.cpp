#include "server/store/schema.h"

namespace {

// Times are Unix seconds. A "digest" is the SHA-256 of a secret or of a device's id.

constexpr const char* AccountTables = R"(
CREATE TABLE accounts (
    player INTEGER PRIMARY KEY AUTOINCREMENT CHECK (player < 2147483647),  -- Rooms count in 32 bits, from player + 1.
    created_at INTEGER NOT NULL,
    device_digest TEXT,  -- Of the device on which a guest began.
    phone TEXT UNIQUE,
    email TEXT UNIQUE,
    password_hash TEXT,
    wrong_tries INTEGER NOT NULL DEFAULT 0,
    next_try_at INTEGER NOT NULL DEFAULT 0,
    banned_until INTEGER NOT NULL DEFAULT 0,
    ban_reason TEXT,
    deletion_asked_at INTEGER
) STRICT;
CREATE INDEX accounts_by_device ON accounts (device_digest) WHERE device_digest IS NOT NULL;
CREATE INDEX accounts_by_deletion ON accounts (deletion_asked_at) WHERE deletion_asked_at IS NOT NULL;

CREATE TABLE identities (
    kind INTEGER NOT NULL,
    digest TEXT NOT NULL,
    player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    PRIMARY KEY (kind, digest)
) STRICT, WITHOUT ROWID;
CREATE INDEX identities_by_player ON identities (player);

CREATE TABLE sessions (
    digest TEXT PRIMARY KEY,
    player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    expires_at INTEGER NOT NULL,
    access_token_number INTEGER NOT NULL DEFAULT 0
) STRICT, WITHOUT ROWID;
CREATE INDEX sessions_by_player ON sessions (player);
CREATE INDEX sessions_by_expiry ON sessions (expires_at);

CREATE TABLE codes (
    recipient TEXT PRIMARY KEY,
    digest TEXT NOT NULL,
    sent_at INTEGER NOT NULL,
    wrong_tries INTEGER NOT NULL DEFAULT 0
) STRICT;
CREATE INDEX codes_by_age ON codes (sent_at);

CREATE TABLE links (
    digest TEXT PRIMARY KEY,
    purpose INTEGER NOT NULL,
    player INTEGER REFERENCES accounts ON DELETE CASCADE,
    email TEXT,
    password_hash TEXT,
    expires_at INTEGER NOT NULL
) STRICT;
CREATE INDEX links_by_player ON links (player);
CREATE INDEX links_by_email ON links (email, expires_at);
CREATE INDEX links_by_expiry ON links (expires_at);

CREATE TABLE mails (
    id TEXT PRIMARY KEY,
    player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    letter TEXT NOT NULL,  -- JSON
    sent_at INTEGER NOT NULL,
    expires_at INTEGER NOT NULL,
    is_read INTEGER NOT NULL DEFAULT 0,
    is_accepted INTEGER NOT NULL DEFAULT 0
) STRICT;
CREATE INDEX mails_by_player ON mails (player);

CREATE TABLE grants (
    player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    source INTEGER NOT NULL,
    item INTEGER NOT NULL,
    count INTEGER NOT NULL
) STRICT;
CREATE INDEX grants_by_player ON grants (player);
)";

constexpr const char* ServiceTables = R"(
CREATE TABLE announcements (
    id TEXT PRIMARY KEY,
    since INTEGER NOT NULL,
    until INTEGER,
    title TEXT NOT NULL,  -- JSON: in English and in Chinese, as the next one.
    body TEXT NOT NULL
) STRICT;

CREATE TABLE gift_codes (
    code TEXT PRIMARY KEY COLLATE NOCASE,
    id TEXT NOT NULL,
    items TEXT NOT NULL,  -- JSON
    stock INTEGER CHECK (stock >= 0),  -- NULL never runs out.
    until INTEGER
) STRICT;

CREATE TABLE redemptions (
    code TEXT NOT NULL COLLATE NOCASE,
    player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    redeemed_at INTEGER NOT NULL,
    PRIMARY KEY (player, code)
) STRICT;

CREATE TABLE questionnaires (
    url TEXT PRIMARY KEY,
    form TEXT NOT NULL  -- JSON
) STRICT;

CREATE TABLE answers (
    url TEXT NOT NULL,
    player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    ticket_digest TEXT UNIQUE,  -- Opens the form until it is sent.
    answers TEXT,  -- JSON, a line for each time.
    PRIMARY KEY (player, url)
) STRICT;
)";

constexpr const char* BackendTables = R"(
CREATE TABLE players (
    player INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
    name TEXT NOT NULL UNIQUE,
    state TEXT NOT NULL  -- JSON: what he owns and has reached.
) STRICT;

CREATE TABLE results (
    player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    endless INTEGER NOT NULL,
    started_at INTEGER NOT NULL,  -- Names the match.
    reply TEXT NOT NULL,  -- JSON
    PRIMARY KEY (player, endless, started_at)
) STRICT, WITHOUT ROWID;

CREATE TABLE ranks (
    player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    period INTEGER NOT NULL,  -- Its end.
    division INTEGER NOT NULL,
    score INTEGER NOT NULL,
    win INTEGER NOT NULL,
    at INTEGER NOT NULL,
    settled INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (player, period)
) STRICT, WITHOUT ROWID;
CREATE INDEX ranks_by_score ON ranks (period, score);
CREATE INDEX ranks_by_division ON ranks (period, division, score);

CREATE TABLE endless_ranks (
    player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    period INTEGER NOT NULL,
    score INTEGER NOT NULL,
    at INTEGER NOT NULL,
    settled INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (player, period)
) STRICT, WITHOUT ROWID;
CREATE INDEX endless_ranks_by_score ON endless_ranks (period, score);
)";

// Splits each division into groups of players who compete with each other.
constexpr const char* DivisionGroups = R"(
ALTER TABLE ranks ADD COLUMN group_id INTEGER NOT NULL DEFAULT 0;
DROP INDEX ranks_by_division;
CREATE INDEX ranks_by_group ON ranks (period, division, group_id, score);
)";

constexpr const char* BattleResults = R"(
CREATE TABLE battle_results (
    player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    room INTEGER NOT NULL,  -- Names the battle. Later ones have higher numbers.
    place INTEGER NOT NULL,  -- From 0.
    score INTEGER NOT NULL,  -- What he has since then.
    score_change INTEGER NOT NULL,
    at INTEGER NOT NULL,
    PRIMARY KEY (player, room)
) STRICT, WITHOUT ROWID;
)";

// No longer used. A step that drops these indexes would make earlier versions refuse the database.
constexpr const char* DueSettlements = R"(
CREATE INDEX ranks_to_settle ON ranks (period) WHERE NOT settled;
CREATE INDEX endless_ranks_to_settle ON endless_ranks (period) WHERE NOT settled;
)";

// Wrong passwords and codes are no longer counted in the database.
constexpr const char* CallersAddresses = R"(
ALTER TABLE accounts DROP COLUMN wrong_tries;
ALTER TABLE accounts DROP COLUMN next_try_at;
ALTER TABLE accounts ADD COLUMN unused_until INTEGER;  -- Then it goes, if its guest has not begun to play.
UPDATE accounts SET unused_until = created_at + 30 * 86400;
CREATE INDEX accounts_by_use ON accounts (unused_until) WHERE unused_until IS NOT NULL;

CREATE TABLE addresses (  -- From where a player has signed in.
    player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    address TEXT NOT NULL,
    seen_at INTEGER NOT NULL,
    PRIMARY KEY (player, address)
) STRICT, WITHOUT ROWID;

DROP TABLE codes;
CREATE TABLE codes (
    recipient TEXT NOT NULL,
    made_at INTEGER NOT NULL,
    seed TEXT NOT NULL,  -- The code follows from it.
    PRIMARY KEY (recipient, made_at)
) STRICT, WITHOUT ROWID;
CREATE INDEX codes_by_age ON codes (made_at);

ALTER TABLE links ADD COLUMN kept_session TEXT;  -- The digest of the one that outlives a new password.
DROP INDEX links_by_email;
)";

constexpr const char* Orders = R"(
CREATE TABLE orders (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    sku TEXT NOT NULL,
    iap_id TEXT NOT NULL,  -- What it brings, also when the SKU is no longer sold.
    quantity INTEGER NOT NULL,
    charged INTEGER NOT NULL,
    status INTEGER NOT NULL,
    created_at INTEGER NOT NULL,
    payment TEXT UNIQUE,  -- The store's own name for it, once it is paid.
    page_digest TEXT UNIQUE  -- Of the key that opens its checkout page.
) STRICT;
CREATE INDEX orders_by_player ON orders (player);
)";

// Birthdays and playing times, for the limits of minors. `device` is the digest of a device's id, or empty for the
// whole account.
constexpr const char* Identified = R"(
CREATE TABLE identified (
    player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    device TEXT NOT NULL,
    birth INTEGER NOT NULL,  -- When the day began in China.
    changes_left INTEGER NOT NULL,
    PRIMARY KEY (player, device)
) STRICT, WITHOUT ROWID;

CREATE TABLE played_days (
    player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    device TEXT NOT NULL,
    day INTEGER NOT NULL,  -- Since the start of 2000.
    seconds INTEGER NOT NULL,
    amount REAL NOT NULL,  -- Paid in that month until then, in yuan.
    PRIMARY KEY (player, device, day)
) STRICT, WITHOUT ROWID;
)";

// Copies what the rankings show of a player, so that they need not read his whole state.
constexpr const char* PlayersInLists = R"(
ALTER TABLE players ADD COLUMN signature TEXT;
ALTER TABLE players ADD COLUMN icon INTEGER NOT NULL DEFAULT 0;
UPDATE players SET signature = json_extract(state, '$.info.Signature'), icon = json_extract(state, '$.info.IconIndex');
CREATE INDEX players_by_name ON players (name COLLATE NOCASE);
)";

constexpr const char* UnseenValues = R"(
ALTER TABLE sessions ADD COLUMN unseen_values INTEGER NOT NULL DEFAULT 0;  -- No longer used.
)";

constexpr const char* OfferedQuestionnaires = R"(
ALTER TABLE answers ADD COLUMN offered_at INTEGER NOT NULL DEFAULT 0;
)";

constexpr const char* DaysUntilDeletion = R"(
ALTER TABLE accounts ADD COLUMN deletion_day INTEGER NOT NULL DEFAULT 0;  -- The last one that was counted.
ALTER TABLE accounts ADD COLUMN deletion_days INTEGER NOT NULL DEFAULT 0;
)";

// For deleting what players who stay away have left.
constexpr const char* AgesOfTraces = R"(
-- Here, because the first sign-in would otherwise delete them all while the other players wait.
DELETE FROM addresses WHERE seen_at <= unixepoch() - 30 * 86400;
CREATE INDEX addresses_by_age ON addresses (seen_at);
CREATE INDEX played_days_by_age ON played_days (day);
)";

constexpr const char* SchemaSteps[] = {AccountTables,     ServiceTables,  BackendTables,    DivisionGroups,
                                       BattleResults,     DueSettlements, CallersAddresses, Orders,
                                       Identified,        PlayersInLists, UnseenValues,     OfferedQuestionnaires,
                                       DaysUntilDeletion, AgesOfTraces};

}  // namespace

std::span<const char* const> ServerSchema() { return SchemaSteps; }
