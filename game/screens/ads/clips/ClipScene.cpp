/*
 * Forwards the start of a press to m_onPress, going from screen to world to local coordinates;
 * releases are dropped.
 */
#include "game/screens/ads/clips/ClipScene.h"

#include "engine/draw/Camera.h"
#include "engine/widgets/UiCamera.h"

REGISTER_COMPONENT(ClipScene);

void ClipScene::OnPress(bool down) {
    const UiTouch* touch = UiCamera::CurrentTouch();
    if (!down || !touch || !m_onPress) return;
    m_onPress(Object().PointToLocal(UiCamera::Current()->GetCamera()->ScreenToWorld(touch->v2_position)));
}
