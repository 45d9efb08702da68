#pragma once

#include <cstdlib>
#include <filesystem>

// A folder of this test program's own, since others run beside it. It goes when the program ends.
inline const std::filesystem::path& TestFolder() {
    static const struct Folder {
        Folder() {
            char name[] = "/tmp/ardentide_testXXXXXX";
            path = mkdtemp(name);
        }
        ~Folder() { std::filesystem::remove_all(path); }
        std::filesystem::path path;
    } folder;
    return folder.path;
}
