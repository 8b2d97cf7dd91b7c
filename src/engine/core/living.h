#pragma once
// Whatever can end: scene objects, components, features, controllers. References and owners notice the end.
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

std::string ShortName(const std::type_info& type);  // "Enemy"

// Something was used that is not there (any more).
struct Missing : std::runtime_error {
  explicit Missing(const std::string& what) : std::runtime_error("missing: " + what) {}
};

// A place in a ring; leaves it by itself.
struct Link {
  Link* prev = this;
  Link* next = this;
  Link() = default;
  Link(const Link&) = delete;
  Link& operator=(const Link&) = delete;
  ~Link() { Leave(); }
  bool Alone() const { return next == this; }
  void Leave() {
    prev->next = next, next->prev = prev;
    prev = next = this;
  }
  void Join(Link& ring) {  // as its last
    Leave();
    prev = ring.prev, next = &ring;
    prev->next = ring.prev = this;
  }
};

// Hears of the end of its owner. Tasks are the only ones that need it; all others ask the owner when due.
struct EndObserver : Link {
  virtual void OwnerEnded() = 0;

 protected:
  ~EndObserver() = default;
};

class Living;

// What outlives a Living, for those that still point to it. There is one thread, so the count is a plain one.
struct LifeRecord {
  explicit LifeRecord(Living* s) : self(s) {}
  Living* self;       // empty after the end
  uint32_t life = 1;  // counts the lives of a pooled object
  uint32_t holders = 0;
  Link mourners;
};
class RecordPointer {
 public:
  RecordPointer() = default;
  explicit RecordPointer(LifeRecord* r) : record_(r) { ++r->holders; }
  RecordPointer(const RecordPointer& o) : record_(o.record_) {
    if (record_) ++record_->holders;
  }
  RecordPointer(RecordPointer&& o) noexcept : record_(std::exchange(o.record_, nullptr)) {}
  RecordPointer& operator=(RecordPointer o) noexcept {
    std::swap(record_, o.record_);
    return *this;
  }
  ~RecordPointer() {
    if (record_ && --record_->holders == 0) delete record_;
  }
  LifeRecord* operator->() const { return record_; }
  explicit operator bool() const { return record_; }
  bool operator==(const RecordPointer&) const = default;

 private:
  LifeRecord* record_ = nullptr;
};

// Base of all that calls back or is called back.
class Living {
 public:
  Living() : record_(new LifeRecord(this)) {}
  Living(const Living&) : Living() {}  // a copy is somebody else
  Living& operator=(const Living&) { return *this; }
  virtual ~Living() { End(); }

  // Nothing calls this object any more, its waiting tasks are dropped. Whoever deletes a Living calls this
  // first (Own does): ~Living runs only after the derived members are gone.
  void End();
  // The same for a pooled object between two lives. Ref stays, LifeRef and owners by LifeOf() end.
  void EndLife();

  const RecordPointer& Record() const { return record_; }

 private:
  void NotifyEndObservers();
  RecordPointer record_;
};

// Who a callback belongs to; when it has ended, nothing is called. An empty one never calls.
class Owner {
 public:
  Owner() = default;
  Owner(const Living& whole) : record_(whole.Record()) {}
  Owner(const Living* whole) {
    if (whole) *this = Owner(*whole);
  }
  static Owner LifeOf(const Living& one) {
    Owner o(one);
    o.life_ = o.record_->life;
    return o;
  }
  explicit operator bool() const {
    return record_ && record_->self && (life_ == 0 || life_ == record_->life);
  }
  bool Is(const Living& l) const { return record_ == l.Record(); }
  std::string Name() const;  // its class, for the log
  bool operator==(const Owner&) const = default;
  Owner InThisLife() const {  // the same one, but only as long as its present life
    Owner o(*this);
    if (record_ && !life_) o.life_ = record_->life;
    return o;
  }
  void Tell(EndObserver& m) const {
    if (record_) m.Join(record_->mourners);
  }

 private:
  RecordPointer record_;
  uint32_t life_ = 0;  // 0: the whole existence
};

// An owner that is this object in its present life only: for what a pooled enemy or projectile starts.
inline Owner LifeOf(const Living& one) { return Owner::LifeOf(one); }

// The Living behind a pointer, also behind one to an interface that is none itself.
template <class T>
const Living& LivingBehind(T& t) {
  if constexpr (std::is_convertible_v<T*, const Living*>)
    return t;
  else
    return dynamic_cast<const Living&>(t);
}

// Points to a Living without keeping it. Empty after its end; using an empty one throws. T may be incomplete.
template <class T, bool OneLife = false>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* p) : pointer_(p) {
    if (p) owner_ = OneLife ? LifeOf(LivingBehind(*p)) : Owner(LivingBehind(*p));
  }
  Ref(T& r) : Ref(&r) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U, OneLife>& o) : Ref(o.Get()) {}

  T* Get() const { return owner_ ? pointer_ : nullptr; }  // may be empty
  explicit operator bool() const { return bool(owner_); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!owner_) throw Missing(ShortName(typeid(T)));
    return *pointer_;
  }
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

 private:
  T* pointer_ = nullptr;
  Owner owner_;
};
// Points to one life of a pooled object.
template <class T>
using LifeRef = Ref<T, true>;

// unique_ptr for a Living: ends it before its members go, and keeps the memory until the step is over, so
// that an object may end itself from inside its own code.
void Bury(Living* dead);
struct EndsFirst {
  void operator()(Living* l) const { Bury(l); }
};
template <class T>
using Own = std::unique_ptr<T, EndsFirst>;
template <class T, class... A>
Own<T> MakeOwn(A&&... a) {
  return Own<T>(new T(std::forward<A>(a)...));
}

}  // namespace engine
