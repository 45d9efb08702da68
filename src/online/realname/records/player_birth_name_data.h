#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "engine/record/record.h"
#include "engine/time/date_time.h"
#include "online/realname/records/real_name_records.h"

class CommonAgent;
class DataHelper;
class RealNameSettings;
class RealNameSundry;
class Scope;

enum class PlayerType { Visitor, Children, Adult };
enum class DataFrom { Local, Channel, PandrelServer };

// The known identity of an account or a device. Saving it replaces the name by "***".
struct PlayerBirthNameData {
    static constexpr int64_t DefaultBirthUnix = std::numeric_limits<int64_t>::max();  // Means not verified.

    // Whether the server is still checking the player's identity, and when the game last asked for the result. The game
    // does not use `pendingUnix`.
    struct Pending {
        bool isPending = false;
        int64_t pendingUnix = 0, lastRequestUnix = 0;
        RECORD(Pending, Named(isPending, "Item1"), Named(pendingUnix, "Item2"), Named(lastRequestUnix, "Item3"))
    };

    std::string Name;
    int64_t BirthUnix = DefaultBirthUnix;
    uint32_t RealNameNetHash = 0;
    uint32_t RemainModifyTimes = 0;
    ::DataFrom DataFrom{};
    bool IsCopy = false;
    Pending PendingData;
    int64_t ActiveUnix = 0;  // When the record was last used.
    int64_t OriginUnix = 0;  // The days in LimitPlayerBirthDataMaxCache count from this time.

    bool GetIsVerified() const { return BirthUnix != DefaultBirthUnix; }

    // Both leave out ActiveUnix and OriginUnix.
    PlayerBirthNameData Clone() const;
    void CopyTo(PlayerBirthNameData& target) const;

    std::string ToString() const;  // Contains the date of birth, so never log it.

    RECORD(PlayerBirthNameData, Name, BirthUnix, RealNameNetHash, RemainModifyTimes, DataFrom, IsCopy, PendingData,
           ActiveUnix, OriginUnix)
};

// The identities that this device knows. Look up a record again after a co_await: it may have been removed.
class PlayerBirthNameDatas final : public RealNameRecords<PlayerBirthNameData> {
public:
    static constexpr size_t MaxSaveDataCount = 15;

    explicit PlayerBirthNameDatas(Scope& app);

    // Data, DeviceRealNameData and Of set the record's ActiveUnix to now, and create a missing record.
    PlayerBirthNameData& Data() override { return Of(DataKey()); }
    PlayerBirthNameData& DeviceRealNameData() { return Of(DeviceRealNameDataKey()); }
    PlayerBirthNameData& Of(const std::string& key);
    std::string DataKey() const;
    std::string DeviceRealNameDataKey() const;

    bool IsPending() { return Data().PendingData.isPending; }
    bool IsVerified() { return Data().GetIsVerified(); }
    DateTime BirthDay() { return GetBirthday(Data()); }
    int RealAge() { return GetRealAge(Data()); }
    int Age();  // RealAge, or the highest RealAge that this device has seen if UseMaxCacheAge is set.
    bool IsAdult();
    ::PlayerType PlayerType();
    bool CanChangeRealName();

    DateTime GetBirthday(const PlayerBirthNameData& data) const;
    int GetRealAge(const PlayerBirthNameData& data) const;
    bool GetIsAdult(const PlayerBirthNameData& data) const;

    int MaxCacheAge() const;
    void SetMaxCacheAge(int age);

    // Counts a change of identity that no server has checked, and recalculates RemainModifyTimes. Call Save afterwards.
    void AddLocalChangeCount();

    void ClearData(PlayerBirthNameData& data) const;

    // Keeps the MaxSaveDataCount records that were used last.
    void RemoveOldData();

private:
    void Join(PlayerBirthNameData& learnt, const PlayerBirthNameData& stored) override;

    DataHelper& _data;
    CommonAgent& _common;
    RealNameSettings& _settings;
    RealNameSundry& _sundry;
};
