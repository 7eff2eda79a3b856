#include "game/debug/ShowFullLogController.h"

#include "engine/core/Format.h"

namespace Game {

FIELDS(ShowFullLogItemContext, LogType, Text, Date, IsSeparator)
FIELDS(ShowFullLogContext, Items, IsEmpty)
FIELDS(ShowFullLogController, channlesDropdown, scrollRect)
HANDLERS(ShowFullLogController, OnLogChannelChanged, OnCloseBtnClickHandler)

namespace {

const ConsoleLog Separator{{}, ConsoleLogType::Log, "-", ConsoleChannelType::Default};
constexpr const char* Colours[] = {"#eeeeee", "#5998ff", "#ffcb49", "#b50707"};  // by ConsoleLogType

}  // namespace

ShowFullLogItemContext::ShowFullLogItemContext(const ConsoleLog& line)
    : LogType(line.LogType),
      Text(Format("<color=orange><b>></b></color> <color={0}><b>[{1}]</b></color> {2}",
                  Colours[static_cast<size_t>(line.LogType)], EnumToText(line.LogType), line.Text)),
      Date(line.Text == Separator.Text ? "" : Format("[{0:HH:mm:ss}]", line.Date)),
      IsSeparator(line.Text == Separator.Text) {}

void ShowFullLogController::Initialize() {
    context = ContextOf<ShowFullLogContext>(Object());
    UpdateLogChannelsDropDown();
    UpdateLogList();
}

void ShowFullLogController::UpdateLogChannelsDropDown() {
    channlesDropdown->Clear();
    channlesDropdown->Add(New<ValueOption<int>>("All channels", AllChannels));
    for (auto& channel : EnumNames<ConsoleChannelType>::List())
        channlesDropdown->Add(New<ValueOption<int>>(std::string(channel.name), static_cast<int>(channel.value)));
    channlesDropdown->SelectQuietly(0);
}

void ShowFullLogController::OnLogChannelChanged() {
    logChannelIdx = channlesDropdown->Value<int>();
    UpdateLogList();
}

// The newest lines stand at the end, which is shown first.
void ShowFullLogController::UpdateLogList() {
    context->Items.Clear();
    for (const ConsoleLog& line : Console::GetFullConsoleLog()) {
        if (logChannelIdx != AllChannels && static_cast<int>(line.Channel) != logChannelIdx) continue;
        if (context->Items.Count() > 0) context->Items.Add(New<ShowFullLogItemContext>(Separator));
        context->Items.Add(New<ShowFullLogItemContext>(line));
    }
    context->IsEmpty = context->Items.Count() == 0;
    if (scrollRect) scrollRect->SetNormalizedPosition(Vector2(0));
}

}  // namespace Game
