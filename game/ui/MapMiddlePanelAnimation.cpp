#include "game/ui/MapMiddlePanelAnimation.h"

#include "engine/core/Time.h"
#include "game/frame/Ease.h"
#include "game/presentation/AudioController.h"

namespace Game {

ENUM_VALUES(TypeAnimation, DownUp, TopDown)
FIELDS(MapMiddlePanelAnimation, animationType, upperPanel, middlePanel, bottomPanel, timeTotal)

static void Play(const char* sound) {
    if (AudioController::IsInstantiated()) AudioController::Instance()->StartPlay(true, sound, false, 1);
}

void MapMiddlePanelAnimation::OnStart() {
    all = Object().Get<CanvasGroup>();
    upper = upperPanel->Get<CanvasGroup>();
    middle = middlePanel->Get<RectTransform>();
    if (auto* canvas = Canvas::Of(Object())) panelHeight = canvas->Size().y;
    bottomPanel->SetActive(false);
}

Task<> MapMiddlePanelAnimation::Appear() {
    Play("UI/4090");
    all->SetAlpha(1);
    upper->SetAlpha(0);
    float side = animationType == TypeAnimation::DownUp ? -0.5f : 0.5f;
    middle->SetAnchoredPosition({middle->AnchoredPosition().x, side * panelHeight});
    bottomPanel->SetActive(true);
    for (float time = 0; time <= timeTotal; time += Time::RealDelta()) {
        // From where the last frame left it: it gets faster and faster.
        float part = Ease::SineIn(Clamp01(time / timeTotal));
        middle->SetAnchoredPosition(middle->AnchoredPosition() * (1 - part));
        upper->SetAlpha(upper->alpha + (1 - upper->alpha) * part);
        co_await NextFrame();
    }
    middle->SetAnchoredPosition(Vector2(0));
    upper->SetAlpha(1);
}

Task<> MapMiddlePanelAnimation::Hide() {
    Play("UI/3955");
    const float before = all->alpha;
    for (float time = 0; time < timeTotal; time += Time::RealDelta()) {
        all->SetAlpha(before * (1 - time / timeTotal));
        co_await NextFrame();
    }
    Object().Destroy();
}

}  // namespace Game
