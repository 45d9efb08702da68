#include "engine/files/background_file.h"

#include <mutex>
#include <optional>

#include "engine/base/log.h"

// The file and its newest content, shared with the worker that writes it.
class BackgroundFile::Target {
public:
    Target(std::filesystem::path path, FileAccess access) : path(std::move(path)), _access(access) {}

    void SetContent(std::string content) {
        std::lock_guard lock(_mutex);
        _content = std::move(content);
    }
    void Write() {
        std::lock_guard lock(_mutex);
        if (!_content) return;
        WriteFile(path, *_content, _access);
        _content.reset();  // Never written twice, because another running game may change the file.
    }
    void Delete() {
        std::lock_guard lock(_mutex);
        _content.reset();
        std::filesystem::remove(path);
    }

    const std::filesystem::path path;

private:
    const FileAccess _access;
    std::mutex _mutex;
    std::optional<std::string> _content;
};

BackgroundFile::BackgroundFile(std::string things, std::filesystem::path path, MainThread& mainThread, Workers& workers,
                               FileAccess access, std::function<std::string()> content)
    : _things(std::move(things)),
      _mainThread(mainThread),
      _workers(workers),
      _target(std::make_shared<Target>(std::move(path), access)),
      _content(std::move(content)) {}

BackgroundFile::~BackgroundFile() {
    try {
        Flush();
    } catch (const std::exception& error) {
        LogError("{} are lost: {}", _things, error.what());
    }
}

const std::filesystem::path& BackgroundFile::Path() const { return _target->path; }

void BackgroundFile::Changed() {
    _changed = true;
    if (!_saving) SaveChanges();
}

void BackgroundFile::Flush() {
    if (_changed) _target->SetContent(_content());
    _target->Write();
    _changed = false;
}

void BackgroundFile::Delete() {
    _changed = false;
    _target->Delete();
}

Task<> BackgroundFile::SaveChanges() {
    _saving = true;
    while (_changed) {
        co_await _mainThread.Delay(0);  // Waits for further changes in this frame.
        if (!_changed) break;           // Flushed or deleted meanwhile.
        _target->SetContent(_content());
        _changed = false;
        try {
            co_await _workers.Run(&Target::Write, _target);
        } catch (const std::exception& error) {
            LogError("{} are not saved: {}", _things, error.what());
            _changed = true;  // The next change or flush tries again.
            break;
        }
    }
    _saving = false;
}
