#include "sim/save/save_folder.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/cipher/encrypt_helper.h"
#include "engine/files/files.h"

namespace fs = std::filesystem;

namespace {

// What stands in a file.
struct FileSaveType {
    std::string key;
    std::vector<SaveDocumentDao> saveList;
    RECORD(FileSaveType, key, saveList)
};

std::string KeyOf(const std::vector<SaveDocumentDao>& documents) {
    std::string digests;
    for (const SaveDocumentDao& document : documents) digests += EncryptHelper::MD5Encrypt(document.content.Get());
    return EncryptHelper::CustomHash(digests);
}

std::vector<SaveDocumentDao> ReadDocuments(const fs::path& file) {
    const std::optional<std::string> json = ReadFile(file);
    if (!json) throw std::runtime_error(file.native() + " is missing");
    FileSaveType saved;
    ReadJson(*json, saved, file.native());
    if (saved.key != KeyOf(saved.saveList)) throw std::runtime_error(file.native() + " has changed since it was saved");
    return saved.saveList;
}

bool Link(const fs::path& file, const fs::path& link) {
    std::error_code failure;  // Not every disk can do it.
    fs::create_hard_link(file, link, failure);
    return !failure;
}

}  // namespace

// A new save is written beside the folder. When it is whole it is renamed, and from then on it counts: it takes the
// folder's place now or, should the app end here, when the folder is used next.
constexpr const char* Unfinished = ".new";
constexpr const char* Whole = ".next";
constexpr const char* Damaged = ".damaged";

bool SaveFolder::Exists() {
    FinishWrite();
    return fs::exists(_folder);
}

std::optional<RunSave> SaveFolder::Read() {
    if (!Exists()) return std::nullopt;
    try {
        _written = ReadFiles();
        return _written;
    } catch (const std::exception& error) {
        LogError("A save is damaged: {}", error.what());
    }
    fs::remove_all(Beside(Damaged));
    fs::rename(_folder, Beside(Damaged));
    return std::nullopt;
}

void SaveFolder::Write(const RunSave& save) {
    FinishWrite();
    const std::optional<RunSave> old = std::exchange(_written, std::nullopt);
    const fs::path fresh = Beside(Unfinished);
    fs::remove_all(fresh);
    fs::create_directories(fresh);
    for (size_t place = 0; place < save.files.size(); ++place) {
        const SaveFile& file = save.files[place];
        const bool isOld = old && old->files[place] == file && Link(_folder / file.name, fresh / file.name);
        if (!isOld) WriteFile(fresh / file.name, WriteJson(FileSaveType{KeyOf(file.documents), file.documents}));
    }
    RenameFolder(fresh, Beside(Whole));
    FinishWrite();
    _written = save;
}

void SaveFolder::Delete() {
    _written.reset();
    fs::remove_all(Beside(Unfinished));
    if (Exists()) RenameFolder(_folder, Beside(Unfinished));  // In one step: half a save would count as damaged.
    fs::remove_all(Beside(Unfinished));
    fs::remove_all(Beside(Damaged));
}

RunSave SaveFolder::ReadFiles() const {
    RunSave save;
    for (SaveFile& file : save.files) file.documents = ReadDocuments(_folder / file.name);
    return save;
}

void SaveFolder::FinishWrite() {
    if (!fs::exists(Beside(Whole))) return;
    fs::remove_all(_folder);
    RenameFolder(Beside(Whole), _folder);
}
