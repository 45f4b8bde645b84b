#pragma once

#include "engine/scene/Component.h"

#include <string>

struct InAppPurchaseInfo;

// Puts its object where the BannerViewController has the place of this name: with a banner, or without one.
// Widgets with anchors of their own would be pulled back; they hang on an object that carries this.
class BannerUpdate : public Component {
public:
    static inline Event<> OnSpecialCase{"BannerUpdate.OnSpecialCase"};  // the title or a game has moved

    std::string id;
    bool runOnce = false;              // only when something changed, not each frame
    bool ignoreIphoneXBorder = false;  // uses the border of a tall screen too

    void updateSetting();

    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void UIAdaption(const SceneObject* target);
    void HandleSpecialCase(const std::string& m_Id) const;
    void _onPurchaseSuccess(const InAppPurchaseInfo& pack);
};
