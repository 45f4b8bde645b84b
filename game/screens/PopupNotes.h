#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIView.h"

#include <vector>

class Label;

// Shows how much of the purchased items the player received. Fill it, then open its view.
class PopupNote : public GenericMenuViewComponent {
public:
    Ref<Label> lbl_num;
    std::vector<Ref<Label>> l_others;  // further kinds of items with the same amount
    Ref<GenericMenuViewBtn> btn_confirm;

    void Init(int num);
    void Close();

    void OnCreate() override;
    void OnEnter() override { Close(); }
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

protected:
    explicit PopupNote(UIView view) : m_view(view) {}

private:
    UIView m_view;
};

class PopupItemBuySus : public PopupNote {  // tools
public:
    PopupItemBuySus() : PopupNote(UIView::Kesh_Popup_ItemBuySus) {}
};

class PopupContinueBuySus : public PopupNote {  // continues
public:
    PopupContinueBuySus() : PopupNote(UIView::Kesh_Popup_ContinueBuySus) {}
};
