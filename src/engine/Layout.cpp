#include <algorithm>
#include <bit>
#include <functional>

#include "engine/Canvas.h"
#include "engine/FrameParts.h"

REGISTER_COMPONENT(engine::LayoutElement)
REGISTER_COMPONENT(engine::LayoutGroup)
REGISTER_COMPONENT(engine::ContentSizeFitter)

namespace engine {

namespace {

/// Asked for every child in every frame, so without the search that Get makes.
const LayoutElement* ElementOf(const SceneObject& child) {
    for (const auto& component : child.Components())
        if (&component->Type() == &TypeOf<LayoutElement>() && component->IsEnabled())
            return static_cast<const LayoutElement*>(component.get());
    return nullptr;
}

bool TakesPart(const SceneObject& child) {
    const LayoutElement* element = ElementOf(child);
    return child.IsActiveSelf() && child.IsRect() && !(element && element->ignoresLayout);
}

/// Its size in a layout: what its element wants, or as it is.
float LengthIn(const SceneObject& child, int axis, float& flexible) {
    float length = child.Size()[axis] * std::abs(child.LocalScale()[axis]);
    flexible = 0;
    const LayoutElement* element = ElementOf(child);
    if (!element) return length;
    const float preferred = axis ? element->preferredHeight : element->preferredWidth;
    if (preferred >= 0) length = preferred;
    flexible = std::max(axis ? element->flexibleHeight : element->flexibleWidth, 0.0f);
    return std::max(length, axis ? element->minHeight : element->minWidth);
}

/// Its place within the room: 0 left or upper, 1 right or lower.
Vec2 Fraction(TextAlign align) {
    const int index = static_cast<int>(align);
    return Vec2(index % 3, index / 3) * 0.5f;
}

/// Puts a child's upper left corner there, measured rightwards and downwards from the parent's.
void PutAt(SceneObject& child, Vec2 corner, Vec2 size) {
    RectPlace& place = child.Place();
    if (child.Size() != size) child.SetSize(size);
    const Vec2 scale = glm::abs(Vec2(child.LocalScale()));
    place.anchorMin = place.anchorMax = {0, 1};
    place.sizeDelta = size;
    place.anchoredPosition = {
        corner.x + size.x * scale.x * place.pivot.x, -corner.y - size.y * scale.y * (1 - place.pivot.y)};
}

}  // namespace

Vec2 PreferredSize(const SceneObject& rect) {
    Vec2 size{0, 0};
    if (const auto* group = rect.Get<LayoutGroup>()) size = group->PreferredSize();
    else if (const auto* text = rect.Get<Text>()) size = {text->PreferredWidth(), text->PreferredHeight()};
    else if (const auto* image = rect.Get<Image>(); image && image->GetSprite()) size = image->GetSprite()->size;
    if (const LayoutElement* element = ElementOf(rect)) {
        if (element->preferredWidth >= 0) size.x = element->preferredWidth;
        if (element->preferredHeight >= 0) size.y = element->preferredHeight;
        size = glm::max(size, Vec2(element->minWidth, element->minHeight));
    }
    return size;
}

Vec2 LayoutGroup::PreferredSize() const {
    Vec2 size{0, 0};
    int count = 0;
    const int along = direction == Direction::Horizontal ? 0 : 1;
    for (std::size_t i = 0; i < Object()->ChildCount(); ++i) {
        const SceneObject& child = *Object()->Child(i);
        if (!TakesPart(child)) continue;
        float flexible;
        ++count;
        size[along] += LengthIn(child, along, flexible);
        size[1 - along] = std::max(size[1 - along], LengthIn(child, 1 - along, flexible));
    }
    if (direction == Direction::Grid) {
        const int across = std::min(std::max(columns, 1), count),
                  down = (count + std::max(columns, 1) - 1) / std::max(columns, 1);
        size = {static_cast<float>(across) * cellSize.x + static_cast<float>(std::max(across - 1, 0)) * spacing.x,
                static_cast<float>(down) * cellSize.y + static_cast<float>(std::max(down - 1, 0)) * spacing.y};
    } else if (count > 0) {
        size[along] += static_cast<float>(count - 1) * spacing[along];
    }
    return size + Vec2(padding.x + padding.y, padding.z + padding.w);
}

void LayoutGroup::Apply() {
    const Vec2 room = Object()->Size() - Vec2(padding.x + padding.y, padding.z + padding.w);
    const Vec2 used = PreferredSize() - Vec2(padding.x + padding.y, padding.z + padding.w);
    const Vec2 fraction = Fraction(align), start = Vec2(padding.x, padding.z) + (room - used) * fraction;
    const int along = direction == Direction::Horizontal ? 0 : 1;

    float allFlexible = 0;
    int count = 0;
    for (std::size_t i = 0; i < Object()->ChildCount(); ++i) {
        float flexible;
        if (!TakesPart(*Object()->Child(i))) continue;
        LengthIn(*Object()->Child(i), along, flexible);
        allFlexible += flexible;
        ++count;
    }
    // What may grow shares the room that is left, and nothing is left to align.
    const float left = allFlexible > 0 ? std::max(room[along] - used[along], 0.0f) : 0;
    Vec2 at = start;
    if (left > 0) at[along] = along ? padding.z : padding.x;

    int index = 0;
    for (std::size_t i = 0; i < Object()->ChildCount(); ++i) {
        SceneObject& child = *Object()->Child(i);
        if (!TakesPart(child)) continue;
        if (direction == Direction::Grid) {
            const int across = std::max(columns, 1), row = index / across;
            // A last row that isn't full is aligned like the others.
            const int missing = row > 0 ? std::max((row + 1) * across - count, 0) : 0;
            const float column = static_cast<float>(index % across) + static_cast<float>(missing) * fraction.x;
            PutAt(child, start + Vec2(column, row) * (cellSize + spacing), cellSize);
        } else {
            float grows, growsAcross;
            Vec2 length;
            length[along] = LengthIn(child, along, grows);
            length[1 - along] = LengthIn(child, 1 - along, growsAcross);
            if (allFlexible > 0) length[along] += left * grows / allFlexible;
            if (growsAcross > 0) length[1 - along] = std::max(length[1 - along], room[1 - along]);
            at[1 - along] =
                (along ? padding.x : padding.z) + (room[1 - along] - length[1 - along]) * fraction[1 - along];
            const Vec2 scale = glm::max(glm::abs(Vec2(child.LocalScale())), Vec2(1e-6f));
            PutAt(child, at, length / scale);
            at[along] += length[along] + spacing[along];
        }
        ++index;
    }
}

void ContentSizeFitter::Apply() {
    Vec2 size = Object()->Size();
    if (fitsWidth) size.x = engine::PreferredSize(*Object()).x, Object()->SetSize(size);
    if (fitsHeight) size.y = engine::PreferredSize(*Object()).y, Object()->SetSize(size);  // lines depend on the width
}

// --- at the end of the frame

/// All that lays out, the innermost first: a size outside depends on those inside.
struct Layouts {
    struct Entry {
        Ref<LayoutGroup> group;
        Ref<ContentSizeFitter> fitter;
        int depth;
        std::size_t seen = 0;  // a hash of all that decided the layout
    };
    static inline std::vector<Entry> entries;

    static void Add(LayoutGroup* group, ContentSizeFitter* fitter) {
        int depth = 0;
        for (const SceneObject* at = (group ? group->Object() : fitter->Object()); at; at = at->Parent()) depth += 2;
        // On one object the size comes first.
        const Entry entry{group, fitter, depth + (fitter ? 1 : 0)};
        entries.insert(std::upper_bound(entries.begin(), entries.end(), entry,
                                        [](const Entry& a, const Entry& b) { return a.depth > b.depth; }),
                       entry);
    }

    static std::size_t Look(const SceneObject& object) {
        std::size_t hash = 0;
        const auto add = [&](std::size_t value) { hash = std::rotl(hash ^ value, 23) * 0x9E3779B97F4A7C15u; };
        const auto addNumber = [&](float value) { add(std::bit_cast<std::uint32_t>(value)); };
        addNumber(object.Size().x), addNumber(object.Size().y);
        if (const auto* text = object.Get<Text>())
            add(std::hash<std::string_view>()(text->text)), add(static_cast<std::size_t>(text->fontSize));
        if (const auto* group = object.Get<LayoutGroup>()) {
            add(static_cast<std::size_t>(group->direction)), add(static_cast<std::size_t>(group->align)),
                add(static_cast<std::size_t>(group->columns));
            for (const float value : {group->spacing.x, group->spacing.y, group->cellSize.x, group->cellSize.y,
                                      group->padding.x, group->padding.y, group->padding.z, group->padding.w})
                addNumber(value);
        }
        for (std::size_t i = 0; i < object.ChildCount(); ++i) {
            const SceneObject& child = *object.Child(i);
            if (!TakesPart(child)) continue;
            float flexible;
            add(reinterpret_cast<std::uintptr_t>(&child));
            for (int axis = 0; axis < 2; ++axis) addNumber(LengthIn(child, axis, flexible)), addNumber(flexible);
        }
        return hash;
    }

    template <class T>
    static bool Update(T* layout, std::size_t& seen) {
        if (!layout) return false;
        if (!layout->IsActiveAndEnabled()) return true;
        if (const std::size_t now = Look(*layout->Object()); now != seen) {
            layout->Apply();
            seen = Look(*layout->Object());
        }
        return true;
    }
};

void LayoutGroup::OnEnabled() { Layouts::Add(this, nullptr); }
void ContentSizeFitter::OnEnabled() { Layouts::Add(nullptr, this); }

void UpdateLayout() {
    std::erase_if(Layouts::entries, [](Layouts::Entry& entry) {
        return !Layouts::Update(entry.group.Get(), entry.seen) && !Layouts::Update(entry.fitter.Get(), entry.seen);
    });
}

}  // namespace engine
