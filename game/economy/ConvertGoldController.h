#pragma once

#include "engine/scene/Context.h"
#include "game/ui/DialogController.h"

namespace Game {

class ConvertGoldContext : public Context {
public:
    Property<int> FirstSilverAmount, FirstGoldAmount;
    Property<int> SecondSilverAmount, SecondGoldAmount;
    Property<int> ThirdSilverAmount, ThirdGoldAmount;
    TYPE_OF(ConvertGoldContext, Context)
};

// Gold into silver, in three packs.
class ConvertGoldController : public DialogController {
public:
    void BuyHandler(int index);
    void OnCreated() override;
    TYPE_OF(ConvertGoldController, DialogController)

private:
    Ptr<ConvertGoldContext> context;
};

}  // namespace Game
