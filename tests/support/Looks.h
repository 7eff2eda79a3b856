#pragma once

#include <string>

namespace Engine {
class SceneObject;
}

// Pictures of the screen for people, and what a test can judge of them.
namespace Looks {

// Into build/pictures. Does nothing unless the environment variable PICTURES is set: they would take a quarter of the
// tests' time.
void Save(const std::string& name);

// Every text fits. Every target is large enough for a finger, lies beside the others, has room where it stands, is
// heard when it is pressed, and does something.
void Check(Engine::SceneObject& object, const std::string& name);

}  // namespace Looks
