#pragma once

#include <filesystem>
#include <string_view>
#include <utility>

class Scope;

namespace RealNameConst {

inline constexpr std::string_view REALNAME = "RealName", PLAYERBIRTHNAMEDATA = "PlayerBirthNameData",
                                  PLAYTIMEPURCHASEDATA = "PlayTimePurchaseData";

}  // namespace RealNameConst

// The folder for the files of the identity check. Each server has a folder of its own.
class RealNameDataSavePath {
public:
    explicit RealNameDataSavePath(Scope& app);

    const std::filesystem::path& RootPath() const { return _rootPath; }
    void SetSavePath(std::filesystem::path path) { _rootPath = std::move(path); }

    std::filesystem::path PlayerBirthNameDataPath() const { return _rootPath / RealNameConst::PLAYERBIRTHNAMEDATA; }
    std::filesystem::path PlayTimePurchaseDataPath() const { return _rootPath / RealNameConst::PLAYTIMEPURCHASEDATA; }

private:
    std::filesystem::path _rootPath;
};
