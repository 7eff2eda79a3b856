#include "game/online/NetworkManager.h"

#include <gmock/gmock.h>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <cstdlib>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/network/WebSocketServer.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/frame/EventManager.h"
#include "game/online/BackendService.h"
#include "tests/support/Backend.h"
#include "tests/support/Heard.h"

using namespace Game;
using testing::ElementsAre;

namespace {

// The real client against a real backend on this machine.
class Online : public testing::Test {
protected:
    Online() {
        GlobalData::UserProfile = New<UserData>();
        Scenes::Add("Base");
        network = SceneObject::Make("Network").Add<NetworkManager>();
        network->urlDebug = network->urlRelease = backend.Url();
    }
    ~Online() override {
        Loop::Reset();
        GlobalData::UserProfile = nullptr;
    }
    Ptr<RequestHandler> Parameters(const List<std::string>& names = {}) {
        return network->Queue(New<RequestGetParameters>("1", names));
    }
    Ptr<RequestHandler> Rivals() {  // needs a login
        return network->Queue(New<RequestMatchmaking>(100, SocialNetworkType::GOOGLE_PLAY));
    }
    bool Wait(const Ptr<RequestHandler>& handler) {
        return Backend::Play([&] { return handler->IsCompleted(); });
    }
    std::string& PlayerId() { return Profile().IdDebug; }

    Backend backend;
    Ref<NetworkManager> network;
};

int64_t StatusOf(const Ptr<RequestHandler>& handler) {
    auto reply = handler->GetResult<ResponseMatchmaking>();
    return reply ? reply->status : -1;  // none
}

}  // namespace

TEST_F(Online, EveryRequestGetsItsOwnReplyInOrder) {
    backend.Set("config_version_1", "7");
    backend.Set("game_version", "10000");
    backend.SetTime(1600000000);
    backend.Next("GetGameParamsRequest", {.isHeld = true});
    auto first = Parameters({"config_version_{0}"}), second = Parameters({"game_version"}), third = Parameters();
    ASSERT_TRUE(Backend::Play([&] { return !backend.Received().empty(); }));
    Backend::Play([] { return false; }, 0.1);
    EXPECT_EQ(backend.Received().size(), 1u) << "one at a time";
    EXPECT_FALSE(first->GetResult<ResponseGetParameters>());
    backend.Release();
    ASSERT_TRUE(Wait(third));

    auto reply = first->GetResult<ResponseGetParameters>();
    EXPECT_EQ(reply->timestamp, 1600000000);
    EXPECT_EQ(reply->parameters, (std::map<std::string, std::string>{{"config_version_1", "7"}}));
    EXPECT_EQ(second->GetResult<ResponseGetParameters>()->parameters.at("game_version"), "10000");
    EXPECT_TRUE(third->GetResult<ResponseGetParameters>()->parameters.empty());
    std::vector<int> numbers;
    for (auto& message : backend.Received()) numbers.push_back(nlohmann::json::parse(message.text)["@rid"]);
    EXPECT_THAT(numbers, ElementsAre(2, 3, 4));
}

TEST_F(Online, LogsInOnceBeforeWhatNeedsAnAccount) {
    Heard saves(EventTypeConstants::SAVE_GAME);
    ASSERT_TRUE(Wait(Rivals()));
    ASSERT_TRUE(Wait(Rivals()));
    EXPECT_EQ(backend.Types(), "AuthRequest MatchmakingRequest MatchmakingRequest");
    EXPECT_EQ(PlayerId(), "player-1");
    EXPECT_EQ(saves.times, 1) << "who is killed now comes back as somebody else";
    auto login = nlohmann::json::parse(backend.Received()[0].text);
    EXPECT_EQ(login, nlohmann::json::parse(R"({"@rid": 2, "@type": "AuthRequest", "@service": "auth", "uid": null,
                                               "sn_uid": null, "sn_id": 0})"));

    EventManager::DispatchEvent(EventTypeConstants::SOCIAL_ACCOUNT_CHANGED);
    ASSERT_TRUE(Wait(Rivals()));
    EXPECT_EQ(backend.Types(), "AuthRequest MatchmakingRequest MatchmakingRequest AuthRequest MatchmakingRequest");
    EXPECT_EQ(backend.Received().back().connection, 1);
}

TEST_F(Online, APlayerWhomTheServerDoesNotKnowBecomesANewOne) {
    PlayerId() = "forgotten";
    backend.Next("AuthRequest", {.status = 2});
    auto handler = Rivals();
    ASSERT_TRUE(Wait(handler));
    EXPECT_EQ(StatusOf(handler), 0);
    EXPECT_EQ(nlohmann::json::parse(backend.Received()[0].text)["uid"], "forgotten");
    EXPECT_TRUE(nlohmann::json::parse(backend.Received()[1].text)["uid"].is_null());
    EXPECT_EQ(PlayerId(), "player-1");
}

TEST_F(Online, WhoBeginsAnewWhileTheGameRunsIsAnotherPlayer) {
    ASSERT_TRUE(Wait(Rivals()));
    GlobalData::UserProfile = New<UserData>();
    ASSERT_TRUE(Wait(Rivals()));
    EXPECT_EQ(backend.Types(), "AuthRequest MatchmakingRequest AuthRequest MatchmakingRequest");
    EXPECT_TRUE(nlohmann::json::parse(backend.Received()[2].text)["uid"].is_null());
    EXPECT_EQ(PlayerId(), "player-1") << "or the next start would be a third one";
}

TEST_F(Online, ALoginThatIsRefusedThreeTimesTellsWhy) {
    for (int i = 0; i < 3; ++i) backend.Next("AuthRequest", {.status = 5, .error = "closed"});
    auto handler = Rivals();
    ASSERT_TRUE(Wait(handler));
    EXPECT_EQ(StatusOf(handler), 5);
    EXPECT_EQ(handler->GetResult<ResponseMatchmaking>()->error, "closed");
    EXPECT_EQ(backend.Types(), "AuthRequest AuthRequest AuthRequest");
}

TEST_F(Online, ALoginWithoutAnIdNeverOverwritesTheStoredOne) {
    PlayerId() = "mine";
    for (int i = 0; i < 3; ++i) backend.Next("AuthRequest", {.text = R"({"@status": 0, "params": {}})"});
    auto handler = Rivals();
    ASSERT_TRUE(Wait(handler));
    EXPECT_EQ(StatusOf(handler), -1);
    EXPECT_EQ(PlayerId(), "mine");
}

TEST_F(Online, AnErrorReplyIsAReply) {
    backend.Next("GetGameParamsRequest", {.status = 1, .error = "busy"});
    auto handler = Parameters();
    ASSERT_TRUE(Wait(handler));
    EXPECT_EQ(StatusOf(handler), 1);
    EXPECT_EQ(backend.Received().size(), 1u);
}

TEST_F(Online, ALateReplyIsNotTakenForTheNextOnes) {
    ASSERT_TRUE(Wait(Parameters()));  // connected
    network->timeoutSeconds = 0.3f;
    backend.Next("GetGameParamsRequest", {.status = 9, .delay = 0.6});
    while (backend.Received().size() < 2) {  // a busy machine may give up before it has sent it
        auto late = Parameters();
        ASSERT_TRUE(Wait(late));
        EXPECT_EQ(StatusOf(late), -1);
    }
    network->timeoutSeconds = 60;
    backend.Next("GetGameParamsRequest", {.delay = 0.6});
    auto next = Parameters();
    ASSERT_TRUE(Wait(next));
    EXPECT_EQ(StatusOf(next), 0);
    EXPECT_GT(backend.Received()[2].connection, backend.Received()[1].connection);
}

TEST_F(Online, WhatWaitedTooLongIsNeverSent) {
    backend.Next("GetGameParamsRequest", {.isHeld = true});
    auto slow = Parameters();
    network->timeoutSeconds = 0.2f;
    auto waiting = Rivals(), dropped = Rivals();
    ASSERT_TRUE(Wait(waiting));
    EXPECT_FALSE(slow->IsCompleted());
    EXPECT_FALSE(dropped->IsDropped());
    network->timeoutSeconds = 60;
    dropped = Rivals();
    network->CleanPendingRequests();
    EXPECT_TRUE(dropped->IsCompleted() && dropped->IsDropped()) << "nobody waits for what is never sent";
    backend.Release();
    ASSERT_TRUE(Wait(slow));
    EXPECT_EQ(StatusOf(slow), 0);
    Backend::Play([] { return false; }, 0.1);
    EXPECT_EQ(StatusOf(waiting), -1);
    EXPECT_EQ(backend.Types(), "GetGameParamsRequest");
}

TEST_F(Online, ABrokenConnectionIsTriedThreeTimes) {
    for (int i = 0; i < 2; ++i) backend.Next("GetGameParamsRequest", {.isClosing = true});
    auto handler = Parameters();
    ASSERT_TRUE(Wait(handler));
    EXPECT_EQ(StatusOf(handler), 0);
    EXPECT_EQ(backend.Received().back().connection, 3);

    for (int i = 0; i < 3; ++i) backend.Next("GetGameParamsRequest", {.isClosing = true});
    handler = Parameters();
    ASSERT_TRUE(Wait(handler));
    EXPECT_EQ(StatusOf(handler), -1);
}

TEST_F(Online, TextsThatAreNoReplyGiveNone) {
    for (const char* text : {"{\"@status\": ", "{\"@status\": \"many\"}", "nonsense"}) {
        backend.Next("GetGameParamsRequest", {.text = text});
        auto handler = Parameters();
        ASSERT_TRUE(Wait(handler)) << text;
        EXPECT_EQ(StatusOf(handler), -1) << text;
    }
}

TEST_F(Online, WithoutABackendTheAnswerIsNoneAndSoon) {
    boost::asio::io_context io;
    boost::asio::ip::tcp::acceptor silent(io, {boost::asio::ip::address_v4::loopback(), 0});
    const std::string mute = "ws://127.0.0.1:" + std::to_string(silent.local_endpoint().port());
    network->timeoutSeconds = 1;
    for (const char* url : {mute.c_str(), "ws://127.0.0.1:1", "wss://127.0.0.1:1", "http://127.0.0.1"}) {
        network->urlDebug = url;
        auto handler = Parameters();
        ASSERT_TRUE(Wait(handler)) << url;
        EXPECT_EQ(StatusOf(handler), -1) << url;
    }
}

TEST_F(Online, TheGameEndsWhileTheBackendIsSilent) {
    network->timeoutSeconds = 60;
    backend.Next("GetGameParamsRequest", {.isSilent = true});
    Parameters();
    ASSERT_TRUE(Backend::Play([&] { return !backend.Received().empty(); }));
    auto start = std::chrono::steady_clock::now();
    Loop::Quit();
    Tasks::FinishThreads();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(20));
}

// The game's own backend behind TLS: a certificate whose authority signed it by way of another one.
TEST_F(Online, TrustsAServerByItsWholeChain) {
    std::string folder = testing::TempDir() + "chainXXXXXX";
    mkdtemp(folder.data());
    std::string command = "cd " + folder + R"( && exec 2>/dev/null
        for name in root middle server; do openssl ecparam -name prime256v1 -genkey -noout -out $name.key; done
        openssl req -x509 -new -key root.key -days 2 -subj /CN=Root -out root.pem
        echo basicConstraints=critical,CA:TRUE >authority
        echo subjectAltName=IP:127.0.0.1 >host
        sign() { openssl req -new -key $1.key -subj /CN=$1 | openssl x509 -req -CA $2.pem -CAkey $2.key -days 2 \
                     -set_serial $3 -extfile $4 -out $1.pem; }
        sign middle root 2 authority && sign server middle 3 host && cat server.pem middle.pem >chain.pem)";
    ASSERT_EQ(std::system(command.c_str()), 0);

    BackendService service({.file = ":memory:", .now = {}, .crowd = {}, .parameters = {}});
    WebSocketServer server({.certificate = folder + "/chain.pem", .key = folder + "/server.key"}, [&service](auto&) {
        auto session = std::make_shared<BackendService::Session>();
        return [&service, session](const std::string& text) { return service.Answer(text, *session); };
    });
    std::thread thread([&] { server.Run(); });
    network->urlDebug = network->urlRelease = "wss://127.0.0.1:" + std::to_string(server.Port());
    network->timeoutSeconds = 30;
    auto unknown = Rivals();
    EXPECT_TRUE(Wait(unknown));
    EXPECT_EQ(StatusOf(unknown), -1) << "nobody knows this authority";
    setenv("SSL_CERT_FILE", (folder + "/root.pem").c_str(), 1);
    auto known = Rivals();
    EXPECT_TRUE(Wait(known));
    EXPECT_EQ(StatusOf(known), 0);
    EXPECT_EQ(PlayerId().size(), 32u);
    unsetenv("SSL_CERT_FILE");
    server.Stop();
    thread.join();
    std::filesystem::remove_all(folder);
}

// Where the game answers itself, no time limit can pass: not by a slow frame, and not while the game is leaving.
TEST_F(Online, WithoutAServerEveryRequestIsAnswered) {
    network->urlDebug = network->urlRelease = "";
    network->timeoutSeconds = 0;
    GlobalSettings::Initialize(testing::TempDir());
    auto handler = Parameters();
    Loop::Quit();
    Loop::Advance(0.02f);
    ASSERT_TRUE(handler->IsCompleted());
    auto reply = handler->GetResult<ResponseGetParameters>();
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->status, 0);
}
