#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

class DataHelper;
class NativeBridge;
class Scope;

// An encrypted log of the purchases on this device. A record looks like "name;2024-05-01 08:30:00".
// The game does not add any records yet.
class PurchaseRecorder {
public:
    explicit PurchaseRecorder(Scope& app);

    // Adds the name and the time to the log, but not the order's id.
    void RecordPurchase(const std::string& name, const std::string& orderId);

    // Shows the records on a screen of the platform's side. Throws NativeError on a desktop.
    void ShowRecords();
    static void ShowRecords(NativeBridge& bridge, const std::vector<std::string>& records);

    // Loads the records on first use. Throws if the file can't be opened.
    std::vector<std::string>& records();
    void LoadRecords();
    void SaveRecords();
    std::filesystem::path FilePath() const;

private:
    Scope& _app;
    const DataHelper& _files;
    std::optional<std::vector<std::string>> _records;
};
