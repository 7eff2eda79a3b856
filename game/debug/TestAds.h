#pragma once

#include <memory>

#include "game/online/OutsideServices.h"

namespace Game {

// An ad network for developers: it always has an ad, which takes three seconds and then counts as seen.
class TestAds : public AdKit, public std::enable_shared_from_this<TestAds> {
public:
    void Fetch(AdsType type) override;
    void Start(AdsType type) override;
    void OpenTestScreen() override;  // a line in the log
    static void Switch(bool on);     // leaves networks that work alone
};

}  // namespace Game
