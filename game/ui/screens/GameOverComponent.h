#pragma once

#include "game/ui/framework/GenericMenuViewBtn.h"
#include "game/ui/framework/GenericMenuViewComponent.h"
#include "game/ui/framework/KeyboardMatrix.h"

// The last look at the board: to be shared, or left for the result.
class GameOverComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_return, btn_shareScreenshot;

    void OnBeginShow() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    static void ShowResult();
    static void Return();  // the same, and what a trial that ends here has to say

    KeyboardMenu m_keys{0};
};
