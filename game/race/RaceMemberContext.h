#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/frame/Texture2DSourceAwaitable.h"
#include "game/rules/RaceData.h"

namespace Game {

// What tables tell about one member of a race and his car.
class RaceMemberContext : public Context {
public:
    static constexpr Color colorPlayer{1, 187 / 255.f, 47 / 255.f}, colorRival{1, 1, 1};
    Property<std::string> Name;
    Property<Ptr<Sprite>> Flag;
    Property<bool> IsShowFlag;
    Property<int> Level;
    Property<std::string> Cog;
    Property<float> CogProgress;  // towards the next tier
    Property<Ptr<Sprite>> CogColorImage, CarClass, CogIcon;
    Property<Color> StageColor1, StageColor2;
    Property<bool> IsPlayer;
    Property<Color> TextColor{colorRival};
    Property<bool> IsShowCOG;
    Property<Ptr<Texture2DSourceAwaitable>> Avatar;
    void Show(const RaceMember& member, const RaceData& race);
    static int RatingOf(const RaceMember& member, const RaceData& race);  // with the cards that he raced with
    TYPE_OF(RaceMemberContext, Context)
};

}  // namespace Game
