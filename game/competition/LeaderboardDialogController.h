#pragma once

#include <optional>

#include "game/competition/CompetitionDialog.h"
#include "game/competition/LeaderboardRow.h"
#include "game/online/NetworkMessages.h"
#include "game/online/TopPlayerData.h"
#include "game/online/UserProfileLight.h"
#include "game/rules/BoardLayout.h"
#include "game/ui/InfiniteScrollerController.h"

namespace Game {

class LeaderboardContext : public Context {
public:
    Property<bool> IsPreloader, IsMissing, HasOwnRow;
    TYPE_OF(LeaderboardContext, Context)
};

// What the boards of seasons and championships have in common: the first hundred players and the player himself, with
// the prizes of their places, names and pictures from the platform, and a look at their cars. Entries are counted from
// 0; Own is the player's.
class LeaderboardDialogController : public CompetitionDialog {
public:
    static constexpr int Own = -1;
    Ref<InfiniteScrollerController> infiniteScroller;
    Ref<SceneObject> ownRow;  // below the list

    int GetDBTop100Count() const;
    int GetPlayerNumber() const;  // the player's place, 0 without one
    int PlaceOf(int entry) const { return entry == Own ? GetPlayerNumber() : entry + 1; }
    std::string GetDBUID(int entry) const;
    std::string GetDBLevel(int entry) const;
    std::string GetDBUserName(int entry) const;
    std::string GetDBUserFlag(int entry) const;  // empty: none is shown
    CarDataBestShortInfo GetDBCarDataInfo(int entry) const;
    virtual int GetDBValue(int entry) const;
    Ptr<Texture> AvatarOf(int entry) const;

    struct Value {
        std::string text;
        Ptr<Sprite> icon;
    };
    virtual Value ValueText(int value) const = 0;  // as the board shows it

    void FillRow(LeaderboardRowContext& row, int item) const;
    void FillEntry(LeaderboardRowContext& row, int entry) const;
    void OnClickRow(int item);  // -1: the player's own below the list
    void OnClickPlayer();       // scrolls to his place
    Action Arrived;             // a name or a picture from the platform
    void OnDestroyed() override;
    TYPE_OF(LeaderboardDialogController, CompetitionDialog)

protected:
    struct Board {
        std::string id;
        bool isAscending = false;
        bool hasCars = true;     // else rows show none
        bool hasRanks = true;    // of the cars
        bool hasDetails = true;  // else players can't be looked at
        bool showsCards = true;  // those in the car, when a player is looked at
        bool showsValue = true;  // else his car tells it
        bool isOwnLive = true;   // the player's own row: he and his best car as they are; else as his entry has them
        List<int> ranges;        // last places that are paid alike
    };
    virtual const List<std::string>& PrizesFor(int place) const = 0;
    CarDataBestShortInfo OwnCar() const;  // the player's best
    Task<> Load(Board board);             // and shows it
    void Clear();                         // while another one is on its way
    Ptr<LeaderboardContext> Shown() const { return ContextOf<LeaderboardContext>(Object()); }

    Board board;
    Ptr<ResponseTopPlayers> data;

private:
    Ptr<SeasonDefaultTopLightData> LightOf(int entry) const;  // none when it can't be read
    bool IsLive(int entry) const;                             // told by the profile, not by an entry
    Task<> RequestSocialProfiles();
    void RequestSocialProfile(const Ptr<UserProfileLight>& user, std::function<void()> done);
    Task<> ShowCase(int entry);
    void ShowAgain();  // what has arrived meanwhile
    void GiveFaces();

    BoardLayout layout;
    List<Ptr<UserProfileLight>> users;  // one for each entry
    List<std::string> faces;            // theirs, where the platform has no picture
    Ptr<Texture> ownPicture;            // none: the usual one
    mutable std::map<int, Ptr<SeasonDefaultTopLightData>> lights;
    Started<> requestSocial, showing;
};

}  // namespace Game
