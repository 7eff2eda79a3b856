#include "engine/scene/Template.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/Math.h"
#include "engine/core/ValueTypes.h"
#include "engine/files/Resources.h"
#include "engine/scene/Action.h"
#include "engine/scene/Binding.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Texts.h"

using namespace Engine;

namespace {

struct Switch {
    Ref<SceneObject> target;
    bool inverted = false;
    TYPE(Switch)
};
FIELDS(Switch, target, inverted)

class Text : public Component {
public:
    std::string text;
    int size = 16, sets = 0;
    Color colour;
    void SetSize(int to) { size = to, ++sets; }
    TYPE_OF(Text, Component)
};
FIELDS(Text, text, colour, (size, Set<&Text::SetSize>()))

class Press : public Component {
public:
    Action click;
    TYPE_OF(Press, Component)
};
FIELDS(Press, click)

class Panel : public Component {
public:
    Ref<Text> title;
    List<Switch> item;
    List<Ref<SceneObject>> parts;
    std::vector<std::string> calls;
    void Close(bool result) { calls.push_back(result ? "closed true" : "closed false"); }
    Task<> Wait() {
        calls.push_back("began");
        co_await NextFrame();
        calls.push_back("ended");
    }
    TYPE_OF(Panel, Component)
};
FIELDS(Panel, title, item, parts)
HANDLERS(Panel, Close, Wait)

class PriceContext : public Context {
public:
    Property<int> Amount = 5;
    int clicks = 0;
    void OnClick() { ++clicks; }
    TYPE_OF(PriceContext, Context)
};
FIELDS(PriceContext, Amount)
HANDLERS(PriceContext, OnClick)

class PanelContext : public Context {
public:
    Property<std::string> Title;
    Property<bool> IsOpen;
    Property<Ptr<PriceContext>> Price;
    Collection<PriceContext> Prices;
    TYPE_OF(PanelContext, Context)
};
FIELDS(PanelContext, Title, IsOpen, Price, Prices)

const char* document = R"(<object name="Root" position="1 2 3">
  <Context type="PanelContext" Title="first"/>
  <Panel title="Title" parts="Closed, Inner">
    <item target="Inner" inverted="true"/>
    <item target="Closed"/>
  </Panel>
  <object name="Title"><Text text="{Title}" size="20" colour="#FF0000"/></object>
  <object name="Closed" active="{!IsOpen}">
    <object name="Inner"><Text text="{Price.Amount}"/><Press click="Panel.Close(true); Wait"/></object>
  </object>
  <object name="Greeting"><Text text="@hello"/></object>
  <object name="List"><Rows items="{Prices}"><row>
    <object name="Row"><Text size="{Amount}"/><Press click="OnClick"/></object>
  </row></Rows></object>
</object>)";

class TemplateTest : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        Log::SetPrinting(false);
        callback = Log::AddCallback([this](auto& text, auto&, Log::Type) { problems += text + "\n"; });
    }
    void TearDown() override {
        Loop::Reset();
        Log::RemoveCallback(callback);
        Log::SetPrinting(true);
    }
    SceneObject& Make(const std::string& text) { return Instantiate(Template::Parse("test", file, text)); }
    static inline int runs = 0;
    const std::string file = "test" + std::to_string(++runs) + ".xml";  // each mistake of a file is told only once
    std::string problems;
    int callback = 0;
};

TEST_F(TemplateTest, BuildsTheTreeWithReferencesAndLists) {
    SceneObject& root = Make(document);
    EXPECT_EQ(problems, "");
    EXPECT_EQ(root.LocalPosition(), Vector3(1, 2, 3));
    auto& panel = root.Get<Panel>();
    EXPECT_EQ(panel.title->size, 20);
    EXPECT_EQ(panel.title->colour, Color(1, 0, 0));
    EXPECT_EQ(panel.item.Count(), 2);
    EXPECT_EQ(panel.item[0].target->name, "Inner");
    EXPECT_TRUE(panel.item[0].inverted);
    EXPECT_EQ(panel.parts[0]->name, "Closed");
}

TEST_F(TemplateTest, BindingsFollowAtOnceThroughNestedContexts) {
    SceneObject& root = Make(document);
    auto context = ContextOf<PanelContext>(root);
    auto& title = *root.Get<Panel>().title;
    auto& price = *root.FindChild("Closed/Inner")->Find<Text>();
    EXPECT_EQ(title.text, "first");
    context->Title = "second";
    EXPECT_EQ(title.text, "second");
    EXPECT_TRUE(root.FindChild("Closed")->IsActive());
    context->IsOpen = true;
    EXPECT_FALSE(root.FindChild("Closed")->IsActive());

    auto seven = New<PriceContext>();
    seven->Amount = 7;
    context->Price = seven;
    EXPECT_EQ(price.text, "7");
    seven->Amount = 8;
    EXPECT_EQ(price.text, "8");
    context->Price = New<PriceContext>();
    seven->Amount = 9;  // no longer shown
    EXPECT_EQ(price.text, "5");

    auto other = New<PanelContext>();
    other->Title = "third";
    root.Get<ContextHolder>().Set(other);
    EXPECT_EQ(title.text, "third");
    context->Title = "late";
    EXPECT_EQ(title.text, "third");
}

TEST_F(TemplateTest, TextsFollowTheLanguage) {
    std::string language = "en";
    auto before = Texts::All().SetSource([&](const std::string& key) { return language + ":" + key; });
    auto& text = *Make(document).FindChild("Greeting")->Find<Text>();
    EXPECT_EQ(text.text, "en:hello");
    language = "ru";
    Texts::All().Changed();
    EXPECT_EQ(text.text, "ru:hello");
    Texts::All().SetSource(before);  // the game's tests need it
}

TEST_F(TemplateTest, RowsStandAtOnceAndInOrder) {
    SceneObject& root = Make(document);
    auto context = ContextOf<PanelContext>(root);
    SceneObject& list = *root.FindChild("List");
    for (int amount : {1, 2, 3}) {
        auto item = New<PriceContext>();
        item->Amount = amount;
        context->Prices.Insert(0, item);
        EXPECT_EQ(list.Child(0).Get<Text>().size, amount);
    }
    context->Prices.Move(0, 2);
    context->Prices.RemoveAt(0);
    ASSERT_EQ(list.ChildCount(), 2);
    EXPECT_EQ(list.Child(0).Get<Text>().size, 1);
    EXPECT_EQ(list.Child(1).Get<Text>().size, 3);
    auto& press = list.Child(1).Get<Press>();
    press.click(press);
    EXPECT_EQ(context->Prices[1]->clicks, 1);
    context->Prices.Clear();
    EXPECT_EQ(list.ChildCount(), 0);
}

TEST_F(TemplateTest, HandlersAreFoundUpwardsAndMayBeTasks) {
    SceneObject& root = Make(document);
    auto& press = *root.FindChild("Closed/Inner")->Find<Press>();
    press.click(press);
    Loop::Advance(0.01f);
    EXPECT_EQ(root.Get<Panel>().calls, (std::vector<std::string>{"closed true", "began", "ended"}));
    EXPECT_EQ(problems, "");
}

TEST_F(TemplateTest, MistakesNameTheLineAndTheRestStands) {
    SceneObject& root = Make(
        "<object name='Root'>\n  <Txt/>\n  <Text txt='x' size='big'/>\n  <Panel title='Nowhere'/>\n"
        "  <object name='Child'><Text text='fine'/></object>\n</object>");
    for (auto expected : {":2: there is no component \"Txt\"", ":3: Text has no field \"txt\"", ":3: \"big\" is no int",
                          ":4: there is no object \"Nowhere\""})
        EXPECT_NE(problems.find(file + expected), std::string::npos) << expected << "\nin\n" << problems;
    EXPECT_EQ(root.Child(0).Get<Text>().text, "fine");
    EXPECT_THROW(Make("<object>\n<object>\n</objct></object>"), std::exception);
}

// Documents among the resources, as long as it lives.
class Documents {
public:
    explicit Documents(const std::map<std::string, std::string>& texts) {
        std::filesystem::create_directories(folder);
        for (auto& [name, text] : texts) std::ofstream(folder / (name + ".xml")) << text;
        std::vector<std::string> roots{folder.string()};
        roots.insert(roots.end(), before.begin(), before.end());  // whoever first asks for a text reads them all
        Resources::SetRoots(roots);
    }
    ~Documents() {
        Resources::SetRoots(before);
        std::filesystem::remove_all(folder);
    }

private:
    const std::vector<std::string> before = Resources::Roots();
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "documents";
};

TEST_F(TemplateTest, AListThatIsGivenAnewHoldsNothingOfTheTemplates) {
    Documents documents({{"Short", "<object><Panel><item target='Old'/></Panel><object name='Old'/></object>"}});
    auto& panel = Make(
                      "<use template='Short'><Panel><item target='A'/><item target='B'/><item target='C'/></Panel>"
                      "<object name='A'/><object name='B'/><object name='C'/></use>")
                      .Get<Panel>();
    ASSERT_EQ(panel.item.Count(), 3);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(panel.item[i].target->name, std::string(1, static_cast<char>('A' + i)));
    EXPECT_EQ(problems, "");
}

TEST_F(TemplateTest, TheContentCheckTellsAlsoWhatEndsIt) {
    Documents documents({{"Open", "<object><Press click='Panel.Close(true'/></object>"},
                         {"Self", "<object><use template='Self'/></object>"},
                         {"Key", "<object><Text text='@all_racez'/></object>"},
                         {"Property", "<object active='{!Titel.Size}'/>"}});
    for (auto [name, expected] : {std::pair("Open", "lacks its closing bracket"),
                                  {"Self", "holds itself"},
                                  {"Property", "no context has the property \"Titel\""},
                                  {"Key", "there is no text \"all_racez\""}}) {
        auto found = CheckDocument(name);
        ASSERT_EQ(found.size(), 1u) << name;
        EXPECT_NE(found[0].find(expected), std::string::npos) << found[0];
    }
    EXPECT_EQ(Scenes::Find("check"), nullptr);
}

}  // namespace
