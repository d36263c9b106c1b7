#include "engine/ObjectTree.h"

#include <algorithm>

#include "engine/FieldLayout.h"
#include "engine/FrameParts.h"
#include "engine/WorldParts.h"

namespace engine {

std::unique_ptr<SceneObject> ObjectTree::MakeLoose(std::string name) {
    return std::unique_ptr<SceneObject>(new SceneObject(std::move(name)));
}

Component* ObjectTree::Attach(SceneObject& object, const ComponentType& type) {
    if (!type.make) throw std::logic_error(std::string(type.name) + " can't be made without arguments");
    auto made = type.make();
    Component* component = made.get();
    component->object = &object;
    component->type = &type;
    object.components.push_back(std::move(made));
    if (object.scene) Register(*component);
    return component;
}

void ObjectTree::Register(Component& component) {
    auto& parts = *World::Get().parts;
    component.order = ++parts.created;
    const ComponentType& type = *component.type;
    if (type.frame) parts.frame.Add(component.order, &component, type.frame);
    if (type.lateFrame) parts.lateFrame.Add(component.order, &component, type.lateFrame);
    if (type.step) parts.step.Add(component.order, &component, type.step);
    if (type.gui) parts.gui.Add(component.order, &component, DrawGui);
}

SceneObject* ObjectTree::AddChild(SceneObject& parent, std::unique_ptr<SceneObject> child) {
    child->parent = &parent;
    parent.children.push_back(std::move(child));
    return parent.children.back().get();
}

SceneObject* ObjectTree::Enter(std::unique_ptr<SceneObject> object, SceneObject* parent, Scene* scene) {
    SceneObject* entered = object.get();
    if (parent) AddChild(*parent, std::move(object));
    else scene->roots.push_back(std::move(object));
    EnterScene(*entered, parent ? parent->scene : scene);
    return entered;
}

void ObjectTree::EnterScene(SceneObject& object, Scene* scene) {
    if (object.scene == scene) return;
    object.scene = scene;
    if (scene)
        for (const auto& component : object.components)
            if (component->order == 0) Register(*component);
    for (const auto& child : object.children) EnterScene(*child, scene);
}

void ObjectTree::Wake(SceneObject& object) {
    if (!object.UpdateActive()) object.TellComponents();
}

void ObjectTree::CollectHidden(SceneObject& object, std::vector<Ref<SceneObject>>& hidden) {
    if (!object.active) hidden.push_back(&object);
    for (const auto& child : object.children) CollectHidden(*child, hidden);
}

void ObjectTree::WakeAll(SceneObject& root) {
    Wake(root);
    std::vector<Ref<SceneObject>> hidden;  // their hooks may change the tree
    CollectHidden(root, hidden);
    for (const auto& object : hidden)
        if (object) object->TellComponents();
}

std::unique_ptr<SceneObject> ObjectTree::Detach(SceneObject& object) {
    if (!object.parent && !object.scene) return nullptr;  // a template's root
    auto& siblings = object.parent ? object.parent->children : object.scene->roots;
    const auto at =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& child) { return child.get() == &object; });
    if (at == siblings.end()) return nullptr;
    auto detached = std::move(*at);
    siblings.erase(at);
    object.parent = nullptr;
    return detached;
}

// --- copies

std::unique_ptr<SceneObject> ObjectTree::Copy(const SceneObject& source) {
    struct Forget {
        const SceneObject& source;
        ~Forget() { ForgetCopies(source); }
    } forget{source};
    auto copy = CopyBare(source);
    CopyFields(source);
    return copy;
}

std::unique_ptr<SceneObject> ObjectTree::CopyBare(const SceneObject& source) {
    auto copy = MakeLoose(source.name);
    source.copy = copy.get();
    copy->layer = source.layer;
    copy->activeSelf = source.activeSelf;
    copy->position = source.position;
    copy->rotation = source.rotation;
    copy->scale = source.scale;
    if (source.rect) copy->rect = std::make_unique<RectPlace>(*source.rect);
    copy->components.reserve(source.components.size());
    for (const auto& component : source.components) {
        Component* made = Attach(*copy, *component->type);
        made->enabled = component->enabled;
        component->copy = made;
    }
    copy->children.reserve(source.children.size());
    for (const auto& child : source.children) AddChild(*copy, CopyBare(*child));
    return copy;
}

namespace {
/// Of two objects of one class, the same part of the other.
void* SamePart(const void* part, const void* of, void* other) {
    return static_cast<char*>(other) + (static_cast<const char*>(part) - static_cast<const char*>(of));
}
}  // namespace

void ObjectTree::CopyFields(const SceneObject& source) {
    for (const auto& component : source.components) {
        const FieldLayout& layout = component->type->fields();
        Component& copy = *component->copy;
        for (const auto& value : layout.values) value.type->copy(value.In(copy), value.In(*component));
        for (const auto& part : layout.parts) {
            const auto from = part.Refs(*component);
            const auto to = part.Refs(copy, part.list ? static_cast<int>(from.size()) : -1);
            for (std::size_t i = 0; i < from.size(); ++i) {
                to[i] = from[i];
                if (!from[i].life.IsAlive()) continue;
                if (part.type.isObject) {
                    const auto* target = static_cast<SceneObject*>(from[i].life.Owner());
                    if (target->copy) to[i] = {target->copy->GetLife(), target->copy};
                } else {
                    const auto* target = static_cast<Component*>(from[i].life.Owner());
                    if (target->copy) to[i] = {target->copy->GetLife(), SamePart(from[i].target, target, target->copy)};
                }
            }
        }
    }
    for (const auto& child : source.children) CopyFields(*child);
}

void ObjectTree::ForgetCopies(const SceneObject& source) {
    source.copy = nullptr;
    for (const auto& component : source.components) component->copy = nullptr;
    for (const auto& child : source.children) ForgetCopies(*child);
}

SceneObject* Instantiate(const SceneObject* source, SceneObject* parent, bool keepWorld) {
    if (!source) return nullptr;
    auto copy = ObjectTree::Copy(*source);
    SceneObject* made = ObjectTree::Enter(std::move(copy), parent, &World::Get().ActiveScene());
    if (keepWorld && parent) {
        made->SetPosition(source->Position());
        made->SetRotation(source->Rotation());
    }
    ObjectTree::WakeAll(*made);
    return made;
}

SceneObject* Instantiate(const SceneObject* source, Vec3 position, Quat rotation, SceneObject* parent) {
    if (!source) return nullptr;
    SceneObject* made = ObjectTree::Enter(ObjectTree::Copy(*source), parent, &World::Get().ActiveScene());
    made->SetPosition(position);
    made->SetRotation(rotation);
    ObjectTree::WakeAll(*made);
    return made;
}

// --- ends

void ObjectTree::Collect(SceneObject& object, std::vector<Component*>& all) {
    object.gone = true;
    for (const auto& component : object.components)
        if (!component->gone) all.push_back(component.get());
    for (const auto& child : object.children) Collect(*child, all);
}

void ObjectTree::EndHooks(Component& component) {
    if (component.gone) return;
    component.gone = true;
    if (component.running) {
        component.running = false;
        if (component.type->disabled) Guard(component.type->name, [&] { component.type->disabled(&component); });
    }
    if (component.made && component.type->destroy)
        Guard(component.type->name, [&] { component.type->destroy(&component); });
    component.StopRoutines();
    if (component.order) {
        auto& parts = *World::Get().parts;
        if (component.type->frame) parts.frame.Remove(component.order);
        if (component.type->lateFrame) parts.lateFrame.Remove(component.order);
        if (component.type->step) parts.step.Remove(component.order);
        if (component.type->gui) parts.gui.Remove(component.order);
    }
}

void ObjectTree::Expire(SceneObject& object) {
    object.active = false;
    object.Referable::Expire();
    for (const auto& component : object.components) component->Referable::Expire();
    for (const auto& child : object.children) Expire(*child);
}

void ObjectTree::End(SceneObject& object) {
    if (object.gone) return;
    // First all hooks, then all references: what goes together may still reach each other.
    std::vector<Component*> all;
    Collect(object, all);
    for (Component* component : all) EndHooks(*component);
    Expire(object);
    if (auto detached = Detach(object)) World::Get().parts->goneObjects.push_back(std::move(detached));
}

void ObjectTree::End(Component& component) {
    if (component.gone) return;
    EndHooks(component);
    component.Referable::Expire();
    auto& siblings = component.object->components;
    const auto at =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& other) { return other.get() == &component; });
    if (at == siblings.end()) return;
    World::Get().parts->goneComponents.push_back(std::move(*at));
    siblings.erase(at);
}

void Destroy(SceneObject* object) { ObjectTree::EndLater(object); }
void Destroy(Component* component) { ObjectTree::EndLater(component); }
void DestroyNow(SceneObject* object) {
    if (object) ObjectTree::End(*object);
}
void DestroyNow(Component* component) {
    if (component) ObjectTree::End(*component);
}

void ObjectTree::EndLater(SceneObject* object) {
    if (object && !object->gone) World::Get().parts->dying.push_back({object, nullptr});
}
void ObjectTree::EndLater(Component* component) {
    if (component && !component->gone) World::Get().parts->dying.push_back({nullptr, component});
}

}  // namespace engine
