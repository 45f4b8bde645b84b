#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <functional>
#include <string>

class Label;

// A message with a title, one button and an optional close button. Open the view Kesh_Popup_2, then fill it.
class Kesh_Popup_2 : public GenericMenuViewComponent {
public:
    static inline Ref<Kesh_Popup_2> Instance;

    using Action = std::function<void()>;

    Ref<Label> lbl_title, lbl_desc, lbl_ok;
    Ref<GenericMenuViewBtn> btn_ok, btn_close;

    void Init(const std::string& _title, const std::string& _desc, const std::string& _ok, Action _a_ok,
              Action _a_close, bool showClose);
    void Btn_OK();
    void Btn_Close();

    void OnCreate() override;
    void OnBack() override { Btn_Close(); }  // works without the close button too
    void OnEnter() override { Btn_OK(); }
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

private:
    static void CloseAnd(const Action& action);

    Action _a_ok, _a_close;
};
