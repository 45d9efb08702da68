#include "online/platform/http/sync_manifest.h"

#include <algorithm>
#include <optional>
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/record/json.h"
#include "engine/text/strings.h"
#include "engine/text/unicode.h"

namespace {

struct SentManifest {
    std::optional<std::vector<SyncManifest::FileEntry>> files;
    RECORD(SentManifest, files)
};

}  // namespace

SyncManifest SyncManifest::Parse(std::string_view json) {
    SentManifest sent;
    ReadJson(DecodeTextFile(json), sent, PlainJson, FileName);
    if (!sent.files) throw JsonError("the manifest lists no files");
    if (sent.files->size() > MostFiles) throw JsonError("the manifest lists too many files");
    std::set<std::string> paths;
    SyncManifest manifest;
    for (FileEntry& entry : *sent.files) {
        entry.path = CheckedPath(entry.path);
        // Leaves out repeated paths and the manifest itself.
        if (entry.path != FileName && paths.insert(entry.path).second) manifest.files.push_back(std::move(entry));
    }
    return manifest;
}

std::string SyncManifest::CheckedPath(std::string path) {
    std::ranges::replace(path, '\\', '/');
    bool leadsOut = path.starts_with('/') || path.find('\0') != path.npos;
    std::filesystem::path plain;
    for (const std::string_view part : Miscs::Split(path, '/')) {
        leadsOut |= part == "..";
        if (!part.empty() && part != ".") plain /= part;
    }
    if (leadsOut || plain.empty()) throw std::invalid_argument("\"" + path + "\" is nothing inside the folder");
    return plain;
}

std::vector<std::string> SyncManifest::DeleteUnlisted(const std::filesystem::path& folder) const {
    std::set<std::filesystem::path> listed;
    for (const FileEntry& entry : files) listed.insert(folder / entry.path);

    std::vector<std::string> unlisted;
    std::set<std::filesystem::path, std::greater<>> folders;  // Subfolders come first.
    for (const auto& found : std::filesystem::recursive_directory_iterator(folder)) {
        if (is_directory(found.symlink_status())) {
            folders.insert(found.path());
        } else if (found.path().filename() != FileName && !listed.contains(found.path())) {
            unlisted.push_back(found.path());
        }
    }
    for (const std::string& file : unlisted) std::filesystem::remove(file);
    for (const std::filesystem::path& emptied : folders) {
        if (is_empty(emptied)) remove(emptied);  // An empty folder would block a later file of the same name.
    }
    return unlisted;
}
