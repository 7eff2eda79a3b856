#include "game/economy/CrateOpeningDialogController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/AdsEvents.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/LogAppEvents.h"
#include "game/online/OutsideServices.h"
#include "game/rules/CarUtils.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/SoundControllers.h"
#include "game/ui/UiController.h"

namespace Game {

ENUM_VALUES(CrateOpeningSequence, NA, S1, S2, S3, S4, SN)
FIELDS(LeagueCrateOpeningAnimationConfig, deviationCurve, alphaCurve, xScaleCurve, sizeScaleCurve)
FIELDS(LeagueCrateOpeningDialogContext, CanTap, CanSkip, CanWatchAd, IsDebug, IsSequence1, IsSequence2, IsSequence3,
       IsSequence4, IsSequenceN, CrateImage, ShirtCardImage, IsShowCardsCounter, CardsCounter, IsMoney, IsBlueprint,
       IsCardPart, IsShowTitle, IsShowRarity, IsShowAmount, Title, Rarity, TotalAmount, CardLevel, RarityColor,
       RarityIndex, Stars, UpgradeProgress, ImageProgress, CanClaim, CanUpgrade)
FIELDS(CrateOpeningDialogController, s1Time, s1PauseToNext, s2TimeShowCard, s2PauseToRotation, s2TimeRotateCard,
       s3TimeRotateCard, s4TimeTitle, s4TimeRarity, s4TimeAllAmount, s4TimePauseToInfoBlocks, s4TimeCounter, crateAlpha,
       shirtCardAlpha, cardAlpha, titleAlpha, rarityAlpha, amountAlpha, s1StartPos, s1EndPos, s2StartPosShow,
       s2EndPosShow, s2StartPosRotation, s2EndPosRotation, s3StartPos, s3EndPos, resourceParent, itemsTopParent,
       itemsMiddleParent, itemsBottomParent, card, cardInList, seq1Config, seq2Config, seq3Config, seq4Config)
HANDLERS(CrateOpeningDialogController, OnClickTap, OnClickSkip, WatchAdAndReopen, DebugOnClickOpen)

void CrateOpeningDialogController::OnCreated() {
    context = ContextOf<LeagueCrateOpeningDialogContext>(Object());
    context->IsDebug = GlobalData::IsDebug;
    Listen(EventManager::Instance(), AdsCallbackEvent::ID, &CrateOpeningDialogController::OnAdsCallbackHandler);
}

void CrateOpeningDialogController::OnDestroyed() {
    if (!UiController::IsInstantiated() || !GlobalData::UserProfile || Loop::Quitting()) return;
    if (Scenes::FindFirst<CrateOpeningDialogController>()) return;  // one that came with it: the last one leads on
    CoroutineUtils::Start(CarUtils::CheckForClaimCars());
}

void CrateOpeningDialogController::Open(const Ptr<LeagueCratesConfig>& crate, const List<ResourceItem>& prizes) {
    UiController::Instance()
        ->ShowDialog<CrateOpeningDialogController>("LeagueCrateOpeningDialog")
        ->Initialize(crate, prizes);
}

void CrateOpeningDialogController::Initialize(const Ptr<LeagueCratesConfig>& crate, const List<ResourceItem>& granted) {
    StopAllTasks();
    ClearRows();
    SetSequence(CrateOpeningSequence::NA);
    config = crate;
    prizes = granted;
    newCar = CarUtils::CanClaimCars();
    context->CanTap = context->CanSkip = context->CanWatchAd = false;
    tap = skip = false;
    bool isFromMarket = config->type.starts_with("market");
    EventManager::DispatchEvent(
        LogAppBasicEvent(LogAppEventType::CrateOpen, {{"type", (isFromMarket ? "_from_market_" : "") + config->id}}));
    StartTask(StartOpening());
}

void CrateOpeningDialogController::DebugOnClickOpen() {
    if (!GlobalData::IsDebug) return;
    List<ResourceItem> more = CratesUtils::Open(*config);
    if (Dialogs.ShowRewards) Dialogs.ShowRewards(more, "");
    Close(true);
}

// ------------------------------------------------------------------------------------------------------- second time

static bool CanBeDoubled(const std::string& crate) {
    return std::ranges::count(ConfigurationsExtensions::GetConstantIds("ads_crates_id_double"), crate) > 0;
}

void CrateOpeningDialogController::WatchAdAndReopen() {
    if (isAdPending) return;
    skip = false;
    adWasShown = isAdPending = true;
    context->CanWatchAd = false;
    EventManager::DispatchEvent(AdsEvent(AdsType::RewardedVideo));
}

void CrateOpeningDialogController::OnAdsCallbackHandler(const AdsCallbackEvent& event) {
    if (!std::exchange(isAdPending, false)) return;
    if (event.AdsCallbackEventType == AdsCallbackEventType::Complete)
        Initialize(config, CratesUtils::Open(*config));
    else
        context->CanWatchAd = true;
}

// ---------------------------------------------------------------------------------------------------------- the show

void CrateOpeningDialogController::OnClickSkip() {
    skip = true;
    context->CanSkip = false;
}

void CrateOpeningDialogController::SetSequence(CrateOpeningSequence to) {
    sequence = to;
    auto isOneOf = [to](auto... stages) { return ((to == stages) || ...); };
    context->IsSequence1 = to != CrateOpeningSequence::NA;
    context->IsSequence2 = isOneOf(CrateOpeningSequence::S2, CrateOpeningSequence::S4);
    context->IsSequence3 = isOneOf(CrateOpeningSequence::S3, CrateOpeningSequence::S4);
    context->IsSequence4 = isOneOf(CrateOpeningSequence::S2, CrateOpeningSequence::S3, CrateOpeningSequence::S4);
    context->IsSequenceN = to == CrateOpeningSequence::SN;
}

// Shows every part of the way from 0 to 1, each for a frame.
Task<> CrateOpeningDialogController::Animate(float duration, std::function<void(float)> show, bool canSkip) {
    for (float time = 0, part = 0; part < 1; time += Time::Delta()) {
        if (canSkip && skip) co_return;
        part = Clamp01(time / duration);
        show(part);
        co_await NextFrame();
    }
}

static void Move(SceneObject& object, const Ref<SceneObject>& from, const Ref<SceneObject>& to, float part) {
    object.SetPosition(Lerp(from->Position(), to->Position(), part));
}
static void ScaleWidth(SceneObject& object, float width) {
    Vector3 scale = object.LocalScale();
    object.SetLocalScale({width, scale.y, scale.z});
}

Task<> CrateOpeningDialogController::StartOpening() {
    co_await StartSequence1();
    context->CanWatchAd =
        !adWasShown && CanBeDoubled(config->id) && !newCar && OutsideServices::OfferWall->IsAvailable();
    co_await Seconds(s1PauseToNext);
    for (int i = 0; i < prizes.Count() && !skip; ++i) {
        context->CanTap = false;
        co_await Reveal(i);
        co_await Until([this] { return tap || skip; });
        tap = false;
    }
    co_await StartSequenceN();
    co_await Until([this] { return tap && !isAdPending; });  // a video that is seen to its end pays here
    Close(true);
}

Task<> CrateOpeningDialogController::StartSequence1() {
    context->CrateImage = LoadPicture(config->img);
    context->CardsCounter = prizes.Count();
    context->IsShowCardsCounter = false;
    SetSequence(CrateOpeningSequence::S1);
    auto show = [this](float part) {
        SceneObject& crate = crateAlpha->Object();
        float up = seq1Config.deviationCurve.Evaluate(part) * Canvas::Of(crate)->PixelsPerUnit();
        crate.SetPosition(Lerp(s1StartPos->Position(), s1EndPos->Position(), part) + Vector3(0, up, 0));
        crate.SetLocalScale(Vector3(seq1Config.sizeScaleCurve.Evaluate(part)));
        crateAlpha->SetAlpha(seq1Config.alphaCurve.Evaluate(part));
    };
    co_await Animate(s1Time, show, false);
    ButtonSoundController::Play(ButtonSoundType::SPECIAL);
    context->IsShowCardsCounter = true;
    auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(config->name, 1));
    if (resource) context->CrateImage = LoadPicture(resource->imageBack);  // its lid is up
}

// One card: its back flies in and turns, then its face stands there.
Task<> CrateOpeningDialogController::Reveal(int index) {
    ResourceItem prize = prizes[index];
    texts.Stop();
    context->IsShowTitle = context->IsShowRarity = context->IsShowAmount = false;
    tap = false;
    context->CardsCounter = prizes.Count() - index - 1;
    context->IsShowCardsCounter = context->CardsCounter > 0;
    context->ShirtCardImage = LoadPicture(ConfigurationsExtensions::GetConfiguration(prize)->imageBack);
    SetSequence(CrateOpeningSequence::S2);
    SceneObject &back = shirtCardAlpha->Object(), &face = cardAlpha->Object();
    auto flyIn = [&](float part) {
        Move(back, s2StartPosShow, s2EndPosShow, part);
        back.SetLocalScale(Vector3(seq2Config.sizeScaleCurve.Evaluate(part)));
        shirtCardAlpha->SetAlpha(seq2Config.alphaCurve.Evaluate(part));
    };
    co_await Animate(s2TimeShowCard, flyIn);
    if (skip) co_return;

    resourceParent->DestroyChildren();
    resCard = &Instantiate(card, resourceParent.Get()).Get<CardCrateDialog>();
    resCard->UpdateWith(prize);
    resCard->resContainer->ChangeTopPanelVisibility(false);
    resCard->resContainer->ChangeBottomPanelVisibility(false);
    co_await Seconds(s2PauseToRotation);
    if (skip) co_return;

    texts = StartTask(StartSequence4(prize));
    auto turnAway = [&](float part) {
        Move(back, s2StartPosRotation, s2EndPosRotation, part);
        ScaleWidth(back, seq2Config.xScaleCurve.Evaluate(part));
    };
    co_await Animate(s2TimeRotateCard, turnAway);
    if (skip) co_return;

    SetSequence(CrateOpeningSequence::S3);
    auto turnIn = [&](float part) {
        Move(face, s3StartPos, s3EndPos, part);
        ScaleWidth(face, seq3Config.xScaleCurve.Evaluate(part));
    };
    co_await Animate(s3TimeRotateCard, turnIn);
}

Task<> CrateOpeningDialogController::StartSequence4(ResourceItem prize) {
    Ptr<ResourceConfig> resource = ConfigurationsExtensions::GetConfiguration(prize);
    int total = UserProfileExtensions::GetResource(User(), prize.Id), start = total - prize.Amount;
    int need = GetMax(*resource);
    context->CanSkip = true;
    Describe(*resource);

    context->IsShowTitle = true;
    StartTask(ShowBlock(titleAlpha, s4TimeTitle));
    co_await Seconds(s4TimePauseToInfoBlocks);
    if (skip) co_return;
    context->IsShowRarity = true;
    StartTask(ShowBlock(rarityAlpha, s4TimeRarity));
    co_await Seconds(s4TimePauseToInfoBlocks);
    if (skip) co_return;
    UpdateContextAmount(*resource, start, need);
    context->IsShowAmount = true;
    co_await ShowBlock(amountAlpha, s4TimeAllAmount);
    context->CanTap = true;
    auto count = [&](float part) {
        int value = static_cast<int>(static_cast<float>(start) + static_cast<float>(prize.Amount) * part);
        UpdateContextAmount(*resource, part < 1 ? value : total, need);
    };
    co_await Animate(s4TimeCounter, count);
}

Task<> CrateOpeningDialogController::ShowBlock(Ref<CanvasGroup> block, float duration) {
    auto& rect = RectTransform::Of(block->Object());
    auto slide = [&](float part) {
        rect.SetAnchoredPosition({seq4Config.deviationCurve.Evaluate(part), rect.AnchoredPosition().y});
        block->SetAlpha(seq4Config.alphaCurve.Evaluate(part));
    };
    co_await Animate(duration, slide);
}

void CrateOpeningDialogController::ClearRows() {
    for (auto& row : {itemsTopParent, itemsMiddleParent, itemsBottomParent}) row->DestroyChildren();
}

Task<> CrateOpeningDialogController::StartSequenceN() {
    constexpr int MostInOneRow = 4;
    texts.Stop();
    tap = false;
    context->CanTap = context->CanSkip = context->IsShowCardsCounter = false;
    ClearRows();
    int count = prizes.Count(), half = (count + 1) / 2;
    for (int i = 0; i < count; ++i) {
        auto& row = count <= MostInOneRow ? itemsMiddleParent : i < half ? itemsTopParent : itemsBottomParent;
        Instantiate(cardInList, row.Get()).Get<CardCrateDialog>().UpdateWith(prizes[i]);
    }
    SetSequence(CrateOpeningSequence::SN);
    co_await NextFrame();
}

// ------------------------------------------------------------------------------------------------- texts beside a card

void CrateOpeningDialogController::Describe(const ResourceConfig& resource) {
    context->IsMoney = resource.type == ResourceTypeConstants::CURRENCY;
    context->IsBlueprint = resource.type == ResourceTypeConstants::BLUEPRINT;
    context->IsCardPart = resource.type == ResourceTypeConstants::UPGRADE_CARD;
    auto car = context->IsBlueprint ? ConfigurationsExtensions::GetCarOfBlueprint(resource.id) : nullptr;
    context->Title = car ? LocalizationManager::Get(ConfigurationsExtensions::GetClassConfiguration(*car)->name)
                         : CardUtils::GetTitlecard(resource);
    context->Rarity = LocalizationManager::Get(resource.rarity);
    context->RarityColor = RarityUtils::GetRarityColor(resource.rarity);
    context->RarityIndex = RarityUtils::GetRaritySortingIndex(resource.rarity);
    context->CanClaim = context->CanUpgrade = false;
    auto* shown = resCard->resContainer->Card();
    if (auto* blueprint = dynamic_cast<CardBlueprintContainer*>(shown)) context->Stars = blueprint->ActiveStars();
    if (auto* part = dynamic_cast<CardPartContainer*>(shown)) {
        int level =
            part->cardData ? DataModelUtils::GetLevel(*part->cardData) : DataModelUtils::GetLevel(*part->cardConfig);
        context->CardLevel = std::to_string(level) + " " + LocalizationManager::Get("level_abb");
    }
}

// What the next star or level takes, or the car; 0 when there is none.
int CrateOpeningDialogController::GetMax(const ResourceConfig& resource) const {
    if (resource.type == ResourceTypeConstants::BLUEPRINT) {
        auto car = ConfigurationsExtensions::GetCarOfBlueprint(resource.id);
        return car ? CarUtils::GetBlueprintsNeed(*car) : 0;
    }
    auto* part = dynamic_cast<CardPartContainer*>(resCard->resContainer->Card());
    if (!part) return 0;
    return part->cardData ? DataModelUtils::GetCardsNeed(*part->cardData) : part->cardConfig->cardsPerLevel[0];
}

void CrateOpeningDialogController::UpdateContextAmount(const ResourceConfig& resource, int value, int need) {
    const char *blue = "Cards/elements/progress_filler_blue", *green = "Cards/elements/progress_filler_green";
    if (!context->IsBlueprint && !context->IsCardPart) {
        context->TotalAmount = ConfigurationsExtensions::GetAmount(value);
        return;
    }
    bool isFull = need <= 0, isEnough = !isFull && value >= need;
    context->TotalAmount =
        isFull ? LocalizationManager::Get("settings_max") : std::to_string(value) + "/" + std::to_string(need);
    context->UpgradeProgress = isFull ? 1 : Clamp01(static_cast<float>(value) / static_cast<float>(need));
    context->ImageProgress = LoadPicture(isEnough ? green : blue);
    bool isNewCar = context->IsBlueprint && CarUtils::GetCanClaimCar(resource.id);
    context->CanClaim = isEnough && isNewCar;
    context->CanUpgrade = isEnough && !isNewCar;
}

}  // namespace Game
