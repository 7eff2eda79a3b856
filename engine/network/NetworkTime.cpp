#include "engine/network/NetworkTime.h"

#include <netdb.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <array>
#include <cstring>
#include <memory>

#include "engine/core/Errors.h"

namespace Engine {

uint32_t SwapEndianness(uint32_t x) { return __builtin_bswap32(x); }

DateTime ReadNetworkTime(std::span<const uint8_t, 48> reply) {
    constexpr size_t Sent = 40;  // when the server sent it: seconds since 1900, and parts of one
    uint32_t seconds = 0, fraction = 0;
    std::memcpy(&seconds, reply.data() + Sent, 4);
    std::memcpy(&fraction, reply.data() + Sent + 4, 4);
    int64_t milliseconds = int64_t{SwapEndianness(seconds)} * 1000 + ((int64_t{SwapEndianness(fraction)} * 1000) >> 32);
    return DateTime(1900, 1, 1) + TimeSpan{milliseconds * (TimeSpan::PerSecond / 1000)};
}

DateTime AskNetworkTime(const std::string& host) {
    addrinfo wanted{.ai_socktype = SOCK_DGRAM};
    addrinfo* found = nullptr;
    if (getaddrinfo(host.c_str(), "123", &wanted, &found)) throw Error("no time server \"" + host + "\"");
    std::unique_ptr<addrinfo, void (*)(addrinfo*)> place(found, freeaddrinfo);

    struct Socket {
        int handle;
        ~Socket() { close(handle); }
    } socket{::socket(place->ai_family, SOCK_DGRAM, 0)};
    timeval patience{.tv_sec = 3, .tv_usec = 0};
    setsockopt(socket.handle, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    std::array<uint8_t, 48> packet{0x1B};  // a client's question, version 3
    bool isAnswered = connect(socket.handle, place->ai_addr, place->ai_addrlen) == 0 &&
                      send(socket.handle, packet.data(), packet.size(), 0) == ssize_t{48} &&
                      recv(socket.handle, packet.data(), packet.size(), 0) == ssize_t{48};
    if (!isAnswered) throw Error("\"" + host + "\" doesn't tell the time");
    return ReadNetworkTime(packet);
}

}  // namespace Engine
