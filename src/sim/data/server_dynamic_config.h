#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/record/record.h"

// Files that a server offers for download.

struct CdnFileConfig {
    std::string cdn;  // The URL of the download.
    std::string md5;  // The MD5 of the downloaded bytes.
    std::string originName;
    int size = 0;  // In bytes.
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
