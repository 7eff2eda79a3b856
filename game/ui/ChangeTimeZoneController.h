#pragma once

#include "engine/core/DateTime.h"
#include "engine/scene/Context.h"
#include "engine/ui/DropDown.h"
#include "game/ui/DialogController.h"

namespace Game {

class ChangeTimeZoneContext : public Context {
public:
    Property<std::string> Description;
    TYPE_OF(ChangeTimeZoneContext, Context)
};

// Days begin by the player's time zone, so it can change only now and then.
class ChangeTimeZoneController : public DialogController {
public:
    Ref<DropDown> dropdown;  // of whole hours

    static bool IsOffered();                        // the last change is long enough ago
    static std::string ToText(TimeSpan utcOffset);  // "UTC+3", "UTC-2:30"
    void OnApplyBtnHandler();

    void OnCreated() override;
    TYPE_OF(ChangeTimeZoneController, DialogController)
};

// Tells when it was changed.
class ChangeTimeZoneAlertController : public DialogController {
public:
    Ref<Label> message;
    void OnCreated() override;
    TYPE_OF(ChangeTimeZoneAlertController, DialogController)
};

}  // namespace Game
