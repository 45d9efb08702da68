#include "sim/save/save_owner.h"

#include <vector>

#include "engine/files/files.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view OwnerFile = "Owner", OthersFolder = "Others";

bool IsSave(const fs::path& entry) {
    const std::string name = entry.filename();
    return name != OthersFolder && !name.starts_with(OwnerFile);  // An unfinished OwnerFile has a longer name.
}

// Moves all saves from one folder to another, and never overwrites one.
void MoveSaves(const fs::path& from, const fs::path& to) {
    if (!fs::exists(from)) return;
    std::vector<fs::path> saves;
    for (const fs::path& entry : fs::directory_iterator(from)) {
        if (IsSave(entry)) saves.push_back(entry);
    }
    fs::create_directories(to);
    for (const fs::path& save : saves) {
        fs::path place = to / save.filename();
        while (fs::exists(place)) place += ".other";
        RenameFolder(save, place);
    }
}

}  // namespace

std::optional<std::string> OwnerOfSaves(const fs::path& saves) {
    std::optional<std::string> owner = ReadFile(saves / OwnerFile);
    // After a disk error, a file can be empty or full of zeros.
    if (owner && (owner->empty() || owner->front() == '\0')) owner.reset();
    return owner;
}

// The folder itself has the owner's saves. OthersFolder has a folder for each other player.
void GiveSavesTo(const std::string& player, const fs::path& saves) {
    const std::optional<std::string> owner = OwnerOfSaves(saves);
    if (owner && owner != player) MoveSaves(saves, saves / OthersFolder / *owner);
    if (owner != player) WriteFile(saves / OwnerFile, player);
    MoveSaves(saves / OthersFolder / player, saves);
}
