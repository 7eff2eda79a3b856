#include "engine/core/Log.h"

#include <cstdio>
#include <map>
#include <mutex>

namespace Engine {

namespace {
struct Callbacks {
    std::mutex mutex;
    std::map<int, Log::Callback> list;
    int next = 1;
    bool printing = true;
};
Callbacks& All() {
    static Callbacks callbacks;
    return callbacks;
}
}  // namespace

void Log::Write(Type type, const std::string& condition, const std::string& stackTrace) {
    static const char* names[] = {"error", "assert", "warning", "log", "exception"};
    std::map<int, Callback> list;
    {
        std::lock_guard lock(All().mutex);
        list = All().list;
        if (All().printing)
            std::fprintf(stderr, "[%s] %s\n%s", names[static_cast<int>(type)], condition.c_str(), stackTrace.c_str());
    }
    for (auto& [number, callback] : list) callback(condition, stackTrace, type);
}

int Log::AddCallback(Callback callback) {
    std::lock_guard lock(All().mutex);
    All().list[All().next] = std::move(callback);
    return All().next++;
}

void Log::RemoveCallback(int number) {
    std::lock_guard lock(All().mutex);
    All().list.erase(number);
}

void Log::SetPrinting(bool printing) {
    std::lock_guard lock(All().mutex);
    All().printing = printing;
}

}  // namespace Engine
