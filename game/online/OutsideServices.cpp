#include "game/online/OutsideServices.h"

namespace Game::OutsideServices {

Ptr<GameServices> Games = New<GameServices>();
Ptr<SocialLogin> Social = New<SocialLogin>();
Ptr<LocalNotifications> Notifications = New<LocalNotifications>();
Ptr<AdNetwork> OfferWall = New<AdNetwork>();
Ptr<AdNetwork> Interstitials = New<AdNetwork>();
Ptr<Game::Store> Store = New<Game::Store>();

}  // namespace Game::OutsideServices
