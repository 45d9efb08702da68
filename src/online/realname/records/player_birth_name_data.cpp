/*
 * Turns stored identity records into answers about the player's age, type and right to change
 * identity. Data finds the record under DataKey, which is the account id or one key for the whole
 * device, depending on the settings. From there the age questions read its BirthUnix, while
 * IsAdult, PlayerType and CanChangeRealName go through Age, which a cached age can raise. Each
 * lookup through Of stamps ActiveUnix, and RemoveOldData later ranks the records by that stamp.
 */
#include "online/realname/records/player_birth_name_data.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_data_save_path.h"
#include "online/realname/records/real_name_sundry.h"

namespace {

constexpr const char *HiddenName = "***", *MaxCacheAgeKey = "MaxCacheAge";

// Changes the map it is given, so the caller's records hold the hidden names afterwards too. An
// empty name stays empty.
std::string TextWithHiddenNames(PlayerBirthNameDatas::Map& records) {
    for (auto& [key, record] : records) {
        if (!record.Name.empty()) record.Name = HiddenName;
    }
    return JsonHelper::ToJson(records, true);
}

}  // namespace

PlayerBirthNameData PlayerBirthNameData::Clone() const {
    // Starts from a default record, so the clone has 0 in ActiveUnix and OriginUnix.
    PlayerBirthNameData clone;
    CopyTo(clone);
    return clone;
}

void PlayerBirthNameData::CopyTo(PlayerBirthNameData& target) const {
    // The assignment below overwrites every field, so both times are set aside first and put back
    // afterwards. A new field is thus copied without a change here.
    const int64_t activeUnix = target.ActiveUnix, originUnix = target.OriginUnix;
    target = *this;
    target.ActiveUnix = activeUnix;
    target.OriginUnix = originUnix;
}

std::string PlayerBirthNameData::ToString() const {
    return fmt::format("{},{},{},{},{},{},{}", Name, BirthUnix, RealNameNetHash, RemainModifyTimes, int(DataFrom),
                       IsCopy, OriginUnix);
}

PlayerBirthNameDatas::PlayerBirthNameDatas(Scope& app)
    : RealNameRecords(app, app.Get<RealNameDataSavePath>().PlayerBirthNameDataPath() / "PlayerBirthNameDatas.json",
                      TextWithHiddenNames),
      _data(app.Get<DataHelper>()),
      _common(app.Get<CommonAgent>()),
      _settings(app.Get<RealNameSettings>()),
      _sundry(app.Get<RealNameSundry>()) {}

// Keeps an identity that was learnt before the file was read, because it is newer.
void PlayerBirthNameDatas::Join(PlayerBirthNameData& learnt, const PlayerBirthNameData& stored) {
    // A pending identity counts as learnt although its BirthUnix may still be the default.
    // Otherwise the stored record replaces the other one whole, including its times.
    if (!learnt.GetIsVerified() && !learnt.PendingData.isPending) learnt = stored;
}

PlayerBirthNameData& PlayerBirthNameDatas::Of(const std::string& key) {
    PlayerBirthNameData& record = RecordOf(key);
    // Even a question such as IsVerified comes through here and counts as use.
    record.ActiveUnix = _sundry.NowUnix();
    return record;
}

std::string PlayerBirthNameDatas::DataKey() const {
    return _settings.Config().IsSavePlayerBirthSingle ? DeviceRealNameDataKey() : _sundry.AccountId().id;
}

std::string PlayerBirthNameDatas::DeviceRealNameDataKey() const {
    const std::string device = _common.Wrapper().ChannelName_DeviceId();
    // The prefix keeps the record shared by all accounts apart from the plain device record. With
    // the setting on, DataKey returns this same key.
    return _settings.Config().IsSavePlayerBirthSingle ? "DefaultPlayerBirthNameData_" + device : device;
}

DateTime PlayerBirthNameDatas::GetBirthday(const PlayerBirthNameData& data) const {
    return RealNameSundry::ToDateTime(data.BirthUnix);
}

int PlayerBirthNameDatas::GetRealAge(const PlayerBirthNameData& data) const {
    return _sundry.GetAge(GetBirthday(data));
}

bool PlayerBirthNameDatas::GetIsAdult(const PlayerBirthNameData& data) const {
    // Judges the given record alone. IsAdult can differ, because it uses the cached age if
    // UseMaxCacheAge is set.
    return GetRealAge(data) >= _settings.Config().AgeOfAdult;
}

int PlayerBirthNameDatas::MaxCacheAge() const { return _data.GetInt(MaxCacheAgeKey); }

void PlayerBirthNameDatas::SetMaxCacheAge(int age) { _data.SetInt(MaxCacheAgeKey, age); }

int PlayerBirthNameDatas::Age() {
    const int realAge = RealAge();
    if (!_settings.Config().UseMaxCacheAge) return realAge;
    // The cached age only rises here. With 18 cached, a real age of 16 still gives 18, and a real
    // age of 20 stores and returns 20.
    if (realAge > MaxCacheAge()) SetMaxCacheAge(realAge);
    return MaxCacheAge();
}

bool PlayerBirthNameDatas::IsAdult() { return Age() >= _settings.Config().AgeOfAdult; }

PlayerType PlayerBirthNameDatas::PlayerType() {
    // Has to come before IsAdult: a high cached age could make a player without a verified
    // identity count as an adult.
    if (!IsVerified()) return ::PlayerType::Visitor;
    return IsAdult() ? ::PlayerType::Adult : ::PlayerType::Children;
}

bool PlayerBirthNameDatas::CanChangeRealName() {
    const RealNameConfig& config = _settings.Config();
    const PlayerBirthNameData& data = Data();
    const bool isVerified = data.GetIsVerified();
    if (config.RealNameInfoFrom == RealNameInfoFrom::Channel)
        return config.CanChannelPullRealNameWindow && (!isVerified || config.CanChannelChangeRealName);
    // Comes before the test of isVerified, because a pending identity may be unverified and would
    // then be allowed regardless of CanPendingChangeRealName.
    if (data.PendingData.isPending) return config.CanPendingChangeRealName;
    if (!isVerified) return true;
    // An adult whose identity was only checked locally is not fixed, but still needs a remaining
    // change and CanChangeRealName.
    const bool isAdultsFixed = data.DataFrom != DataFrom::Local && IsAdult() && !config.CanAdultChangeRealName;
    return data.RemainModifyTimes > 0 && config.CanChangeRealName && !isAdultsFixed;
}

void PlayerBirthNameDatas::AddLocalChangeCount() {
    const int count = _sundry.LocalCheckChangedCount() + 1;
    _sundry.SetLocalCheckChangedCount(count);
    PlayerBirthNameData& data = Data();
    // With a maxCount of 5, the second change leaves 3. The clamp comes before the cast, because a
    // sixth change would give -1 and wrap to a huge unsigned number.
    data.RemainModifyTimes = uint32_t(std::max(0, _settings.Config().LocalCheckThreshold.maxCount - count));
    data.DataFrom = DataFrom::Local;
}

void PlayerBirthNameDatas::ClearData(PlayerBirthNameData& data) const {
    // CopyTo leaves ActiveUnix alone, so a cleared record keeps its rank in RemoveOldData.
    PlayerBirthNameData().CopyTo(data);
    data.OriginUnix = _sundry.NowUnix();
}

// Marks the records of the current account and of the device as just used, so that they are kept.
void PlayerBirthNameDatas::RemoveOldData() {
    Map& records = Records();
    const int64_t now = _sundry.NowUnix();
    for (const std::string& key : {DataKey(), DeviceRealNameDataKey()}) {
        // Uses Find because Of would create a record for a missing key.
        if (PlayerBirthNameData* used = records.Find(key)) used->ActiveUnix = now;
    }

    std::vector<std::pair<int64_t, std::string>> byUse;
    for (const auto& [key, record] : records) byUse.emplace_back(record.ActiveUnix, key);
    std::ranges::stable_sort(byUse, std::greater(), [](const auto& each) { return each.first; });
    // With 17 records, places 15 and 16 are removed. With 15 or fewer, the loop does nothing.
    for (size_t place = MaxSaveDataCount; place < byUse.size(); ++place) records.Remove(byUse[place].second);

    for (auto& [key, record] : records) {
        record.Name = HiddenName;
        // 0 means that no start was set. Counting from it would make the record look decades old.
        if (record.OriginUnix == 0) record.OriginUnix = now;
    }
    Save();
}
