#include "sim/match/load_run.h"

#include "sim/match/local_server.h"
#include "sim/match/match.h"

namespace {

// Throws if a document is missing, because its model would start anew in the middle of the run.
void CheckNoDocumentIsMissing(const RunSave& loaded, const RunSave& stored) {
    for (const SaveFile& file : stored.files) {
        for (const SaveDocumentDao& document : file.documents) {
            if (!loaded.GetDocumentByKey(file.name, document.key))
                throw std::runtime_error(file.name + " has no " + document.key);
        }
    }
}

}  // namespace

Task<std::optional<RunSave>> LoadRun(Scope& app, DataCenter& runs, const MatchSetup& setup) {
    return runs.LoadSaveAsync(setup.savePathType, [&app, setup](const RunSave& save) {
        LocalServer server;
        Match trial(app, setup, server, save);  // Never starts, so it writes nothing.
        CheckNoDocumentIsMissing(save, trial.Save());
        if (trial.Need<MatchSetup>().savePathType != setup.savePathType)
            throw std::runtime_error("it is a run of another kind");
    });
}
