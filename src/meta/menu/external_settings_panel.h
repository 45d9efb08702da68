#pragma once

#include <optional>

#include "engine/task/task.h"
#include "view/ui/framework/screens/eui_base_view.h"

// The settings panel of the menu. It can also upload the saved run.
class ExternalSettingsPanel : public EUIBasePanel {
public:
    Ref<Object> SelectionTabHolder, privacy, upload;

    void OnClickLanguage();
    void OnClickQuit();
    void ShowPrivicyPanel();
    void ReportCrashDocument();

    RECORD_OF_BASE(ExternalSettingsPanel, EUIBasePanel, SelectionTabHolder, privacy, upload)
    HANDLERS(ExternalSettingsPanel, OnClickLanguage, OnClickQuit, ReportCrashDocument, ShowPrivicyPanel)

private:
    void OnAwake() override;
    Task<> UploadSave();

    std::optional<Task<>> _uploading;
};
