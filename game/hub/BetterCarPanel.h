#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Context.h"
#include "game/data/UserData.h"

namespace Game {

class BetterCarContext : public Context {
public:
    Property<bool> IsShown;
    Property<std::string> Now, Before;  // both cars with their ratings
    TYPE_OF(BetterCarContext, Context)
};

// Tells which car races now when the player hasn't chosen it to drive, and leads back to the better one that he drove.
class BetterCarPanel : public Component {
public:
    bool isForWorse = false;  // also when the one before was no better
    void OnClickBack();
    void OnEnabled() override;
    TYPE_OF(BetterCarPanel, Component)

private:
    Ptr<CarData> Before() const;
    void Update();
};

}  // namespace Game
