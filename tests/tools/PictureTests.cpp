#include <SDL_image.h>
#include <gtest/gtest.h>

#include <fstream>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

namespace {

using Picture = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Picture Read(const std::string& name) {
    std::string file = ASSETS_FOLDER "/Sprites/" + name + ".png";
    SDL_Surface* raw = IMG_Load(file.c_str());
    if (!raw) return {nullptr, SDL_FreeSurface};
    Picture picture(SDL_ConvertSurfaceFormat(raw, SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    SDL_FreeSurface(raw);
    return picture;
}

// Share of the picture that can be seen.
double Covered(const SDL_Surface& picture) {
    double sum = 0;
    for (int y = 0; y < picture.h; ++y)
        for (int x = 0; x < picture.w; ++x)
            sum += static_cast<const Uint8*>(picture.pixels)[y * picture.pitch + 4 * x + 3] / 255.0;
    return sum / (picture.w * picture.h);
}

std::vector<std::string> Names() {
    // Names that stand in the code; all others come from the configuration.
    std::vector<std::string> names = {"outofimage",
                                      "black",
                                      "app_icon",
                                      "i_plus",
                                      "i_time",
                                      "i_settings",
                                      "i_add_circle",
                                      "nav/challenge",
                                      "Race/card_drag",
                                      "Race/trafficlight_off",
                                      "Race/trafficlight_green",
                                      "Race/trafficlight_red",
                                      "MapRaceBG/testdrive",
                                      "Cards/elements/progress_filler_blue",
                                      "Cards/elements/progress_filler_green",
                                      "Avatars/avatar_default",
                                      "Ui/panel",
                                      "Ui/icons/close"};
    for (const char* category : {"undefined", "image", "stripe", "text"})
        names.push_back(std::string("VinylCategory/") + category);
    for (const char* flag : {"RU", "UA", "KZ", "BY", "AM", "AZ", "KG", "TM", "TR"})
        names.push_back(std::string("Avatars/") + flag);
    for (int avatar = 1; avatar <= 16; ++avatar)
        names.push_back("Avatars/avatar_" + std::string(avatar < 10 ? "0" : "") + std::to_string(avatar));
    for (const char* type : {"engine", "nitro", "gearbox", "tyre", "steering", "special"})
        for (const char* rarity : {"common", "rare", "epic", "legend"})
            for (const char* side : {"Cards/", "Cards/back_"}) names.push_back(std::string(side) + type + "_" + rarity);
    for (const char* crate : {"silver", "gold", "magic", "crown", "giant", "market1", "market2", "market3", "daily",
                              "tutorial", "league_unlock", "tournament", "questPrize", "cards"})
        names.push_back(std::string("Crates/crate_") + crate);
    return names;
}

}  // namespace

TEST(Pictures, EveryNameOfTheGameShowsSomething) {
    for (const std::string& name : Names()) {
        Picture picture = Read(name);
        ASSERT_TRUE(picture) << name << " is missing or broken";
        EXPECT_GT(Covered(*picture), 0.02) << name << " is empty";
    }
}

// A border that reaches past the middle would draw a stretched picture over itself.
TEST(Pictures, BordersOfStretchedPicturesLeaveAMiddle) {
    std::ifstream in(SOURCE_FOLDER "/content/Sprites/slices.json");
    auto slices = nlohmann::json::parse(in);
    EXPECT_FALSE(slices.empty());
    for (auto& [name, slice] : slices.items()) {
        Picture picture = Read(name);
        ASSERT_TRUE(picture) << name;
        if (!slice.contains("border")) continue;  // only made larger
        auto border = slice["border"].get<std::vector<int>>();
        int scale = slice["scale"];
        ASSERT_EQ(border.size(), 4u) << name;
        EXPECT_LE((border[0] + border[2]) * scale, picture->w) << name;
        EXPECT_LE((border[1] + border[3]) * scale, picture->h) << name;
    }
}
