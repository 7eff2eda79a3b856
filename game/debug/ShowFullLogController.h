#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/ScrollView.h"
#include "game/frame/Console.h"
#include "game/ui/DialogController.h"

namespace Game {

// A line of the log, or the rule between two.
class ShowFullLogItemContext : public Context {
public:
    ShowFullLogItemContext() = default;
    explicit ShowFullLogItemContext(const ConsoleLog& line);
    ConsoleLogType LogType = ConsoleLogType::Log;
    std::string Text;  // begins with its level
    std::string Date;  // "[14:05:09]"
    bool IsSeparator = false;
    TYPE_OF(ShowFullLogItemContext, Context)
};

class ShowFullLogContext : public Context {
public:
    Collection<ShowFullLogItemContext> Items;
    Property<bool> IsEmpty;
    TYPE_OF(ShowFullLogContext, Context)
};

// The game's log as it was when the dialog opened, or when a channel was chosen.
class ShowFullLogController : public DialogController {
public:
    Ref<DropDown> channlesDropdown;
    Ref<ScrollView> scrollRect;  // may be none

    void Initialize();
    void OnLogChannelChanged();
    void OnCloseBtnClickHandler() { Close(true); }
    TYPE_OF(ShowFullLogController, DialogController)

private:
    void UpdateLogChannelsDropDown();
    void UpdateLogList();
    Ptr<ShowFullLogContext> context;
    static constexpr int AllChannels = -1;
    int logChannelIdx = AllChannels;  // or a ConsoleChannelType
};

}  // namespace Game
