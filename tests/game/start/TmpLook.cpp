#include <gtest/gtest.h>
#include <chrono>
#include <fstream>
#include <iostream>
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/files/Resources.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/frame/LocalizationManager.h"
#include "game/online/NetworkManager.h"
#include "game/rules/CarUtils.h"
#include "game/start/ApplicationManager.h"
#include "tests/support/Backend.h"
#include "tests/support/GameRun.h"
#include "tests/support/Player.h"
using namespace Game;
TEST(TmpLook, Kept) {
    for (int rus : {0, 1}) {
        {
            GameRun run;
            GameRun::ToHub();
            GlobalData::SaveProfile();
            GlobalData::SaveProfile();
        }
        std::ofstream(GameRun::Folder() + "profile.save") << "x";
        if (rus) std::ofstream(GameRun::Folder() + "profile.save.backup") << "x";
        if (rus) setenv("LANG", "ru_RU.UTF-8", 1);
        if (rus) std::filesystem::remove(GameRun::Folder() + "settings");
        GameRun run(GameRun::Data::Kept);
        GameRun::Until([&] { return GameRun::IsOn(rus ? ScreenType::CarClaim : ScreenType::Map); });
        GameRun::Wait(1);
        Engine::Png::Save(*Engine::Screen::Picture()->ReadBack(), rus ? "build/kept2.png" : "build/kept1.png");
        EXPECT_TRUE(Player::Sees("Error/Ok"));
        Player::Press("Error/Ok");
    }
}
TEST(TmpLook, Slow) {
    for (int pause : {0, 1}) {
        GameRun run;
        Backend backend;
        GameRun::Until([] { return GameRun::IsOn(ScreenType::CarClaim); });
        auto* network = NetworkManager::Instance();
        network->urlDebug = network->urlRelease = backend.Url();
        Configurations document;
        auto shipped = Resources::Find(ResourceKind::Data, GlobalSettings::PATH_CONFIG_INBUILD);
        FromJson(SecurityUtils::DecryptConfiguration(Resources::Read(*shipped), GlobalSettings::Keys().Configuration),
                 document);
        backend.Set("game_version", std::to_string(GlobalData::ClientVersion));
        for (auto& constant : document.Constants)
            if (constant->id == "configurationVersion") constant->value = "7";
        backend.OfferConfiguration(ToJson(document), 7);
        NetworkManager::Instance()->isOnline = true;
        GlobalData::UserProfile->Cars = {CarUtils::GenerateCar("aurelle_wren")};
        GlobalData::SaveProfile();
        for (const char* type : {"GetGameParamsRequest", "UpdateChampionshipRequest", "AuthRequest"})
            for (int i = 0; i < 40; ++i) backend.Next(type, {.delay = 1});
        ApplicationManager::Instance()->LoadGame();
        auto start = std::chrono::steady_clock::now();
        auto since = [&] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(); };
        std::string last;
        bool paused = false;
        Backend::Play(
            [&] {
                std::string types = backend.Types();
                if (types != last) std::cout << since() << " " << types.substr(last.size()) << std::endl;
                last = types;
                auto* ui = UiController::Instance();
                if (pause && !paused && ui->GetCurrentScreen() && ui->GetCurrentScreen()->Type == ScreenType::Map &&
                    since() > 2.5) {
                    paused = true;
                    std::cout << since() << " paused and back" << std::endl;
                    Loop::Pause(true);
                    Loop::Advance(0.02f);
                    Loop::Pause(false);
                }
                return GameRun::IsOn(ScreenType::Map) || since() > 60;
            },
            70);
        std::cout << since() << " hub" << std::endl;
    }
}
