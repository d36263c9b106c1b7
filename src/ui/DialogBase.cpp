/*
 * Opens and closes a dialog by scaling scaleRoot between 0 and 1. A close is done only when the
 * shrinking ends: then the object is hidden, isOpen falls and the callback runs. Init falls back
 * on the dialog's own object where scaleRoot is not set, so it belongs before Open.
 */
#include "ui/DialogBase.h"

#include "ui/HomeUIDialog.h"

REGISTER_COMPONENT(DialogBase)

void DialogBase::Init() {
    if (!scaleRoot) scaleRoot = Object();
}

void DialogBase::Open() {
    engine::Complete(scaling);  // the end of a close on its way would hide it again
    Object()->SetActive(true);
    scaleRoot->SetLocalScale({0, 0, 0});
    scaling = engine::Play(engine::Scale(scaleRoot, {1, 1, 1}, HomeUIDialog::Duration));
    isOpen = true;
}

void DialogBase::Close() {
    // isOpen holds until the shrinking ends, so a second Close in that time passes and starts the
    // shrinking anew.
    if (!isOpen) return;
    engine::Stop(scaling);
    scaling =
        engine::Play(engine::Scale(scaleRoot, {0, 0, 0}, HomeUIDialog::Duration).OnComplete(engine::Bind(this, [this] {
            Hide();  // who is told may open it anew
            OnCloseComplete();
        })));
}

void DialogBase::OnCloseComplete() { onCloseCompleteCallback(); }

void DialogBase::Hide() {
    isOpen = false;
    Object()->SetActive(false);
}

void DialogBase::SetTitle(const std::string& title) { titleText->SetText(title); }

void DialogBase::ResizeBase() {
    if (const engine::Vec2 size = contentRect->Object()->Size(); baseRect->Object()->Size() != size)
        baseRect->Object()->SetSize(size);
}
