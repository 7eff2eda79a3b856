#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Engine {

class Component;
class Living;
class SceneObject;

// The frame: a short list of named steps in a fixed order, each one timed. Drive it by hand with Advance; no window
// is needed.
enum class Step {
    Input,      // devices, application pause and quit
    Contacts,   // after the fixed callbacks of each fixed step
    Animators,  // after frame callbacks, timed calls and frame tasks
    Layout,     // after the late callbacks
    Cameras,
    Canvases,    // the picture is complete after this
    EndOfFrame,  // before the tasks that wait for the end of the frame
};

class Loop {
public:
    // One frame that took so many real seconds.
    static void Advance(float seconds);
    static void Advance(float seconds, int frames);
    static void Draw();  // the present moment, outside of a frame

    // What other layers do in a step, in the order of adding.
    static void On(Step step, std::string name, std::function<void()> action);

    static void StartNew();          // starts what is new at once: a scene is only loaded when it is started
    static void Pause(bool paused);  // tells the components
    static void Quit();              // tells the components; Quitting() is true from then on
    static bool Quitting();

    struct Timing {
        std::string name;
        double seconds = 0;  // in the last frame
    };
    static const std::vector<Timing>& Timings();

    // Ends all scenes, tasks and threads: the end of the process, or of a test.
    static void Reset();

private:
    friend class Component;
    friend class SceneObject;
    friend void Destroy(Component& component);
    static void Enrol(Component& component);

    static void Call(std::vector<Component*>& list, void (Component::*callback)());
    static void FixedSteps();
    static void Bury(Living& body);  // the memory goes at the end of the frame
    static void Condemn(SceneObject& object);
    static void Condemn(Component& component);
    static void DestroyCondemned();
    static void FreeBuried();
};

}  // namespace Engine
