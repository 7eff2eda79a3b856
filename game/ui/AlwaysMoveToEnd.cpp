#include "game/ui/AlwaysMoveToEnd.h"

namespace Game {

FIELDS(AlwaysMoveToEnd)

void AlwaysMoveToEnd::OnFrame() {
    SceneObject* parent = Object().Parent();
    if (parent && &parent->Child(parent->ChildCount() - 1) != &Object()) Object().MoveToLast();
}

}  // namespace Game
