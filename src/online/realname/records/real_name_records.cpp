/*
 * Sets the root path for identity files from ServiceSettings if the scope has them, or else from
 * DataHelper's internal persistent path.
 */
#include "online/realname/records/real_name_records.h"

#include "engine/base/scope.h"
#include "online/services/service_settings.h"

RealNameDataSavePath::RealNameDataSavePath(Scope& app) {
    const auto* server = app.Find<ServiceSettings>();
    const std::filesystem::path folder =
        server ? server->ServerFolder(app.Need<Folders>()) : app.Get<DataHelper>().InternalPersistentPath();
    _rootPath = folder / RealNameConst::REALNAME;
}
