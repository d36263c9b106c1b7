#pragma once

#include "gameplay_common/ServerCall.h"
#include "masterdata/ShopRows.h"
#include "ui/HomeUIDialog.h"

/// Buys something for money, as a member of the screen that sells it. The game server keeps an order, the store takes
/// the money and tells the server, and the server gives what was paid. Whatever comes late or never, the player pays
/// once and gets it once: an order that was paid and not delivered is found again by the next screen or run.
class StorePurchase : public engine::Referable {
public:
    using PaymentItem = Ostravins::Master::PaymentItem;

    /// `delivered` runs once the goods are there, and `thanked` when the player has read so.
    void Init(engine::Action delivered, engine::Action thanked);
    /// Nothing while another purchase runs. Until the server is asked, the player may still choose another.
    void SelectPaymentItem(const PaymentItem& item);
    /// Takes up an order that the store has answered, with a word to the player; nothing when there is none.
    void ResumeUnfinished();
    /// Each frame.
    void UpdateLogic();
    /// The screen closes; the store and the server go on without it.
    void Stop();

private:
    enum class State : int { None, Notices, Server, Product, Store, Payment };
    static constexpr int purchaseCheckFrame = 120, purchaseGiveUpFrame = 900;

    /// The answer, or none, is heard by the purchase that asked only.
    template <class Answer>
    void Ask(const ServerCall::Request& send, ServerCall::Done<Answer> heard);
    void CheckAPI();
    void WebApiPurchaseStart();
    void DoPurchaseWait();
    void CheckPayment();
    void AskToGiveUp();
    void WebApiPurchaseFix();
    void WebApiPurchaseCancel();
    /// The last word to the player.
    void Finish(const char* title, const char* word, engine::Action then = nullptr);
    /// Most refusals have a notice of their own, which says why.
    void FinishRefused();

    engine::Action onDelivered, onThanked;
    PaymentItem targetPaymentItem{};
    State state = State::None;
    int sequence = 0;  // the number of this purchase
    int waitFrame = 0;
    bool isChecking = false;  // the server is being asked whether it is paid
    bool isAskingPlayer = false;
    HomeUIDialog::Question question;
    InputMask::Lock lock;
};
