#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/Rarity.h"
#include "game/economy/CrateOpeningDialogController.h"
#include "game/economy/CrateOpeningSlotController.h"
#include "game/economy/CratesStaticPanel.h"
#include "game/economy/LeagueCrateInfoDialogController.h"
#include "game/economy/LeagueCrateStaticInfoDialogController.h"
#include "game/economy/LeagueMarketCrateInfoController.h"
#include "game/economy/MarketConfirmController.h"
#include "game/economy/NoFreeCrateSlotsAlertController.h"
#include "game/economy/RewardsController.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/Goods.h"
#include "game/rules/StaticCrateRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/game/ui/GameUiFixture.h"
#include "tests/support/Heard.h"
#include "tests/support/Looks.h"
#include "tests/support/Videos.h"

namespace {

class CrateDialogs : public GameUiTest {
protected:
    static int Held(const std::string& id) { return Profile().GetResource(id); }
    static Ptr<CrateSlotData> Win(const char* crate) {
        auto slot = New<CrateSlotData>();
        slot->Id = crate;
        slot->slotIndex = CrateSlotsUtils::GetFirstFreeIndex();
        Profile().CrateSlots.push_back(slot);
        return slot;
    }
    static void ShowHubCrates() {
        UiController::Instance()->LoadPanel<CrateSlotsPanel>("CrateSlots", *UiController::Instance());
        Player::Wait(0.1f);
    }
    static void Pass(double seconds) {
        GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromSeconds(seconds));
        Player::Wait(1.1f);
    }
    int Cards() const {  // that came out of crates
        int cards = -atFirst;
        for (auto& [id, amount] : Profile().Resources)
            if (id != "silver" && id != "gold" && id != "league_rating_points") cards += amount;
        return cards;
    }
    static int In(const std::string& crate) {
        return First(GlobalData::Configurations->LeagueCrates, [&](auto& entry) { return entry.id == crate; })
            ->cardsTotalAmount;
    }
    static void SkipShow() {
        Player::Wait(1.5f);
        Player::Press("Skip");
        Player::Wait(0.2f);
    }

private:
    int atFirst = 0;

protected:
    // With the first car. Crates bring no other, which would have to be claimed in the middle of a test.
    CrateDialogs() {
        for (auto& crate : GlobalData::Configurations->LeagueCrates) crate->blueprintsPool.clear();
        Window::Resize(500, 282);
        atFirst = Cards();
        auto car = New<CarData>();
        car->Model = "aurelle_wren";
        car->Stars = 1;
        car->IsActive = true;
        User().Cars.push_back(car);
    }
};

}  // namespace

// --------------------------------------------------------------------------------------------------- timed places

TEST_F(CrateDialogs, AWonCrateOpensWhenItsTimeIsOver) {
    auto first = Win("crate_silver_0"), second = Win("crate_gold_0");
    Win("crate_tutorial");
    ShowHubCrates();
    EXPECT_EQ(Player::Find("Place1/League/Number").Get<Label>().GetText(), "1");
    EXPECT_FALSE(Player::Sees("Place2/League")) << "it is the same in all of them";
    Profile().CrateSlots.pop_back();
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATES_UPDATED);
    EXPECT_TRUE(Player::Reads("Press one to open it"));
    Player::Press("Place0");
    Heard saves(EventTypeConstants::SAVE_GAME);
    Player::Press("LeagueCrateInfo/Start");
    EXPECT_FALSE(Player::Reads("Press one to open it"));
    EXPECT_TRUE(first->IsProcess);
    EXPECT_GT(saves.times, 0) << "or who closes the game finds it closed";
    Player::Press("Place1");
    EXPECT_FALSE(Player::Sees("LeagueCrateInfo/Start")) << "one at a time";
    Player::Press("LeagueCrateInfo/Close");

    int time = CrateSlotsUtils::GetUnlockTime(*CrateSlotsUtils::GetConfig(*first));
    Pass(time - 2);
    EXPECT_FALSE(first->IsOpen());
    Pass(3);
    EXPECT_TRUE(first->IsOpen());
    EXPECT_FALSE(first->IsProcess);
    EXPECT_TRUE(Player::Sees("Place1/Start")) << "its turn";
    EXPECT_TRUE(Player::Reads("Press one to open it"));
    int silver = Held("silver");
    auto task = New<CrateQuestData>(CrateQuestData{.Id = 2});  // to open such crates
    Profile().CrateQuest.Quests = {task};
    Player::Press("Place0");
    EXPECT_EQ(Held("silver"), silver + 60) << "his at once";
    EXPECT_EQ(task->Progress, 1);
    EXPECT_EQ(Cards(), In("crate_silver_0"));
    EXPECT_THAT(Profile().CrateSlots, testing::ElementsAre(second));
    SkipShow();
    Player::Press(Key::Escape);  // as a phone's back button does
    EXPECT_FALSE(Player::Sees("LeagueCrateOpeningDialog"));
    EXPECT_EQ(Cards(), In("crate_silver_0"));
    EXPECT_TRUE(Player::Sees("Place0/Void"));
    Player::Press("Place1");
    EXPECT_TRUE(Player::Sees("LeagueCrateInfo/Start"));
}

TEST_F(CrateDialogs, WhoReadsAboutACrateIsNotInterruptedByTheNextOne) {
    auto first = Win("crate_silver_0");
    ShowHubCrates();
    Player::Press("Place0");
    Win("crate_gold_0");
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATES_UPDATED);
    Player::Wait(1);
    EXPECT_FALSE(Player::Sees("Place1/Void"));
    Player::Press("LeagueCrateInfo/Start");
    EXPECT_TRUE(first->IsProcess);

    auto time = [] { return Player::Find("Place1/Time").Get<Label>().GetText(); };
    std::string before = time();
    LocalizationManager::Initialize(30);
    Player::Wait(0.1f);
    EXPECT_NE(time(), before) << "in the player's language";
}

TEST_F(CrateDialogs, GoldOpensACrateNow) {
    int price = CrateSlotsUtils::GetOpeningCost(*Win("crate_gold_3"));
    EXPECT_GT(price, 1);
    Profile().Resources["gold"] = price - 1;
    ShowHubCrates();
    Player::Press("Place0");
    Player::Press("LeagueCrateInfo/OpenNow");
    EXPECT_TRUE(Player::Sees("GoldAlert"));
    EXPECT_EQ(Held("gold"), price - 1);
    EXPECT_EQ(Profile().CrateSlots.Count(), 1);
    Player::Press("GoldAlert/Close");
    Profile().Resources["gold"] = price;
    Player::Press("Place0");
    Player::Press("LeagueCrateInfo/OpenNow");
    EXPECT_EQ(Held("gold"), 0);
    EXPECT_TRUE(Profile().CrateSlots.empty());
    EXPECT_EQ(Cards(), In("crate_gold_3"));
    EXPECT_FALSE(Player::Sees("LeagueCrateInfo"));

    SkipShow();
    Player::Press("All/Take");
    auto ready = Win("crate_gold_0");
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATES_UPDATED);
    Player::Press("Place0");
    ready->SetIsOpen(true);  // below the finger
    Player::Press("LeagueCrateInfo/OpenNow");
    EXPECT_TRUE(Profile().CrateSlots.empty()) << "without any gold";
}

TEST_F(CrateDialogs, ABoosterThatEndsWhileThePriceIsReadDoesntRaiseIt) {
    Profile().Boosters = {New<BoosterData>(BoosterData{.Id = "booster_crate_time", .Started = GameDateTime::UtcNow()})};
    auto slot = Win("crate_gold_3");
    const int price = CrateSlotsUtils::GetOpeningCost(*slot);
    Profile().Resources["gold"] = 1000;
    ShowHubCrates();
    Player::Press("Place0");
    Profile().Boosters.clear();
    ASSERT_GT(CrateSlotsUtils::GetOpeningCost(*slot), price);
    Player::Find("LeagueCrateInfo/OpenNow").Get<Button>().Press();
    EXPECT_EQ(Held("gold"), 1000 - price);
}

TEST_F(CrateDialogs, AClockSetBackLocksAReadyCrateButAnEndedBoosterDoesnt) {
    Profile().Boosters = {New<BoosterData>(BoosterData{.Id = "booster_crate_time", .Started = GameDateTime::UtcNow()})};
    auto slot = Win("crate_silver_0");
    slot->IsProcess = true;
    slot->StartTime = GameDateTime::UtcNow();
    Win("crate_gold_0");
    ShowHubCrates();
    int time = CrateSlotsUtils::GetUnlockTime(*CrateSlotsUtils::GetConfig(*slot), false);
    Pass(time / 2 + 1);
    EXPECT_TRUE(slot->IsOpen()) << "twice as fast";
    auto needs = [] { return Player::Find("Place1/Closed/Needs").Get<Label>().GetText(); };
    const std::string boosted = needs();
    Profile().Boosters.clear();
    Pass(-time / 4);
    EXPECT_NE(needs(), boosted) << "the next one takes its whole time";
    Player::Press("Place0");
    EXPECT_TRUE(slot->IsProcess);
    EXPECT_FALSE(Player::Sees("LeagueCrateOpeningDialog"));
    slot->SetIsOpen(true);
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATES_UPDATED);
    Pass(time / 4);
    Player::Press("Place0");
    EXPECT_TRUE(Player::Sees("LeagueCrateOpeningDialog"));
}

TEST_F(CrateDialogs, AFifthCrateTakesThePlaceOfOneThatIsOpened) {
    for (int i = 0; i < 4; ++i) Win("crate_silver_0");
    Profile().CrateSlots[2]->SetIsOpen(true);
    auto alert = NoFreeCrateSlotsAlertController::Open("crate_gold_0");
    Player::Wait(0.3f);
    Looks::Check(alert->Object(), "NoFreeCrateSlotsAlert");
    Looks::Save("crates/no-place");
    Player::Press("NoFreeCrateSlotsAlert/Place2");
    EXPECT_EQ(Cards(), In("crate_silver_0"));
    EXPECT_EQ(Profile().CrateSlots.Count(), 4);
    EXPECT_EQ(Profile().CrateSlots.back()->Id, "crate_gold_0");
    EXPECT_EQ(Profile().CrateSlots.back()->slotIndex, 2);
    SkipShow();
    EXPECT_TRUE(alert->IsOpened());
    Player::Press("All/Take");
    Player::Wait(0.1f);
    EXPECT_TRUE(alert->Result);
    EXPECT_FALSE(Player::Sees("NoFreeCrateSlotsAlert"));
}

TEST_F(CrateDialogs, ACrateThatIsStartedInTheAlertOpensInTheHub) {
    for (int i = 0; i < 4; ++i) Win("crate_silver_0");
    ShowHubCrates();
    NoFreeCrateSlotsAlertController::Open("crate_gold_0");
    Player::Press("NoFreeCrateSlotsAlert/Place0");
    Player::Press("LeagueCrateInfo/Start");
    Player::Press("NoFreeCrateSlotsAlert/Close");
    EXPECT_TRUE(Player::Sees("CrateSlots/Place0/Opening"));
    Pass(CrateSlotsUtils::GetUnlockTime(*CrateSlotsUtils::GetConfig(*Profile().CrateSlots[0])) + 1);
    EXPECT_TRUE(Player::Sees("CrateSlots/Place0/Ready"));
}

TEST_F(CrateDialogs, WhoPressesTwicePaysNothingAndLosesNothing) {
    Window::Resize(500, 231);  // a phone's, where the hub's crates reach higher behind their windows
    Profile().Resources["gold"] = 1000;
    auto meets = [](Vector2 finger, const std::string& button) {
        return RectTransform::Of(Player::Find(button)).ScreenRect().Contains(finger);
    };
    auto visit = [&](const std::string& crate, const std::string& window) {
        Player::Press(crate);
        EXPECT_FALSE(meets(Player::PlaceOf(crate), window + "/OpenNow")) << crate;
        Vector2 finger = Player::PlaceOf(window + "/Close");
        Player::Press(window + "/Close");
        return finger;
    };
    for (int i = 0; i < 4; ++i) Win("crate_silver_0");
    ShowHubCrates();
    for (const char* crate : {"Statics/Silver", "Statics/Gold", "Statics/Crown", "Statics/Magic"})
        visit(crate, "LeagueCrateStaticInfo");
    NoFreeCrateSlotsAlertController::Open("crate_gold_0");
    for (const char* place : {"Place0", "Place1", "Place2", "Place3"}) {
        Vector2 finger = visit(std::string("NoFreeCrateSlotsAlert/") + place, "LeagueCrateInfo");
        EXPECT_FALSE(meets(finger, "NoFreeCrateSlotsAlert/Close"));
    }
}

// -------------------------------------------------------------------------------------------------------- opening

TEST_F(CrateDialogs, EachCardIsShownUntilThePlayerGoesOn) {
    Goods(CratesUtils::GetLeagueCrate("silver")).Give();
    auto context = ContextOf<LeagueCrateOpeningDialogContext>(Player::Find("LeagueCrateOpeningDialog"));
    Player::Wait(0.7f);
    EXPECT_TRUE(IsHeard("UI/2928")) << "its lid goes up";
    Player::Wait(1.8f);
    EXPECT_EQ(*context->TotalAmount, std::to_string(Held("silver"))) << "counted up to what he has";
    for (int left = context->CardsCounter; left >= 0; --left) {
        EXPECT_EQ(context->CardsCounter, left);
        EXPECT_TRUE(Player::Sees("Face"));
        EXPECT_EQ(Player::Sees("Face/Brand"), context->IsCardPart.Get()) << "two brands' cards have one name";
        Player::Wait(3);
        EXPECT_EQ(context->CardsCounter, left) << "nothing turns by itself";
        Player::Press("GoOn");
        Player::Wait(2.5f);
    }
    EXPECT_TRUE(Player::Sees("All/Take"));
    EXPECT_FALSE(Player::Sees("Skip"));
}

TEST_F(CrateDialogs, WhoSkipsTheShowSeesWhoseBlueprintsTheyAre) {
    Window::Resize(1000, 563);
    List<ResourceItem> blueprints;
    for (auto& car : GlobalData::Configurations->Cars) blueprints.emplace_back(car->blueprintId, 1);
    CrateOpeningDialogController::Open(CratesUtils::GetLeagueCrate("silver"), blueprints);
    SkipShow();
    for (auto& blueprint : blueprints) EXPECT_TRUE(Player::Reads(LocalizationManager::Get(blueprint.Id)));
    Looks::Check(Player::Find("All"), "blueprints");
    Looks::Save("crates/blueprints");
}

TEST_F(CrateDialogs, AVideoOpensACrateOnceMoreAndOnlyWhenAskedFor) {
    Videos videos;
    auto answer = [](bool isSeen) {
        Videos::Answer(isSeen);
        Player::Wait(1);
    };
    Goods(CratesUtils::GetLeagueCrate("silver")).Give();
    Player::Wait(2);
    answer(true);
    EXPECT_EQ(Cards(), In("crate_silver_0")) << "somebody else's video";
    SkipShow();
    Player::Press("All/Again");
    EXPECT_FALSE(Player::Sees("All/Again")) << "until it is answered";
    answer(false);
    EXPECT_EQ(Cards(), In("crate_silver_0"));
    Player::Press("All/Again");
    Player::Press("All/Take");
    Player::Wait(0.5f);
    EXPECT_TRUE(Player::Sees("LeagueCrateOpeningDialog")) << "the video pays here";
    answer(true);
    EXPECT_EQ(Cards(), 2 * In("crate_silver_0"));
    EXPECT_EQ(videos.asked, 2);
    SkipShow();
    EXPECT_TRUE(Player::Sees("All/Take"));
    EXPECT_FALSE(Player::Sees("All/Again"));
}

TEST_F(CrateDialogs, ACrateThatCompletesACarLeadsToIt) {
    std::vector<std::string> claimed;
    Dialogs.ClaimCar = [&](std::string model) -> Task<> {
        claimed.push_back(model);
        co_return;
    };
    Profile().Resources["blueprint_f_m"] = 10;
    Goods(CratesUtils::GetLeagueCrate("silver")).Give();
    Player::Wait(1);
    Player::Find("LeagueCrateOpeningDialog").Destroy();  // with its screen, in the middle of the show
    Player::Wait(0.1f);
    EXPECT_THAT(claimed, testing::ElementsAre("tamarin_pip"));
    EXPECT_EQ(Cards(), 10 + In("crate_silver_0"));

    Dialogs.ShowRewards({{"blueprint_d_c", 1}, {"blueprint_f_m", 1}}, "");
    Player::Press("Rewards/Close");
    EXPECT_EQ(claimed.size(), 2u);
}

// ------------------------------------------------------------------------------------------------------ with cups

TEST_F(CrateDialogs, TheCrateOfTheQuestsTellsHowManyThereAreAndWhenOneIsDone) {
    CrateQuestStateData& state = Profile().CrateQuest;
    state.Progress = 7;
    state.VisitGameLastTimeCollected = GameDateTime::UtcNow();  // no present waits
    ShowHubCrates();
    ASSERT_FALSE(state.Quests.empty());
    const Image& bar = Player::Find("CrownSlot/Bar/Fill").Get<Image>();
    const Color usual = bar.colour;
    EXPECT_FLOAT_EQ(bar.fill, 0.7f);
    EXPECT_EQ(Player::Find("CrownSlot/Marker/Value").Get<Label>().GetText(), std::to_string(state.Quests.Count()));
    EXPECT_FALSE(Player::Sees("CrownSlot/Outline"));
    state.Quests[0]->Progress = 1e6f;
    EventManager::DispatchEvent(EventTypeConstants::QUESTS_UPDATED);
    EXPECT_TRUE(Player::Sees("CrownSlot/Outline"));
    EXPECT_NE(bar.colour, usual);
    Looks::Save("crates/quests");
}

TEST_F(CrateDialogs, LeaguePointsFillTheStaticCrates) {
    Profile().Resources["league_rating_points"] = 0;
    ShowHubCrates();
    StaticCrateRules::AddCups(70);
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_RATING_UPDATED);
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_RATING_UPDATED);
    Player::Wait(0.7f);
    EXPECT_TRUE(Player::Reads("70/150"));
    for (int cups : {-20, 20}) {  // lost, before the icons tell it; and won back
        StaticCrateRules::AddCups(cups);
        Player::Wait(1.1f);
        EXPECT_EQ(Player::Sees("Silver/Static/Full"), cups > 0);
    }
    Player::Press("Statics/Silver");
    EXPECT_EQ(Cards(), In("crate_silver_0"));
    EXPECT_EQ(Profile().CrateStaticSlots[0]->cups, 10) << "what was too much stays";
    SkipShow();
    Player::Press("All/Take");
    EXPECT_TRUE(Player::Reads("10/60"));

    auto& gold = *Profile().CrateStaticSlots[1];
    for (auto& slot : Profile().CrateStaticSlots) slot->isDiscount = slot.Get() == &gold;
    gold.startDiscount = GameDateTime::UtcNow();
    Profile().Resources["gold"] = 30;
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATE_STATIC_SLOT_UPDATE);
    Player::Wait(1);
    EXPECT_EQ(Player::Find("Offer/Title").Get<Label>().GetText(), "Gold crate");
    EXPECT_EQ(Player::Find("Offer/Title").Get<Label>().colour, RarityUtils::GetRarityColor(RarityUtils::RARE));
    EXPECT_EQ(Player::Find("Offer/Value").Get<Label>().GetText().substr(0, 6), "00:59:");
    EXPECT_EQ(Player::Find("Statics/Gold/Old").Get<Label>().GetText(), "27");
    EXPECT_EQ(Player::Find("Statics/Gold/Price").Get<Label>().GetText(), "21");
    Player::Press("Statics/Gold");
    EXPECT_TRUE(Player::Reads("−25%"));
    EXPECT_EQ(Player::Find("LeagueCrateStaticInfo/Old").Get<Label>().GetText(), "27");
    Player::Press("LeagueCrateStaticInfo/OpenNow");  // 80 cups: 27 gold, a quarter less
    EXPECT_EQ(Held("gold"), 30 - 21);
    EXPECT_EQ(gold.cups, 0);
    EXPECT_EQ(Cards(), In("crate_silver_0") + In("crate_gold_0"));

    SkipShow();
    Player::Press("All/Take");
    gold.cups = 123;  // 9 gold, 7 with the discount
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATE_STATIC_SLOT_UPDATE);
    Player::Wait(0.1f);
    EXPECT_EQ(Player::Find("Statics/Gold/Price").Get<Label>().GetText(), "7");
    EXPECT_TRUE(Player::Sees("Statics/Gold/Coin") && Player::Sees("Statics/Gold/Cheaper"));
    EXPECT_FALSE(Player::Sees("Statics/Gold/Old")) << "nobody can read a single figure below its line";

    gold.cups = 145;  // 1 gold, with a discount or without
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATE_STATIC_SLOT_UPDATE);
    Player::Wait(1.1f);
    for (const char* promise : {"Offer/Title", "Statics/Gold/Old"}) EXPECT_FALSE(Player::Sees(promise)) << promise;
    Player::Press("Statics/Gold");
    EXPECT_FALSE(Player::Sees("LeagueCrateStaticInfo/Old"));
}

TEST_F(CrateDialogs, ACrateOpenedWhileItFillsKeepsWhatWasTooMuch) {
    ShowHubCrates();
    StaticCrateRules::AddCups(70);
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_RATING_UPDATED);
    Player::Wait(0.1f);
    EXPECT_TRUE(StaticCrateRules::Open(*StaticCrateRules::GetSlot("silver")));
    SkipShow();
    Player::Press("All/Take");
    Player::Wait(1.1f);
    EXPECT_TRUE(Player::Reads("10/60"));
}

TEST_F(CrateDialogs, TwoFingersBuyOneCrate) {
    auto* ui = UiController::Instance();
    Profile().Resources["gold"] = 1000;
    auto market = ui->ShowDialog<LeagueMarketCrateInfoController>("MarketCrateInfo");
    market->Initialize("market1", "crates", true);
    for (int finger = 0; finger < 2; ++finger) market->OnClickOpenForGold();
    EXPECT_EQ(Held("gold"), 1000 - CratesUtils::GetLeagueCrate("market1")->price);

    Profile().Resources["gold"] = 1000;
    auto slot = StaticCrateRules::GetSlot("gold");
    slot->cupsToOpen = 100;
    auto cups = ui->ShowDialog<LeagueCrateStaticInfoDialogController>("LeagueCrateStaticInfo");
    cups->Initialize(slot);
    int price = StaticCrateRules::GetPrice(*slot);
    for (int finger = 0; finger < 2; ++finger) cups->OnClickOpenNow();
    EXPECT_EQ(Held("gold"), 1000 - price);
}

TEST_F(CrateDialogs, AnEndedDiscountIsShownBeforeItsFullPriceIsTaken) {
    Profile().Resources["gold"] = 1000;
    auto slot = StaticCrateRules::GetSlot("gold");
    slot->cupsToOpen = 100;
    slot->isDiscount = true;
    auto dialog = UiController::Instance()->ShowDialog<LeagueCrateStaticInfoDialogController>("LeagueCrateStaticInfo");
    dialog->Initialize(slot);
    slot->isDiscount = false;
    dialog->OnClickOpenNow();
    EXPECT_EQ(Held("gold"), 1000);
    dialog->OnClickOpenNow();
    EXPECT_EQ(Held("gold"), 1000 - StaticCrateRules::GetFullPrice(100, 0));
}

TEST_F(CrateDialogs, WhoReadsAboutACrateSeesWhatHeWouldGetNow) {
    Profile().Boosters = {
        New<BoosterData>(BoosterData{.Id = "booster_crate_cards", .Started = GameDateTime::UtcNow()})};
    Win("crate_silver_0");
    ShowHubCrates();
    Player::Press("Place0");
    auto* ui = UiController::Instance();
    ui->ShowDialog<LeagueCrateStaticInfoDialogController>("LeagueCrateStaticInfo")
        ->Initialize(StaticCrateRules::GetSlot("gold"));
    ui->ShowDialog<LeagueMarketCrateInfoController>("MarketCrateInfo")->Initialize("market1", "crates", true);
    MarketConfirmController::Open(New<MarketItem>(
        MarketItem{.MarketType = "cards", .ResourceId = "crate_gold", .ResourceAmount = 1, .PriceId = "gold"}));
    auto told = [] {
        std::vector<int> cards;
        for (const char* window : {"LeagueCrateInfo", "LeagueCrateStaticInfo", "MarketCrateInfo", "MarketConfirmation"})
            cards.push_back(std::stoi(Player::Find(std::string(window) + "/Cards/Value").Get<Label>().GetText()));
        return cards;
    };
    const int silver = In("crate_silver_0"), gold = In("crate_gold_0"), market = In("crate_market1_0");
    EXPECT_EQ(told(), (std::vector{2 * silver, 2 * gold, 2 * market, 2 * gold}));
    Profile().Boosters.clear();
    Player::Wait(1.1f);
    EXPECT_EQ(told(), (std::vector{silver, gold, market, gold}));

    Profile().Resources["league_rating_points"] = 300;  // another league, whose crates he would get
    EventManager::DispatchEvent(EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP);
    for (auto [window, crate] : {std::pair("LeagueCrateStaticInfo", "crate_gold_2"),
                                 {"MarketCrateInfo", "crate_market1_2"},
                                 {"MarketConfirmation", "crate_gold_2"}})
        EXPECT_EQ(Player::Find(std::string(window) + "/Silver/Value").Get<Label>().GetText(),
                  std::to_string(ConfigurationsExtensions::GetCrate(crate)->money));
}

TEST_F(CrateDialogs, TheFreeCrateOfTheDayOpensOnce) {
    auto open = [] {
        auto dialog = UiController::Instance()->ShowDialog<LeagueMarketCrateInfoController>("MarketCrateInfo");
        dialog->Initialize("daily", "crates", true);
        Player::Wait(0.1f);
        return dialog;
    };
    open();
    Player::Press("MarketCrateInfo/Free");
    EXPECT_EQ(Cards(), In("crate_daily_0"));
    SkipShow();
    Player::Press("All/Take");
    EXPECT_TRUE(Player::Reads("Free in 7h"));
    Player::Press("MarketCrateInfo/Free");
    EXPECT_EQ(Cards(), In("crate_daily_0"));
}

// ------------------------------------------------------------------------------------------------------ inventory

TEST_F(CrateDialogs, ACardHasRoomForALargeAmountAndItsArrow) {
    const char* id = "engine_DOVAVA_common";
    Profile().CarUpgradeCards.push_back(New<CarCardData>(CarCardDataBase{.Id = id, .Level = 9}));
    Profile().Resources[id] = 12345;
    Open("CardsInventory");
    Player::Wait(0.5f);
    EXPECT_TRUE(Player::Reads("12345/5000"));
    EXPECT_FALSE(Player::Find("Progress/Count").Get<Label>().IsCut());
    auto place = [](const char* name) { return RectTransform::Of(Player::Find(name)).ScreenRect(); };
    const Rect card = place("Selectable/Part"), count = place("Progress/Count"), arrow = place("Progress/Ready");
    EXPECT_TRUE(count.x > card.x && count.Right() < card.Right());
    EXPECT_TRUE(arrow.Top() <= count.y && arrow.x >= place("Progress/Track").Right());
}

TEST_F(CrateDialogs, ASecondEnterForAWindowAboveACardDoesNotRaiseIt) {
    Profile().CarUpgradeCards.push_back(New<CarCardData>(CarCardDataBase{.Id = "engine_DOVAVA_common", .Level = 1}));
    for (const char* id : {"engine_DOVAVA_common", "silver"}) Profile().Resources[id] = 100000;
    Open("CardsInventory");
    Player::Wait(1);
    Open("Message");
    for (int times = 0; times < 2; ++times) Player::Press(Key::Return);
    EXPECT_FALSE(Player::Sees("Message"));
    EXPECT_EQ(Profile().CarUpgradeCards[0]->Level, 1);
    Player::Wait(0.6f);
    Player::Press(Key::Return);
    EXPECT_EQ(Profile().CarUpgradeCards[0]->Level, 2);
}

TEST_F(CrateDialogs, TheInventoryPutsFirstWhatIsReadyAndRaisesIt) {
    auto own = [](const char* id, int level, int held) {
        Profile().CarUpgradeCards.push_back(New<CarCardData>(CarCardDataBase{.Id = id, .Level = level}));
        Profile().Resources[id] = held;
    };
    own("engine_DOVAVA_common", 1, 2);
    own("engine_ZIVEVU_rare", 1, 1);
    own("engine_VOVAZ_epic", 6, 50);  // at the top
    own("tyre_DOVAVA_common", 2, 1);
    Profile().Resources["silver"] = 100;
    Profile().Resources["xp"] = 0;
    Open("CardsInventory");
    Player::Wait(0.5f);
    auto shown = [] {
        std::string list;
        for (SceneObject* block : Player::Find("Blocks").Children())
            for (auto* card : block->FindAll<CardPartContainer>()) list += card->cardData->Id.substr(0, 8) + " ";
        return list;
    };
    EXPECT_EQ(shown(), "engine_D engine_V engine_Z tyre_DOV ");
    EXPECT_TRUE(Player::Reads("Street engine")) << "chosen by itself";
    EXPECT_TRUE(Player::Sees("Progress/Ready"));
    Looks::Check(Player::Find("CardsInventory"), "CardsInventory");
    Looks::Save("crates/inventory");
    Player::Press("CardInfo/Upgrade");
    EXPECT_EQ(shown(), "engine_V engine_Z engine_D tyre_DOV ") << "at once, each of them once";
    EXPECT_TRUE(IsHeard("UI/2928"));
    Player::Press("CardInfo/Upgrade");  // no second time
    EXPECT_EQ(Profile().CarUpgradeCards[0]->Level, 2);
    EXPECT_EQ(Held("engine_DOVAVA_common"), 0);
    EXPECT_EQ(Held("silver"), 0);
    EXPECT_EQ(Held("xp"), 10);
    Player::Wait(2);
    EXPECT_TRUE(Player::Reads("Street engine")) << "still chosen";
    Looks::Save("crates/inventory-after");

    UserProfileExtensions::AddResource(User(), "engine_ZIVEVU_rare", 1);
    Player::Wait(0.5f);
    EXPECT_EQ(shown(), "engine_Z engine_V engine_D tyre_DOV ") << "a card has arrived";
}

// ----------------------------------------------------------------------------------------------------------- looks

TEST_F(CrateDialogs, FitInBothLanguagesOnEveryScreen) {
    Videos videos;
    Profile().Resources["league_rating_points"] = 0;
    Win("crate_market3_0")->SetIsOpen(true);
    auto opening = Win("crate_giant_0");
    Win("crate_crown_0");
    for (int height : {450, 563, 750})
        for (int language : LocalizationManager::SupportedLanguages) {
            std::string end = (language == 30 ? "-ru-" : "-en-") + std::to_string(height);
            Window::Resize(1000, height);
            LocalizationManager::Initialize(language);
            opening->IsProcess = false;
            ShowHubCrates();
            Profile().CrateStaticSlots[3]->cups = 349;
            Profile().CrateStaticSlots[2]->cups = 900;
            EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATE_STATIC_SLOT_UPDATE);
            Player::Wait(0.1f);
            auto check = [&](const std::string& name) {
                Player::Wait(0.4f);
                Looks::Check(Player::Find(name), name + end);
                Looks::Save("crates/" + name + end);
            };
            Player::Press("Place1");
            check("LeagueCrateInfo");
            Player::Press("LeagueCrateInfo/Start");
            check("CrateSlots");
            Player::Press("Place2");
            check("LeagueCrateInfo");
            Player::Press("LeagueCrateInfo/Close");
            Player::Press("Statics/Magic");
            check("LeagueCrateStaticInfo");
            Player::Press("LeagueCrateStaticInfo/Close");
            auto market = UiController::Instance()->ShowDialog<LeagueMarketCrateInfoController>("MarketCrateInfo");
            market->Initialize("market3", "crates", true);
            check("MarketCrateInfo");
            market->Close(true);
            Dialogs.ShowRewards({{"silver", 1234567}, {"blueprint_lr_rr", 3}, {"steering_DOVAVA_legend", 2}}, "");
            check("Rewards");
            Player::Press("Rewards/Ok");
            Goods(CratesUtils::GetLeagueCrate("giant")).Give();
            Player::Wait(2.5f);
            Player::Press("GoOn");
            Player::Wait(2);
            check("LeagueCrateOpeningDialog");
            Player::Press("Skip");
            check("All");
            Player::Press("All/Take");
            Player::Find("CrateSlots").Destroy();
            Player::Wait(0.1f);
        }
}

TEST_F(CrateDialogs, Pictures) {
    Profile().Resources["gold"] = 1320;
    Profile().Resources["league_rating_points"] = 0;
    Win("crate_silver_0")->SetIsOpen(true);
    auto opening = Win("crate_gold_0");
    opening->IsProcess = true;
    opening->StartTime = GameDateTime::UtcNow();
    Win("crate_crown_0");
    for (int height : {563, 450}) {
        Window::Resize(1280, height * 1280 / 1000);
        ShowHubCrates();
        Profile().CrateStaticSlots[2]->cups = 700;
        EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATE_STATIC_SLOT_UPDATE);
        Player::Wait(0.1f);
        Looks::Save("crates/hub-" + std::to_string(height));
        for (const char* place : {"Place1", "Place2"}) {
            Player::Press(std::string(place));
            Player::Wait(0.4f);
            Looks::Save("crates/info-" + std::string(place) + "-" + std::to_string(height));
            Player::Press("LeagueCrateInfo/Close");
        }
        Player::Press("Statics/Silver");
        Player::Wait(0.4f);
        Looks::Save("crates/static-" + std::to_string(height));
        Player::Press("LeagueCrateStaticInfo/Next");
        Player::Wait(0.4f);
        Looks::Save("crates/static-next-" + std::to_string(height));
        Player::Press("LeagueCrateStaticInfo/Close");
        Dialogs.ShowRewards({{"silver", 1500}, {"gold", 20}, {"blueprint_c_c", 3}, {"engine_DOVAVA_rare", 2}}, "");
        Player::Wait(0.4f);
        Looks::Save("crates/rewards-" + std::to_string(height));
        Player::Press("Rewards/Ok");

        Goods(CratesUtils::GetLeagueCrate("giant")).Give();
        Player::Wait(0.3f);
        Looks::Save("crates/opening-0-" + std::to_string(height));
        Player::Wait(0.8f);
        Looks::Save("crates/opening-1-" + std::to_string(height));
        Player::Wait(1.5f);
        Looks::Save("crates/opening-2-" + std::to_string(height));
        Player::Press("GoOn/Next");
        Player::Wait(0.75f);
        Looks::Save("crates/opening-3-" + std::to_string(height));
        Player::Wait(2);
        Looks::Save("crates/opening-4-" + std::to_string(height));
        Player::Press("Skip");
        Player::Wait(0.3f);
        Looks::Save("crates/opening-5-" + std::to_string(height));
        Player::Press("All/Take");
        Player::Find("CrateSlots").Destroy();
        Player::Wait(0.1f);
    }
}
