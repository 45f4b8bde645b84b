#pragma once

#include "engine/widgets/DrawCall.h"
#include "engine/widgets/Widget.h"

#include <optional>
#include <string>
#include <vector>

class Camera;
class SpriteRenderer;

// A widget that stands in for a particle system, a trail or a sprite on the same object: that one is then
// drawn in the widget's place among its neighbours, cut by their panel, in the widget's colours. They
// reach it through its material, before each picture.
//
//   "components": {"ParticleSystem": {...},
//                  "UIEngineRenderer": {"order": 3, "shader": "uiEngineRenderer"}}
//
// Shared materials are coloured but never cut: others may use them elsewhere. Particle systems share
// theirs unless told otherwise, or unless a WidgetDepthOffset stands beside them.
class UIEngineRenderer : public Widget {
public:
    int renderQueue = -1;               // as last taken
    bool b_setRenderQueueOnly = false;  // the material's colours stay as they are
    bool b_useSharedMaterial = false;
    bool b_useSharedMaterialForParticleSystem = true;
    std::vector<MaterialPtr> l_materials;           // written to
    std::vector<MaterialPtr> l_instancedMaterials;  // private copies

    // What the material's shader reads.
    static inline const std::string id_Clip = "_Clip", id_v2_ABAD = "_v2_ABAD",
                                    id_v2_A_f_ABAB_ADAD = "_v2_A_f_ABAB_ADAD", id_ClipTex = "_ClipTex",
                                    id_Blend = "_Blend", id_Gamma = "_Gamma", id_Tint = "_Tint",
                                    id_Panel = "_Panel";  // a colour over all, white at first

    MaterialPtr material();  // the first one, or none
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
    void OnFill(Geometry& /*geometry*/) override {}  // the renderer has its own place in the order
    virtual void onDrawCallRender();

private:
    void OnWillRenderObject();
    void onSetClipping(const DrawCall& drawCall, const DrawCall::Clipping& clipping);
    void onSetTextureClipping(const DrawCall& drawCall, const DrawCall::Clipping& clipping);
    std::optional<DrawCall> drawCall();  // none while it is off

    std::string s_shader;  // makes a material for a renderer that has none
    Ref<Drawable> mRenderer;
};

// Mixes a colour into the sprite on its object.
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

// Shows another picture in place of what its camera sees.
class BlitCamera : public Component {
public:
    Ref<Camera> cam;  // the own object's, unless told
    MaterialPtr mat;  // none: the picture as it is
    std::shared_ptr<RenderTexture> rt;
    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;
};
