#include "game/hub/LeagueInfoPanelController.h"

#include "engine/core/TextTools.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/data/GlobalData.h"
#include "game/frame/Ease.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RaceRewardGenerators.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(CarContextSmall, Name, Image)
FIELDS(LeagueInfoPanelContext, LeagueTitle, RatingMin, IsCurrent, LossCup, LeaguePrizeCup, Silver, PlayerExp, Cards,
       Coins, HasMore, HasCars, Cars)
FIELDS(LeagueInfoPanelController, timeTotal)

static constexpr float Away = Canvas::Width / 1.3f;  // canvas units: out of sight

void LeagueInfoPanelController::Initialize(int leagueIndex, bool withAnimation, bool isNext) {
    league = LeagueUtils::GetLeagueByIndex(leagueIndex);
    if (!league) return;
    Fill();
    InvokeRepeating(&LeagueInfoPanelController::ShowTerms, 1, 1);
    if (!withAnimation) return;
    RectTransform::Of(Object()).SetAnchoredPosition({isNext ? Away : -Away, 0});
    StartTask(Slide(0, false));
}

// A new season may bring the player into a lower league, and boosters run out.
void LeagueInfoPanelController::ShowTerms() {
    auto context = ContextOf<LeagueInfoPanelContext>(Object());
    context->IsCurrent = LeagueUtils::GetCurrentLeague()->index == league->index;
    context->LossCup = RaceRewardGenerators::GetRatingOfLoss(*league);
    context->LeaguePrizeCup = RaceRewardGenerators::GetRatingOfWin(*league);
    context->Silver = RaceRewardGenerators::GetSilverOfWin(*league);
}

void LeagueInfoPanelController::Fill() {
    auto context = ContextOf<LeagueInfoPanelContext>(Object());
    int cards = CrateSlotsUtils::GetAdditionalPercentsOfCardsToLeague(league->index);
    int silver = CrateSlotsUtils::GetAdditionalPercentsOfCoinsToLeague(league->index);
    ShowTerms();
    context->LeagueTitle = LocalizationManager::Get(league->name);
    context->RatingMin = std::to_string(league->ratingMin) + "+";
    context->PlayerExp = league->useXpWin;
    context->Cards = LocalizationManager::Get("league_average_cards", cards);
    context->Coins = Format("+{0}%", silver);
    context->HasMore = cards > 0 || silver > 0;
    context->Cars.Clear();
    for (auto& car : GlobalData::Configurations->Cars) {
        if (car->leagueLock != league->index || car->active != 1) continue;
        auto item = New<CarContextSmall>();
        item->Name = LocalizationManager::Get(car->id);
        item->Image = LoadPicture("CarLocked/" + ToLower(car->id));
        context->Cars.Add(item);
    }
    context->HasCars = context->Cars.Count() > 0;
}

void LeagueInfoPanelController::StartHide(bool isNext) {
    StopAllTasks();
    RectTransform::Of(Object()).SetAnchoredPosition({0, 0});  // it may still have been coming
    StartTask(Slide(isNext ? -Away : Away, true));
}

// Each frame goes on from where the last one came to, so that it speeds up and lands softly.
Task<> LeagueInfoPanelController::Slide(float goal, bool isLeaving) {
    RectTransform& place = RectTransform::Of(Object());
    auto* group = Find<CanvasGroup>();
    for (float time = 0; time <= timeTotal; time += Time::Delta()) {
        float part = Clamp01(time / timeTotal);
        place.SetAnchoredPosition({Lerp(place.AnchoredPosition().x, goal, Ease::SineIn(part)), 0});
        if (isLeaving && group) group->SetAlpha(1 - part);
        co_await NextFrame();
    }
    place.SetAnchoredPosition({goal, 0});
    if (isLeaving) Object().Destroy();
}

}  // namespace Game
