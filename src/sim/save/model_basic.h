#pragma once

#include "engine/base/scope.h"
#include "sim/save/run_save.h"

// Base of the models. A model keeps its state in a record that is saved with the run:
//
//     class HarvestModel : public ModelBasic<HarvestDao> {
//     public:
//         explicit HarvestModel(Scope& match) : ModelBasic(match, "save.json", "harvest_model") {
//             if (!IsRestored()) _dao.fields = FieldsAtStart;
//         }
//     };
//
// Players go on with runs that older versions have saved:
// - A new model must save nothing while its record is empty, like SystemIntroModel. Otherwise LoadRun refuses old runs.
// - A plain enum is saved as a number, so new enumerators belong at the end.
template <typename Dao>
class ModelBasic : public Owner {
public:
    ModelBasic(Scope& match, std::string_view file, std::string_view key)
        : _save(match.Need<RunSave>()), _file(file), _key(key) {
        if (const std::string* document = _save.GetDocumentByKey(file, key)) {
            ReadJson(*document, _dao, key);
            _isRestored = true;
        }
        match.Need<EventBus>().Listen<SERIALIZE_MONO_SAVE>(*this, [this] { OnSyncSave(); });
    }
    virtual ~ModelBasic() = default;

    const Dao& Data() const { return _dao; }

protected:
    // Whether the record comes from the run's save. Otherwise it is new.
    bool IsRestored() const { return _isRestored; }

    // To be called after every change of the record. Unchanged records are not saved again.
    void MarkDirtyData() { _isDirty = true; }

    // Saves the record if it has changed. A model with state outside the record overrides this, and copies that state
    // into the record first.
    virtual void OnSyncSave() {
        if (_isDirty) _save.SaveByKey(_file, _key, SavedText::Of(_dao));
        _isDirty = false;
    }

    Dao _dao;

private:
    RunSave& _save;
    std::string _file, _key;
    bool _isRestored = false;
    bool _isDirty = true;
};
