#include "home/town/HomeUIDialog.h"

#include "engine/Strings.h"
#include "engine/Tween.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/temple/SkillDetailDialog.h"
#include "ui/InputFieldWindow.h"
#include "ui/InputNumberWindow.h"
#include "ui/MessageDialog.h"
#include "ui/ShopDialog.h"

REGISTER_TEMPLATE("UI/HomeDialog", HomeUIDialog)

using Tavro::NameId;

void HomeUIDialog::SystemInit() {
    if (!cachedMessageRect) cachedMessageRect = messageDialog->Object();
    messageDialog->Init();
    messageDialog->Object()->SetActive(false);
}

void HomeUIDialog::Init() {
    SystemInit();
    const auto prepare = [](auto& window, engine::Ref<engine::SceneObject>& rect) {
        if (!window) return;
        if (!rect) rect = window->Object();
        if constexpr (requires { window->Init(); }) window->Init();
        window->Object()->SetActive(false);
    };
    prepare(inputNumber, cachedNumberRect);
    prepare(inputMessage, cachedInputMessageRect);
    prepare(inputReport, cachedInputReportRect);
    prepare(shopDialog, cachedShopRect);
    prepare(skillDetailDialog, cachedSkillRect);
}

bool HomeUIDialog::IsOpen() const {
    const auto shows = [](const auto& window) { return window && window->Object()->IsActiveSelf(); };
    return shows(messageDialog) || shows(inputNumber) || shows(inputMessage) || shows(inputReport) ||
           shows(shopDialog) || shows(skillDetailDialog);
}

void HomeUIDialog::OnBackKey() {
    const auto pass = [](const auto& window) {
        if (!window || !window->Object()->IsActiveSelf()) return false;
        window->OnBackKey();
        return true;
    };
    (void)(pass(messageDialog) || pass(inputNumber) || pass(inputMessage) || pass(inputReport) || pass(shopDialog) ||
           pass(skillDetailDialog));
}

void HomeUIDialog::Open(engine::SceneObject* window, float delay) {
    Object()->SetActive(true);
    ++openings;
    if (scalingRect && scalingRect != window) scalingRect->SetActive(false);
    scalingRect = window;
    window->SetLocalScale({0, 0, 0});
    const engine::Ref<engine::SceneObject> shown = window;
    engine::Play(engine::Scale(window, {1, 1, 1}, Duration).Delay(delay).OnStart(engine::Bind(this, [shown] {
        if (shown) shown->SetActive(true);
    })));
}

void HomeUIDialog::SetWord(const std::string& title, const std::string& word, bool isAlert, bool isSysteFont) {
    messageDialog->SetWordTextLayout(title, word, isAlert, isSysteFont);
}

engine::Action HomeUIDialog::CloseThen(engine::Action action) {
    return engine::Bind(this, [this, action] { CloseMessageDialog(action); });
}

void HomeUIDialog::OpenMessageNoneDialog(const std::string& title, const std::string& word, float delay,
                                         bool isSysteFont) {
    SetWord(title, word, false, isSysteFont);
    messageDialog->SetNoneDialog();
    Open(cachedMessageRect, delay);
}

void HomeUIDialog::OpenMessageSingleDialog(const std::string& title, const std::string& word,
                                           const std::string& buttonText, engine::Action buttonAction, float delay,
                                           bool isAlert, bool isSysteFont) {
    SetWord(title, word, isAlert, isSysteFont);
    messageDialog->SetSingleDialog(buttonText, buttonAction);
    Open(cachedMessageRect, delay);
}

void HomeUIDialog::OpenMessageSingleDialogAfterCloseMessage(const std::string& title, const std::string& word,
                                                            const std::string& buttonText, engine::Action buttonAction,
                                                            float delay, bool isAlert, bool isSysteFont) {
    OpenMessageSingleDialog(title, word, buttonText, CloseThen(buttonAction), delay, isAlert, isSysteFont);
}

void HomeUIDialog::OpenMessageSingleDialog(const std::string& title, const std::string& word,
                                           const std::string& buttonText, float delay, DialogKey key, bool isAlert,
                                           bool isSysteFont) {
    curDialogKey = key;
    OpenMessageSingleDialog(title, word, buttonText, CloseThen(nullptr), delay, isAlert, isSysteFont);
}

void HomeUIDialog::OpenMessageDoubleDialog(const std::string& title, const std::string& word,
                                           const std::string& rightText, engine::Action rightAction,
                                           const std::string& leftText, engine::Action leftAction, float delay,
                                           DialogKey key, bool isAleart, bool isSysteFont) {
    curDialogKey = key;
    SetWord(title, word, isAleart, isSysteFont);
    messageDialog->SetDoubleDialog(rightText, rightAction, leftText, leftAction);
    Open(cachedMessageRect, delay);
}

void HomeUIDialog::OpenMessageDoubleDialogAfterCloseMessage(const std::string& title, const std::string& word,
                                                            const std::string& rightText, engine::Action rightAction,
                                                            const std::string& leftText, engine::Action leftAction,
                                                            float delay, bool isAleart, bool isSysteFont) {
    SetWord(title, word, isAleart, isSysteFont);
    messageDialog->SetDoubleDialog(rightText, CloseThen(rightAction), leftText, CloseThen(leftAction));
    Open(cachedMessageRect, delay);
}

void HomeUIDialog::OpenMessageTripleDialog(const std::string& title, const std::string& word,
                                           const std::string& rightText, engine::Action rightAction,
                                           const std::string& leftText, engine::Action leftAction,
                                           const std::string& bottomText, engine::Action bottomAction, float delay,
                                           bool isSysteFont) {
    SetWord(title, word, false, isSysteFont);
    messageDialog->SetTripleDialog(rightText, rightAction, leftText, leftAction, bottomText, bottomAction);
    Open(cachedMessageRect, delay);
}

void HomeUIDialog::OpenMessageTripleDialogAfterCloseMessage(const std::string& title, const std::string& word,
                                                            const std::string& rightText, engine::Action rightAction,
                                                            const std::string& leftText, engine::Action leftAction,
                                                            const std::string& bottomText, engine::Action bottomAction,
                                                            float delay, bool isSysteFont) {
    OpenMessageTripleDialog(title, word, rightText, CloseThen(rightAction), leftText, CloseThen(leftAction), bottomText,
                            CloseThen(bottomAction), delay, isSysteFont);
}

void HomeUIDialog::OpenBoxExcessDialog(BoxCategory category, std::uint32_t excess, engine::Action rightAction,
                                       engine::Action leftAction) {
    const auto message = [](const char* name) { return GameMessageUtil::GetMessage(NameId(name)); };
    OpenMessageTripleDialog(engine::FormatText(message("Msg_Public_10013900"),
                                               Ostravins::OstravinsSystemUtil::GetBoxCategoryFullText(category)),
                            engine::FormatText(message("Msg_Public_10014000"), excess), message("Msg_MyRoom_10006900"),
                            CloseThen(rightAction), message("Msg_Shop_10007600"), CloseThen(leftAction),
                            message("Msg_Public_10001700"), CloseThen(nullptr));
}

void HomeUIDialog::OpenInputNumber(const std::string& title, const std::string& topWord, const std::string& bottomWord,
                                   const std::string& text, float delay) {
    inputNumber->SetWord(title, topWord, bottomWord, text);
    Open(cachedNumberRect, delay);
}

void HomeUIDialog::OpenInputMessage(const std::string& title, const std::string& bottomWord, const std::string& text,
                                    const std::string& emptyMsg, int limit, float delay) {
    inputMessage->OpenWindow(title, bottomWord, limit, text, emptyMsg, false);
    inputMessage->SetButtonText(GameMessageUtil::GetMessage(NameId("Msg_Public_10013800")),
                                GameMessageUtil::GetMessage(NameId("Msg_Public_10002500")));
    Open(cachedInputMessageRect, delay);
}

void HomeUIDialog::OpenInputReport(const std::string& title, const std::string& topWord, const std::string& bottomWord,
                                   const std::string& text, int limit, float delay) {
    inputReport->OpenWindow(title, topWord, bottomWord, limit, text, "", false);
    Open(cachedInputReportRect, delay);
}

void HomeUIDialog::OpenSkillDetailDialog(const TableContainer& container,
                                         const std::shared_ptr<SpriteScriptableObject>& skillIconSprite,
                                         std::uint32_t sId, std::uint32_t sLv, engine::Action closeCallback,
                                         float delay) {
    if (!skillDetailDialog) return;
    skillDetailDialog->Setup(container, skillIconSprite, sId, sLv);
    skillDetailDialog->SetCloseButtonCallback(CloseThen(std::move(closeCallback)));
    Open(cachedSkillRect, delay);
}

void HomeUIDialog::OpenShopSingleDialog(const std::string& title, const std::string& word, const std::string& btTitle,
                                        const std::string& btLeft, const std::string& btRight,
                                        std::shared_ptr<engine::Sprite> sprite,
                                        std::shared_ptr<engine::Material> material, float delay) {
    shopDialog->SetSingle(title, word, btTitle, btLeft, btRight, sprite, material);
    Open(cachedShopRect, delay);
}

void HomeUIDialog::OpenShopDoubleDialog(const std::string& title, const std::string& word, const std::string& btTitle,
                                        const std::string& btLeft, const std::string& btRight,
                                        std::shared_ptr<engine::Sprite> btSprite, const std::string& tpTitle,
                                        const std::string& tpLeft, const std::string& tpRight,
                                        std::shared_ptr<engine::Sprite> tpSprite,
                                        std::shared_ptr<engine::Material> material, float delay) {
    OpenShopDoubleDialog(title, word, btTitle, btLeft, btRight, btSprite, tpTitle, tpLeft, tpRight, tpSprite, material,
                         "", delay);
}

void HomeUIDialog::OpenShopDoubleDialog(const std::string& title, const std::string& word, const std::string& btTitle,
                                        const std::string& btLeft, const std::string& btRight,
                                        std::shared_ptr<engine::Sprite> btSprite, const std::string& tpTitle,
                                        const std::string& tpLeft, const std::string& tpRight,
                                        std::shared_ptr<engine::Sprite> tpSprite,
                                        std::shared_ptr<engine::Material> material, const std::string& warning,
                                        float delay) {
    shopDialog->SetDouble(title, word, btTitle, btLeft, btRight, btSprite, tpTitle, tpLeft, tpRight, tpSprite, material,
                          warning);
    Open(cachedShopRect, delay);
}

namespace {
/// OK leaves the window open, the caller closes it; cancel closes it.
template <class Window>
void SetInputCallbacks(HomeUIDialog* dialog, Window* window, HomeUIDialog::TextAction callback,
                       engine::Action canselCallback) {
    window->SetCallback(callback, engine::Bind(dialog, [dialog, canselCallback] {
        canselCallback();
        dialog->CloseMessageDialog();
    }));
}
}  // namespace

void HomeUIDialog::SetInputNumberCallbak(TextAction callback, engine::Action canselCallback) {
    SetInputCallbacks(this, inputNumber.Get(), callback, canselCallback);
}
void HomeUIDialog::SetInputMessageCallbak(TextAction callback, engine::Action canselCallback) {
    SetInputCallbacks(this, inputMessage.Get(), callback, canselCallback);
}
void HomeUIDialog::SetInputReportCallback(const std::string& okText, TextAction callback, const std::string& cancelText,
                                          engine::Action canselCallback) {
    inputReport->SetButtonText(okText, cancelText);
    SetInputCallbacks(this, inputReport.Get(), callback, canselCallback);
}
void HomeUIDialog::SetShopDialogCallback(const std::string& okText, engine::Action okCallback,
                                         const std::string& cancelText, engine::Action canselCallback) {
    shopDialog->SetButtonCallback(okText, okCallback, cancelText, canselCallback);
}

void HomeUIDialog::CloseMessageDialog(engine::Action onComplete) {
    curDialogKey = DialogKey::None;
    if (!scalingRect || scalingRect->LocalScale() == engine::Vec3(0, 0, 0)) return;
    const engine::Ref<engine::SceneObject> window = scalingRect;
    window->SetActive(true);
    if (window == cachedMessageRect) messageDialog->ForgetActions();  // a second press would answer twice
    const auto closed = openings;
    engine::Play(engine::Scale(window, {0, 0, 0}, Duration)
                     .OnComplete(engine::Bind(this, [this, window, onComplete, closed] {
                         if (closed == openings) {  // else another one has opened meanwhile
                             if (window) window->SetActive(false);
                             Object()->SetActive(false);
                         }
                         onComplete();
                     })));
}

void HomeUIDialog::CloseMessageDialog(DialogKey key, engine::Action onComplete) {
    if (key == curDialogKey) CloseMessageDialog(std::move(onComplete));
}
