/*
 * Makes a uniquely named folder under /tmp and removes it with its contents on destruction;
 * copying is deleted, so one object owns each folder.
 */
#pragma once

#include <stdlib.h>

#include <filesystem>

// A folder that is gone with its test.
class TemporaryFolder {
public:
    TemporaryFolder() {
        // mkdtemp writes the final name over the X's, so this has to be a writable array.
        char name[] = "/tmp/test_XXXXXX";
        _path = mkdtemp(name);
    }
    ~TemporaryFolder() { std::filesystem::remove_all(_path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    std::filesystem::path operator/(const std::filesystem::path& inside) const { return _path / inside; }
    const std::filesystem::path& Path() const { return _path; }

private:
    std::filesystem::path _path;
};
