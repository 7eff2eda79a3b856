#include "game/ui/FindResourceButtonContext.h"

namespace Game {

FIELDS(FindResourceButtonContext, IsShowImage1, IsShowImage2, IsShowImageCOG, IsShowImageCar, Image1, Image2, ImageCOG,
       ImageCar, SpriteColor, Title)
HANDLERS(FindResourceButtonContext, OnClick)

void FindResourceButtonContext::OnClick() {
    if (Clicked) Clicked(*this);
}

}  // namespace Game
