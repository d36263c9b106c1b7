#pragma once

#include <cstdint>
#include <string>

#include "engine/Callback.h"

/// A small window that asks or tells the player something in the middle of a battle or lobby.
struct InstanceWindowData {
    enum class Type : int { NormalOneBtn, NormalTwoBtn, Party, AchievementOneBtn, AchievementTwoBtn };
    enum class Background : int { Normal, Special };

    Type WindowType = Type::NormalOneBtn;
    Background BGType = Background::Normal;
    std::string MainText, TitleText;
    std::string BtnAcceptText, BtnRejectText;
    engine::Action BtnAcceptCallback, BtnRejectCallback;
    std::uint32_t ActorId = 0;           // whose party a party window shows
    engine::Callback<bool()> IsSettled;  // by now nobody wants an answer: it goes by itself
    double ViewTime = 0;                 // seconds until one that only tells something does so; 0: it waits

    void SetOneBtn(std::string mainText, std::string acceptText, engine::Action acceptCallback) {
        MainText = std::move(mainText);
        BtnAcceptText = std::move(acceptText);
        BtnAcceptCallback = std::move(acceptCallback);
    }
    void SetTwoBtn(std::string mainText, std::string acceptText, engine::Action acceptCallback, std::string rejectText,
                   engine::Action rejectCallback) {
        SetOneBtn(std::move(mainText), std::move(acceptText), std::move(acceptCallback));
        BtnRejectText = std::move(rejectText);
        BtnRejectCallback = std::move(rejectCallback);
    }
    void SetNormalOneBtn(std::string mainText, std::string acceptText, engine::Action acceptCallback) {
        WindowType = Type::NormalOneBtn;
        SetOneBtn(std::move(mainText), std::move(acceptText), std::move(acceptCallback));
    }
    void SetNormalTwoBtn(std::string mainText, std::string acceptText, engine::Action acceptCallback,
                         std::string rejectText, engine::Action rejectCallback) {
        WindowType = Type::NormalTwoBtn;
        SetTwoBtn(std::move(mainText), std::move(acceptText), std::move(acceptCallback), std::move(rejectText),
                  std::move(rejectCallback));
    }
    void SetParty(std::uint32_t actorId, std::string mainText, std::string acceptText, engine::Action acceptCallback,
                  std::string rejectText, engine::Action rejectCallback) {
        WindowType = Type::Party;
        ActorId = actorId;
        SetTwoBtn(std::move(mainText), std::move(acceptText), std::move(acceptCallback), std::move(rejectText),
                  std::move(rejectCallback));
    }
    void SetAchievementOneBtn(std::string titleText, std::string mainText, std::string acceptText,
                              engine::Action acceptCallback) {
        WindowType = Type::AchievementOneBtn;
        BGType = Background::Special;
        TitleText = std::move(titleText);
        SetOneBtn(std::move(mainText), std::move(acceptText), std::move(acceptCallback));
    }
};
