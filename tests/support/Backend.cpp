#include "tests/support/Backend.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <chrono>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/scene/Loop.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/online/NetworkManager.h"

namespace asio = boost::asio;
using Json = nlohmann::json;
using Clock = std::chrono::steady_clock;

static bool (*const deviceNetwork)() = Game::NetworkManager::CheckNetworkHardwareConnection;

Backend::Backend() {
    SetNetwork(true);
    listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    auto* place = reinterpret_cast<sockaddr*>(&address);
    if (bind(listener, place, length) || listen(listener, 8) || getsockname(listener, place, &length))
        throw std::runtime_error("no port for the backend");
    port = ntohs(address.sin_port);
    thread = std::thread([this] { Listen(); });
}

Backend::~Backend() {
    {
        std::lock_guard lock(mutex);
        isEnding = true;
        shutdown(listener, SHUT_RDWR);
        for (auto& session : sessions) shutdown(session.socket, SHUT_RDWR);
    }
    Game::NetworkManager::CheckNetworkHardwareConnection = deviceNetwork;
    thread.join();
    for (auto& session : sessions) {
        session.thread.join();
        close(session.socket);
    }
    close(listener);
}

std::string Backend::Url() const { return "ws://127.0.0.1:" + std::to_string(port); }

void Backend::Set(const std::string& parameter, const std::string& value) {
    std::lock_guard lock(mutex);
    parameters[parameter] = value;
}

void Backend::OfferConfiguration(const std::string& json, int version, const std::string& apiVersion) {
    Set("config_version_" + apiVersion, std::to_string(version));
    Set("config_key_" + apiVersion, Game::GlobalSettings::Keys().Configuration);
    Set("config_" + apiVersion, Game::SecurityUtils::EncryptConfiguration(json));
}

void Backend::SetTime(int64_t unixSeconds) {
    std::lock_guard lock(mutex);
    time = unixSeconds;
}

void Backend::Next(const std::string& type, Answer answer) {
    std::lock_guard lock(mutex);
    answers[type].push_back(std::move(answer));
}

void Backend::Release() {
    std::lock_guard lock(mutex);
    isReleased = true;
}

void Backend::SetNetwork(bool isReachable) {
    Game::NetworkManager::CheckNetworkHardwareConnection = isReachable ? [] { return true; } : [] { return false; };
}

std::vector<Backend::Message> Backend::Received() const {
    std::lock_guard lock(mutex);
    return received;
}

std::string Backend::Types() const {
    std::string types;
    for (const Message& message : Received()) types += (types.empty() ? "" : " ") + message.type;
    return types;
}

bool Backend::Play(const std::function<bool()>& until, double seconds) {
    constexpr float Usual = 0.005f;  // a busy machine's long turns count no more than that
    for (auto last = Clock::now(); !until();) {
        if (seconds <= 0) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        auto now = Clock::now();
        float turn = std::chrono::duration<float>(now - last).count();
        Engine::Loop::Advance(turn);
        seconds -= std::min(turn, Usual);
        last = now;
    }
    return true;
}

void Backend::Listen() {
    for (int connection = 1;; ++connection) {
        int socket = accept(listener, nullptr, nullptr);
        std::lock_guard lock(mutex);
        if (socket < 0 || isEnding) {
            if (socket >= 0) close(socket);
            return;
        }
        sessions.push_back({socket, std::thread([=, this] { Serve(socket, connection); })});
    }
}

void Backend::Serve(int socket, int connection) {
    try {
        asio::io_context io;
        // A copy of the handle: the original stays for the end.
        boost::beast::websocket::stream<asio::ip::tcp::socket, false> stream(io, asio::ip::tcp::v4(), dup(socket));
        stream.accept();
        stream.text(true);
        for (;;) {
            boost::beast::flat_buffer buffer;
            stream.read(buffer);
            std::string text = boost::beast::buffers_to_string(buffer.data());
            std::string type = Json::parse(text).at("@type");
            {
                std::lock_guard lock(mutex);
                received.push_back({connection, type, text});
            }
            Answer answer = Take(type);
            if (!Wait(answer) || answer.isClosing) break;
            if (!answer.isSilent) stream.write(asio::buffer(Reply(type, text, answer)));
        }
    } catch (const std::exception&) {
        // The client has gone.
    }
    shutdown(socket, SHUT_RDWR);
}

Backend::Answer Backend::Take(const std::string& type) {
    std::lock_guard lock(mutex);
    auto& queue = answers[type];
    if (queue.empty()) return {};
    Answer answer = queue.front();
    queue.pop_front();
    return answer;
}

std::string Backend::Reply(const std::string& type, const std::string& request, const Answer& answer) {
    if (!answer.text.empty()) return answer.text;
    std::lock_guard lock(mutex);
    Json reply = {{"@timestamp", time ? time : Engine::DateTime::UtcNow().UnixSeconds()}, {"@status", answer.status}};
    if (answer.status) reply["@error"] = answer.error;
    if (answer.status == 0 && type == "AuthRequest") reply["uid"] = "player-1";
    if (answer.status == 0 && type == "GetGameParamsRequest") {
        reply["params"] = Json::object();
        Json asked = Json::parse(request).at("params");
        for (const std::string name : asked)
            if (parameters.contains(name)) reply["params"][name] = parameters[name];
    }
    return reply.dump();
}

bool Backend::Wait(const Answer& answer) {
    for (auto end = Clock::now() + std::chrono::duration<double>(answer.delay);;) {
        {
            std::lock_guard lock(mutex);
            if (isEnding) return false;
            if (Clock::now() >= end && (isReleased || !answer.isHeld)) return true;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
}
