#include "game/frame/Console.h"

#include <atomic>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/core/Task.h"
#include "game/frame/EventManager.h"

namespace Game {

ENUM_VALUES(ConsoleLogType, Log, Info, Warning, Error)
ENUM_VALUES(ConsoleChannelType, Default, Resources, Network, Debug, Stopwatch, Benchmark, MemoryLeak, Advertising,
            Integration, Purchase, TrackUtility, Notifications)

namespace {
constexpr size_t LongestText = 16000, MostLines = 201;  // characters, lines
std::atomic<bool> recording = false;
std::mutex mutex;
std::deque<ConsoleLog> lines;
const std::thread::id mainThread = std::this_thread::get_id();

std::string Cut(const std::string& text) {
    if (text.size() <= LongestText) return text;
    size_t characters = 0, end = 0;
    for (; end < text.size(); ++end)  // a character is its first byte and those that continue it
        if ((text[end] & 0xC0) != 0x80 && ++characters > LongestText) break;
    return text.substr(0, end);
}
}  // namespace

void Console::SetRecording(bool on) { recording = on; }

void Console::Add(ConsoleLogType type, const std::string& text, Channel channel) {
    if (!recording) return;
    std::string cut = Cut(text);
    {
        std::lock_guard lock(mutex);
        lines.push_back({DateTime::UtcNow() + DateTime::LocalOffset(), type, cut, channel});
        if (lines.size() > MostLines) lines.pop_front();
    }
    auto tell = [type, cut] { EventManager::DispatchEvent(ConsoleLogEvent(type, cut)); };
    if (std::this_thread::get_id() == mainThread)
        tell();
    else
        CallOnMainThread(tell);  // the bus belongs to the main thread
}

std::vector<ConsoleLog> Console::GetFullConsoleLog() {
    std::lock_guard lock(mutex);
    return {lines.begin(), lines.end()};
}

void Console::Clear() {
    std::lock_guard lock(mutex);
    lines.clear();
}

}  // namespace Game
