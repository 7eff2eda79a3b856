#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/competition/CompetitionDialog.h"
#include "game/data/ProfileRaces.h"

namespace Game {

// A rival of the offer.
class PvpRivalItemContext : public Context {
public:
    Property<std::string> Name, Level, Points, CarName, Cog, RaceType, Rate;
    Property<Ptr<Texture>> Avatar, CarImage;
    Property<Ptr<Sprite>> Flag, ClassIcon, RateIcon;
    Property<int> Stars;
    Property<Color> RarityColor;
    std::function<void(const Ptr<PvpSlot>&)> clicked;

    void Initialize(const Ptr<PvpSlot>& slot);
    void OnClick() { clicked(slot); }
    TYPE_OF(PvpRivalItemContext, Context)

private:
    void UpdatePlayer();
    void UpdateCar();
    void UpdateTypeAndRate();
    Ptr<PvpSlot> slot;
};

class PvpRivalsContext : public Context {
public:
    Collection<PvpRivalItemContext> Items;
    Property<std::string> PvpPoints, Timer;
    Property<float> Progress;
    Property<bool> IsPreloader;
    TYPE_OF(PvpRivalsContext, Context)
};

// Three rivals for a duel, others after a minute or when the player asks for them. An offer holds as long as he
// prepares for one of them.
class PvpRivalsDialogController : public CompetitionDialog {
public:
    void OnClickRefresh();
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(PvpRivalsDialogController, CompetitionDialog)

private:
    Task<> Show();
    Task<> ShowCarSelect(Ptr<PvpSlot> slot);
    void Renew();
    void UpdateTimer();
    bool ShowTimeLeft();  // false when the offer is over
    void UpdatePvpPoints();
    void OnStartPvp() { isStartRace = true; }

    Ptr<PvpRivalsContext> context;
    Started<> showing;
    bool isCarSelect = false, isStartRace = false;
};

}  // namespace Game
