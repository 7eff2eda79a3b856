#include "engine/core/Guard.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace Engine {

void ReportFault(std::exception_ptr fault) {
    try {
        std::rethrow_exception(fault);
    } catch (const Error& error) {
        Log::Exception(error.what(), error.StackTrace());
    } catch (const std::exception& error) {
        Log::Exception(error.what(), "");
    } catch (...) {
        Log::Exception("unknown fault", "");
    }
}

}  // namespace Engine
