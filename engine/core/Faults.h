#pragma once

#include "engine/core/Errors.h"

namespace Engine {

// What the processor refuses: a whole number divided by zero, a use of something that is not there, a recursion
// without an end.
class ProcessorFault : public Error {
    using Error::Error;
};

// From this call on such a fault is thrown where it happens, so that it ends one handler and not the process. A net
// under the checks of Ref, Ptr and List, not a replacement. All code has to be compiled with -fnon-call-exceptions;
// what the compiler knows to throw nothing still ends the process.
// A use of any other forbidden address still ends the process: memory is damaged then, and nothing can be saved.
void CatchProcessorFaults();  // on the main thread

}  // namespace Engine
