#include "game/competition/Competition.h"

#include "engine/core/Format.h"
#include "game/competition/PvPCarPlaceController.h"
#include "game/frame/EventManager.h"
#include "game/frame/LogAppEvents.h"
#include "game/presentation/AudioController.h"
#include "game/race/RaceStarter.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/Championships.h"
#include "game/rules/EntryRules.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UpgradeRules.h"
#include "game/ui/UiController.h"

namespace Game {

List<Ptr<CarData>> Competition::Cars() const { return Entry::CarsFor(Rules()); }
List<std::string> Competition::LastCards(const CarData&) const { return List<std::string>(Entry::Slots); }
std::string Competition::CogText(const CarData& car, const List<std::string>& cards) const {
    int cog = Entry::CogWith(car, cards), bare = Entry::CogWith(car, {});
    return isAboutCards ? Format("{0} + {1}", cog, cog - bare) : std::to_string(cog);
}

namespace {

// A copy that wears these cards; what it learns in the race goes to the player's own, which becomes his active car.
Ptr<CarData> Prepare(const Ptr<CarData>& car, const List<std::string>& cards) {
    auto prepared = New<CarData>(*car);
    prepared->UpgradeCards = cards;
    CarDataExtensions::ClearCogCache(*prepared);
    UpgradeRules::Choose(car->Model);
    return prepared;
}

SplashScreenType CardOfTournament(const std::string& raceType) {
    if (raceType == "race") return SplashScreenType::RACE_CROWD_SERIES;
    if (raceType == "dragnrace") return SplashScreenType::RACE_DRAGNRACE_SERIES;
    return SplashScreenType::RACE_DRAG_SERIES;
}
SplashScreenType CardOfChampionship(const std::string& raceType) {
    return raceType == "crowdrace" ? SplashScreenType::RACE_CROWD_SERIES : SplashScreenType::RACE_DRAG_SERIES;
}

class TournamentRun : public Competition {
public:
    TournamentRun(const Ptr<TournamentConfig>& config, const Ptr<TournamentData>& run)
        : config(config), rules(Entry::Of(*config)), run(run) {
        dialogs = "Tournament";
        isAboutCards = true;
        keepsCarList = false;
    }
    const EntryRules& Rules() const override { return rules; }
    List<std::string> LastCards(const CarData& car) const override { return Tournaments::LastCards(*run, car); }
    bool Start(const Ptr<CarData>& car, const List<std::string>& cards) override {
        if (RaceStarter::IsRunning()) return false;
        auto make = [config = config, run = run, car, cards] { return Tournaments::MakeRace(config, run, car, cards); };
        RaceStarter::Start(make, CardOfTournament(config->raceType));
        return true;
    }

private:
    Ptr<TournamentConfig> config;
    EntryRules rules;
    Ptr<TournamentData> run;
};

class ChampionshipRun : public Competition {
public:
    explicit ChampionshipRun(const Ptr<ChampionshipConfig>& config) : config(config), rules(Entry::Of(*config)) {
        dialogs = "Championship";
    }
    const EntryRules& Rules() const override { return rules; }
    bool Start(const Ptr<CarData>& car, const List<std::string>& cards) override {
        if (RaceStarter::IsRunning() || !Championships::IsOpen(*config)) return false;
        EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::RaceTournamentSlotStart,
                                                     {{"tournament_slot", std::to_string(config->slot)}}));
        Ptr<CarData> prepared = Prepare(car, cards);
        auto make = [config = config, prepared] {  // again, too: then its day may be over
            return Championships::IsOpen(*config) ? Championships::MakeRace(*config, prepared) : nullptr;
        };
        RaceStarter::Start(make, CardOfChampionship(config->raceType));
        return true;
    }

private:
    Ptr<ChampionshipConfig> config;
    EntryRules rules;
};

Task<> Meet(Ptr<PvpSlot> rival, Ptr<CarData> prepared) {
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::RaceLoading);
    auto other = New<CarData>(*rival->carData);
    PvpUtils::TakeCards(*other);
    co_await DuelFaceOff::Play(prepared, other);
    auto make = [rival, prepared] { return RaceGenerators::GeneratePvpRace(*rival, prepared); };
    RaceStarter::Start(make, RaceKinds::Of(*rival).card);
}

class Duel : public Competition {
public:
    explicit Duel(const Ptr<PvpSlot>& rival) : rival(rival), rules(PvpUtils::RulesOf(*rival)) {
        dialogs = "PvP";
        rate = rival->rate;
    }
    const EntryRules& Rules() const override { return rules; }
    List<Ptr<CarData>> Cars() const override { return Entry::CarsFor({}); }  // one that is too good can't start
    bool Start(const Ptr<CarData>& car, const List<std::string>& cards) override {
        if (RaceStarter::IsRunning() || !PvpUtils::Start(rival)) return false;
        UiController::Instance()->StartTask(Meet(rival, Prepare(car, cards)));
        return true;
    }

private:
    Ptr<PvpSlot> rival;
    EntryRules rules;
};

}  // namespace

Ptr<Competition> Competition::Of(const Ptr<TournamentConfig>& config, const Ptr<TournamentData>& run) {
    return New<TournamentRun>(config, run);
}
Ptr<Competition> Competition::Of(const Ptr<ChampionshipConfig>& config) { return New<ChampionshipRun>(config); }
Ptr<Competition> Competition::Of(const Ptr<PvpSlot>& rival) { return New<Duel>(rival); }

}  // namespace Game
