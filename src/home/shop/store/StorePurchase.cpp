#include "home/shop/store/StorePurchase.h"

#include "app/AppDelegator.h"
#include "app/UserDataContainer.h"
#include "gameplay_common/MessageText.h"
#include "home/town/HomeUIHeader.h"
#include "masterdata/Accessor.h"
#include "masterdata/TableContainer.h"
#include "platform_sdk/MorvathUtil.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Home.h"
#include "webapi/Purchase.h"

using namespace Ostravins::WebApi;

namespace {
HomeUIDialog& Dialog() { return *CommonUI::Instance()->SystemDialog(); }
MorvathUtil& Store() { return *MorvathUtil::Instance(); }
}  // namespace

void StorePurchase::Init(engine::Action delivered, engine::Action thanked) {
    onDelivered = std::move(delivered);
    onThanked = std::move(thanked);
}

template <class Answer>
void StorePurchase::Ask(const ServerCall::Request& send, ServerCall::Done<Answer> heard) {
    ServerCall::Ask<Answer>(this, send, [this, mine = sequence, heard](const Answer* answer) {
        if (mine == sequence) heard(answer);
    });
}

void StorePurchase::Stop() {
    ++sequence;
    state = State::None;
    isAskingPlayer = false;
    question.Withdraw();
    lock.Release();
}

// --- step by step

void StorePurchase::SelectPaymentItem(const PaymentItem& item) {
    if ((state != State::None && state != State::Notices) || isAskingPlayer) return;
    ++sequence;
    targetPaymentItem = item;
    state = State::Notices;
    waitFrame = 0;
    Store().CheckAndShowDialogByVEMOEvent();
}

void StorePurchase::UpdateLogic() {
    switch (state) {
        case State::Notices:
            // Who never hears of any can buy all the same.
            if (!Store().IsCheckByVEMOEventCallback && ++waitFrame <= purchaseGiveUpFrame) return;
            // A notice of maintenance or of an update leads the player away.
            if (Store().CheckByVEMOEvent) state = State::None;
            else CheckAPI();
            return;
        case State::Product:
            if (Store().billingProductInfo) WebApiPurchaseStart();
            else if (Store().productInfoError || ++waitFrame > purchaseGiveUpFrame)
                Finish("Msg_Shop_10009101", "Msg_Shop_10009400");
            return;
        case State::Payment:
            if (waitFrame > purchaseGiveUpFrame) return AskToGiveUp();
            if (waitFrame != 0 && waitFrame % purchaseCheckFrame == 0) CheckPayment();
            else if (Store().doPurchaseError) return WebApiPurchaseCancel();
            ++waitFrame;
            return;
        case State::Store: return DoPurchaseWait();
        case State::None:
        case State::Server: return;
    }
}

void StorePurchase::CheckAPI() {
    state = State::Server;
    lock = InputMask::Lock(InputMask::LockType::ConnectingImage);
    Ask<Home::HomeRoutineResponce>(Home::routine, [this](const auto* answer) {
        if (!answer) return FinishRefused();
        if (!Store().isUseBilling()) return WebApiPurchaseStart();
        const TableContainer& tables = *AppDelegator::Instance()->TableContainer();
        state = State::Product;
        waitFrame = 0;
        Store().SetProductInfo(targetPaymentItem.ItemIDValue(tables.PaymentItemAccessor()));
    });
}

void StorePurchase::WebApiPurchaseStart() {
    state = State::Server;
    Ask<Purchase::PurchaseStartResponse>(
        [this](auto received, auto failed) { Purchase::Start(targetPaymentItem.ID, received, failed); },
        [this](const auto* answer) {
            if (!answer || answer->shop_order_id.empty()) return FinishRefused();
            const TableContainer& tables = *AppDelegator::Instance()->TableContainer();
            Container::UserInfo user;
            Ostravins::Database::ClientDatabase::MyAccount()->GetUserInfo(user);
            state = State::Store;
            Store().DoPurchase(answer->shop_order_id, user, targetPaymentItem, *tables.PaymentItemAccessor());
        });
}

void StorePurchase::DoPurchaseWait() {
    state = State::Payment;
    waitFrame = 0;
}

void StorePurchase::CheckPayment() {
    // The server answers one question after the other: more than one would only pile up behind a slow one.
    if (std::exchange(isChecking, true)) return;
    ServerCall::Ask<Purchase::PurchaseCheckResponse>(
        this, Purchase::check, [this, mine = sequence](const auto* answer) {
            isChecking = false;
            // It may be paid while the player is asked whether to give up.
            if (mine == sequence && answer && answer->result && (state == State::Payment || isAskingPlayer))
                WebApiPurchaseFix();
        });
}

void StorePurchase::AskToGiveUp() {
    const auto ask = [this](const char* word, std::function<void()> yes) {
        const auto answered = [this](const std::function<void()>& then) {
            return engine::Bind(this, [this, mine = sequence, then] {
                if (mine != sequence || !std::exchange(isAskingPlayer, false)) return;
                lock = InputMask::Lock(InputMask::LockType::ConnectingImage);
                then();
            });
        };
        state = State::None;
        isAskingPlayer = true;
        lock.Release();  // he must be able to answer
        Dialog().OpenMessageDoubleDialogAfterCloseMessage(
            MessageText("Msg_Shop_10009101"), MessageText(word), MessageText("Msg_Public_10000200"), answered(yes),
            MessageText("Msg_Public_10000300"), answered([this] { DoPurchaseWait(); }));
        question = Dialog().Asked();
    };
    ask("Msg_Shop_10009200", [this, ask] { ask("Msg_Shop_10009300", [this] { WebApiPurchaseCancel(); }); });
}

void StorePurchase::WebApiPurchaseFix() {
    state = State::Server;
    isAskingPlayer = false;
    question.Withdraw();
    if (!lock.IsHeld()) lock = InputMask::Lock(InputMask::LockType::ConnectingImage);
    const engine::Callback<void(bool)> heard = engine::Bind(this, [this, mine = sequence](bool isDelivered) {
        if (mine != sequence) return;
        UserDataContainer* run = UserDataContainer::Instance();
        const bool wasRefused = run->IsDeliveryRefused();
        run->SetIsDeliveryRefused(!isDelivered);
        if (!isDelivered) {
            // It is paid all the same, but whoever is refused again must be able to go on playing.
            Store().doPurchaseCallback = !wasRefused;
            if (wasRefused) return Finish("Msg_Shop_10008900", "Msg_Shop_10009401");
            Stop();
            return ResumeUnfinished();
        }
        onDelivered();
        Finish("Msg_Shop_10009001", "Msg_Shop_10009100", onThanked);
    });
    // The goods are the player's, though he may have left the shop.
    ServerCall::AskAndStore<Purchase::PurchaseFixResponse>(
        AppDelegator::Instance(), Purchase::PurchaseFix, [heard](const auto* answer) {
            if (answer) Store().DoPurchaseEnd(true);
            heard(answer != nullptr);
        });
}

void StorePurchase::WebApiPurchaseCancel() {
    state = State::Server;
    Ask<Purchase::PurchaseCancelResponse>(Purchase::cancel, [this](const auto* answer) {
        if (answer) Store().DoPurchaseEnd();
        Finish("Msg_Shop_10009101", "Msg_Shop_10009400");
    });
}

void StorePurchase::Finish(const char* title, const char* word, engine::Action then) {
    Stop();
    Dialog().OpenMessageSingleDialogAfterCloseMessage(
        MessageText(title), MessageText(word), MessageText("Msg_Public_10000100"), std::move(then));
}

void StorePurchase::FinishRefused() {
    if (AppDelegator::IsNoticeOpen()) return Stop();
    Finish("Msg_Shop_10009101", "Msg_Shop_10009400");
}

void StorePurchase::ResumeUnfinished() {
    if (!Store().doPurchaseCallback || state != State::None || isAskingPlayer) return;
    ++sequence;
    Dialog().OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Shop_10008900"), MessageText("Msg_System_10005500"), MessageText("Msg_Public_10000100"),
        engine::Bind(this, [this, mine = sequence] {
            if (mine != sequence) return;
            lock = InputMask::Lock(InputMask::LockType::ConnectingImage);
            DoPurchaseWait();
        }));
}
