#include "game/ui/SimpleTweeners.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TweenAlpha);
REGISTER_COMPONENT(TweenRotation);
REGISTER_COMPONENT(TweenWidth);
REGISTER_COMPONENT(TweenHeight);
REGISTER_COMPONENT(TweenFillAmount);
REGISTER_COMPONENT(TweenFieldOfView);
REGISTER_COMPONENT(TweenOrthographicSize);
REGISTER_COMPONENT(TweenVolume);

template <class T>
void PropertyTweener<T>::Bind(Binder& binder) {
    UITweener::Bind(binder);
    FIELD(from);
    FIELD(to);
}
template class PropertyTweener<float>;
template class PropertyTweener<Vec3>;

TweenAlpha* TweenAlpha::Begin(SceneObject& object, float duration, float alpha) {
    auto* tweener = UITweener::Begin<TweenAlpha>(object, duration);
    if (!tweener) return nullptr;
    tweener->from = tweener->value();
    tweener->to = alpha;
    tweener->FinishIfInstant(duration);
    return tweener;
}

float TweenAlpha::value() const {
    if (const Panel* panel = Find(m_panel)) return panel->Alpha();
    const Drawable* drawable = Find(m_drawable);
    return drawable ? drawable->Alpha() : 1;
}
void TweenAlpha::SetValue(float alpha) {
    if (Panel* panel = Find(m_panel)) return panel->SetAlpha(alpha);
    if (Drawable* drawable = Find(m_drawable)) drawable->SetAlpha(alpha);
}

float TweenWidth::value() const {
    const Widget* widget = Find(m_widget);
    return widget ? static_cast<float>(widget->Width()) : 0;
}
void TweenWidth::SetValue(float width) {
    if (Widget* widget = Find(m_widget)) widget->SetWidth(Maths::RoundToInt(width));
}

float TweenHeight::value() const {
    const Widget* widget = Find(m_widget);
    return widget ? static_cast<float>(widget->Height()) : 0;
}
void TweenHeight::SetValue(float height) {
    if (Widget* widget = Find(m_widget)) widget->SetHeight(Maths::RoundToInt(height));
}

float TweenFillAmount::value() const {
    const PictureWidget* picture = Find(m_picture);
    return picture ? picture->FillAmount() : 0;
}
void TweenFillAmount::SetValue(float amount) {
    if (PictureWidget* picture = Find(m_picture)) picture->SetFillAmount(amount);
}

float TweenFieldOfView::value() const {
    const Camera* camera = Find(m_camera);
    return camera ? camera->f_fieldOfView : 0;
}
void TweenFieldOfView::SetValue(float degrees) {
    if (Camera* camera = Find(m_camera)) camera->f_fieldOfView = degrees;
}

float TweenOrthographicSize::value() const {
    const Camera* camera = Find(m_camera);
    return camera ? camera->f_halfHeight : 0;
}
void TweenOrthographicSize::SetValue(float halfHeight) {
    if (Camera* camera = Find(m_camera)) camera->f_halfHeight = halfHeight;
}

float TweenVolume::value() const {
    const SoundSource* source = Find(m_source);
    return source ? source->Volume() : 0;
}
void TweenVolume::SetValue(float volume) {
    if (SoundSource* source = Find(m_source)) source->SetVolume(volume);
}
