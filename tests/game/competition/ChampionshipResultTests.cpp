
#include "game/race/ChampionshipResultController.h"
#include "tests/game/ui/GameUiFixture.h"

class ChampionshipResult : public GameUiTest {};

TEST_F(ChampionshipResult, ARunOfAChampionshipIsComparedWithTheLastOne) {
    struct Case {
        float seconds, last;
        const char* shown;  // none: nothing to compare with
        bool isFaster, isSlower;
    };
    for (auto& [seconds, last, shown, isFaster, isSlower] : {Case{31.42f, 0, nullptr, false, false},
                                                             {30.9f, 31.42f, "−00.520 s", true, false},
                                                             {32, 30.9f, "+01.100 s", false, true},
                                                             {30.9f, 30.9001f, "00.000 s", false, false}}) {
        SCOPED_TRACE(seconds);
        auto dialog = Open<ChampionshipResultController>("ChampionshipResult");
        dialog->Initialize(true, seconds, last);
        auto result = ContextOf<ChampionshipResultContext>(dialog->Object());
        EXPECT_EQ(result->HasDelta, shown != nullptr);
        if (shown) EXPECT_EQ(result->DeltaTime.Get(), shown);
        EXPECT_EQ(result->TimeColor, isFaster   ? dialog->positiveResult
                                     : isSlower ? dialog->negativeResult
                                                : dialog->neutralResult);
        dialog->Close(true);
    }
}
