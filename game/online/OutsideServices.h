#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Pointers.h"
#include "engine/draw/Texture.h"
#include "game/Game.h"
#include "game/frame/AdsEvents.h"
#include "game/frame/Console.h"

// The services outside the game, each one as short as the game needs it. Those here do without: the game runs whole. A
// build for a store puts its own in their place. Main thread only, also for what they call back.
namespace Game {

struct OutsideAccount {
    std::string id;  // empty: not signed in
    std::string nickname;
    std::string message;  // what the service says about it, for the log
};

// The platform's game services.
class GameServices {
public:
    virtual ~GameServices() = default;
    virtual bool IsAvailable() const { return false; }                               // whether anybody could sign in
    virtual void SignIn(std::function<void(OutsideAccount)> answer) { answer({}); }  // always answers once
    virtual void SignOut() {}
    virtual void Picture(std::function<void(const Ptr<Texture>&)> answer) { answer(nullptr); }  // of the player
    // Of anybody: each is told when it arrives, if it does.
    virtual void Details(const std::string& id, std::function<void(const std::string&)> name,
                         std::function<void(const Ptr<Texture>&)> picture) {
        (void)id, (void)name, (void)picture;
    }
    // To the game's one board there; answers whether it was taken.
    virtual void ReportScore(int score, std::function<void(bool)> answer) { (void)score, (void)answer; }
    virtual void ShowLeaderboards() {}
};

// A second provider of accounts.
class SocialLogin {
public:
    virtual ~SocialLogin() = default;
    virtual bool IsAvailable() const { return false; }
    virtual bool IsLoggedIn() const { return false; }
    virtual void Activate() {}  // the game has started, or is back in front
    virtual void LogIn(std::function<void(OutsideAccount)> answer) { (void)answer; }  // no answer: nothing changes
    virtual void LogOut() {}
    // Of anybody: each is told when it arrives, if it does. Or why nobody was found.
    virtual void Details(const std::string& id, std::function<void(const std::string&)> name,
                         std::function<void(const Ptr<Texture>&)> picture,
                         std::function<void(const std::string&)> failed) {
        (void)id, (void)name, (void)picture, (void)failed;
    }
};

// Counts what players do. One that isn't there only logs what it would be told.
class Analytics {
public:
    explicit Analytics(std::string name) : name(std::move(name)) {}
    virtual ~Analytics() = default;
    virtual bool Activate() { return false; }  // the game has started, or is back in front; whether it counts now
    virtual void Tell(const std::string& event, const std::map<std::string, std::string>& values);
    const std::string name;
};

struct LocalNotification {
    int id = 0;
    TimeSpan delay;
    std::string title, message;
    std::string smallIcon;  // bell, clock, event, heart, message or star
};

// Shows texts while the game is closed, with sound, vibration and light, beside the game's icon.
class LocalNotifications {
public:
    virtual ~LocalNotifications() = default;
    virtual void Schedule(const LocalNotification& notification) { (void)notification; }
    virtual void CancelAll() {}
};

// What the maker of an ad network gives to games: it fetches ads, plays them, and tells how that went.
class AdKit {
public:
    enum class Notice {
        Fetched,
        NotFetched,  // the message tells why the request failed; without one, even what was fetched is gone
        Completed,   // a video was seen to its end; it still has to be closed
        Closed,      // the message tells why
        Clicked,
        Fault,
    };
    virtual ~AdKit() = default;
    virtual bool IsInitialized() const { return true; }
    virtual void Fetch(AdsType type) = 0;
    virtual void Start(AdsType type) = 0;  // one that was fetched; it is used up then
    virtual void OpenTestScreen() {}
    std::function<void(AdsType type, Notice notice, std::string message)> tell;
};
ENUM(AdKit::Notice)

class AdNetwork {
public:
    virtual ~AdNetwork() = default;
    // Whether there is one at all: nothing is offered for a video without it.
    virtual bool IsAvailable() const { return false; }
    virtual bool IsPlaying() const { return false; }
    // Always answers once, at once or later.
    virtual void Show(AdsType type, std::function<void(AdsCallbackEventType)> answer) {
        (void)type;
        answer(AdsCallbackEventType::ErrorCache);  // none is ready
    }
    virtual void ToCacheAd(AdsType type) { (void)type; }  // fetches one, unless there is one
    virtual void OpenTestScreen() {}                      // the kit's own, for whoever connects it
    // In the game's log, with who says it: "[AdsManager] ...".
    static void Note(const std::string& text, decltype(Console::Info)& log = Console::Info);
};

struct StoreProduct {
    std::string id;        // of a BankConfig
    std::string price;     // as the player reads it
    float amount = 0;      // the same as a number
    std::string currency;  // ISO code
};

struct StorePurchase {
    std::string productId;
    std::string id;  // of this very purchase; empty where the store has none
};

// Sells the offers of the bank for money.
class Store {
public:
    virtual ~Store() = default;
    // The store tells each purchase, also one that an earlier run paid for and never got, until `delivered` is called:
    // the game does that once what was bought is safe in the save file.
    using Bought = std::function<void(StorePurchase purchase, std::function<void()> delivered)>;
    // Answers once: with the products, or without any and with the reason.
    virtual void Open(std::function<void(List<StoreProduct>, std::string reason)> answer, Bought bought) {
        (void)bought;
        answer({}, "there is no store");
    }
    virtual void Buy(const std::string& productId, std::function<void(std::string reason)> failed) {
        (void)productId;
        failed("there is no store");
    }
};

namespace OutsideServices {
extern Ptr<GameServices> Games;
extern Ptr<SocialLogin> Social;
extern Ptr<LocalNotifications> Notifications;
extern Ptr<AdNetwork> OfferWall;      // rewarded videos, and every other interstitial
extern Ptr<AdNetwork> Interstitials;  // the others
extern Ptr<Game::Store> Store;
extern List<Ptr<Analytics>> Statistics;
}  // namespace OutsideServices

}  // namespace Game
