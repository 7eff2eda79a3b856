#include "engine/scene/Loop.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/core/Guard.h"
#include "engine/core/Task.h"
#include "engine/core/Time.h"
#include "engine/core/Workers.h"
#include "engine/scene/Calls.h"
#include "engine/scene/Scene.h"

namespace Engine {

namespace {

constexpr int MostSteps = 10;  // of one frame; a slower frame makes the game slower, not longer

struct StepAction {
    std::string name;
    std::function<void()> call;
};
constinit std::vector<StepAction> actions[7];  // others add theirs before main
std::vector<Loop::Timing> timings;
std::vector<Component*> frame, lateFrame, fixedStep, pause, quit;  // in order of creation
std::vector<Hold<Component>> unstarted;
std::vector<Ref<Living>> condemned;
std::vector<Living*> buried;
bool quitting = false;

template <class F>
void Timed(const char* name, F&& work) {
    auto begin = std::chrono::steady_clock::now();
    work();
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    for (auto& timing : timings)
        if (timing.name == name) return void(timing.seconds += seconds);
    timings.push_back({name, seconds});
}

void Run(Step step) {
    for (auto& action : actions[static_cast<int>(step)]) Timed(action.name.c_str(), [&] { Guard(action.call); });
}

}  // namespace

void Loop::Call(std::vector<Component*>& list, void (Component::*callback)()) {
    for (size_t i = 0; i < list.size(); ++i)  // a callback may add to the list
        if (Component* component = list[i]; component->running && component->started)
            Guard([&] { (component->*callback)(); });
}

void Loop::On(Step step, std::string name, std::function<void()> action) {
    actions[static_cast<int>(step)].push_back({std::move(name), std::move(action)});
}

const std::vector<Loop::Timing>& Loop::Timings() { return timings; }

void Loop::Advance(float seconds, int frames) {
    for (int i = 0; i < frames; ++i) Advance(seconds);
}

void Loop::Advance(float seconds) {
    auto& time = Time::state;
    for (auto& timing : timings) timing.seconds = 0;
    ++time.frames;
    time.realDelta = seconds;
    time.real += seconds;

    Run(Step::Input);
    float delta = std::min(seconds * time.scale, MostSteps * time.fixedStep);  // none once the input has paused it
    time.toStep += delta;
    FixedSteps();
    time.delta = delta;
    time.game += delta;
    StartNew();
    Timed("frame callbacks", [&] { Call(frame, &Component::OnFrame); });
    Timed("timed calls", TimedCalls::Run);
    Timed("frame tasks", [] { Tasks::Pass(Tasks::Point::Frame); });
    Run(Step::Animators);
    StartNew();
    Timed("late callbacks", [&] { Call(lateFrame, &Component::OnLateFrame); });
    Run(Step::Layout);
    Run(Step::Cameras);
    Run(Step::Canvases);
    Run(Step::EndOfFrame);
    Timed("end of frame", [] {
        Tasks::Pass(Tasks::Point::EndOfFrame);
        DestroyCondemned();
        Tasks::RunHandedOver();
        FreeBuried();
    });
}

void Loop::Draw() {
    Run(Step::Cameras);
    Run(Step::Canvases);
}

void Loop::FixedSteps() {
    auto& time = Time::state;
    // A hair of tolerance, so that 0.1 s are five steps of 0.02 s whatever the rounding.
    while (time.toStep >= time.fixedStep - 1e-6) {
        time.toStep -= time.fixedStep;
        time.delta = time.fixedStep;
        StartNew();
        Timed("fixed callbacks", [] { Call(fixedStep, &Component::OnFixedStep); });
        Run(Step::Contacts);
        Timed("frame tasks", [] { Tasks::Pass(Tasks::Point::FixedStep); });
    }
}

void Loop::Enrol(Component& component) {
    uint32_t callbacks = component.GetRecord().callbacks;
    if (callbacks & Component::Frame) frame.push_back(&component);
    if (callbacks & Component::LateFrame) lateFrame.push_back(&component);
    if (callbacks & Component::FixedStep) fixedStep.push_back(&component);
    if (callbacks & Component::Pause) pause.push_back(&component);
    if (callbacks & Component::Quit) quit.push_back(&component);
    unstarted.push_back(component);
}

void Loop::StartNew() {
    // Thousands wait on objects that are switched off.
    if (std::ranges::none_of(unstarted, [](auto& component) { return component->running; })) return;
    auto list = std::move(unstarted);
    unstarted.clear();
    std::vector<Hold<Component>> later;
    for (auto& component : list) {
        if (!component.IsAlive()) continue;
        if (!component->running) {
            later.push_back(component);
            continue;
        }
        component->started = true;
        Guard([&] { component->OnStart(); });
    }
    unstarted.insert(unstarted.begin(), later.begin(), later.end());
}

void Loop::Pause(bool paused) {
    for (size_t i = 0; i < pause.size(); ++i)
        if (pause[i]->running) Guard([&] { pause[i]->OnPause(paused); });
}

void Loop::Quit() {
    if (quitting) return;
    quitting = true;
    for (size_t i = 0; i < quit.size(); ++i)
        if (quit[i]->running) Guard([&] { quit[i]->OnQuit(); });
}

bool Loop::Quitting() { return quitting; }

void Loop::Condemn(SceneObject& object) { condemned.push_back(static_cast<Living&>(object)); }
void Loop::Condemn(Component& component) { condemned.push_back(static_cast<Living&>(component)); }

void Loop::DestroyCondemned() {
    for (size_t i = 0; i < condemned.size(); ++i) {
        Living* body = condemned[i].Get();
        if (auto* object = dynamic_cast<SceneObject*>(body))
            object->DestroyNow();
        else if (auto* component = dynamic_cast<Component*>(body)) {
            component->enabled = false;
            component->Refresh();
            component->End();
            component->StopAllTasks();
            std::erase(component->object->components, component);
            Bury(*component);
        }
    }
    condemned.clear();
}

void Loop::Bury(Living& body) {
    if (!body.IsAlive()) return;  // its own last callback destroyed it again
    body.Line()->alive = false;
    buried.push_back(&body);
}

void Loop::FreeBuried() {
    while (!buried.empty()) {  // what goes with one body may bury others
        for (auto* list : {&frame, &lateFrame, &fixedStep, &pause, &quit})
            std::erase_if(*list, [](Component* component) { return !component->IsAlive(); });
        std::erase_if(unstarted, [](auto& component) { return !component.IsAlive(); });
        for (Living* body : std::exchange(buried, {})) body->Line()->Release();
    }
}

void Loop::Reset() {
    while (Scenes::Count() > 0) Scenes::Unload(*Scenes::All().back());
    DestroyCondemned();
    Tasks::FinishThreads();
    Tasks::RunHandedOver();
    Tasks::StopWaiting();  // also those without an owner
    TimedCalls::Clear();
    FreeBuried();
    Time::state = {.frames = Time::FrameCount()};  // some remember in which frame they did something
    quitting = false;
}

}  // namespace Engine
