#pragma once

#include <filesystem>
#include <stdexcept>

struct FolderInUse : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Keeps a folder to one holder among all that ask for it this way. The system holds the lock and nothing is written, so
// it ends with its process however that ends, and a folder that is read-only can have one.
class FolderLock {
public:
    // Makes the folder where needed. Throws FolderInUse when another has it, else std::filesystem::filesystem_error.
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int _descriptor;
};
