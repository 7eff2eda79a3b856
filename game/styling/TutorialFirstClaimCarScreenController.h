#pragma once

#include "game/styling/StylingScreen.h"

namespace Game {

enum class FirstClaimStep { BodyColors, Wheels, Vinyls };

class TutorialFirstClaimCarScreenContext : public StylingContext {
public:
    Property<bool> StepBodyColors, StepWheels, StepVinyls;
    TYPE_OF(TutorialFirstClaimCarScreenContext, StylingContext)
};

// The player's first car becomes his own in three steps, each from a short list; then he drives it in his first race.
class TutorialFirstClaimCarScreenController : public StylingScreen {
public:
    void Initialize(const ScreenData& data) override;
    void OnEnabled() override;
    void OnClickNext() { ShowStep(static_cast<int>(step) + 1); }
    void OnClickPrev() { ShowStep(static_cast<int>(step) - 1); }
    Task<> OnClickRace();
    TYPE_OF(TutorialFirstClaimCarScreenController, StylingScreen)

protected:
    void Apply(const std::string& id) override;

private:
    Task<> Display();
    void ShowStep(int number);
    void ShowColors();
    void ShowWheels();
    void ShowVinyls();
    void FitWheels(const std::string& set);
    FirstClaimStep step = FirstClaimStep::BodyColors;
    std::string chosenPack;  // of vinyls, empty: none
    bool isLeaving = false;
};

}  // namespace Game
