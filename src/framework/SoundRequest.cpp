#include "framework/SoundRequest.h"

#include "framework/SoundManager.h"

namespace Quon::Snd {

bool SoundRequest::Element::IsReady() const {
    return (AudioClipName.empty() || Audioclip) && (LeadInLoopName.empty() || LeadInLoopAudio);
}
void SoundRequest::Element::AttachAudioclip(engine::SoundClipPtr clip) {
    if (!clip) AudioClipName.clear();
    Audioclip = std::move(clip);
}
void SoundRequest::Element::AttachLeadInLoopAudio(engine::SoundClipPtr asset) {
    if (!asset) LeadInLoopName.clear();
    LeadInLoopAudio = std::move(asset);
}
void SoundRequest::Element::Unload() {
    Audioclip.reset();
    LeadInLoopAudio.reset();
}

SoundRequest::SoundRequest(std::string name, std::vector<Element> given)
    : name(std::move(name)), handleID(Sys::SoundManager::MakeID("SoundRequest", this->name)) {
    elements.push_back(std::make_shared<Element>());
    requestIndexMap.emplace(WildCard, 0);
    AddElements(std::move(given), false);
}

void SoundRequest::AddElements(std::vector<Element> adds, bool isOverwrite) {
    for (Element& add : adds) {
        const auto [known, isNew] = requestIndexMap.try_emplace(add.ReqNo, elements.size());
        if (isNew) {
            elements.push_back(std::make_shared<Element>(std::move(add)));
        } else if (isOverwrite) {
            elements[known->second]->Unload();
            elements[known->second] = std::make_shared<Element>(std::move(add));
        }
    }
    missing = 0;
    CheckReadyCompleted();
}

bool SoundRequest::TryGetElement(std::uint32_t reqNo, ElementPtr& output) const {
    const auto found = requestIndexMap.find(reqNo);
    output = found == requestIndexMap.end() ? std::make_shared<Element>() : elements[found->second];
    return found != requestIndexMap.end();
}

bool SoundRequest::CheckReadyCompleted() {
    if (elements.empty()) return false;
    while (missing < elements.size() && elements[missing]->IsReady()) ++missing;
    isReady = missing == elements.size();
    return isReady;
}

void SoundRequest::Destroy() {
    for (const ElementPtr& element : elements) element->Unload();
    elements.clear();
    requestIndexMap.clear();
}

}  // namespace Quon::Snd
