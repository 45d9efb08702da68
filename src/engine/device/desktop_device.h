#pragma once

#include <filesystem>

#include "engine/device/device.h"

// A computer with a desktop. Its id lies in a file, so that apps with folders of their own count as several devices.
class DesktopDevice : public Device {
public:
    explicit DesktopDevice(std::filesystem::path idFile) : _idFile(std::move(idFile)) {}

    std::string Id() override;
    std::string Language() const override;
    std::string Region() const override;
    Reachability Network() const override;

protected:
    void OpenPage(const std::string& link) override;

private:
    std::filesystem::path _idFile;
};
