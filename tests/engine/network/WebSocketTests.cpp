#include "engine/network/WebSocket.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <atomic>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "engine/core/Log.h"
#include "engine/network/Turns.h"
#include "engine/network/WebSocketServer.h"

using namespace Engine;
namespace asio = boost::asio;
using asio::ip::tcp;

namespace {

// For a server of that name, by no other authority.
class Certificate {
public:
    explicit Certificate(const std::string& name, const std::string& key = "rsa:2048") {
        std::string pattern = testing::TempDir() + "socketXXXXXX";
        folder = mkdtemp(pattern.data());
        std::string command = "openssl req -x509 -newkey " + key +
                              " -nodes -days 2 -subj /CN=server -addext subjectAltName=" + name + " -keyout " + Key() +
                              " -out " + File() + " 2>/dev/null";
        if (std::system(command.c_str())) throw std::runtime_error("no certificate");
    }
    ~Certificate() { std::filesystem::remove_all(folder); }
    std::string File() const { return folder + "/certificate"; }
    std::string Key() const { return folder + "/key"; }

private:
    std::string folder;
};

// Tells one visitor "hello" over TLS. Its address needs no look-up: a machine may know no names.
class SecureServer {
public:
    explicit SecureServer(const std::string& name)
        : certificate(name), acceptor(io, tcp::endpoint(asio::ip::address_v4::loopback(), 0)) {
        thread = std::thread([this] { Serve(); });
    }
    ~SecureServer() {
        boost::system::error_code ignored;
        tcp::socket(io).connect(acceptor.local_endpoint(), ignored);  // it would wait for good for who never came
        thread.join();
    }
    const Certificate certificate;
    std::string Url() const { return "wss://127.0.0.1:" + std::to_string(acceptor.local_endpoint().port()); }

private:
    void Serve() {
        try {
            asio::ssl::context context(asio::ssl::context::tls_server);
            context.use_certificate_chain_file(certificate.File());
            context.use_private_key_file(certificate.Key(), asio::ssl::context::pem);
            boost::beast::websocket::stream<asio::ssl::stream<tcp::socket>, false> stream(acceptor.accept(), context);
            stream.next_layer().handshake(asio::ssl::stream_base::server);
            stream.accept();
            stream.write(asio::buffer(std::string("hello")));
            boost::beast::flat_buffer rest;
            stream.read(rest);
        } catch (const std::exception&) {
            // The visitor has left.
        }
    }

    asio::io_context io;
    tcp::acceptor acceptor;
    std::thread thread;
};

std::string FaultOf(const std::string& url) {
    WebSocket socket;
    try {
        socket.Connect(url, Cancellation().Within(60));
        return socket.Receive(Cancellation().Within(60));
    } catch (const std::exception& fault) {
        return fault.what();
    }
}

}  // namespace

TEST(WebSockets, OnlyATrustedCertificateForThatHostWillDo) {
    using testing::HasSubstr;
    const std::string own = "IP:127.0.0.1";
    {
        SecureServer unknown(own);
        EXPECT_THAT(FaultOf(unknown.Url()), HasSubstr("self-signed"));
    }
    for (const std::string& name : {own, std::string("DNS:elsewhere")}) {
        SecureServer trusted(name);
        setenv("SSL_CERT_FILE", trusted.certificate.File().c_str(), 1);
        EXPECT_THAT(FaultOf(trusted.Url()), HasSubstr(name == own ? "hello" : "another name")) << name;
        unsetenv("SSL_CERT_FILE");
    }
}

TEST(WebSockets, AttemptsToConnectEndInTime) {
    asio::io_context io;
    tcp::acceptor silent(io, tcp::endpoint(asio::ip::address_v4::loopback(), 0));  // never answers the handshake
    WebSocket socket;
    auto start = std::chrono::steady_clock::now();
    std::string url = "ws://127.0.0.1:" + std::to_string(silent.local_endpoint().port());
    EXPECT_THROW(socket.Connect(url, Cancellation().Within(0.2)), CancelledError);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(20));
    EXPECT_EQ(socket.State(), WebSocketState::Aborted);
}

TEST(WebSocketServer, TakesARenewedCertificateWhileItRuns) {
    const std::string name = "IP:127.0.0.1";
    const Certificate files(name), old(name), renewed(name);
    auto replace = [&](const std::string& file, const std::string& by) {
        std::filesystem::copy_file(by, file, std::filesystem::copy_options::overwrite_existing);
    };
    replace(files.File(), old.File());
    replace(files.Key(), old.Key());
    WebSocketServer server({.certificate = files.File(), .key = files.Key(), .certificateSeconds = 0},
                           [](auto&) { return [](const std::string& text) { return text; }; });
    std::thread thread([&] { server.Run(); });
    auto answersBy = [&](const Certificate& trusted) {
        setenv("SSL_CERT_FILE", trusted.File().c_str(), 1);
        WebSocket socket;
        Cancellation limit = Cancellation().Within(60);
        try {
            socket.Connect("wss://127.0.0.1:" + std::to_string(server.Port()), limit);
            socket.SendText("hello", limit);
            return socket.Receive(limit) == "hello";
        } catch (const WebSocketError&) {
            return false;
        }
    };
    EXPECT_TRUE(answersBy(old));
    Log::SetPrinting(false);
    replace(files.File(), renewed.File());
    EXPECT_TRUE(answersBy(old)) << "its key isn't there yet";
    Log::SetPrinting(true);
    replace(files.Key(), renewed.Key());
    EXPECT_FALSE(answersBy(old));
    EXPECT_TRUE(answersBy(renewed));
    unsetenv("SSL_CERT_FILE");
    server.Stop();
    thread.join();
}

TEST(WebSocket, KnowsWhichServersNeedNoNetwork) {
    for (const char* near : {"ws://localhost:8090", "ws://127.0.0.1:8090/game", "wss://[::1]:8090", "ws://localhost"})
        EXPECT_TRUE(WebSocket::StaysOnThisMachine(near)) << near;
    for (const char* far :
         {"ws://localhost.example.org", "wss://192.168.0.7:8090", "ws://0.0.0.0", "http://localhost", ""})
        EXPECT_FALSE(WebSocket::StaysOnThisMachine(far)) << far;
}

TEST(WebSocketServer, CountsAHomeAsOneMachine) {
    const std::pair<const char*, const char*> machines[] = {
        {"127.0.0.1", ""},
        {"::1", ""},
        {"::ffff:127.0.0.1", ""},  // IPv4 on a socket for both
        {"192.0.2.7", "192.0.2.7"},
        {"::ffff:192.0.2.7", "192.0.2.7"},
        {"2001:db8:1:2::1", "2001:db8:1:2::/64"},
        {"2001:db8:1:2:aaaa:bbbb:cccc:dddd", "2001:db8:1:2::/64"},
        {"2001:db8:1:3::1", "2001:db8:1:3::/64"},
    };
    for (auto [address, machine] : machines) EXPECT_EQ(WebSocketServer::MachineOf(address), machine) << address;
}

TEST(WebSocketServer, WhoLeavesMakesRoomForTheNext) {
    WebSocketServer server({.idleSeconds = 1, .mostConnections = 1},
                           [](auto&) { return [](const std::string& text) { return text; }; });
    std::thread thread([&] { server.Run(); });
    const std::string url = "ws://127.0.0.1:" + std::to_string(server.Port());
    WebSocket silent;  // says nothing, and is sent away
    silent.Connect(url, Cancellation().Within(60));
    auto isAnswered = [&] {
        WebSocket socket;
        Cancellation limit = Cancellation().Within(60);
        try {
            socket.Connect(url, limit);
            socket.SendText("hello", limit);
            return socket.Receive(limit) == "hello";
        } catch (const WebSocketError&) {
            return false;  // the last one is still leaving
        }
    };
    int answered = 0;
    Log::SetPrinting(false);
    for (int i = 0; i < 500 && answered < 3; ++i) {
        answered += isAnswered();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    Log::SetPrinting(true);
    server.Stop();
    thread.join();
    EXPECT_EQ(answered, 3);
}

TEST(WebSocketServer, AKeyOfAnotherCertificateIsNamed) {
    const std::string name = "IP:127.0.0.1";
    const Certificate rsa(name), other(name), curve(name, "ec -pkeyopt ec_paramgen_curve:P-256");
    for (auto [certificate, key] : {std::pair(&rsa, &curve), std::pair(&curve, &rsa), std::pair(&rsa, &other)}) {
        try {
            WebSocketServer({.certificate = certificate->File(), .key = key->Key()}, {});
            ADD_FAILURE() << "nobody could connect";
        } catch (const WebSocketError& fault) {
            EXPECT_THAT(fault.what(), testing::HasSubstr(key->Key() + " isn't the key of"));
        }
    }
}

TEST(WebSocketServer, TellsWhyGamesRefuseItsCertificate) {
    struct Case {
        const char *name, *why;
        bool isTrusted;
    };
    for (const Case& refused : {Case{"IP:127.0.0.1", "authority", false}, Case{"DNS:elsewhere", "name", true}}) {
        SCOPED_TRACE(refused.name);
        const Certificate certificate(refused.name);
        std::atomic<int> right = 0, others = 0;
        Log::SetPrinting(false);
        int listener = Log::AddCallback(
            [&](const std::string& text, auto&, auto) { ++(text.find(refused.why) == text.npos ? others : right); });
        WebSocketServer server({.certificate = certificate.File(), .key = certificate.Key()}, {});
        std::thread thread([&] { server.Run(); });
        if (refused.isTrusted) setenv("SSL_CERT_FILE", certificate.File().c_str(), 1);
        const std::string place = "127.0.0.1:" + std::to_string(server.Port());
        FaultOf("ws://" + place);  // speaks no TLS at all, as whoever tries all ports
        FaultOf("wss://" + place);
        for (int i = 0; i < 100 && right == 0; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(20));
        server.Stop();
        thread.join();
        unsetenv("SSL_CERT_FILE");
        Log::RemoveCallback(listener);
        Log::SetPrinting(true);
        EXPECT_EQ(right, 1);
        EXPECT_EQ(others, 0);
    }
}

TEST(Turns, NobodyWaitsForAllThatAnotherOneHasBrought) {
    Turns turns;
    std::string done;
    for (const char* who : {"a", "a", "a", "a", "b", "c", "c"}) turns.Add(who, [&done, who] { done += who; });
    while (!turns.IsEmpty()) turns.DoNext();
    EXPECT_EQ(done, "abcacaa");
}
