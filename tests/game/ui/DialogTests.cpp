#include <map>

#include "engine/draw/Quality.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/sound/AudioMixer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "game/competition/SeasonRewardsDialogController.h"
#include "game/debug/DebugTools.h"
#include "game/debug/ShowFullLogController.h"
#include "game/economy/DialogUtils.h"
#include "game/economy/ShortfallAlerts.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/hub/SettingsDialogController.h"
#include "game/online/AdsAlertController.h"
#include "game/online/AdsManager.h"
#include "game/online/OutsideServices.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ErrorDialogController.h"
#include "game/ui/MessageDialogController.h"
#include "game/ui/SplashScreenController.h"
#include "tests/game/ui/GameUiFixture.h"
#include "tests/support/GameRun.h"
#include "tests/support/Heard.h"
#include "tests/support/Looks.h"

namespace {

class Dialogues : public GameUiTest {
protected:
    static std::string Text(const std::string& path) { return Player::Find(path).Get<Label>().GetText(); }
    static int Held(const std::string& id) { return Profile().GetResource(id); }
};

}  // namespace

// ----------------------------------------------------------------------------------------------------- settings

TEST_F(Dialogues, ALanguageIsSpokenAtOnceAndAfterTheNextStart) {
    Open("UserProfile");
    Player::Press("UserProfile/Settings");
    Player::Press("Categories/Lang");
    Player::Press("LangPage/Language");
    EXPECT_TRUE(Player::Reads("Настройки"));
    EXPECT_TRUE(Player::Reads("Русский"));
    EXPECT_TRUE(Player::Reads("1 Уровень"));  // behind the settings
    EXPECT_EQ(Written().Language, 30);
    Player::Press("LangPage/Language");
    EXPECT_FALSE(Player::Reads("Настройки"));
    EXPECT_EQ(Written().Language, 10);
}

TEST_F(Dialogues, APresetChangesTheGraphicsAndKnowsItselfAgain) {
    auto shows = [] { return *ContextOf<SettingsDialogContext>(Player::Find("Settings"))->GraphicsSettings; };
    Open("Settings");
    EXPECT_EQ(shows(), GraphicsSettingsType::Custom);  // a new install is like none of the three
    Player::Press("Presets/High");
    EXPECT_EQ(Settings().CarLightMode, CarLightSettingsMode::High);
    EXPECT_EQ(Quality::Antialiasing(), 2);
    EXPECT_EQ(Quality::FrameRate(), 999);
    Player::Press("Presets/Low");
    EXPECT_EQ(Settings().ShaderDetails, ShaderDetailsType::Simple);
    EXPECT_FALSE(Written().SmokeEnabled);
    EXPECT_EQ(Quality::FrameRate(), 30);
    EXPECT_EQ(shows(), GraphicsSettingsType::Low);

    Player::Press("Presets/Custom");  // is no choice
    EXPECT_EQ(shows(), GraphicsSettingsType::Low);
    EXPECT_TRUE(Player::Sees("Presets/Low/On"));

    Player::Press("Settings/Smoke");
    EXPECT_TRUE(Written().SmokeEnabled);
    EXPECT_EQ(shows(), GraphicsSettingsType::Custom);
    EXPECT_EQ(Settings().ShaderDetails, ShaderDetailsType::Simple);
    Player::Press("Settings/Smoke");
    EXPECT_EQ(shows(), GraphicsSettingsType::Low);
    for (auto next : {CarLightSettingsMode::High, CarLightSettingsMode::Off, CarLightSettingsMode::Low}) {
        Player::Press("Settings/CarLights");
        EXPECT_EQ(Written().CarLightMode, next);
    }
}

TEST_F(Dialogues, EachGraphicsOptionGoesRoundByItself) {
    Open("Settings");
    SceneObject& rows = Player::Find("Options/Grid");
    auto read = [&] {
        std::map<std::string, std::string> texts;
        for (SceneObject* row : rows.Children())
            for (Label* label : row->FindAll<Label>()) texts[row->name] += label->GetText() + ";";
        return texts;
    };
    const auto texts = read();
    const GraphicsPresset usual = Settings();
    EXPECT_EQ(texts.size(), 13u);
    for (auto& [row, text] : texts) {
        rows.FindInParents<ScrollView>()->Reveal(RectTransform::Of(Player::Find("Grid/" + row)));
        int presses = 0;
        do {
            Player::Press("Grid/" + row);
            auto now = read();
            EXPECT_EQ(now[row] == text, Settings().ToGraphicsPresset() == usual) << row;
            now[row] = text;
            EXPECT_EQ(now, texts) << row;
        } while (++presses < 3 && Settings().ToGraphicsPresset() != usual);
        EXPECT_EQ(Settings().ToGraphicsPresset(), usual) << row;
        EXPECT_GT(presses, 1) << row << " does nothing";
    }
}

TEST_F(Dialogues, ThePictureSizeFollowsTheChoice) {
    Open("Settings");
    Heard changes("ScreenResolutionChanged");
    Player::Press("Resolutions/Part50");
    EXPECT_EQ(Quality::PictureShare(), 0.5f);
    EXPECT_EQ(SettingsManager::Instance()->CurrentResolution, (SettingsManager::Resolution{500, 281}));
    EXPECT_EQ(Written().ResolutionSize, ScreenResolutionSize::DEFAULT_50);
    Player::Press("Resolutions/Part50");
    EXPECT_EQ(changes.times, 1);
    Player::Press("Resolutions/Whole");
    EXPECT_EQ(Quality::PictureShare(), 1);
}

TEST_F(Dialogues, SoundsAndMusicAreSwitchedOffEachByItsOwnButton) {
    auto isHeard = [](const char* group) { return AudioMixer::Gain(group) > 0; };
    for (std::string dialog : {"Settings", "SettingsRace"}) {
        auto opened = Open(dialog);
        if (dialog == "Settings") Player::Press("Categories/Audio");
        for (bool isOn : {false, true}) {
            Player::Press(dialog == "Settings" ? "AudioPage/Sound" : "SettingsRace/Sounds");
            EXPECT_EQ(isHeard("soundsGroup"), isOn) << dialog;
            EXPECT_TRUE(isHeard("musicGroup")) << dialog;
        }
        for (bool isOn : {false, true}) {
            Player::Press(dialog == "Settings" ? "AudioPage/Music" : "SettingsRace/Music");
            EXPECT_EQ(isHeard("musicGroup"), isOn) << dialog;
            EXPECT_TRUE(isHeard("soundsGroup")) << dialog;
        }
        opened->Close(true);
    }
}

TEST_F(Dialogues, DevelopersSeeMoreAndCanLeave) {
    Open("Settings");
    EXPECT_FALSE(Player::Sees("Categories/Debug"));
    GlobalData::IsDebug = true;
    EventManager::DispatchEvent(EventTypeConstants::DEBUG_MODE_CHANGED);
    Player::Press("Categories/Debug");
    int before = Held("silver");
    auto& resources = Player::Find("DebugPage/Resource").Get<DropDown>();
    while (resources.Value<std::string>() != "silver") resources.Select(resources.Index() + 1);
    Player::Press("DebugPage/Amount");
    Player::Write("5");  // behind the 1 that stands there
    Player::Press("DebugPage/Add");
    EXPECT_EQ(Held("silver"), before + 15);
    Player::Press("DebugPage/Leave");
    EXPECT_FALSE(GlobalData::IsDebug);
    EXPECT_FALSE(Player::Sees("Categories/Debug"));
    EXPECT_TRUE(Player::Sees("GraphicsPage"));
}

TEST_F(Dialogues, ACodeOpensTheDevelopersPage) {
    GlobalData::ShowDebugMenu = true;
    Open("UserProfile");
    Player::Press("Pages/DebugButton");
    auto enter = [](const std::string& code) {
        Player::Press("DebugTab/Code/Value");
        Player::Write(code);
        Player::Press(Key::Return);
        Player::Wait(0.1f);
    };
    enter("Westbound");
    EXPECT_FALSE(GlobalData::IsDebug);
    Player::Find("DebugTab/Code/Value").Get<InputField>().SetTextQuietly("");
    enter("westbound");
    EXPECT_TRUE(GlobalData::IsDebug);

    Profile().Resources["silver"] = 3;
    auto& resources = Player::Find("DebugTab/Resource").Get<DropDown>();
    while (resources.Value<std::string>() != "silver") resources.Select(resources.Index() + 1);
    Player::Press("DebugTab/Add");
    EXPECT_EQ(Held("silver"), 4);
    Player::Find("DebugTab/Amount").Get<InputField>().SetTextQuietly("9");
    Player::Press("DebugTab/Remove");
    EXPECT_EQ(Held("silver"), 0);
}

TEST_F(Dialogues, TheLogShowsItsLinesByChannel) {
    Console::Clear();
    SettingsManager::Instance()->SetDebugLog(true);
    Console::Log("[Garage] ready");
    Console::Warning("the <b>server</b> is slow", ConsoleChannelType::Network);
    Console::Error("no way", ConsoleChannelType::Network);
    SettingsManager::Instance()->SetDebugLog(false);
    DebugTools::ShowFullLog();
    Player::Wait(0.1f);
    auto context = ContextOf<ShowFullLogContext>(Player::Find("ShowFullLog"));
    EXPECT_EQ(context->Items.Count(), 5);  // with the rules between them
    EXPECT_TRUE(Player::Reads("ready"));
    auto& channels = Player::Find("ShowFullLog/Channels").Get<DropDown>();
    while (channels.Value<int>() != 20) channels.Select(channels.Index() + 1);
    Player::Wait(0.1f);
    EXPECT_EQ(context->Items.Count(), 3);
    EXPECT_FALSE(Player::Reads("ready"));
    channels.Select(1);  // the default one
    EXPECT_EQ(context->Items.Count(), 1);
    Console::Clear();
}

TEST_F(Dialogues, AnAdPaysOnlyWhenItWasSeenToItsEnd) {
    struct Wall : AdNetwork {
        std::function<void(AdsCallbackEventType)> answer;
        void Show(AdsType, std::function<void(AdsCallbackEventType)> told) override { answer = told; }
    };
    auto wall = New<Wall>();
    OutsideServices::OfferWall = wall;
    SceneObject::Make("Ads").Add<AdsManager>();
    for (auto result : {AdsCallbackEventType::Complete, AdsCallbackEventType::ErrorPlayVideo}) {
        auto dialog = Open<AdsAlertController>("Alerts/AdsAlert");
        dialog->Initialize(AdsType::RewardedVideo);
        EXPECT_TRUE(dialog->IsOpened());
        wall->answer(result);
        EXPECT_FALSE(dialog->IsOpened());
        EXPECT_EQ(dialog->Result, result == AdsCallbackEventType::Complete);
    }
    auto dialog = Open<AdsAlertController>("Alerts/AdsAlert");
    dialog->Initialize(AdsType::RewardedVideo);
    Player::Press("AdsAlert/Ok");
    wall->answer(AdsCallbackEventType::Complete);  // too late
    EXPECT_FALSE(dialog->Result);
    OutsideServices::OfferWall = New<AdNetwork>();
}

TEST_F(Dialogues, ThePauseOfARaceKeepsTheFogOfTheRace) {
    Settings().FogMenuEnabled = false;
    SettingsManager::Apply(Settings(), true);
    Open("SettingsRace");
    EXPECT_TRUE(Quality::Fog());
    Player::Press("SettingsRace/Sounds");
    EXPECT_TRUE(Written().MuteSounds);
    EXPECT_TRUE(Quality::Fog());
    SettingsManager::Apply(Settings(), false);  // donuts stand in the menu's scene and pause alike
    Player::Press("SettingsRace/Sounds");
    EXPECT_FALSE(Quality::Fog());
    SettingsManager::Apply(Settings(), true);
    Player::Press("SettingsRace/FogRace");
    EXPECT_FALSE(Quality::Fog());
    Player::Press("SettingsRace/Fps30");
    EXPECT_EQ(Written().TargetFrameRate, GameSettings::TARGET_FRAMERATE_MAX) << "it was on";
    Player::Press("SettingsRace/Part50");
    EXPECT_EQ(Quality::PictureShare(), 0.5f);
    Player::Press("SettingsRace/Russian");
    EXPECT_TRUE(Player::Reads("Управление"));
    EXPECT_TRUE(Player::Sees("Russian/Check"));
    EXPECT_FALSE(Player::Sees("English/Check"));
}

TEST_F(Dialogues, APlayerOfAnotherLanguageCanChooseTheOneThatIsShown) {
    Settings().Language = 15;  // the device's, played in English
    Open("SettingsRace");
    EXPECT_FALSE(Player::Sees("English/Check"));
    Player::Press("SettingsRace/English");
    EXPECT_TRUE(Player::Sees("English/Check"));
    EXPECT_EQ(Written().Language, 10);
}

TEST_F(Dialogues, AnInputModeIsChosenAmongEight) {
    Open("SettingsRace");
    Player::Press("SettingsRace/InputMode");
    EXPECT_TRUE(Player::Sees("TouchFull/Mark"));
    Heard changes("SettingsChanged");
    Player::Press("InputModes/TiltButtons");
    EXPECT_EQ(changes.times, 1);
    EXPECT_EQ(Written().InputMode, CarInputMode::AccelSteer_ButtonsND);
    EXPECT_FALSE(Player::Sees("InputModes"));
    EXPECT_EQ(Text("InputMode/Caption"), "Tilt to steer, buttons for drift and nitro");
    Player::Press("SettingsRace/InputMode");
    Player::Press(Key::Escape);
    EXPECT_FALSE(Player::Sees("InputModes"));
    EXPECT_TRUE(Player::Sees("SettingsRace/InputMode")) << "one step back";
}

TEST_F(Dialogues, TheWayToSteerIsChosenFromTheSettingsToo) {
    Open("Settings");
    Player::Press("Categories/Other");
    Player::Press("OtherPage/Controls");
    Player::Wait(0.3f);
    Player::Press(Key::Escape);
    Player::Wait(0.1f);
    EXPECT_FALSE(Player::Sees("Preferences"));
    Player::Press("OtherPage/Controls");
    Player::Wait(0.3f);
    Player::Press("InputModes/TiltSwipe");
    EXPECT_EQ(Written().InputMode, CarInputMode::AccelSteer_SwipeOneND);
    Player::Press("Preferences/Close");
    Player::Wait(0.1f);
    EXPECT_FALSE(Player::Sees("Preferences"));
    EXPECT_TRUE(Player::Sees("OtherPage"));
}

// ------------------------------------------------------------------------------------------------------ profile

TEST_F(Dialogues, AFlagIsChosenAndKept) {
    Profile().Flag = "US";
    Open("UserProfile");
    Player::Press("UserProfile/Flag");
    Player::Wait(0.5f);
    auto& grid = Player::Find("Avatars/Grid");
    ASSERT_GT(grid.ChildCount(), 12);
    Heard saves(EventTypeConstants::SAVE_GAME);
    auto press = [&](const std::string& flag) {
        for (SceneObject* item : grid.Children())
            if (item->FindChild("Picture")->Get<Image>().sprite->name.ends_with("/" + flag)) {
                item->name = flag;
                return Player::Press(flag);
            }
        FAIL() << flag;
    };
    press("US");  // nothing new
    EXPECT_EQ(saves.times, 0);
    ASSERT_TRUE(Player::Sees("Avatars"));
    press("KZ");
    EXPECT_EQ(saves.times, 1);
    EXPECT_EQ(Profile().Flag, "KZ");
    EXPECT_FALSE(Player::Sees("Avatars"));
    EXPECT_TRUE(Player::Find("UserProfile/Flag/Picture").Get<Image>().sprite->name.ends_with("KZ"));
}

TEST_F(Dialogues, ACodePaysOnce) {
    Open("UserProfile");
    int before = Held("gold");
    auto enter = [](const std::string& code) {
        Player::Press("Code/Value");
        Player::Write(code);
        Player::Press(Key::Return);
    };
    enter("4077");
    EXPECT_EQ(Held("gold"), before + 50);
    EXPECT_TRUE(Player::Reads("Received"));
    Player::Press("Rewards/Ok");
    enter("");
    EXPECT_FALSE(Player::Sees("Message"));
    enter("4077");
    EXPECT_EQ(Held("gold"), before + 50);
    EXPECT_TRUE(Player::Reads("This code doesn't work"));
    Player::Press("Message/Ok");
    Player::Find("Code/Value").Get<InputField>().SetTextQuietly("");
    enter("HELLO");
    EXPECT_TRUE(Player::Reads("This code doesn't work"));
    problems.clear();  // the rules log why
}

TEST_F(Dialogues, PurchasesThatNeverArrivedAreRestored) {
    struct Shop : Store {
        bool isOpen = false;
        void Open(std::function<void(List<StoreProduct>, std::string)> answer, Bought bought) override {
            if (!isOpen) return answer({}, "no connection");
            answer({{"vip_subscription", "4,99 €", 4.99f, "EUR"}}, "");
            bought({"vip_subscription", "1"}, [] {});
        }
    };
    auto shop = New<Shop>();
    OutsideServices::Store = shop;
    Open("UserProfile");
    int gold = Held("gold");
    Player::Press("UserProfile/Restore");
    EXPECT_TRUE(Player::Reads("The store can't be reached"));
    Player::Press("Message/Ok");
    shop->isOpen = true;
    Player::Press("UserProfile/Restore");
    EXPECT_TRUE(Player::Reads("The store has been asked"));
    EXPECT_EQ(Held("gold"), gold + 100);
    EXPECT_TRUE(UserProfileExtensions::IsSubscriptionActive(User()));
    EXPECT_EQ(Profile().PurchasesAmount, 1);
    Player::Press("Message/Ok");
    Player::Press("Rewards/Ok");
    Player::Press("UserProfile/Restore");  // nothing is missing any more
    EXPECT_EQ(Held("gold"), gold + 100);
    OutsideServices::Store = New<Store>();
}

TEST_F(Dialogues, ANicknameIsShownAsItIs) {
    Profile().Nickname = "<b>Max</b> <color=red>";
    Open("UserProfile");
    auto& label = Player::Find("UserProfile/Nickname/Text").Get<Label>();
    float tags = label.PreferredWidth();
    label.SetText("Max ");
    EXPECT_GT(tags, label.PreferredWidth() * 4);
}

TEST_F(Dialogues, TheTimeZoneChangesOnceInTwentyDays) {
    Profile().UtcOffset = TimeSpan::FromHours(5.5);
    Open("UserProfile");
    EXPECT_EQ(Text("TimeZone/Value"), "UTC+5:30");
    Player::Press("UserProfile/TimeZone");
    Player::Press("ChangeTimeZone/Apply");
    EXPECT_EQ(Text("TimeZone/Value"), "UTC+5:30") << "he has changed nothing";
    Player::Press("UserProfile/TimeZone");
    auto& zones = Player::Find("ChangeTimeZone/Zones").Get<DropDown>();
    EXPECT_EQ(zones.Value<int>(), 5);
    Player::Press("ChangeTimeZone/Zones");
    Player::Wait(0.1f);
    Rect window = RectTransform::Of(Player::Find("DropDownList/Window")).ScreenRect();
    Rect chosen = RectTransform::Of(*Player::Find("DropDownList/Content").Children()[17]).ScreenRect();
    EXPECT_GE(chosen.y, window.y - 1);  // the list opens where the choice stands
    EXPECT_LE(chosen.Top(), window.Top() + 1);
    Player::Press(Key::Escape);
    EXPECT_FALSE(zones.IsOpen());
    EXPECT_TRUE(Player::Sees("ChangeTimeZone"));
    zones.Select(0);
    Player::Press("ChangeTimeZone/Apply");
    EXPECT_EQ(GameDateTime::GMToffset(), TimeSpan::FromHours(-12));
    EXPECT_EQ(Text("TimeZone/Value"), "UTC-12");
    Player::Press("UserProfile/TimeZone");
    EXPECT_FALSE(Player::Sees("ChangeTimeZone"));
    EXPECT_TRUE(Player::Sees("ChangeTimeZoneAlert"));
}

TEST_F(Dialogues, TheProfileIsSavedOrClearedOnlyOnRequest) {
    Open("UserProfile");
    Player::Press("UserProfile/Save");
    ASSERT_TRUE(GameRun::Until([] { return !SplashScreenController::Instance()->IsActive(); }));
    Player::Wait(0.5f);  // it fades out
    ASSERT_TRUE(std::filesystem::exists(GlobalSettings::PATH_SAVE_PROFILE));
    Profile().PvpWins = 3;
    Player::Press("UserProfile/Clear");
    Player::Press("ClearSave/Keep");
    Player::Wait(1);
    EXPECT_EQ(Profile().PvpWins, 3);
    EXPECT_TRUE(std::filesystem::exists(GlobalSettings::PATH_SAVE_PROFILE));
    Player::Press("UserProfile/Clear");
    Player::Down("ClearSave/Clear"), Player::Wait(4), Player::Up();
    EXPECT_TRUE(Player::Sees("ClearSave")) << "a hand that rests there is lifted";
    for (int tap = 0; tap < 5; ++tap) Player::Press("ClearSave/Clear"), Player::Wait(1);
    EXPECT_TRUE(Player::Sees("ClearSave")) << "a child taps on";
    Player::Wait(3);
    Player::Press("ClearSave/Clear");
    Player::Wait(1);
    EXPECT_EQ(Profile().PvpWins, 0);
    EXPECT_FALSE(std::filesystem::exists(GlobalSettings::PATH_SAVE_PROFILE));
    EXPECT_FALSE(std::filesystem::exists(GlobalSettings::PATH_SETTINGS));
    EXPECT_TRUE(Loop::Quitting());
}

TEST_F(Dialogues, TwoFingersTakeASeasonsPrizeOnce) {
    const int gold = Held("gold");
    SeasonCompleteDialogData season;
    season.prizes = {{"gold", 5}};
    season.take = [] {};
    auto dialog = Open<SeasonRewardsDialogController>("SeasonRewards");
    dialog->Initialize(season);
    for (int finger = 0; finger < 2; ++finger) dialog->OnClickOk();
    EXPECT_EQ(Held("gold"), gold + 5);
}

// ------------------------------------------------------------------------------------------------------- alerts

TEST_F(Dialogues, WhatIsMissingForAPriceIsTold) {
    Profile().Resources["gold"] = 30;
    Profile().Resources["lucky_chip"] = 7;
    Profile().Resources["silver"] = 0;
    struct Case {
        const char* resource;
        int price;
        const char *dialog, *amount;
    };
    for (auto [resource, price, name, amount] : {Case{"gold", 100, "GoldAlert", ">70<"},
                                                 {"lucky_chip", 5, "LuckyChipsAlert", ">1<"},
                                                 {"silver", 250, "SilverAlert", ">250<"},
                                                 {"carXP_free", 10, "PlayerExperienceAlert", ""},
                                                 {"arena_currency", 10, "ArenaCurrencyAlert", ""}}) {
        Dialogs.ShowShortfall(resource, price);
        ASSERT_TRUE(Player::Sees(name)) << resource;
        if (*amount) {
            EXPECT_THAT(Text(std::string(name) + "/Amount"), testing::HasSubstr(amount)) << resource;
        }
        if (std::string(resource) != "silver") Player::Press(std::string(name) + "/Close");
    }
    EXPECT_FALSE(DialogUtils::ShowAlertDialogByCurrency("skillpoints", 3));
}

TEST_F(Dialogues, MissingSilverCanBeHadForGold) {
    Profile().Resources["gold"] = 3;
    Profile().Resources["silver"] = 0;
    DialogUtils::ShowAlertDialogByCurrency("silver", 301);
    EXPECT_EQ(Text("SilverAlert/Buy/Content/Lines/Caption"), "4");
    Player::Wait(1);
    Player::Press(Key::Return);
    EXPECT_FALSE(Player::Sees("GoldAlert")) << "the button is orange only for who can pay";
    Player::Press("SilverAlert/Buy");
    EXPECT_EQ(Held("silver"), 0);
    EXPECT_TRUE(Player::Sees("GoldAlert"));
    Player::Press("GoldAlert/Close");
    Player::Press("SilverAlert/Close");
    DialogUtils::ShowAlertDialogByCurrency("silver", 250);
    Player::Press("SilverAlert/Buy");
    EXPECT_EQ(Held("silver"), 250);
    EXPECT_EQ(Held("gold"), 0);
    EXPECT_FALSE(Player::Sees("SilverAlert"));
}

TEST_F(Dialogues, ASecondEnterDoesNotPayForWhatTheFirstOneHasBrought) {
    for (const char* missing : {"gold", "silver", "lucky_chip", "autopilot_ticket"}) {
        Profile().Resources["gold"] = 1000;
        Open("Message");
        Player::Press(Key::Return);
        auto offer = DialogUtils::ShowAlertDialogByCurrency(missing, 100);
        Player::Press(Key::Return);
        EXPECT_EQ(Held("gold"), 1000) << missing;
        EXPECT_TRUE(offer->IsOpened()) << missing;
        Player::Wait(0.6f);
        Player::Press(Key::Return);
        EXPECT_TRUE(Held("gold") < 1000 || !offer->IsOpened()) << missing;
        if (offer->IsOpened()) offer->Close(false);
    }
}

TEST_F(Dialogues, LeavingSavesFirst) {
    Open("ExitDialog");
    Player::Press("ExitDialog/Cancel");
    EXPECT_FALSE(Player::Sees("ExitDialog"));
    EXPECT_FALSE(Loop::Quitting());
    // Where nothing can be written he hears of it before he leaves.
    const std::string inTheWay = GlobalSettings::PATH_SAVE_PROFILE + ".new";
    std::filesystem::create_directories(inTheWay + "/full");
    Open("ExitDialog");
    Player::Press("ExitDialog/Exit");
    EXPECT_FALSE(Loop::Quitting());
    Player::Press("Error/Close");
    std::filesystem::remove_all(inTheWay);
    Player::Press("ExitDialog/Exit");
    EXPECT_TRUE(Loop::Quitting());
    EXPECT_TRUE(std::filesystem::exists(GlobalSettings::PATH_SAVE_PROFILE));
}

// ------------------------------------------------------------------------------------------------------- looks

namespace {

void CheckLooks(SceneObject& dialog, const std::string& name) {
    Looks::Check(dialog, name);
    Rect frame = RectTransform::Of(*dialog.FindChild("Frame")).ScreenRect();
    Vector2 screen = Canvas::ScreenSize();
    EXPECT_GE(frame.y, 0) << name;
    EXPECT_LE(frame.Top(), screen.y) << name;
}

}  // namespace

TEST_F(Dialogues, EveryDialogFitsInBothLanguagesOnEveryScreen) {
    GlobalData::IsDebug = GlobalData::ShowDebugMenu = true;
    Settings().InputMode = CarInputMode::JoystickSteer_ButtonsND;  // the longest text
    Profile().Flag = "KZ";
    Profile().Nickname = "Константин Великолепный 2077 из Солёного берега";
    struct Case {
        const char *name, *press;
    };
    const Case cases[] = {{"Settings", ""},
                          {"Settings", "Settings/Audio"},
                          {"Settings", "Settings/Other"},
                          {"Settings", "Settings/Lang"},
                          {"Settings", "Settings/Debug"},
                          {"SettingsRace", ""},
                          {"SettingsRace", "SettingsRace/InputMode"},
                          {"Preferences", ""},
                          {"Preferences", "Preferences/DebugButton"},
                          {"UserProfile", ""},
                          {"UserProfile", "UserProfile/DebugButton"},
                          {"ShowFullLog", ""},
                          {"Alerts/AdsAlert", ""},
                          {"Avatars", ""},
                          {"ChangeTimeZone", ""},
                          {"Alerts/ChangeTimeZoneAlert", ""},
                          {"Message", ""},
                          {"ExitDialog", ""},
                          {"ClearSave", ""},
                          {"FriendDelete", ""},
                          {"RateMe", ""},
                          {"Alerts/SilverAlert", ""},
                          {"Alerts/GoldAlert", ""},
                          {"Alerts/LuckyChipsAlert", ""},
                          {"Alerts/PlayerExperienceAlert", ""},
                          {"Alerts/CarExperienceAlert", ""},
                          {"Alerts/TournamentCurrencyAlert", ""},
                          {"Alerts/TournamentTicketAlert", ""},
                          {"Alerts/ChampionshipCurrencyAlert", ""},
                          {"Alerts/ChampionshipTicketAlert", ""},
                          {"Alerts/ArenaCurrencyAlert", ""},
                          {"Alerts/TestdriveTicketAlert", ""},
                          {"Alerts/CarLevelAlert", ""},
                          {"Alerts/InvalidNicknameAlert", ""},
                          {"Error", ""},
                          {"Error", "Error/SwitchView"},
                          {"ErrorInternetDisabled", ""},
                          {"ErrorServerTimeout", ""},
                          {"ErrorClientIsOutdated", ""},
                          {"ErrorConfigIsOutdated", ""}};
    for (int height : {450, 563, 750}) {
        Window::Resize(1000, height);
        for (int language : LocalizationManager::SupportedLanguages) {
            Settings().Language = language;
            LocalizationManager::Initialize(language);
            for (auto& [name, press] : cases) {
                auto dialog = UiController::Instance()->ShowDialog(name);
                if (auto* log = dynamic_cast<ShowFullLogController*>(dialog.Body())) log->Initialize();
                if (auto* message = dynamic_cast<MessageDialogController*>(dialog.Body()))
                    message->Initialize(LocalizationManager::Get("profile_code_refused"));
                if (auto* error = dynamic_cast<ErrorDialogController*>(dialog.Body()))
                    error->Initialize(LocalizationManager::Get("error_save_file", "profile.save.backup") +
                                          UiController::Instance()->ScreenLine(),
                                      "The disk is full\n" + std::string(60, 'x') + "\n\n\n\n\n\n\n12 bytes left");
                if (auto* silver = dynamic_cast<SilverAlertController*>(dialog.Body())) silver->SetAmount(1234567);
                if (auto* gold = dynamic_cast<GoldAlertController*>(dialog.Body())) gold->Initialize(1234567);
                if (auto* chips = dynamic_cast<LuckyChipsAlertController*>(dialog.Body())) chips->Initialize(123456);
                Player::Wait(0.3f);
                if (*press) Player::Press(press);
                Player::Wait(0.1f);
                std::string title = std::string(*press ? press : name) + (language == 30 ? "-ru-" : "-en-");
                std::ranges::replace(title, '/', '-');
                CheckLooks(dialog->Object(), title + std::to_string(height));
                Looks::Save("dialogs/" + title + std::to_string(height));
                dialog->Close(false);
                Player::Wait(0.02f);
            }
        }
    }
}
