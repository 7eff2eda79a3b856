#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/competition/Competition.h"
#include "game/competition/CompetitionDialog.h"

namespace Game {

class CompetitionCardItem : public Context {
public:
    Property<bool> HasCard;
    Property<Ptr<Sprite>> CardImage;
    void Initialize(const std::string& card);
    TYPE_OF(CompetitionCardItem, Context)
};

// A car of the player that may enter, with the cards that it begins with.
class CompetitionCarItem : public Context {
public:
    Property<Ptr<Texture>> Image;
    Property<std::string> Name, CogText;  // "152 + 12": the whole, and the cards' share of it
    Property<Ptr<Sprite>> ClassIcon;
    Property<int> Stars;
    Property<Color> RarityColor;
    Property<bool> IsSelected;
    Collection<CompetitionCardItem> Slots;

    std::function<void(CompetitionCarItem&)> clickHandler;
    Ptr<CarData> carData;
    int cogBase = 0;

    void Initialize(const Competition& competition, const Ptr<CarData>& car);
    void ClickHandler();
    TYPE_OF(CompetitionCarItem, Context)
};

class CompetitionCarSelectionContext : public Context {
public:
    Collection<CompetitionCarItem> Cars;  // the strongest first
    Property<bool> CanGoOn;
    Property<bool> HasPoints;  // of duels, where one is prepared
    Property<std::string> PvpPoints;
    TYPE_OF(CompetitionCarSelectionContext, Context)
};

// Which car drives the next race of a tournament, a championship or a duel.
class CompetitionCarSelectionController : public CompetitionDialog {
public:
    using Chosen = std::function<void(const Ptr<CarData>&)>;
    // Leads on to the preparation, or gives the car to who asked for it. The strongest is marked, or the given one.
    void Initialize(const Ptr<Competition>& competition, const Ptr<CarData>& marked = nullptr, Chosen chosen = {});
    Task<> NextHandler();
    TYPE_OF(CompetitionCarSelectionController, CompetitionDialog)

private:
    void FilterCars(const Ptr<CarData>& marked);
    void Select(const CompetitionCarItem& chosen);

    Ptr<CompetitionCarSelectionContext> context;
    Ptr<Competition> competition;
    Chosen onChosen;
};

}  // namespace Game
