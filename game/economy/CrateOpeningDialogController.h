#pragma once

#include <functional>

#include "engine/core/AnimationCurve.h"
#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/economy/CardGenericContainer.h"
#include "game/ui/DialogController.h"

namespace Game {

class AdsCallbackEvent;

// How far a card is: not begun, the crate comes, the back of the card, its face, and at the end all cards.
enum class CrateOpeningSequence { NA, S1, S2, S3, S4, SN };
ENUM(CrateOpeningSequence)

// Over the time of a movement, from 0 to 1.
struct LeagueCrateOpeningAnimationConfig {
    AnimationCurve deviationCurve;  // canvas units
    AnimationCurve alphaCurve, xScaleCurve, sizeScaleCurve;
    TYPE(LeagueCrateOpeningAnimationConfig)
};

class LeagueCrateOpeningDialogContext : public Context {
public:
    Property<bool> CanTap, CanSkip, CanWatchAd, IsDebug;
    // The crate is there; the back or the face of a card is; its texts are; all cards are.
    Property<bool> IsSequence1, IsSequence2, IsSequence3, IsSequence4, IsSequenceN;
    Property<Ptr<Sprite>> CrateImage, ShirtCardImage;
    Property<bool> IsShowCardsCounter;
    Property<int> CardsCounter;  // still to come
    Property<bool> IsMoney, IsBlueprint, IsCardPart;
    Property<bool> IsShowTitle, IsShowRarity, IsShowAmount;
    Property<std::string> Title, Rarity, TotalAmount, CardLevel;
    Property<Color> RarityColor;
    Property<int> RarityIndex, Stars;
    Property<float> UpgradeProgress;
    Property<Ptr<Sprite>> ImageProgress;
    Property<bool> CanClaim, CanUpgrade;  // a car, or the next star or level
    TYPE_OF(LeagueCrateOpeningDialogContext, Context)
};

// What came out of a crate, card by card; the player has it already. Some crates can be opened a second time for a
// video.
class CrateOpeningDialogController : public DialogController {
public:
    // Times in game seconds.
    float s1Time = 0.5f, s1PauseToNext = 0.1f;
    float s2TimeShowCard = 0.5f, s2PauseToRotation = 0.1f, s2TimeRotateCard = 0.25f;
    float s3TimeRotateCard = 0.25f;
    float s4TimeTitle = 0.2f, s4TimeRarity = 0.2f, s4TimeAllAmount = 0.2f, s4TimePauseToInfoBlocks = 0.1f;
    float s4TimeCounter = 0.5f;
    Ref<CanvasGroup> crateAlpha, shirtCardAlpha, cardAlpha, titleAlpha, rarityAlpha, amountAlpha;
    Ref<SceneObject> s1StartPos, s1EndPos, s2StartPosShow, s2EndPosShow, s2StartPosRotation, s2EndPosRotation,
        s3StartPos, s3EndPos;
    Ref<SceneObject> resourceParent, itemsTopParent, itemsMiddleParent, itemsBottomParent;
    Ptr<Template> card, cardInList;  // of CardCrateDialog: alone, and with all others at the end
    LeagueCrateOpeningAnimationConfig seq1Config, seq2Config, seq3Config, seq4Config;

    static void Open(const Ptr<LeagueCratesConfig>& crate, const List<ResourceItem>& prizes);
    void Initialize(const Ptr<LeagueCratesConfig>& crate, const List<ResourceItem>& prizes);

    void OnClickTap() { tap = true; }
    void OnClickSkip();
    void WatchAdAndReopen();
    void DebugOnClickOpen();  // for developers: once more, without the show

    void OnCreated() override;
    void OnDestroyed() override;
    TYPE_OF(CrateOpeningDialogController, DialogController)

private:
    Task<> StartOpening();
    Task<> StartSequence1();
    Task<> Reveal(int index);
    Task<> StartSequence4(ResourceItem prize);
    Task<> StartSequenceN();
    Task<> ShowBlock(Ref<CanvasGroup> block, float duration);
    Task<> Animate(float duration, std::function<void(float)> show, bool canSkip = true);

    void SetSequence(CrateOpeningSequence to);
    void ClearRows();
    void Describe(const ResourceConfig& resource);
    void UpdateContextAmount(const ResourceConfig& resource, int value, int need);
    int GetMax(const ResourceConfig& resource) const;
    void OnAdsCallbackHandler(const AdsCallbackEvent& event);

    Ptr<LeagueCrateOpeningDialogContext> context;
    Ptr<LeagueCratesConfig> config;
    List<ResourceItem> prizes;
    CrateOpeningSequence sequence = CrateOpeningSequence::NA;
    Ref<CardCrateDialog> resCard;
    Started<> texts;
    bool tap = false, skip = false;
    bool adWasShown = false, isAdPending = false;
    bool newCar = false;  // one can be claimed
};

}  // namespace Game
