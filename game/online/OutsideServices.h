#pragma once

#include <functional>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Pointers.h"
#include "engine/draw/Texture.h"
#include "game/Game.h"
#include "game/online/AdsEvents.h"

// The services outside the game, each one as short as the game needs it. Those here do without: the game runs whole. A
// build for a store puts its own in their place. Main thread only, also for what they call back.
namespace Game {

struct OutsideAccount {
    std::string id;  // empty: not signed in
    std::string nickname;
};

// The platform's game services.
class GameServices {
public:
    virtual ~GameServices() = default;
    virtual void SignIn(std::function<void(OutsideAccount)> answer) { answer({}); }  // always answers once
    virtual void SignOut() {}
    virtual void Picture(std::function<void(const Ptr<Texture>&)> answer) { answer(nullptr); }  // of the player
    // Of anybody: each is told when it arrives, if it does.
    virtual void Details(const std::string& id, std::function<void(const std::string&)> name,
                         std::function<void(const Ptr<Texture>&)> picture) {
        (void)id, (void)name, (void)picture;
    }
    virtual void ReportScore(int score) { (void)score; }  // to the game's one board there
};

// A second provider of accounts.
class SocialLogin {
public:
    virtual ~SocialLogin() = default;
    virtual void LogIn(std::function<void(OutsideAccount)> answer) { (void)answer; }  // no answer: nothing changes
};

struct LocalNotification {
    int id = 0;
    TimeSpan delay;
    std::string title, message;
    std::string smallIcon;  // bell, clock, event, heart, message or star
};

// Shows texts while the game is closed.
class LocalNotifications {
public:
    virtual ~LocalNotifications() = default;
    virtual void Schedule(const LocalNotification& notification) { (void)notification; }
    virtual void CancelAll() {}
};

class AdNetwork {
public:
    virtual ~AdNetwork() = default;
    // Whether there is one at all: nothing is offered for a video without it.
    virtual bool IsAvailable() const { return false; }
    // Always answers once, at once or later.
    virtual void Show(AdsType type, std::function<void(AdsCallbackEventType)> answer) {
        (void)type;
        answer(AdsCallbackEventType::ErrorCache);  // none is ready
    }
};

struct StoreProduct {
    std::string id;        // of a BankConfig
    std::string price;     // as the player reads it
    float amount = 0;      // the same as a number
    std::string currency;  // ISO code
};

struct StorePurchase {
    std::string id;  // of this very purchase
    std::string productId;
};

// Sells the offers of the bank for money.
class Store {
public:
    virtual ~Store() = default;
    // Answers once: with the products, or without any and with the reason. From then on `bought` tells every completed
    // purchase, also one that an earlier run paid for and never got: again at each opening, until it is delivered.
    virtual void Open(std::function<void(List<StoreProduct>, std::string reason)> answer,
                      std::function<void(StorePurchase)> bought) {
        (void)bought;
        answer({}, "there is no store");
    }
    virtual void Buy(const std::string& productId, std::function<void(std::string reason)> failed) {
        (void)productId;
        failed("there is no store");
    }
    virtual void Deliver(const std::string& purchaseId) { (void)purchaseId; }  // the player has it, on his disk
};

namespace OutsideServices {
extern Ptr<GameServices> Games;
extern Ptr<SocialLogin> Social;
extern Ptr<LocalNotifications> Notifications;
extern Ptr<AdNetwork> OfferWall;      // rewarded videos, and every other interstitial
extern Ptr<AdNetwork> Interstitials;  // the others
extern Ptr<Game::Store> Store;
}  // namespace OutsideServices

}  // namespace Game
