#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Grid.h"

#include <map>
#include <string>
#include <vector>

class TextureWidget;

// Pages with flying and sparkling effects. Each is a template that any gallery can contain.

// Plays every flying reward and burst, by button or name, from one marker to the other.
class FlightsPage : public Component {
public:
    bool b_playsMany = false;  // eighteen at the same time

    void Play(std::string name);  // the name of a model, such as "Heart"
    bool Has(const std::string& name) const;
    void SetMany(bool many) { b_playsMany = many; }

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void PlayOne(SceneObject& model, Vec3 from, Vec3 to);
    SceneObject& TakeCopy(SceneObject& model);

    Ref<SceneObject> trans_from, trans_to, m_models, m_buttonTemplate;
    Ref<Grid> m_buttons;
    std::map<std::string, std::vector<Ref<SceneObject>>> d_copies;
};

// A camera that shows another camera's picture without colours.
class BlitCameraDemo : public Component {
public:
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> m_source, m_output;  // cameras
    Ref<TextureWidget> m_before, m_after;
};
