#pragma once

#include <filesystem>
#include <string_view>
#include <utility>

class Scope;

namespace RealNameConst {

inline constexpr std::string_view REALNAME = "RealName", PLAYERBIRTHNAMEDATA = "PlayerBirthNameData",
                                  PLAYTIMEPURCHASEDATA = "PlayTimePurchaseData";

}  // namespace RealNameConst

// Where the identity check keeps its files: a folder for each server, for two servers may give one number to two
// players. Files that are open already stay where they are when the folder is changed.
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
