#include "sim/save/save_folder.h"

#include "engine/cipher/encrypt_helper.h"
#include "engine/files/files.h"

namespace fs = std::filesystem;

namespace {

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
    if (!json) throw DamagedSave(file.native() + " is missing");
    FileSaveType saved;
    try {
        ReadJson(*json, saved, file.native());
    } catch (const JsonError& error) {
        throw DamagedSave(error.what());
    }
    if (saved.key != KeyOf(saved.saveList)) throw DamagedSave(file.native() + " has changed since it was saved");
    return saved.saveList;
}

RunSave ReadFiles(const fs::path& folder) {
    RunSave save;
    for (SaveFile& file : save.files) file.documents = ReadDocuments(folder / file.name);
    return save;
}

bool Link(const fs::path& file, const fs::path& link) {
    std::error_code failure;  // Not every file system has hard links.
    fs::create_hard_link(file, link, failure);
    return !failure;
}

}  // namespace

constexpr const char* Unfinished = ".new";  // A new save is written here.
constexpr const char* Whole = ".next";      // A complete new save, until FinishWrite moves it to the folder.
constexpr const char* Damaged = ".damaged";

// An empty file in a new save. It tells FinishWrite to keep the old save, which could not be used.
constexpr const char* KeepsFormer = "keeps_former";

bool SaveFolder::Exists() const { return fs::exists(Beside(Whole)) || fs::exists(_folder); }

std::optional<RunSave> SaveFolder::Read() {
    _written.reset();
    _reading = Reading::Unopened;
    try {
        if (Exists()) _written = ReadFiles(fs::exists(Beside(Whole)) ? Beside(Whole) : _folder);
    } catch (const DamagedSave&) {
        MarkDamaged();
        throw;
    }
    _reading = Reading::Sound;
    return _written;
}

void SaveFolder::Forget() {
    _written.reset();
    _reading = Reading::Sound;
}

void SaveFolder::MarkDamaged() {
    _written.reset();
    _reading = Reading::Damaged;
}

void SaveFolder::Write(const RunSave& save) {
    FinishWrite();
    const fs::path fresh = Beside(Unfinished);
    try {
        WriteFiles(save, fresh);
    } catch (...) {
        std::error_code ignored;
        fs::remove_all(fresh, ignored);  // Frees the space, because the disk may be full.
        throw;
    }
    _written.reset();
    RenameFolder(fresh, Beside(Whole));
    _reading = Reading::Sound;
    FinishWrite();
    _written = save;
}

void SaveFolder::Delete() {
    _written.reset();
    FinishWrite();
    fs::remove_all(Beside(Unfinished));
    if (Exists()) RenameFolder(_folder, Beside(Unfinished));  // A half-deleted save would count as damaged.
    fs::remove_all(Beside(Unfinished));
}

void SaveFolder::WriteFiles(const RunSave& save, const fs::path& fresh) const {
    fs::remove_all(fresh);
    fs::create_directories(fresh);
    if (_reading != Reading::Sound) WriteFile(fresh / KeepsFormer, "");
    for (size_t place = 0; place < save.files.size(); ++place) {
        const SaveFile& file = save.files[place];
        const bool isOld = _written && _written->files[place] == file && Link(_folder / file.name, fresh / file.name);
        if (!isOld) WriteFile(fresh / file.name, WriteJson(FileSaveType{KeyOf(file.documents), file.documents}));
    }
}

void SaveFolder::KeepAside() {
    int number = 1;
    while (fs::exists(Beside(Damaged + std::to_string(number)))) ++number;
    if (fs::exists(_folder)) fs::rename(_folder, Beside(Damaged + std::to_string(number)));
}

void SaveFolder::FinishWrite() {
    if (!fs::exists(Beside(Whole))) return;
    fs::exists(Beside(Whole) / KeepsFormer) ? KeepAside() : void(fs::remove_all(_folder));
    RenameFolder(Beside(Whole), _folder);
}
