#pragma once

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <string>

// A new empty folder, deleted with this object.
class TemporaryFolder {
public:
    TemporaryFolder() : TemporaryFolder(std::filesystem::temp_directory_path()) {}
    explicit TemporaryFolder(const std::filesystem::path& parent) {
        std::string name = parent / "ardentide_XXXXXX";
        if (!mkdtemp(name.data())) throw std::filesystem::filesystem_error("no temporary folder", name, LastError());
        _path = name;
    }
    ~TemporaryFolder() { std::filesystem::remove_all(_path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    std::filesystem::path operator/(const std::filesystem::path& inside) const { return _path / inside; }
    const std::filesystem::path& Path() const { return _path; }

private:
    static std::error_code LastError() { return {errno, std::generic_category()}; }

    std::filesystem::path _path;
};
