/*
 * Keeps one Bullet world in line with the colliders and tells components what touches. In the
 * Contacts step, loose bodies first return to where the last step ended, then changes of the scene
 * are taken over, Bullet simulates, the objects follow their loose bodies, and the touches are
 * compared with those before to tell enter, stay and exit. In the Animators step, loose bodies are
 * shown between their last two poses. Colliders own their Solids; the world only lists them, so
 * each must be removed before it is freed.
 */
#include "engine/physics/ContactWorld.h"

#include <cmath>

#include "engine/core/Guard.h"
#include "engine/core/Time.h"
#include "engine/physics/LayerTable.h"
#include "engine/scene/Loop.h"

namespace Engine {

namespace {

// Metres between two surfaces that still count as touching. Looser for a pair that touches already, so that a body at
// rest doesn't touch anew with every tremble.
constexpr float Near = 0.001f, StillNear = 0.02f;

constexpr float Jump = 4;  // metres in one step: it was put there and did not drive, so it pushes nothing

btVector3 To(Vector3 v) { return {v.x, v.y, v.z}; }
btQuaternion To(Quaternion q) { return {q.x, q.y, q.z, q.w}; }
Vector3 From(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
Quaternion From(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

bool IsFinite(Vector3 v) { return std::isfinite(v.x + v.y + v.z); }
bool IsFinite(Quaternion q) { return std::isfinite(q.x + q.y + q.z + q.w); }

Solid& Of(const void* object) {
    return *static_cast<Solid*>(static_cast<const btCollisionObject*>(object)->getUserPointer());
}

// By itself, since the last step; not when somebody has put its object elsewhere.
bool IsMoving(const Solid& solid) {
    // Show notes the object's count after its own moves, so a different count comes from somebody
    // else.
    return solid.Loose() && solid.stepBegin != solid.stepEnd && solid.body &&
           solid.moves == solid.collider.Object().Moves();
}

bool IsGoing(const SceneObject* object) {
    for (; object; object = object->Parent())
        if (object->IsDoomed()) return true;
    return false;
}
bool Counts(const Hold<Collider>& collider) { return collider->IsRunning() && !IsGoing(&collider->Object()); }

using Callback = void (Component::*)(const Contact&);

void TellComponents(SceneObject& object, Callback callback, const Contact& contact) {
    // A callback may add or remove components, so the walk goes over a list of its own.
    std::vector<Hold<Component>> list(object.Components().begin(), object.Components().end());
    for (auto& component : list)
        if (component->IsRunning() && component->GetRecord().callbacks & Component::ContactAny)
            Guard([&] { (component.Body()->*callback)(contact); });
}

void TellSide(Callback callback, const Hold<Collider>& own, const Hold<Collider>& other) {
    if (!own.IsAlive() || !other.IsAlive()) return;
    Contact contact{*own, *other};
    // Looked up before the first callback, which could put the collider under another parent.
    Ref<RigidBody> body = own->Body();
    TellComponents(own->Object(), callback, contact);
    // A body on the collider's own object was reached by the call above and must not hear it
    // twice.
    if (body && &body->Object() != &own->Object()) TellComponents(body->Object(), callback, contact);
}

const bool installed = [] {
    Loop::On(Step::Contacts, "contacts", [] { ContactWorld::Get().Step(Time::FixedStep()); });
    Loop::On(Step::Animators, "loose bodies", [] { ContactWorld::Get().ShowBetweenSteps(); });
    return true;
}();

}  // namespace

ContactWorld& ContactWorld::Get() {
    static auto* world = new ContactWorld;  // stays: colliders of other statics may outlive it
    return *world;
}

ContactWorld::ContactWorld() { world.getPairCache()->setOverlapFilterCallback(&filter); }

std::unique_ptr<Solid> ContactWorld::Add(Collider& collider) {
    // Numbers rise and are not reused, so a pair of them can stand for a touch even after a
    // collider is gone.
    auto solid = std::make_unique<Solid>(Solid{collider, ++created});
    solids.push_back(solid.get());
    return solid;
}

void ContactWorld::Remove(Solid& solid) {
    Leave(solid);
    std::erase(solids, &solid);
    // With its pairs dropped here, Tell no longer finds them missing, which is why no exit is
    // told.
    std::erase_if(touching,
                  [&](auto& entry) { return entry.first.first == solid.number || entry.first.second == solid.number; });
}

bool ContactWorld::Filter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    const Solid &one = Of(a->m_clientObject), &two = Of(b->m_clientObject);
    // Parts of one body don't meet each other. Two colliders without a body compare as equal too,
    // so fixed things never pair up.
    return one.body.Get() != two.body.Get() && LayerTable::Touch(one.layer, two.layer);
}

// -------------------------------------------------------------------------------------------- objects to colliders

void ContactWorld::Update() {
    bool treeChanged = knownTree != SceneObject::TreeChanges();
    knownTree = SceneObject::TreeChanges();
    for (Solid* solid : solids) Update(*solid, treeChanged);
}

void ContactWorld::Update(Solid& solid, bool treeChanged) {
    Collider& collider = solid.collider;
    SceneObject& object = collider.Object();
    // The search through the parents is repeated only when the tree has changed; otherwise the
    // known body still holds.
    RigidBody* body = treeChanged || !solid.known ? collider.Body() : solid.body.Get();
    // One collider carries a loose body: the first in the list that has a shape claims `form` in
    // Build. The others on that body are then built as kinematic parts.
    bool loose = body && !body->isKinematic && !collider.isTrigger && (!body->form || body->form == &solid);
    bool moved = solid.moves != object.Moves();
    Vector3 scale = moved ? object.Scale() : solid.scale;
    // HasChanged stands first because || would skip it otherwise, and it has to note the new
    // values. Looseness counts as another form since a mesh is a sheet or a hull depending on it.
    bool otherForm = collider.HasChanged() || !solid.known || scale != solid.scale || loose != solid.loose;
    bool otherPartners = body != solid.body.Get() || object.layer != solid.layer || collider.isTrigger != solid.trigger;
    if (otherForm || otherPartners) {
        // Must come before the fields change: it frees `form` on the old body, and the Bullet
        // object still points to the old shape.
        Leave(solid);
        solid.body = body;
        solid.layer = object.layer;
        solid.trigger = collider.isTrigger;
        solid.loose = loose;
        solid.scale = scale;
        if (otherForm) solid.shape = collider.MakeShape(scale, solid.middle);
        solid.known = true;
        Build(solid);
    } else if (moved)
        Place(solid);
}

void ContactWorld::Build(Solid& solid) {
    solid.moves = solid.collider.Object().Moves();
    if (!solid.shape) return;
    if (solid.loose) {
        RigidBody& body = *solid.body;
        // Bullet takes a mass of 0 as a body that can't move.
        float mass = std::max(body.mass, 0.001f);
        btVector3 inertia(0, 0, 0);
        solid.shape->calculateLocalInertia(mass, inertia);
        btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, solid.shape.get(), inertia);
        // Bullet keeps (1 - damping) to the power of the seconds, so this makes the speed fall by
        // e^(-drag) each second. A drag of 0.5 loses about 39% in the first one, and no drag,
        // however large, takes the damping above 1.
        info.m_linearDamping = 1 - std::exp(-body.drag);
        info.m_angularDamping = 1 - std::exp(-body.angularDrag);
        solid.object = std::make_unique<btRigidBody>(info);
        btVector3 low, high;
        solid.shape->getAabb(btTransform::getIdentity(), low, high);
        float thinnest = std::min({high.x() - low.x(), high.y() - low.y(), high.z() - low.z()});
        // A box of 2 by 1 by 0.2 m is swept once it moves more than 0.1 m in a step, with a sphere
        // of 0.05 m radius.
        solid.object->setCcdMotionThreshold(thinnest / 2);  // a faster one would pass through the ground
        solid.object->setCcdSweptSphereRadius(thinnest / 4);
        if (!body.useGravity) solid.Loose()->setFlags(solid.Loose()->getFlags() | BT_DISABLE_WORLD_GRAVITY);
        body.form = &solid;
    } else {
        // What stands in its way feels its speed, though nothing moves it but its object.
        solid.object = std::make_unique<btRigidBody>(0, nullptr, solid.shape.get());
        // Without a body it is static. With one it is kinematic, which also goes for triggers on a
        // loose body. A trigger still yields contacts, but they push nothing.
        solid.object->setCollisionFlags(
            (solid.body ? btCollisionObject::CF_KINEMATIC_OBJECT : btCollisionObject::CF_STATIC_OBJECT) |
            (solid.trigger ? btCollisionObject::CF_NO_CONTACT_RESPONSE : 0));
    }
    // The pair filter reads this pointer as soon as the object is added, so it is set before.
    solid.object->setUserPointer(&solid);
    Place(solid);
    // All bits in group and mask: Filter alone decides, by body and layer.
    world.addRigidBody(static_cast<btRigidBody*>(solid.object.get()), -1, -1);
    // Adding puts a static object to sleep, and Bullet doesn't test a pair that sleeps on both
    // sides. Hence this comes after the adding, and keeps contacts with resting bodies alive.
    if (!solid.loose) solid.object->forceActivationState(DISABLE_DEACTIVATION);
}

// The shape stays, so that Build can use it again when only the body, layer or trigger changed.
void ContactWorld::Leave(Solid& solid) {
    if (solid.body && solid.body->form == &solid) solid.body->form = nullptr;
    if (!solid.object) return;
    world.removeCollisionObject(solid.object.get());
    solid.object.reset();
}

void ContactWorld::Place(Solid& solid) {
    SceneObject& object = solid.collider.Object();
    solid.moves = object.Moves();
    // With both poses equal IsMoving says no, so the old motion isn't shown over the new place.
    solid.stepBegin = solid.stepEnd;
    Quaternion rotation = object.Rotation();
    // The middle is scaled already and only needs turning.
    Vector3 position = object.Position() + rotation * solid.middle;
    if (!solid.object || !IsFinite(position) || !IsFinite(rotation))
        return;  // a lost object stays where it was felt last
    btTransform place(To(rotation), To(position));
    float jump = Distance(From(solid.object->getWorldTransform().getOrigin()), position);
    // Bullet takes a kinematic object's speed from the gap between this transform and the world
    // one. Left behind, it turns 0.1 m in a step of 0.02 s into 5 m/s; set to the same place, it
    // gives no speed.
    if (!solid.object->getBroadphaseHandle() || jump > Jump) solid.object->setInterpolationWorldTransform(place);
    solid.object->setWorldTransform(place);
    if (btRigidBody* loose = solid.Loose()) {
        loose->setInterpolationWorldTransform(place);
        loose->clearForces();
        loose->setLinearVelocity({0, 0, 0});
        loose->setAngularVelocity({0, 0, 0});
        loose->activate(true);
        SceneObject& whole = solid.body->Object();
        // Carry applies these the other way round. With the shape at x = 3 and the body's object
        // at x = 1, unturned, this is -2; when Bullet takes the shape to 5, the object goes to 3.
        solid.bodyPosition = Inverse(rotation) * (whole.Position() - position);
        solid.bodyRotation = Inverse(rotation) * whole.Rotation();
    }
    // Before it is added it has no handle yet, and adding works out its bounds anyway.
    if (solid.object->getBroadphaseHandle()) world.updateSingleAabb(solid.object.get());
}

void ContactWorld::Carry(Solid& solid) {
    SceneObject& whole = solid.body->Object();
    // Both poses start as the present one, so a body that sleeps or got lost counts as not moving.
    solid.stepBegin = solid.stepEnd = {whole.Position(), whole.Rotation()};
    const btTransform& place = solid.object->getWorldTransform();
    Vector3 position = From(place.getOrigin());
    Quaternion rotation = From(place.getRotation());
    if (!solid.Loose()->isActive() || !IsFinite(position) || !IsFinite(rotation)) return;
    solid.stepEnd = {position + rotation * solid.bodyPosition, rotation * solid.bodyRotation};
    Show(solid, solid.stepEnd);
}

// Only the object: its body knows better where it is.
void ContactWorld::Show(Solid& solid, const SteppedPose& pose) {
    SceneObject& whole = solid.body->Object();
    whole.SetRotation(pose.rotation);
    whole.SetPosition(pose.position);
    // Without this the next Update would take the move for a placement, and Place would stop the
    // body.
    solid.moves = solid.collider.Object().Moves();
}

void ContactWorld::ShowBetweenSteps() {
    for (Solid* solid : solids)
        if (IsMoving(*solid)) Show(*solid, solid->stepBegin.Shown(solid->stepEnd));
}

// ------------------------------------------------------------------------------------------------------- contacts

void ContactWorld::Step(float seconds) {
    if (solids.empty()) return;
    Loop::StartNew();  // nobody is told of a contact before it was started
    // Undoes the pose shown between steps, so that the body's other colliders are taken over from
    // where the step ended.
    for (Solid* solid : solids)
        if (IsMoving(*solid)) Show(*solid, solid->stepEnd);
    Update();
    // With 0 substeps Bullet makes one step of just this length; the loop has already cut time
    // into fixed steps.
    world.stepSimulation(seconds, 0);
    for (Solid* solid : solids)
        if (solid->object && solid->loose) Carry(*solid);
    Tell(Find());
}

ContactWorld::Touches ContactWorld::Find() const {
    Touches now;
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& pair = *dispatcher.getManifoldByIndexInternal(i);
        const Solid *a = &Of(pair.getBody0()), *b = &Of(pair.getBody1());
        // The smaller number first, so that a pair has one key whichever way Bullet lists it.
        if (a->number > b->number) std::swap(a, b);
        // A gap of 0.01 m keeps a touch going but doesn't begin one.
        float limit = touching.contains({a->number, b->number}) ? StillNear : Near;
        for (int k = 0; k < pair.getNumContacts(); ++k)
            if (pair.getContactPoint(k).getDistance() <= limit)
                now.try_emplace({a->number, b->number}, Touch{a->collider, b->collider});
    }
    return now;
}

void ContactWorld::Tell(Touches now) {
    // Calls are gathered before the first is made, because a callback may remove colliders and so
    // change `touching`. Exits come first, then enters and stays by number.
    std::vector<std::pair<Callback, Touch>> news;
    for (auto& [key, touch] : touching)
        if (!now.contains(key)) news.push_back({&Component::OnContactExit, touch});
    for (auto& [key, touch] : now)
        news.push_back({touching.contains(key) ? &Component::OnContactStay : &Component::OnContactEnter, touch});
    // Replaced before the calls, so that a Remove during them strikes its pairs from the new list.
    touching = std::move(now);
    for (auto& [callback, touch] : news) {
        if (!Counts(touch.a) || !Counts(touch.b)) continue;  // an earlier one switched it off
        TellSide(callback, touch.a, touch.b);
        TellSide(callback, touch.b, touch.a);
    }
}

std::optional<RayHit> ContactWorld::Cast(Vector3 from, Vector3 direction, float length, uint32_t layers) {
    struct Nearest : btCollisionWorld::ClosestRayResultCallback {
        using ClosestRayResultCallback::ClosestRayResultCallback;
        uint32_t layers = 0;
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            int layer = Of(proxy->m_clientObject).layer;
            // Layer 3 needs the bit 8 in `layers`. The range is checked first, as a shift by 32 or
            // more is undefined.
            return layer >= 0 && layer < LayerTable::Count && layers >> layer & 1;
        }
    };
    Vector3 way = Normalized(direction) * length;
    if (!IsFinite(from) || !IsFinite(way) || way == Vector3(0)) return {};
    // Lets the ray meet objects where they are now, not where the last step found them.
    Update();
    Nearest nearest(To(from), To(from + way));
    nearest.layers = layers;
    world.rayTest(nearest.m_rayFromWorld, nearest.m_rayToWorld, nearest);
    if (!nearest.hasHit()) return {};
    // Bullet gives the share of the way: 0.25 of 40 m is 10 m.
    return RayHit{nearest.m_closestHitFraction * length, From(nearest.m_hitPointWorld), From(nearest.m_hitNormalWorld),
                  Of(nearest.m_collisionObject).collider};
}

std::optional<RayHit> Physics::Cast(Vector3 from, Vector3 direction, float length, uint32_t layers) {
    return ContactWorld::Get().Cast(from, direction, length, layers);
}

}  // namespace Engine
