#pragma once

#include <functional>
#include <string>

namespace Engine {

// The engine's own log. Faults caught by the loop arrive here too, as exceptions with their stack trace.
class Log {
public:
    enum class Type { Error, Assert, Warning, Log, Exception };
    // Called on the thread that logged, for every entry.
    using Callback = std::function<void(const std::string& condition, const std::string& stackTrace, Type type)>;

    static void Write(Type type, const std::string& condition, const std::string& stackTrace = "");
    static void Info(const std::string& text) { Write(Type::Log, text); }
    static void Warning(const std::string& text) { Write(Type::Warning, text); }
    static void Error(const std::string& text) { Write(Type::Error, text); }
    static void Exception(const std::string& text, const std::string& stackTrace) {
        Write(Type::Exception, text, stackTrace);
    }

    static int AddCallback(Callback callback);  // returns the number to remove it by
    static void RemoveCallback(int number);
    static void SetPrinting(bool printing);  // to the standard error stream; on unless a test wants silence
};

}  // namespace Engine
