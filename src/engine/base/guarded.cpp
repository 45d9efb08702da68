/*
 * Turns a caught exception into a line of the error log by throwing it again and sorting it by
 * type.
 */
#include "engine/base/guarded.h"

#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "engine/base/worker_ended.h"

void LogFailure(std::string_view heading, const std::exception_ptr& failure) {
    try {
        // The pointer must not be null. WorkerEnded derives from std::exception, so its handler
        // has to come first to keep it silent.
        std::rethrow_exception(failure);
    } catch (const WorkerEnded&) {
    } catch (const std::exception& known) {
        LogError("{}: {}", heading, known.what());
    } catch (...) {
        LogError("{}: unknown failure", heading);
    }
}

void LogFailure(const std::type_info& failed, const std::exception_ptr& failure) {
    LogFailure(TypeName(failed) + " failed", failure);
}
