#include "engine/network/WebSocket.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <optional>
#include <thread>

namespace Engine {

namespace {

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;
using Plain = websocket::stream<tcp::socket>;
using Secure = websocket::stream<asio::ssl::stream<tcp::socket>>;

constexpr auto CancellationInterval = std::chrono::milliseconds(20);

struct Address {
    bool secure = false;
    std::string host, port, path;

    explicit Address(const std::string& url) {
        secure = url.starts_with("wss://");
        if (!secure && !url.starts_with("ws://")) throw WebSocketError("\"" + url + "\" is no websocket address");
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
        Wait(limit, [&](auto done) {
            resolver.async_resolve(address.host, address.port, [&places, done](error_code fault, auto found) {
                places = std::move(found);
                done(fault);
            });
        });
        resolving = false;
        if (address.secure) {
            context.set_default_verify_paths();
            context.set_verify_mode(asio::ssl::verify_peer);
            secure.emplace(io, context);
        } else
            plain.emplace(io);
        Wait(limit, [&](auto done) {
            asio::async_connect(Socket(), places, [done](error_code fault, const tcp::endpoint&) { done(fault); });
        });
        Socket().set_option(tcp::no_delay(true));
        if (secure) {
            auto& tls = secure->next_layer();
            tls.set_verify_callback(asio::ssl::host_name_verification(address.host));
            SSL_set_tlsext_host_name(tls.native_handle(), address.host.c_str());
            Wait(limit, [&](auto done) { tls.async_handshake(asio::ssl::stream_base::client, done); });
        }
        OnStream([&](auto& stream) {
            stream.set_option(websocket::stream_base::decorator([this](websocket::request_type& request) {
                if (!subProtocol.empty()) request.set(boost::beast::http::field::sec_websocket_protocol, subProtocol);
            }));
            stream.read_message_max(LongestMessage);
            stream.text(true);
            stream.auto_fragment(false);
            Wait(limit, [&](auto done) { stream.async_handshake(address.HostHeader(), address.path, done); });
        });
        state = WebSocketState::Open;
    }

    void SendText(const std::string& text, const Cancellation& limit) {
        OnStream([&](auto& stream) {
            Wait(limit, [&](auto done) {
                stream.async_write(asio::buffer(text), [done](error_code fault, size_t) { done(fault); });
            });
        });
    }

    std::string Receive(const Cancellation& limit) {
        boost::beast::flat_buffer buffer;
        OnStream([&](auto& stream) {
            Wait(limit,
                 [&](auto done) { stream.async_read(buffer, [done](error_code fault, size_t) { done(fault); }); });
        });
        return boost::beast::buffers_to_string(buffer.data());
    }

    void Close(uint16_t code, const Cancellation& limit) {
        state = WebSocketState::CloseSent;
        OnStream([&](auto& stream) {
            Wait(limit, [&](auto done) { stream.async_close(websocket::close_reason(code), done); });
        });
        state = WebSocketState::Closed;
    }

private:
    tcp::socket& Socket() { return secure ? secure->next_layer().next_layer() : plain->next_layer(); }
    template <class F>
    void OnStream(F&& use) {
        if (secure) return use(*secure);
        if (!plain) throw WebSocketError("the websocket was never connected");
        use(*plain);
    }
    void Abort() {
        error_code ignored;
        if (plain || secure) Socket().close(ignored);
    }

    // Begins something and lets it run to its end, or breaks it off.
    template <class F>
    void Wait(const Cancellation& limit, F&& begin) {
        std::optional<error_code> result;
        bool cancelled = limit.IsCancelled();
        if (!cancelled) begin([&result](error_code fault) { result = fault; });
        io.restart();
        while (!result && !cancelled) {
            io.run_one_for(CancellationInterval);
            cancelled = !result && limit.IsCancelled();
        }
        if (result && !*result) return;

        Abort();
        isLookupLeft = cancelled && resolving;
        if (!isLookupLeft) io.run();  // what was broken off still refers to this call
        state = result == websocket::error::closed ? WebSocketState::Closed : WebSocketState::Aborted;
        if (cancelled) throw CancelledError("the websocket was cancelled");
        throw WebSocketError(result->message());
    }

    std::string subProtocol;
    asio::io_context io;
    asio::ssl::context context{asio::ssl::context::tls_client};
    std::optional<Plain> plain;
    std::optional<Secure> secure;
};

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
