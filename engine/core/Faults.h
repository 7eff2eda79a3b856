#pragma once

#include "engine/core/Errors.h"

namespace Engine {

// What the processor refuses: a whole number divided by zero, a use of something that is not there, a recursion
// without an end.
class ProcessorFault : public Error {
    using Error::Error;
};

// From this call on such a fault is thrown where it happens, so that it ends one handler and not the process. A net
// under the checks of Ref, Ptr and List, not a replacement. All code has to be compiled with -fnon-call-exceptions and
// -fno-enforce-eh-specs. Still the process ends where the compiler saw that a function throws nothing by itself: in a
// destructor, or in a small function of the same source that only asks another one for its size.
// A use of any other forbidden address still ends the process: memory is damaged then, and nothing can be saved.
void CatchProcessorFaults();  // on the main thread

}  // namespace Engine
