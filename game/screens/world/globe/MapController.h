#pragma once

#include "engine/widgets/Pictures.h"
#include "game/ui/LayoutAdapters.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenScale.h"

#include <map>
#include <string>
#include <vector>

// One country's map: its picture and what lives on it.
struct mapProfile {
    std::string id;
    TexturePtr t;              // read when the camera comes near, let go when it has left
    Ref<SceneObject> content;  // clouds' shadows, boats, buoys
    float in_delay = 0, in_duration = 0, out_delay = 0, out_duration = 0;

    void Bind(Binder& binder);
};

// The flat map that fades in over the planet's picture when the camera has come near a country. It shows
// the planet from where the camera stands then, so it must have the very place of that picture.
class MapController : public Component {
public:
    static MapController* GetInstance() { return _Instance; }

    Ref<ReverseScale> reverseScaleMapContent;
    std::vector<mapProfile> l_mapProfile;
    Ref<TweenScale> ts_map;
    Ref<TweenAlpha> ta_map;
    Ref<TextureWidget> uit_map;
    std::string testMap = "HK";

    void mapTransition(const std::string& id);
    void mapTransitionOut();
    void mapTransitionOutWithOutDur();

    void reset();
    void resetMap() { reset(); }
    void reInit();
    void testAnimation();

    void OnCreate() override;
    void OnFirstFrame() override { reset(); }
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void init();
    mapProfile* Find(const std::string& id) const;
    void Leave(bool atOnce);
    void Play(float delay, float duration, bool forward);
    void LetGo();

    static inline MapController* _Instance = nullptr;
    std::map<std::string, mapProfile*> _d_mapProfile;
    std::string _currentMap;
};
