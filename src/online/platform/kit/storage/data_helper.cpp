#include "online/platform/kit/storage/data_helper.h"

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/text/unicode.h"

DataHelper::DataHelper(Scope& app) : DataHelper(app.Need<Folders>(), app.Need<Preferences>()) {}

void DataHelper::DeleteData() {
    _values.EraseAll();
    Save();
    DataDeleted.Raise();
}

DataHelper::Path DataHelper::ReadOnlyPath(std::string_view name) const {
    return _folders.readOnly / Path(name).relative_path();
}

DataHelper::Path DataHelper::PersistentPath(std::string_view name) const {
    return _folders.persistent / Path(name).relative_path();
}

DataHelper::Path DataHelper::InternalPath(std::string_view name) const {
    return InternalPersistentPath() / Path(name).relative_path();
}

DataHelper::Path DataHelper::InternalPersistentPath() const {
    if (!askFilesFolder) return PersistentPath("files");
    Path folder = _folders.persistent;
    Guarded("The private folder is unknown", [&] { folder = askFilesFolder(); });
    return folder;
}

std::string DataHelper::ReadFile(const Path& path) const {
    const std::optional<std::string> text = ::ReadFile(path);
    if (text) return DecodeTextFile(*text);
    if (LiesIn(path, _folders.readOnly)) return "";
    throw std::filesystem::filesystem_error("cannot read", path,
                                            std::make_error_code(std::errc::no_such_file_or_directory));
}

std::string DataHelper::ReadByte(const Path& path) const { return ::ReadFile(path).value_or(""); }

void DataHelper::WriteFile(const Path& path, std::string_view contents) const {
    if (LiesIn(path, _folders.readOnly)) return LogError("无法在非编辑器平台中向streamingAssetsPath写入数据");
    ::WriteFile(path, contents);
}

void DataHelper::WriteByte(const Path& path, std::string_view contents) const {
    if (!LiesIn(path, _folders.persistent))
        return LogError("无法在非编辑器平台中向persistentDataPath以外的路径写入数据");
    ::WriteFile(path, contents);
}
