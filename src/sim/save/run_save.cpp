#include "sim/save/run_save.h"

#include "engine/base/absent_error.h"

namespace {

auto& FindFile(auto& save, std::string_view name) {
    const auto file = std::ranges::find(save.files, name, &SaveFile::name);
    if (file == save.files.end()) throw AbsentError("save file " + std::string(name));
    return *file;
}

}  // namespace

const std::string* RunSave::GetDocumentByKey(std::string_view file, std::string_view key) const {
    const auto& documents = FindFile(*this, file).documents;
    const auto document = std::ranges::find(documents, key, &SaveDocumentDao::key);
    return document == documents.end() ? nullptr : &document->content.Get();
}

void RunSave::SaveByKey(std::string_view file, std::string_view key, SavedText content) {
    auto& documents = FindFile(*this, file).documents;
    const auto document = std::ranges::find(documents, key, &SaveDocumentDao::key);
    if (document == documents.end()) {
        documents.push_back({std::string(key), std::move(content)});
    } else {
        document->content = std::move(content);
    }
}
