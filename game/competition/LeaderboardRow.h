#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/rules/CarDataExtensions.h"
#include "game/ui/InfiniteScrollerItem.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

class LeaderboardDialogController;

// A row of a leaderboard: a player, or what the places below it are paid.
class LeaderboardRowContext : public Context {
public:
    Property<bool> IsTitle, IsOwn;
    Property<std::string> Title;
    Collection<ResourceContext> Prizes;

    Property<std::string> Place, Level, Name, Value, DebugUid;
    Property<Color> Plate;  // the first three places have their own
    Property<Ptr<Texture>> Avatar;
    Property<Ptr<Sprite>> Flag, ValueIcon, CarClass;
    Property<bool> HasFlag, HasCar;
    Property<bool> CanLook;           // at his car
    Property<std::string> Cog, Rank;  // the races that it has finished
    Property<bool> HasRank;
    Property<int> Stars;
    Property<Color> RarityColor;

    void ShowPlace(int place);
    void ShowCar(const CarDataBestShortInfo& car);
    TYPE_OF(LeaderboardRowContext, Context)
};

// On the row itself: asks the dialog above what it has to show.
class LeaderboardRow : public Component {
public:
    void Changed(int index);
    void OnClickToShowCase();
    void OnCreated() override;
    TYPE_OF(LeaderboardRow, Component)

private:
    Ref<LeaderboardDialogController> dialog;
    int index = 0;
};

}  // namespace Game
