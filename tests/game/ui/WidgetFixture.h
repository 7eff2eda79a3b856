#pragma once

#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/Game.h"
#include "tests/support/Player.h"

// A canvas of 1280 x 720 pixels with some widgets on it.
class WidgetFixture : public testing::Test {
protected:
    void SetUp() override {
        Engine::Loop::Reset();
        Engine::Window::EnsureOpen();
        Engine::Window::Resize(1280, 720);
    }
    void TearDown() override {
        Engine::Input::Reset();
        Engine::Loop::Reset();
    }
    static Engine::SceneObject& Make(const std::string& inside, Engine::Ptr<Engine::Context> context = nullptr) {
        return Engine::Instantiate(
            Engine::Template::Parse("test", "test.xml", "<object name='Root'><Canvas/>" + inside + "</object>"),
            nullptr, context);
    }
};
