#include "game/race/RetryAlertController.h"

#include "tests/game/ui/GameUiFixture.h"
#include "tests/support/Looks.h"
#include "tests/support/Videos.h"

namespace {

class RetryAlert : public GameUiTest {
protected:
    RetryAlert() {
        Profile().SeriesGhostRaces.Wins = 4;
        Profile().SeriesGhostRaces.ResetWins = true;
    }
    static Hold<RetryAlertController> Offer() {
        auto alert = GameUiTest::Open<RetryAlertController>("Alerts/RetryAlert");
        alert->Initialize(4, RaceOrigin::GhostRaces);
        Player::Wait(0.3f);
        return alert;
    }
    const int& gold = Profile().Resources["gold"];
    const bool& isAtStake = Profile().SeriesGhostRaces.ResetWins;
};

}  // namespace

TEST_F(RetryAlert, TakesItsPriceOrSellsTheGoldThatIsMissing) {
    Profile().Resources["gold"] = 4;
    auto alert = Offer();
    EXPECT_FALSE(Player::Sees("RetryAlert/Video")) << "there are none";
    Player::Press("RetryAlert/Pay");
    EXPECT_TRUE(Player::Sees("GoldAlert"));
    EXPECT_EQ(gold, 4);
    EXPECT_TRUE(isAtStake);
    Player::Press("GoldAlert/Close");
    EXPECT_TRUE(alert->IsOpened());
    Profile().Resources["gold"] = 5;
    Player::Press("RetryAlert/Pay");
    EXPECT_TRUE(alert->Result);
    EXPECT_EQ(gold, 0);
    EXPECT_FALSE(isAtStake);
}

TEST_F(RetryAlert, IsFreeForAVideoThatWasSeenToItsEnd) {
    Videos videos;
    videos.isSeen = false;
    int before = gold;
    auto alert = Offer();
    Player::Press("RetryAlert/Video");
    Player::Wait(0.1f);
    EXPECT_TRUE(alert->IsOpened());
    EXPECT_TRUE(isAtStake);
    Player::Press("Message/Ok");  // tells why
    videos.isSeen = true;
    Player::Press("RetryAlert/Video");
    Player::Wait(0.1f);
    EXPECT_TRUE(alert->Result);
    EXPECT_FALSE(isAtStake);
    EXPECT_EQ(gold, before);
}

TEST_F(RetryAlert, FitsInBothLanguages) {
    Videos videos;
    for (int height : {450, 563})
        for (int language : LocalizationManager::SupportedLanguages) {
            Window::Resize(1000, height);
            LocalizationManager::Initialize(language);
            auto alert = Offer();
            std::string name = (language == LocalizationManager::Russian ? "ru-" : "en-") + std::to_string(height);
            Looks::Check(alert->Object(), name);
            Looks::Save("retry/" + name);
            alert->Close(false);
            Player::Wait(0.1f);
        }
}
