#include <gtest/gtest.h>

#include "engine/files/Resources.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "game/data/GlobalData.h"
#include "tests/support/Player.h"

using namespace Engine;

namespace {

TEST(Elements, EveryDocumentOfTheContentIsFlawless) {
    Game::GlobalData::LoadConfigurations(true);  // has the texts
    auto names = Resources::Names(ResourceKind::Document);
    EXPECT_GE(names.size(), 20u);
    for (auto& name : names)
        for (auto& problem : CheckDocument(name)) ADD_FAILURE() << problem;
    Loop::Reset();
}

// 44 units are the least that a finger meets; and what lies still costs no new picture.
TEST(Elements, TargetsAreLargeEnoughAndNothingIsDrawnAnewWithoutReason) {
    SceneObject& root = SceneObject::Make("Root");
    auto& canvas = root.Add<Canvas>();
    for (const char* name : {"ButtonPrimary", "Button", "ButtonIcon", "Tab", "ListRow", "ToggleRow", "Toggle", "Slot",
                             "SlotSmall", "Empty", "Counter", "Slider", "DropDown", "InputField"}) {
        auto& rect = RectTransform::Of(Instantiate(Template::Load(std::string("Ui/Elements/") + name), &root));
        EXPECT_GE(rect.Width(), 44) << name;
        EXPECT_GE(rect.Height(), 44) << name;
    }
    Loop::Advance(0.02f, 30);
    canvas.Refresh();
    unsigned before = Graphic::PictureChanges() + RectTransform::LayoutChanges();
    Loop::Advance(0.02f, 10);
    canvas.Refresh();
    EXPECT_EQ(Graphic::PictureChanges() + RectTransform::LayoutChanges(), before);
    Loop::Reset();
}

}  // namespace
