#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace Engine {

// Answers texts over websockets, all on the thread that runs it: what it calls needs no locks, and must not wait.
class WebSocketServer {
public:
    struct Settings {
        uint16_t port = 0;             // 0: any free one
        std::string certificate, key;  // PEM files. Without them: no TLS, and only this machine is served
        size_t longestMessage = 64 << 10;
        int idleSeconds = 300;        // after which a silent connection is closed
        int certificateSeconds = 60;  // after which its files are read again, for the next connection
        int mostConnections = 10'000;
        int mostOfOneMachine = 200;  // but for this one: it may pass on what others ask
    };
    using Answer = std::function<std::string(const std::string& text)>;
    // Makes the answerer of each new connection, which may keep what belongs to it.
    using Connected = std::function<Answer(const std::string& machine)>;
    // Throws when the port is taken or a file can't be read.
    WebSocketServer(const Settings& settings, Connected connected);
    ~WebSocketServer();

    // What counts as one machine: an IPv4 address, or an IPv6 network, since a home has a whole one. Empty: this one.
    static std::string MachineOf(const std::string& address);

    uint16_t Port() const;
    void Run();   // until it is stopped, or the process is asked to end
    void Stop();  // from any thread

private:
    class Body;
    std::unique_ptr<Body> body;
};

}  // namespace Engine
