#include "game/progression/LevelUpUserController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"
#include "game/data/GlobalData.h"
#include "game/economy/RewardsController.h"
#include "game/presentation/AudioController.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/PanelFigures.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(LevelUpUserContext, Name, Avatar, LevelCurrent, LevelNext, ExpProgress, IsShowPrize, IsLast)
FIELDS(LevelUpUserController, animationTime, panelTime, prizeIn, prizeList2Parent, btnNext, prize, prizeAhead)
HANDLERS(LevelUpUserController, OnClickNext)

Task<> LevelUpUserController::Open(List<ResourceItem> prizes, int, int, int oldXp) {
    co_await Until([] {  // one window after the other
        return !Scenes::FindFirst<RewardsController>() && !Scenes::FindFirst<LevelUpUserController>();
    });
    if (!UiController::IsInstantiated()) co_return;
    auto dialog = UiController::Instance()->ShowDialog<LevelUpUserController>("RaceLevelUpUser");
    dialog->Initialize(prizes, oldXp);
    co_await dialog->Wait();
}

void LevelUpUserController::Initialize(const List<ResourceItem>& granted, int experienceBefore) {
    context = ContextOf<LevelUpUserContext>(Object());
    prizes = granted;
    newPlayerXP = UserProfileExtensions::GetResource(User(), ResourceIdConstants::EXPERIENCE);
    playerXP = static_cast<float>(experienceBefore);
    context->Name = Profile().Nickname;
    context->Avatar = PanelFigures::Avatar();
    animation = StartTask(StartAnimation());
}

// Who closes it at once has heard enough.
void LevelUpUserController::OnDisabled() {
    if (counting) Destroy(*counting);
}

void LevelUpUserController::OnClickNext() {
    if (!skip) {
        skip = true;
        return;
    }
    animation.Stop();
    animation = StartTask(StartAnimation());
}

void LevelUpUserController::UpdateLevel() {
    const auto& levels = GlobalData::Configurations->Levels;
    auto at = [&](int position) { return position < levels.Count() ? levels[position] : nullptr; };
    config = ConfigurationsExtensions::GetConfiguration(levels, static_cast<int>(std::ceil(playerXP)));
    configNext = at(config->index);
    configNextPlus = at(config->index + 1);
    context->LevelCurrent = config->index;
    context->LevelNext = configNext ? std::to_string(configNext->index) : "MAX";
}

int LevelUpUserController::NextExp() const { return configNext ? configNext->minExp : config->minExp; }

// Full one point before the next level.
void LevelUpUserController::UpdateProgress() {
    int length = NextExp() - config->minExp - 1;
    context->ExpProgress =
        length > 0 ? (playerXP - static_cast<float>(config->minExp)) / static_cast<float>(length) : 1;
}

Task<> LevelUpUserController::StartAnimation() {
    UpdateLevel();
    UpdateProgress();
    skip = false;
    float from = playerXP;
    bool goesOn =
        configNext && configNext->minExp < newPlayerXP && configNextPlus && configNextPlus->minExp <= newPlayerXP;
    float target = static_cast<float>(goesOn ? configNext->minExp : newPlayerXP);
    btnNext->SetActive(goesOn);
    if (prizeIn->Object().IsActiveSelf()) co_await HidePanel(prizeIn);
    co_await NextFrame();
    counting = AudioController::Instance()->StartPlay(true, "UI/1509_loop");
    for (float elapsed = 0; playerXP < target && !skip; elapsed += Time::Delta()) {
        playerXP = Lerp(from, target, Clamp01(elapsed / animationTime));
        UpdateProgress();
        co_await NextFrame();
    }
    if (counting) Destroy(*counting);
    playerXP = target;
    UpdateProgress();
    if (configNext && context->ExpProgress >= 1) {
        AudioController::Instance()->StartPlay(true, "UI/1420");
        ShowPrizes();
    }
    skip = true;
    if (!goesOn) UpdateNextPrize();
    context->IsLast = !goesOn;  // not before: it stands where a second press meant to go on
}

// A look ahead: the first reward of the next level.
void LevelUpUserController::UpdateNextPrize() {
    int reached = ConfigurationsExtensions::GetLevelCurrent(User())->index;
    List<ResourceItem> ahead;  // none after the last one
    if (reached < GlobalData::Configurations->Levels.Count())
        ahead = UserProfileExtensions::GetPrizesOnNewLevel(reached + 1, reached, false);
    context->IsShowPrize = !ahead.empty();
    if (ahead.empty()) return;
    prizeList2Parent->Object().DestroyChildren();
    Instantiate(prizeAhead, &prizeList2Parent->Object()).Get<ResourceContainer>().UpdateWith(ahead[0]);
    StartTask(ShowPanel(prizeList2Parent));
}

Task<> LevelUpUserController::ShowPanel(Ref<CanvasGroup> panel) {
    panel->Object().SetActive(true);
    for (float time = 0; panel && time < panelTime; time += Time::RealDelta()) {
        panel->SetAlpha(time / panelTime);
        co_await NextFrame();
    }
    if (panel) panel->SetAlpha(1);
}
Task<> LevelUpUserController::HidePanel(Ref<CanvasGroup> panel) {
    for (float time = 0; panel && time < panelTime; time += Time::RealDelta()) {
        panel->SetAlpha(1 - time / panelTime);
        co_await NextFrame();
    }
    if (panel) panel->Object().SetActive(false);
}
void LevelUpUserController::ShowPanelImmediately(CanvasGroup& panel) {
    panel.Object().SetActive(true);
    panel.SetAlpha(1);
}

// Those of the level just reached are the last ones that are left.
void LevelUpUserController::ShowPrizes() {
    prizeIn->Object().DestroyChildren();
    if (skip)
        ShowPanelImmediately(*prizeIn);  // who presses doesn't want to wait
    else
        StartTask(ShowPanel(prizeIn));
    int count = std::min(configNext->reward.Count(), prizes.Count());
    for (int i = prizes.Count() - count; i < prizes.Count(); ++i)
        Instantiate(prize, &prizeIn->Object()).Get<ResourceContainer>().UpdateWith(prizes[i]);
    prizes.resize(prizes.size() - static_cast<size_t>(count));
}

}  // namespace Game
