#pragma once

#include <optional>

#include "game/frame/AdsEvents.h"
#include "game/frame/EventManager.h"
#include "game/online/OutsideServices.h"

// While it lives, videos are offered; it answers who asks for one, in place of the manager of the base scene.
class Videos : public Engine::Living {
public:
    std::optional<bool> isSeen;  // to the end; without a value the answer comes later
    int asked = 0;

    Videos() {
        Game::OutsideServices::OfferWall = Engine::New<Network>();
        Game::EventManager::AddEventListener(Game::AdsEvent::ID, {this, &Videos::Hear});
    }
    ~Videos() override {
        Game::EventManager::RemoveEventListener(Game::AdsEvent::ID, {this, &Videos::Hear});
        Game::OutsideServices::OfferWall = Engine::New<Game::AdNetwork>();
    }
    static void Answer(bool isSeen) {
        using enum Game::AdsCallbackEventType;
        Game::EventManager::DispatchEvent(
            Game::AdsCallbackEvent(isSeen ? Complete : ErrorAdNotAvailable, Game::AdsType::RewardedVideo));
    }

private:
    struct Network : Game::AdNetwork {
        bool IsAvailable() const override { return true; }
    };
    void Hear() {
        ++asked;
        if (isSeen) Answer(*isSeen);
    }
};
