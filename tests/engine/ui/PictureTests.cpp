#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <sstream>

#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerRouter.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiAtlas.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

using namespace Engine;

namespace {

class PictureTest : public testing::Test {
protected:
    void SetUp() override {
        Window::EnsureOpen();
        callback = Log::AddCallback([this](auto& text, auto&, Log::Type) { problems += text + "\n"; });
    }
    void TearDown() override {
        EXPECT_EQ(problems, "");
        Log::RemoveCallback(callback);
        Input::Reset();
        Loop::Reset();
        Window::Resize(1280, 720);
    }
    static void Show(const std::string& name) {
        std::ifstream file(SOURCE_FOLDER "/tests/engine/ui/" + name + ".xml");
        std::ostringstream text;
        text << file.rdbuf();
        Instantiate(Template::Parse(name, name + ".xml", text.str()));
        Player::Wait(0.5f);
    }
    static void Save(const std::string& name) {
        Screen::Picture();  // is drawn in any case: that tells problems, too
        Looks::Save(name);
    }
    std::string problems;
    int callback = 0;
};

TEST_F(PictureTest, Elements) {
    Show("Elements");
    int finger = 1;
    for (const char* pressed : {"PrimaryPressed", "UpgradePressed", "IconPressed"})
        PointerRouter::Press(finger++, Player::PlaceOf(pressed));
    Player::Wait(0.1f);
    Save("ui-elements");
}

TEST_F(PictureTest, DialsOfARace) {
    Show("Hud");
    Save("ui-hud");
}

// A board in the scene: read from the front, hidden by what stands before it.
TEST_F(PictureTest, ACanvasInTheWorld) {
    auto& camera = SceneObject::Make("Camera").Add<Camera>();
    camera.clear = Clear::Colour;
    camera.background = {0.2f, 0.25f, 0.3f};
    Instantiate(
        Template::Parse("Board", "Board.xml",
                        "<object name='Board' position='0 0 5' rotation='0 30 0' scale='0.01'><Canvas kind='World'/>"
                        "<object rect='centre 400 160'><Image colour='#202B3A'/>"
                        "<object rect='fill 20 20 20 20'><Label text='Stage 7' size='80' bold='true' align='Middle'/>"
                        "</object></object></object>"));
    Player::Wait(0.1f);
    Save("ui-world");
    Ptr<Texture> picture = Screen::Picture()->ReadBack();
    EXPECT_EQ(picture->GetPixel(10, 10), Color::FromBytes(51, 64, 76));
    EXPECT_EQ(picture->GetPixel(640, 450), Color::FromBytes(0x20, 0x2B, 0x3A));
    Scenes::FindFirst<Image>()->SetColour({1, 0, 0});
    Loop::Draw();  // between two frames: the board isn't laid out anew
    Player::Wait(0.02f);
    EXPECT_EQ(Screen::Picture()->ReadBack()->GetPixel(640, 450), Color(1, 0, 0));
}

// Needs so many pictures that the atlas begins anew.
class Crowd : public Graphic {
public:
    TYPE_OF(Crowd, Graphic)
private:
    void Build(UiShape&, Rect, float) override {
        UiAtlas& atlas = UiAtlas::Shared();
        const std::vector<uint8_t> pixels(400 * 400 * 4);
        const unsigned before = atlas.Generation();
        while (!std::exchange(isBuilt, atlas.Generation() != before)) atlas.Insert(400, 400, pixels.data());
    }
    bool isBuilt = false;
};
FIELDS(Crowd)

TEST_F(PictureTest, ACanvasKeepsItsLettersWhenAnotherOneFillsTheAtlas) {
    auto make = [](const std::string& inside) {
        std::string text = "<object><Canvas/><object rect='fill'>" + inside + "</object></object>";
        return Ref(Instantiate(Template::Parse("test", "test.xml", text)).Get<Canvas>());
    };
    Ref<Canvas> first = make("<Label text='Stage 7'/>");
    Player::Wait(0.02f);
    make("<Crowd/>");
    Player::Wait(0.02f);
    unsigned drawn = first->Version();
    first->Refresh();
    EXPECT_EQ(first->Version(), drawn) << "it was drawn with the places of old letters";
}

// As a large screen with several dialogs on it.
class Wall : public Graphic {
public:
    static constexpr int Count = 30, Side = 400;
    static Color ColourOf(int i) { return Color::FromBytes(8 * i, 255 - 8 * i, 100); }
    TYPE_OF(Wall, Graphic)
private:
    void Build(UiShape& shape, Rect rect, float) override {
        shape.texture = UiAtlas::Shared().GetTexture();
        for (int i = 0; i < Count; ++i) {
            const Color colour = ColourOf(i);
            std::vector<uint8_t> pixels;
            for (int pixel = 0; pixel < Side * Side; ++pixel)
                for (float part : {colour.r, colour.g, colour.b, 1.f})
                    pixels.push_back(static_cast<uint8_t>(std::lround(part * 255)));
            shape.Add({rect.x + 10.f * i, rect.y, 10, 10}, UiAtlas::Shared().Insert(Side, Side, pixels.data()),
                      {1, 1, 1});
        }
    }
};
FIELDS(Wall)

TEST_F(PictureTest, TheAtlasGrowsWhenItIsTooSmallForWhatIsShown) {
    Window::Resize(1000, 450);
    Instantiate(Template::Parse("Wall", "Wall.xml",
                                "<object><Canvas/><object rect='bottomleft 300 10'><Wall/></object>"
                                "<object rect='bottomleft 10 10 0 50'><Image colour='#FF0000'/></object></object>"));
    Player::Wait(0.02f);
    Ptr<Texture> seen = Screen::Picture()->ReadBack();
    for (int i = 0; i < Wall::Count; ++i) EXPECT_EQ(seen->GetPixel(10 * i + 5, 5), Wall::ColourOf(i)) << i;
    EXPECT_EQ(seen->GetPixel(5, 55), Color(1, 0, 0));
}

// It is kept in a few sizes only; for others a larger one is taken.
TEST_F(PictureTest, ADiscStaysRoundAfterItWasShownFlatInManyWidths) {
    auto disc = Sprite::Load("Ui/disc");
    for (float wide = 40; wide < 50; ++wide) disc->At({wide, 1});
    const Rect place = disc->At({20, 20}).uv;
    EXPECT_EQ(place.width, place.height);
}
TEST_F(PictureTest, ASmallIconStaysSmoothAfterItWasShownInManyLargerSizes) {
    auto icon = Sprite::Load("Ui/icons/cup");
    for (float side : {60, 55, 50, 45, 40, 35}) icon->At({side, side});
    EXPECT_EQ(icon->At({30, 30}).uv, icon->At({35, 35}).uv);
}

// Rounding puts its edge now on this side of the list's, now on the other.
TEST_F(PictureTest, APictureAlongTheEdgeOfAListIsSeen) {
    Instantiate(Template::Parse("List", "List.xml",
                                "<object><Canvas/><object rect='bottomleft 200 200 100 100'><Mask/>"
                                "<object rect='bottomleft 80 40'><RawImage/></object></object></object>"));
    auto& photo = *Scenes::FindFirst<RawImage>();
    photo.SetTexture(New<Texture>(1, 1, Color(1, 0, 0)));
    for (float beyond : {0.f, 5e-6f, 1e-5f, 2e-5f}) {
        RectTransform::Of(photo.Object()).SetAnchoredPosition({-beyond, 0});
        Player::Wait(0.02f);
        EXPECT_EQ(Screen::Picture()->ReadBack()->GetPixel(150, 150), Color(1, 0, 0)) << beyond;
    }
}

TEST_F(PictureTest, ACoverFillsAScreenOfAnyFormAndKeepsItsOwn) {
    Instantiate(Template::Parse("Cover", "Cover.xml",
                                "<object><Canvas/><object rect='fill'><RawImage covers='true'/></object></object>"));
    auto picture = New<Texture>(100, 100, Color(1, 0, 0));
    for (int x = 40; x < 60; ++x)
        for (int y = 40; y < 60; ++y) picture->SetPixel(x, y, Color(0, 0, 1));
    picture->Apply();
    Scenes::FindFirst<RawImage>()->SetTexture(picture);
    for (auto [width, height] : {std::pair{800, 225}, {300, 500}}) {
        Window::Resize(width, height);
        Player::Wait(0.02f);
        Ptr<Texture> seen = Screen::Picture()->ReadBack();
        for (int x : {0, width - 1})
            for (int y : {0, height - 1}) EXPECT_EQ(seen->GetPixel(x, y), Color(1, 0, 0)) << x << ", " << y;
        int wide = 0, high = 0;
        for (int x = 0; x < width; ++x) wide += seen->GetPixel(x, height / 2).b > 0.5f;
        for (int y = 0; y < height; ++y) high += seen->GetPixel(width / 2, y).b > 0.5f;
        EXPECT_NEAR(wide, high, 2);
    }
}

// On the three forms of screen that the game is played on.
TEST_F(PictureTest, ASettingsDialogInRussian) {
    Show("Settings");
    Save("ui-settings");
    for (auto [name, height] : {std::pair("ui-settings-phone", 576), std::pair("ui-settings-tablet", 960)}) {
        Window::Resize(1280, height);
        Player::Wait(0.1f);
        Save(name);
    }
}

}  // namespace
