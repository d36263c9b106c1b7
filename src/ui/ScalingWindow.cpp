/*
 * Grows a window from nothing to full size and shrinks it back, with one tween at a time held in
 * scaling. A request that changes the state goes through Run, which queues its callback in
 * finished; the end of the tween hides what is no longer open and then raises the queue. isOpen is
 * the state aimed for, so it is set before Run.
 */
#include "ui/ScalingWindow.h"

#include "engine/SceneObject.h"

void ScalingWindow::Open(engine::SceneObject* window, engine::Action callback, float delay, engine::Action onStart) {
    if (isOpen && object == window) return scaling.IsPlaying() ? finished.Add(std::move(callback)) : callback();
    engine::Complete(scaling);  // a close on its way would hide what opens now
    if (isOpen && object) object->SetActive(false);
    isOpen = true;
    object = window;
    window->SetActive(true);
    window->SetLocalScale({0, 0, 0});
    Run(engine::Scale(window, {1, 1, 1}, duration).Delay(delay).OnStart(std::move(onStart)), std::move(callback));
}

void ScalingWindow::OpenOver(engine::SceneObject* cover, engine::SceneObject* window, engine::Action closeButton,
                             engine::Action callback, float delay, engine::Action onStart) {
    // Open comes first: it may complete a close, which must still find the old cover to hide.
    Open(window, std::move(callback), delay, std::move(onStart));
    this->cover = cover;
    cover->SetActive(true);
    open = OpenWindow(cover, std::move(closeButton));
}

void ScalingWindow::Close(engine::Action callback) {
    if (!object || (!isOpen && !scaling.IsPlaying())) return callback();
    if (!isOpen) return finished.Add(std::move(callback));
    // Ends an unfinished opening while isOpen is still true, so that its end hides nothing.
    engine::Complete(scaling);
    isOpen = false;
    Run(engine::Scale(object, {0, 0, 0}, duration), std::move(callback));
    open.Leave(scaling);
}

void ScalingWindow::Run(engine::Tween tween, engine::Action callback) {
    finished.Add(std::move(callback));
    scaling = engine::Play(tween.OnComplete(engine::Bind(this, [this] {
        for (const auto& part : {object, cover})
            if (!isOpen && part) part->SetActive(false);
        // The queue is emptied before it is raised, so a callback that opens or closes again adds
        // to a new one.
        std::exchange(finished, {}).Raise();
    })));
}
