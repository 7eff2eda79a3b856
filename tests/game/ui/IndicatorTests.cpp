#include "game/frame/Console.h"
#include "game/ui/ActiveSetterEnum.h"
#include "game/ui/FindResourceButtonContext.h"
#include "game/ui/Indicators.h"
#include "game/ui/RawImageAwaitable.h"
#include "game/ui/RectSetter.h"
#include "game/ui/TargetUICarBonusController.h"
#include "tests/game/ui/WidgetFixture.h"
#include "tests/support/Looks.h"

using namespace Game;

namespace {

using IndicatorTest = WidgetFixture;

class MarkerContext : public Context {
public:
    Property<ConsoleLogType> Type;
    Property<Vector3> Place, Turn, Size{Vector3(1)};
    Ptr<Texture2DSourceAwaitable> Avatar = New<Texture2DSourceAwaitable>();
    TYPE_OF(MarkerContext, Context)
};
FIELDS(MarkerContext, Type, Place, Turn, Size, Avatar)

}  // namespace

TEST_F(IndicatorTest, LightsShowTheirState) {
    for (bool on : {true, false}) {
        IndicatorItemColoredContext star(on);
        EXPECT_EQ(star.Color.Get(), on ? Color(1, 1, 1) : Color(0.5f, 0.5f, 0.5f));
        star.ActiveColor = Color(1, 0, 0);
        star.IsActive = true;
        EXPECT_EQ(star.Color.Get(), Color(1, 0, 0));
    }
    struct {
        int cost, energy, first, last;
    } cases[] = {{3, 2, 0, 2}, {3, 5, 2, 4}, {3, 3, 0, 2}, {0, 4, 0, -1}};
    for (auto& one : cases)
        for (int cell = 0; cell < 7; ++cell)
            EXPECT_EQ(IndicatorEnergyContext::SetActiveLighting(one.cost, one.energy, cell),
                      cell >= one.first && cell <= one.last)
                << one.cost << " of " << one.energy << ", cell " << cell;
}

TEST_F(IndicatorTest, ArrowsAtTheEdgePointAtWhatScrolledAway) {
    Make(
        "<object name='Area' rect='fill'>"
        "<object name='Seen' rect='centre 80 80 -300 0'><Image colour='Raised'/></object>"
        "<object name='Above' rect='centre 80 80 0 500'/><object name='Higher' rect='centre 80 80 0 900'/>"
        "<object name='Below' rect='centre 80 80 300 -500'/>"
        "<TargetUICarBonusController targetTemplate='Ui/Elements/TargetMarker'/></object>");
    SceneObject& area = Player::Find("Area");
    auto& markers = area.Get<TargetUICarBonusController>();
    markers.CreateMarker(nullptr);
    for (const char* name : {"Seen", "Above", "Higher", "Below"})
        markers.CreateMarker(&RectTransform::Of(Player::Find(name)));
    ASSERT_EQ(area.ChildCount(), 8);
    Player::Wait(0.1f);
    Looks::Save("ui-target-markers");
    const float unit = 1.28f, half = 18 * unit;
    struct {
        float alpha, x, y, turn;
    } wanted[] = {
        {0, 640 - 300 * unit, 360, 0},
        {1, 640, 720 - half, 270},  // the picture points left: a quarter turn clockwise points up
        {1, 640 + 41 * unit, 720 - half, 270},
        {1, 640 + 300 * unit, half, 90},
    };
    for (int i = 0; i < 4; ++i) {
        SceneObject& marker = area.Child(4 + i);
        EXPECT_EQ(marker.Get<CanvasGroup>().alpha, wanted[i].alpha) << i;
        EXPECT_NEAR(marker.Position().x, wanted[i].x, 0.6f) << i;
        EXPECT_NEAR(marker.Position().y, wanted[i].y, 0.6f) << i;
        EXPECT_NEAR(marker.Child(0).LocalEuler().z, wanted[i].turn, 0.5f) << i;
    }
    Player::Find("Above").Destroy();
    Player::Wait(0.1f);
    markers.ClearMarkers();
    Player::Wait(0.1f);
    EXPECT_EQ(area.ChildCount(), 3);
}

TEST_F(IndicatorTest, DocumentsBindKindsAndPlaces) {
    auto context = New<MarkerContext>();
    context->Type = ConsoleLogType::Warning;
    Make(
        "<ActiveSetterEnum value='{Type}'><Targets enumValue='Warning' target='Bell'/><Targets enumValue='Error' "
        "target='Siren'/><Targets enumValue='Error' target='Calm' inverted='true'/></ActiveSetterEnum>"
        "<object name='Bell'/><object name='Siren'/><object name='Calm'/>"
        "<object name='Pin' rect='centre 20 20'><RectSetter position='{Place}' rotation='{Turn}' scale='{Size}'/>"
        "</object>",
        context);
    auto seen = [] {
        std::string names;
        for (const char* name : {"Bell", "Siren", "Calm"})
            if (Player::Sees(name)) names += name;
        return names;
    };
    EXPECT_EQ(seen(), "BellCalm");
    context->Type = ConsoleLogType::Error;
    EXPECT_EQ(seen(), "Siren");
    SceneObject& pin = Player::Find("Pin");
    for (Vector2 part : {Vector2(0.5f), Vector2(0), Vector2(1, 0.25f)}) {
        context->Place = Vector3(part, 7);
        EXPECT_NEAR(pin.Position().x, part.x * 1280, 0.1f);
        EXPECT_NEAR(pin.Position().y, part.y * 720, 0.1f);
    }
    context->Turn = Vector3(0, 0, 90);
    context->Size = Vector3(2);
    EXPECT_NEAR(pin.LocalEuler().z, 90, 1e-3f);
    EXPECT_EQ(pin.LocalScale(), Vector3(2));
}

TEST_F(IndicatorTest, APictureThatComesLaterIsShownWhenItIsThere) {
    auto source = New<Texture2DSourceAwaitable>(), other = New<Texture2DSourceAwaitable>();
    SceneObject& root =
        Make("<object name='Face' rect='centre 50 50'><RawImage/><RawImageAwaitable target='.'/></object>");
    auto& image = root.Child(0).Get<RawImage>();
    auto& face = root.Child(0).Get<RawImageAwaitable>();
    auto first = New<Texture>(2, 2), second = New<Texture>(2, 2);
    face.Initialize(source);
    EXPECT_FALSE(image.texture);
    source->Source = first;
    EXPECT_EQ(image.texture, first);
    other->Source = second;
    face.Initialize(other);  // the row shows somebody else now
    source->Source = New<Texture>(2, 2);
    EXPECT_EQ(image.texture, second);
    root.DestroyNow();
    other->Source = first;  // nobody is left to be told
}

TEST_F(IndicatorTest, AMissingResourceIsFoundThroughItsButton) {
    auto context = New<FindResourceButtonContext>();
    context->Title = "Look in crates";
    context->data = std::string("Crates");
    Make("<use template='Ui/Elements/Button' name='Find' rect='centre 200 44' text='{Title}' click='OnClick'/>",
         context);
    Player::Press("Find");  // nobody listens yet
    std::string opened;
    context->Clicked = [&](auto& button) { opened = std::any_cast<std::string>(button.data); };
    Player::Press("Find");
    EXPECT_TRUE(Player::Reads("Look in crates"));
    EXPECT_EQ(opened, "Crates");
}
