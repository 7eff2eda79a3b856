#include "game/economy/CardContainers.h"

#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/BoostersUtils.h"
#include "game/rules/CarUtils.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(CardUnknownContainer, ImageIconField, ImageBackgroundField, ImageTypeField, TitleField, RarityField)
FIELDS(CardContainer, BottomPanelField, TopPanelField)
FIELDS(CardProgressContainer, NewCardField, MaxLevelField, ReadyUpgradeField, NeedAmountField, LevelProgressField)
FIELDS(CardPartContainer, LevelField, ImageBrandField)
FIELDS(CardBlueprintContainer, StarsField)
FIELDS(CardBoosterContainer, ActiveField, PassiveField, TimerField, durationText)
FIELDS(CardCurrencyContainer, TotalAmountField, TotalAmountImageField)
FIELDS(CardCrateContainer, LeagueField)

static int Held(const std::string& id) { return UserProfileExtensions::GetResource(User(), id); }

void CardUnknownContainer::Show(const Ref<SceneObject>& marker, bool visible) {
    if (marker) marker->SetActive(visible);
}
void CardUnknownContainer::Write(const Ref<Label>& label, const std::string& text) {
    if (label) label->SetText(text);
}

void CardUnknownContainer::UpdateWith(const Ptr<ResourceConfig>& resource) {
    resourceConfig = resource;
    if (ImageIconField) ImageIconField->SetSprite(LoadPicture(resource->image));
    if (ImageBackgroundField) ImageBackgroundField->SetSprite(LoadPicture(resource->imageBackground));
    if (ImageTypeField) ImageTypeField->SetSprite(LoadPicture(resource->imageType));
    if (RarityField) RarityField->SetValue(RarityUtils::GetRaritySortingIndex(resource->rarity));
    Write(TitleField, CardUtils::GetTitlecard(*resource));
}

// ------------------------------------------------------------------------------------------------ what is collected

void CardProgressContainer::ShowProgress(State state, int need) {
    int held = Held(resourceConfig->id);
    bool isGrowing = state == State::Growing;
    Show(NewCardField, state == State::New);
    Show(MaxLevelField, state == State::Highest);
    Show(ReadyUpgradeField, isGrowing && held >= need);
    float part = need > 0 ? static_cast<float>(held) / static_cast<float>(need) : 1;
    if (LevelProgressField) LevelProgressField->SetFill(state == State::Highest ? 1 : part);
    Write(NeedAmountField, isGrowing ? std::to_string(held) + "/" + std::to_string(need) : "");
}

void CardPartContainer::UpdateWith(const Ptr<ResourceConfig>& resource) { UpdateWith(resource->id); }

void CardPartContainer::UpdateWith(const std::string& cardId) { Bind(cardId, CardUtils::GetCard(cardId)); }
void CardPartContainer::UpdateWith(const Ptr<CarCardData>& data) { Bind(data->Id, data); }
void CardPartContainer::UpdateWith(const CarCardDataBase& card) { Bind(card.Id, New<CarCardData>(card)); }

void CardPartContainer::Bind(const std::string& id, const Ptr<CarCardData>& data) {
    cardData = data;
    cardConfig = DataModelUtils::GetConfig(CarCardDataBase{.Id = id});
    CardContainer::UpdateWith(ConfigurationsExtensions::GetConfiguration(ResourceItem(id, 1)));
    if (ImageBrandField) ImageBrandField->SetSprite(LoadPicture(cardConfig->imgBrand));
    UpdateProperties();
}

void CardPartContainer::UpdateProperties() {
    Write(LevelField,
          std::to_string(cardData ? DataModelUtils::GetLevel(*cardData) : DataModelUtils::GetLevel(*cardConfig)));
    if (!cardData) return ShowProgress(State::New, cardConfig->cardsPerLevel[0]);
    int need = DataModelUtils::GetCardsNeed(*cardData);
    ShowProgress(need > 0 ? State::Growing : State::Highest, need);
}

void CardBlueprintContainer::UpdateWith(const Ptr<ResourceConfig>& resource) {
    CardContainer::UpdateWith(resource);
    auto config = ConfigurationsExtensions::GetCarOfBlueprint(resource->id);
    if (!config) return;
    auto car = UserProfileExtensions::GetCar(User(), config->id);
    stars = car ? car->Stars : 0;
    if (StarsField) StarsField->SetValue(stars);
    int need = CarUtils::GetBlueprintsNeed(*config);
    ShowProgress(!car ? State::New : need > 0 ? State::Growing : State::Highest, need);
}

// ----------------------------------------------------------------------------------------------------- other things

void CardBoosterContainer::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::BOOSTER_REFRESHED, &CardBoosterContainer::Refresh);
    InvokeRepeating(&CardBoosterContainer::UpdateTimer, 1, 1);
}
void CardBoosterContainer::OnDisabled() { CancelInvoke(); }

void CardBoosterContainer::UpdateWith(const Ptr<ResourceConfig>& resource) {
    CardContainer::UpdateWith(resource);
    config = ConfigurationsExtensions::GetBooster(resource->id);
    Refresh();
}

void CardBoosterContainer::Refresh() {
    if (!config) return;
    Write(durationText, TimeUtils::ToLowString(TimeSpan::FromSeconds(config->duration)));
    data = First(Profile().Boosters, [&](auto& booster) { return booster.Id == config->id; });
    Show(ActiveField, static_cast<bool>(data));
    Show(PassiveField, !data);
    UpdateTimer();
}

void CardBoosterContainer::UpdateTimer() {
    if (!data) return;
    TimeSpan left = data->Started + TimeSpan::FromSeconds(config->duration) - GameDateTime::UtcNow();
    if (left >= TimeSpan()) return Write(TimerField, TimeUtils::ToLowString(left));
    BoostersUtils::DeleteBooster(config->id);
    Refresh();
}

void CardCurrencyContainer::UpdateWith(const Ptr<ResourceConfig>& resource) {
    CardContainer::UpdateWith(resource);
    Write(TotalAmountField, ConfigurationsExtensions::GetAmount(Held(resource->id)));
    if (TotalAmountImageField) TotalAmountImageField->SetSprite(LoadPicture(resource->imageType));
}

void CardCrateContainer::UpdateWith(const Ptr<ResourceConfig>& resource) {
    CardContainer::UpdateWith(resource);
    Ptr<LeagueCratesConfig> crate = ConfigurationsExtensions::GetCrate(resource->id);
    if (!crate) crate = CratesUtils::GetMarketCrate(resource->id);
    if (crate) Write(LeagueField, CratesUtils::GetLeagueTitle(*crate));
}

}  // namespace Game
