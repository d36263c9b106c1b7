#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"

class InputFieldWindow;
class InputNumberWindow;
class MessageDialog;
class ShopDialog;
class SkillDetailDialog;
class SpriteScriptableObject;
class TableContainer;
enum class BoxCategory : int;

namespace engine {
class Material;
class Sprite;
}  // namespace engine

enum class DialogKey : int { None, ChatTerm };

/// The client's one service for confirmations, notices, errors and small input windows. An "after close" action runs
/// once the dialog is gone, so that it can open the next one. A dialog that covers one without an answer gives way to
/// it again when it closes: whoever asks is answered. It comes up over whatever is open, wherever its object hangs.
class HomeUIDialog : public Tavro::CustomBehaviour {
    struct Window;

public:
    static constexpr float Duration = 0.2f;
    using TextAction = engine::Callback<void(const std::string&)>;

    /// The overlay's own, which outlasts the scenes: it stays until it was answered.
    void SystemInit();
    void Init();
    ::MessageDialog* MessageDialog() const { return messageDialog; }
    InputNumberWindow* InputNumber() const { return inputNumber; }
    ShopDialog* ShopMessage() const { return shopDialog; }
    bool IsOpen() const;
    void OnBackKey();

    void OpenMessageNoneDialog(const std::string& title, const std::string& word, float delay = 0,
                               bool isSysteFont = false);
    void OpenMessageSingleDialog(const std::string& title, const std::string& word, const std::string& buttonText,
                                 engine::Action buttonAction, float delay = 0, bool isAlert = false,
                                 bool isSysteFont = false);
    void OpenMessageSingleDialogAfterCloseMessage(const std::string& title, const std::string& word,
                                                  const std::string& buttonText, engine::Action buttonAction,
                                                  float delay = 0, bool isAlert = false, bool isSysteFont = false);
    void OpenMessageSingleDialog(const std::string& title, const std::string& word, const std::string& buttonText,
                                 float delay, DialogKey key, bool isAlert = false, bool isSysteFont = false);
    void OpenMessageDoubleDialog(const std::string& title, const std::string& word, const std::string& rightText,
                                 engine::Action rightAction, const std::string& leftText, engine::Action leftAction,
                                 float delay = 0, DialogKey key = DialogKey::None, bool isAleart = false,
                                 bool isSysteFont = false);
    void OpenMessageDoubleDialogAfterCloseMessage(
        const std::string& title, const std::string& word, const std::string& rightText, engine::Action rightAction,
        const std::string& leftText, engine::Action leftAction, float delay = 0, bool isAleart = false,
        bool isSysteFont = false);
    void OpenMessageTripleDialog(const std::string& title, const std::string& word, const std::string& rightText,
                                 engine::Action rightAction, const std::string& leftText, engine::Action leftAction,
                                 const std::string& bottomText, engine::Action bottomAction, float delay = 0,
                                 bool isSysteFont = false);
    void OpenMessageTripleDialogAfterCloseMessage(
        const std::string& title, const std::string& word, const std::string& rightText, engine::Action rightAction,
        const std::string& leftText, engine::Action leftAction, const std::string& bottomText,
        engine::Action bottomAction, float delay = 0, bool isSysteFont = false);
    void OpenBoxExcessDialog(BoxCategory category, std::uint32_t excess, engine::Action rightAction,
                             engine::Action leftAction);
    void OpenInputNumber(const std::string& title, const std::string& topWord, const std::string& bottomWord,
                         const std::string& text, float delay = 0);
    void OpenInputMessage(const std::string& title, const std::string& bottomWord, const std::string& text,
                          const std::string& emptyMsg, int limit, float delay = 0);
    void OpenInputReport(const std::string& title, const std::string& topWord, const std::string& bottomWord,
                         const std::string& text, int limit, float delay = 0);
    /// A skill in detail; the callback runs when it has closed.
    void OpenSkillDetailDialog(const TableContainer& container,
                               const std::shared_ptr<SpriteScriptableObject>& skillIconSprite, std::uint32_t sId,
                               std::uint32_t sLv, engine::Action closeCallback, float delay);
    void OpenShopSingleDialog(const std::string& title, const std::string& word, const std::string& btTitle,
                              const std::string& btLeft, const std::string& btRight,
                              std::shared_ptr<engine::Sprite> sprite, std::shared_ptr<engine::Material> material,
                              float delay = 0);
    void OpenShopDoubleDialog(
        const std::string& title, const std::string& word, const std::string& btTitle, const std::string& btLeft,
        const std::string& btRight, std::shared_ptr<engine::Sprite> btSprite, const std::string& tpTitle,
        const std::string& tpLeft, const std::string& tpRight, std::shared_ptr<engine::Sprite> tpSprite,
        std::shared_ptr<engine::Material> material, float delay = 0);
    void OpenShopDoubleDialog(
        const std::string& title, const std::string& word, const std::string& btTitle, const std::string& btLeft,
        const std::string& btRight, std::shared_ptr<engine::Sprite> btSprite, const std::string& tpTitle,
        const std::string& tpLeft, const std::string& tpRight, std::shared_ptr<engine::Sprite> tpSprite,
        std::shared_ptr<engine::Material> material, const std::string& warning, float delay);

    void SetInputNumberCallbak(TextAction callback, engine::Action canselCallback);
    void SetInputMessageCallbak(TextAction callback, engine::Action canselCallback);
    void SetInputReportCallback(const std::string& okText, TextAction callback, const std::string& cancelText,
                                engine::Action canselCallback);
    void SetShopDialogCallback(const std::string& okText, engine::Action okCallback, const std::string& cancelText,
                               engine::Action canselCallback);

    /// Kept by who asks: when it goes or is replaced, the question goes unanswered, shown or covered.
    class Question {
    public:
        Question() = default;
        Question(HomeUIDialog* dialog, std::weak_ptr<Window> window) : dialog(dialog), window(std::move(window)) {}
        Question(Question&& other) noexcept : dialog(other.dialog), window(std::exchange(other.window, {})) {}
        Question& operator=(Question other) noexcept {
            return std::swap(dialog, other.dialog), std::swap(window, other.window), *this;
        }
        ~Question() { Withdraw(); }
        void Withdraw();

    private:
        engine::Ref<HomeUIDialog> dialog;
        std::weak_ptr<Window> window;
    };
    /// Of the window opened last.
    Question Asked();

    /// Closes the window opened last. With nothing open, `onComplete` does not run.
    void CloseMessageDialog(engine::Action onComplete = nullptr);
    void CloseMessageDialog(DialogKey key, engine::Action onComplete);
    /// For a screen that has gone: what it still asks is forgotten as well.
    void CloseAll(engine::Action onComplete);

private:
    PART(::MessageDialog, messageDialog);
    PART(InputNumberWindow, inputNumber, engine::Optional);
    PART(InputFieldWindow, inputMessage, engine::Optional);
    PART(InputFieldWindow, inputReport, engine::Optional);
    PART(ShopDialog, shopDialog, engine::Optional);
    PART(SkillDetailDialog, skillDetailDialog, engine::Optional);

    struct Button { std::string text; engine::Action action; };
    struct Message {
        std::string title, word;
        bool isAlert = false, isSysteFont = false;
        std::vector<Button> buttons;  // the single one; else right, left, bottom
        bool closesFirst = false;     // before a button's action runs
        bool IsRepeated(const Message& other) const;
    };
    struct Window {
        engine::Ref<engine::SceneObject> rect;
        DialogKey key = DialogKey::None;
        std::shared_ptr<const Message> message;  // none for the other windows, which keep their own content
        bool isShown = false, hasOpened = false, isAnswered = false;
        bool Waits() const;
    };
    using WindowPtr = std::shared_ptr<Window>;
    using Actions = std::shared_ptr<std::vector<engine::Action>>;

    void Ask(Message message, float delay, DialogKey key = DialogKey::None);
    void Open(engine::SceneObject* rect, float delay, DialogKey key = DialogKey::None,
              std::shared_ptr<const Message> message = nullptr);
    void Show(float delay);
    void TakeAway();
    void Fill(const Message& message);
    void Press(std::size_t slot);
    void SetAnswered();
    /// Runs what a window's own button does.
    template <class... A>
    void Answer(const engine::Callback<void(A...)>& action, std::type_identity_t<A>... arguments);
    void Close(const WindowPtr& window, engine::Action onComplete);
    void EndClose(const Window& closed, const Actions& actions);
    template <class InputWindow>
    void SetInputCallbacks(InputWindow* window, TextAction callback, engine::Action canselCallback);

    std::vector<WindowPtr> windows;  // the last one shows; those below it still wait for their answer
    WindowPtr answering;             // whose button's action runs
    Actions closing;                 // what runs when the present close ends
    engine::TweenHandle shrinking;
    OpenWindow open;
    bool outlastsScenes = false;
    engine::Ref<engine::SceneObject> cachedMessageRect, cachedNumberRect, cachedInputMessageRect, cachedInputReportRect,
        cachedShopRect, cachedSkillRect;
};
