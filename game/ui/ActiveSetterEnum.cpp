#include "game/ui/ActiveSetterEnum.h"

namespace Game {

FIELDS(EnumActiveSetterItem, enumValue, target, inverted)
FIELDS(ActiveSetterEnum, (value, Set<&ActiveSetterEnum::SetValue>()), Targets)

void ActiveSetterEnum::SetValue(const std::string& name) {
    value = name;
    for (auto& item : Targets)
        if (item.target) item.target->SetActive((item.enumValue == name) != item.inverted);
}

}  // namespace Game
