#include "tools/sources/Laws.h"

#include <gtest/gtest.h>

TEST(Laws, HoldWhereTheyShould) {
    struct {
        const char *path, *line;
        bool isAllowed;
    } cases[] = {
        {"engine/ui/Label.cpp", "#include \"game/ui/Looks.h\"", false},
        {"engine/ui/Label.cpp", "#include \"engine/ui/Text.h\"", true},
        {"game/ui/Looks.cpp", "#include \"game/ui/Looks.h\"", true},
        {"game/economy/Shop.cpp", "    UserProfileExtensions::RemoveResource(user, \"gold\", 5);", false},
        {"game/rules/Shop.cpp", "#include \"game/economy/ShopDialog.h\"", false},
        {"game/rules/Shop.cpp", "#include \"game/data/UserData.h\"", true},
        {"game/rules/Shop.cpp", "#include \"game/online/Accounts.h\"", false},
        {"game/economy/Shop.cpp", "#include \"game/hub/Map.h\"", false},
        {"game/hub/Map.cpp", "#include \"game/economy/Shop.h\"", true},
        {"game/data/UserData.h", "#include \"game/Game.h\"", true},
        {"game/rules/Shop.h", "#include \"game/frame/Singleton.h\"", false},
        {"game/rules/CarContextManager.h", "#include \"game/frame/Singleton.h\"", true},
        {"game/rules/Shop.cpp", "if (a) RemoveResources(user, price);", false},
        {"game/economy/Shop.cpp", "Purse::Pay(price, deliver);  // not RemoveResource(user, price)", true},
        {"game/rules/Purse.cpp", "RemoveResources(User(), price);", true},
        {"game/rules/PurseStrings.cpp", "RemoveResources(User(), price);", false},
        {"game/garage/ClaimRules.cpp", "RemoveResource(user, blueprint, 10);", true},
        {"game/debug/DebugTools.cpp", "RemoveResource(user, id, amount);", true},
        {"tests/game/data/Tests.cpp", "RemoveResource(user, id, amount);", true},
    };
    for (auto& [path, line, isAllowed] : cases) {
        auto breaches = Tools::CheckLaws(path, "#pragma once\n" + std::string(line) + "\n");
        EXPECT_EQ(breaches.empty(), isAllowed) << path << ": " << line;
        if (!breaches.empty()) EXPECT_EQ(breaches[0].line, 2);
    }
}

TEST(Laws, ATaskIsNotStartedWithTheCallOfALambdaThatCaptures) {
    struct {
        const char* source;  // after "StartTask("
        int line;            // 0: nothing is wrong
    } cases[] = {
        {"[&]() -> Task<> {\n        co_await Show();\n\n    }());\n", 4},
        {"[&]() -> Task<> { co_await Show(); }());\n", 1},
        {"[&]() -> Task<> {\n        Add([] {\n        }());\n    });\n", 0},
        {"[this]() -> Task<> {\n        co_await Show();\n    });\n    Add([&] {\n    }());\n", 0},
        {"[]() -> Task<> {\n        co_await Show();\n    }());\n", 0},
        {"Show());\n    Add([&] {\n        return 1;\n    }());\n", 0},
    };
    for (auto& [source, line] : cases) {
        auto breaches = Tools::CheckLaws("game/hub/Map.cpp", std::string("    worker->StartTask(") + source);
        EXPECT_EQ(breaches.empty() ? 0 : breaches[0].line, line) << source;
    }
}

TEST(Laws, EveryDialogThatIsOpenedExists) {
    auto isShop = [](const std::string& name) { return name == "Shop"; };
    auto breaches = Tools::CheckDialogs(
        "ui->ShowDialog(\"Shop\");\nui->ShowDialog<Shop>(\"Shpo\")->Wait();\nui->ShowDialog(\n    \"Sohp\");\n",
        isShop);
    ASSERT_EQ(breaches.size(), 2u);
    EXPECT_EQ(breaches[0].line, 2);
    EXPECT_EQ(breaches[1].line, 3);
}
