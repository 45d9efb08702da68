#pragma once

#include "engine/containers/ordered_map.h"
#include "sim/core/consts.h"
#include "sim/core/match_setup.h"
#include "sim/save/model_basic.h"

struct DataUtilDao {
    OrderedMap<std::string, int> int_vals_dic_ser;
    OrderedMap<std::string, float> float_vals_dic_ser;
    OrderedMap<std::string, Fix> fixed_vals_dic_ser;
    OrderedMap<std::string, std::string> str_vals_dic_ser;
    RECORD(DataUtilDao, int_vals_dic_ser, float_vals_dic_ser, fixed_vals_dic_ser, str_vals_dic_ser)
};

// Small saved values, by key. Only ticks may set Fix values, because rules use them. The screen may set all others.
class DataUtil : public ModelBasic<DataUtilDao> {
public:
    explicit DataUtil(Scope& match) : ModelBasic(match, "others.json", "data_util") {
        if (const int fileBackTime = match.Need<MatchSetup>().fileBackTime)
            SetIntegerByKey(Consts::FileBackKey, fileBackTime);
    }

    void SetIntegerByKey(std::string_view key, int value) { Set(_dao.int_vals_dic_ser, key, value); }
    void SetFloatByKey(std::string_view key, float value) { Set(_dao.float_vals_dic_ser, key, value); }
    void SetFixByKey(std::string_view key, Fix value) { Set(_dao.fixed_vals_dic_ser, key, value); }
    void SetStringByKey(std::string_view key, std::string value) { Set(_dao.str_vals_dic_ser, key, std::move(value)); }

    int GetIntegerByKey(std::string_view key, int otherwise) const {
        return _dao.int_vals_dic_ser.GetValueOrDefault(key, otherwise);
    }
    float GetFloatByKey(std::string_view key, float otherwise) const {
        return _dao.float_vals_dic_ser.GetValueOrDefault(key, otherwise);
    }
    Fix GetFixByKey(std::string_view key, Fix otherwise) const {
        return _dao.fixed_vals_dic_ser.GetValueOrDefault(key, otherwise);
    }
    std::string GetStringByKey(std::string_view key, std::string otherwise) const {
        return _dao.str_vals_dic_ser.GetValueOrDefault(key, std::move(otherwise));
    }

    // For periodic work: returns true once per `interval`, and stores the time at `key`.
    bool TakeTurn(std::string_view key, Fix interval, Fix now, Fix otherwise = 0) {
        if (now < GetFixByKey(key, otherwise) + interval) return false;
        SetFixByKey(key, now);
        return true;
    }

private:
    template <typename T>
    void Set(OrderedMap<std::string, T>& values, std::string_view key, T value) {
        values[key] = std::move(value);
        MarkDirtyData();
    }
};
