#include "engine/network/WebSocketServer.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <csignal>

#include "engine/core/Log.h"
#include "engine/network/WebSocket.h"

namespace Engine {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;

// One connection. It lives as long as something of it is under way.
template <class Stream>
class Connection : public std::enable_shared_from_this<Connection<Stream>> {
public:
    Connection(Stream stream, WebSocketServer::Answer answer, std::shared_ptr<int> count)
        : stream(std::move(stream)), answer(std::move(answer)), count(std::move(count)) {
        ++*this->count;
    }
    ~Connection() { --*count; }

    void Begin(const WebSocketServer::Settings& settings) {
        auto timeout = websocket::stream_base::timeout::suggested(beast::role_type::server);
        timeout.idle_timeout = std::chrono::seconds(settings.idleSeconds);
        timeout.keep_alive_pings = false;
        stream.set_option(timeout);
        stream.read_message_max(settings.longestMessage);
        stream.text(true);
        // The game names its sub-protocol and doesn't ask for it back.
        stream.async_accept([self = this->shared_from_this()](error_code fault) {
            if (!fault) self->Read();
        });
    }

private:
    void Read() {
        stream.async_read(buffer, [self = this->shared_from_this()](error_code fault, size_t) {
            if (fault) return;
            try {
                self->reply = self->answer(beast::buffers_to_string(self->buffer.data()));
            } catch (const std::exception& error) {
                Log::Warning(std::string("a connection is given up: ") + error.what());
                return;
            }
            self->buffer.consume(self->buffer.size());
            self->Write();
        });
    }
    void Write() {
        stream.async_write(asio::buffer(reply), [self = this->shared_from_this()](error_code fault, size_t) {
            if (!fault) self->Read();
        });
    }

    Stream stream;
    WebSocketServer::Answer answer;
    std::shared_ptr<int> count;
    beast::flat_buffer buffer;
    std::string reply;
};

using Plain = websocket::stream<beast::tcp_stream>;
using Secure = websocket::stream<asio::ssl::stream<beast::tcp_stream>>;

}  // namespace

class WebSocketServer::Body {
public:
    Body(const Settings& settings, std::function<Answer()> connected)
        : settings(settings), connected(std::move(connected)), isSecure(!settings.certificate.empty()) {
        error_code fault;
        auto check = [&](const std::string& what) {
            if (fault) throw WebSocketError(what + ": " + fault.message());
        };
        if (isSecure) {
            context.use_certificate_chain_file(settings.certificate, fault);
            check(settings.certificate);
            context.use_private_key_file(settings.key, asio::ssl::context::pem, fault);
            check(settings.key);
        }
        tcp::endpoint place(
            isSecure ? asio::ip::address(asio::ip::address_v4::any()) : asio::ip::address_v4::loopback(),
            settings.port);
        acceptor.open(place.protocol());
        acceptor.set_option(tcp::acceptor::reuse_address(true));
        acceptor.bind(place, fault);
        std::string port = "port " + std::to_string(settings.port);
        if (fault == asio::error::address_in_use) throw WebSocketError(port + " is in use");
        check(port);
        acceptor.listen();
        Accept();
    }

    void Accept() {
        acceptor.async_accept([this](error_code fault, tcp::socket socket) {
            if (fault == asio::error::operation_aborted) return;
            if (fault) return Rest(fault.message());
            if (*count < settings.mostConnections && HasRoom(socket)) Take(std::move(socket));
            Accept();
        });
    }

    // Else one machine could take all places. This one may: it can pass on what others ask.
    bool HasRoom(tcp::socket& socket) {
        error_code gone;
        auto machine = socket.remote_endpoint(gone).address();
        if (gone || machine.is_loopback()) return !gone;
        int open = 0;
        for (size_t file = 0; file < machines.size(); ++file)
            open += machines[file] == machine && IsAtOtherEnd(machine, static_cast<int>(file));
        if (open >= settings.mostOfOneMachine) {
            Log::Warning("no more connections are taken from " + machine.to_string());
            return false;
        }
        auto own = static_cast<size_t>(socket.native_handle());
        if (machines.size() <= own) machines.resize(own + 1);
        machines[own] = machine;
        return true;
    }

    // The number of a connection that is over may belong to any other file by now.
    static bool IsAtOtherEnd(const asio::ip::address& machine, int file) {
        tcp::endpoint end;
        socklen_t size = static_cast<socklen_t>(end.capacity());
        return getpeername(file, end.data(), &size) == 0 && end.address() == machine;
    }

    // With no file left for another connection the next try would fail as well, and so on without end.
    void Rest(const std::string& why) {
        Log::Warning("a connection can't be taken: " + why);
        rest.expires_after(std::chrono::milliseconds(100));
        rest.async_wait([this](error_code fault) {
            if (!fault) Accept();
        });
    }

    void Take(tcp::socket socket) {
        error_code ignored;
        socket.set_option(tcp::no_delay(true), ignored);
        beast::tcp_stream stream(std::move(socket));
        if (!isSecure)
            return std::make_shared<Connection<Plain>>(Plain(std::move(stream)), connected(), count)->Begin(settings);
        auto tls = std::make_shared<asio::ssl::stream<beast::tcp_stream>>(std::move(stream), context);
        beast::get_lowest_layer(*tls).expires_after(std::chrono::seconds(30));
        tls->async_handshake(asio::ssl::stream_base::server, [this, tls](error_code fault) {
            if (fault) return;
            beast::get_lowest_layer(*tls).expires_never();  // the websocket has its own limits
            std::make_shared<Connection<Secure>>(Secure(std::move(*tls)), connected(), count)->Begin(settings);
        });
    }

    const Settings settings;
    std::function<Answer()> connected;
    const bool isSecure;
    std::shared_ptr<int> count = std::make_shared<int>(0);
    asio::io_context io{1};
    asio::ssl::context context{asio::ssl::context::tls_server};
    tcp::acceptor acceptor{io};
    asio::steady_timer rest{io};
    std::vector<asio::ip::address> machines;  // at the other end, by the number of the connection's file
};

WebSocketServer::WebSocketServer(const Settings& settings, std::function<Answer()> connected)
    : body(std::make_unique<Body>(settings, std::move(connected))) {}
WebSocketServer::~WebSocketServer() = default;

uint16_t WebSocketServer::Port() const { return body->acceptor.local_endpoint().port(); }
void WebSocketServer::Run() {
    asio::signal_set signals(body->io, SIGINT, SIGTERM);
    signals.async_wait([this](error_code fault, int) {
        if (!fault) Stop();
    });
    body->io.run();
}
void WebSocketServer::Stop() { body->io.stop(); }

}  // namespace Engine
