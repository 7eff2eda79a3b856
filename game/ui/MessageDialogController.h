#pragma once

#include "engine/scene/Context.h"
#include "game/ui/DialogController.h"

namespace Game {

class MessageDialogContext : public Context {
public:
    Property<std::string> Text;
    TYPE_OF(MessageDialogContext, Context)
};

// One message and a button.
class MessageDialogController : public DialogController {
public:
    void Initialize(const std::string& data);
    TYPE_OF(MessageDialogController, DialogController)

private:
    Ptr<MessageDialogContext> context;
};

// Asks whether a friend is to be removed.
class FriendDeleteDialogController : public DialogController {
public:
    bool isDeleteFriend = false;
    void OnClickButton(bool isDelete);
    TYPE_OF(FriendDeleteDialogController, DialogController)
};

}  // namespace Game
