#pragma once

#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/Events.h"
#include "engine/core/Type.h"
#include "game/Game.h"

namespace Game {

enum class ConsoleLogType { Log, Info, Warning, Error };
enum class ConsoleChannelType {
    Default = 0,
    Resources = 10,
    Network = 20,
    Debug = 30,
    Stopwatch = 40,
    Benchmark = 50,
    MemoryLeak = 60,
    Advertising = 70,
    Integration = 80,
    Purchase = 90,
    TrackUtility = 100,
    Notifications = 110,
};
ENUM(ConsoleLogType)
ENUM(ConsoleChannelType)

struct ConsoleLog {
    DateTime Date;  // the device's local time
    ConsoleLogType LogType;
    std::string Text;
    ConsoleChannelType Channel;
};

class ConsoleLogEvent : public Event {
public:
    static constexpr const char* ID = "ConsoleLog";
    ConsoleLogEvent(ConsoleLogType type, std::string text) : Event(ID), LogType(type), Text(std::move(text)) {}
    ConsoleLogType LogType;
    std::string Text;
};

// The game's log, from any thread. Lines are kept only while debug logging is on: the last 201 of them. They never go
// to the engine's log, whose faults come here.
class Console {
public:
    using Channel = ConsoleChannelType;
    static void Log(const std::string& text, Channel channel = Channel::Default) {
        Add(ConsoleLogType::Log, text, channel);
    }
    static void Info(const std::string& text, Channel channel = Channel::Default) {
        Add(ConsoleLogType::Info, text, channel);
    }
    static void Warning(const std::string& text, Channel channel = Channel::Default) {
        Add(ConsoleLogType::Warning, text, channel);
    }
    static void Error(const std::string& text, Channel channel = Channel::Default) {
        Add(ConsoleLogType::Error, text, channel);
    }
    static std::vector<ConsoleLog> GetFullConsoleLog();  // a copy, oldest first
    static void Clear();
    static void SetRecording(bool on);  // the switch of the settings manager

private:
    static void Add(ConsoleLogType type, const std::string& text, Channel channel);
};

}  // namespace Game
