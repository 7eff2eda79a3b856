#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "engine/ui/Sprite.h"
#include "game/data/ProfileEconomy.h"

namespace Game {

class ProfileResourcesChangedEvent;

class CrateStaticItemContext : public Context {
public:
    Property<std::string> Progress;  // "30/100"
    Property<Ptr<Sprite>> Image;
    Property<float> Filled;
    Property<bool> CanClaim, CanBuy, IsDiscount;
    Property<bool> IsStruck;                        // the full price stands there, crossed out
    Property<std::string> Ready, Price, FullPrice;  // crates to claim; gold, now and without the discount
    TYPE_OF(CrateStaticItemContext, Context)
};

// One of the crates that fill with cups.
class CrateStaticItem : public Component {
public:
    float animationTime = 0.5f;  // of new cups, game seconds

    void Initialize(const Ptr<CrateStaticSlotData>& slot);
    void UpdateProgress();
    void ShowCups(bool withAni);
    const Ptr<CrateStaticSlotData>& GetData() const { return data; }

    void OnClickOpen();  // a full one
    void OnClickInfo();

    void OnEnabled() override;
    TYPE_OF(CrateStaticItem, Component)

private:
    void TakeCups();
    Task<> Fill();
    Ptr<CrateStaticItemContext> context;
    Ptr<CrateStaticSlotData> data;
    Started<> filling;
    int curCups = 0, goal = 0;  // what is shown, and where it goes
};

// The crate that is cheaper for a while.
class CratesStaticPanelContext : public Context {
public:
    Property<std::string> Title, Discount, Timer;  // "Gold crate", "-25%", "00:41:12"
    Property<Color> TitleColor;                    // of its rarity
    Property<bool> IsOffered;                      // not while it is full, or costs the least anyway
    TYPE_OF(CratesStaticPanelContext, Context)
};

// All of them. Hands the cups of the last races out and moves the discount on.
class CratesStaticPanel : public Component {
public:
    Ref<SceneObject> silverParent, goldParent, crownParent, magicParent;
    Ptr<Template> item;  // of CrateStaticItem

    void UpdateCratesProgress(bool withAni);
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CratesStaticPanel, Component)

private:
    void CreateCrates();
    void UpdateDiscount();
    void OnRatingUpdated() { UpdateCratesProgress(true); }
    void ShowOffer(const CrateStaticSlotData& slot);
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    Ptr<CratesStaticPanelContext> context;
    List<Ref<CrateStaticItem>> crates;
};

}  // namespace Game
