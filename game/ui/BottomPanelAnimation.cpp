#include "game/ui/BottomPanelAnimation.h"

#include "game/frame/CoroutineUtils.h"
#include "game/frame/Ease.h"
#include "game/ui/SplashScreenController.h"

namespace Game {

FIELDS(BottomPanelAnimation, singleItemDuration, delayTime)

void BottomPanelAnimation::Item::Show(float part) const {
    if (rect) rect->SetAnchoredPosition(rest - Vector2(0, rect->Height() * (1 - part)));
}

void BottomPanelAnimation::OnCreated() {
    for (SceneObject* child : Object().Children())
        if (auto* rect = child->Find<RectTransform>()) children.push_back({rect, rect->AnchoredPosition()});
}

void BottomPanelAnimation::OnEnabled() {
    for (const Item& child : children) child.Show(0);
    StartTask(Animation());
}

void BottomPanelAnimation::OnDisabled() {
    StopAllTasks();
    for (const Item& child : children) child.Show(1);
}

Task<> BottomPanelAnimation::Animation() {
    while (SplashScreenController::IsInstantiated() && SplashScreenController::Instance()->IsActive())
        co_await NextFrame();
    for (int i = 0; i < children.Count(); ++i) StartTask(Slide(children[i], static_cast<float>(i) * delayTime));
}

Task<> BottomPanelAnimation::Slide(Item item, float delay) {
    if (delay > 0) co_await Seconds(delay);
    auto show = [item](float part) { item.Show(part < 1 ? Ease::SineIn(part) : 1); };
    co_await CoroutineUtils::DoWithUpdate(singleItemDuration, show);
}

}  // namespace Game
