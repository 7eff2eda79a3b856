#include <gmock/gmock.h>

#include <cstdio>
#include <fstream>
#include <set>

#include "engine/core/Errors.h"
#include "engine/core/TextTools.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/HashMD5.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/LocalizeRichText.h"
#include "game/frame/MarkovNameGenerator.h"
#include "game/frame/TimeUtils.h"

using namespace Game;

namespace {

// A configuration with a few texts.
class Texts : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        before = GlobalData::Configurations;
        GlobalData::Configurations = New<Configurations>();
        Add("greeting", "Hello {0}\\nand welcome", "Привет, {0}");
        Add("only_english", "English", "");
        for (const char* unit : {"day", "hour", "minute", "second"}) Add(unit, std::string(1, unit[0]), "?");
        LocalizationManager::Initialize(LocalizationManager::English);
        LocalizationManager::ClearCache();
    }
    void TearDown() override {
        LocalizationManager::Initialize(LocalizationManager::English);
        LocalizationManager::ClearCache();
        GlobalData::Configurations = before;
        Loop::Reset();
    }
    static void Add(const std::string& id, const std::string& english, const std::string& russian) {
        auto text = New<LocalizationConfig>();
        text->id = id, text->eng = english, text->rus = russian;
        GlobalData::Configurations->Localization_dic[id] = text;
    }
    Ptr<Configurations> before;
};

}  // namespace

TEST_F(Texts, AreFoundByKeyWhateverItsCaseAndBlanks) {
    EXPECT_EQ(LocalizationManager::Get(" Greeting ", "Ann"), "Hello Ann\nand welcome");
    EXPECT_EQ(LocalizationManager::Get("No_Such\\nKey "), "No_Such\nKey ");
    EXPECT_EQ(LocalizationManager::Get("", 1), "");
}

TEST_F(Texts, FollowTheLanguage) {
    struct Listener : Living {
        int calls = 0;
        void Told() { ++calls; }
    } listener;
    EventManager::AddEventListener(EventTypeConstants::LOCALIZATION_CHANGED, {&listener, &Listener::Told});
    SceneObject& object = SceneObject::Make("label");
    auto& label = object.Add<Label>();
    auto& text = object.Add<LocalizeRichText>();
    text.SetKey("greeting");
    EXPECT_EQ(label.text, "Hello {0}\nand welcome");
    LocalizationManager::Initialize(14);  // French: none of the two, so English, as before
    EXPECT_EQ(listener.calls, 0);
    LocalizationManager::Initialize(LocalizationManager::Russian);
    EXPECT_EQ(listener.calls, 1);
    EXPECT_EQ(label.text, "Привет, {0}");
    EXPECT_EQ(LocalizationManager::Get("only_english"), "only_english");
    object.SetActive(false);
    LocalizationManager::Initialize(LocalizationManager::English);
    EXPECT_EQ(label.text, "Привет, {0}");
    object.SetActive(true);
    EXPECT_EQ(label.text, "Hello {0}\nand welcome");
    EventManager::RemoveEventListener(EventTypeConstants::LOCALIZATION_CHANGED, {&listener, &Listener::Told});
}

TEST_F(Texts, WhatIsCountedAgreesWithItsNumber) {
    Add("win", "win", "победа"), Add("win_one", "win", "победа"), Add("win_few", "wins", "победы"),
        Add("win_many", "wins", "побед");
    auto counted = [](int count) { return LocalizationManager::GetFor(count, "win"); };
    for (int count : {0, 2, 5, 11, 21, 22}) EXPECT_EQ(counted(count), "wins");
    EXPECT_EQ(counted(1), "win");
    LocalizationManager::Initialize(LocalizationManager::Russian);
    for (int count : {1, 21, 101}) EXPECT_EQ(counted(count), "победа");
    for (int count : {2, 4, 22}) EXPECT_EQ(counted(count), "победы");
    for (int count : {0, 5, 11, 12, 20, 111}) EXPECT_EQ(counted(count), "побед");
}

TEST_F(Texts, SystemMessagesServeBeforeThereIsAConfiguration) {
    GlobalData::Configurations = nullptr;
    std::string text = LocalizationManager::Get("Error_Save_File ", "profile");
    EXPECT_THAT(text, testing::HasSubstr("profile"));
    EXPECT_THAT(text, testing::Not(testing::HasSubstr("rror_")));
}

TEST_F(Texts, SpansAreShort) {
    constexpr int Minute = 60, Hour = 3600, Day = 86400;
    for (auto [seconds, text] : {std::pair{Day, "1d"},
                                 {Day + 30 * Minute, "1d 0h"},
                                 {Day + 25 * Hour, "2d 1h"},
                                 {2 * Hour, "2h"},
                                 {2 * Hour + 59, "2h"},
                                 {2 * Hour + 5 * Minute, "2h 5m"},
                                 {61, "1m 1s"},
                                 {60, "1m"},
                                 {45, "45s"},
                                 {0, "0s"}})
        EXPECT_EQ(TimeUtils::ToLowString(TimeSpan::FromSeconds(seconds)), text) << seconds;
    EXPECT_EQ(TimeUtils::ToTimerString(TimeSpan::FromSeconds(26 * Hour + 5 * Minute + 7.9)), "26:05:07");
    EXPECT_EQ(TimeUtils::ToTimerString(TimeSpan::FromSeconds(3723), TimeUtils::TimerFormat::MS), "62:03");
}

TEST_F(Texts, DatesAreWrittenAsTheLanguageDoes) {
    DateTime day(2026, 6, 5);
    EXPECT_EQ(TimeUtils::ToDateString(day), "05/06/2026");
    LocalizationManager::Initialize(LocalizationManager::Russian);
    EXPECT_EQ(TimeUtils::ToDateString(day), "05.06.2026");
}

TEST(MarkovNameGenerator, NamesAreNewAndSoundLikeTheSamples) {
    auto generator = MarkovNameGenerator::CreateDefault();
    std::string samples;
    for (const std::string& name : MarkovNameGenerator::NameSamples) samples += " " + name;
    for (char& c : samples) c = static_cast<char>(std::tolower(c));
    std::set<std::string> names;
    for (int i = 0; i < 300; ++i) {
        std::string name = generator.GetNextName();
        EXPECT_TRUE(names.insert(name).second) << name;
        EXPECT_GE(name.size(), 4u);
        EXPECT_TRUE(std::isupper(name[0])) << name;
        name[0] = static_cast<char>(std::tolower(name[0]));
        for (size_t at = 0; at + 3 <= name.size(); ++at) EXPECT_NE(samples.find(name.substr(at, 3)), samples.npos);
    }
}

// "Condor" and "Domino" once did. What isn't in the samples, three letters at a time, can't come out.
TEST(MarkovNameGenerator, SamplesMakeNoRudeNames) {
    std::string samples;
    for (const std::string& name : MarkovNameGenerator::NameSamples) samples += " " + ToLower(name);
    for (std::string word : {"condom", "urin", "penis", "vagin", "anal", "anus", "rape", "nazi",  "porn", "shit",
                             "fuck",   "cunt", "slut",  "manda", "pizd", "suka", "blya", "mudak", "govn", "imundo"}) {
        size_t at = 0;
        while (at + 3 <= word.size() && samples.find(word.substr(at, 3)) != samples.npos) ++at;
        EXPECT_LE(at + 3, word.size()) << word;
    }
}

TEST(MarkovNameGenerator, NeverGetsStuck) {
    MarkovNameGenerator single({"abc"}, 2, 1);
    EXPECT_EQ(single.GetNextName(), "Abc");
    EXPECT_EQ(single.GetNextName(), "Abc");  // all are used: they come again
    EXPECT_EQ(MarkovNameGenerator({"anna, bob,x"}, 2, 9).GetNextName().size() > 2, true);
    EXPECT_EQ(MarkovNameGenerator({"x,MAD MAX"}, 6, -5).GetNextName(), "Mad Max");
    EXPECT_THROW(MarkovNameGenerator({"x"}, 0, 1).GetNextName(), RangeError);
}

TEST(HashMD5, GivesTheKnownDigests) {
    EXPECT_EQ(HashMD5::Md5Sum(""), "d41d8cd98f00b204e9800998ecf8427e");
    std::string path = testing::TempDir() + "digest";
    std::ofstream(path) << "abc";
    EXPECT_EQ(HashMD5::Md5FileBase64(path), "kAFQmDzST7DWlj99KOF/cg==");
    std::remove(path.c_str());
    EXPECT_EQ(HashMD5::Md5FileBase64(path), "");
}
