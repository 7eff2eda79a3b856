#pragma once

#include <map>
#include <variant>

#include "engine/core/Math.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/ConfigRaces.h"
#include "game/data/ProfileData.h"
#include "game/rules/RaceMemberParameters.h"
#include "game/rules/RaceOrigin.h"
#include "game/rules/RaceTypes.h"

// What a race is, before it is run: made by whoever starts it, most often through RaceGenerators, and handed to the
// Race screen.
namespace Game {

struct RaceBonusPrize {  // something to pick up on the road
    static constexpr const char *SILVER = "SILVER", *GOLD = "GOLD", *TIME = "TIME", *NITRO = "NITRO",
                                *NITRO_LANE = "NITRO_LANE", *CHIP = "CHIP";
    std::string id;
    float amount = 0;
};

struct NitroLane {             // one pickup of a row of nitro
    float amount = 0;          // percent of a full bar
    float timeCenterLane = 0;  // where the row's middle lies, 0 at the start and 1 at the finish
    int pointsInLane = 0;
    int indexInLane = 0;
    int lane = 0;        // 0 is "lane_1"
    float distance = 0;  // to the next one, as a time on the centre line
    Vector3 size{2};
};

struct TrackData {
    std::string Id;                                       // of its TrackConfig
    std::string Scene, Road;                              // also folders of the road's files
    std::string TrafficSet, ObstaclesSet, CheckpointSet;  // variants; none when empty
    bool Jammer = false;
    float JammerChargeSpeed = 0;        // per second
    bool BotParametersTrigger = false;  // the road's switches that let rivals catch up are in place
    TimesOfDayTypes TimesOfDay = TimesOfDayTypes::Day;
    std::string SceneName() const;  // "Saltmere_day"
};

// What wins the race. Each type has its parameters by number:
//     TimeLimit              0: seconds
//     SlalomScore            0: cars to pass closely
//     CheckpointsDynamic     0: how many there are, 1: how many to take
//     CheckpointsStatic      0: how many to take, 1: name of their variant
//     LimitDamage            0: hits that lose the race
//     DestroyRivals          0: how many
//     Parrot                 0: name of a variant of checkpoints
//     DriftPoints            0: points
//     DriftMetersContinuous  0: percent of the road, in one drift
//     DriftZigZag            0: changes of side
//     DriftMetersTotal       0: percent of the road
struct RaceGoal {
    using Parameter = std::variant<int, float, std::string>;
    RaceGoalType Type = RaceGoalType::FinishFirst;
    std::map<int, Parameter> Parameters;
    void AddParameter(int index, Parameter value);  // throws when there is one already
    void SetParameter(int index, Parameter value);
    Parameter GetParameter(int index) const;     // -1, with an error, when absent
    int GetParameterAsInt(int index) const;      // throws for anything but a whole number
    float GetParameterAsFloat(int index) const;  // any number, a text too
};

// What others see of a member.
struct RaceMemberInfo {
    Ptr<SocialAccountsData> sn_accounts;  // none for a made-up rival
    std::string Flag;                     // name of an avatar of the flag group
    std::string Nickname;
    int Experience = 0;
    int Rating = 0;                            // league points
    List<Ptr<CarCardDataBase>> UpgradeCards;   // that its car's parameters are computed with
    static Ptr<RaceMemberInfo> GenerateBot();  // near the player's own level and rating
    static Ptr<RaceMemberInfo> GeneratePlayer();
    TYPE(RaceMemberInfo)
};

struct RaceMember {
    RaceMemberType MemberType = RaceMemberType::Player;
    Ptr<Game::CarData> CarData;
    std::string AvatarName;  // of the picture beside its name, unless its account brings one
    Ptr<RaceMemberInfo> Info = New<RaceMemberInfo>();
    float TimeOffset = 0;      // start before the others, as a time on the centre line
    float MetersOffset = 0;    // the same in metres; added when the race is set up
    std::string TrajectoryId;  // "lane_1" to "lane_4"
    std::string Replay;        // what a rival does, by name
    bool LoadInRace = true;    // false: only stands in lists
    bool IsGhost = false;      // touches nothing
    Ptr<RaceMemberParameters> Parameters;

    int GetCog() const;  // the rating that others see

    // With a made-up identity for a rival, and the player's cards.
    static Ptr<RaceMember> Make(Ptr<Game::CarData> car, RaceMemberType type);
    // With an identity and cards of its own.
    static Ptr<RaceMember> Make(Ptr<Game::CarData> car, RaceMemberType type, Ptr<RaceMemberInfo> info);
};

struct RaceData {
    RaceStartType StartType = RaceStartType::Standing;
    RaceGoal Goal;
    bool IsTutorialEnabled = false;
    List<Ptr<RaceBonusPrize>> BonusPrizes;
    List<NitroLane> NitroLaneItems;
    std::string TitleKey, DescriptionKey;  // text keys for the race's splash screen
    RaceOrigin Origin = RaceOrigin::Random;
    RaceType Type = RaceType::Regular;
    // What the origin adds: a series the wins it had, the others their record.
    std::variant<std::monostate, int, Ptr<TestDriveConfig>, Ptr<TournamentConfig>, Ptr<CareerConfig>> MetaData;
    bool StartMinigame = false;  // tyres are warmed up first
    bool Debug = false;
    std::string prerenderSettings;  // how the cars are photographed for the splash screen
    List<Ptr<RaceMember>> Members;
    Ptr<TrackData> Track;

    Ptr<RaceMember> PlayerMember() const;  // none when there is none
    List<Ptr<RaceMember>> BotMembers() const;
};

}  // namespace Game
