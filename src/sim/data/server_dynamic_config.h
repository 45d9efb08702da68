#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/record/record.h"

// What the content server answers when the app starts: which data files and which version of the app are current.

struct CdnFileConfig {
    std::string cdn;  // From where it is downloaded.
    std::string md5;  // Of the downloaded bytes.
    std::string originName;
    int size = 0;  // Bytes.
    RECORD(CdnFileConfig, cdn, md5, originName, size)
};

struct ServerDynamicConfig {
    std::optional<std::vector<CdnFileConfig>> configFileList;
    std::optional<CdnFileConfig> apkInfo;
    std::string versionName;
    std::string appStoreLink;
    RECORD(ServerDynamicConfig, configFileList, apkInfo, versionName, appStoreLink)
};

struct ConfigFileMetaUnit {
    std::string file_name;
    std::string key;
    RECORD(ConfigFileMetaUnit, file_name, key)
};

struct ConfigFileMeta {
    std::vector<ConfigFileMetaUnit> file_list;
    RECORD(ConfigFileMeta, file_list)
};
