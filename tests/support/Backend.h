#pragma once

#include <deque>
#include <functional>
#include <list>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A small backend on this machine, on any free port, for everything that is online. By itself it accepts every login
// with the player id "player-1" and answers every request with success; a test says what shall be otherwise.
//     Backend backend;
//     NetworkManager::Instance()->urlDebug = NetworkManager::Instance()->urlRelease = backend.Url();
//     backend.OfferConfiguration(json, 7);
//     backend.SetNetwork(false);  // as in a plane; while a backend lives, the device counts as having a network
//     backend.Next("GetGameParamsRequest", {.status = 1});
//     EXPECT_TRUE(Backend::Play([&] { return handler->IsCompleted(); }));
class Backend {
public:
    // How one request is answered.
    struct Answer {
        int status = 0;
        std::string error = "";
        double delay = 0;        // seconds
        bool isHeld = false;     // until Release()
        bool isSilent = false;   // no answer at all
        bool isClosing = false;  // hangs up instead
        std::string text = "";   // sent as it is, in place of a reply
    };
    struct Message {
        int connection;  // from 1, in the order of connecting
        std::string type, text;
    };

    Backend();
    ~Backend();
    std::string Url() const;

    void Set(const std::string& parameter, const std::string& value);  // by its full name: "config_version_1"
    void OfferConfiguration(const std::string& json, int version, const std::string& apiVersion = "1");
    void SetTime(int64_t unixSeconds);  // else this machine's
    // For the next request of that type that has none yet; several are used up in order.
    void Next(const std::string& type, Answer answer);
    void Release();  // lets go of all answers that are held, now and later

    static void SetNetwork(bool isReachable);

    std::vector<Message> Received() const;
    std::string Types() const;  // of what was received: "AuthRequest MatchmakingRequest"

    // Runs frames at the speed of the clock until it is true; false after so many seconds, or more on a busy machine.
    static bool Play(const std::function<bool()>& until, double seconds = 30);

private:
    struct Session {
        int socket;
        std::thread thread;
    };
    void Listen();
    void Serve(int socket, int connection);
    std::string Reply(const std::string& type, const std::string& request, const Answer& answer);
    Answer Take(const std::string& type);
    bool Wait(const Answer& answer);  // until it is due; false when the backend ends

    mutable std::mutex mutex;
    std::map<std::string, std::string> parameters;
    std::map<std::string, std::deque<Answer>> answers;
    std::vector<Message> received;
    std::list<Session> sessions;
    int64_t time = 0;
    bool isReleased = false, isEnding = false;
    int listener = -1, port = 0;
    std::thread thread;
};
