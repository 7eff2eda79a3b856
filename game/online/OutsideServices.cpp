#include "game/online/OutsideServices.h"

namespace Game {

ENUM_VALUES(AdKit::Notice, Fetched, NotFetched, Completed, Closed, Clicked, Fault)

void Analytics::Tell(const std::string& event, const std::map<std::string, std::string>& values) {
    std::string text = "<color=#EEEEEE>[" + name + "]</color> " + event;
    for (auto& [key, value] : values) text += " " + key + ": " + value;
    Console::Info(text, ConsoleChannelType::Integration);
}

void AdNetwork::Note(const std::string& text, decltype(Console::Info)& log) {
    log("<color=#EEEEEE>" + text + "</color>", ConsoleChannelType::Advertising);
}

namespace OutsideServices {

Ptr<GameServices> Games = New<GameServices>();
Ptr<SocialLogin> Social = New<SocialLogin>();
Ptr<LocalNotifications> Notifications = New<LocalNotifications>();
Ptr<AdNetwork> OfferWall = New<AdNetwork>();
Ptr<AdNetwork> Interstitials = New<AdNetwork>();
Ptr<Game::Store> Store = New<Game::Store>();

List<Ptr<Analytics>> Statistics{New<Analytics>("AppsFlyer"), New<Analytics>("DevToDev"), New<Analytics>("Facebook")};

}  // namespace OutsideServices

}  // namespace Game
