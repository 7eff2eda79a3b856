#include <gmock/gmock.h>

#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/online/AdsManager.h"
#include "game/online/OutsideServices.h"

using namespace Game;

namespace {

// Answers as told; keeps the answer back when told nothing.
class FakeNetwork : public AdNetwork {
public:
    std::optional<AdsCallbackEventType> result = AdsCallbackEventType::Complete;
    std::function<void(AdsCallbackEventType)> later;
    int shown = 0;
    void Show(AdsType, std::function<void(AdsCallbackEventType)> answer) override {
        ++shown;
        result ? answer(*result) : void(later = answer);
    }
};

class Ads : public testing::Test {
protected:
    Ads() {
        GlobalData::Configurations = Configurations::Load(R"({"Constants": [{"id": "winsForAds", "value": "3"}]})");
        GlobalData::UserProfile = New<UserData>();
        Scenes::Add("Base");
        SceneObject::Make("Ads").Add<AdsManager>();
        OutsideServices::OfferWall = wall;
        OutsideServices::Interstitials = interstitials;
        EventManager::AddEventListener(AdsCallbackEvent::ID, {this, &Ads::OnAnswer});
    }
    ~Ads() override {
        EventManager::RemoveEventListener(AdsCallbackEvent::ID, {this, &Ads::OnAnswer});
        OutsideServices::OfferWall = New<AdNetwork>();
        OutsideServices::Interstitials = New<AdNetwork>();
        Loop::Reset();
        GlobalData::UserProfile = nullptr;
        GlobalData::Configurations = nullptr;
    }
    void OnAnswer(const AdsCallbackEvent& event) { answers += EnumToText(event.AdsCallbackEventType) + " "; }
    // What came back for so many requests.
    std::string Ask(AdsType type, int times = 1) {
        answers.clear();
        for (int i = 0; i < times; ++i) EventManager::DispatchEvent(AdsEvent(type));
        return answers;
    }

    Ptr<FakeNetwork> wall = New<FakeNetwork>(), interstitials = New<FakeNetwork>();
    std::string answers;
};

}  // namespace

TEST_F(Ads, EveryThirdInterstitialIsShownAndNoneToWhoPaid) {
    EXPECT_EQ(Ask(AdsType::Interstitial, 6), "Skip Skip Complete Skip Skip Complete ");
    EXPECT_EQ(wall->shown, 1);
    EXPECT_EQ(interstitials->shown, 1);
    Profile().PurchasesAmount = 1;
    EXPECT_EQ(Ask(AdsType::Interstitial, 4), "Skip Skip Skip Skip ");
}

TEST_F(Ads, AnInterstitialHasASecondChanceAVideoHasNot) {
    wall->result = AdsCallbackEventType::ErrorCache;
    EXPECT_EQ(Ask(AdsType::Interstitial, 3), "Skip Skip Complete ");
    EXPECT_EQ(Ask(AdsType::RewardedVideo), "ErrorCache ");
    interstitials->result = AdsCallbackEventType::ErrorCache;
    EXPECT_EQ(Ask(AdsType::Interstitial, 3), "Skip Skip ErrorCache ");
}

TEST_F(Ads, EachRequestIsAnsweredOnce) {
    wall->result = std::nullopt;
    EXPECT_EQ(Ask(AdsType::RewardedVideo, 2), "ErrorRequestFail ") << "one at a time";
    wall->later(AdsCallbackEventType::Complete);
    wall->later(AdsCallbackEventType::ErrorUnknown);
    EXPECT_EQ(answers, "ErrorRequestFail Complete ");

    Ask(AdsType::RewardedVideo);
    Loop::Advance(20);
    EXPECT_EQ(answers, "ErrorRequestFail ") << "a network that never begins";
}

TEST_F(Ads, WithoutNetworksTheAnswerIsThatThereIsNone) {
    OutsideServices::OfferWall = New<AdNetwork>();
    EXPECT_EQ(Ask(AdsType::RewardedVideo), "ErrorCache ");
}
