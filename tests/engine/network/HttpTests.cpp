#include "engine/network/Http.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

using namespace Engine;

namespace {

// Answers one visitor after the other, each by the path that he asks for.
class Server {
public:
    Server() : listening(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof address;
        auto* place = reinterpret_cast<sockaddr*>(&address);
        if (bind(listening, place, length) || listen(listening, 8) || getsockname(listening, place, &length))
            throw std::runtime_error("no server");
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        thread = std::thread([this] {
            for (int visitor; (visitor = accept(listening, nullptr, nullptr)) >= 0; close(visitor)) Serve(visitor);
        });
    }
    ~Server() {
        shutdown(listening, SHUT_RDWR);
        thread.join();
        close(listening);
    }
    std::string url;

private:
    static bool Send(int visitor, const std::string& text) {
        return send(visitor, text.data(), text.size(), MSG_NOSIGNAL) > 0;
    }
    static void Serve(int visitor) {
        char request[4096] = "";
        if (recv(visitor, request, sizeof request - 1, 0) <= 0) return;
        std::string path(request + 4, std::string_view(request).find(' ', 4) - 4);
        if (path == "/picture")
            Send(visitor, std::string("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\n\x89PN\0G", 43));
        else if (path == "/moved")
            Send(visitor, "HTTP/1.1 302 Found\r\nLocation: /picture\r\nContent-Length: 0\r\n\r\n");
        else if (path == "/file")
            Send(visitor, "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n");
        else if (path == "/endless") {
            Send(visitor, "HTTP/1.1 200 OK\r\n\r\n");
            while (Send(visitor, std::string(10000, 'x'))) {
            }
        } else if (path == "/silent")
            recv(visitor, request, sizeof request, 0);  // until he leaves
        else
            Send(visitor, "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nnone");
    }
    int listening;
    std::thread thread;
};

std::string FaultOf(const std::string& url, const HttpRules& rules) {
    try {
        return "answered " + HttpGet(url, Cancellation().Within(60), rules);
    } catch (const HttpError& fault) {
        return fault.what();
    }
}

}  // namespace

TEST(HttpTests, OnlyWholeAndAllowedAnswersAreTaken) {
    using testing::HasSubstr;
    Server server;
    HttpRules plain{.mostBytes = 100'000, .allowsPlain = true};
    const std::string picture("\x89PN\0G", 5);
    EXPECT_EQ(HttpGet(server.url + "/picture", Cancellation().Within(60), plain), picture);
    EXPECT_EQ(HttpGet(server.url + "/moved", Cancellation().Within(60), plain), picture);
    EXPECT_THAT(FaultOf(server.url + "/missing?token=secret", plain),
                testing::AllOf(HasSubstr("/missing: "), HasSubstr("404"), testing::Not(HasSubstr("secret"))));
    EXPECT_THAT(FaultOf(server.url + "/endless", plain), testing::Not(HasSubstr("answered")));
    EXPECT_THAT(FaultOf(server.url + "/file", plain), HasSubstr("rotocol"));
    EXPECT_THAT(FaultOf(server.url + "/picture", {}), HasSubstr("rotocol"));
    EXPECT_THAT(FaultOf("file:///etc/hostname", plain), HasSubstr("rotocol"));
    EXPECT_THAT(FaultOf("", plain), testing::Not(HasSubstr("answered")));
}

TEST(HttpTests, ASilentServerIsLeftInTime) {
    Server server;
    auto start = std::chrono::steady_clock::now();
    EXPECT_THROW(HttpGet(server.url + "/silent", Cancellation().Within(0.2), {.allowsPlain = true}), CancelledError);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(20));
}
