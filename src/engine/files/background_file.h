#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "engine/files/files.h"
#include "engine/task/workers.h"

// Keeps a file up to date with data in memory, on a worker thread.
// Make it the last member of its owner, because its destructor may ask the owner for the content.
class BackgroundFile : public Owner {
public:
    // `things` names the content in the log: "Preferences".
    BackgroundFile(std::string things, std::filesystem::path path, MainThread& mainThread, Workers& workers,
                   FileAccess access, std::function<std::string()> content);
    ~BackgroundFile();
    BackgroundFile(const BackgroundFile&) = delete;
    BackgroundFile& operator=(const BackgroundFile&) = delete;

    const std::filesystem::path& Path() const;

    void Changed();

    // Writes all changes to the disk before it returns.
    void Flush();

    // Deletes the file and discards unwritten changes.
    void Delete();

private:
    class Target;

    Task<> SaveChanges();

    const std::string _things;
    MainThread& _mainThread;
    Workers& _workers;
    const std::shared_ptr<Target> _target;
    const std::function<std::string()> _content;
    bool _changed = false;
    bool _saving = false;
};
