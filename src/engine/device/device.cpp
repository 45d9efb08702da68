#include "engine/device/device.h"

#include <strings.h>

#include "engine/base/log.h"

bool Device::OpenLink(const std::string& link) {
    for (const std::string scheme : {"http://", "https://"}) {
        if (strncasecmp(link.c_str(), scheme.c_str(), scheme.size()) == 0) return OpenPage(link);
    }
    LogWarning("Refused to open a link that is no web page: {}", link.substr(0, link.find_first_of(":/?")));
    return false;
}
