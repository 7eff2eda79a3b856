#pragma once

#include "engine/ui/Label.h"
#include "game/data/GlobalData.h"
#include "game/rules/CarBuilding.h"
#include "tests/game/ui/GameUiFixture.h"

inline Ptr<CarCardData> Give(const std::string& id, int level = 1) {
    auto card = New<CarCardData>(CarCardDataBase{.Id = id, .Level = level});
    Profile().CarUpgradeCards.push_back(card);
    return card;
}
inline CarData& Own(const std::string& model) {
    UserData& user = User();
    user.Cars.push_back(CarBuilding::ToCarData(*GlobalData::Configurations->Cars_dic.at(model)));
    user.Cars.back()->IsActive = true;
    user.UserProfileData->ActiveCarModel = model;
    return *user.Cars.back();
}
inline std::string TextOf(const std::string& path) { return Player::Find(path).Get<Label>().GetText(); }
