#include "engine/core/Faults.h"

#include <signal.h>
#include <ucontext.h>

#include <cstdint>
#include <vector>

namespace Engine {

namespace {

constexpr uintptr_t NeverMapped = 64 << 10;  // members of an object that is not there lie below
constexpr uintptr_t NearStack = 1 << 20;     // a single frame is never larger

uintptr_t StackPointer([[maybe_unused]] const void* context) {
#if defined(__x86_64__)
    return static_cast<uintptr_t>(static_cast<const ucontext_t*>(context)->uc_mcontext.gregs[REG_RSP]);
#elif defined(__aarch64__)
    return static_cast<const ucontext_t*>(context)->uc_mcontext.sp;
#else
    return 0;
#endif
}

void Throw(int signal, siginfo_t* info, void* context) {
    if (signal == SIGFPE) throw ProcessorFault("a whole number was divided by zero");
    auto address = reinterpret_cast<uintptr_t>(info->si_addr);
    if (info->si_code == SEGV_MAPERR && address < NeverMapped)
        throw ProcessorFault("something was used that is not there");
    if (address + NearStack > StackPointer(context) && address < StackPointer(context) + NearStack)
        throw ProcessorFault("functions called each other without an end");
    struct sigaction usual {};
    usual.sa_handler = SIG_DFL;
    sigaction(signal, &usual, nullptr);  // on return the same instruction faults again, now for good
}

}  // namespace

void CatchProcessorFaults() {
    // An exhausted stack has no room for the handler.
    static std::vector<char> ownStack(256 << 10);
    stack_t stack{};
    if (sigaltstack(nullptr, &stack) == 0 && (stack.ss_flags & SS_DISABLE)) {
        stack = {.ss_sp = ownStack.data(), .ss_flags = 0, .ss_size = ownStack.size()};
        sigaltstack(&stack, nullptr);
    }
    struct sigaction action {};
    action.sa_sigaction = Throw;
    // The handler is left by an exception: the signal must not stay blocked.
    action.sa_flags = SA_SIGINFO | SA_NODEFER | SA_ONSTACK;
    sigaction(SIGFPE, &action, nullptr);
    sigaction(SIGSEGV, &action, nullptr);
}

}  // namespace Engine
