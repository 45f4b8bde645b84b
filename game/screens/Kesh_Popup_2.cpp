#include "game/screens/Kesh_Popup_2.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/widgets/Label.h"
#include "game/model/shell/Callback.h"
#include "game/model/shell/DebugLog.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(Kesh_Popup_2);

void Kesh_Popup_2::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(lbl_title);
    FIELD(lbl_desc);
    FIELD(lbl_ok);
    FIELD(btn_ok);
    FIELD(btn_close);
}

void Kesh_Popup_2::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
    if (btn_ok)
        btn_ok->SetCallback([this] { Btn_OK(); });
    else
        Log::Error("btn_ok is null");
    if (btn_close)
        btn_close->SetCallback([this] { Btn_Close(); });
    else
        Log::Error("btn_close is null");
}

void Kesh_Popup_2::Init(const std::string& _title, const std::string& _desc, const std::string& _ok, Action _a_ok_,
                        Action _a_close_, bool showClose) {
    lbl_title->SetText(_title);
    lbl_desc->SetText(_desc);
    lbl_ok->SetText(_ok);
    _a_ok = std::move(_a_ok_);
    _a_close = std::move(_a_close_);
    if (btn_close) btn_close->Object().SetActive(showClose);
    DebugLog::Log("popup: {}, {}, {}", _desc, _ok, showClose);
}

void Kesh_Popup_2::Btn_OK() { CloseAnd(_a_ok); }

void Kesh_Popup_2::Btn_Close() { CloseAnd(_a_close); }

// A copy: the action may fill this popup again.
void Kesh_Popup_2::CloseAnd(const Action& action) {
    const Action next = action;
    UIController::Instance->RemoveViewOnTop();
    Tarvik::Utils::Callback(next);
}
