#include "engine/core/Pointers.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/core/Errors.h"

namespace Engine {

void ThrowNone(const std::type_info& type) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    throw NoneError(std::string(name ? name.get() : type.name()) + " was used while none");
}

Living::Living() : line(new Lifeline{.body = this, .holds = 1}) {}

Living::~Living() {
    line->alive = false;
    line->body = nullptr;
    if (line->refs == 0) delete line;
}

void Lifeline::Release() {
    if (--holds == 0) delete body;
}

void Lifeline::Forget() {
    if (--refs == 0 && !body) delete this;
}

}  // namespace Engine
