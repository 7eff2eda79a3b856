#include "game/frame/LogAppEvents.h"

#include "game/frame/AdsEvents.h"

namespace Game {

ENUM_VALUES(LogAppEventType, NewSave, CreateAccount, RunApp, ClaimCar, ClaimCarModel, LevelUp, TutorialComplete,
            CrateOpen, DailyTaskReward, BankItemPurchase, ClaimPathToGlory, RaceStart, RaceTournamentStart,
            RaceTournamentSlotStart, PvpStart, ShowRewardedVideo, MarketOpen, MarketConfirmation, MarketTryToBuy,
            MarketBuy, TestEvent)
ENUM_VALUES(AdsType, RewardedVideo, Interstitial)
ENUM_VALUES(AdsCallbackEventType, Complete, ErrorAdNotAvailable, ErrorPlayVideo, ErrorRequestFail, ErrorNativeException,
            ErrorUnknown, ErrorCache, Skip)

}  // namespace Game
