#include "home/quest/NpcTalk.h"

#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSystemUtil.h"

REGISTER_COMPONENT(NpcTalk)

namespace {
constexpr float openDelay = 0.1f, voiceFadeTime = 0.7f;

Ostravins::GameSoundPlayer* Voices() {
    return Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Voice);
}
}  // namespace

void NpcTalk::In(Ostravins::NpcType npc, Ostravins::NpcTalkScene scene) {
    std::string text;
    Ostravins::OstravinsSystemUtil::GetNpcTalkVoice(npc, scene, voiceReqNo, text);
    if (text.empty()) return;
    talkText->SetText(text);
    balloon.Open(Object(), nullptr, openDelay, engine::Bind(this, [this] {
                     if (auto* voices = Voices(); voices && voiceReqNo != 0) voices->Request(voiceReqNo);
                 }));
}

void NpcTalk::Out() {
    if (auto* voices = Voices(); voices && voiceReqNo != 0) voices->FadeOut(voiceReqNo, 0, voiceFadeTime);
    if (balloon.IsOpen()) balloon.Close();
}
