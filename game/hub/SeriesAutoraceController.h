#pragma once

#include "game/rules/Autoraces.h"
#include "game/ui/ScreenController.h"

namespace Game {

// A race of a series that the car drives by itself: it sets off, and the result is there.
class SeriesAutoraceController : public ScreenController {
public:
    static Task<> Open(RaceOrigin series);  // asks for a ticket when there is none
    void Initialize(const ScreenData& data) override;
    void OnEnabled() override {}  // nothing comes back from above it
    TYPE_OF(SeriesAutoraceController, ScreenController)

private:
    Task<> Show(Autoraces::AutoraceSeriesRaceData race);
};

}  // namespace Game
