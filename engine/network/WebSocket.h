#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Cancellation.h"

namespace Engine {

enum class WebSocketState { None, Connecting, Open, CloseSent, Closed, Aborted };
const char* NameOf(WebSocketState state);

class WebSocketError : public Error {
    using Error::Error;
};

// A client's websocket over ws:// or wss://, for use by one worker: every call waits until it is done, throws
// WebSocketError when it fails and CancelledError when nobody waits any more. Both close it for good: else a late reply
// could be taken for the one to the next request.
class WebSocket {
public:
    static constexpr uint16_t NormalClosure = 1000;
    static constexpr size_t LongestMessage = 16 << 20;  // bytes; a longer one is an error

    static bool StaysOnThisMachine(const std::string& url);  // so no network is needed

    explicit WebSocket(std::string subProtocol = "");
    ~WebSocket();
    // Certificates must be good for the host, by the authorities that the device trusts.
    void Connect(const std::string& url, const Cancellation& limit);
    void SendText(const std::string& text, const Cancellation& limit);
    std::string Receive(const Cancellation& limit);  // one whole message
    void Close(uint16_t code, const Cancellation& limit);
    WebSocketState State() const;

private:
    class Body;
    std::shared_ptr<Body> body;
};

}  // namespace Engine
