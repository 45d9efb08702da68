#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

class DataHelper;
class NativeBridge;
class Scope;

// An enciphered log of what was bought on this device: "name;2024-05-01 08:30:00".
class PurchaseRecorder {
public:
    explicit PurchaseRecorder(Scope& app);

    // The order's id is not kept.
    void RecordPurchase(const std::string& name, const std::string& orderId);

    // On a screen of the platform's side. Throws NativeError without a platform's side.
    void ShowRecords();
    static void ShowRecords(NativeBridge& bridge, const std::vector<std::string>& records);

    // Loaded on first use. A damaged file is kept beside the next one. Throws when the file cannot be opened just now.
    std::vector<std::string>& records();
    void LoadRecords();
    void SaveRecords();
    std::filesystem::path FilePath() const;

private:
    Scope& _app;
    const DataHelper& _files;
    std::optional<std::vector<std::string>> _records;
};
