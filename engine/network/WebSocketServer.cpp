#include "engine/network/WebSocketServer.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/network_v6.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ip/v6_only.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <csignal>
#include <map>
#include <variant>

#include "engine/core/Log.h"
#include "engine/files/SafeFile.h"
#include "engine/network/Turns.h"
#include "engine/network/WebSocket.h"

namespace Engine {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;

// What a websocket speaks over: a socket, with TLS or without. The websocket library compiles all its operations anew
// for each type of stream, and the stream does for each type that waits for it. Here both are one type.
class Line {
public:
    using Secure = asio::ssl::stream<tcp::socket>;
    explicit Line(tcp::socket socket) : stream(std::move(socket)) {}
    explicit Line(Secure secure) : stream(std::move(secure)) {}

    using executor_type = tcp::socket::executor_type;
    executor_type get_executor() { return Socket().get_executor(); }
    template <class Buffers, class F>
    void async_read_some(const Buffers& buffers, F&& done) {
        Read({asio::buffer_sequence_begin(buffers), asio::buffer_sequence_end(buffers)}, Share(std::move(done)));
    }
    template <class Buffers, class F>
    void async_write_some(const Buffers& buffers, F&& done) {
        Write({asio::buffer_sequence_begin(buffers), asio::buffer_sequence_end(buffers)}, Share(std::move(done)));
    }
    template <class F>
    friend void async_teardown(beast::role_type role, Line& line, F&& done) {
        line.Leave(role, Share(std::move(done)));
    }
    friend void beast_close_socket(Line& line) {
        error_code ignored;
        line.Socket().close(ignored);
    }

private:
    using Done = std::function<void(error_code, size_t)>;
    template <class F>
    static Done Share(F&& done) {  // it can't be copied
        return [shared = std::make_shared<F>(std::move(done))](error_code fault, size_t count) {
            (*shared)(fault, count);
        };
    }
    void Read(std::vector<asio::mutable_buffer> buffers, Done done) {
        std::visit([&](auto& one) { one.async_read_some(buffers, std::move(done)); }, stream);
    }
    void Write(std::vector<asio::const_buffer> buffers, Done done) {
        std::visit([&](auto& one) { one.async_write_some(buffers, std::move(done)); }, stream);
    }
    void Leave(beast::role_type role, Done done) {
        using websocket::async_teardown;
        auto left = [done = std::move(done)](error_code fault) { done(fault, 0); };
        std::visit([&](auto& one) { async_teardown(role, one, std::move(left)); }, stream);
    }
    tcp::socket& Socket() {
        auto* secure = std::get_if<Secure>(&stream);
        return secure ? secure->next_layer() : std::get<tcp::socket>(stream);
    }

    std::variant<tcp::socket, Secure> stream;
};

// How many connections there are, and how many each machine has, by its address; no address is this one's.
struct Places {
    int all = 0;
    std::map<std::string, int> of;
};

// Held by a connection from its first moment on.
struct Place {
    Place(std::shared_ptr<Places> among, std::string address) : places(std::move(among)), machine(std::move(address)) {
        ++places->all;
        ++places->of[machine];
    }
    ~Place() {
        --places->all;
        if (--places->of[machine] == 0) places->of.erase(machine);
    }
    Place(const Place&) = delete;
    const std::shared_ptr<Places> places;
    const std::string machine;
};

// Answers the machines in turn, one message at a time: a hundred connections of one machine keep the others waiting no
// longer than a single one. Between two answers whatever else is ready gets on, new connections above all.
class Desk {
public:
    explicit Desk(asio::io_context& io) : io(io) {}
    void Add(const std::string& machine, std::function<void()> answer) {
        if (turns.IsEmpty()) Continue();
        turns.Add(machine, std::move(answer));
    }

private:
    void Continue() {
        asio::post(io, [this] {
            turns.DoNext();
            if (!turns.IsEmpty()) Continue();
        });
    }
    asio::io_context& io;
    Turns turns;
};

// One connection. It lives as long as something of it is under way.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    Connection(Line line, WebSocketServer::Answer answer, std::shared_ptr<Place> place, Desk& desk)
        : stream(std::move(line)), answer(std::move(answer)), place(std::move(place)), desk(desk) {}

    void Begin(const WebSocketServer::Settings& settings) {
        auto timeout = websocket::stream_base::timeout::suggested(beast::role_type::server);
        timeout.idle_timeout = std::chrono::seconds(settings.idleSeconds);
        timeout.keep_alive_pings = false;
        stream.set_option(timeout);
        stream.read_message_max(settings.longestMessage);
        stream.text(true);
        // The game names its sub-protocol and doesn't ask for it back.
        stream.async_accept([self = shared_from_this()](error_code fault) {
            if (!fault) self->Read();
        });
    }

private:
    void Read() {
        stream.async_read(buffer, [self = shared_from_this()](error_code fault, size_t) {
            if (!fault) self->desk.Add(self->place->machine, [self] { self->Reply(); });
        });
    }
    void Reply() {
        try {
            reply = answer(beast::buffers_to_string(buffer.data()));
        } catch (const std::exception& error) {
            Log::Warning(std::string("a connection is given up: ") + error.what());
            return;
        }
        buffer.consume(buffer.size());
        Write();
    }
    void Write() {
        stream.async_write(asio::buffer(reply), [self = shared_from_this()](error_code fault, size_t) {
            if (!fault) self->Read();
        });
    }

    websocket::stream<Line, false> stream;  // compresses nothing
    WebSocketServer::Answer answer;
    std::shared_ptr<Place> place;
    Desk& desk;
    beast::flat_buffer buffer;
    std::string reply;
};

// Throws when a file is missing, broken, or doesn't belong to the other one.
asio::ssl::context ReadCertificate(const WebSocketServer::Settings& settings) {
    asio::ssl::context context(asio::ssl::context::tls_server);
    // Otherwise a key with a password asks for it on the terminal, and everybody waits.
    context.set_password_callback([](size_t, auto) { return std::string(); });
    auto use = [](const std::string& file, const std::string& as, auto&& take) {
        std::optional<std::string> text = ReadWhole(file);
        if (!text) throw WebSocketError(file + " is missing");
        error_code fault;
        take(asio::buffer(*text), fault);
        if (fault && text->find("ENCRYPTED") != text->npos)
            throw WebSocketError(file + " is locked by a password. A server needs a key without one");
        if (fault) throw WebSocketError(file + " can't be " + as + ": " + fault.message());
    };
    use(settings.certificate, "the certificate",
        [&](auto text, auto& fault) { context.use_certificate_chain(text, fault); });
    use(settings.key, "the key", [&](auto text, auto& fault) {
        context.use_private_key(text, asio::ssl::context::pem, fault);
        const auto number = static_cast<unsigned long>(fault.value());
        if (ERR_GET_LIB(number) == ERR_LIB_X509 && ERR_GET_REASON(number) == X509_R_KEY_VALUES_MISMATCH) fault = {};
    });
    // One of another kind than the certificate's (RSA, EC) is taken without a word, another of its kind isn't taken.
    if (SSL_CTX_check_private_key(context.native_handle()) != 1)
        throw WebSocketError(settings.key + " isn't the key of " + settings.certificate);
    return context;
}

// Why the other side doesn't trust the certificate; empty when the handshake ended for any other reason.
std::string RefusalOf(error_code fault) {
    if (fault.category() != asio::error::get_ssl_category()) return "";
    switch (ERR_GET_REASON(static_cast<unsigned long>(fault.value())) - SSL_AD_REASON_OFFSET) {
        case SSL_AD_UNKNOWN_CA: return "they don't know its authority";
        case SSL_AD_CERTIFICATE_EXPIRED: return "it has run out";
        case SSL_AD_BAD_CERTIFICATE: return "by their clocks it isn't valid yet, or its key is too weak";
        case SSL_AD_INTERNAL_ERROR: return "it is for another name";  // what WebSocket's own look at the name sends
        case SSL_AD_UNSUPPORTED_CERTIFICATE:
        case SSL_AD_CERTIFICATE_REVOKED:
        case SSL_AD_CERTIFICATE_UNKNOWN: return fault.message();
        default: return "";
    }
}

}  // namespace

class WebSocketServer::Body {
public:
    Body(const Settings& settings, Connected connected)
        : settings(settings), connected(std::move(connected)), isSecure(!settings.certificate.empty()) {
        if (isSecure) context = ReadCertificate(settings);
        tcp::endpoint place(asio::ip::address_v4::loopback(), settings.port);
        error_code fault;
        if (isSecure) {  // IPv6 brings IPv4 along, but not every system has it
            acceptor.open(tcp::v6(), fault);
            if (!fault) acceptor.set_option(asio::ip::v6_only(false));
            place = tcp::endpoint(fault ? tcp::v4() : tcp::v6(), settings.port);
        }
        if (!acceptor.is_open()) acceptor.open(place.protocol());
        acceptor.set_option(tcp::acceptor::reuse_address(true));
        acceptor.bind(place, fault);
        std::string port = "port " + std::to_string(settings.port);
        if (fault == asio::error::address_in_use) throw WebSocketError(port + " is in use");
        if (fault) throw WebSocketError(port + ": " + fault.message());
        acceptor.listen();
        constexpr int AtOnce = 16;  // or whoever comes behind many others waits for the work of each
        for (int i = 0; i < AtOnce; ++i) Accept();
    }

    void Accept() {
        acceptor.async_accept([this](error_code fault, tcp::socket socket) {
            if (fault == asio::error::operation_aborted) return;
            if (fault) return Rest(fault.message());
            if (auto place = FindPlace(socket)) Take(std::move(socket), place);
            Accept();
        });
    }

    std::shared_ptr<Place> FindPlace(const tcp::socket& socket) {
        error_code gone;
        std::string machine = MachineOf(socket.remote_endpoint(gone).address().to_string());
        if (gone) return nullptr;
        auto own = places->of.find(machine);
        bool isGreedy = !machine.empty() && own != places->of.end() && own->second >= settings.mostOfOneMachine;
        bool isFull = places->all >= settings.mostConnections;
        if (isFull) Log::Warning("no more connections are taken, there are too many");
        if (isGreedy) Log::Warning("no more connections are taken from " + machine);
        return isFull || isGreedy ? nullptr : std::make_shared<Place>(places, machine);
    }

    // With no file left for another connection the next try would fail as well, and so on without end.
    void Rest(const std::string& why) {
        Log::Warning("a connection can't be taken: " + why);
        auto rest = std::make_shared<asio::steady_timer>(io, std::chrono::milliseconds(100));
        rest->async_wait([this, rest](error_code) { Accept(); });
    }

    // A certificate is renewed while the program runs. Until both of its files are whole, the old one serves.
    void RenewCertificate() {
        auto now = std::chrono::steady_clock::now();
        if (now - certificateRead < std::chrono::seconds(settings.certificateSeconds)) return;
        certificateRead = now;
        try {
            context = ReadCertificate(settings);
        } catch (const Error& error) {
            Log::Warning(std::string("the certificate can't be renewed: ") + error.what());
        }
    }

    void Take(tcp::socket socket, std::shared_ptr<Place> place) {
        error_code ignored;
        socket.set_option(tcp::no_delay(true), ignored);
        if (!isSecure) return Begin(Line(std::move(socket)), place);
        RenewCertificate();
        auto tls = std::make_shared<asio::ssl::stream<tcp::socket>>(std::move(socket), context);
        auto limit = std::make_shared<asio::steady_timer>(io, std::chrono::seconds(30));
        limit->async_wait([tls](error_code fault) {
            if (!fault) tls->next_layer().close(fault);
        });
        // In turn as well: a handshake takes as long as many answers.
        tls->next_layer().async_wait(tcp::socket::wait_read, [this, tls, limit, place](error_code fault) {
            if (!fault) desk.Add(place->machine, [this, tls, limit, place] { Greet(tls, limit, place); });
        });
    }
    void Greet(const std::shared_ptr<Line::Secure>& tls, const std::shared_ptr<asio::steady_timer>& limit,
               const std::shared_ptr<Place>& place) {
        tls->async_handshake(asio::ssl::stream_base::server, [this, tls, limit, place](error_code fault) {
            if (!fault) return Begin(Line(std::move(*tls)), place);  // the websocket has its own limits
            std::string refusal = RefusalOf(fault);
            if (!refusal.empty()) Log::Warning("games refuse the certificate: " + refusal);
        });
    }
    void Begin(Line line, const std::shared_ptr<Place>& place) {
        std::make_shared<Connection>(std::move(line), connected(place->machine), place, desk)->Begin(settings);
    }

    const Settings settings;
    Connected connected;
    const bool isSecure;
    std::shared_ptr<Places> places = std::make_shared<Places>();
    asio::io_context io{1};
    Desk desk{io};
    asio::ssl::context context{asio::ssl::context::tls_server};
    std::chrono::steady_clock::time_point certificateRead = std::chrono::steady_clock::now();
    tcp::acceptor acceptor{io};
};

WebSocketServer::WebSocketServer(const Settings& settings, Connected connected)
    : body(std::make_unique<Body>(settings, std::move(connected))) {}
WebSocketServer::~WebSocketServer() = default;

std::string WebSocketServer::MachineOf(const std::string& address) {
    constexpr unsigned short NetworkBits = 64;
    asio::ip::address from = asio::ip::make_address(address);
    if (from.is_v6() && from.to_v6().is_v4_mapped()) from = make_address_v4(asio::ip::v4_mapped, from.to_v6());
    if (from.is_loopback()) return "";
    return from.is_v4() ? from.to_string() : asio::ip::network_v6(from.to_v6(), NetworkBits).canonical().to_string();
}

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
