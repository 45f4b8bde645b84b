#pragma once

#include "engine/widgets/Pictures.h"
#include "game/ui/SimpleTweeners.h"

#include <map>
#include <string>
#include <vector>

// The map of one country: its texture and the objects on it.
struct mapProfile {
    std::string id;
    TexturePtr t;              // loaded when the camera approaches, released when it leaves
    TexturePtr t_beside;       // the land at its left and at its right, for wide windows
    Ref<SceneObject> content;  // cloud shadows, boats, buoys
    float in_delay = 0, in_duration = 0, out_delay = 0, out_duration = 0;

    void Bind(Binder& binder);
};

// The flat map that fades in over the globe while the camera approaches a country. It shows the same view as the camera
// and scales with the field of view, so nothing shifts during the transition.
class MapController : public Component {
public:
    static MapController* GetInstance() { return _Instance; }

    std::vector<mapProfile> l_mapProfile;
    Ref<TweenAlpha> ta_map;
    Ref<TextureWidget> uit_map, uit_left, uit_right;
    std::string testMap = "HK";

    void mapTransition(const std::string& id);
    void mapTransitionOut();
    void mapTransitionOutWithOutDur();

    void SetScale(float scale) { m_scale = scale; }  // relative to the image of the globe

    void reset();
    void resetMap() { reset(); }
    void reInit();
    void testAnimation();

    void OnCreate() override;
    void OnFirstFrame() override { reset(); }
    void OnLateFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void init();
    mapProfile* Find(const std::string& id) const;
    void Leave(bool atOnce);
    void Play(float delay, float duration, bool forward);
    void ReleaseUnusedMaps();
    void ReadLandBeside();
    void ShowPictures();
    void FadeEdges();

    static inline MapController* _Instance = nullptr;
    std::map<std::string, mapProfile*> _d_mapProfile;
    std::string _currentMap;
    float m_scale = 1;
    MaterialPtr m_edgeMaterial;
};
