/*
 * Keeps a Box2D world in step with the scene, moves bodies, reports contacts to components and
 * answers queries. The scene leads: changes are collected and taken over by SyncFromScene only
 * before a step or a query, and MoveBodies writes the new places back. A step syncs, moves, finds
 * the touching pairs, sends exits and then enters and stays. Pairs are recognised from step to
 * step by the session numbers of their colliders. Queries share the work lists in World, so each
 * clears them before use.
 */
#include "engine/physics/physics.h"

#include <algorithm>
#include <cmath>

#include "engine/core/scene.h"
#include "engine/physics/shapes.h"

namespace engine {
namespace {

// The tolerance grows with the numbers: 0.0001 around zero, about 0.01 for a `b` of (100, 0). NaN
// is near nothing, so it leads to a rebuild.
bool Near(Vec2 a, Vec2 b) {
  float off = std::abs(a.x - b.x) + std::abs(a.y - b.y);
  return off <= 1e-4f * (1 + std::abs(b.x) + std::abs(b.y));
}
// Keeps NaN and infinity out of Box2D by putting zero in their place.
Vec2 Sane(Vec2 v) { return Finite(v) ? v : Vec2{}; }
// A layer outside 0 to 31 gives 0 and so fits no mask; shifting by such a number would be
// undefined.
uint32_t Bit(int layer) { return layer >= 0 && layer < 32 ? 1u << layer : 0; }
uint32_t LifeOfObject(const Collider& c) { return c.object().Record()->life; }

}  // namespace

// An active collider. A session lasts while it stays enabled, on its layer and in its life: contacts belong
// to sessions, so a new one ends the old contacts and begins with none.
struct Collider::Shape {
  Collider* self = nullptr;
  uint32_t number = 0;   // of first activation: the order of results
  uint32_t session = 0;  // 0: not active
  uint32_t life = 0;
  int layer = 0;
  bool trigger = false;
  bool quiet = false;    // and solid
  bool fresh = true;     // to be built
  size_t index = 0;      // among the active ones
  // The nearest enabled one at or above the object; null for a collider that stands for itself.
  Body* body = nullptr;  // it belongs to
  // Holds the fixtures: the b2Body of `body`, or one made for this shape alone.
  b2Body* carrier = nullptr;
  Transform2D there;  // on the carrier
  Outline outline;
  // A copy, because the list behind `outline.points` can change in place and a pointer would not
  // show it.
  std::vector<Vec2> points;  // of the outline
  std::vector<b2Fixture*> fixtures;

  bool SameOutline(const Outline& o) const {
    return o.offset == outline.offset && o.size == outline.size && o.rim == outline.rim &&
           (!o.points || *o.points == points);
  }
  // Right even when the layer or body was switched since the last look.
  bool Matches(uint32_t mask) const {
    return session && (mask & Bit(self->object().layer)) && (!body || body->simulated);
  }
};

using Shape = Collider::Shape;
// Build stores this pointer. It stays good because a Shape keeps its address and drops its
// fixtures when its collider is disabled.
static Shape& ShapeBehind(b2Fixture* f) { return *reinterpret_cast<Shape*>(f->GetUserData().pointer); }

struct Physics::World : b2ContactFilter, b2QueryCallback, b2RayCastCallback {
  struct Pair {
    // Sessions 3 and 7 give 3 << 32 | 7 whichever fixture Box2D names first, so both steps find
    // the same key.
    uint64_t key;  // both sessions, the older one first
    Collider *a, *b;
    uint32_t life_a, life_b;
    // Whether the hooks have heard of the contact. Only then is an exit sent for it.
    bool told;
    bool operator<(const Pair& o) const { return key < o.key; }
    // Sessions count from 1, so the 0 of a disabled collider matches no key.
    bool Lasts() const { return a->shape_->session == key >> 32 && b->shape_->session == uint32_t(key); }
    // Notices a layer that a hook has just switched, before LookAt begins a new session for it.
    bool OnTheirLayers() const {
      return a->object().layer == a->shape_->layer && b->object().layer == b->shape_->layer;
    }
  };

  b2World world{{0, 0}};
  std::string names[32];
  // Bit y of entry x: the two layers meet. SetCollides keeps both directions equal.
  uint32_t collides[32];
  uint32_t numbers = 0, sessions = 0;
  // Like `bodies`, in no lasting order: an element is removed by putting the last one in its
  // place.
  std::vector<Shape*> shapes;  // active ones
  std::vector<Body*> bodies;
  std::vector<b2Body*> retired;  // still carrying shapes that must move away
  bool reattach = false;         // some shapes may belong to another body now
  bool parted = false;           // some sessions have ended
  int64_t looked = 0;            // the frame of the last look at all shapes
  // The pairs of this step, those of the last one, and ended ones that still need their exit.
  std::vector<Pair> touching, before, left;
  std::vector<Piece> pieces, probe;
  std::vector<b2Fixture*> found;  // by a query
  std::vector<Shape*> results;
  struct Crossing {
    float share;
    Shape* shape;
    Vec2 point, normal;
  };
  std::vector<Crossing> crossings;
  // Box2D's ray callback takes no extra argument, so the mask waits here.
  uint32_t ray_mask = 0;

  World() {
    std::fill(std::begin(collides), std::end(collides), ~0u);
    // Contacts between sleeping bodies are not updated, and here the scene may move anything at
    // any time.
    world.SetAllowSleeping(false);
    world.SetContinuousPhysics(false);
    world.SetContactFilter(this);
  }

  // ---- keeping up with the scene

  b2Body* NewCarrier(Vec2 at, float angle) {
    b2BodyDef def;
    def.type = b2_dynamicBody;  // two of another type never meet; without mass nothing pushes it
    def.position = ToB2(Sane(at));
    def.angle = std::isfinite(angle) ? angle * kRadians : 0;
    def.fixedRotation = true;
    return world.CreateBody(&def);
  }
  static void Put(b2Body* carrier, const Object& o) {
    Vec2 at = Sane(o.Position());
    float angle = o.Angle() * kRadians;
    carrier->SetTransform(ToB2(at), std::isfinite(angle) ? angle : 0);
  }
  // After a change of shape or layer: Box2D looks for new contacts only when something was placed.
  static void Touch(b2Body& carrier) { carrier.SetTransform(carrier.GetPosition(), carrier.GetAngle()); }
  static Body* BodyAbove(const Object& from) {
    // Starts at the object itself. A disabled body has no `in_world_` and is passed over, so the
    // collider goes to the next one further up.
    for (const Object* o = &from; o; o = o->parent())
      if (Body* b = o->Find<Body>(); b && b->in_world_) return b;
    return nullptr;
  }
  void DropFixtures(Shape& s) {
    for (b2Fixture* f : s.fixtures) s.carrier->DestroyFixture(f);
    s.fixtures.clear();
    // NaN equals nothing, itself included, so MoveBodies will set the mass again.
    if (s.body) s.body->known_mass_ = NAN;  // Box2D has counted it anew
  }
  void LeaveCarrier(Shape& s) {
    if (!s.carrier) return;
    DropFixtures(s);
    // The carrier of a body is shared and stays. `s.body` must still be the old one here, which is
    // why Place changes it only after this call.
    if (!s.body) world.DestroyBody(s.carrier);
    s.carrier = nullptr;
  }

  // Brings a shape to where its object stands.
  void Place(Shape& s) {
    Object& o = s.self->object();
    const Transform2D& world_place = o.World();
    Body* body = BodyAbove(o);
    // With a body its carrier is the home. Without one the shape keeps its own, unless it has just
    // lost a body: then null asks for a new one.
    b2Body* home = body ? body->in_world_ : s.body ? nullptr : s.carrier;
    if (!home || home != s.carrier) {
      LeaveCarrier(s);
      s.body = body;
      s.carrier = home ? home : NewCarrier(o.Position(), o.Angle());
      s.fresh = true;
    } else if (!body) {
      Put(home, o);
    }

    const Object& base = body ? body->object() : o;
    const Transform2D& under = base.World();
    float length = under.right.Length();
    // A b2Body knows a place and an angle but no scale, so only the direction of the axis is used
    // and the scale stays in the shape. With right = (0, 2), x is (0, 1), and a child 4 above the
    // base comes to (4, 0). A zero or endless axis counts as not turned.
    Vec2 x = length > 0 && std::isfinite(length) ? under.right / length : Vec2{1, 0};
    auto turn_back = [x](Vec2 v) { return Vec2{Dot(v, x), Cross(x, v)}; };
    Transform2D there{turn_back(world_place.right), turn_back(world_place.up),
                      turn_back(world_place.origin - under.origin)};
    Collider::Outline outline = s.self->GetOutline();
    // When a body moves with its colliders, their places on it stay the same and nothing is built.
    if (!s.fresh && Near(there.right, s.there.right) && Near(there.up, s.there.up) &&
        Near(there.origin, s.there.origin) && s.SameOutline(outline))
      return;
    s.there = there;
    s.outline = outline;
    if (outline.points) s.points = *outline.points;
    s.fresh = false;
    Build(s);
  }
  void Build(Shape& s) {
    CutIntoPieces(s.outline, s.there, pieces);
    // Fixtures can be kept if there are as many pieces as before and each has the same kind of
    // shape.
    bool reuse = pieces.size() == s.fixtures.size();
    for (size_t i = 0; reuse && i < pieces.size(); ++i)
      reuse = ShapeOf(pieces[i]).GetType() == s.fixtures[i]->GetShape()->GetType();
    if (reuse) {  // growing ones change in place
      auto take = [](b2Shape& to, auto& from) {
        // b2Shape itself cannot be assigned whole; the cast to the kind of `from` holds because
        // GetType was compared above.
        static_cast<std::remove_reference_t<decltype(from)>&>(to) = from;
      };
      for (size_t i = 0; i < pieces.size(); ++i)
        std::visit([&](auto& p) { take(*s.fixtures[i]->GetShape(), p); }, pieces[i]);
      // Without this the changed shapes would keep their old boxes in Box2D's search tree.
      if (!pieces.empty()) Touch(*s.carrier);
      return;
    }
    DropFixtures(s);
    for (Piece& p : pieces) {
      b2FixtureDef def;
      def.shape = &ShapeOf(p);
      def.friction = 0;
      def.isSensor = s.trigger;
      def.userData.pointer = reinterpret_cast<uintptr_t>(&s);
      // Box2D clones the shape, so `pieces` can be used again for the next collider.
      s.fixtures.push_back(s.carrier->CreateFixture(&def));
    }
  }

  void BeginSession(Shape& s) {
    // With the new number every pair that holds the old one stops lasting.
    s.session = ++sessions;
    s.layer = s.self->object().layer;
    s.life = LifeOfObject(*s.self);
    // Layers may have changed, so Box2D has to ask ShouldCollide again about contacts it already
    // has.
    for (b2Fixture* f : s.fixtures) f->Refilter();
    if (s.carrier) Touch(*s.carrier);
  }
  void LookAt(Shape& s) {
    if (s.layer != s.self->object().layer || s.life != LifeOfObject(*s.self)) {
      BeginSession(s);
      // Tells SendPendingExits that there may be exits to send.
      parted = true;
    }
    // Becoming a trigger keeps the session, so a contact goes on with the other kind of hook.
    // ShouldCollide looks at `trigger`, hence the Refilter.
    if (s.trigger != s.self->isTrigger) {
      s.trigger = s.self->isTrigger;
      for (b2Fixture* f : s.fixtures) {
        f->SetSensor(s.trigger);
        f->Refilter();
      }
    }
    s.quiet = s.self->quiet && !s.trigger;
    // Moves come through the scene's list; this catches what that list does not show.
    if (s.fresh || reattach || !s.SameOutline(s.self->GetOutline())) Place(s);
  }

  void PlaceActive(Collider& c) {
    if (c.shape_ && c.shape_->session) Place(*c.shape_);
  }

  // Takes over what has changed in the scene: places always, all else once a frame and before each step.
  void SyncFromScene(bool all) {
    auto& moved = App::State<Scene>().moved;
    for (auto& ref : moved) {
      Object* o = ref.Get();
      // The object may have ended since it was listed.
      if (!o) continue;
      if (Body* b = o->Find<Body>(); b && b->in_world_) {
        Put(b->in_world_, *o);
        // Noted as already known, so MoveBodies does not take a move by the scene for one of its
        // own.
        b->at_ = FromB2(b->in_world_->GetPosition());
      }
      Collider* c = o->Find<Collider>();
      if (!c) continue;
      // Walks all components only where an object is known to have had several colliders.
      if (!c->several_)
        PlaceActive(*c);
      else
        for (auto& each : o->components())
          if (auto* one = dynamic_cast<Collider*>(each.get())) PlaceActive(*one);
    }
    moved.clear();
    int64_t frame = Now().frame;
    // Later queries in the same frame take over moves only, unless shapes wait for another body.
    if (!all && !reattach && looked == frame) return;
    looked = frame;
    for (Shape* s : shapes) LookAt(*s);
    // Only now, since LookAt reads it for each shape.
    reattach = false;
    std::erase_if(retired, [&](b2Body* b) {
      // Destroying a b2Body frees its fixtures, to which shapes still hold pointers. It waits
      // until the last shape has left.
      if (b->GetFixtureList()) return false;
      world.DestroyBody(b);
      return true;
    });
  }

  bool ShouldCollide(b2Fixture* fa, b2Fixture* fb) override {
    Shape &a = ShapeBehind(fa), &b = ShapeBehind(fb);
    // The & 31 keeps the index inside the table; a layer outside it is then refused by Bit.
    if (!(collides[a.layer & 31] & Bit(b.layer)) || !Bit(a.layer)) return false;
    if (!a.body && !b.body && !a.trigger && !b.trigger) return false;  // walls need not know their neighbours
    // Colliders of one object never touch each other.
    return &a.self->object() != &b.self->object();
  }

  // ---- contacts

  void MoveBodies() {
    constexpr float dt = Clock::kPhysicsStep;
    for (Body* b : bodies) {
      b2Body* in = b->in_world_;
      if (in->IsEnabled() != b->simulated) in->SetEnabled(b->simulated);
      if (b->known_mass_ != b->mass) {
        b->known_mass_ = b->mass;
        // Kept between 0.0001 and a thousand million. Zero, negative and NaN masses fail the
        // comparison and get the smallest.
        b2MassData data{b->mass > 1e-4f ? std::min(b->mass, 1e9f) : 1e-4f, {0, 0}, 0};
        in->SetMassData(&data);
      }
      Vec2 velocity = b->velocity;
      // A target from MoveTo holds for one step and replaces the body's velocity in it. The speed
      // is chosen to arrive just then: 0.1 units in a step of 0.02 seconds would need 5 a second.
      if (std::exchange(b->goes_, false)) {
        velocity = (b->target_ - b->at_) / dt;
        if (velocity.Length() * dt > b2_maxTranslation * 0.99f) {  // further than Box2D goes in one step
          // Box2D would cut such a move short, so the body is put there directly and does not meet
          // what lies between.
          in->SetTransform(ToB2(b->target_), in->GetAngle());
          velocity = {};
        }
      }
      in->SetLinearVelocity(ToB2(Sane(velocity)));
    }
    world.Step(dt, 8, 3);
    auto& moved = App::State<Scene>().moved;
    for (Body* b : bodies) {
      if (!b->simulated) continue;
      Object& o = b->object();
      // The b2Body cannot rotate, so the turn is made on the object.
      if (b->angular_velocity != 0) o.SetLocalAngle(o.LocalAngle() + b->angular_velocity * dt);
      Vec2 at = FromB2(b->in_world_->GetPosition());
      // A body that did not move leaves its object untouched, and so spares it rounding errors.
      if (at == b->at_) continue;
      b->at_ = at;
      size_t known = moved.size();
      o.SetPosition(at);
      o.World();
      // A single new entry is the body's own move, which Box2D knows already. If others were
      // added, all stay and the next sync follows them.
      if (moved.size() == known + 1) moved.pop_back();  // nobody else need follow
    }
  }

  void FindTouching() {
    before.swap(touching);
    touching.clear();
    for (b2Contact* c = world.GetContactList(); c; c = c->GetNext()) {
      // Box2D lists a contact as soon as two boxes overlap, before the shapes themselves meet.
      if (!c->IsTouching()) continue;
      Shape *a = &ShapeBehind(c->GetFixtureA()), *b = &ShapeBehind(c->GetFixtureB());
      if (a->quiet && b->quiet) continue;
      if (a->session > b->session) std::swap(a, b);
      touching.push_back(
          {uint64_t(a->session) << 32 | b->session, a->self, b->self, a->life, b->life, false});
    }
    std::sort(touching.begin(), touching.end());
    // Shapes made of several pieces have a contact for each pair of pieces; one is kept.
    touching.erase(std::unique(touching.begin(), touching.end(),
                               [](const Pair& a, const Pair& b) { return a.key == b.key; }),
                   touching.end());
    // Both lists are sorted, so one pass compares them. With A and B before and B and C now, B
    // keeps its `told`, C stays new, and A goes to `left` if it was told.
    auto now = touching.begin();
    for (const Pair& old : before) {
      while (now != touching.end() && now->key < old.key) ++now;
      if (now != touching.end() && now->key == old.key)
        now->told = old.told;
      else if (old.told)
        left.push_back(old);
    }
  }

  using Hook = void (Component::*)(Collider&);
  static void TellObject(Object& o, Collider& other, Hook hook) {
    auto& all = o.components();
    // By index and with the size read each time, because a hook may add components.
    for (size_t i = 0; i < all.size(); ++i) {
      Component& c = *all[i];
      if (!c.On()) continue;
      try {
        (c.*hook)(other);
      } catch (...) {
        // One component that throws does not keep the others from hearing of the contact.
        LogCurrentException(ShortName(typeid(c)) + " touching '" + other.object().name + "'");
      }
    }
  }
  // `life`: in which the contact began; a later one has nothing to do with it.
  static void TellSide(Collider& self, uint32_t life, Collider& other, Hook hook) {
    Object& o = self.object();
    if (!o.Record()->self || LifeOfObject(self) != life) return;
    Body* body = self.shape_->body;
    // Null if the body sits on the same object, which would otherwise hear everything twice.
    Object* above = body && &body->object() != &o ? &body->object() : nullptr;
    TellObject(o, other, hook);
    // Looked at again, since a hook of the first object may have ended this one.
    if (above && above->Record()->self) TellObject(*above, other, hook);
  }

  void SendExits() {
    // Works on a list of its own, so hooks cannot change it while it is walked.
    auto now = std::exchange(left, {});
    for (Pair& p : now) {
      // Solid contacts end silently; only triggers have a hook for it.
      if (!p.a->isTrigger && !p.b->isTrigger) continue;
      TellSide(*p.a, p.life_a, *p.b, &Component::OnTriggerExit);
      TellSide(*p.b, p.life_b, *p.a, &Component::OnTriggerExit);
    }
    if (left.empty()) {  // keeps its memory
      now.clear();
      left.swap(now);
    }
  }
  void TellTouching() {
    for (Pair& p : touching) {
      // Hooks that ran earlier in this loop may have disabled or moved one of the two to another
      // layer.
      if (!p.Lasts() || !p.OnTheirLayers()) continue;
      // Marked before the hooks run, so a contact that they end still gets its exit.
      bool enters = !std::exchange(p.told, true), trigger = p.a->isTrigger || p.b->isTrigger;
      Hook hook = trigger ? (enters ? &Component::OnTriggerEnter : &Component::OnTriggerStay)
                          : (enters ? &Component::OnCollisionEnter : &Component::OnCollisionStay);
      TellSide(*p.a, p.life_a, *p.b, hook);
      if (p.Lasts() && p.OnTheirLayers()) TellSide(*p.b, p.life_b, *p.a, hook);
    }
  }

  // ---- queries

  bool ReportFixture(b2Fixture* f) override {
    found.push_back(f);
    return true;
  }
  // Adds to `results` whose shapes overlap this one.
  void Overlapping(const b2Shape& shape, uint32_t mask) {
    // The shape is already given in world coordinates, hence no transform of its own.
    b2Transform none;
    none.SetIdentity();
    b2AABB box;
    shape.ComputeAABB(&box, none, 0);
    // Numbers that are not finite give no usable box and find nothing.
    if (!box.IsValid()) return;
    found.clear();
    world.QueryAABB(this, box);
    for (b2Fixture* f : found) {
      Shape& s = ShapeBehind(f);
      if (!s.Matches(mask)) continue;
      const b2Transform& at = f->GetBody()->GetTransform();
      bool both_round = shape.GetType() == b2Shape::e_circle && f->GetType() == b2Shape::e_circle;
      if (both_round) {
        auto& one = static_cast<const b2CircleShape&>(shape);
        auto& other = static_cast<const b2CircleShape&>(*f->GetShape());
        // Compared as squares to save the root. Radii 1 and 2 at distance 3 give 9 > 9, which is
        // false, so just touching counts.
        float reach = one.m_radius + other.m_radius;
        if (b2DistanceSquared(one.m_p, b2Mul(at, other.m_p)) > reach * reach) continue;
      } else if (!b2TestOverlap(&shape, 0, f->GetShape(), 0, none, at)) {
        continue;
      }
      results.push_back(&s);
    }
  }
  size_t Answer(std::span<Collider*> to) {
    std::sort(results.begin(), results.end(), [](Shape* a, Shape* b) { return a->number < b->number; });
    // A shape of several pieces may have been found more than once. Sorting by number has put its
    // entries side by side.
    results.erase(std::unique(results.begin(), results.end()), results.end());
    // What does not fit into `to` is dropped, and the result counts only what was written.
    size_t count = std::min(to.size(), results.size());
    for (size_t i = 0; i < count; ++i) to[i] = results[i]->self;
    return count;
  }

  float ReportFixture(b2Fixture* f, const b2Vec2& point, const b2Vec2& normal, float share) override {
    Shape& s = ShapeBehind(f);
    if (s.Matches(ray_mask)) crossings.push_back({share, &s, FromB2(point), FromB2(normal)});
    // 1 lets the ray go on at full length, so that all crossings are reported. They come in no
    // order; Cast sorts them.
    return 1;
  }
  void Cast(Vec2 from, Vec2 to, uint32_t mask) {
    crossings.clear();
    if (!Finite(from) || !Finite(to)) return;
    SyncFromScene(false);
    results.clear();
    b2CircleShape start;
    start.m_p = ToB2(from);
    start.m_radius = 0;
    Overlapping(start, mask);  // Box2D leaves out those in which the ray begins
    Vec2 back = (from - to).Normalized();
    for (Shape* s : results) crossings.push_back({0, s, from, back});
    ray_mask = mask;
    // Box2D needs a ray with a length. Below a millionth of a unit only the shapes around the
    // start count.
    if ((to - from).LengthSquared() > 1e-12f) world.RayCast(this, ToB2(from), ToB2(to));
    std::sort(crossings.begin(), crossings.end(), [](const Crossing& a, const Crossing& b) {
      // Equal distances are settled by the order of first activation, so the result does not
      // depend on Box2D.
      return a.share != b.share ? a.share < b.share : a.shape->number < b.shape->number;
    });
  }
};

// ---- components

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::OnEnable() {
  auto& w = *App::State<Physics>().world_;
  // Made once and kept while disabled, so the collider holds its number and its place in results.
  if (!shape_) {
    shape_ = std::make_unique<Shape>();
    shape_->number = ++w.numbers;
  }
  Shape& s = *shape_;
  s.self = this;
  s.trigger = isTrigger;
  s.fresh = true;
  s.index = w.shapes.size();
  w.shapes.push_back(&s);
  w.BeginSession(s);
  // Find gives one collider of the object. If that is another, there are several, and all of them
  // are marked.
  if (object().Find<Collider>() != this)
    for (auto& c : object().components())
      if (auto* other = dynamic_cast<Collider*>(c.get())) other->several_ = true;
  object().WatchMoves(true);
  App::State<Scene>().moved.push_back(object());  // it is placed when somebody asks
}
void Collider::OnDisable() {
  if (!shape_ || !shape_->session) return;
  auto& w = *App::State<Physics>().world_;
  Shape& s = *shape_;
  s.session = 0;
  w.parted = true;
  w.LeaveCarrier(s);  // `body` stays: it hears of what has left
  // The last one fills the gap and learns its new index. If this is the last, it replaces itself
  // before it is removed.
  w.shapes[s.index] = w.shapes.back();
  w.shapes[s.index]->index = s.index;
  w.shapes.pop_back();
}

void Body::OnEnable() {
  auto& w = *App::State<Physics>().world_;
  in_world_ = w.NewCarrier(object().Position(), object().Angle());
  at_ = FromB2(in_world_->GetPosition());
  known_mass_ = NAN;
  goes_ = false;
  index_ = w.bodies.size();
  w.bodies.push_back(this);
  object().EachBelow([&](const Object& o) {  // already placed without it?
    auto* c = o.Find<Collider>();
    w.reattach |= c && c->shape_ && c->shape_->carrier;
    // Ends the walk at the first find: one shape is enough to have all looked at again.
    return !w.reattach;
  });
  object().WatchMoves(true);
}
void Body::OnDisable() {
  if (!in_world_) return;
  auto& w = *App::State<Physics>().world_;
  // Not destroyed yet, because the colliders on it still own fixtures there; SyncFromScene does it
  // when they have left.
  w.retired.push_back(std::exchange(in_world_, nullptr));
  w.bodies[index_] = w.bodies.back();
  w.bodies[index_]->index_ = index_;
  w.bodies.pop_back();
  w.reattach |= object().ActiveInTree();  // else the colliders go, too
}
void Body::MoveTo(Vec2 position) {
  // A target that is not finite is ignored, and an earlier one stays. Otherwise the last call
  // before the step wins.
  if (!Finite(position)) return;
  target_ = position;
  goes_ = true;
}

// ---- Physics

Physics::Physics() : world_(std::make_unique<World>()) {}
Physics::~Physics() = default;

void Physics::NameLayer(int layer, std::string name) {
  if (!Bit(layer)) throw std::out_of_range("there is no physics layer " + std::to_string(layer));
  world_->names[layer] = std::move(name);
}
int Physics::Layer(std::string_view name) const {
  auto at = std::find(std::begin(world_->names), std::end(world_->names), name);
  // Unnamed layers hold an empty name, so a search for "" would find the first of them.
  return name.empty() || at == std::end(world_->names) ? -1 : int(at - std::begin(world_->names));
}
uint32_t Physics::Mask(std::initializer_list<std::string_view> names) const {
  uint32_t mask = 0;
  // An unknown name gives layer -1, whose bit is 0, and so adds nothing to the mask.
  for (auto name : names) mask |= Bit(Layer(name));
  return mask;
}
void Physics::SetCollides(int a, int b, bool on) {
  if (!Bit(a) || !Bit(b)) throw std::out_of_range("no such physics layers");
  // Set both ways because ShouldCollide looks only at the entry of one of the two layers.
  auto set = [&](int x, int y) { on ? world_->collides[x] |= Bit(y) : world_->collides[x] &= ~Bit(y); };
  set(a, b);
  set(b, a);
  for (Shape* s : world_->shapes)
    for (b2Fixture* f : s->fixtures) f->Refilter();
}

size_t Physics::InCircle(Vec2 center, float radius, uint32_t mask, std::span<Collider*> to) {
  // !(radius >= 0) refuses NaN along with negative numbers.
  if (!Finite(center) || !(radius >= 0) || !std::isfinite(radius)) return 0;
  world_->SyncFromScene(false);
  world_->results.clear();
  b2CircleShape circle;
  circle.m_p = ToB2(center);
  circle.m_radius = radius;
  world_->Overlapping(circle, mask);
  return world_->Answer(to);
}
size_t Physics::AtPoint(Vec2 point, uint32_t mask, std::span<Collider*> to) {
  return InCircle(point, 0, mask, to);
}
size_t Physics::InBox(const Rect& box, uint32_t mask, std::span<Collider*> to) {
  if (!Finite(box.mid) || !Finite(box.size)) return 0;
  world_->SyncFromScene(false);
  world_->results.clear();
  b2PolygonShape shape;
  // Box2D takes half the sides. The absolute values let a box with negative sides cover the same
  // area.
  shape.SetAsBox(std::abs(box.size.x) / 2, std::abs(box.size.y) / 2, ToB2(box.mid), 0);
  // Polygons get a thin skin by default, which would find shapes just outside the box.
  shape.m_radius = 0;
  world_->Overlapping(shape, mask);
  return world_->Answer(to);
}
size_t Physics::Touching(const Collider& shape, uint32_t mask, std::span<Collider*> to) {
  auto& w = *world_;
  w.SyncFromScene(false);
  w.results.clear();
  // The pieces are cut in world coordinates from the object's present place, so the collider need
  // not be active itself.
  CutIntoPieces(shape.GetOutline(), shape.object().World(), w.probe);
  for (Piece& p : w.probe) w.Overlapping(ShapeOf(p), mask);
  std::erase(w.results, shape.shape_.get());
  return w.Answer(to);
}

size_t Physics::RayAll(Vec2 from, Vec2 to, uint32_t mask, std::span<RayHit> hits) {
  auto& w = *world_;
  w.Cast(from, to, mask);
  float length = (to - from).Length();
  size_t count = 0;
  for (auto& c : w.crossings) {
    if (count == hits.size()) break;
    // A ray can cross several pieces of one collider. As the crossings are sorted, the first is
    // the nearest, and the rest are skipped.
    if (std::any_of(&hits[0], &hits[0] + count, [&](RayHit& h) { return h.collider == c.shape->self; }))
      continue;
    hits[count++] = {c.shape->self, c.point, c.normal, c.share * length};
  }
  return count;
}
RayHit Physics::Ray(Vec2 from, Vec2 direction, float length, uint32_t mask) {
  RayHit hit;
  // With room for one hit this gives the nearest. If there is none, `hit` stays as it was made.
  RayAll(from, from + direction.Normalized() * length, mask, {&hit, 1});
  return hit;
}

void Physics::Step() {
  auto& w = *world_;
  w.SyncFromScene(true);
  w.MoveBodies();
  w.FindTouching();
  // Exits go first, so who leaves one trigger and enters another in the same step hears it in that
  // order.
  w.SendExits();
  w.TellTouching();
}
void Physics::SendPendingExits() {
  auto& w = *world_;
  // Exit hooks may disable further colliders, which sets `parted` again; the loop goes on until
  // none do.
  while (std::exchange(w.parted, false)) {
    w.SyncFromScene(false);
    std::erase_if(w.touching, [&](const World::Pair& p) {
      if (p.Lasts()) return false;
      // Ended pairs are taken out of `touching` here, so the next step cannot report their exit a
      // second time.
      if (p.told) w.left.push_back(p);
      return true;
    });
    w.SendExits();
  }
  if (w.reattach) w.SyncFromScene(false);  // before the bodies are freed
}

REGISTER(Body);
REGISTER(Collider);
REGISTER(CircleCollider);
REGISTER(BoxCollider);
REGISTER(PolygonCollider);
REGISTER(EdgeCollider);

}  // namespace engine
