#pragma once

#include "engine/scene/SceneObject.h"
#include "game/model/ads/adapters/AdSdk.h"

class ClipThread;

// The network's banner, at the top edge above all screens.
class ClipBanner : public AdSdk::BannerView {
public:
    explicit ClipBanner(ClipThread& thread) : m_thread(thread) {}
    ~ClipBanner() override;

    void Load(const AdSdk::AdRequest& request) override;
    void Show() override;
    void Hide() override;
    float HeightInPixels() const override;

private:
    ClipThread& m_thread;
    Ref<SceneObject> m_strip;
};
