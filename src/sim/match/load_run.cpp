#include "sim/match/load_run.h"

#include "sim/match/local_server.h"
#include "sim/match/match.h"

Task<std::optional<RunSave>> LoadRun(Scope& app, DataCenter& runs, const MatchSetup& setup) {
    return runs.LoadSaveAsync(setup.savePathType, [&app, setup](const RunSave& save) {
        // A model without its document would begin anew, in the middle of a run.
        for (const SaveFile& file : save.files) {
            if (file.documents.empty()) throw std::runtime_error(file.name + " is empty");
        }
        LocalServer server;
        const Match trial(app, setup, server, save);  // It never starts, so it saves nothing.
        if (trial.Need<MatchSetup>().savePathType != setup.savePathType)
            throw std::runtime_error("it is a run of another kind");
    });
}
