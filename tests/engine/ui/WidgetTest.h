#pragma once

#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"

// What its widgets call: `click='Say(go)'`.
class SayHolder : public Engine::Component {
public:
    inline static std::vector<std::string> told;
    void Say(const std::string& what) { told.push_back(what); }
    void CloseNow() { Object().DestroyNow(); }
    void Close() { Object().Destroy(); }
    TYPE_OF(SayHolder, Component)
};

class WidgetTest : public testing::Test {
protected:
    using Told = std::vector<std::string>;
    void SetUp() override {
        Engine::Loop::Reset();
        SayHolder::told.clear();
    }
    void TearDown() override {
        Engine::Input::Reset();
        Engine::Loop::Reset();
    }
    static Engine::SceneObject& Make(const std::string& inside) {
        return Engine::Instantiate(Engine::Template::Parse(
            "test", "test.xml", "<object name='Root'><Canvas/><SayHolder/>" + inside + "</object>"));
    }
    static Told Take() { return std::exchange(SayHolder::told, {}); }
};
