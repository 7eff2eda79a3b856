#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/debug/TestStore.h"
#include "game/economy/BankItemInfoController.h"
#include "game/economy/DialogUtils.h"
#include "game/economy/MarketConfirmController.h"
#include "game/economy/MarketController.h"
#include "game/economy/SponsoredRewardDialog.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/hub/NavigationPanelController.h"
#include "game/online/BankItemButton.h"
#include "game/online/BankStoreManager.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/game/car/FakeRun.h"
#include "tests/game/ui/GameUiFixture.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Saves.h"
#include "tests/support/Videos.h"

namespace {

// Opens when it is told to, and then sells everything.
class Shop : public Store {
public:
    void Open(std::function<void(List<StoreProduct>, std::string)> answer, Bought completed) override {
        bought = completed;
        if (!isOpen) return answer({}, "no connection");
        List<StoreProduct> products;
        for (auto& item : GlobalData::Configurations->Bank) products.push_back({item->id, "4,99 €", 4.99f, "EUR"});
        answer(products, "");
    }
    void Buy(const std::string& id, std::function<void(std::string)>) override { Tell({id, ""}); }
    void Tell(const StorePurchase& purchase) {
        bought(purchase, [this] { ++delivered; });
    }
    int delivered = 0;
    bool isOpen = false;

private:
    Bought bought;
};

class MarketTest : public GameUiTest {
protected:
    MarketTest() {
        Window::Resize(500, 282);
        OutsideServices::Store = shop;
        GameDateTime::Initialize(DateTime(2021, 1, 6, 10));
        Profile().Resources["league_rating_points"] = 0;
        LeagueMarket::Reset(Market());
    }
    ~MarketTest() override { OutsideServices::Store = New<Store>(); }

    static MarketData& Market() { return Profile().LeagueMarket; }
    static int Held(const std::string& id) { return Profile().GetResource(id); }
    static MarketController& OpenMarket(MarketControllerTab tab = MarketControllerTab::Crates) {
        auto market = MarketController::Open(tab);
        Player::Wait(0.4f);
        return *market;
    }
    static void OfferPack(const char* id, double seconds = 100) {
        Profile().Bank.SpecialOffers.push_back(New<BankSpecialOfferData>(BankSpecialOfferData{
            .ItemId = id, .IsExpirable = true, .Expires = GameDateTime::UtcNow() + TimeSpan::FromSeconds(seconds)}));
    }
    static std::string Read(const std::string& path) { return Player::Find(path).Get<Label>().GetText(); }
    static void OpenStore() {
        shop->isOpen = true;
        BankStoreManager::Instance().Open();
    }

    static inline Ptr<Shop> shop;

private:
    struct Fresh {
        Fresh() { shop = New<Shop>(); }
    } fresh;
};

}  // namespace

// ------------------------------------------------------------------------------------------------------------ page

TEST_F(MarketTest, WhatIsOfferedForAShortTimeStandsOnTop) {
    Profile().Bank.SpecialOffers.clear();
    OfferPack("bankitem_pack_3", 0);  // over just now
    OfferPack("bankitem_pack_4");
    OpenStore();
    OpenMarket();
    EXPECT_TRUE(Player::Sees("Single/StarterPack4"));
    EXPECT_FALSE(Player::Sees("StarterPack3"));
    EXPECT_EQ(Player::Find("Sections").Child(0).name, "NewCar");
    EXPECT_TRUE(Player::Sees("Cards/Heading/New"));
    Player::Press("Market/Close");

    Profile().Bank.SpecialOffers.clear();
    OpenMarket();
    EXPECT_TRUE(Player::Sees("Single/NewCar"));
    EXPECT_FALSE(Player::Sees("Cards/Heading/New")) << "seen the first time";
    Player::Press("Market/Close");

    Market().NewCarBlueprintId = "";
    OpenMarket();
    EXPECT_EQ(Player::Find("Single").ChildCount(), 0);
    EXPECT_EQ(Player::Find("Sections").Child(0).name, "Cards");
}

TEST_F(MarketTest, TheCountersLeadToTheirSections) {
    auto top = [](const char* name) { return RectTransform::Of(Player::Find(name)).ScreenRect().Top(); };
    MarketController& market = OpenMarket(MarketControllerTab::Gold);
    float window = top("Scroll/Window");
    EXPECT_NEAR(top("Sections/Gold"), window, 1);
    Player::Press("Purse/Silver");
    Player::Wait(0.5f);
    EXPECT_EQ(&OpenMarket(MarketControllerTab::ConvertGold), &market) << "the same one";
    Rect last = RectTransform::Of(Player::Find("Sections/Exchange")).ScreenRect();
    EXPECT_NEAR(last.y, RectTransform::Of(Player::Find("Scroll/Window")).ScreenRect().y, 1);
    OpenMarket(MarketControllerTab::Cards);
    EXPECT_GT(top("Single"), window - 1);
}

// ---------------------------------------------------------------------------------------------------------- buying

TEST_F(MarketTest, AnOfferIsPaidOnceAndThenSold) {
    auto& offer = *Market().Items[3];  // at its full price
    Profile().Resources[offer.PriceId] = offer.PriceFinal() - 1;
    int held = Held(offer.ResourceId);
    OpenMarket();
    auto press = [] {
        Player::Find("Cards/Items").Child(3).Get<Button>().Press();
        Player::Wait(0.3f);
    };
    press();
    EXPECT_FALSE(Player::Sees("MarketConfirmation/Buy"));
    EXPECT_TRUE(Player::Reads("You don't have enough"));
    Player::Press("MarketConfirmation/BuyOff");  // tells how much is missing
    EXPECT_TRUE(Player::Sees(offer.PriceId == "gold" ? "GoldAlert" : "SilverAlert"));
    EXPECT_TRUE(Player::Sees("MarketConfirmation"));
    EXPECT_EQ(Held(offer.ResourceId), held);
    Player::Press(offer.PriceId == "gold" ? "GoldAlert/Close" : "SilverAlert/Close");
    UserProfileExtensions::AddResource(User(), offer.PriceId, 1);
    EXPECT_TRUE(Player::Sees("MarketConfirmation/Buy")) << "now he has";
    EXPECT_FALSE(Player::Reads("You don't have enough"));
    UserProfileExtensions::RemoveResource(User(), offer.PriceId, 1);
    Player::Press("MarketConfirmation/Close");

    ++Profile().Resources[offer.PriceId];
    press();
    Player::Press("MarketConfirmation/Buy");
    Player::Wait(0.1f);
    EXPECT_EQ(Held(offer.PriceId), 0);
    EXPECT_EQ(Held(offer.ResourceId), held + offer.ResourceAmount);
    EXPECT_TRUE(Player::Sees("Rewards"));
    Player::Press("Rewards/Ok");
    EXPECT_TRUE(Player::Find("Cards/Items").Child(3).FindChild("Sold")->IsActive());
    press();
    held = Held(offer.ResourceId);  // a new car may have taken a blueprint
    Player::Find("MarketConfirmation/BuyOff").Get<Button>().Press();
    EXPECT_EQ(Held(offer.ResourceId), held);
}

TEST_F(MarketTest, AnOfferCountsWhatACrateBringsMeanwhile) {
    const std::string card = "engine_DOVAVA_common";
    Profile().CarUpgradeCards.push_back(New<CarCardData>(CarCardDataBase{.Id = card}));
    Market().Items[3]->ResourceId = card;
    OpenMarket();
    ASSERT_TRUE(Player::Reads("0/2"));
    UserProfileExtensions::AddResource(User(), card, 1);
    Player::Wait(0.1f);
    EXPECT_TRUE(Player::Reads("1/2"));
}

TEST_F(MarketTest, WhatIsReducedTodayKeepsItsPriceInItsOwnSection) {
    const MarketItem &booster = *Market().Items[1], &crate = *Market().Items[2];
    ASSERT_EQ(booster.ResourceId + crate.ResourceId, "booster_crate_timecrate_market1");
    ASSERT_LT(crate.PriceFinal(), crate.PriceAmount);
    Profile().Resources["gold"] = 1000;
    OpenMarket();
    EXPECT_EQ(Read("Crates/Market1/Cost/Value"), std::to_string(crate.PriceAmount));
    EXPECT_EQ(Player::Find("Boosters/Items").Child(1).FindChild("Price/Value")->Get<Label>().GetText(),
              std::to_string(booster.PriceAmount));
    Player::Find("Crates/Market1").Get<Button>().Press();
    Player::Wait(0.3f);
    Player::Press("MarketCrateInfo/Buy");
    EXPECT_EQ(Held("gold"), 1000 - crate.PriceAmount);
    EXPECT_FALSE(crate.IsSold);
}

TEST_F(MarketTest, TheBlueprintOfANewCarIsSoldOnceADay) {
    std::string blueprint = Market().NewCarBlueprintId;
    Ptr<MarketItem> offer = MarketOffers::OfferNewCar(blueprint);
    Profile().Resources[offer->PriceId] = offer->PriceAmount;
    Profile().Bank.SpecialOffers.clear();
    OpenMarket();
    EXPECT_EQ(Player::Find("NewCar/Buy").FindChild("Price/Value")->Get<Label>().GetText(),
              std::to_string(offer->PriceFinal()));
    Player::Press("NewCar/Buy");
    Player::Press("MarketConfirmation/Buy");
    Player::Press("Rewards/Ok");
    EXPECT_EQ(Held(offer->PriceId), offer->PriceAmount - offer->PriceFinal());
    EXPECT_EQ(Held(blueprint), 1);
    EXPECT_TRUE(Player::Sees("NewCar/Sold"));
    EXPECT_FALSE(Player::Sees("NewCar/Buy"));
    LeagueMarket::Reset(Market());
    EXPECT_FALSE(Player::Sees("NewCar/Sold"));
}

// Who buys the last car claims it on a screen of its own, and comes back to the open market.
TEST_F(MarketTest, WhatADayBringsIsOnSaleAlsoWhenAnotherScreenLayAboveTheMarket) {
    MarketController& market = OpenMarket();
    ASSERT_TRUE(Player::Sees("NewCar/Buy"));
    market.Object().SetActive(false);
    User().Cars.clear();
    for (auto& config : GlobalData::Configurations->Cars) User().Cars.push_back(CarBuilding::ToCarData(*config));
    LeagueMarket::Reset(Market());
    ASSERT_EQ(Market().NewCarBlueprintId, "");
    market.Object().SetActive(true);
    Player::Wait(0.1f);
    EXPECT_FALSE(Player::Sees("NewCar"));
    EXPECT_TRUE(Player::Sees("Market/Frame"));
}

TEST_F(MarketTest, ABoosterIsSoldAgainWhenItHasRunOut) {
    auto& booster = *GlobalData::Configurations->Boosters[0];
    Profile().Resources["gold"] = 1000;
    auto confirm = [&] {
        auto dialog = MarketConfirmController::Open(MarketOffers::OfferBooster(booster));
        Player::Wait(0.3f);
        return dialog;
    };
    confirm();
    Player::Press("MarketConfirmation/Buy");
    int gold = Held("gold");
    EXPECT_LT(gold, 1000);
    auto dialog = confirm();
    EXPECT_TRUE(Player::Reads("already active"));
    Player::Press("MarketConfirmation/BuyOff");
    EXPECT_EQ(Held("gold"), gold);
    dialog->Close(false);
    GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromSeconds(booster.duration + 1));
    confirm();
    EXPECT_TRUE(Player::Sees("MarketConfirmation/Buy"));
}

TEST_F(MarketTest, GoldBecomesSilverAsOftenAsThePlayerLikes) {
    Profile().Resources["gold"] = 25;
    Profile().Resources["silver"] = 0;
    Market().Items[0]->ResourceId = "gold";
    OpenMarket(MarketControllerTab::ConvertGold);
    for (int i = 0; i < 2; ++i) {
        Player::Press("Exchange/First");
        Player::Press("MarketConfirmation/Buy");
        Player::Press("Rewards/Ok");
    }
    EXPECT_EQ(Held("silver"), 2000);
    EXPECT_EQ(Held("gold"), 5);
    auto* offer = Player::Find("Cards/Items").Child(0).FindInChildren<CardCurrencyContainer>();
    EXPECT_EQ(offer->TotalAmountField->GetText(), "5") << "what he has, beside an offer";
    int chips = Held("lucky_chip");
    Player::Press("Exchange/Chips/Button");
    EXPECT_TRUE(Player::Sees("GoldAlert"));
    EXPECT_EQ(Held("lucky_chip"), chips);
    EXPECT_TRUE(Player::Reads("OK"));
    Player::Press("GoldAlert/Buy");
    Player::Wait(0.3f);
    EXPECT_FALSE(Player::Sees("GoldAlert"));
    EXPECT_TRUE(Player::Sees("Exchange/Chips")) << "without a store nothing leads to packs that nobody sells";
    Profile().Resources["gold"] = 40;
    OpenMarket(MarketControllerTab::ConvertGold);
    Player::Press("Exchange/Chips");
    EXPECT_EQ(Held("gold"), 40) << "who only wants to know what it is";
    Player::Press("MarketConfirmation/Close");
    Player::Press("Exchange/Chips/Button");
    EXPECT_EQ(Held("lucky_chip"), chips + 10);
    EXPECT_EQ(Held("gold"), 0);
}

TEST_F(MarketTest, TheFreeCrateOpensAtOnceAndThenWaits) {
    OpenMarket();
    Player::Find("Crates/Daily").Get<Button>().Press();
    EXPECT_TRUE(Player::Sees("LeagueCrateOpeningDialog"));
    Player::Find("LeagueCrateOpeningDialog").Destroy();
    Player::Wait(1.1f);
    EXPECT_THAT(Read("Crates/Daily/Free"), testing::HasSubstr("7h"));
    Player::Find("Crates/Daily").Get<Button>().Press();
    Player::Wait(0.1f);
    EXPECT_TRUE(Player::Sees("MarketCrateInfo"));
    EXPECT_FALSE(Player::Sees("LeagueCrateOpeningDialog"));
}

// ------------------------------------------------------------------------------------------------------------ bank

TEST_F(MarketTest, TheBankSellsAsSoonAsTheStoreAnswers) {
    Profile().Bank.SpecialOffers.clear();
    OfferPack("bankitem_pack_5");
    int gold = Held("gold");
    OpenMarket(MarketControllerTab::Gold);
    EXPECT_TRUE(Player::Sees("Gold2/Waiting"));
    Player::Press("Gold2/Buy");
    EXPECT_EQ(Held("gold"), gold);
    Player::Press("Gold2");  // what is in it
    Player::Wait(0.4f);
    EXPECT_TRUE(Player::Sees("BankItemInfoMarket/Ok/Waiting"));
    Player::Press("BankItemInfoMarket/Ok");
    EXPECT_TRUE(Player::Sees("BankItemInfoMarket")) << "nothing can be bought";
    Player::Press("BankItemInfoMarket/Close");
    OpenStore();
    EXPECT_EQ(Read("Gold2/Buy/Caption"), "4,99 €");
    Player::Press("Gold2/Buy");
    EXPECT_EQ(Held("gold"), gold + 250);
    EXPECT_EQ(Profile().PurchasesAmount, 1);
    Player::Press("Rewards/Ok");

    OpenMarket(MarketControllerTab::Cards);
    Player::Press("StarterPack5");  // what is in it
    Player::Wait(0.4f);
    EXPECT_TRUE(Player::Reads("30000"));
    Player::Press("BankItemInfoMarket/Ok");
    Player::Wait(0.1f);
    EXPECT_EQ(Held("gold"), gold + 250 + 800);
    EXPECT_FALSE(Player::Sees("StarterPack5")) << "once";
}

// The store may hand out rewards as soon as it opens: the hub has its own moment for that.
TEST_F(MarketTest, ANewPackCallsOnceTheStoreSellsIt) {
    Market().Items.clear();
    Profile().LeagueCrateDailyLastTimeOpen = GameDateTime::UtcNow();
    Profile().Bank.SpecialOffers.clear();
    OfferPack("bankitem_pack_5");
    shop->isOpen = true;
    SceneObject::Make("Cars").Add<CarContextManager>();
    UiController::Instance()->LoadPanel<NavigationPanelController>("NavigationPanel", *UiController::Instance());
    auto isCalling = [] {
        Player::Wait(1.1f);
        return Player::Sees("Tabs/Market/Marker");
    };
    EXPECT_FALSE(isCalling());
    EXPECT_FALSE(BankStoreManager::IsInstantiated());
    BankStoreManager::Instance();
    EXPECT_TRUE(isCalling());
    Player::Press("Tabs/Market");
    EXPECT_TRUE(Player::Sees("StarterPack5/New"));
    EXPECT_FALSE(isCalling()) << "he has seen it";
}

TEST_F(MarketTest, APackThatNobodySellsIsNewOnceItIsSold) {
    Market().IsUpdatedChecked = false;
    Profile().Bank.SpecialOffers.clear();
    OfferPack("bankitem_pack_5");
    OpenMarket();
    EXPECT_TRUE(Player::Sees("StarterPack5/Waiting"));
    EXPECT_FALSE(Player::Sees("StarterPack5/New"));
    OpenStore();
    EXPECT_TRUE(Player::Sees("StarterPack5/New"));
}

TEST_F(MarketTest, AStoreThatWasOutOfReachIsAskedAgain) {
    ASSERT_FALSE(BankStoreManager::Instance().IsReady());
    shop->isOpen = true;
    OpenMarket(MarketControllerTab::Gold);
    EXPECT_EQ(Read("Gold2/Buy/Caption"), "4,99 €");
}

TEST_F(MarketTest, ThreeVideosADayBringGold) {
    int gold = Held("gold");
    auto& market = OpenMarket(MarketControllerTab::Gold);
    EXPECT_FALSE(Player::Sees("Items/Video")) << "without a network nothing is offered";
    market.Close(true);
    Player::Wait(0.1f);
    Videos videos;
    videos.isSeen = false;
    OpenMarket(MarketControllerTab::Gold);
    Player::Press("Video/Watch");
    EXPECT_EQ(Held("gold"), gold);
    Player::Press("Message/Ok");
    videos.isSeen = true;
    for (int i = 1; i <= 3; ++i) {
        if (i == 3) videos.isSeen = {};
        Player::Press("Video");
        Player::Press("BankItemInfoMarket/Ok");
        if (i == 3) {  // the season ends while it runs, and the market is built anew
            EventManager::DispatchEvent(EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP);
            Videos::Answer(true);
        }
        Player::Wait(0.1f);
        EXPECT_EQ(Held("gold"), gold + 3 * i);
        Player::Press("Rewards/Ok");
    }
    EXPECT_FALSE(Player::Sees("Items/Video"));
}

TEST_F(MarketTest, MembersGetAPresentADay) {
    OpenStore();
    OpenMarket();
    Player::Press("Purse/Vip");
    Player::Wait(0.3f);
    Player::Press("VipInfo/Buy");
    Player::Press("Rewards/Ok");
    Player::Wait(1.1f);
    EXPECT_FALSE(Player::Sees("VipInfo/Buy"));
    EXPECT_FALSE(Player::Sees("VipInfo/Take"));
    EXPECT_TRUE(Player::Reads("Today's reward is yours"));
    GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromDays(1));
    Player::Wait(1.1f);
    int silver = Held("silver");
    Player::Press("VipInfo/Take");
    EXPECT_EQ(Held("silver"), silver + 2000);
    Player::Press("Rewards/Ok");
    EXPECT_FALSE(Player::Sees("VipInfo/Take"));
    EXPECT_FALSE(MarketOffers::ClaimSubscriptionReward());
    GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromDays(29));
    Player::Wait(1.1f);
    EXPECT_TRUE(Player::Sees("VipInfo/Buy"));
    EXPECT_FALSE(Player::Reads("Active for"));
}

TEST_F(MarketTest, DevelopersBuyWithoutAStore) {
    TestStore::Switch(true);
    int gold = Held("gold");
    BankStoreManager::Instance().InitiatePurchase("bankitem_gold_1", "");
    EXPECT_EQ(Held("gold"), gold + 80);
    TestStore::Switch(false);
    EXPECT_EQ(OutsideServices::Store, shop);
    BankStoreManager::Instance().InitiatePurchase("bankitem_gold_1", "");
    EXPECT_EQ(Held("gold"), gold + 80);
}

TEST_F(MarketTest, AnAlertSellsTheFirstPackThatIsEnough) {
    OpenStore();
    Profile().Resources["gold"] = 0;
    DialogUtils::ShowAlertDialogByCurrency("gold", 80);  // the pack of 80 isn't more
    Player::Wait(0.3f);
    EXPECT_TRUE(Player::Reads("holds 250"));
    Player::Press("GoldAlert/Buy");
    EXPECT_EQ(Held("gold"), 250);
    EXPECT_FALSE(Player::Sees("GoldAlert"));
    Player::Press("Rewards/Ok");

    MarketController& market = OpenMarket();
    DialogUtils::ShowAlertDialogByCurrency("silver", 1'000'000);
    Player::Wait(0.3f);
    Player::Press("SilverAlert/Market");
    Player::Wait(0.3f);
    EXPECT_FALSE(Player::Sees("SilverAlert"));
    EXPECT_EQ(market.Tab(), MarketControllerTab::ConvertGold);
}

TEST_F(MarketTest, SponsorsPayInTheHub) {
    auto car = New<CarData>();
    car->Model = GlobalData::Configurations->Cars[0]->id;
    User().Cars = {car};
    UiController::Instance()->LoadPanel<SponsoredRewardPanel>("SponsoredReward", *UiController::Instance());
    EXPECT_EQ(Profile().PassiveCarRewardTimer, GameDateTime::UtcNow()) << "it begins with the first look";
    EXPECT_FALSE(Player::Sees("Sponsors/MarkerBadge"));
    int silver = Held("silver");
    GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromHours(2.1));
    Player::Wait(1.1f);
    EXPECT_TRUE(Player::Sees("Sponsors/MarkerBadge"));
    for (int i = 0; i < 2; ++i) {
        Player::Press("Sponsors/Open");
        Player::Wait(0.3f);
        EXPECT_EQ(Held("silver"), silver + 24);
        Player::Press("SponsoredReward/Take");
        EXPECT_FALSE(Player::Sees("Sponsors/MarkerBadge"));
    }
}

// ----------------------------------------------------------------------------------------------------------- looks

TEST_F(MarketTest, FitsInBothLanguagesOnEveryScreen) {
    OfferPack("bankitem_pack_4", 100000);
    for (auto& config : GlobalData::Configurations->Cars) {
        auto car = New<CarData>();
        car->Model = config->id;
        User().Cars.push_back(car);
    }
    Profile().Boosters = {New<BoosterData>(
        BoosterData{.Id = "booster_crate_cards", .Started = GameDateTime::UtcNow() - TimeSpan::FromHours(1)})};
    for (int height : {450, 563, 750})
        for (int language : LocalizationManager::SupportedLanguages) {
            std::string end = (language == 30 ? "-ru-" : "-en-") + std::to_string(height);
            Window::Resize(1000, height);
            LocalizationManager::Initialize(language);
            shop->isOpen = language == 30;
            OutsideServices::Store = New<Shop>(*shop);
            Profile().Resources["gold"] = 1320;
            Profile().Resources["silver"] = 1234567;
            Market().IsUpdatedChecked = false;
            Market().Items[4]->IsSold = true;
            auto check = [&](const std::string& dialog, const std::string& name) {
                Player::Wait(0.4f);
                Looks::Check(Player::Find(dialog), name + end);
                Looks::Save("market/" + name + end);
            };
            OpenMarket();
            check("Market", "Top");
            for (const char* part : {"Cards", "Crates"}) {
                Player::Drag("Scroll", {0, 250}, 0.5f);
                check("Market", part);
            }
            OpenMarket(MarketControllerTab::Gold);
            check("Market", "Gold");
            OpenMarket(MarketControllerTab::ConvertGold);
            check("Market", "Exchange");
            if (height > 450) {  // what follows is as low as that on every screen
                Player::Press("Market/Close");
                continue;
            }
            Player::Press("Purse/Vip");
            check("VipInfo", "Vip");
            Player::Press("VipInfo/Close");
            OpenMarket(MarketControllerTab::Gold);
            for (auto* offer : Scenes::FindAll<BankItemButton>())
                if (offer->productId == "vip_subscription") offer->Object().Get<Button>().Press();
            check("BankItemInfoMarket", "Info");
            Player::Press("BankItemInfoMarket/Close");
            for (int i = 0; i < 6; ++i) {
                auto dialog = MarketConfirmController::Open(Market().Items[i]);
                check("MarketConfirmation", "Confirm" + std::to_string(i));
                dialog->Close(false);
            }
            auto dialog =
                MarketConfirmController::Open(MarketOffers::OfferBooster(*GlobalData::Configurations->Boosters[1]));
            check("MarketConfirmation", "ConfirmBooster");
            dialog->Close(false);
            Profile().Resources["gold"] = 9;
            dialog = MarketConfirmController::Open(MarketOffers::OfferSilver(2));
            check("MarketConfirmation", "ConfirmShort");
            dialog->Close(false);
            const CarConfig& complete = *GlobalData::Configurations->Cars.front();
            User().Cars.front()->Stars = complete.starsMax;
            dialog = MarketConfirmController::Open(MarketOffers::OfferNewCar(complete.blueprintId));
            check("MarketConfirmation", "ConfirmComplete");
            EXPECT_TRUE(Player::Reads(LocalizationManager::Get("market_enough")));
            dialog->Close(false);
            Player::Press("Market/Close");
            Profile().PassiveCarRewardTimer = GameDateTime::UtcNow() - TimeSpan::FromHours(40);
            auto sponsors = Open("SponsoredReward");
            check("SponsoredReward", "Sponsors");
            sponsors->Close(true);
        }
}

// ------------------------------------------------------------------------------------------------------- whole game

TEST(MarketRun, WhatIsBoughtIsKept) {
    int gold = 0, silver = 0;
    {
        GameRun run;
        ASSERT_TRUE(GameRun::ToHub());
        Player::Press("Tabs/Market");
        GameRun::Wait(0.5f);
        Looks::Save("market/hub");
        Player::Press("Purse/Silver");
        GameRun::Wait(0.3f);
        Player::Press("Exchange/First");
        GameRun::Wait(0.3f);
        Looks::Save("market/hub-confirm");
        Player::Press("MarketConfirmation/Buy");
        Player::Press("Rewards/Ok");
        Player::Press("Tabs/Market");
        EXPECT_FALSE(Player::Sees("Purse"));
        auto& profile = Profile();
        GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromHours(3));
        GameRun::Wait(1.1f);
        Looks::Save("market/hub-sponsors-wait");
        Player::Press("Sponsors/Open");
        GameRun::Wait(0.5f);
        Looks::Save("market/hub-sponsors");
        gold = profile.GetResource("gold"), silver = profile.GetResource("silver");
        EXPECT_GT(silver, 1000);
        Loop::Quit();
        GameRun::Wait(0.2f);
    }
    GameRun again(GameRun::Data::Kept);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    auto& profile = Profile();
    EXPECT_EQ(profile.GetResource("gold"), gold);
    EXPECT_EQ(profile.GetResource("silver"), silver);
}

TEST(MarketRun, APurchaseThatArrivesInARaceIsShownInTheHub) {
    GameRun run;
    auto shop = New<Shop>();
    shop->isOpen = true;
    OutsideServices::Store = shop;
    ASSERT_TRUE(GameRun::ToHub());
    auto& race = SceneObject::Make("Race").Add<FakeRun>();
    for (RacePhase phase : {RacePhase::Go, RacePhase::FinishStarted}) {
        race.SetPhase(phase);
        int gold = Profile().GetResource("gold");
        shop->Tell({"bankitem_gold_1", ""});
        GameRun::Wait(0.3f);
        EXPECT_EQ(Profile().GetResource("gold"), gold + 80);
        EXPECT_FALSE(Player::Sees("Rewards"));
    }
    race.Object().Destroy();
    EXPECT_TRUE(GameRun::Until([] { return Player::Sees("Rewards"); }, 2));
    OutsideServices::Store = New<Store>();
}

// The store tells a purchase until it hears that it arrived. The game may have ended in between.
TEST_F(MarketTest, APurchaseToldTwiceIsPaidOnce) {
    OpenStore();
    int gold = Held("gold");
    for (int i = 0; i < 2; ++i) shop->Tell({"bankitem_gold_1", "purchase 7"});
    EXPECT_EQ(Held("gold"), gold + 80);
    EXPECT_TRUE(GameRun::Until([] { return shop->delivered == 2; }));
    {
        FullDisk full(100);
        shop->Tell({"bankitem_gold_1", "purchase 8"});
        GameRun::Wait(0.1f);
        EXPECT_EQ(shop->delivered, 2) << "the next start would know nothing of it";
    }
    shop->Tell({"bankitem_gold_1", "purchase 8"});
    EXPECT_EQ(Held("gold"), gold + 160);
    EXPECT_TRUE(GameRun::Until([] { return shop->delivered == 3; }));
}

TEST_F(MarketTest, VipStatusBoughtAgainLastsLonger) {
    OpenStore();
    shop->Tell({"vip_subscription", "purchase 1"});
    EXPECT_FALSE(MarketOffers::CanClaimSubscriptionReward()) << "the first day is paid by the purchase";
    GameDateTime::Initialize(DateTime(2021, 1, 16, 10));
    shop->Tell({"vip_subscription", "purchase 2"});
    EXPECT_TRUE(MarketOffers::CanClaimSubscriptionReward()) << "what waited goes on waiting";
    GameDateTime::Initialize(DateTime(2021, 3, 7, 9));
    EXPECT_TRUE(UserProfileExtensions::IsSubscriptionActive(User()));
    GameDateTime::Initialize(DateTime(2021, 3, 7, 11));
    EXPECT_FALSE(UserProfileExtensions::IsSubscriptionActive(User()));
    shop->Tell({"vip_subscription", "purchase 3"});
    GameDateTime::Initialize(DateTime(2021, 4, 6, 12));
    EXPECT_FALSE(UserProfileExtensions::IsSubscriptionActive(User())) << "from the day on which it was bought";
}
