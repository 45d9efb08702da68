#include "online/platform/bridge/purchase_recorder.h"

#include "engine/base/scope.h"
#include "engine/files/paths.h"
#include "engine/time/wall_clock.h"
#include "online/platform/bridge/native_bridge.h"
#include "online/platform/kit/storage/json_util.h"
#include "settings.h"

PurchaseRecorder::PurchaseRecorder(Scope& app) : _app(app), _files(app.Get<DataHelper>()) {}

void PurchaseRecorder::RecordPurchase(const std::string& name, const std::string&) {
    records().push_back(name + ";" + FormatDateTime(_app.Get<WallClock>().Now().Local(), "%Y-%m-%d %H:%M:%S"));
    SaveRecords();
}

void PurchaseRecorder::ShowRecords() { ShowRecords(_app.Need<NativeBridge>(), records()); }

void PurchaseRecorder::ShowRecords(NativeBridge& bridge, const std::vector<std::string>& records) {
    bridge.Class("com.pandrelsdk.purchaserecorder.PurchaseManager")->Call("showInfos", bridge.Activity(), records);
}

std::vector<std::string>& PurchaseRecorder::records() {
    if (!_records) LoadRecords();
    return *_records;
}

void PurchaseRecorder::LoadRecords() {
    std::optional<std::vector<std::string>> stored;
    if (_files.Exists(FilePath()) && !std::filesystem::is_empty(FilePath())) {
        stored = JsonUtil::LoadJsonWithCrypt<std::vector<std::string>>(_files, FilePath(), Settings::PurchaseLogKey);
        if (!stored) KeepAsDamaged(FilePath());
    }
    _records = std::move(stored).value_or(std::vector<std::string>());
}

void PurchaseRecorder::SaveRecords() {
    JsonUtil::SaveJsonWithCrypt(_files, records(), FilePath(), Settings::PurchaseLogKey);
}

std::filesystem::path PurchaseRecorder::FilePath() const { return _files.PersistentPath("/purchase_records.bytes"); }
