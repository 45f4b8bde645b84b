#pragma once

#include "engine/scene/Component.h"

#include <string>

struct InAppPurchaseInfo;

// Moves its object to a named position of the BannerViewController, which depends on whether a banner is shown. Don't
// put it on a widget that has an anchor, because the anchor would move the widget back; put it on a parent instead.
class BannerUpdate : public Component {
public:
    static inline Event<> OnSpecialCase{"BannerUpdate.OnSpecialCase"};  // the title or the game has moved

    std::string id;
    bool runOnce = false;              // updates only after changes, not every frame
    bool ignoreIphoneXBorder = false;  // also uses the position for tall screens with a border

    void updateSetting();

    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void UIAdaption(const SceneObject* target);
    void HandleSpecialCase(const std::string& m_Id) const;
    void _onPurchaseSuccess(const InAppPurchaseInfo& pack);
};
