#include "game/ui/MessageDialogController.h"

namespace Game {

FIELDS(MessageDialogContext, Text)
FIELDS(MessageDialogController)
FIELDS(FriendDeleteDialogController)
HANDLERS(FriendDeleteDialogController, OnClickButton)

void MessageDialogController::Initialize(const std::string& data) {
    context = ContextOf<MessageDialogContext>(Object());
    context->Text = data;
}

void FriendDeleteDialogController::OnClickButton(bool isDelete) {
    isDeleteFriend = isDelete;
    Close(true);
}

}  // namespace Game
