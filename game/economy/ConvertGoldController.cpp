#include "game/economy/ConvertGoldController.h"

#include "game/economy/MarketConfirmController.h"
#include "game/rules/MarketOffers.h"

namespace Game {

FIELDS(ConvertGoldContext, FirstSilverAmount, FirstGoldAmount, SecondSilverAmount, SecondGoldAmount, ThirdSilverAmount,
       ThirdGoldAmount)
FIELDS(ConvertGoldController)
HANDLERS(ConvertGoldController, BuyHandler)

void ConvertGoldController::OnCreated() {
    context = ContextOf<ConvertGoldContext>(Object());
    std::pair<Property<int>&, Property<int>&> packs[] = {{context->FirstSilverAmount, context->FirstGoldAmount},
                                                         {context->SecondSilverAmount, context->SecondGoldAmount},
                                                         {context->ThirdSilverAmount, context->ThirdGoldAmount}};
    for (int i = 0; i < MarketOffers::SilverPacks; ++i) {
        packs[i].first = MarketOffers::GetSilverPack(i).Amount;
        packs[i].second = MarketOffers::GetSilverPackPrice(i);
    }
}

void ConvertGoldController::BuyHandler(int index) { MarketConfirmController::Open(MarketOffers::OfferSilver(index)); }

}  // namespace Game
