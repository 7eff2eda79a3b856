#pragma once

#include "engine/core/DateTime.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pips.h"
#include "engine/ui/ProgressBar.h"
#include "game/data/CarData.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/ConfigUpgrades.h"
#include "game/data/ProfileEconomy.h"

// Widgets that show one thing as a card. Texts and markers may be missing from a template.
namespace Game {

class ICardBottonPanel {
public:
    virtual ~ICardBottonPanel() = default;
    virtual void ChangeBottomPanelVisibility(bool visible) = 0;
};
class ICardTopPanel {
public:
    virtual ~ICardTopPanel() = default;
    virtual void ChangeTopPanelVisibility(bool visible) = 0;
};

// What all cards have; alone it shows a thing of which only the rarity is known.
class CardUnknownContainer : public Component {
public:
    Ref<Image> ImageIconField, ImageBackgroundField, ImageTypeField;
    Ref<Label> TitleField;
    Ref<Pips> RarityField;
    virtual void UpdateWith(const Ptr<ResourceConfig>& resource);
    TYPE_OF(CardUnknownContainer, Component)

protected:
    static void Show(const Ref<SceneObject>& marker, bool visible);
    static void Write(const Ref<Label>& label, const std::string& text);
    Ptr<ResourceConfig> resourceConfig;
};

// With a panel at its upper and at its lower edge.
class CardContainer : public CardUnknownContainer, public ICardBottonPanel, public ICardTopPanel {
public:
    Ref<SceneObject> BottomPanelField, TopPanelField;
    void ChangeBottomPanelVisibility(bool visible) override { Show(BottomPanelField, visible); }
    void ChangeTopPanelVisibility(bool visible) override { Show(TopPanelField, visible); }
    TYPE_OF(CardContainer, CardUnknownContainer)
};

// Something that the player collects for its next step.
class CardProgressContainer : public CardContainer {
public:
    Ref<SceneObject> NewCardField, MaxLevelField, ReadyUpgradeField;
    Ref<Label> NeedAmountField;
    Ref<Image> LevelProgressField;
    TYPE_OF(CardProgressContainer, CardContainer)

protected:
    enum class State { New, Growing, Highest };
    void ShowProgress(State state, int need);
};

class CardPartContainer : public CardProgressContainer {
public:
    Ref<Label> LevelField;
    Ref<Image> ImageBrandField;

    void UpdateWith(const Ptr<ResourceConfig>& resource) override;
    void UpdateWith(const std::string& cardId);
    void UpdateWith(const Ptr<CarCardData>& data);
    void UpdateWith(const CarCardDataBase& card);  // of another player
    void UpdateProperties();                       // after the profile changed

    Ptr<CarUpgradeCardsConfig> cardConfig;
    Ptr<CarCardData> cardData;  // none while the player has no such card
    TYPE_OF(CardPartContainer, CardProgressContainer)

private:
    void Bind(const std::string& id, const Ptr<CarCardData>& data);
};

class CardBlueprintContainer : public CardProgressContainer {
public:
    Ref<Pips> StarsField;
    void UpdateWith(const Ptr<ResourceConfig>& resource) override;
    int ActiveStars() const { return stars; }  // of the car; 0 while it isn't the player's
    TYPE_OF(CardBlueprintContainer, CardProgressContainer)

private:
    int stars = 0;
};

class CardBoosterContainer : public CardContainer {
public:
    Ref<SceneObject> ActiveField, PassiveField;
    Ref<Label> TimerField, durationText;
    void UpdateWith(const Ptr<ResourceConfig>& resource) override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CardBoosterContainer, CardContainer)

private:
    void Refresh();
    void UpdateTimer();
    Ptr<BoosterConfig> config;
    Ptr<BoosterData> data;  // none while it doesn't work
};

class CardCurrencyContainer : public CardContainer {
public:
    Ref<Label> TotalAmountField;
    Ref<Image> TotalAmountImageField;
    void UpdateWith(const Ptr<ResourceConfig>& resource) override;
    TYPE_OF(CardCurrencyContainer, CardContainer)
};

class CardCrateContainer : public CardContainer {
public:
    Ref<Label> LeagueField;
    void UpdateWith(const Ptr<ResourceConfig>& resource) override;
    TYPE_OF(CardCrateContainer, CardContainer)
};

}  // namespace Game
