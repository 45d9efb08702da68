/*
 * Chooses the root folder once, in the constructor: the server's own folder if the scope has
 * ServiceSettings, or else the internal persistent folder, with REALNAME appended.
 */
#include "online/realname/records/real_name_data_save_path.h"

#include "engine/base/scope.h"
#include "engine/files/folders.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/services/service_settings.h"

RealNameDataSavePath::RealNameDataSavePath(Scope& app) {
    const auto* server = app.Find<ServiceSettings>();
    const std::filesystem::path folder =
        server ? server->ServerFolder(app.Need<Folders>()) : app.Get<DataHelper>().InternalPersistentPath();
    _rootPath = folder / RealNameConst::REALNAME;
}
