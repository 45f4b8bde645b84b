#pragma once

#include "engine/widgets/DrawCall.h"
#include "engine/widgets/Widget.h"

#include <optional>
#include <string>
#include <vector>

class Camera;
class SpriteRenderer;

// A widget that represents a particle system, a trail or a sprite on the same object: that renderer is then drawn at
// the widget's depth, clipped by its panel and tinted with the widget's colours. These values are passed to its
// material before each frame.
//
//   "components": {"ParticleSystem": {...},
//                  "UIEngineRenderer": {"order": 3, "shader": "uiEngineRenderer"}}
//
// Shared materials are tinted but never clipped, because others may use them. Particle systems share their materials
// unless configured otherwise or unless the object has a WidgetDepthOffset.
class UIEngineRenderer : public Widget {
public:
    int renderQueue = -1;               // last known value
    bool b_setRenderQueueOnly = false;  // doesn't change the material's colours
    bool b_useSharedMaterial = false;
    bool b_useSharedMaterialForParticleSystem = true;
    std::vector<MaterialPtr> l_materials;           // the materials that are updated
    std::vector<MaterialPtr> l_instancedMaterials;  // private copies

    // Properties of the material's shader. The tint applies to everything and is white by default.
    static inline const std::string id_Clip = "_Clip", id_v2_ABAD = "_v2_ABAD",
                                    id_v2_A_f_ABAB_ADAD = "_v2_A_f_ABAB_ADAD", id_ClipTex = "_ClipTex",
                                    id_Blend = "_Blend", id_Gamma = "_Gamma", id_Tint = "_Tint", id_Panel = "_Panel";

    MaterialPtr material();  // the first one, or null
    std::string shader();
    Drawable* cachedRenderer();
    void InitMats();
    void DestroyMats();
    void debug();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& /*geometry*/) override {}  // the renderer draws itself
    virtual void onDrawCallRender();

private:
    void OnWillRenderObject();
    void onSetClipping(const DrawCall& drawCall, const DrawCall::Clipping& clipping);
    void onSetTextureClipping(const DrawCall& drawCall, const DrawCall::Clipping& clipping);
    std::optional<DrawCall> drawCall();  // nullopt: disabled

    std::string s_shader;  // creates a material with this shader if the renderer has none
    Ref<Drawable> mRenderer;
};

// Blends a colour into the sprite on its object.
class SpriteBlendRenderer : public Component {
public:
    Colour blendColor{1, 1, 1, 0};
    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void OnWillRenderObject();
    Ref<SpriteRenderer> spr;
};

// Shows a processed copy of what its camera sees.
class BlitCamera : public Component {
public:
    Ref<Camera> cam;  // default: the camera on this object
    MaterialPtr mat;  // none: unchanged
    std::shared_ptr<RenderTexture> rt;
    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;
};
