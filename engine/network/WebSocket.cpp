#include "engine/network/WebSocket.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <functional>
#include <optional>
#include <thread>

namespace Engine {

namespace {

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;

constexpr auto CancellationInterval = std::chrono::milliseconds(20);

struct Address {
    bool secure = false;
    std::string host, port, path;

    explicit Address(const std::string& url) {
        secure = url.starts_with("wss://");
        if (!secure && !url.starts_with("ws://"))
            throw WebSocketError("\"" + url + "\" doesn't begin with ws:// or wss://");
        std::string_view rest = std::string_view(url).substr(secure ? 6 : 5);
        auto slash = std::min(rest.find('/'), rest.size());
        path = slash < rest.size() ? rest.substr(slash) : "/";
        rest = rest.substr(0, slash);
        auto colon = rest.rfind(':');
        if (colon != rest.npos && rest.find(']', colon) == rest.npos)
            port = rest.substr(colon + 1), rest = rest.substr(0, colon);
        else
            port = secure ? "443" : "80";
        if (rest.starts_with('[') && rest.ends_with(']')) rest = rest.substr(1, rest.size() - 2);
        host = rest;
        if (host.empty()) throw WebSocketError("\"" + url + "\" names no host");
    }
    std::string HostHeader() const {
        return (host.find(':') == host.npos ? host : "[" + host + "]") + ":" + port;  // an IPv6 address
    }
};

// The websocket library reads and writes through these two with its simple calls, which wait until they are done. Those
// that don't wait take several times as long to compile.

class Socket : public tcp::socket {
public:
    using tcp::socket::socket;
    std::function<void(wait_type)> wait;  // until it can read or write; throws when nobody waits any more

    using tcp::socket::read_some;
    template <class Buffers>
    size_t read_some(const Buffers& buffers, error_code& fault) {
        for (;;) {
            wait(wait_read);
            size_t count = tcp::socket::read_some(buffers, fault);
            if (fault != asio::error::would_block) return count;
        }
    }
    using tcp::socket::write_some;
    template <class Buffers>
    size_t write_some(const Buffers& buffers, error_code& fault) {
        for (;;) {
            wait(wait_write);
            size_t count = tcp::socket::write_some(buffers, fault);
            if (fault != asio::error::would_block) return count;
        }
    }
};

struct Line {
    explicit Line(asio::io_context& io) : socket(io) {}
    Socket socket;
    std::optional<asio::ssl::stream<Socket&>> tls;

    using executor_type = Socket::executor_type;
    executor_type get_executor() { return socket.get_executor(); }
    template <class Buffers>
    size_t read_some(const Buffers& buffers, error_code& fault) {
        return tls ? tls->read_some(buffers, fault) : socket.read_some(buffers, fault);
    }
    template <class Buffers>
    size_t write_some(const Buffers& buffers, error_code& fault) {
        return tls ? tls->write_some(buffers, fault) : socket.write_some(buffers, fault);
    }
    template <class Buffers>
    size_t read_some(const Buffers&);  // the library asks for these two and never calls them
    template <class Buffers>
    size_t write_some(const Buffers&);

    friend void teardown(boost::beast::role_type, Line& line, error_code& fault) {
        if (line.tls) line.tls->shutdown(fault);
        error_code end;
        char rest[2048];
        while (line.socket.read_some(asio::buffer(rest), end) > 0) continue;  // the server hangs up first
        if (end == asio::error::eof) line.socket.shutdown(tcp::socket::shutdown_send, end);
        if (!end) line.socket.close(end);
        if (!fault) fault = end;
    }
};

}  // namespace

const char* NameOf(WebSocketState state) {
    static constexpr const char* names[] = {"None", "Connecting", "Open", "CloseSent", "Closed", "Aborted"};
    return names[static_cast<int>(state)];
}

class WebSocket::Body {
public:
    explicit Body(std::string subProtocol) : subProtocol(std::move(subProtocol)) {}
    WebSocketState state = WebSocketState::None;
    bool resolving = false;
    bool isLookupLeft = false;  // the system's look-up of a name can't be broken off

    void Connect(const std::string& url, const Cancellation& limit) {
        Address address(url);
        state = WebSocketState::Connecting;
        tcp::resolver resolver(io);
        tcp::resolver::results_type places;
        resolving = true;
        Wait(limit, [&](Done done) {
            resolver.async_resolve(address.host, address.port, [&places, done](error_code fault, auto found) {
                places = std::move(found);
                done(fault);
            });
        });
        resolving = false;
        Socket& socket = stream.emplace(io).next_layer().socket;
        Wait(limit, [&](Done done) {
            asio::async_connect(socket, places, [done](error_code fault, const tcp::endpoint&) { done(fault); });
        });
        socket.set_option(tcp::no_delay(true));
        socket.non_blocking(true);
        if (address.secure) {
            context.set_default_verify_paths();
            context.set_verify_mode(asio::ssl::verify_peer);
            auto& tls = stream->next_layer().tls.emplace(socket, context);
            tls.set_verify_callback(asio::ssl::host_name_verification(address.host));
            SSL_set_tlsext_host_name(tls.native_handle(), address.host.c_str());
            Do(limit, [&](error_code& fault) {
                tls.handshake(asio::ssl::stream_base::client, fault);
                if (fault) CheckTrust(SSL_get_verify_result(tls.native_handle()));
            });
        }
        stream->set_option(websocket::stream_base::decorator([this](websocket::request_type& request) {
            if (!subProtocol.empty()) request.set(boost::beast::http::field::sec_websocket_protocol, subProtocol);
        }));
        stream->read_message_max(LongestMessage);
        stream->text(true);
        stream->auto_fragment(false);
        Do(limit, [&](error_code& fault) { stream->handshake(address.HostHeader(), address.path, fault); });
        state = WebSocketState::Open;
    }

    void SendText(const std::string& text, const Cancellation& limit) {
        Do(limit, [&](error_code& fault) { stream->write(asio::buffer(text), fault); });
    }

    std::string Receive(const Cancellation& limit) {
        boost::beast::flat_buffer buffer;
        Do(limit, [&](error_code& fault) { stream->read(buffer, fault); });
        return boost::beast::buffers_to_string(buffer.data());
    }

    void Close(uint16_t code, const Cancellation& limit) {
        state = WebSocketState::CloseSent;
        Do(limit, [&](error_code& fault) { stream->close(websocket::close_reason(code), fault); });
        state = WebSocketState::Closed;
    }

private:
    using Done = std::function<void(error_code)>;

    void Do(const Cancellation& limit, const std::function<void(error_code& fault)>& act) {
        if (!stream) throw WebSocketError("the websocket was never connected");
        Socket& socket = stream->next_layer().socket;
        socket.wait = [&](auto what) { Wait(limit, [&](Done done) { socket.async_wait(what, done); }); };
        error_code fault;
        act(fault);
        if (fault) Fail(fault);
    }

    void CheckTrust(long result) {
        if (result == X509_V_OK) return;
        Abort();
        const bool isName = result == X509_V_ERR_UNSPECIFIED;  // what the look at the name leaves
        throw WebSocketError(std::string("its certificate isn't trusted: ") +
                             (isName ? "it is for another name" : X509_verify_cert_error_string(result)));
    }

    // Begins something and lets it run to its end, or breaks it off.
    void Wait(const Cancellation& limit, const std::function<void(Done)>& begin) {
        std::optional<error_code> result;
        bool cancelled = limit.IsCancelled();
        if (!cancelled) begin([&result](error_code fault) { result = fault; });
        io.restart();
        while (!result && !cancelled) {
            io.run_one_for(CancellationInterval);
            cancelled = !result && limit.IsCancelled();
        }
        if (result && *result) Fail(*result);
        if (result) return;

        Abort();
        isLookupLeft = resolving;
        if (!isLookupLeft) io.run();  // what was broken off still refers to this call
        throw CancelledError("the websocket was cancelled");
    }

    [[noreturn]] void Fail(error_code fault) {
        const bool isGreeting = state == WebSocketState::Connecting;
        Abort();
        // As one that speaks TLS does when the game does not, and the other way round.
        if (isGreeting &&
            (fault == boost::beast::http::error::end_of_stream || fault == asio::ssl::error::stream_truncated))
            throw WebSocketError(
                "it hung up. With a certificate its address begins with wss://, without one with ws://");
        if (fault == websocket::error::closed) state = WebSocketState::Closed;
        throw WebSocketError(fault.message());
    }

    void Abort() {
        error_code ignored;
        if (stream) stream->next_layer().socket.close(ignored);
        state = WebSocketState::Aborted;
    }

    std::string subProtocol;
    asio::io_context io;
    asio::ssl::context context{asio::ssl::context::tls_client};
    std::optional<websocket::stream<Line, false>> stream;  // compresses nothing
};

bool WebSocket::StaysOnThisMachine(const std::string& url) {
    try {
        const std::string host = Address(url).host;
        error_code isName;
        return host == "localhost" || asio::ip::make_address(host, isName).is_loopback();
    } catch (const WebSocketError&) {
        return false;
    }
}

WebSocket::WebSocket(std::string subProtocol) : body(std::make_shared<Body>(std::move(subProtocol))) {}
WebSocket::~WebSocket() {
    if (body->isLookupLeft) std::thread([left = std::move(body)] {}).detach();
}
void WebSocket::Connect(const std::string& url, const Cancellation& limit) { body->Connect(url, limit); }
void WebSocket::SendText(const std::string& text, const Cancellation& limit) { body->SendText(text, limit); }
std::string WebSocket::Receive(const Cancellation& limit) { return body->Receive(limit); }
void WebSocket::Close(uint16_t code, const Cancellation& limit) { body->Close(code, limit); }
WebSocketState WebSocket::State() const { return body->state; }

}  // namespace Engine
