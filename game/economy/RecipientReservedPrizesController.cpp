#include "game/economy/RecipientReservedPrizesController.h"

#include "engine/core/Time.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/economy/NoFreeCrateSlotsAlertController.h"
#include "game/economy/ResourceParticleAnimationController.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/ui/DialogController.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(RecipientReservedPrizesController, animationTime, usingOnResourcesUpdated, SILVER_ALIQUOT, GOLD_ALIQUOT,
       EXP_ALIQUOT, RATING_ALIQUOT, icon, animationPanel, startPos, silverPos, goldPos, expPos, leaguePos, carPos,
       chipsPos, cratesPos, cratesStaticSlotsPos, pathToGloryPos, tabBlocker)

namespace Names = EventTypeConstants;
namespace Ids = ResourceIdConstants;

void RecipientReservedPrizesController::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID,
           &RecipientReservedPrizesController::OnResourcesUpdated);
    CheckReservedPrizes();
}

void RecipientReservedPrizesController::SetPaying(bool paying) {
    isPaying = paying;
    if (tabBlocker) tabBlocker->SetActive(paying);
}

bool RecipientReservedPrizesController::IsPaying() const {
    return isPaying || animationPanel->FindInChildren<ResourceParticleAnimationController>();
}

static Started<> telling;  // of a new level: until its window opens

// One window at a time, and none while the player is leaving. He may have opened a crate meanwhile, or be asked whether
// he leaves: the next key would be for what comes above it.
static bool IsFree() {
    return !UiController::Instance()->FindInChildren<DialogController>() &&
           !SplashScreenController::Instance()->IsActive();
}

// Told in the hub when all icons have landed. Who races on before that hears of it when he is back, together with what
// he has reached by then.
static void TellLevel(const Purse::NewLevel& reached) {
    static Purse::NewLevel untold;
    if (!telling.Done()) {
        untold.after = reached.after;
        untold.prizes.insert(untold.prizes.begin(), reached.prizes.begin(), reached.prizes.end());
        return;
    }
    untold = reached;
    telling = UiController::Instance()->StartTask([]() -> Task<> {
        co_await Until([] {
            auto* screen = UiController::Instance()->GetCurrentScreen();
            auto* hub = screen ? screen->FindInChildren<RecipientReservedPrizesController>() : nullptr;
            return hub && !hub->IsPaying() && IsFree();
        });
        untold.Show();
    });
}

bool RecipientReservedPrizesController::IsAllTold() {
    auto* screen = UiController::Instance()->GetCurrentScreen();
    auto* hub = screen && screen->IsInit() ? screen->FindInChildren<RecipientReservedPrizesController>() : nullptr;
    return hub && hub->showing.Done() && telling.Done() && IsFree();
}

void RecipientReservedPrizesController::CheckReservedPrizes() {
    StopAllTasks();
    isPaying = true;  // changes are told by the icons
    ReservedPrizes::Payout payout = ReservedPrizes::Pay(User());
    SetPaying(!payout.IsEmpty());
    if (!isPaying) UpdateAll();
    if (isPaying || !payout.cratesWithoutPlace.empty()) showing = StartTask(ApplyPrizes(payout));
    if (payout.level.after > payout.level.before) TellLevel(payout.level);
}

void RecipientReservedPrizesController::UpdateAll() {
    for (const char* name : {Names::SILVER_UPDATED, Names::GOLD_UPDATED, Names::PLAYER_EXP_UPDATED,
                             Names::LEAGUE_RATING_UPDATED, Names::CAR_RANK_UPDATED, Names::LEAGUE_CRATES_UPDATED})
        EventManager::DispatchEvent(name);
}

void RecipientReservedPrizesController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    if (isPaying || !usingOnResourcesUpdated) return;
    auto tell = [](const char* name) { EventManager::DispatchEvent(name); };
    if (event.ResourceId == Ids::SILVER) tell(Names::SILVER_UPDATED);
    if (event.ResourceId == Ids::GOLD) tell(Names::GOLD_UPDATED);
    if (event.ResourceId == Ids::EXPERIENCE) tell(Names::PLAYER_EXP_UPDATED);
    if (event.ResourceId != Ids::LEAGUE_RATING_POINTS) return;
    tell(Names::LEAGUE_RATING_UPDATED);
    tell(Names::CAR_RANK_UPDATED);
}

// ---------------------------------------------------------------------------------------------------------- the icons

Task<> RecipientReservedPrizesController::ApplyPrizes(ReservedPrizes::Payout payout) {
    co_await Until([] { return !SplashScreenController::Instance()->IsActive(); });
    nextIcon = Time::Game();
    List<Ref<SceneObject>> withLeague = cratesStaticSlotsPos;
    withLeague.push_back(pathToGloryPos);
    List<Flight> flights{
        {Ids::SILVER, SILVER_ALIQUOT, silverPos, Names::SILVER_UPDATED},
        {Ids::GOLD, GOLD_ALIQUOT, goldPos, Names::GOLD_UPDATED},
        {Ids::EXPERIENCE, EXP_ALIQUOT, expPos, Names::PLAYER_EXP_UPDATED},
        {Ids::EXPERIENCE_CAR, RATING_ALIQUOT, carPos, Names::CAR_RANK_UPDATED},
        {Ids::LEAGUE_RATING_POINTS, RATING_ALIQUOT, leaguePos, Names::LEAGUE_RATING_UPDATED, withLeague},
        {Ids::LUCKY_CHIP, 1, chipsPos ? chipsPos : leaguePos, nullptr}};
    for (Flight& flight : flights)
        for (ResourceItem& prize : payout.prizes)
            if (prize.Id == flight.resource) co_await Animate(flight, prize.Amount);
    for (auto& crate : payout.crates) {
        auto config = ConfigurationsExtensions::GetCrate(crate->Id);
        if (!config || crate->slotIndex >= cratesPos.Count()) continue;
        auto tell = [] { EventManager::DispatchEvent(Names::LEAGUE_CRATES_UPDATED); };
        Launch(config->img, *cratesPos[crate->slotIndex], tell, false);
        co_await NextIcon();
    }
    SetPaying(false);
    // No icon tells of the prizes of a new level, or of what was bought meanwhile.
    co_await Until([this] { return !IsPaying(); });
    UpdateAll();
    for (int i = 0; i < payout.cratesWithoutPlace.Count(); ++i) {
        const std::string& crate = payout.cratesWithoutPlace[i];
        co_await Until([] { return telling.Done() && IsFree(); });
        if (ReservedPrizes::PlaceWaiting(crate)) {  // the player has opened another one meanwhile
            EventManager::DispatchEvent(Names::LEAGUE_CRATES_UPDATED);
            continue;
        }
        auto alert = NoFreeCrateSlotsAlertController::Open(crate, i + 1, payout.cratesWithoutPlace.Count());
        if (alert) co_await alert->Wait();
        if (!alert || !alert->Result) ReservedPrizes::ForgetCrate(crate);  // given up, or gone from the game
    }
}

Task<> RecipientReservedPrizesController::Animate(Flight flight, int amount) {
    auto config = ConfigurationsExtensions::GetConfiguration(ResourceItem(flight.resource, amount));
    int count = ResourceParticleAnimationController::Count(amount, flight.perIcon);
    for (int i = 0; i < count; ++i) {
        std::function<void()> tell;
        if (i == 0 && flight.event) tell = [name = flight.event] { EventManager::DispatchEvent(name); };
        std::string picture = config ? config->image : "";
        if (flight.target) Launch(picture, *flight.target, tell, amount < 0);
        for (auto& target : flight.also)
            if (target) Launch(picture, *target, {}, amount < 0);
        co_await NextIcon();
    }
}

// A moment after the last one was due, not after it was seen: on a slow device each comes a little late, and the tabs
// are deaf until all have come.
Task<> RecipientReservedPrizesController::NextIcon() {
    nextIcon += 0.1;
    co_await Until([this] { return Time::Game() >= nextIcon; });
}

void RecipientReservedPrizesController::Launch(const std::string& picture, SceneObject& target,
                                               std::function<void()> onArrival, bool inverse) {
    auto& flying = Instantiate(icon, animationPanel.Get()).Get<ResourceParticleAnimationController>();
    flying.image->SetSprite(ResourcesManager::Load<Sprite>("Sprites/{0}", picture));
    flying.Initialize(animationTime, *startPos, target, std::move(onArrival), inverse);
}

}  // namespace Game
