#include "story/AdvMessageWindow.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "engine/Strings.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "story/AdvCharacterManager.h"
#include "story/AdvLogWindow.h"
#include "story/AdvScene.h"

REGISTER_COMPONENT(AdvMessageController)
REGISTER_COMPONENT(AdvMessageWindow)

namespace {

constexpr int defaultWaitFrame = 15, defaultWaitFrameRatio = 100, MsgNewLineNum = 18;
constexpr float glyphSink = 20;

/// By TagType. Some take a value behind their "=".
struct TagName { std::u16string_view name; bool isPrefix; };
constexpr std::array<TagName, 10> tagNames{
    {{u"color=", true},
     {u"/color", false},
     {u"size=", true},
     {u"/size", false},
     {u"b", false},
     {u"/b", false},
     {u"i", false},
     {u"/i", false},
     {u"speed=", true},
     {u"name=", false}}};

}  // namespace

// --- the typewriter

void AdvMessageController::Init() {
    text->SetText("");
    isFinish = true;
}

void AdvMessageController::StartMessage(const std::string& message, int frame) {
    previousFrame = frame;
    text->SetText("");
    waitFrame = 0;
    waitFrameRatio = defaultWaitFrameRatio;
    viewCharacterCount = tagListIndex = 0;
    body.clear();
    tagList.clear();
    appendTagList.clear();
    isFinish = false;
    AnalyzeMessage(engine::ToUtf16(message));
}

void AdvMessageController::AnalyzeMessage(std::u16string message) {
    // What the player is called is never read as a tag: the search goes on behind it.
    std::size_t searched = 0;
    for (TagData tag; TryGetFirstTag(message, searched, tag);) {
        message.erase(tag.Index, tag.Tag.size());
        searched = tag.Index;
        if (tag.Type == TagType::UserName) {
            const std::u16string name = engine::ToUtf16(userNameCache);
            message.insert(tag.Index, name);
            searched += name.size();
            // An empty tag behind each "<" keeps the text from reading one there.
            for (std::size_t i = 0; i < name.size(); ++i)
                if (name[i] == u'<') tagList.push_back({tag.Index + i + 1, TagType::UserName, u"<nobr></nobr>"});
        } else {
            tagList.push_back(std::move(tag));
        }
    }
    viewMessage = std::move(message);
}

bool AdvMessageController::TryGetFirstTag(const std::u16string& str, std::size_t startIndex, TagData& tagData) {
    for (std::size_t from = startIndex;;) {
        const std::size_t open = str.find(u'<', from), close = str.find(u'>', from);
        if (open == str.npos || close == str.npos) return false;
        if (close > open) {
            const std::u16string_view inner(str.data() + open + 1, close - open - 1);
            for (std::size_t i = 0; i < tagNames.size(); ++i) {
                if (tagNames[i].isPrefix ? !inner.starts_with(tagNames[i].name) : inner != tagNames[i].name) continue;
                tagData = {open, static_cast<TagType>(i), str.substr(open, close - open + 1)};
                if (tagData.Type == TagType::Speed) {
                    const std::string value = engine::ToUtf8(inner.substr(tagNames[i].name.size()));
                    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), tagData.Value);
                    if (error != std::errc() || end != value.data() + value.size()) tagData.Value = 0;
                }
                return true;
            }
        }
        from = open + 1;
    }
}

void AdvMessageController::ApplyTags() {
    for (; tagListIndex < tagList.size() && tagList[tagListIndex].Index == viewCharacterCount; ++tagListIndex) {
        const TagData& tag = tagList[tagListIndex];
        if (tag.Type == TagType::Speed) {
            waitFrameRatio = tag.Value;
            continue;
        }
        const bool isOpening = static_cast<int>(tag.Type) % 2 == 0;
        const auto closing = static_cast<TagType>(static_cast<int>(tag.Type) | 1);
        if (isOpening) appendTagList.push_back(closing);
        else if (const auto owed = std::ranges::find(appendTagList, closing); owed != appendTagList.end())
            appendTagList.erase(owed);
        body += tag.Tag;
    }
}

void AdvMessageController::UpdateLogic(int frame) {
    waitFrame -= frame - std::exchange(previousFrame, frame);
    if (waitFrame >= 0) return;
    ApplyTags();
    if (viewCharacterCount == viewMessage.size()) {
        isFinish = true;
        return;
    }
    body += viewMessage[viewCharacterCount];
    const bool isHalf = (body.back() & 0xFC00) == 0xD800;  // of a smiley, say
    if (isHalf && viewCharacterCount + 1 < viewMessage.size()) body += viewMessage[++viewCharacterCount];
    std::u16string output = body;
    for (auto owed = appendTagList.rbegin(); owed != appendTagList.rend(); ++owed)
        output.append(u"<").append(tagNames[static_cast<std::size_t>(*owed)].name).append(u">");
    text->SetText(engine::ToUtf8(output));
    waitFrame += waitFrameRatio * defaultWaitFrame / 100;
    ++viewCharacterCount;
}

std::string AdvMessageController::WithTags(bool (*isWanted)(TagType)) const {
    std::u16string whole = viewMessage;
    for (auto tag = tagList.rbegin(); tag != tagList.rend(); ++tag)
        if (isWanted(tag->Type)) whole.insert(tag->Index, tag->Tag);
    return engine::ToUtf8(whole);
}

void AdvMessageController::ShowAllText() {
    text->SetText(WithTags([](TagType type) { return type != TagType::Speed; }));
    viewCharacterCount = viewMessage.size();
}

// --- the window

void AdvMessageWindow::Init(const std::string& userName) {
    nameText->SetText("");
    glyph->SetActive(false);
    bodyTextController->SetUserName(userName);
    bodyTextController->Init();
    glyphDefaultPos = glyph->AnchoredPosition();
}

void AdvMessageWindow::UpdateBodyText(int frame) {
    if (!IsFinish()) bodyTextController->UpdateLogic(frame);
}
void AdvMessageWindow::ShowAllBodyText() {
    if (!IsFinish()) bodyTextController->ShowAllText();
}

void AdvMessageWindow::ShowGlyph() {
    HideGlyph();
    glyph->SetActive(true);
    glyph->SetAnchoredPosition(glyphDefaultPos);
    tweener = engine::Play(engine::MoveAnchored(glyph, {glyphDefaultPos.x, glyphDefaultPos.y - glyphSink}, 0.5)
                               .Repeat(-1, engine::Loop::Yoyo));
}

void AdvMessageWindow::HideGlyph() {
    engine::Stop(tweener);
    glyph->SetActive(false);
}

// --- the command

namespace {

/// Latin texts break between words, and two of their letters are as wide as one of the others.
std::string BreakLines(const std::string& text) {
    using Util = Ostravins::OstravinsSystemUtil;
    constexpr std::size_t most = 2 * MsgNewLineNum;
    if (GameMessageUtil::HasWideLetters(text))
        return Util::Attibute(text, Ostravins::MsgAttribute::NewLine, MsgNewLineNum);
    std::u16string units = engine::ToUtf16(text);
    std::size_t begin = 0, space = units.npos;
    for (std::size_t at = 0; at < units.size(); ++at) {
        if (units[at] == u'\n') {
            begin = at + 1, space = units.npos;
        } else if (units[at] == u' ') {
            space = at;
        }
        if (at - begin < most || at < begin || space == units.npos) continue;
        units[space] = u'\n';
        begin = space + 1, space = units.npos;
    }
    return engine::ToUtf8(units);
}

}  // namespace

void AdvScenarioEventText::Init(AdvScenarioPlayer& player) {
    messageWindow = player.AdvScene()->GetMessageWindow();
    characterMng = player.AdvScene()->CharacterManager();
    logWindow = player.AdvScene()->LogWindow();
}

void AdvScenarioEventText::OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) {
    AdvScenarioEvent::OnStart(player, data, frame);
    characterId = data.GetCrc32(1);
    charName = characterMng->GetNameLabel(characterId);
    messageWindow->SetName(charName);
    messageWindow->SetMessage(BreakLines(data.Text), frame);
}

void AdvScenarioEventText::OnUpdate(int frame) { messageWindow->UpdateBodyText(frame); }
void AdvScenarioEventText::OnTapEvent() { messageWindow->ShowAllBodyText(); }
bool AdvScenarioEventText::IsFinish() { return messageWindow->IsFinish(); }
void AdvScenarioEventText::OnFinish() { logWindow->AddMessage(characterId, charName, messageWindow->GetViewMessage()); }
