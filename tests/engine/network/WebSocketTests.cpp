#include "engine/network/WebSocket.h"

#include <gmock/gmock.h>
#include <unistd.h>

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

using namespace Engine;
namespace asio = boost::asio;
using asio::ip::tcp;

namespace {

// Tells one visitor "hello" over TLS, with a certificate of its own for that name. Its address needs no look-up: a
// machine may know no names.
class SecureServer {
public:
    explicit SecureServer(const std::string& name) : acceptor(io, tcp::endpoint(asio::ip::address_v4::loopback(), 0)) {
        std::string pattern = testing::TempDir() + "socketXXXXXX";
        folder = mkdtemp(pattern.data());
        std::string command =
            "openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=server -addext subjectAltName=" + name +
            " -keyout " + folder + "/key -out " + Certificate() + " 2>/dev/null";
        if (std::system(command.c_str())) throw std::runtime_error("no certificate");
        thread = std::thread([this] { Serve(); });
    }
    ~SecureServer() {
        boost::system::error_code ignored;
        tcp::socket(io).connect(acceptor.local_endpoint(), ignored);  // it would wait for good for who never came
        thread.join();
        std::filesystem::remove_all(folder);
    }
    std::string Certificate() const { return folder + "/certificate"; }
    std::string Url() const { return "wss://127.0.0.1:" + std::to_string(acceptor.local_endpoint().port()); }

private:
    void Serve() {
        try {
            asio::ssl::context context(asio::ssl::context::tls_server);
            context.use_certificate_chain_file(Certificate());
            context.use_private_key_file(folder + "/key", asio::ssl::context::pem);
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
    std::string folder;
    std::thread thread;
};

std::string FaultOf(const std::string& url) {
    WebSocket socket;
    try {
        socket.Connect(url, Cancellation().Within(5));
        return socket.Receive(Cancellation().Within(5));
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
        EXPECT_THAT(FaultOf(unknown.Url()), HasSubstr("certificate verify failed"));
    }
    for (const std::string& name : {own, std::string("DNS:elsewhere")}) {
        SecureServer trusted(name);
        setenv("SSL_CERT_FILE", trusted.Certificate().c_str(), 1);
        EXPECT_THAT(FaultOf(trusted.Url()), HasSubstr(name == own ? "hello" : "certificate verify failed")) << name;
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
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2));
    EXPECT_EQ(socket.State(), WebSocketState::Aborted);
}
